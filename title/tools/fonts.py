"""Fonts of the title: installed free faces under the names that the game uses.

    fonts.py copy FILE OUT

`fonts.csv` has a row for each font: the name that the game uses, the face below /usr/share/fonts, and the
Debian package that holds the face. The licence of each package is put beside the fonts, since they may be
passed on only with it.
"""

from pathlib import Path

from rule import Rule, SourceError, call, run, write_file
from table import read

INSTALLED = Path("/usr/share/fonts")
DOCUMENTS = Path("/usr/share/doc")


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    table = title / "fonts.csv"
    sources = {}
    for line, row in read(table, "name face package"):
        package = row["package"]
        face, licence = INSTALLED / row["face"], DOCUMENTS / package / "copyright"
        for name, source in ((row["name"], face), (f"LICENCE-{package}.txt", licence)):
            if not source.is_file():
                raise SourceError(table, line, f"{source} is missing: install the package {package}")
            sources[out / "fonts" / name] = source
    return [
        Rule([copy], [source], call(__file__, "copy", source, copy), f"Font {copy.name}")
        for copy, source in sources.items()
    ]


def main(arguments: list[str]) -> None:
    _, source, copy = arguments
    write_file(copy, Path(source).read_bytes())


if __name__ == "__main__":
    run(main)
