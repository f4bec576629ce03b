"""Fonts of the title: installed free faces under the names that the game uses.

    fonts.py copy FACE OUT

`fonts.csv` has a row for each: the game's name, the face below /usr/share/fonts, the Debian package with it.
"""

import csv
from pathlib import Path

from rule import Rule, SourceError, call, run, write_file

INSTALLED = Path("/usr/share/fonts")


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    table = title / "fonts.csv"
    made = []
    with table.open(newline="", encoding="utf-8") as file:
        reader = csv.DictReader(file)
        for row in reader:
            face, font = INSTALLED / row["face"], out / "fonts" / row["name"]
            if not face.is_file():
                raise SourceError(table, reader.line_num, f'{face} is missing: install the package {row["package"]}')
            made.append(Rule([font], [face], call(__file__, "copy", face, font), f"Font {row['name']}"))
    return made


def main(arguments: list[str]) -> None:
    _, face, font = arguments
    write_file(font, Path(face).read_bytes())


if __name__ == "__main__":
    run(main)
