"""Makes the skeletons of `title/skeletons/`: text, atlas and sheet of each figure.

    skeletons.py make FIGURE.txt OUT                     one skeleton; OUT is the asset folder
    skeletons.py creature ID SIZE OUT RIG.csv            the skeleton of a creature
    skeletons.py pose FILE ANIMATION FRAMES PICTURE.png  a strip of poses of a made skeleton, as the game shows it
"""

import json
import plistlib
import re
import sys
from dataclasses import replace
from pathlib import Path

import creatures
import rig
from figure import Figure, baked, ingredients, make_sheet, read_figure, strip
from rule import Rule, call, run, write_file
from shapes import IDENTITY, Matrix, Point, combine, place
from svg import to_png

FRAME = 0.05  # seconds of a frame of a rig
# Creatures that the game draws by a skeleton, with their size in it. The game shrinks skeletons to less than half.
CREATURES = {"2864": 1.8}


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    found = []
    tools = [title / "tools" / name for name in ("figure.py", "shapes.py", "svg.py")]
    for source in sorted((title / "skeletons").glob("*.txt")):
        figure = read_figure(source)
        targets = [out / target for target in figure.targets]
        found.append(
            Rule(
                outputs=[target.with_suffix(end) for target in targets for end in (target.suffix, ".atlas", ".png")],
                inputs=[source, figure.drawing, *tools],
                command=call(__file__, "make", source, out),
                description=f"skeleton {source.stem}",
                key=ingredients(figure.drawing.read_text()),
            )
        )
    for creature, size in CREATURES.items():
        target = creature_file(creature, out)
        row = work / f"rigs/{creature}.csv"
        found.append(
            Rule(
                outputs=[target, target.with_suffix(".atlas")],
                inputs=[row, target.with_suffix(".plist"), *tools],
                command=call(__file__, "creature", creature, str(size), out, row),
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
        atlas = [f"picture {target.stem}.png"]
        atlas += [f"{name} {x} {y} {w} {h}" for name, (x, y, w, h) in sheet.frames.items()]
        write_file(target.with_suffix(".png"), picture)
        write_file(target.with_suffix(".atlas"), ("\n".join(atlas) + "\n").encode())
        write_file(target, text)


def skeleton_text(figure: Figure, anchors: dict[str, tuple[float, float]]) -> str:
    """One line for each bone and each movement, so that a difference between two builds can be read."""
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


def creature_file(creature: str, out: Path) -> Path:
    return out / "Replace/SkeletalAnimation/Animal" / creature / f"{creature}b.skel"


def make_creature(creature: str, size: float, out: Path, rows: Path) -> None:
    """The rig of the middle age in another form, with the same sheet. Its one animation is the walk."""
    row = next(row for row in creatures.read_rows(rows) if row["age"] == "b")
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
                "picture": f"b{i + 1}",
                "anchor": [ax, ay],
                "order": drawn.index(i) + 1,
            }
        )
        keys: dict[str, list] = {"turn": [], "move": [], "scale": [], "opacity": []}
        turn = track[0].turn
        for key in [*track, replace(track[0], frame=last)]:
            turn += (key.turn - turn + 180) % 360 - 180  # the short way round, as rigs move
            time = round((key.frame - 1) * FRAME, 3)
            keys["turn"].append([time, *rounded([turn], 1)])
            keys["move"].append([time, *rounded([key.x - x, key.y - y], 1)])
            keys["scale"].append([time, key.sx, key.sy])
            keys["opacity"].append([time, round(key.show * 255)])
        moving.append(f'   "b{i + 1}": {json.dumps(keys, separators=(",", ":"))}')
    bones = [bones[0], *sorted(bones[1:], key=lambda bone: depth(bone, bones))]
    target = creature_file(creature, out)
    frames = plistlib.loads(target.with_suffix(".plist").read_bytes())["frames"]
    atlas = [f"picture {target.stem}.png"]
    for name, frame in frames.items():
        atlas.append(" ".join([name.removesuffix(".png"), *re.findall(r"\d+", frame["frame"])]))
    write_file(target.with_suffix(".atlas"), ("\n".join(atlas) + "\n").encode())
    height = round(creatures.HEIGHTS["b"] * size)
    walk = animation_text("1", round((last - 1) * FRAME, 2), moving)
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


# --- Strips of poses --------------------------------------------------------------------------------------


def pose(file: Path, name: str, count: int, out: Path) -> None:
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
    sheet = file.with_name(picture.removeprefix("picture ")).read_bytes()
    write_file(out, strip(sheet, poses, width * scale, height * scale))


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


def main(arguments: list[str]) -> None:
    match arguments:
        case ["make", source, out]:
            make(Path(source), Path(out))
        case ["creature", creature, size, out, rows]:
            make_creature(creature, float(size), Path(out), Path(rows))
        case ["pose", file, animation, frames, out]:
            pose(Path(file), animation, int(frames), Path(out))
        case _:
            sys.exit(__doc__)


if __name__ == "__main__":
    run(main)
