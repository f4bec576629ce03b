"""Makes the effects: for each row of `effects.csv` a sheet, its plist and its row in the database of the rigs.

    effects.py make OUT WORK COLUMN=VALUE...      one effect
    effects.py pose ID AGE SEQUENCE FRAMES PICTURE.png [OUT]   a strip of a made effect, as the game shows it

A row names a jointed figure (see `figure.py`), by its path from `templates/effects`, and what the figure leaves open:
`colours` for @a, @b and @c, `shape` for the part that flies. `sequences` picks its animations in the game's order,
`up` moves it upwards and `size` is in per cent of the drawing. An effect rests in its first frame, which is empty.
"""

import csv
import plistlib
import re
import sys
from pathlib import Path

import creatures
import rig
from figure import (
    REST,
    Animation,
    Figure,
    Part,
    drawing_text,
    ingredients,
    make_sheet,
    read_figure,
    strip,
    thinned,
    value_at,
)
from rule import Rule, SourceError, call, run, write_file
from shapes import number
from svg import TITLE, to_png

FRAME = 0.05  # seconds
# By how much a movement may miss its line: pixels, size, degrees, opacity.
NEAR = (0.8, 0.8, 0.02, 0.02, 2.0, 0.06)


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    made, rows = [], []
    tools = [title / "tools" / name for name in ("figure.py", "rig.py", "shapes.py", "svg.py")]
    table = title / "effects.csv"
    with table.open(newline="") as file:
        for row in (reader := csv.DictReader(file)):
            source = title / "templates/effects" / f"{row['template']}.txt"
            if not source.is_file():
                raise SourceError(table, reader.line_num, f"no figure {row['template']}")
            drawing = read(row).drawing
            rows.append(work / f"rigs/{row['id']}{row['age']}.csv")
            sheet = out / row["folder"] / f"{row['id']}{row['age']}.png"
            made.append(
                Rule(
                    outputs=[sheet, sheet.with_suffix(".plist"), rows[-1]],
                    inputs=[source, drawing, *tools],
                    command=call(__file__, "make", out, work, *(f"{key}={value}" for key, value in row.items())),
                    description=f"effect {row['id']}",
                    key=ingredients(drawing_text(drawing, row["colours"].split())),
                )
            )
    joined = work / "rigs-effects.csv"
    made.append(Rule([joined], rows, call(creatures.__file__, "join", joined, *rows), "rigs of all effects"))
    return made


def read(row: dict[str, str]) -> Figure:
    source = TITLE / "templates/effects" / f"{row['template']}.txt"
    return read_figure(source, row["colours"].split(), row["shape"])


def make(out: Path, work: Path, row: dict[str, str]) -> None:
    figure, age = read(row), row["age"]
    animations = [next(a for a in figure.animations if a.name == name) for name in row["sequences"].split()]
    parts = figure.parents_first()
    fine = 100 / float(row["size"])
    sheet = make_sheet(figure, fine)
    target = out / row["folder"] / f"{row['id']}{age}"
    write_file(target.with_suffix(".png"), to_png(sheet.svg))
    frames = {
        f"{age}{i}.png": {"frame": "{{%d,%d},{%d,%d}}" % sheet.frames[part.picture]} for i, part in enumerate(parts, 1)
    }
    write_file(target.with_suffix(".plist"), plistlib.dumps({"frames": frames}, sort_keys=False))

    names = [part.name for part in parts]
    order = {name: place for place, name in enumerate(figure.parts, 1)}
    joints, tracks = [], []
    for part in parts:
        parent = figure.parts.get(part.parent)
        origin = parent.joint if parent else (figure.size[0] / 2, figure.size[1] + float(row["up"]))
        at = ((part.joint[0] - origin[0]) / fine, (origin[1] - part.joint[1]) / fine)
        anchor = sheet.anchors[part.picture]
        joints.append(
            f"{names.index(parent.name) if parent else -1} {number(anchor[0], 4)} {number(anchor[1], 4)}"
            f" {number(at[0], 1)} {number(at[1], 1)} {order[part.name]}"
        )
        tracks.append([track_text(part, animation, at, fine) for animation in animations])
    rig_row = {
        "productid": row["id"],
        "age": age,
        "parts": " part ".join(joints),
        "animations": " seq ".join(" part ".join(sequence) for sequence in zip(*tracks)),
        "frames": ",".join(str(last_frame(animation)) for animation in animations),
        "distance": ",".join("0" for _ in animations),
        "scale": "100",
        "c1": "50",  # the game doubles it: one unit is one pixel of the sheet
        **{f"c{i}": "0" for i in range(2, 6)},
    }
    creatures.write_rows(work / f"rigs/{row['id']}{age}.csv", [rig_row])


def last_frame(animation: Animation) -> int:
    return round(animation.length / FRAME) + 1


def track_text(part: Part, animation: Animation, at: tuple[float, float], fine: float) -> str:
    """The part's keyframes in one sequence."""
    tracks = {kind: animation.tracks.get((part.name, kind)) for kind in REST}
    if part.hidden and not tracks["opacity"]:
        return rig.Key(1, *at, show=0).text()

    def pose(frame: int) -> tuple[float, ...]:
        share = (frame - 1) / (last_frame(animation) - 1)
        values = {kind: value_at(t, share, animation.loops) if t else REST[kind] for kind, t in tracks.items()}
        (x, y), (turn,), (opacity,) = values["move"], values["turn"], values["opacity"]
        return at[0] + x / fine, at[1] + y / fine, *values["scale"], turn, opacity / 255

    # In units of NEAR one distance tells how far two poses are apart.
    poses = [(frame, pose(frame)) for frame in range(1, last_frame(animation) + 1)]
    kept = thinned([(frame, [value / near for value, near in zip(values, NEAR)]) for frame, values in poses], 1)
    needed = {frame for frame, _ in kept}
    keys: list[rig.Key] = []
    for frame, values in poses:
        key = rig.Key(frame, *values)
        # The game turns the short way round, so no two keys may be half a round apart.
        if frame in needed or abs(key.turn - keys[-1].turn) > 150:
            keys.append(key)
    return " # ".join(key.text() for key in keys)


# --- Strips of poses --------------------------------------------------------------------------------------


def pose(product: str, age: str, sequence: int, count: int, picture: Path, out: Path) -> None:
    with (TITLE / "effects.csv").open(newline="") as file:
        folder = next(row["folder"] for row in csv.DictReader(file) if (row["id"], row["age"]) == (product, age))
    [row] = creatures.read_rows(out.with_name(out.name + "-work") / f"rigs/{product}{age}.csv")
    sheet = out / folder / f"{product}{age}.png"
    plist = plistlib.loads(sheet.with_suffix(".plist").read_bytes())["frames"]
    frames = [tuple(map(int, re.findall(r"\d+", frame["frame"]))) for frame in plist.values()]
    anchors = [part[1:3] for part in rig.read_parts(row["parts"])]
    last = int(row["frames"].split(",")[sequence])
    poses = [
        [
            (matrix, opacity, frames[part], anchors[part])
            for part, matrix, opacity in rig.pose_of_row(row, sequence, 1 + (last - 1) * i / count)
        ]
        for i in range(count)
    ]
    write_file(picture, strip(sheet.read_bytes(), poses, 420, 420))


def main(arguments: list[str]) -> None:
    match arguments:
        case ["make", out, work, *values]:
            make(Path(out), Path(work), dict(value.split("=", 1) for value in values))
        case ["pose", product_id, age, sequence, count, picture, *out]:
            pose(product_id, age, int(sequence), int(count), Path(picture), Path(*out or ["build/title"]))
        case _:
            sys.exit(__doc__)


if __name__ == "__main__":
    run(main)
