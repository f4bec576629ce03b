"""Reads the title's tables, written by hand or by a spreadsheet; a mistake is reported with its line."""

import csv
import io
from collections.abc import Iterator
from pathlib import Path

from rule import SourceError

Rows = Iterator[tuple[int, dict[str, str]]]  # each with its line number


def read(file: Path | str, columns: str = "", numbers: str = "", rest: str | None = None) -> Rows:
    """The first line has to name `columns` and `numbers`, and may name more. Fields in the columns `numbers` must
    be numbers. `rest` fills up short rows; without it they are a mistake."""
    data = Path(file).read_bytes()
    try:
        text = data.decode().removeprefix("\ufeff")  # spreadsheets begin UTF-8 with this mark
    except UnicodeDecodeError as error:
        line = data.count(b"\n", 0, error.start) + 1
        raise SourceError(file, line, "this is no UTF-8; choose that encoding when you save the table") from None

    reader = csv.DictReader(io.StringIO(text, newline=""), restval=rest)
    names = reader.fieldnames or [""]
    for separator in ";\t":
        if separator in names[0]:
            raise SourceError(file, 1, f"the columns are separated by {separator!r}, not by commas")
    for name in f"{columns} {numbers}".split():
        if name not in names:
            raise SourceError(file, 1, f'the column "{name}" is missing')
    for row in reader:
        if None in row or None in row.values():
            count = "more" if None in row else "fewer"
            raise SourceError(file, reader.line_num, f"the first line names {len(names)} columns, here are {count}")
        for name in numbers.split():
            try:
                float(row[name])
            except ValueError:
                raise SourceError(file, reader.line_num, f'{name} is a number, not "{row[name]}"') from None
        yield reader.line_num, row
