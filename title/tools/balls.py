"""The skins of the ball jump: for each row of `balls.csv` a picture and a skeleton.

    balls.py OUT WORK ID COIL WEAR COLOURS

A ball is put together from the groups of `templates/balls/parts.svg`: a coil that rolls, and in it the head with what
it wears. `colours` stand in for @a (skin), @b (trim) and @c (what it wears). A shape with `around="8"` stands eight
times round the middle. `templates/balls/roll.txt` has the movements.
"""

import copy
import xml.etree.ElementTree as xml
from pathlib import Path

import skeletons
from figure import drawing_text, ingredients, painted, read_figure
from rule import TITLE, Rule, SourceError, call, run, write_file
from svg import SVG, Drawings, to_png
from table import read

FOLDER = "Replace/SkeletalAnimation/Spine"
PARTS, MOVES = TITLE / "templates/balls/parts.svg", TITLE / "templates/balls/roll.txt"
MIDDLE, PICTURE = 50, 84  # the drawing is 100 wide and high, the picture 84


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    made, table = [], title / "balls.csv"
    parts = PARTS.read_text()
    for line, row in read(table, "id coil wear colours"):
        for kind in ("coil", "wear"):
            if f'id="{kind}-{row[kind]}"' not in parts:
                raise SourceError(table, line, f"unknown {kind} {row[kind]}")
        number, folder = row["id"], out / FOLDER / row["id"]
        made.append(
            Rule(
                outputs=[folder / f"ball{number}.png", *(folder / f"{number}a.{end}" for end in ("skel", "atlas", "png"))],
                inputs=[PARTS, MOVES],
                command=call(__file__, out, work, number, row["coil"], row["wear"], row["colours"]),
                description=f"ball {number}",
                key=ingredients(drawing_text(PARTS, row["colours"].split())),
            )
        )
    return made


def spread(group: xml.Element) -> None:
    for shape in [shape for shape in group if "around" in shape.attrib]:
        count, place = int(shape.attrib.pop("around")), list(group).index(shape)
        for i in range(1, count):
            turned = copy.deepcopy(shape)
            turned.set("transform", f"rotate({360 * i / count:.1f} {MIDDLE} {MIDDLE})")
            group.insert(place + i, turned)


def drawing(coil: str, wear: str, colours: list[str]) -> bytes:
    """The figure, with the chosen coil and wear in the places that are marked for them."""
    root = xml.fromstring(drawing_text(PARTS, colours))
    choices = root.find(f"{SVG}defs")
    root.remove(choices)
    for kind, name in (("coil", coil), ("wear", wear)):
        place = root.find(f'.//{SVG}g[@takes="{kind}"]')
        del place.attrib["takes"]
        place.extend(choices.find(f'{SVG}g[@id="{kind}-{name}"]'))
        spread(place)
    return xml.tostring(root)


def main(arguments: list[str]) -> None:
    out, work, number, coil, wear, colours = arguments
    source = Path(work) / f"balls/{number}.txt"
    write_file(source.with_suffix(".svg"), drawing(coil, wear, colours.split()))
    write_file(source, f"file {FOLDER}/{number}/{number}a.skel\n{MOVES.read_text()}".encode())
    skeletons.make(source, Path(out))

    shapes = "".join(painted(part) for part in read_figure(source).parts.values() if not part.hidden)
    corner = MIDDLE - PICTURE / 2
    text = (
        f'<svg xmlns="{SVG[1:-1]}" width="{PICTURE}" height="{PICTURE}" stroke-linejoin="round" stroke-linecap="round">'
        f'<g transform="translate({-corner} {-corner})">{shapes}</g></svg>'
    )
    write_file(Path(out) / FOLDER / number / f"ball{number}.png", to_png(xml.tostring(Drawings().resolve(text, PARTS, 2))))


if __name__ == "__main__":
    run(main)
