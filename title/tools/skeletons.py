"""Makes the skeletons of `title/skeletons/`: text, atlas and sheet of each figure.

    skeletons.py make FIGURE.txt OUT                     one skeleton; OUT is the asset folder
    skeletons.py all OUT                                 all of them
    skeletons.py pose FILE ANIMATION FRAMES PICTURE.png  a strip of poses of a made skeleton, as the game shows it
"""

import base64
import json
import math
import os
import sys
from pathlib import Path

from figure import Figure, baked, colour_key, make_sheet, product, read_figure
from rule import Rule, call, run, write_file
from svg import to_png

SOURCES = Path(__file__).resolve().parent.parent / "skeletons"


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    found = []
    tools = [Path(__file__).with_name(name) for name in ("figure.py", "svg.py")]
    for source in sorted((title / "skeletons").glob("*.txt")):
        figure = read_figure(source)
        targets = [out / target for target in figure.targets]
        found.append(
            Rule(
                outputs=[target.with_suffix(end) for target in targets for end in (target.suffix, ".atlas", ".png")],
                inputs=[source, figure.drawing, *map(os.path.relpath, tools)],
                command=call(__file__, "make", source, out),
                description=f"skeleton {source.stem}",
                key=colour_key(figure.drawing.read_text()),
            )
        )
    return found


def make(source: Path, out: Path) -> None:
    figure = read_figure(source)
    sheet = make_sheet(figure.parts, figure.fine)
    picture = to_png(sheet.svg.encode())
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
        lines = ",\n".join(f'   "{part}": {{{", ".join(tracks)}}}' for part, tracks in moving.items())
        animations.append(
            f'  "{animation.name}": {{"length": {animation.length}, "linear": true, "bones": {{\n{lines}\n  }}}}'
        )
    size = json.dumps(rounded(figure.size))
    bone_lines = ",\n".join("  " + json.dumps(bone) for bone in bones)
    animation_lines = ",\n".join(animations)
    return f'{{\n "size": {size},\n "bones": [\n{bone_lines}\n ],\n "animations": {{\n{animation_lines}\n }}\n}}\n'


def rounded(values, digits: int = 2) -> list[float]:
    return [int(v) if v == int(v) else v for v in (round(value, digits) + 0.0 for value in values)]


# --- Strips of poses --------------------------------------------------------------------------------------


def pose(file: Path, name: str, frames: int, out: Path) -> None:
    skeleton = json.loads(file.read_text())
    lines = file.with_suffix(".atlas").read_text().splitlines()
    sheet = file.with_name(lines[0].removeprefix("picture "))
    atlas = {word: list(map(int, numbers)) for word, *numbers in map(str.split, lines[1:])}
    animation = skeleton["animations"][name]
    width, height = skeleton["size"]
    scale = min(900 / height, 2600 / frames / width / 1.3)
    cell, tall = width * 1.3 * scale, height * 1.25 * scale
    picture = base64.b64encode(sheet.read_bytes()).decode()
    sheet_width, sheet_height = int.from_bytes(sheet.read_bytes()[16:20]), int.from_bytes(sheet.read_bytes()[20:24])
    cells = []
    for i in range(frames):
        place = (scale, 0, 0, scale, cell * (i + 0.5), tall * 0.92)
        for matrix, opacity, part, anchor in posed(skeleton, animation, animation["length"] * i / frames):
            x, y, w, h = atlas[part]
            numbers = " ".join(f"{v:.4f}" for v in product(place, matrix))
            cells.append(
                f'<g transform="matrix({numbers})" opacity="{opacity / 255:.3f}"><svg x="{-anchor[0] * w:.3f}"'
                f' y="{(anchor[1] - 1) * h:.3f}" width="{w}" height="{h}" viewBox="{x} {y} {w} {h}">'
                f'<use href="#sheet"/></svg></g>'
            )
    text = (
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{cell * frames:.0f}" height="{tall:.0f}"><defs>'
        f'<image id="sheet" width="{sheet_width}" height="{sheet_height}" href="data:image/png;base64,{picture}"/>'
        f'</defs><rect width="100%" height="100%" fill="#a8998c"/>'
        f'<path d="M0 {tall * 0.92:.0f}H{cell * frames:.0f}" stroke="#ffffff55"/>{"".join(cells)}</svg>'
    )
    write_file(out, to_png(text.encode()))


def posed(skeleton: dict, animation: dict, time: float) -> list[tuple[tuple, float, str, list[float]]]:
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
    for place, bone in enumerate(skeleton["bones"]):
        tracks = animation["bones"].get(bone["name"], {})
        turn = bone.get("turn", 0) + value(tracks.get("turn", [[0, 0]]), 1)[0]
        move = value(tracks.get("move", [[0, 0, 0]]), 2)
        size = [a * b for a, b in zip(bone.get("scale", [1, 1]), value(tracks.get("scale", [[0, 1, 1]]), 2))]
        at = [a + b for a, b in zip(bone.get("at", [0, 0]), move)]
        c, s = math.cos(math.radians(turn)), math.sin(math.radians(turn))
        own = (c * size[0], s * size[0], -s * size[1], c * size[1], at[0], -at[1])
        parent = worlds.get(bone.get("parent"), (1, 0, 0, 1, 0, 0))
        worlds[bone["name"]] = product(parent, own)
        part = bone.get("picture", "")
        for key in tracks.get("picture", []):
            part = key[1] if key[0] <= time else part
        opacity = value(tracks.get("opacity", [[0, 255]]), 1)[0]
        if part and opacity > 0:
            anchor = bone.get("anchor", [0.5, 0.5])
            drawn.append((bone.get("order", place), worlds[bone["name"]], opacity, part, anchor))
    return [entry[1:] for entry in sorted(drawn, key=lambda entry: entry[0])]


def main(arguments: list[str]) -> None:
    match arguments:
        case ["make", source, out]:
            make(Path(source), Path(out))
        case ["all", out]:
            for source in sorted(SOURCES.glob("*.txt")):
                make(source, Path(out))
        case ["pose", file, animation, frames, out]:
            pose(Path(file), animation, int(frames), Path(out))
        case _:
            sys.exit(__doc__)


if __name__ == "__main__":
    run(main)
