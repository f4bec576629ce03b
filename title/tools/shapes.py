"""Drawings made of parts: reads them from SVG, sizes and turns them while their outlines keep their width, and
shades them with light from the upper left.

A drawing holds groups; shapes in a group are paths, circles and ellipses with these attributes:

    fill="@skin"     a colour of the palette, or of the roles that the caller hands over; none by default
    line="@umber"    outline, umber by default; "none" leaves it out
    width="3"        width of the outline in pixels, whatever the size of the drawing
    flat="1"         one tone only; without it a filled shape with an outline has a light and a dark edge
    tube="6"         a stroke of this width in the colour of `line`, with an outline of its own
    open="1"         the outline leaves out the path's last stretch: there a limb grows out of the body
    marks="1"        takes the caller's pattern on its surface
    opacity="0.5"
"""

import math
import re
from dataclasses import dataclass, field, replace
from pathlib import Path
from xml.parsers import expat

from rule import SourceError
from svg import Palette

Point = tuple[float, float]
Matrix = tuple[float, float, float, float, float, float]  # as in SVG: x' = a x + c y + e, y' = b x + d y + f

IDENTITY: Matrix = (1, 0, 0, 1, 0, 0)
OUTLINE = 3
NUMBER = re.compile(r"-?(?:\d+\.?\d*|\.\d+)")


def combine(m: Matrix, n: Matrix) -> Matrix:
    """First `n`, then `m`."""
    return (
        m[0] * n[0] + m[2] * n[1], m[1] * n[0] + m[3] * n[1],
        m[0] * n[2] + m[2] * n[3], m[1] * n[2] + m[3] * n[3],
        m[0] * n[4] + m[2] * n[5] + m[4], m[1] * n[4] + m[3] * n[5] + m[5],
    )  # fmt: skip


def place(x: float = 0, y: float = 0, turn: float = 0, sx: float = 1, sy: float = 1) -> Matrix:
    """Scales, turns by degrees clockwise, then moves."""
    c, s = math.cos(math.radians(turn)), math.sin(math.radians(turn))
    return (c * sx, s * sx, -s * sy, c * sy, x, y)


def scale_of(m: Matrix) -> float:
    """How much a matrix enlarges, on average of both directions."""
    return math.sqrt(abs(m[0] * m[3] - m[1] * m[2]))


def apply(m: Matrix, p: Point) -> Point:
    return (m[0] * p[0] + m[2] * p[1] + m[4], m[1] * p[0] + m[3] * p[1] + m[5])


def number(value: float, digits: int = 2) -> str:
    text = f"{value:.{digits}f}"
    text = text.rstrip("0").rstrip(".") if "." in text else text
    return "0" if text == "-0" else text


# ---------------------------------------------------------------------------------------------------- reading


@dataclass
class Node:
    """One element of an XML file. Its repr holds all that it draws, and nothing else."""

    tag: str
    values: dict[str, str]
    children: list["Node"]
    file: Path = field(repr=False)
    line: int = field(repr=False)

    def error(self, what: str) -> SourceError:
        return SourceError(self.file, self.line, what)

    def __getitem__(self, name: str) -> str:
        """A value that must be there."""
        if name not in self.values:
            raise self.error(f"<{self.tag}> lacks {name}=")
        return self.values[name]

    def number(self, name: str, default: float | None = None) -> float:
        return self.numbers(name)[0] if default is None or name in self.values else default

    def numbers(self, name: str, default: str | None = None) -> list[float]:
        """As in a path, a minus sign separates numbers too."""
        text = self[name] if default is None else self.values.get(name, default)
        if NUMBER.sub("", text).strip(", ") or not text:
            raise self.error(f'{name}="{text}" holds something that is no number')
        return [float(n) for n in NUMBER.findall(text)]


def read_xml(file: Path) -> Node:
    parser = expat.ParserCreate()
    top = Node("", {}, [], file, 0)
    open_nodes = [top]

    def start(tag: str, values: dict[str, str]) -> None:
        node = Node(tag, values, [], file, parser.CurrentLineNumber)
        open_nodes[-1].children.append(node)
        open_nodes.append(node)

    parser.StartElementHandler = start
    parser.EndElementHandler = lambda tag: open_nodes.pop()
    try:
        parser.Parse(file.read_bytes(), True)
    except expat.ExpatError as error:
        raise SourceError(file, error.lineno, expat.errors.messages[error.code]) from None
    return top.children[0]


class Colours:
    """The palette and the roles that a creature gives to some of its colours, such as "skin"."""

    def __init__(self, palette: Palette, roles: dict[str, str], dim: float = 0):
        self.palette, self.roles, self.dim = palette, roles, dim

    def dimmed(self) -> "Colours":
        """The same colours in the shade, for what lies on the far side of a figure."""
        return Colours(self.palette, self.roles, 0.2)

    def __call__(self, text: str, node: Node) -> str:
        name, _, tone = text.removeprefix("@").partition("-")
        name = f"{self.roles[name]}-{tone}".strip("-") if name in self.roles else text.removeprefix("@")
        if not text.startswith("@") or name not in self.palette:
            raise node.error(f'"{text}" is no colour of the palette')
        colour = self.palette[name]
        return Palette.mix(colour, self.palette["night"], self.dim) if name != "umber" else colour


# ------------------------------------------------------------------------------------------------------ paths

Path_ = list[tuple[str, list[Point]]]  # M, L, C and Z with absolute points


def read_path(node: Node) -> Path_:
    if node.tag in ("circle", "ellipse"):
        cx, cy = node.numbers("cx", "0")[0], node.numbers("cy", "0")[0]
        rx, ry = (node.numbers(name, node.values.get("r", "0"))[0] for name in ("rx", "ry"))
        k = 0.5523
        return [
            ("M", [(cx + rx, cy)]),
            ("C", [(cx + rx, cy + k * ry), (cx + k * rx, cy + ry), (cx, cy + ry)]),
            ("C", [(cx - k * rx, cy + ry), (cx - rx, cy + k * ry), (cx - rx, cy)]),
            ("C", [(cx - rx, cy - k * ry), (cx - k * rx, cy - ry), (cx, cy - ry)]),
            ("C", [(cx + k * rx, cy - ry), (cx + rx, cy - k * ry), (cx + rx, cy)]),
            ("Z", []),
        ]
    if node.tag != "path":
        raise node.error(f"<{node.tag}> is no shape that parts can be made of")
    path: Path_ = []
    here = start = (0.0, 0.0)
    for letter, text in re.findall(r"([A-Za-z])([^A-Za-z]*)", node.values.get("d", "")):
        numbers = [float(n) for n in NUMBER.findall(text)]
        kind = letter.upper()
        step = {"M": 2, "L": 2, "C": 6, "Q": 4, "S": 4, "H": 1, "V": 1, "Z": 0}.get(kind)
        if step is None or (step and (not numbers or len(numbers) % step)):
            raise node.error(f'"{letter}{text.strip()}" does not fit into a path of M, L, H, V, C, S, Q and Z')
        if kind == "Z":
            path.append(("Z", []))
            here = start
            continue
        for i in range(0, len(numbers), step):
            if kind in "HV":
                x, y = here if letter.islower() else (0, 0)
                here = (x + numbers[i], here[1]) if kind == "H" else (here[0], y + numbers[i])
                path.append(("L", [here]))
                continue
            points = list(zip(numbers[i : i + step : 2], numbers[i + 1 : i + step : 2], strict=True))
            if letter.islower():
                points = [(x + here[0], y + here[1]) for x, y in points]
            if kind == "S":
                before = path[-1][1][-2] if path and path[-1][0] == "C" else here
                points.insert(0, (2 * here[0] - before[0], 2 * here[1] - before[1]))
            if kind == "Q":
                (qx, qy), (ex, ey) = points
                points = [
                    (here[0] + (qx - here[0]) * 2 / 3, here[1] + (qy - here[1]) * 2 / 3),
                    (ex + (qx - ex) * 2 / 3, ey + (qy - ey) * 2 / 3),
                    (ex, ey),
                ]
            if kind == "M":
                start = points[0]
            path.append((("M" if i == 0 else "L") if kind == "M" else "L" if kind == "L" else "C", points))
            here = points[-1]
    return path


def path_text(path: Path_) -> str:
    return "".join(kind + " ".join(f"{number(x)} {number(y)}" for x, y in points) for kind, points in path)


CURVE = [((1 - t) ** 3, 3 * (1 - t) ** 2 * t, 3 * (1 - t) * t * t, t**3) for t in (i / 8 for i in range(1, 9))]


def path_points(path: Path_) -> list[Point]:
    """Points on the path, close enough together for its bounds."""
    points: list[Point] = []
    for kind, part in path:
        if kind == "C":
            (ax, ay), ((bx, by), (cx, cy), (dx, dy)) = points[-1], part
            points += [
                (p * ax + q * bx + r * cx + s * dx, p * ay + q * by + r * cy + s * dy) for p, q, r, s in CURVE
            ]
        else:
            points += part
    return points


# ----------------------------------------------------------------------------------------------------- shapes


@dataclass(frozen=True)
class Box:
    left: float
    top: float
    right: float
    bottom: float

    @property
    def width(self) -> float:
        return self.right - self.left

    @property
    def height(self) -> float:
        return self.bottom - self.top

    @staticmethod
    def around(boxes: list["Box"]) -> "Box":
        left, top = min(box.left for box in boxes), min(box.top for box in boxes)
        return Box(left, top, max(box.right for box in boxes), max(box.bottom for box in boxes))


@dataclass(frozen=True)
class Shape:
    path: Path_
    fill: str | None  # colours as #RRGGBB
    line: str | None
    width: float
    opacity: float
    lit: bool  # has a light and a dark edge
    tube: bool
    open: bool
    marks: tuple["Shape", ...] = ()

    def moved(self, m: Matrix) -> "Shape":
        path = [(kind, [apply(m, p) for p in points]) for kind, points in self.path]
        return replace(self, path=path, marks=tuple(mark.moved(m) for mark in self.marks))

    def with_marks(self, marks: list["Shape"]) -> "Shape":
        """This shape with `marks` on its surface; the marks end at the shape's edge."""
        return replace(self, marks=(*self.marks, *marks))

    def box(self) -> Box:
        points = path_points(self.path)
        edge = self.width / 2 + OUTLINE * self.tube if self.line else 0
        xs, ys = [p[0] for p in points], [p[1] for p in points]
        return Box(min(xs) - edge, min(ys) - edge, max(xs) + edge, max(ys) + edge)


def read_shape(node: Node, colours: Colours, m: Matrix) -> Shape:
    values = node.values
    fill, line = values.get("fill", "none"), values.get("line", "@umber")
    return Shape(
        path=[(kind, [apply(m, p) for p in points]) for kind, points in read_path(node)],
        fill=None if fill == "none" else colours(fill, node),
        line=None if line == "none" else colours(line, node),
        width=node.number("tube") * scale_of(m) if "tube" in values else node.number("width", OUTLINE),
        opacity=node.number("opacity", 1),
        lit=fill != "none" and line != "none" and "flat" not in values,
        tube="tube" in values,
        open="open" in values,
    )


class Painter:
    """Turns shapes into SVG text; the clip paths of one picture get consecutive numbers."""

    def __init__(self, palette: Palette) -> None:
        self.clips = 0
        self.umber, self.shade, self.shine = palette["umber"], palette["night"], palette["lamp-light"]

    def paint(self, shapes: list[Shape]) -> str:
        return "\n".join(map(self.shape, shapes))

    def shape(self, shape: Shape) -> str:
        d = path_text(shape.path)
        parts = []
        if shape.lit or shape.marks:
            self.clips += 1
            parts.append(f'<clipPath id="c{self.clips}"><path d="{d}"/></clipPath><g clip-path="url(#c{self.clips})">')
            parts.append(f'<path d="{d}" fill="{shape.fill}"/>')
            parts += [self.shape(mark) for mark in shape.marks]
            if shape.lit:
                box = shape.box()
                depth = min(max(min(box.width, box.height) * 0.1, 1.5), 8) + shape.width / 2
                parts.append(self.edge(shape.path, -depth * 0.8, -depth, self.shade, 0.24))
                parts.append(self.edge(shape.path, depth * 0.42, depth * 0.5, self.shine, 0.5))
            parts.append("</g>")
        elif shape.fill:
            parts.append(f'<path d="{d}" fill="{shape.fill}"/>')
        if shape.tube:
            parts.append(self.stroke(d, self.umber, shape.width + 2 * OUTLINE))
        if shape.line:
            parts.append(self.stroke(path_text(shape.path[:-2]) if shape.open else d, shape.line, shape.width))
        text = "".join(parts)
        return text if shape.opacity == 1 else f'<g opacity="{number(shape.opacity)}">{text}</g>'

    @staticmethod
    def stroke(d: str, colour: str, width: float) -> str:
        return (
            f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{number(width)}"'
            ' stroke-linejoin="round" stroke-linecap="round"/>'
        )

    @staticmethod
    def edge(path: Path_, dx: float, dy: float, colour: str, opacity: float) -> str:
        """Colours one side of a shape: all of it that its copy, moved by `dx` and `dy`, does not cover."""
        hole = path_text([(kind, [(x + dx, y + dy) for x, y in points]) for kind, points in path])
        return f'<path d="M-999-999H999V999H-999Z{hole}" fill="{colour}" opacity="{opacity}" fill-rule="evenodd"/>'
