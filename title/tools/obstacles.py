"""What comes down the road of the ball jump: pictures and shape files from one table, `obstacles.csv`.

    obstacles.py picture TABLE NAME OUT
    obstacles.py shapes TABLE FILE OUT

`columns` are the heights of an obstacle's stacks in blocks, left to right; `blocks` names the pictures that
are piled up in turn: `rock` is `jump-rock` in templates/jump.svg. A row without `columns` is one half of the
ring or, if it has a `radius`, a round thing whose picture is drawn elsewhere. `height` repeats the height at
which the game lets the picture's middle appear (src/balljump/run/SpawnRules.h): it decides where in the
picture the road runs. Boxes and shapes are in pixels from that middle, y up.
"""

import itertools
import math
import plistlib
import xml.etree.ElementTree as xml
from pathlib import Path

import svg
from rule import Rule, SourceError, call, run, write_file
from table import read

FOLDER = "Images/MiniGame/HopTrio"
BLOCK_WIDTH, BLOCK_HEIGHT, CORNER = 45, 50, 8
RISE = 2 / 7  # of the road
RING_WIDTH, RING_HEIGHT, RING_BODY = 90, 310, 40
RING_SOLID = ((0, 40), (280, 310))  # above the road
OUTLINE = 3

Row = dict[str, str]
Box = tuple[float, float, float, float]  # left, bottom, right, top


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    table, drawings = title / "obstacles.csv", svg.Drawings()
    rows, made = [], []
    for line, row in read(table, "name file height columns blocks radius"):
        rows.append(row)
        try:
            shapes(row)
            if row["blocks"]:
                drawing(row)
        except ValueError:
            raise SourceError(table, line, "height, columns and radius are numbers") from None
    for row in (row for row in rows if row["blocks"]):
        picture = out / FOLDER / f"{row['name']}.png"
        command = call(__file__, "picture", table, row["name"], picture)
        made.append(Rule([picture], [table], command, f"obstacle {row['name']}", drawings.ingredients(drawing(row))))
    for file in sorted({row["file"] for row in rows}):
        plist = out / FOLDER / f"{file}.plist"
        made.append(Rule([plist], [table], call(__file__, "shapes", table, file, plist), f"shape file {file}"))
    return made


def width_of(row: Row) -> int:
    return BLOCK_WIDTH * len(row["columns"].split()) or RING_WIDTH


def road_at(row: Row, x: float) -> float:
    """The road's height at `x`. A picture appears two widths beyond the edge, where the road is higher."""
    return RISE * (x + 2 * width_of(row)) - 45 - float(row["height"])


def boxes(row: Row) -> list[Box]:
    """What is solid."""
    if not row["columns"]:
        road = road_at(row, 0)
        return [(-RING_BODY / 2, road + low, RING_BODY / 2, road + high) for low, high in RING_SOLID]
    found = []
    for i, blocks in enumerate(map(float, row["columns"].split())):
        left = i * BLOCK_WIDTH - width_of(row) / 2
        foot = road_at(row, left + BLOCK_WIDTH / 2)
        found.append((left, foot, left + BLOCK_WIDTH, foot + blocks * BLOCK_HEIGHT))
    return found


def drawing(row: Row) -> str:
    width = width_of(row)
    half = math.ceil(max(abs(y) for _, bottom, _, top in boxes(row) for y in (bottom, top))) + 10

    def sign(name: str, left: float, top: float, w: float, h: float) -> str:
        return f'<use href="#jump-{name}" x="{left + width / 2}" y="{half - top:.1f}" width="{w}" height="{h}"/>'

    if row["columns"]:
        signs, names = [], itertools.cycle(row["blocks"].split())
        for left, foot, _, top in boxes(row):
            signs.append(sign("foot", left, foot + 8, BLOCK_WIDTH, 16))
            while (high := min(round(top - foot), BLOCK_HEIGHT)) > 0:
                foot += high
                signs.append(sign(next(names), left, foot, BLOCK_WIDTH, high))
    else:
        signs = [sign(row["blocks"], -width / 2, road_at(row, 0) + RING_HEIGHT, width, RING_HEIGHT)]
    return f'<svg xmlns="{svg.SVG[1:-1]}" width="{width}" height="{2 * half}">{"".join(signs)}</svg>'


def shapes(row: Row) -> list[list[float]]:
    """The blocks are round at their corners, and so must the body be: only what is seen may crash the ball."""
    if row["radius"]:
        return [[0.0, 0.0, float(row["radius"])]]
    polygons = [
        (left, bottom, right, bottom, right, top - CORNER, right - CORNER, top, left + CORNER, top, left, top - CORNER)
        for left, bottom, right, top in boxes(row)
    ]
    return [[round(number, 1) for number in polygon] for polygon in polygons]


def main(arguments: list[str]) -> None:
    what, table, name, out = arguments
    rows = [row for _, row in read(table)]
    if what == "picture":
        text = drawing(next(row for row in rows if row["name"] == name))
        write_file(out, svg.to_png(xml.tostring(svg.Drawings().resolve(text, table, OUTLINE))))
    else:
        write_file(out, plistlib.dumps({row["name"]: shapes(row) for row in rows if row["file"] == name}))


if __name__ == "__main__":
    run(main)
