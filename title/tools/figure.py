"""Jointed figures: a drawing with named parts, and a text that says how the parts move.

A drawing shows the whole figure as it stands. Each group with an id is a part of its own: `joint` is the
point about which it turns, `parent` the part that it hangs from. Parts lie over each other in the order of
the file:

    <g id="arm" parent="body" joint="150 420"> ... </g>

Nothing has to be measured: the tool finds out how large each part is and where it hangs. Shapes with
`shade="12"` get a darker edge of that width at the lower right, with `gloss="8"` a lighter one at the upper
left, with `line="M..."` that path as their outline, which can stay open where two parts of a limb meet.
Colours are names of the palette: fill="@ember". Signs come from the shared sheet:
<use href="#coin" x= y= width= height=/>.

The motion text names the files that are made and how many units of the drawing make one pixel of the sheet,
then the animations with one line for each movement of a part:

    file  Images/Human/9919/9919b.json
    fine  3
    animation 3 0.8                         # name, seconds
      arm   turn     0:-25 50:30            # at 0 and at 50 per cent; the way back to 0 comes by itself
      cuff  turn     0:-5 50:8 late 10      # follows 10 per cent later
      wing  turn     0:-20 50:20 times 4    # four times in each round of the animation
      body  move     0:0,0 25:0,14 50:0,0 75:0,14
      lids  opacity  0:0 90:0 91:255 95:255 96:0
    animation 4 0.8 like 3                  # begins with the lines of 3, its own lines replace them
    animation 5 1.2 once                    # ends in its last pose instead of leading back
      throw coin 9  angle -50..20 speed 600..900 fall 2400

Degrees count clockwise, y upwards, opacity to 255. Movements pass through their keys in one smooth line.
Parts named in a line `hidden lids bucket` are only there in animations that give them an opacity or throw them.

`throw` makes copies of a part fly, each from where the part is drawn, and fade; THROW lists what can be said.
"""

import copy
import math
import random
import re
import xml.etree.ElementTree as ET
from collections.abc import Iterable
from dataclasses import dataclass, field, replace
from pathlib import Path

from frames import Frame
from rule import SourceError
from shapes import IDENTITY, Matrix, Node, Point, apply, combine, path_points, place, read_path
from svg import COLOUR, SVG, Drawings, Palette, line_of

REST = {"turn": (0.0,), "move": (0.0, 0.0), "scale": (1.0, 1.0), "opacity": (255.0,)}
# A baked key is dropped when the straight line between its neighbours misses it by no more than this.
TOLERANCE = {"turn": 0.3, "move": 0.25, "scale": 0.003, "opacity": 3.0}
STEP = 1 / 30  # seconds between the points at which a movement is worked out
# What a line `throw` may say. A range such as 600..900 gives each copy a value of its own; the values of
# `angle` and `start` are spread evenly over their range.
THROW = {
    "angle": "0..360",  # direction, 0 is up
    "speed": "300",  # units of the drawing in a second
    "slow": "0",  # share of the speed that is lost on the way
    "fall": "0",  # speed gained downwards in a second
    "spin": "0",  # degrees in a second
    "spread": "0",  # distance from the part's place at which a copy starts
    "start": "0",  # per cent of the animation
    "life": "0.8",  # seconds
    "size": "1",
    "grow": "1",  # size at the end, as a multiple of `size`
    "flip": "0",  # how often the copy turns over: after 2 its front shows again
    "whirl": "0",  # degrees in a second by which the path bends round the place where it began
    "flat": "1",  # factor for the height of the path
    "along": "0",  # 1 turns each copy into its direction
    "show": "255",  # opacity at the beginning
    "fade": "60",  # per cent of `life` after which the copy grows faint
}


@dataclass
class Part:
    name: str
    parent: str
    joint: tuple[float, float]
    drawing: ET.Element
    box: tuple[float, float, float, float]  # left, top, right, bottom
    picture: str  # the part whose drawing it shows: itself, or the part of which it is a copy
    hidden: bool = False


@dataclass
class Track:
    keys: list[tuple[float, tuple[float, ...]]]  # share of the animation's length, values
    late: float = 0.0


@dataclass
class Animation:
    name: str
    length: float
    loops: bool
    tracks: dict[tuple[str, str], Track] = field(default_factory=dict)  # by part and kind of movement


@dataclass
class Figure:
    size: tuple[float, float]
    parts: dict[str, Part]  # in drawing order
    animations: list[Animation]
    targets: list[str]
    fine: float
    pen: float
    drawing: Path

    def parents_first(self) -> list[Part]:
        placed: dict[str, Part] = {}
        while len(placed) < len(self.parts):
            for part in self.parts.values():
                if part.name not in placed and (not part.parent or part.parent in placed):
                    placed[part.name] = part
        return list(placed.values())


# --- Drawings ---------------------------------------------------------------------------------------------


def read_drawing(path: Path, text: str) -> tuple[tuple[float, float], float, dict[str, Part]]:
    """Size, width of the outlines, and the parts."""
    try:
        root = ET.fromstring(text)
        Palette().paint(text, path)
    except ET.ParseError as error:
        raise SourceError(path, error.position[0], str(error)) from None
    left, top, width, height = map(float, root.get("viewBox", "").split())
    pen = {name: value for name, value in root.attrib.items() if name.startswith("stroke")}
    parts: dict[str, Part] = {}
    for group in root.findall(f"{SVG}g"):
        name = group.get("id", "")
        joint = group.attrib.pop("joint", f"{left + width / 2} {top + height}").split()
        parent = group.attrib.pop("parent", "")
        for key, value in pen.items():
            group.attrib.setdefault(key, value)
        parts[name] = Part(name, parent, (float(joint[0]), float(joint[1])), group, outline_box(group, path), name)
    for part in parts.values():
        chain = [part.name]
        while parent := parts[chain[-1]].parent:
            if parent not in parts or parent in chain:
                raise mistake(path, f'"{part.name}"', f'"{part.name}" hangs from no part')
            chain.append(parent)
    return (width, height), float(root.get("stroke-width", 3)), parts


def mistake(path: Path, word: str, what: str) -> SourceError:
    """An error that names the line in which the word first stands."""
    text = path.read_text()
    return SourceError(path, line_of(text, max(text.find(word), 0)), what)


def outline_box(group: ET.Element, path: Path) -> tuple[float, float, float, float]:
    points: list[Point] = []

    def visit(element: ET.Element, matrix: Matrix, pen: float) -> None:
        matrix = combine(matrix, transform(element.get("transform", "")))
        pen = float(element.get("stroke-width", pen))
        reach = pen / 2 if element.get("stroke") != "none" else 0
        kind = element.tag.removeprefix(SVG)
        if kind in ("path", "circle", "ellipse"):
            for point in path_points(read_path(Node(kind, element.attrib, [], path, 0))):
                x, y = apply(matrix, point)
                points.extend([(x - reach, y - reach), (x + reach, y + reach)])
        if kind == "use":
            x, y, width, height = (float(element.get(name, 0)) for name in ("x", "y", "width", "height"))
            for corner in ((x, y), (x + width, y), (x, y + height), (x + width, y + height)):
                x_, y_ = apply(matrix, corner)
                points.extend([(x_ - pen / 2, y_ - pen / 2), (x_ + pen / 2, y_ + pen / 2)])
        for child in element:
            visit(child, matrix, pen)

    visit(group, IDENTITY, 0)
    if not points:
        raise mistake(path, f'"{group.get("id")}"', f'part "{group.get("id")}" is empty')
    xs, ys = [p[0] for p in points], [p[1] for p in points]
    return min(xs), min(ys), max(xs), max(ys)


def transform(text: str) -> Matrix:
    matrix = IDENTITY
    for kind, numbers in re.findall(r"(\w+)\(([^)]*)\)", text):
        v = [float(n) for n in re.split(r"[\s,]+", numbers.strip())]
        if kind == "rotate":
            x, y = v[1:] or (0, 0)
            step = combine(place(x, y, v[0]), place(-x, -y))
        elif kind == "scale":
            step = place(sx=v[0], sy=v[-1])
        else:
            step = place(*v)
        matrix = combine(matrix, step)
    return matrix


def painted(part: Part) -> str:
    """The part with the tones that its shapes ask for."""
    drawing = copy.deepcopy(part.drawing)
    del drawing.attrib["id"]  # would hide a sign of the same name
    count = 0
    for parent in list(drawing.iter()):
        for i, shape in enumerate(list(parent)):
            if shape.tag == f"{SVG}use":  # signs have outlines of their own
                parent[i] = ET.Element(f"{SVG}g", {"stroke": "none"})
                parent[i].append(shape)
            shade, gloss = float(shape.attrib.pop("shade", 0)), float(shape.attrib.pop("gloss", 0))
            if shade or gloss or "line" in shape.attrib:
                count += 1
                parent.remove(shape)
                parent.insert(i, toned(shape, shade, gloss, f"{part.name}-{count}"))
    return ET.tostring(drawing, encoding="unicode")


def toned(shape: ET.Element, shade: float, gloss: float, name: str) -> ET.Element:
    """The shape with its edges lit from the upper left, and its outline on top."""
    turn = shape.attrib.pop("transform", "")
    group = ET.Element(f"{SVG}g", {"transform": turn} if turn else {})
    pen = {key: shape.attrib.pop(key) for key in list(shape.attrib) if key.startswith("stroke")}
    line = shape.attrib.pop("line", "")
    fill = shape.get("fill")
    plain = {key: value for key, value in shape.attrib.items() if key != "fill"}
    clip = ET.SubElement(group, f"{SVG}clipPath", {"id": name})
    ET.SubElement(clip, shape.tag, plain)
    inside = ET.SubElement(group, f"{SVG}g", {"clip-path": f"url(#{name})", "stroke": "none"})
    angle = transform(turn)
    size = math.hypot(angle[0], angle[1])
    to_light = (-(angle[0] + angle[1]) / size, -(angle[2] + angle[3]) / size)  # upper left in the shape's space

    def moved(by: float) -> dict[str, str]:
        return {"transform": f"translate({to_light[0] * by:.2f} {to_light[1] * by:.2f})"}

    # A tone covers the whole shape; the shape in its own colour, moved a little, covers all but the edge.
    ET.SubElement(inside, shape.tag, {**plain, "fill": fill})
    if shade:
        ET.SubElement(inside, shape.tag, {**plain, **tone(fill, "dark")})
        ET.SubElement(inside, shape.tag, {**plain, "fill": fill, **moved(shade)})
    if gloss:
        clip = ET.SubElement(group, f"{SVG}clipPath", {"id": f"{name}-lit"})
        ET.SubElement(clip, shape.tag, {**plain, **moved(shade)})
        lit = ET.SubElement(inside, f"{SVG}g", {"clip-path": f"url(#{name}-lit)"})
        ET.SubElement(lit, shape.tag, {**plain, **tone(fill, "light")})
        ET.SubElement(lit, shape.tag, {**plain, "fill": fill, **moved(-gloss)})
    ET.SubElement(group, shape.tag, {**plain, **pen, "fill": "none", **({"d": line} if line else {})})
    return group


def tone(colour: str, which: str) -> dict[str, str]:
    if colour.endswith(("-dark", "-light")):
        return {"fill": "@umber" if which == "dark" else "@cream", "fill-opacity": "0.3"}
    return {"fill": f"{colour}-{which}"}


def ingredients(drawing: str) -> str:
    """The signs and colours that the text of a drawing uses, with the tones that its shapes may ask for."""
    tones = " ".join(f"@{name}-dark @{name}-light" for name in COLOUR.findall(drawing))
    return Drawings().ingredients(drawing + tones)


@dataclass
class Sheet:
    svg: bytes
    frames: dict[str, Frame]  # by picture
    anchors: dict[str, Point]  # joint within the frame, (0,0) lower left, (1,1) upper right


def make_sheet(figure: Figure, fine: float) -> Sheet:
    """Lays the pictures side by side, the tall ones first, with a clear pixel around each."""
    parts = {part.picture: part for part in figure.parts.values()}
    sizes = {}
    for name, part in parts.items():
        left, top, right, bottom = part.box
        sizes[name] = (math.ceil((right - left) / fine) + 2, math.ceil((bottom - top) / fine) + 2)
    area = sum((w + 2) * (h + 2) for w, h in sizes.values())
    width = max(max(w for w, _ in sizes.values()) + 2, math.ceil(math.sqrt(area) * 1.1 / 8) * 8)
    x = y = row = 0
    frames, anchors, pictures = {}, {}, []
    for name in sorted(sizes, key=lambda n: (-sizes[n][1], n)):
        w, h = sizes[name]
        if x + w + 2 > width:
            x, y, row = 0, y + row, 0
        part = parts[name]
        frames[name] = (x + 1, y + 1, w, h)
        # The drawing stands in the middle of its frame.
        spare_x, spare_y = w * fine - (part.box[2] - part.box[0]), h * fine - (part.box[3] - part.box[1])
        left, top = part.box[0] - spare_x / 2, part.box[1] - spare_y / 2
        anchors[name] = ((part.joint[0] - left) / fine / w, 1 - (part.joint[1] - top) / fine / h)
        pictures.append(
            f'<svg x="{x + 1}" y="{y + 1}" width="{w}" height="{h}">'
            f'<g transform="scale({1 / fine:.5f}) translate({-left:.3f} {-top:.3f})">{painted(part)}</g></svg>'
        )
        x, row = x + w + 2, max(row, h + 2)
    height = y + row
    text = f'<svg xmlns="{SVG[1:-1]}" width="{width}" height="{height}" stroke-linejoin="round" stroke-linecap="round">'
    drawing = Drawings().resolve(f"{text}{''.join(pictures)}</svg>", "sheet", figure.pen / fine)
    return Sheet(ET.tostring(drawing), frames, anchors)


# --- Movements --------------------------------------------------------------------------------------------


def drawing_text(path: Path, colours: Iterable[str]) -> str:
    """The drawing with the given colours for @a, @b and @c."""
    names = dict(zip("abc", colours))
    return re.sub(r"@([abc])(?![a-z])", lambda letter: f"@{names.get(letter[1], letter[1])}", path.read_text())


def read_figure(path: Path, colours: Iterable[str] = (), shape: str = "") -> Figure:
    """Reads NAME.txt with the drawing NAME.svg, or the one that the text names.

    Both may be templates: `colours` stand in for @a, @b and @c, `shape` for the part {shape}.
    """
    texts = {"fine": "4", "drawing": path.stem + ".svg"}
    animations: list[Animation] = []
    lines = [line.split("#")[0].split() for line in path.read_text().replace("{shape}", shape).splitlines()]
    for words in lines:
        if words and words[0] in texts:
            texts[words[0]] = words[1]
    targets = [words[1] for words in lines if words and words[0] == "file"]
    drawing = path.parent / texts["drawing"]
    size, pen, parts = read_drawing(drawing, drawing_text(drawing, colours))
    for number, words in enumerate(lines, 1):
        if not words or words[0] in (*texts, "file"):
            continue
        try:
            if words[0] == "animation":
                animations.append(Animation(words[1], float(words[2]), "once" not in words))
                if "like" in words:
                    model = next(a for a in animations if a.name == words[words.index("like") + 1])
                    animations[-1].tracks.update(model.tracks)
            elif words[0] == "hidden":
                for part in words[1:]:
                    parts[part].hidden = True
            elif words[0] == "throw":
                throw(parts, animations[-1], words[1], int(words[2]), dict(zip(words[3::2], words[4::2], strict=True)))
            elif words[0] not in parts:
                raise SourceError(path, number, f'{drawing.name} has no part "{words[0]}"')
            else:
                animations[-1].tracks[words[0], words[1]] = read_track(words[1], words[2:])
        except (ValueError, KeyError, IndexError, StopIteration):
            raise SourceError(path, number, f'can\'t read "{" ".join(words)}"') from None
    shown = {part for animation in animations for part, _ in animation.tracks}
    parts = {name: part for name, part in parts.items() if not part.hidden or name in shown}
    return Figure(size, parts, animations, targets, float(texts["fine"]), pen, drawing)


def read_track(kind: str, words: list[str]) -> Track:
    orders = {"late": "0", "times": "1"}
    while len(words) > 2 and words[-2] in orders:
        *words, order, value = words
        orders[order] = value
    rounds, keys = int(orders["times"]), []
    for i in range(rounds):
        for word in words:
            time, values = word.split(":")
            values = tuple(float(value) for value in values.split(","))
            if len(values) != len(REST[kind]):
                raise ValueError
            keys.append(((float(time) / 100 + i) / rounds, values))
    return Track(keys, float(orders["late"]) / 100)


def throw(parts: dict[str, Part], animation: Animation, name: str, count: int, orders: dict[str, str]) -> None:
    """Copies of a part that fly through an animation. They fly the same way in every build."""
    if unknown := orders.keys() - THROW.keys():
        raise KeyError(unknown)
    ranges = {key: [float(v) for v in orders.get(key, default).split("..")] for key, default in THROW.items()}
    chance = random.Random(f"{name} {animation.name}")

    def shared(low: float, high: float) -> list[float]:
        values = [low + (high - low) * (i + chance.uniform(0.25, 0.75)) / count for i in range(count)]
        return chance.sample(values, count)

    angles, starts = (shared(ranges[key][0], ranges[key][-1]) for key in ("angle", "start"))
    # Copies keep the place of the original in the drawing order.
    model = parts[name]
    model.hidden = True
    names = list(parts)
    behind = [(n, parts.pop(n)) for n in names[names.index(name) + 1 :]]
    for i in range(count):
        copy_name = f"{name}.{i + 1}"
        parts.setdefault(copy_name, replace(model, name=copy_name))
        value = {key: chance.uniform(ends[0], ends[-1]) for key, ends in ranges.items()}
        angle = math.radians(angles[i])
        life = value["life"] / animation.length
        keys: dict[str, list] = {"move": [], "scale": [], "turn": [], "opacity": []}
        for step in range(13):
            share = step / 12
            time = share * value["life"]
            way = value["spread"] + value["speed"] * time * (1 - value["slow"] * share / 2)
            bend = angle + math.radians(value["whirl"]) * time
            x, y = math.sin(bend) * way, math.cos(bend) * way * value["flat"] - value["fall"] * time * time / 2
            size = value["size"] * (1 + (value["grow"] - 1) * share)
            turn = value["spin"] * time + (math.degrees(angle) if value["along"] else 0)
            keys["move"].append((share * life, (x, y)))
            keys["scale"].append((share * life, (size * math.cos(math.pi * value["flip"] * share), size)))
            keys["turn"].append((share * life, (turn,)))
        show = value["show"]
        keys["opacity"] = [(0, (0,)), (0.02 * life, (show,)), (value["fade"] / 100 * life, (show,)), (life, (0,))]
        for kind, track in keys.items():
            animation.tracks[copy_name, kind] = Track(track, starts[i] / 100)
    parts.update((n, part) for n, part in behind if n not in parts)


def value_at(track: Track, share: float, loops: bool) -> tuple[float, ...]:
    """A smooth line through the keys that never swings past them."""
    keys = track.keys
    if len(keys) == 1:
        return keys[0][1]
    share -= track.late
    if loops:
        share %= 1
        before = [(t - 1, v) for t, v in keys[-2:]]
        after = [(t + 1, v) for t, v in keys[:2]]
        keys = [*before, *keys, *after]
    share = min(max(share, keys[0][0]), keys[-1][0])
    i = max(j for j in range(len(keys) - 1) if keys[j][0] <= share)
    (t0, v0), (t1, v1) = keys[i], keys[i + 1]
    width = t1 - t0
    if width <= 0:
        return v1
    t = (share - t0) / width

    def slope(j: int, part: int) -> float:
        if not 0 < j < len(keys) - 1:
            return 0.0
        (ta, a), (tb, b), (tc, c) = keys[j - 1], keys[j], keys[j + 1]
        if tb <= ta or tc <= tb:
            return 0.0
        left, right = (b[part] - a[part]) / (tb - ta), (c[part] - b[part]) / (tc - tb)
        return 0.0 if left * right <= 0 else 2 * left * right / (left + right)

    def blend(part: int) -> float:
        a, b = v0[part], v1[part]
        m0, m1 = slope(i, part) * width, slope(i + 1, part) * width
        return (
            (2 * t**3 - 3 * t**2 + 1) * a
            + (t**3 - 2 * t**2 + t) * m0
            + (3 * t**2 - 2 * t**3) * b
            + (t**3 - t**2) * m1
        )

    return tuple(blend(part) for part in range(len(v0)))


def baked(track: Track, kind: str, animation: Animation, step: float = STEP) -> list[tuple[float, tuple[float, ...]]]:
    """The movement as a short list of keys, in seconds, with straight lines between them."""
    count = max(round(animation.length / step), 1)
    shares = {i / count for i in range(count + 1)}
    shares |= {(t + track.late) % 1 if animation.loops else min(t + track.late, 1) for t, _ in track.keys}
    points = [(s * animation.length, value_at(track, s, animation.loops)) for s in sorted(shares)]
    if animation.loops:
        points[-1] = (points[-1][0], points[0][1])
    return thinned(points, TOLERANCE[kind])


def thinned(points: list, tolerance: float) -> list:
    if all(math.dist(point[1], points[0][1]) <= tolerance / 10 for point in points):
        return points[:1]
    (t0, a), (t1, b) = points[0], points[-1]
    worst, at = 0.0, 0
    for i, (t, v) in enumerate(points[1:-1], 1):
        share = (t - t0) / (t1 - t0)
        miss = math.dist(v, [p + (q - p) * share for p, q in zip(a, b)])
        if miss > worst:
            worst, at = miss, i
    if worst <= tolerance:
        return [points[0], points[-1]]
    left, right = thinned_open(points[: at + 1], tolerance), thinned_open(points[at:], tolerance)
    return left + right[1:]


def thinned_open(points: list, tolerance: float) -> list:
    result = thinned(points, tolerance)
    return result if len(result) > 1 else [points[0], points[-1]]
