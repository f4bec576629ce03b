"""Makes the skeletons of `title/skeletons/`: text, atlas and sheet of each figure.

    skeletons.py make FIGURE.txt OUT                     one skeleton; OUT is the asset folder
    skeletons.py creature SIZE OUT RIG.csv               the skeletons of a creature, one for each age
"""

import json
import sys
from dataclasses import replace
from pathlib import Path

import rig
from bodies import HEIGHTS
from figure import Figure, baked, ingredients, make_sheet, read_figure
from frames import Frame, read_frames
from rule import ANIMALS, Rule, call, run, write_file
from svg import to_png

# Creatures that the game draws by a skeleton, and the skeleton's size as a multiple of the rig's. The game
# shrinks skeletons to about half.
CREATURES = {"2864": 2.1}


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    found = []
    for source in sorted((title / "skeletons").glob("*.txt")):
        figure = read_figure(source)
        targets = [out / target for target in figure.targets]
        found.append(
            Rule(
                outputs=[target.with_suffix(end) for target in targets for end in (target.suffix, ".atlas", ".png")],
                inputs=[source, figure.drawing],
                command=call(__file__, "make", source, out),
                description=f"skeleton {source.stem}",
                key=ingredients(figure.drawing.read_text()),
            )
        )
    for creature, size in CREATURES.items():
        targets = [creature_file(creature, age, out) for age in HEIGHTS]
        rows = work / f"rigs/{creature}.csv"
        found.append(
            Rule(
                outputs=[target.with_suffix(end) for target in targets for end in (".skel", ".atlas")],
                inputs=[rows, *(target.with_suffix(".plist") for target in targets)],
                command=call(__file__, "creature", str(size), out, rows),
                description=f"skeleton {creature}",
            )
        )
    return found


def make(source: Path, out: Path) -> None:
    figure = read_figure(source)
    sheet = make_sheet(figure, figure.fine)
    picture = to_png(sheet.svg)
    text = skeleton_text(figure, sheet.anchors).encode()
    for target in (out / target for target in figure.targets):
        write_file(target.with_suffix(".png"), picture)
        write_atlas(target, sheet.frames)
        write_file(target, text)


def write_atlas(skeleton: Path, frames: dict[str, Frame]) -> None:
    lines = [f"picture {skeleton.stem}.png", *(f"{name} {x} {y} {w} {h}" for name, (x, y, w, h) in frames.items())]
    write_file(skeleton.with_suffix(".atlas"), "".join(f"{line}\n" for line in lines).encode())


def skeleton_text(figure: Figure, anchors: dict[str, tuple[float, float]]) -> str:
    """Broken into lines, so that a difference between two builds can be read."""
    root = (figure.size[0] / 2, figure.size[1])
    order = {name: place for place, name in enumerate(figure.parts, 1)}
    bones = [{"name": "root", "scale": [figure.fine, figure.fine], "picture": ""}]
    for part in figure.parents_first():
        joint = figure.parts[part.parent].joint if part.parent else root
        at = [(part.joint[0] - joint[0]) / figure.fine, (joint[1] - part.joint[1]) / figure.fine]
        bones.append(
            {
                "name": part.name,
                "parent": part.parent or "root",
                "at": rounded(at),
                "picture": "" if part.hidden else part.picture,
                "anchor": rounded(anchors[part.picture], 4),
                "order": order[part.name],
            }
        )
    animations = []
    for animation in figure.animations:
        moving: dict[str, list[str]] = {}
        for (part, kind), track in animation.tracks.items():
            unit = figure.fine if kind == "move" else 1
            keys = [
                [round(time, 3), *rounded([v / unit for v in values], 3 if kind == "scale" else 1)]
                for time, values in baked(track, kind, animation)
            ]
            moving.setdefault(part, []).append(f'"{kind}": {json.dumps(keys, separators=(",", ":"))}')
            if kind == "opacity" and figure.parts[part].hidden:
                moving[part].append(f'"picture": [[0,"{figure.parts[part].picture}"]]')
        lines = [f'   "{part}": {{{", ".join(tracks)}}}' for part, tracks in moving.items()]
        animations.append(animation_text(animation.name, animation.length, lines))
    return file_text(figure.size, bones, animations)


def creature_file(creature: str, age: str, out: Path) -> Path:
    return out / ANIMALS / creature / f"{creature}{age}.skel"


def make_creature(row: dict[str, str], size: float, out: Path) -> None:
    """The rig of one age as a skeleton, with the same sheet. Its one animation is the walk."""
    parts, last = rig.read_parts(row["parts"]), int(row["frames"].split(",")[0])
    walk = row["animations"].split(" seq ")[0]
    tracks = [[rig.read_key(key) for key in track.split(" # ")] for track in walk.split(" part ")]
    drawn = [part for part, *_ in rig.in_order([(p[0], p[5]) for p in parts], [track[0] for track in tracks])]
    bones, moving = [{"name": "root", "scale": [size, size], "picture": ""}], []
    for i, ((parent, ax, ay, x, y, _), track) in enumerate(zip(parts, tracks, strict=True)):
        bones.append(
            {
                "name": f"b{i + 1}",
                "parent": f"b{parent + 1}" if parent >= 0 else "root",
                "at": [x, y],
                "picture": f"{row['age']}{i + 1}",
                "anchor": [ax, ay],
                "order": drawn.index(i) + 1,
            }
        )
        keys: dict[str, list] = {"turn": [], "move": [], "scale": [], "opacity": []}
        turn = track[0].turn
        for key in [*track, replace(track[0], frame=last)]:
            turn += (key.turn - turn + 180) % 360 - 180  # the short way round, as rigs move
            time = round((key.frame - 1) * rig.FRAME, 3)
            keys["turn"].append([time, *rounded([turn], 1)])
            keys["move"].append([time, *rounded([key.x - x, key.y - y], 1)])
            keys["scale"].append([time, key.sx, key.sy])
            keys["opacity"].append([time, round(key.show * 255)])
        moving.append(f'   "b{i + 1}": {json.dumps(keys, separators=(",", ":"))}')
    bones = [bones[0], *sorted(bones[1:], key=lambda bone: depth(bone, bones))]
    target = creature_file(row["productid"], row["age"], out)
    frames = read_frames(target.with_suffix(".plist"))
    write_atlas(target, {name.removesuffix(".png"): frame for name, frame in frames.items()})
    height = round(HEIGHTS[row["age"]] * size)
    walk = animation_text("1", round((last - 1) * rig.FRAME, 2), moving)
    write_file(target, file_text((height, height), bones, [walk]).encode())


def depth(bone: dict, bones: list[dict]) -> int:
    parent = next((other for other in bones if other["name"] == bone.get("parent")), None)
    return 1 + depth(parent, bones) if parent else 0


def animation_text(name: str, length: float, bones: list[str]) -> str:
    lines = ",\n".join(bones)
    return f'  "{name}": {{"length": {length}, "linear": true, "bones": {{\n{lines}\n  }}}}'


def file_text(size: tuple[float, float], bones: list[dict], animations: list[str]) -> str:
    bone_lines = ",\n".join("  " + json.dumps(bone) for bone in bones)
    animation_lines = ",\n".join(animations)
    return (
        f'{{\n "size": {json.dumps(rounded(size))},\n "bones": [\n{bone_lines}\n ],\n'
        f' "animations": {{\n{animation_lines}\n }}\n}}\n'
    )


def rounded(values, digits: int = 2) -> list[float]:
    return [int(v) if v == int(v) else v for v in (round(value, digits) + 0.0 for value in values)]


def main(arguments: list[str]) -> None:
    match arguments:
        case ["make", source, out]:
            make(Path(source), Path(out))
        case ["creature", size, out, rows]:
            for row in rig.read_rows(Path(rows)):
                make_creature(row, float(size), Path(out))
        case _:
            sys.exit(__doc__)


if __name__ == "__main__":
    run(main)
