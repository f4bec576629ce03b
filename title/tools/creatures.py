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
import math
import re
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from functools import cache
from pathlib import Path

import rig
from rig import Part, Rig
from rule import Rule, SourceError, call, run, write_file
from shapes import Box, Colours, Matrix, Node, Painter, Shape, combine, number, place, read_shape, read_xml
from shapes import size as size_of
from svg import COLOUR, Palette, to_png

TITLE = Path(__file__).resolve().parents[1]
SHEET = 320  # largest side of a sheet
PICTURE = 140  # side of icons and faces
HEIGHTS = {"a": 100, "b": 180, "c": 195}
MINE_SCALE = {"a": 1, "b": 0.9, "c": 0.7}
MINE_PACE = 206 / 2 * 0.05  # the way from the rock face to the coin box in two seconds, in pixels a frame
ORNAMENT = {"a": {"horn": 0.55, "crest": 0.8, "cap": 0.8, "wing": 0.9}, "b": {"eye": 1.08, "lid": 1.08}, "c": {"eye": 1.1, "lid": 1.1, "horn": 1.25, "crest": 1.1, "cap": 1.05}}
ORNAMENTS = ("ornaments.svg", "crests.svg")
ROLES = ("skin", "belly", "tone", "accent", "horns", "iris")
SLOTS = {kind: kind for kind in ("eye", "horn", "ear", "crest", "tip", "wing", "marks", "elder")}
SLOTS |= {"cap": "crest"}  # the column that chooses: a crest may have a part in front of the head


class Plan:
    """A body plan: its drawing, its movements and the ornaments that fit on all plans."""

    def __init__(self, title: Path, name: str):
        self.drawing = read_xml(title / "plans" / f"{name}.svg")
        self.groups = {node.values["id"]: node for node in self.drawing.children if node.tag == "g"}
        self.ages = {node.values["id"]: node for node in self.drawing.children if node.tag == "age"}
        for node in self.groups.values():
            while "like" in node.values:  # takes over what it does not say itself
                other = self.groups[node.values.pop("like")]
                node.values, node.children = {**other.values, **node.values}, other.children
        self.ornaments = read_ornaments(title)
        self.moves = rig.read_moves(title / "plans" / f"{name}.moves", set(self.groups))


@cache
def read_ornaments(title: Path) -> dict[str, Node]:
    files = (title / "plans" / name for name in ORNAMENTS)
    return {node.values["id"]: node for file in files for node in read_xml(file).children}


class Artist:
    """Draws groups of a plan in the colours and with the ornaments of one creature at one age."""

    def __init__(self, plan: Plan, row: dict[str, str], age: str, colours: Colours):
        self.plan, self.row, self.age, self.colours = plan, row, age, colours

    def group(self, node: Node, sx: float, sy: float) -> list[Shape]:
        return self.shapes(node, place(sx=sx, sy=sy))

    def shapes(self, node: Node, m: Matrix) -> list[Shape]:
        shapes: list[Shape] = []
        for child in node.children:
            if self.age not in child.values.get("ages", "abc"):
                continue
            if child.tag == "slot":
                shapes += self.slot(child, m)
                continue
            shape = read_shape(child, self.colours, m)
            if "within" in child.values:
                shapes[-1] = shapes[-1].with_marks([shape])
                continue
            if shape.takes_marks and self.row["marks"]:
                shape = shape.with_marks(self.marks(shape.box()))
            shapes.append(shape)
        return shapes

    def slot(self, slot: Node, m: Matrix) -> list[Shape]:
        """An ornament keeps its proportions, whatever happened to those of the part that it sits on."""
        values = slot.values
        kind = values["name"]
        piece = self.plan.ornaments.get(f"{kind}-{values.get('piece') or self.row[SLOTS[kind]]}")
        if not piece:
            return []
        x, y = slot.numbers("at", "0 0")
        size = float(values.get("size", 1)) * ORNAMENT[self.age].get(kind, 1) * size_of(m)
        wide = size * float(values.get("narrow", 1)) * (-1 if "mirror" in values else 1)
        where = place(m[0] * x, m[3] * y, float(values.get("turn", 0)), wide, size)
        return self.shapes(piece, where)

    def marks(self, box: Box) -> list[Shape]:
        node = self.plan.ornaments[f"marks-{self.row['marks']}"]
        middle = ((box.left + box.right) / 2, (box.top + box.bottom) / 2)
        return self.shapes(node, place(*middle, 0, box.width / 100, box.height / 100))


class Figure:
    """One creature at one age: the drawings of its parts and its rig. At rest it is `height` high, but no wider
    than `width`."""

    def __init__(
        self, plan: Plan, row: dict[str, str], age: str, colours: Colours, height: float, width: float = math.inf
    ):
        self.plan, self.row, self.age = plan, row, age
        self.artist = Artist(plan, row, age, colours)
        self.dim = Artist(plan, row, age, colours.dimmed())
        size = height / 200
        for _ in range(3):  # outlines keep their width, so the size that fits is found step by step
            self.build(size, height)
            box = Box.around([shape.box() for shape in self.posed()])
            size *= min(height / box.height, width / box.width)
        self.build(size, height)

    def grown(self, group: Node) -> tuple[float, float]:
        """How much wider and higher than in the plan's drawing a part is."""
        grows = group.values["grows"]
        size = self.size * float(self.plan.ages[self.age].values[grows])
        if grows == "body":
            return size * float(self.row["girth"]), size
        if grows == "limb":
            return size, size * float(self.row["legs"])
        return (size * float(self.row["head"]),) * 2 if grows == "head" else (size, size)

    def build(self, size: float, height: float) -> None:
        self.size = size
        self.drawings: list[list[Shape]] = []
        parts: list[Part] = []
        groups = {name: node for name, node in self.plan.groups.items() if name != "face"}
        for name, node in groups.items():
            shapes = (self.dim if "dim" in node.values else self.artist).group(node, *self.grown(node))
            if not shapes:
                continue
            part = Part(name, node.values.get("parent", ""), order=int(node.values["order"]))
            part.hidden = "hidden" in node.values
            x, y = node.numbers("at", "0 0")
            if part.parent:
                wide, high = self.grown(groups[part.parent])
                part.at = (x * wide, -y * high)
            if "foot" in node.values:
                part.foot = node.values["foot"]
            parts.append(part)
            self.drawings.append(shapes)
        self.stand(groups, parts)
        self.frames = [frame_around(shapes) for shapes in self.drawings]
        for part, frame in zip(parts, self.frames, strict=True):
            part.anchor = (-frame.left / frame.width, frame.bottom / frame.height)
        self.rig = Rig(parts, self.plan.moves, height / 180, MINE_PACE / MINE_SCALE[self.age] * height / HEIGHTS[self.age])

    def stand(self, groups: dict[str, Node], parts: list[Part]) -> None:
        """Puts the feet on the ground and the body on its legs."""
        by_name = {part.name: part for part in parts}
        body = by_name["body"]
        wide, high = self.grown(groups["body"])
        legs = [part for part in parts if part.foot]
        bottoms = {part.name: max(s.box().bottom for s in d) for part, d in zip(parts, self.drawings, strict=True)}
        for leg in legs:
            node = groups[leg.name]
            limb = self.grown(node)
            hip = node.numbers("hip")
            leg.hip = (hip[0] * wide, -hip[1] * high)
            leg.reach = node.numbers("reach")[0] * limb[1]
            sole = bottoms[leg.foot] - (leg.reach if leg.foot == leg.name else 0)
            stands = node.numbers("stands", "0 0")
            leg.ground = (leg.hip[0] + stands[0] * limb[0], sole + stands[1] * self.size)
        x, y = groups["body"].numbers("at", "0 0")
        body.at = (x * wide, -y * high)
        if legs:
            nearest = min(legs, key=lambda leg: leg.ground[1])
            body.at = (0, nearest.ground[1] + nearest.reach - nearest.hip[1])
        for part in parts:
            if not part.parent and part.name not in {"body", *(leg.name for leg in legs), *(leg.foot for leg in legs)}:
                part.at = (groups[part.name].numbers("at")[0] * self.grown(groups[part.name])[0], bottoms[part.name])

    def posed(self) -> list[Shape]:
        """The whole figure at rest, its origin between the feet."""
        shapes = []
        for part, matrix, opacity in self.rig.posed("rest", 0):
            if opacity:
                shapes += [shape.moved(matrix) for shape in self.drawings[part]]
        return shapes


def frame_around(shapes: list[Shape]) -> Box:
    """Whole pixels, with a clear edge."""
    box = Box.around([shape.box() for shape in shapes])
    return Box(math.floor(box.left) - 1, math.floor(box.top) - 1, math.ceil(box.right) + 1, math.ceil(box.bottom) + 1)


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


def fit(draw, room: float) -> list[Shape]:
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
    folder = out / "Replace/SkeletalAnimation/Animal"
    palette = Palette(title / "palette.txt")
    colours = Colours(palette, {role: row[role] for role in ROLES})
    plan = Plan(title, row["plan"])
    rows = []
    for age, height in HEIGHTS.items():
        figure = Figure(plan, row, age, colours, height)
        width, high, places = smallest_sheet(figure.frames)
        if max(width, high) > SHEET:
            plan_file = title / "plans" / f"{row['plan']}.svg"
            raise SourceError(plan_file, 0, f"{product}{age} needs a sheet of {width} x {high}, more than {SHEET}")
        painter = Painter(palette)
        content = "\n".join(
            painter.paint([shape.moved(place(x - frame.left, y - frame.top)) for shape in shapes])
            for shapes, frame, (x, y) in zip(figure.drawings, figure.frames, places, strict=True)
        )
        write_file(folder / product / f"{product}{age}.png", to_png(svg(width, high, content)))
        write_file(folder / product / f"{product}{age}.plist", plist(age, figure.frames, places).encode())
        icon = Figure(plan, row, age, colours, PICTURE - 4, PICTURE - 4)
        write_file(folder / product / f"i{product}{age}.png", picture_of(icon.posed(), palette))
        rows.append(figure.rig.row(int(product), age))
    artist = Artist(plan, row, "b", colours)
    face = fit(lambda size: artist.group(plan.groups["face"], size, size), PICTURE - 4)
    write_file(folder / "FrontFace" / f"pi{product}b.png", picture_of(face, palette))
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
        for column in set(SLOTS.values()):
            pieces = {f"{kind}-{row[column]}" for kind, by in SLOTS.items() if by == column}
            if row[column] and not pieces & set(ornaments):
                raise SourceError(file, line, f'no ornament "{column}-{row[column]}"')
        for role in ROLES:
            for colour in (row[role],) if role in ("tone", "iris") else (row[role] + "-dark", row[role] + "-light"):
                if colour not in palette:
                    raise SourceError(file, line, f'"{colour}" is no colour of the palette')
    return rows


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    result, parts = [], []
    palette = Palette(title / "palette.txt")
    tools = [Path(__file__).with_name(name) for name in ("rig.py", "shapes.py", "svg.py")]
    ornaments = [title / "plans" / name for name in ORNAMENTS]
    for row in read_creatures(title):
        product = row["id"]
        folder = out / "Replace/SkeletalAnimation/Animal"
        own = folder / product
        parts.append(work / f"rigs/{product}.csv")
        plan = title / "plans" / f"{row['plan']}.svg"
        drawings = "".join(file.read_text() for file in (plan, *ornaments))
        names = {*COLOUR.findall(drawings), "umber", "night", "lamp-light"}
        names |= {row[role] + tone for role in ROLES for tone in ("", "-dark", "-light")}
        colours = {name: palette[name] for name in sorted(names) if name in palette}
        result.append(
            Rule(
                outputs=[
                    *(own / f"{product}{age}{end}" for age in HEIGHTS for end in (".png", ".plist")),
                    *(own / f"i{product}{age}.png" for age in HEIGHTS),
                    folder / "FrontFace" / f"pi{product}b.png",
                    parts[-1],
                ],
                inputs=[plan, plan.with_suffix(".moves"), *ornaments, *tools],
                command=call(__file__, "make", title, out, work, *(f"{key}={value}" for key, value in row.items())),
                description=f"creature {product} {row['name']}",
                key=str(colours),
            )
        )
    joined = work / "rigs-creatures.csv"
    result.append(Rule([joined], parts, call(__file__, "join", joined, *parts), "rigs of all creatures"))
    return result


# --------------------------------------------------------------------------------------------- for the artist


def image(file: Path) -> str:
    return "data:image/png;base64," + base64.b64encode(file.read_bytes()).decode()


def strip(out: Path, product: str, age: str, sequence: int, count: int) -> bytes:
    """Poses from the first frame to the one that leads back to it, from finished files only."""
    row = next(r for r in read_rows(out.with_name(out.name + "-work") / f"rigs/{product}.csv") if r["age"] == age)
    folder = out / "Replace/SkeletalAnimation/Animal" / product
    frames = {
        int(i): tuple(map(int, numbers))
        for i, *numbers in re.findall(
            r"<key>\w(\d+)\.png</key>.*?\{\{(\d+),(\d+)\},\{(\d+),(\d+)\}\}", (folder / f"{product}{age}.plist").read_text()
        )
    }
    parts = rig.read_parts(row["parts"])
    side = round(HEIGHTS[age] * 1.5)
    last = int(row["frames"].split(",")[sequence])
    content = [f'<defs><image id="sheet" xlink:href="{image(folder / f"{product}{age}.png")}"/></defs>']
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


def contact(out: Path, title: Path, kind: str, size: int = 90) -> bytes:
    """Each picture at the size at which the game shows it."""
    folder = out / "Replace/SkeletalAnimation/Animal"
    size = 60 if kind == "face" else size
    content = []
    creatures = read_creatures(title)
    columns = 9
    for i, row in enumerate(creatures):
        product = row["id"]
        file = folder / (f"FrontFace/pi{product}b.png" if kind == "face" else f"{product}/i{product}{kind}.png")
        x, y = i % columns * (size + 10) + 5, i // columns * (size + 10) + 5
        content.append(f'<image x="{x}" y="{y}" width="{size}" height="{size}" xlink:href="{image(file)}"/>')
    rows = -(-len(creatures) // columns)
    ground = '<rect width="100%" height="100%" fill="#C9B79A"/>'
    return svg(columns * (size + 10), rows * (size + 10), ground + "\n".join(content))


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
            write_file(Path(file), to_png(contact(Path(out[0]) if out else default, TITLE, kind)))
        case _:
            sys.exit(__doc__)


if __name__ == "__main__":
    run(main)
