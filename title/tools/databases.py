"""The three databases of the title, made from the tables in `title/tables`.

    databases.py save SCHEMA OUT RIGS...        template of the player's save, with the rigs of all figures
    databases.py content SCHEMA OUT [CHANGES]   content; CHANGES turns variant A into another one

The schema names the tables and lists their columns. A table's rows lie beside the schema in TABLE.csv,
whose first line names the columns that it fills; the others hold 0. Before anything is written, `balance.py`
tests the rows.
"""

import re
import sqlite3
from dataclasses import dataclass
from pathlib import Path

import balance
from rule import Rule, SourceError, call, run, write_file
from table import read


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    tables, changes, rigs = title / "tables", title / "variant-b.csv", work / "rigs-*.csv"
    save, content = tables / "save.sql", tables / "content.sql"
    sources = {schema: [schema, *table_files(schema).values()] for schema in (save, content)}
    for file in sorted(tables.glob("*.csv")):
        if file not in sources[save] + sources[content]:
            raise SourceError(file, 1, "no schema has this table")

    def make(name: str, schema: Path, *more: Path) -> Rule:
        database = out / "Replace" / name
        command = call(__file__, schema.stem, schema, database, *more)
        inputs = [*filter(Path.exists, sources[schema]), *more]
        return Rule([database], inputs, command, f"Database {name}")

    return [
        make("scores.sqlite", save, rigs),
        make("scores-A.sqlite", content),
        make("scores-B.sqlite", content, changes),
    ]


def table_files(schema: Path) -> dict[str, Path]:
    """The file with the rows of each table in the schema. An empty table needs no file."""
    names = re.findall(r"^CREATE TABLE (\w+)", schema.read_text(encoding="utf-8"), re.MULTILINE)
    return {name: schema.with_name(f"{name}.csv") for name in names}


@dataclass
class Row:
    """A row of a table with all its columns, and where it was written."""

    table: str
    file: Path
    line: int
    values: dict[str, int | float | str]

    def __getitem__(self, column: str):
        return self.values[column]

    def key(self) -> int:
        return next(iter(self.values.values()))

    def number(self, column: str) -> int:
        """A number that its column holds as text, since it may have any length."""
        if not re.fullmatch(r"\d+", str(self[column])):
            raise self.error(f'{column} is a number in digits, not "{self[column]}"')
        return int(self[column])

    def error(self, what: str) -> SourceError:
        return SourceError(self.file, self.line, f"{self.table} {self.key()}: {what}")


def typed(text: str, kind: str) -> int | float | str:
    """The value for a column of this kind; ValueError when the text does not fit it."""
    if kind == "INTEGER":
        number = int(text)
        if not -(2**31) <= number < 2**31:
            raise ValueError
        return number
    return float(text) if kind == "REAL" else text


def read_rows(database: sqlite3.Connection, table: str, file: Path) -> list[Row]:
    kinds = {name: kind for _, name, kind, *_ in database.execute(f"PRAGMA table_info({table})")}
    rows = []
    for line, fields in read(file):
        row = Row(table, file, line, {name: typed("0", kind) for name, kind in kinds.items()})
        for name, value in fields.items():
            if name not in kinds:
                raise SourceError(file, 1, f'{table} has no column "{name}"')
            try:
                row.values[name] = typed(value, kinds[name])
            except ValueError:
                raise row.error(f'{name} is a number of 32 bits, not "{value}"') from None
        rows.append(row)
    return rows


def change(tables: dict[str, list[Row]], file: Path) -> None:
    """Changes the single values that `file` lists. A new value such as "80%" is a share of the old one."""
    for line, entry in read(file, "table key column value"):
        rows = [row for row in tables.get(entry["table"], []) if str(row.key()) == entry["key"]]
        if not rows or entry["column"] not in rows[0].values:
            raise SourceError(file, line, f"{entry['table']} {entry['key']} has no {entry['column']}")
        row, value = rows[0], entry["value"]
        try:
            if value.endswith("%"):
                value = str(int(row[entry["column"]]) * int(value[:-1]) // 100)
            row.values[entry["column"]] = type(row[entry["column"]])(value)
        except ValueError:
            raise SourceError(file, line, f'{entry["column"]} can\'t become "{value}"') from None


def create_tables(database: sqlite3.Connection, schema: Path) -> None:
    statement = ""
    for line, text in enumerate(schema.read_text(encoding="utf-8").splitlines(keepends=True), 1):
        statement += text
        if sqlite3.complete_statement(statement):
            try:
                database.executescript(statement)
            except sqlite3.Error as error:
                raise SourceError(schema, line, f"in the statement that ends here: {error}") from None
            statement = ""


def fill(database: sqlite3.Connection, rows: list[Row]) -> None:
    for row in rows:
        places = ",".join("?" * len(row.values))
        try:
            database.execute(f"INSERT INTO {row.table} VALUES ({places})", list(row.values.values()))
        except sqlite3.IntegrityError:
            raise row.error("this key is given twice") from None


def main(arguments: list[str]) -> None:
    kind, schema, out, *more = arguments
    schema = Path(schema)
    database = sqlite3.connect(":memory:", isolation_level=None)
    create_tables(database, schema)
    files = table_files(schema).items()
    tables = {name: read_rows(database, name, file) if file.exists() else [] for name, file in files}
    if kind == "save":
        for file in sorted(more):
            tables["product_joint"] += read_rows(database, "product_joint", Path(file))
    else:
        for file in more:
            change(tables, Path(file))
    for rows in tables.values():
        fill(database, rows)
    check = balance.check_save if kind == "save" else balance.check_content
    check(tables)
    write_file(out, database.serialize())


if __name__ == "__main__":
    run(main)
