#!/usr/bin/python3
"""Builds the creatures: for each one and each of its ages the sheet of parts, its plist, icon and rig, and its face.

    creatures.py all [OUT]                                   everything, into build/title by default
    creatures.py pose ID AGE SEQUENCE FRAMES PICTURE [OUT]   a strip of so many poses of a finished creature, put
                                                             together from its rig row and sheet as in the game
    creatures.py contact KIND PICTURE [OUT]                  all finished icons (a, b, c) or faces (face) side by side

`plans/` holds a drawing and the movements of each body plan, and the ornaments; a row of `creatures.csv` picks
among them and names the colours.
"""

import base64
import csv
import re
import subprocess
import sys
from collections.abc import Callable
from concurrent.futures import ThreadPoolExecutor
from pathlib import Path

import rig
from bodies import COLUMNS, HEIGHTS, Artist, Body, read_ornaments, read_plan
from rule import Rule, SourceError, call, run, write_file
from shapes import Box, Colours, Painter, Shape, combine, number, place
from svg import COLOUR, Palette, to_png

TITLE = Path(__file__).resolve().parents[1]
ANIMALS = "Replace/SkeletalAnimation/Animal"
SHEET = 320  # largest side of a sheet
PICTURE = 140  # side of icons and faces
ROLES = ("skin", "belly", "tone", "accent", "horns", "iris")  # the columns that name colours


def pack(frames: list[Box], order: list[int], width: int) -> tuple[int, list[tuple[int, int]]]:
    """Lays the frames into a sheet of this width, each as high up as it fits, and tells the sheet's height."""
    placed: dict[int, tuple[int, int, int, int]] = {}  # left, top, right, bottom, with a gap of a pixel
    for i in order:
        wide, high = int(frames[i].width) + 1, int(frames[i].height) + 1
        corners = ((y, x) for x in {0, *(p[2] for p in placed.values())} for y in {0, *(p[3] for p in placed.values())})
        for y, x in sorted(corners):
            if x + wide <= width + 1 and not any(
                x < right and left < x + wide and y < bottom and top < y + high
                for left, top, right, bottom in placed.values()
            ):
                placed[i] = (x, y, x + wide, y + high)
                break
    return max(p[3] for p in placed.values()) - 1, [placed[i][:2] for i in range(len(frames))]


def smallest_sheet(frames: list[Box]) -> tuple[int, int, list[tuple[int, int]]]:
    narrowest = int(max(frame.width for frame in frames))
    sizes = (lambda f: f.height, lambda f: f.width, lambda f: f.width * f.height)
    orders = [sorted(range(len(frames)), key=lambda i, size=size: (-size(frames[i]), i)) for size in sizes]
    widths = range(narrowest, max(narrowest, SHEET) + 1, 8)
    sheets = ((width, *pack(frames, order, width)) for order in orders for width in widths)
    return min(sheets, key=lambda sheet: (max(*sheet[:2], SHEET), sheet[0] * sheet[1]))


def svg(width: int, height: int, content: str) -> bytes:
    text = (
        f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"'
        f' width="{width}" height="{height}" viewBox="0 0 {width} {height}">\n{content}\n</svg>\n'
    )
    return text.encode()


def plist(age: str, frames: list[Box], places: list[tuple[int, int]]) -> str:
    entries = "".join(
        f"<key>{age}{i}.png</key><dict><key>frame</key>"
        f"<string>{{{{{x},{y}}},{{{frame.width:.0f},{frame.height:.0f}}}}}</string></dict>\n"
        for i, (frame, (x, y)) in enumerate(zip(frames, places, strict=True), 1)
    )
    return (
        '<?xml version="1.0" encoding="UTF-8"?>\n<plist version="1.0"><dict><key>frames</key><dict>\n'
        f"{entries}</dict></dict></plist>\n"
    )


def picture_of(shapes: list[Shape], palette: Palette) -> bytes:
    """In the middle of a square."""
    box = Box.around([shape.box() for shape in shapes])
    x, y = (PICTURE - box.left - box.right) / 2, (PICTURE - box.top - box.bottom) / 2
    return to_png(svg(PICTURE, PICTURE, Painter(palette).paint([shape.moved(place(x, y)) for shape in shapes])))


def fit(draw: Callable[[float], list[Shape]], room: float) -> list[Shape]:
    """Draws at the size that fills the room."""
    size = 1.0
    for _ in range(4):
        shapes = draw(size)
        box = Box.around([shape.box() for shape in shapes])
        size *= room / max(box.width, box.height)
    return shapes


def make(row: dict[str, str], title: Path, out: Path, work: Path) -> None:
    """All files of one creature."""
    product = row["id"]
    folder = out / ANIMALS / product
    palette = Palette(title / "palette.txt")
    colours = Colours(palette, {role: row[role] for role in ROLES})
    plan = read_plan(title, row["plan"])
    rows = []
    for age, height in HEIGHTS.items():
        body = Body(plan, row, age, colours, height)
        width, high, places = smallest_sheet(body.frames)
        if max(width, high) > SHEET:
            raise SourceError(plan.file, 0, f"{product}{age} needs a sheet of {width} x {high}, more than {SHEET}")
        painter = Painter(palette)
        content = "\n".join(
            painter.paint([shape.moved(place(x - frame.left, y - frame.top)) for shape in shapes])
            for shapes, frame, (x, y) in zip(body.drawings, body.frames, places, strict=True)
        )
        write_file(folder / f"{product}{age}.png", to_png(svg(width, high, content)))
        write_file(folder / f"{product}{age}.plist", plist(age, body.frames, places).encode())
        icon = Body(plan, row, age, colours, PICTURE - 4, PICTURE - 4)
        write_file(folder / f"i{product}{age}.png", picture_of(icon.posed(), palette))
        rows.append(body.rig.row(int(product), age))
    artist = Artist(plan, row, "b", colours)
    face = fit(lambda size: artist.draw(plan.groups["face"], place(sx=size, sy=size)), PICTURE - 4)
    write_file(folder.with_name("FrontFace") / f"pi{product}b.png", picture_of(face, palette))
    write_rows(work / f"rigs/{product}.csv", rows)


def write_rows(file: Path, rows: list[dict[str, str]]) -> None:
    lines = [",".join(rows[0])] + [",".join(f'"{v}"' if "," in v else v for v in row.values()) for row in rows]
    write_file(file, ("\n".join(lines) + "\n").encode())


def read_rows(file: Path) -> list[dict[str, str]]:
    csv.field_size_limit(1 << 24)
    with file.open(newline="") as text:
        return list(csv.DictReader(text))


def join(file: Path, parts: list[Path]) -> None:
    write_rows(file, [row for part in parts for row in read_rows(part)])


# ------------------------------------------------------------------------------------------------------- build


def read_creatures(title: Path) -> list[dict[str, str]]:
    """The table, with the mistakes told that only the table can make."""
    file = title / "creatures.csv"
    ornaments, palette = read_ornaments(title), Palette(title / "palette.txt")
    rows = read_rows(file)
    for line, row in enumerate(rows, 2):
        if not (title / "plans" / f"{row['plan']}.svg").is_file():
            raise SourceError(file, line, f'no plan "{row["plan"]}"')
        for column in ("marks", *COLUMNS.values()):
            if row[column] and not pieces(row, column) & set(ornaments):
                raise SourceError(file, line, f'no ornament "{column}-{row[column]}"')
        for role in ROLES:
            for colour in (row[role],) if role in ("tone", "iris") else (row[role] + "-dark", row[role] + "-light"):
                if colour not in palette:
                    raise SourceError(file, line, f'"{colour}" is no colour of the palette')
    return rows


def pieces(row: dict[str, str], *columns: str) -> set[str]:
    """The names that the ornaments chosen in some columns may have."""
    kinds = {"marks": "marks", **COLUMNS}
    return {f"{kind}-{row[column]}" for kind, column in kinds.items() if column in columns}


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    """One for each creature. It works again when its row, its plan, one of its own ornaments or colours changes."""
    result, rigs = [], []
    palette, ornaments = Palette(title / "palette.txt"), read_ornaments(title)
    tools = [Path(__file__).with_name(name) for name in ("bodies.py", "rig.py", "shapes.py", "svg.py")]
    for row in read_creatures(title):
        product, plan = row["id"], read_plan(title, row["plan"])
        folder = out / ANIMALS / product
        rigs.append(work / f"rigs/{product}.csv")
        chosen = {"lid-skin", "lid-belly", *pieces(row, "marks", *COLUMNS.values())}
        drawings = str([ornaments[name] for name in sorted(chosen) if name in ornaments])
        names = {*COLOUR.findall(drawings + str(plan.groups)), *(row[role] for role in ROLES)}
        names = {name + tone for name in names | {"umber", "night", "lamp-light"} for tone in ("", "-dark", "-light")}
        result.append(
            Rule(
                outputs=[
                    *(folder / f"{product}{age}{end}" for age in HEIGHTS for end in (".png", ".plist")),
                    *(folder / f"i{product}{age}.png" for age in HEIGHTS),
                    folder.with_name("FrontFace") / f"pi{product}b.png",
                    rigs[-1],
                ],
                inputs=[plan.file, plan.file.with_suffix(".moves"), *tools],
                command=call(__file__, "make", title, out, work, *(f"{key}={value}" for key, value in row.items())),
                description=f"creature {product} {row['name']}",
                key=drawings + str([palette[name] for name in sorted(names) if name in palette]),
            )
        )
    joined = work / "rigs-creatures.csv"
    result.append(Rule([joined], rigs, call(__file__, "join", joined, *rigs), "rigs of all creatures"))
    return result


# --------------------------------------------------------------------------------------------- for the artist


def image(file: Path) -> str:
    return "data:image/png;base64," + base64.b64encode(file.read_bytes()).decode()


def strip(out: Path, product: str, age: str, sequence: int, count: int) -> bytes:
    """Poses from the first frame to the one that leads back to it, from finished files only."""
    row = next(r for r in read_rows(out.with_name(out.name + "-work") / f"rigs/{product}.csv") if r["age"] == age)
    sheet = out / ANIMALS / product / f"{product}{age}.png"
    entry = re.compile(r"<key>\w(\d+)\.png</key>.*?\{\{(\d+),(\d+)\},\{(\d+),(\d+)\}\}")
    frames = {int(i): tuple(map(int, box)) for i, *box in entry.findall(sheet.with_suffix(".plist").read_text())}
    parts = rig.read_parts(row["parts"])
    side = round(HEIGHTS[age] * 1.5)
    last = int(row["frames"].split(",")[sequence])
    content = [f'<defs><image id="sheet" xlink:href="{image(sheet)}"/></defs>']
    content += [f'<rect width="{side * count}" height="{side}" fill="#B9A58C"/>']
    for i in range(count):
        ground = place(side * (i + 0.5), side * 0.88)
        content.append(f'<path d="M{side * i} {side * 0.88}h{side - 2}" stroke="#7A6650"/>')
        for part, matrix, opacity in rig.pose_of_row(row, sequence, 1 + (last - 1) * i / count):
            x, y, width, height = frames[part + 1]
            m = combine(combine(ground, matrix), place(-parts[part][1] * width, -(1 - parts[part][2]) * height))
            content.append(
                f'<g transform="matrix({" ".join(number(v, 4) for v in m)})" opacity="{opacity}">'
                f'<svg width="{width}" height="{height}" viewBox="{x} {y} {width} {height}" overflow="hidden">'
                '<use xlink:href="#sheet"/></svg></g>'
            )
    return svg(side * count, side, "\n".join(content))


def contact(out: Path, kind: str) -> bytes:
    """Each picture at the size at which the game shows it."""
    size, columns = (60 if kind == "face" else 90) + 10, 10
    products = [row["id"] for row in read_creatures(TITLE)]
    content = ['<rect width="100%" height="100%" fill="#C9B79A"/>']
    for i, product in enumerate(products):
        file = out / ANIMALS / (f"FrontFace/pi{product}b.png" if kind == "face" else f"{product}/i{product}{kind}.png")
        x, y = i % columns * size + 5, i // columns * size + 5
        content.append(f'<image x="{x}" y="{y}" width="{size - 10}" height="{size - 10}" xlink:href="{image(file)}"/>')
    return svg(columns * size, -(-len(products) // columns) * size, "\n".join(content))


def main(arguments: list[str]) -> None:
    default = TITLE.parent / "build/title"
    match arguments:
        case ["make", title, out, work, *values]:
            make(dict(value.split("=", 1) for value in values), Path(title), Path(out), Path(work))
        case ["join", file, *parts]:
            join(Path(file), [Path(part) for part in parts])
        case ["all", *out]:
            out = Path(out[0]) if out else default
            *creatures, last = rules(TITLE, out, out.with_name(out.name + "-work"))
            with ThreadPoolExecutor(8) as pool:
                if any(pool.map(lambda rule: subprocess.run(rule.command).returncode, creatures)):
                    sys.exit(1)
            subprocess.run(last.command, check=True)
        case ["pose", product, age, sequence, count, file, *out]:
            sequence = rig.SEQUENCES.index(sequence) if sequence in rig.SEQUENCES else int(sequence)
            write_file(Path(file), to_png(strip(Path(out[0]) if out else default, product, age, sequence, int(count))))
        case ["contact", kind, file, *out]:
            write_file(Path(file), to_png(contact(Path(out[0]) if out else default, kind)))
        case _:
            sys.exit(__doc__)


if __name__ == "__main__":
    run(main)
