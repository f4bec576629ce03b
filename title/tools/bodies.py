"""Bodies of creatures: a plan's drawing in the colours, proportions and ornaments of one creature at one age.

A drawing in `plans/` holds a group for each part, drawn around its joint, and the group "face", the head from
the front. Besides the shapes (see shapes.py) a group may hold slots. A slot takes the ornament that its `piece`
names or, without one, that the creature has in the slot's column (see COLUMNS):

    <slot name="horn" at="18-68" turn="20" size="0.9" narrow="0.8" mirror="1" ages="c"/>

A shape with `within="1"` is drawn on the shape before it and cut off at that one's edge. A part's group says

    parent="body" at="24 8"        where its joint lies on another part, or on the ground
    order="4"                      parts with a smaller number lie behind
    grows="limb"                   the attribute of <age> that scales it
    like="leg" dim="1"             drawn like another part, but on the far side, in the shade
    hidden="1"                     only there while a movement shows it
    hip="10 8" reach="32"          of a leg: where it begins on the body, and the distance to its foot
    foot="foot" stands="-2 3"      of a leg: the part that is its foot, or the leg itself, and where the foot
                                   rests: x from the hip, y above the ground

A body with legs needs no `at`, since they hold it.
"""

import math
from functools import cache
from pathlib import Path

import rig
from rig import Part, Rig
from shapes import Box, Colours, Matrix, Node, Shape, place, read_shape, read_xml, scale_of

HEIGHTS = {"a": 100, "b": 180, "c": 195}
MINE_SCALE = {"a": 1, "b": 0.9, "c": 0.7}
MINE_PACE = 206 / 2 * 0.05  # from the rock face to the coin box in two seconds, in pixels a frame
COLUMNS = {kind: kind for kind in ("eye", "horn", "ear", "crest", "tip", "wing", "elder")}
COLUMNS["cap"] = "crest"  # a creature has either a crest, behind its head, or a cap, on it
GROWTH = {  # of ornaments, relative to the part that they sit on
    "a": {"horn": 0.55, "crest": 0.8, "cap": 0.8, "wing": 0.9},
    "b": {"eye": 1.08, "lid": 1.08},
    "c": {"eye": 1.1, "lid": 1.1, "horn": 1.25, "crest": 1.1, "cap": 1.05},
}


class Plan:
    """A body plan: its drawing and its movements."""

    def __init__(self, title: Path, name: str):
        self.file = title / "plans" / f"{name}.svg"
        nodes = read_xml(self.file).children
        self.groups = {node["id"]: node for node in nodes if node.tag == "g"}
        self.ages = {node["id"]: node for node in nodes if node.tag == "age"}
        for node in self.groups.values():
            while "like" in node.values:  # the part takes over what it does not say itself
                other = self.groups.get(node.values.pop("like"))
                if not other:
                    raise node.error("is like a part that does not exist")
                node.values, node.children = {**other.values, **node.values}, other.children
        self.ornaments = read_ornaments(title)
        self.moves = rig.read_moves(self.file.with_suffix(".moves"), set(self.groups))


@cache
def read_plan(title: Path, name: str) -> Plan:
    return Plan(title, name)


@cache
def read_ornaments(title: Path) -> dict[str, Node]:
    files = (title / "plans/ornaments.svg", title / "plans/crests.svg")
    return {node["id"]: node for file in files for node in read_xml(file).children}


class Artist:
    """Draws groups of a plan for one creature, a row of `creatures.csv`."""

    def __init__(self, plan: Plan, row: dict[str, str], age: str, colours: Colours):
        self.plan, self.row, self.age, self.colours = plan, row, age, colours

    def draw(self, node: Node, m: Matrix) -> list[Shape]:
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
            if "marks" in child.values and self.row["marks"]:
                shape = shape.with_marks(self.marks(shape.box()))
            shapes.append(shape)
        return shapes

    def slot(self, slot: Node, m: Matrix) -> list[Shape]:
        """An ornament keeps its proportions, whatever happened to those of the part that it sits on."""
        kind = slot["name"]
        piece = self.plan.ornaments.get(f"{kind}-{slot.values.get('piece') or self.row[COLUMNS[kind]]}")
        if not piece:
            return []
        x, y = slot.numbers("at", "0 0")
        size = slot.number("size", 1) * GROWTH[self.age].get(kind, 1) * scale_of(m)
        wide = size * slot.number("narrow", 1) * (-1 if "mirror" in slot.values else 1)
        return self.draw(piece, place(m[0] * x, m[3] * y, slot.number("turn", 0), wide, size))

    def marks(self, box: Box) -> list[Shape]:
        """The creature's pattern, laid over a shape."""
        middle = ((box.left + box.right) / 2, (box.top + box.bottom) / 2)
        over = place(*middle, 0, box.width / 100, box.height / 100)
        return self.draw(self.plan.ornaments[f"marks-{self.row['marks']}"], over)


class Body:
    """The rig and the drawings of its parts. At rest the body is as large as `height` and `width` allow."""

    def __init__(
        self, plan: Plan, row: dict[str, str], age: str, colours: Colours, height: float, width: float = math.inf
    ):
        self.plan, self.row, self.age, self.height = plan, row, age, height
        self.near = Artist(plan, row, age, colours)
        self.far = Artist(plan, row, age, colours.dimmed())
        self.size = height / 200
        for _ in range(3):  # outlines keep their width, so the size that fits is found step by step
            self.build()
            box = Box.around([shape.box() for shape in self.posed()])
            self.size *= min(height / box.height, width / box.width)
        self.build()

    def grown(self, group: Node) -> tuple[float, float]:
        """How much wider and higher a part is than in the plan's drawing."""
        grows = group["grows"]
        size = self.size * self.plan.ages[self.age].number(grows)
        own = {"body": ("girth", ""), "limb": ("", "legs"), "head": ("head", "head")}.get(grows, ("", ""))
        return tuple(size * float(self.row[column]) if column else size for column in own)

    def build(self) -> None:
        self.drawings: list[list[Shape]] = []
        parts: dict[str, Part] = {}
        for name, group in self.plan.groups.items():
            wide, high = self.grown(group) if name != "face" else (0, 0)
            artist = self.far if "dim" in group.values else self.near
            shapes = artist.draw(group, place(sx=wide, sy=high)) if wide else []
            if not shapes:
                continue  # the face, or wings that the creature lacks
            part = parts[name] = Part(name, group.values.get("parent", ""), order=int(group.number("order")))
            part.hidden = "hidden" in group.values
            if part.parent:
                wide, high = self.grown(self.plan.groups[part.parent])
            x, y = group.numbers("at", "0 0")
            part.at = (x * wide, -y * high)
            self.drawings.append(shapes)
        self.stand(parts)
        self.frames = [frame_around(shapes) for shapes in self.drawings]
        for part, frame in zip(parts.values(), self.frames, strict=True):
            part.anchor = (-frame.left / frame.width, frame.bottom / frame.height)
        pace = MINE_PACE / MINE_SCALE[self.age] * self.height / HEIGHTS[self.age]
        self.rig = Rig(list(parts.values()), self.plan.moves, self.height / HEIGHTS["b"], pace)

    def stand(self, parts: dict[str, Part]) -> None:
        """Puts the legs and the parts without a parent on the ground, and the body on its legs."""
        soles = {
            name: max(shape.box().bottom for shape in shapes)
            for name, shapes in zip(parts, self.drawings, strict=True)
        }
        body = parts["body"]
        wide, high = self.grown(self.plan.groups["body"])
        legs = []
        for part in parts.values():
            group = self.plan.groups[part.name]
            if "foot" in group.values:
                legs.append(part)
                x, y = group.numbers("hip")
                before, above = group.numbers("stands", "0 0")
                across, along = self.grown(group)
                part.foot, part.hip, part.reach = group["foot"], (x * wide, -y * high), group.number("reach") * along
                sole = soles[part.foot] - (part.reach if part.foot == part.name else 0)
                part.ground = (part.hip[0] + before * across, sole + above * self.size)
            elif not part.parent and part is not body:
                part.at = (part.at[0], soles[part.name])
        if legs:
            nearest = min(legs, key=lambda leg: leg.ground[1])
            body.at = (0, nearest.ground[1] + nearest.reach - nearest.hip[1])

    def posed(self) -> list[Shape]:
        """The whole figure at rest, its origin between the feet."""
        return [
            shape.moved(matrix)
            for part, matrix, opacity in self.rig.posed("rest", 0)
            if opacity
            for shape in self.drawings[part]
        ]


def frame_around(shapes: list[Shape]) -> Box:
    """In whole pixels, with a transparent one on each side."""
    box = Box.around([shape.box() for shape in shapes])
    return Box(math.floor(box.left) - 1, math.floor(box.top) - 1, math.ceil(box.right) + 1, math.ceil(box.bottom) + 1)
