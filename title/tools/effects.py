"""Makes the effects: for each row of `effects.csv` a sheet, its plist and its row in the database of the rigs.

    effects.py OUT WORK COLUMN=VALUE...      one effect

A row names a jointed figure (see `figure.py`), by its path from `templates/effects`, and what the figure leaves open:
`colours` for @a, @b and @c, `shape` for the part that flies. `sequences` picks the figure's animations in the
game's order, `up` moves the figure upwards and `size` is in per cent of the drawing. An effect that has played once
shows its first frame again, so this frame must be empty.
"""

from pathlib import Path

import rig
from figure import REST, Animation, Figure, Part, drawing_text, ingredients, make_sheet, read_figure, thinned, value_at
from frames import write_frames
from rule import TITLE, Rule, SourceError, call, run, write_file
from svg import to_png
from table import read as read_table

# By how much the keyframes may miss the figure's movement: x, y, both scales, degrees, opacity.
NEAR = (0.8, 0.8, 0.02, 0.02, 2.0, 0.06)


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    made, rows = [], []
    table = title / "effects.csv"
    for line, row in read_table(table, "id age folder template colours shape sequences", "up size"):
        source = title / "templates/effects" / f"{row['template']}.txt"
        if not source.is_file():
            raise SourceError(table, line, f"no figure {row['template']}")
        drawing = read(row).drawing
        rows.append(work / f"rigs/{row['id']}{row['age']}.csv")
        sheet = out / row["folder"] / f"{row['id']}{row['age']}.png"
        made.append(
            Rule(
                outputs=[sheet, sheet.with_suffix(".plist"), rows[-1]],
                inputs=[source, drawing],
                command=call(__file__, out, work, *(f"{key}={value}" for key, value in row.items())),
                description=f"effect {row['id']}",
                key=ingredients(drawing_text(drawing, row["colours"].split())),
            )
        )
    return [*made, rig.joining(work / "rigs-effects.csv", rows)]


def read(row: dict[str, str]) -> Figure:
    source = TITLE / "templates/effects" / f"{row['template']}.txt"
    return read_figure(source, row["colours"].split(), row["shape"])


def make(out: Path, work: Path, row: dict[str, str]) -> None:
    figure, age = read(row), row["age"]
    animations = [next(a for a in figure.animations if a.name == name) for name in row["sequences"].split()]
    parts = figure.parents_first()
    fine = 100 / float(row["size"])
    sheet = make_sheet(figure, fine)
    target = out / row["folder"] / f"{row['id']}{age}"
    write_file(target.with_suffix(".png"), to_png(sheet.svg))
    frames = {f"{age}{i}.png": sheet.frames[part.picture] for i, part in enumerate(parts, 1)}
    write_frames(target.with_suffix(".plist"), frames)

    names = [part.name for part in parts]
    order = {name: place for place, name in enumerate(figure.parts, 1)}
    joints, tracks = [], []
    for part in parts:
        parent = figure.parts.get(part.parent)
        origin = parent.joint if parent else (figure.size[0] / 2, figure.size[1] + float(row["up"]))
        at = ((part.joint[0] - origin[0]) / fine, (origin[1] - part.joint[1]) / fine)
        hangs_on = names.index(parent.name) if parent else -1
        joints.append(rig.joint_text(hangs_on, sheet.anchors[part.picture], at, order[part.name]))
        tracks.append([track_text(part, animation, at, fine) for animation in animations])
    rig_row = rig.table_row(int(row["id"]), age, joints, list(zip(*tracks)), list(map(last_frame, animations)))
    rig.write_rows(work / f"rigs/{row['id']}{age}.csv", [rig_row])


def last_frame(animation: Animation) -> int:
    return round(animation.length / rig.FRAME) + 1


def track_text(part: Part, animation: Animation, at: tuple[float, float], fine: float) -> str:
    """The part's keyframes in one sequence."""
    tracks = {kind: animation.tracks.get((part.name, kind)) for kind in REST}
    if part.hidden and not tracks["opacity"]:
        return rig.Key(1, *at, show=0).text()

    def pose(frame: int) -> tuple[float, ...]:
        share = (frame - 1) / (last_frame(animation) - 1)
        values = {kind: value_at(t, share, animation.loops) if t else REST[kind] for kind, t in tracks.items()}
        (x, y), (turn,), (opacity,) = values["move"], values["turn"], values["opacity"]
        return at[0] + x / fine, at[1] + y / fine, *values["scale"], turn, opacity / 255

    # Divided by NEAR, all values of a pose can share one tolerance.
    poses = [(frame, pose(frame)) for frame in range(1, last_frame(animation) + 1)]
    kept = thinned([(frame, [value / near for value, near in zip(values, NEAR)]) for frame, values in poses], 1)
    needed = {frame for frame, _ in kept}
    keys: list[rig.Key] = []
    for frame, values in poses:
        key = rig.Key(frame, *values)
        # The game turns the short way round, so a key must be less than half a turn from the one before.
        if frame in needed or abs(key.turn - keys[-1].turn) > 150:
            keys.append(key)
    return " # ".join(key.text() for key in keys)


def main(arguments: list[str]) -> None:
    out, work, *values = arguments
    make(Path(out), Path(work), dict(value.split("=", 1) for value in values))


if __name__ == "__main__":
    run(main)
