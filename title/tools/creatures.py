"""Builds the creatures. Each has a face, and at each age a sheet of parts with plist, icon and rig.

    creatures.py OUT WORK COLUMN=VALUE...      one creature

`plans/` holds a drawing and the movements of each body plan, and the ornaments; a row of `creatures.csv` picks
among them and names the colours.
"""

from pathlib import Path

import rig
from bodies import COLUMNS, HEIGHTS, Artist, Body, read_ornaments, read_plan
from frames import write_frames
from rule import ANIMALS, TITLE, Rule, SourceError, call, run, write_file
from shapes import Box, Colours, Painter, Shape, place
from svg import COLOUR, Palette, to_png
from table import read

SHEET = 320  # largest side of a sheet
PICTURE = 140  # side of icons and faces
ROLES = ("skin", "belly", "tone", "accent", "horns", "iris")  # the columns that name colours


def pack(frames: list[Box], order: list[int], width: int) -> tuple[int, list[tuple[int, int]]]:
    """Packs the frames into a sheet of this width. Returns the sheet's height and the frames' places."""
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
        f'<svg xmlns="http://www.w3.org/2000/svg"'
        f' width="{width}" height="{height}" viewBox="0 0 {width} {height}">\n{content}\n</svg>\n'
    )
    return text.encode()


def centred(shapes: list[Shape], middle: float) -> list[Shape]:
    box = Box.around([shape.box() for shape in shapes])
    way = place(middle - (box.left + box.right) / 2, middle - (box.top + box.bottom) / 2)
    return [shape.moved(way) for shape in shapes]


def picture_of(shapes: list[Shape], palette: Palette) -> bytes:
    return to_png(svg(PICTURE, PICTURE, Painter(palette).paint(centred(shapes, PICTURE / 2))))


def face_of(artist: Artist, room: float) -> list[Shape]:
    """Outlines keep their width, so the size that fills the room is found step by step."""
    size = 1.0
    for _ in range(4):
        shapes = artist.draw(artist.plan.groups["face"], place(sx=size, sy=size))
        box = Box.around([shape.box() for shape in shapes])
        size *= room / max(box.width, box.height)
    return shapes


def portrait(row: dict[str, str], height: float, pose: str) -> str:
    """The grown creature as plain SVG for another drawing, with its feet at the origin. `pose` is a list of
    movements such as "arm turn 90, mouth show 1", or "face" for the face alone, around the origin."""
    palette, plan = Palette(), read_plan(TITLE, row["plan"])
    colours = Colours(palette, {role: row[role] for role in ROLES})
    if pose == "face":
        return Painter(palette).paint(centred(face_of(Artist(plan, row, "b", colours), height), 0))
    body = Body(plan, row, "b", colours, height)
    moves = map(str.split, filter(None, pose.split(",")))
    tracks = {(part, channel): rig.Track([(0, float(value))]) for part, channel, value in moves}
    body.rig.sequences = {"rest": rig.Sequence(1, tracks=tracks)}
    return Painter(palette).paint(body.posed())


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
        frames = [(*at, frame.width, frame.height) for frame, at in zip(body.frames, places, strict=True)]
        write_frames(folder / f"{product}{age}.plist", {f"{age}{i}.png": frame for i, frame in enumerate(frames, 1)})
        icon = Body(plan, row, age, colours, PICTURE - 4, PICTURE - 4)
        write_file(folder / f"i{product}{age}.png", picture_of(icon.posed(), palette))
        rows.append(body.rig.row(int(product), age))
    face = face_of(Artist(plan, row, "b", colours), PICTURE - 4)
    write_file(folder.with_name("FrontFace") / f"pi{product}b.png", picture_of(face, palette))
    rig.write_rows(work / f"rigs/{product}.csv", rows)


# ------------------------------------------------------------------------------------------------------- build


def read_creatures(title: Path) -> list[dict[str, str]]:
    """The rows of the table. An unknown plan, ornament or colour is an error that names the line."""
    file = title / "creatures.csv"
    ornaments, palette = read_ornaments(title), Palette(title / "palette.txt")
    rows = []
    for line, row in read(file, " ".join(("id name plan marks", *ROLES, *COLUMNS.values())), "head girth legs"):
        rows.append(row)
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
    """The ornament ids that these columns can stand for. Not every one exists."""
    kinds = {"marks": "marks", **COLUMNS}
    return {f"{kind}-{row[column]}" for kind, column in kinds.items() if column in columns}


def plan_files(title: Path, row: dict[str, str]) -> list[Path]:
    return [title / "plans" / f"{row['plan']}{ending}" for ending in (".svg", ".moves")]


def ingredients(title: Path, row: dict[str, str], palette: Palette) -> str:
    """The ornaments and colours of a creature, as one string that changes when the creature's pictures have to."""
    ornaments = read_ornaments(title)
    chosen = {"lid-skin", "lid-belly", *pieces(row, "marks", *COLUMNS.values())}
    drawings = str([ornaments[name] for name in sorted(chosen) if name in ornaments])
    names = {*COLOUR.findall(drawings + str(read_plan(title, row["plan"]).groups)), *(row[role] for role in ROLES)}
    names = {name + tone for name in names | {"umber", "night", "lamp-light"} for tone in ("", "-dark", "-light")}
    return drawings + str([palette[name] for name in sorted(names) if name in palette])


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    """A rule for each creature. It runs again when the creature's row, plan, ornaments or colours change."""
    result, rigs = [], []
    palette = Palette(title / "palette.txt")
    for row in read_creatures(title):
        product = row["id"]
        folder = out / ANIMALS / product
        rigs.append(work / f"rigs/{product}.csv")
        result.append(
            Rule(
                outputs=[
                    *(folder / f"{product}{age}{end}" for age in HEIGHTS for end in (".png", ".plist")),
                    *(folder / f"i{product}{age}.png" for age in HEIGHTS),
                    folder.with_name("FrontFace") / f"pi{product}b.png",
                    rigs[-1],
                ],
                inputs=plan_files(title, row),
                command=call(__file__, out, work, *(f"{key}={value}" for key, value in row.items())),
                description=f"creature {product} {row['name']}",
                key=ingredients(title, row, palette),
            )
        )
    return [*result, rig.joining(work / "rigs-creatures.csv", rigs)]


def main(arguments: list[str]) -> None:
    out, work, *values = arguments
    make(dict(value.split("=", 1) for value in values), TITLE, Path(out), Path(work))


if __name__ == "__main__":
    run(main)
