"""Copies of half the size, which weak devices load in place of the largest backgrounds.

    halves.py PICTURE OUT
"""

import io
from pathlib import Path

from PIL import Image

from rule import Rule, call, run, write_file

FOLDERS = ("Replace/Fight/Stage", "Replace/Fight/Stage/TagAB", "Replace/Fight/MapDesign")
BELOW = "LowResulation"


def rules(made: list[Rule], out: Path) -> list[Rule]:
    """A copy for each .jpg that the rules in `made` put into one of the folders."""
    folders = {out / folder for folder in FOLDERS}
    pictures = [path for rule in made for path in rule.outputs if path.suffix == ".jpg" and path.parent in folders]
    halves = {picture: picture.parent / BELOW / picture.name for picture in pictures}
    return [
        Rule([half], [picture], call(__file__, picture, half), f"half of {picture.relative_to(out)}")
        for picture, half in halves.items()
    ]


def main(arguments: list[str]) -> None:
    picture, target = map(Path, arguments)
    half = io.BytesIO()
    with Image.open(picture) as whole:
        whole.reduce(2).save(half, "JPEG", quality=90, subsampling=0)
    write_file(target, half.getvalue())


if __name__ == "__main__":
    run(main)
