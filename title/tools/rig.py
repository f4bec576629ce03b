"""Rigs of creatures: how the parts of a figure hang together and move, as texts that the game reads.

A figure stands at the origin, y counts up, turns are degrees clockwise. A part that hangs on another is
placed from that part's joint and turns and grows with it. The game moves each part from keyframe to keyframe
in a straight line, and after the last one back to the first.

    rig.py OUT ROWS...      joins files of finished rows
"""

import csv
import io
import math
from dataclasses import dataclass, field
from pathlib import Path

from rule import Rule, SourceError, call, run, write_file
from shapes import IDENTITY, Matrix, Point, apply, combine, number, place

SEQUENCES = ("walk", "rest", "run", "busy", "strike", "recoil")
FRAME = 0.05  # seconds
LONGEST = 1.35  # the most that a leg stretches, as a multiple of its length
CHANNELS = ("x", "y", "turn", "sx", "sy", "show")


@dataclass
class Key:
    """Where a part is at a frame."""

    frame: int = 0
    x: float = 0
    y: float = 0
    sx: float = 1
    sy: float = 1
    turn: float = 0
    show: float = 1

    def text(self) -> str:
        words = [str(self.frame), number(self.x, 1), number(self.y, 1), number(self.sx), number(self.sy)]
        words += [number(self.turn, 1), number(self.show)]
        defaults = ["0", "0", "0", "1", "1", "0", "1"]
        while len(words) > 1 and words[-1] == defaults[len(words) - 1]:
            words.pop()
        return " ".join(words)

    def matrix(self) -> Matrix:
        """In pictures y counts down."""
        return place(self.x, -self.y, self.turn, self.sx, self.sy)


@dataclass
class Track:
    """One value of a part over a sequence: (frame, value) pairs that repeat with the sequence."""

    keys: list[tuple[float, float]]
    steps: bool = False

    def at(self, frame: float, frames: int) -> float:
        frame %= frames
        before = max((k for k in self.keys if k[0] <= frame), default=None, key=lambda k: k[0])
        after = min((k for k in self.keys if k[0] > frame), default=None, key=lambda k: k[0])
        if before is None:
            before = (self.keys[-1][0] - frames, self.keys[-1][1])
        if after is None:
            after = (self.keys[0][0] + frames, self.keys[0][1])
        if self.steps:
            return before[1]
        t = (frame - before[0]) / (after[0] - before[0])
        return before[1] + (after[1] - before[1]) * (1 - math.cos(math.pi * t)) / 2


@dataclass
class Step:
    """A foot. For a share of each round it carries the body, and stays in place while the body moves on."""

    start: float  # frame at which it touches the ground
    share: float  # part of a round that the foot spends on the ground
    lift: float

    def at(self, frame: float, frames: int, pace: float) -> tuple[float, float, float]:
        """Forward is left, so a foot on the ground moves right."""
        stride = pace * self.share * frames
        t = ((frame - self.start) / frames) % 1
        if t < self.share:
            return (t / self.share - 0.5) * stride, 0, 0
        t = (t - self.share) / (1 - self.share)
        up = math.sin(math.pi * t)
        return (0.5 - (1 - math.cos(math.pi * t)) / 2) * stride, self.lift * up, up * (t * 46 - 30)


@dataclass
class Sequence:
    frames: int
    pace: float = 0  # as a multiple of the walking speed in the mine
    tracks: dict[tuple[str, str], Track] = field(default_factory=dict)
    steps: dict[str, Step] = field(default_factory=dict)

    def value(self, part: str, channel: str, frame: float) -> float:
        track = self.tracks.get((part, channel))
        return track.at(frame, self.frames) if track else (1 if channel in ("sx", "sy") else 0)


def read_moves(file: Path, parts: set[str]) -> dict[str, Sequence]:
    """A line names a sequence and its length, or a part, a channel and its values at some frames:

        walk 10 pace 1
        body y 0=0 4=12
        leg step 0 0.4 16       touches the ground at frame 0, for 0.4 of the round, lifts 16
    """
    sequences: dict[str, Sequence] = {}
    now = None
    for count, line in enumerate(file.read_text().splitlines(), 1):
        words = line.partition("#")[0].split()
        if not words:
            continue
        try:
            if words[0] in SEQUENCES:
                now = sequences[words[0]] = Sequence(int(words[1]), float(words[3]) if words[2:] else 0)
            elif now is None or words[0] not in parts:
                raise SourceError(file, count, f'no part "{words[0]}"')
            elif words[1] == "step":
                now.steps[words[0]] = Step(*map(float, words[2:5]))
            elif words[1] in CHANNELS:
                keys = [(float(key), float(value)) for key, value in (word.split("=") for word in words[2:])]
                now.tracks[words[0], words[1]] = Track(sorted(keys), words[1] == "show")
            else:
                raise SourceError(file, count, f'"{words[1]}" is none of {", ".join(CHANNELS)}')
        except (ValueError, IndexError, TypeError):
            raise SourceError(file, count, f'"{line.strip()}" is no sequence and no movement') from None
    missing = [name for name in SEQUENCES if name not in sequences]
    if missing:
        raise SourceError(file, 0, f"no {', '.join(missing)}")
    return sequences


@dataclass
class Part:
    """A part as the game knows it, and for legs how they hold the body."""

    name: str
    parent: str = ""
    at: tuple[float, float] = (0, 0)
    order: int = 0
    anchor: tuple[float, float] = (0.5, 0.5)
    hidden: bool = False
    foot: str = ""  # of a leg: the part that it ends in, or the leg itself when its drawing has the foot
    hip: tuple[float, float] = (0, 0)  # on the body
    reach: float = 0  # from hip to foot in the drawing
    ground: tuple[float, float] = (0, 0)  # where its foot rests


@dataclass
class Rig:
    parts: list[Part]
    sequences: dict[str, Sequence]
    unit: float = 1  # pixels for each unit of the movements
    pace: float = 5  # walking speed in the mine, in pixels for each frame

    def pose(self, name: str, frame: float) -> dict[str, Key]:
        """All parts at a frame of a sequence, counted from 0."""
        sequence = self.sequences[name]
        keys: dict[str, Key] = {}
        for part in self.parts:
            if part.foot:
                continue
            x, y, turn, sx, sy, show = (sequence.value(part.name, channel, frame) for channel in CHANNELS)
            x, y = part.at[0] + x * self.unit, part.at[1] + y * self.unit
            if part.name in sequence.steps:
                dx, dy, _ = self.step(part, sequence, frame)
                x, y = x + dx, y + dy
            keys[part.name] = Key(0, x, y, sx, sy, turn, 0 if part.hidden and not show else 1)
        for part in self.parts:
            if part.foot:
                keys |= self.leg(part, sequence, frame, keys["body"].matrix())
        return keys

    def step(self, part: Part, sequence: Sequence, frame: float) -> tuple[float, float, float]:
        x, y, tilt = sequence.steps[part.name].at(frame, sequence.frames, sequence.pace * self.pace)
        return x, y * self.unit, tilt

    def leg(self, part: Part, sequence: Sequence, frame: float, body: Matrix) -> dict[str, Key]:
        """The foot goes where it has to; the leg turns and stretches from the hip towards it."""
        x, y, turn = (sequence.value(part.name, channel, frame) * self.unit for channel in ("x", "y", "turn"))
        turn /= self.unit
        if part.name in sequence.steps:
            dx, dy, tilt = self.step(part, sequence, frame)
            x, y, turn = x + dx, y + dy, turn + tilt
        x, y = x + part.ground[0], y + part.ground[1]
        hx, hy = apply(body, (part.hip[0], -part.hip[1]))
        hy = -hy
        length = math.hypot(x - hx, y - hy) / part.reach
        if length > LONGEST:  # the leg pulls the foot along
            x, y = (h + (p - h) * LONGEST / length for h, p in ((hx, x), (hy, y)))
            length = LONGEST
        lean = math.degrees(math.atan2(hx - x, hy - y))
        keys = {part.name: Key(0, hx, hy, 1 / math.sqrt(max(length, 0.4)), length, lean)}
        if part.foot != part.name:
            keys[part.foot] = Key(0, x, y, 1, 1, turn)
        return keys

    def posed(self, name: str, frame: float) -> list[tuple[int, Matrix, float]]:
        """The parts at a frame of a sequence, as `in_order` returns them."""
        pose = self.pose(name, frame)
        names = [part.name for part in self.parts]
        parents = [names.index(part.parent) if part.parent else -1 for part in self.parts]
        parts = [(parent, part.order) for parent, part in zip(parents, self.parts, strict=True)]
        return in_order(parts, [pose[name] for name in names])

    def tracks(self, name: str) -> list[list[Key]]:
        """For each part the keyframes that are needed to meet the pose of every frame; the first is frame 1."""
        frames = self.sequences[name].frames
        poses = [self.pose(name, frame) for frame in range(frames)]
        poses.append(poses[0])
        tracks = []
        for part in self.parts:
            keys = [pose[part.name] for pose in poses]
            keys = [Key(frame + 1, k.x, k.y, k.sx, k.sy, k.turn, k.show) for frame, k in enumerate(keys)]
            track, at = [keys[0]], 0
            while at < frames:
                end = at + 1
                while end < frames and all(straight(keys[at], keys[i], keys[end + 1]) for i in range(at + 1, end + 1)):
                    end += 1
                track.append(keys[end])
                at = end
            track.pop()  # equal to the first, to which the game returns by itself
            tracks.append(track)
        return tracks

    def row(self, product: int, age: str) -> dict[str, str]:
        """The rig's row in table product_joint."""
        names = [part.name for part in self.parts]
        rest = self.pose("rest", 0)
        joints = [
            joint_text(names.index(p.parent) if p.parent else -1, p.anchor, (rest[p.name].x, rest[p.name].y), p.order)
            for p in self.parts
        ]
        sequences = [[" # ".join(key.text() for key in track) for track in self.tracks(name)] for name in SEQUENCES]
        return table_row(product, age, joints, sequences, [self.sequences[name].frames + 1 for name in SEQUENCES])


def straight(a: Key, key: Key, b: Key) -> bool:
    """Whether `key` lies near enough to the straight way from `a` to `b`."""
    t = (key.frame - a.frame) / (b.frame - a.frame)
    near = (("x", 0.5), ("y", 0.5), ("sx", 0.012), ("sy", 0.012), ("turn", 1), ("show", 0.01))
    return all(abs(getattr(a, n) * (1 - t) + getattr(b, n) * t - getattr(key, n)) <= far for n, far in near)


# --- Rows of the table product_joint ------------------------------------------------------------------------


def joint_text(parent: int, anchor: Point, at: Point, order: int) -> str:
    return f"{parent} {number(anchor[0], 4)} {number(anchor[1], 4)} {number(at[0], 1)} {number(at[1], 1)} {order}"


def table_row(product: int, age: str, joints: list[str], sequences: list[list[str]], frames: list[int]) -> dict:
    """Each sequence holds the keyframes of each part as one text."""
    return {
        "productid": str(product),
        "age": age,
        "parts": " part ".join(joints),
        "animations": " seq ".join(" part ".join(tracks) for tracks in sequences),
        "frames": ",".join(map(str, frames)),
        "distance": ",".join("0" for _ in sequences),
        "scale": "100",
        "c1": "50",  # scale of the positions: at 50 they are in pixels of the sheet
        **{f"c{i}": "0" for i in range(2, 6)},
    }


def write_rows(file: Path, rows: list[dict[str, str]]) -> None:
    text = io.StringIO()
    writer = csv.DictWriter(text, rows[0], lineterminator="\n")
    writer.writeheader()
    writer.writerows(rows)
    write_file(file, text.getvalue().encode())


def read_rows(file: Path) -> list[dict[str, str]]:
    csv.field_size_limit(1 << 24)
    with file.open(newline="") as text:
        return list(csv.DictReader(text))


def joining(file: Path, parts: list[Path]) -> Rule:
    return Rule([file], parts, call(__file__, file, *parts), file.stem)


# --- A finished row, as the game reads it -------------------------------------------------------------------


def read_parts(text: str) -> list[tuple[int, float, float, float, float, int]]:
    parts = map(str.split, text.split(" part "))
    return [(int(p), float(ax), float(ay), float(x), float(y), int(z)) for p, ax, ay, x, y, z in parts]


def read_key(text: str) -> Key:
    words = text.split()
    return Key(int(words[0]), *map(float, words[1:7]))


def pose_of_row(row: dict[str, str], sequence: int, frame: float) -> list[tuple[int, Matrix, float]]:
    """(part, matrix, opacity) in drawing order, at a frame from 1 on."""
    parts = read_parts(row["parts"])
    tracks = [[read_key(k) for k in t.split(" # ")] for t in row["animations"].split(" seq ")[sequence].split(" part ")]
    last = int(row["frames"].split(",")[sequence])
    scale = float(row["c1"]) / 100 * 2
    now = []
    for track in tracks:
        at = max(i for i, key in enumerate(track) if key.frame <= frame)
        a, b = track[at], track[(at + 1) % len(track)]
        end = b.frame if at + 1 < len(track) else last
        t = (frame - a.frame) / (end - a.frame) if len(track) > 1 and end > a.frame else 0
        turn = (b.turn - a.turn + 180) % 360 - 180
        mixed = {n: getattr(a, n) + (getattr(b, n) - getattr(a, n)) * t for n in ("x", "y", "sx", "sy", "show")}
        mixed |= {"x": mixed["x"] * scale, "y": mixed["y"] * scale, "turn": a.turn + turn * t}
        now.append(Key(0, **mixed))
    return in_order([(part[0], part[5]) for part in parts], now)


def in_order(parts: list[tuple[int, int]], keys: list[Key]) -> list[tuple[int, Matrix, float]]:
    """Hangs the parts, given as (parent, order), on each other. Returns (part, matrix, opacity), rearmost first."""
    drawn = []

    def draw(part: int, matrix: Matrix) -> None:
        matrix = combine(matrix, keys[part].matrix())
        children = sorted((order - parts[part][1], i) for i, (parent, order) in enumerate(parts) if parent == part)
        for order, child in children:
            if order < 0:
                draw(child, matrix)
        drawn.append((part, matrix, keys[part].show))
        for order, child in children:
            if order >= 0:
                draw(child, matrix)

    for _, part in sorted((order, i) for i, (parent, order) in enumerate(parts) if parent < 0):
        draw(part, IDENTITY)
    return drawn


def main(arguments: list[str]) -> None:
    joined, *parts = map(Path, arguments)
    write_rows(joined, [row for part in parts for row in read_rows(part)])


if __name__ == "__main__":
    run(main)
