"""What the tools of the title share: a rule of the build, files written whole, errors with file and line.

A module of the title offers

    def rules(title: Path, out: Path, work: Path) -> list[Rule]

`build.py` collects the rules and runs those whose inputs, command or `key` changed.
"""

import os
import sys
from collections.abc import Callable, Iterable
from dataclasses import dataclass
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
TITLE = ROOT / "title"
ANIMALS = "Replace/SkeletalAnimation/Animal"  # in the asset folder
PYTHON = "/usr/bin/python3"  # Debian's own, which finds python3-numpy


@dataclass(frozen=True)
class Rule:
    """Makes `outputs` from `inputs`.

    A changed argument rebuilds the outputs just like a changed input, so a row of a table is best handed over
    as arguments: then a change of one row does not rebuild the outputs of the other rows. `key` holds
    whatever else the outputs depend on, such as the colours that a drawing uses. The called program and the
    tools that it imports count as inputs without being listed. A name with a `*` among inputs and arguments
    stands for all outputs of other rules that match it.
    """

    outputs: Iterable[Path]
    inputs: Iterable[Path]
    command: Iterable[str | Path]
    description: str
    key: str = ""


class SourceError(Exception):
    """A mistake in a source of the title, told as `file:line: what`."""

    def __init__(self, file: Path | str, line: int, what: str):
        super().__init__(f"{file}:{line}: {what}")


def call(program: str | Path, *arguments: str | Path) -> list[str]:
    """The command that runs a tool of the title."""
    return [PYTHON, os.path.relpath(program), *map(str, arguments)]


def work_folder(out: Path) -> Path:
    """For what is only passed on from rule to rule."""
    return out.with_name(f"{out.name}-work")


def write_file(path: Path | str, data: bytes) -> None:
    """Writes the whole file or nothing. A file that already has this content keeps its time."""
    path = Path(path)
    if path.is_file() and path.read_bytes() == data:
        return
    path.parent.mkdir(parents=True, exist_ok=True)
    unfinished = path.with_name(f".{path.name}.{os.getpid()}")
    try:
        unfinished.write_bytes(data)
        unfinished.replace(path)
    finally:
        unfinished.unlink(missing_ok=True)


def run(main: Callable[[list[str]], None]) -> None:
    """Runs a tool's `main` with its arguments; a mistake in a source becomes one line and exit code 1."""
    try:
        main(sys.argv[1:])
    except SourceError as error:
        sys.exit(str(error))
