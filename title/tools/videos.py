"""The videos of `title/films/`: jointed figures with a backdrop (see figure.py), posed picture by picture.

    videos.py video FILM.txt OUT.mp4
    videos.py skeleton FILM.txt OUT.skel

Each line `file` of a film names a video, or a skeleton that the game plays itself. A video plays the first
animation once, and shows the area VIEW of the drawing; a tablet shows only y 71 to 649 of the drawing.
"""

import io
import json
import math
import subprocess
import sys
import tempfile
from collections.abc import Iterator
from pathlib import Path

from PIL import Image

from figure import Figure, ingredients, make_sheet, read_figure
from preview import posed
from rule import Rule, SourceError, call, run, write_file
from shapes import Matrix, apply, combine, place
from skeletons import skeleton_text, write_atlas
from svg import to_png

SIZE = (640, 600)
RATE = 20  # pictures in a second
VIEW = (0, -146, 1080)  # left, top and width in the drawing
ENCODER = "-c:v libx264 -crf 20 -pix_fmt yuv420p -threads 1 -movflags +faststart"


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    made = []
    for source in sorted((title / "films").glob("*.txt")):
        figure = read_figure(source)
        for target in (out / target for target in figure.targets):
            kind, beside = ("video", ()) if target.suffix == ".mp4" else ("skeleton", (".atlas", ".png"))
            made.append(
                Rule(
                    outputs=[target, *map(target.with_suffix, beside)],
                    inputs=[source, figure.drawing],
                    command=call(__file__, kind, source, target),
                    description=f"{kind} {target.stem}",
                    key=ingredients(figure.drawing.read_text()),
                )
            )
    return made


def make_skeleton(source: Path, target: Path) -> None:
    figure = read_figure(source)
    sheet = make_sheet(figure, figure.fine)
    write_file(target.with_suffix(".png"), to_png(sheet.svg))
    write_atlas(target, sheet.frames)
    write_file(target, skeleton_text(figure, sheet.anchors).encode())


def make_video(source: Path, target: Path) -> None:
    with tempfile.TemporaryDirectory() as folder:
        video = Path(folder) / target.name
        command = f"ffmpeg -v error -f rawvideo -pix_fmt rgb24 -s {SIZE[0]}x{SIZE[1]} -r {RATE} -i - {ENCODER}"
        with subprocess.Popen([*command.split(), video], stdin=subprocess.PIPE) as encoder:
            for picture in pictures(read_figure(source)):
                encoder.stdin.write(picture.tobytes())
        if encoder.returncode:
            raise SourceError(source, 1, "ffmpeg could not encode it")
        write_file(target, video.read_bytes())


def pictures(figure: Figure) -> Iterator[Image.Image]:
    """The end of the animation is left out: in a loop it is the beginning."""
    sheet = make_sheet(figure, figure.fine)
    whole = Image.open(io.BytesIO(to_png(sheet.svg))).convert("RGBA")
    parts = {name: whole.crop((x, y, x + w, y + h)) for name, (x, y, w, h) in sheet.frames.items()}
    skeleton = json.loads(skeleton_text(figure, sheet.anchors))
    animation = next(iter(skeleton["animations"].values()))
    left, top, width = VIEW
    zoom = SIZE[0] / width
    camera = combine(place(sx=zoom, sy=zoom), place(figure.size[0] / 2 - left, figure.size[1] - top))
    for number in range(round(animation["length"] * RATE)):
        picture = Image.new("RGB", SIZE, "white")
        for matrix, opacity, name, (x, y) in posed(skeleton, animation, number / RATE):
            corner = place(-x * parts[name].width, (y - 1) * parts[name].height)
            paint(picture, parts[name], combine(combine(camera, matrix), corner), opacity / 255)
        yield picture


def paint(picture: Image.Image, part: Image.Image, matrix: Matrix, opacity: float) -> None:
    """`matrix` leads from the pixels of the part to those of the picture."""
    a, b, c, d, e, f = matrix
    area = a * d - b * c
    xs, ys = zip(*(apply(matrix, (x, y)) for x in (0, part.width) for y in (0, part.height)))
    left, top = max(math.floor(min(xs)), 0), max(math.floor(min(ys)), 0)
    size = (min(math.ceil(max(xs)), picture.width) - left, min(math.ceil(max(ys)), picture.height) - top)
    if abs(area) < 1e-4 or min(size) <= 0:
        return
    x, y = left - e, top - f
    back = [value / area for value in (d, -c, d * x - c * y, -b, a, a * y - b * x)]
    drawn = part.transform(size, Image.Transform.AFFINE, back, Image.Resampling.BICUBIC)
    picture.paste(drawn, (left, top), drawn.getchannel("A").point(lambda alpha: round(alpha * opacity)))


def main(arguments: list[str]) -> None:
    match arguments:
        case ["video", source, target]:
            make_video(Path(source), Path(target))
        case ["skeleton", source, target]:
            make_skeleton(Path(source), Path(target))
        case _:
            sys.exit(__doc__)


if __name__ == "__main__":
    run(main)
