#!/usr/bin/python3
"""For the artist: pictures of what lies in build/title, put together from the finished files as the game does it.

    preview.py rig ID AGE SEQUENCE POSES PICTURE.png       a strip of a creature or an effect
    preview.py skeleton FILE ANIMATION POSES PICTURE.png   a strip of a skeleton
    preview.py icons KIND PICTURE.png                      all icons of an age (a, b, c) or all faces (face)
"""

import base64
import json
import sys
from pathlib import Path

import rig
from frames import Frame, read_frames
from rule import ANIMALS, ROOT, TITLE, run, work_folder, write_file
from shapes import IDENTITY, Matrix, Point, combine, place
from svg import SVG, Palette, to_png
from table import read

OUT = ROOT / "build/title"
CREATURE_FIELD, EFFECT_FIELD = 280, 420  # pixels for each pose

Drawn = tuple[Matrix, float, Frame, Point]  # place with y down, opacity from 0 to 1, picture in the sheet, anchor


def embedded(picture: Path) -> str:
    return f"data:image/png;base64,{base64.b64encode(picture.read_bytes()).decode()}"


def on_ground(width: float, height: float, content: list[str]) -> bytes:
    ground = f'<rect width="100%" height="100%" fill="{Palette()["plum"]}"/>'
    size = f'width="{width:.0f}" height="{height:.0f}"'
    return to_png(f'<svg xmlns="{SVG[1:-1]}" {size}>{ground}{"".join(content)}</svg>'.encode())


def strip(sheet: Path, poses: list[list[Drawn]], width: float, height: float) -> bytes:
    """Poses side by side, each standing in the middle of a field."""
    cells = [f'<defs><image id="sheet" href="{embedded(sheet)}"/></defs>']
    for i, pose in enumerate(poses):
        ground = place(width * (i + 0.5), height * 0.9)
        cells.append(f'<path d="M{width * i + 2} {height * 0.9}h{width - 4}" stroke="#FFFFFF" opacity="0.3"/>')
        for matrix, opacity, (x, y, w, h), anchor in pose:
            numbers = " ".join(f"{v:.4f}" for v in combine(ground, matrix))
            cells.append(
                f'<g transform="matrix({numbers})" opacity="{opacity:.3f}"><svg x="{-anchor[0] * w:.3f}"'
                f' y="{(anchor[1] - 1) * h:.3f}" width="{w}" height="{h}" viewBox="{x} {y} {w} {h}">'
                f'<use href="#sheet"/></svg></g>'
            )
    return on_ground(width * len(poses), height, cells)


def rig_strip(product: str, age: str, sequence: int, count: int) -> bytes:
    """The end of the sequence is left out: in a loop it is the beginning."""
    rows = (row for file in work_folder(OUT).glob("rigs-*.csv") for row in rig.read_rows(file))
    row = next(row for row in rows if (row["productid"], row["age"]) == (product, age))
    plist = next(OUT.rglob(f"{product}{age}.plist"))
    frames = list(read_frames(plist).values())
    anchors = [part[1:3] for part in rig.read_parts(row["parts"])]
    last = int(row["frames"].split(",")[sequence])
    poses = [
        [
            (matrix, opacity, frames[part], anchors[part])
            for part, matrix, opacity in rig.pose_of_row(row, sequence, 1 + (last - 1) * i / count)
        ]
        for i in range(count)
    ]
    field = CREATURE_FIELD if plist.is_relative_to(OUT / ANIMALS) else EFFECT_FIELD
    return strip(plist.with_suffix(".png"), poses, field, field)


def skeleton_strip(file: Path, name: str, count: int) -> bytes:
    skeleton = json.loads(file.read_text())
    picture, *lines = file.with_suffix(".atlas").read_text().splitlines()
    atlas = {word: tuple(map(int, numbers)) for word, *numbers in map(str.split, lines)}
    animation = skeleton["animations"][name]
    width, height = (side * 1.3 for side in skeleton["size"])
    scale = min(900 / height, 2600 / count / width)
    poses = [
        [
            (combine(place(sx=scale, sy=scale), matrix), opacity / 255, atlas[part], anchor)
            for matrix, opacity, part, anchor in posed(skeleton, animation, animation["length"] * i / count)
        ]
        for i in range(count)
    ]
    return strip(file.with_name(picture.removeprefix("picture ")), poses, width * scale, height * scale)


def posed(skeleton: dict, animation: dict, time: float) -> list[tuple[Matrix, float, str, Point]]:
    """What is to be drawn, in order: matrix with y down, opacity, picture, anchor."""

    def value(track: list, size: int) -> list:
        after = next((i for i, key in enumerate(track) if key[0] > time), len(track))
        if after in (0, len(track)):
            return track[max(after - 1, 0)][1 : 1 + size]
        (t0, *a), (t1, *b) = track[after - 1], track[after]
        share = (time - t0) / (t1 - t0)
        if not animation.get("linear"):
            share = share * share * (3 - 2 * share)
        return [p + (q - p) * share for p, q in zip(a, b)]

    worlds, drawn = {}, []
    for number, bone in enumerate(skeleton["bones"]):
        tracks = animation["bones"].get(bone["name"], {})
        turn = bone.get("turn", 0) + value(tracks.get("turn", [[0, 0]]), 1)[0]
        move = value(tracks.get("move", [[0, 0, 0]]), 2)
        size = [a * b for a, b in zip(bone.get("scale", [1, 1]), value(tracks.get("scale", [[0, 1, 1]]), 2))]
        at = [a + b for a, b in zip(bone.get("at", [0, 0]), move)]
        own = place(at[0], -at[1], turn, *size)
        worlds[bone["name"]] = combine(worlds.get(bone.get("parent"), IDENTITY), own)
        part = bone.get("picture", "")
        for key in tracks.get("picture", []):
            part = key[1] if key[0] <= time else part
        opacity = value(tracks.get("opacity", [[0, 255]]), 1)[0]
        if part and opacity > 0:
            anchor = bone.get("anchor", [0.5, 0.5])
            drawn.append((bone.get("order", number), worlds[bone["name"]], opacity, part, anchor))
    return [entry[1:] for entry in sorted(drawn, key=lambda entry: entry[0])]


def icons(kind: str) -> bytes:
    """All pictures side by side, as small as on a card or in a list of the game."""
    size, gap, columns = 60 if kind == "face" else 90, 10, 10
    products = [row["id"] for _, row in read(TITLE / "creatures.csv")]
    cells = []
    for i, product in enumerate(products):
        file = OUT / ANIMALS / (f"FrontFace/pi{product}b.png" if kind == "face" else f"{product}/i{product}{kind}.png")
        y, x = (count * (size + gap) + gap / 2 for count in divmod(i, columns))
        cells.append(f'<image x="{x}" y="{y}" width="{size}" height="{size}" href="{embedded(file)}"/>')
    return on_ground(columns * (size + gap), -(-len(products) // columns) * (size + gap), cells)


def main(arguments: list[str]) -> None:
    match arguments:
        case ["rig", product, age, sequence, count, picture]:
            write_file(picture, rig_strip(product, age, int(sequence), int(count)))
        case ["skeleton", file, animation, count, picture]:
            write_file(picture, skeleton_strip(Path(file), animation, int(count)))
        case ["icons", kind, picture]:
            write_file(picture, icons(kind))
        case _:
            sys.exit(__doc__)


if __name__ == "__main__":
    run(main)
