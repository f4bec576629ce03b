#!/usr/bin/python3
"""Tells what the game asks for and the title lacks.

    check.py [LOG...]     exit code 1 when something is missing; without LOG it reads those in build/runs

It follows the ids in the databases to their files, compares the pictures with `sizes.csv`, and reads the
logs of runs for files that were asked for in vain. `exceptions.txt` has what may be missing: a pattern and
the reason on each line.
"""

import re
import sqlite3
import sys
from collections.abc import Iterator
from fnmatch import fnmatchcase
from pathlib import Path

from PIL import Image

from frames import read_frames
from rule import ANIMALS, ROOT, TITLE, run
from table import read

RUNS = ROOT / "build/runs"  # ./test leaves the log of all tests there
ELEMENTS = "Replace/Element/element-icon-flag"
SKELETONS = {2864}
IDLE_RESOURCES = (("cash",), ("super_cash",), ("idle_cash",))  # rows that the game adds at its first start
UNUSED = "matches nothing that the runs asked for"

Finding = tuple[str, str]  # what is concerned, a path or a rig, and what is wrong with it


def database_findings(out: Path) -> Iterator[Finding]:
    def rows(name: str, query: str) -> list[tuple]:
        file = out / "Replace" / name
        if not file.is_file():
            return []
        with sqlite3.connect(f"file:{file}?mode=ro&immutable=1", uri=True) as database:
            return database.execute(query).fetchall()

    def figure(number: int, age: str, folder: str, asked_by: str) -> Iterator[Finding]:
        if (number, age) not in rigs:
            yield f"rig {number}{age}", f"is missing; {asked_by} moves by it"
        yield from lacking(f"{folder}/{number}{age}", (".png", ".plist"), asked_by)

    def lacking(path: str, endings: tuple[str, ...], asked_by: str) -> Iterator[Finding]:
        for ending in endings:
            if not (out / (path + ending)).is_file():
                yield path + ending, f"is missing; {asked_by} shows it"

    rigs = set(rows("scores.sqlite", "SELECT productid, age FROM product_joint"))
    elements = out / f"{ELEMENTS}.plist"
    frames = read_frames(elements) if elements.is_file() else {}
    for number, name, element in rows("scores-A.sqlite", "SELECT productid, name, element FROM product_info"):
        folder = f"{ANIMALS}/{number}"
        if not any((number, age) in rigs for age in "abc"):
            yield folder, f"is missing; creatures.csv has no row {number} for {name}"
            continue
        for age in "abc":
            yield from figure(number, age, folder, name)
            yield from lacking(f"{folder}/i{number}{age}", (".png",), name)
            if number in SKELETONS:
                yield from lacking(f"{folder}/{number}{age}", (".skel", ".atlas"), name)
        yield from lacking(f"{ANIMALS}/FrontFace/pi{number}b", (".png",), name)
        for frame in (f"btn-product-cell-element-{element}.png", f"element-flag-{element}.png"):
            if frame not in frames:
                yield f"{ELEMENTS}.png", f"has no {frame}; {name} shows it"
    for number, name in rows("scores-A.sqlite", "SELECT skillid, skill_name FROM skills"):
        yield from figure(number, "b", f"Replace/SkeletalAnimation/Power/{number}", name)
    for (name,) in [*rows("scores.sqlite", "SELECT res_name FROM resources"), *IDLE_RESOURCES]:
        yield from lacking(f"Images/ResourceBar/{name}", (".png", "-progress-bar.png"), f"the amount of {name}")


def size_findings(out: Path, sizes: Path) -> Iterator[Finding]:
    """Width and height are exact or, as in "<=125", upper limits; `like` names a picture of the same size."""
    pictures = {str(file.relative_to(out).with_suffix("")): file for file in out.rglob("*.[pj][np]g")}
    for line, row in read(sizes, "path width height like"):
        matching = [name for name in pictures if fnmatchcase(name, row["path"])]
        if not matching:
            yield f"{row['path']}.png", f"is missing; sizes.csv:{line} gives its size"
        for name in matching:
            size = picture_size(pictures[name])
            wanted = [row["width"], row["height"]]
            if row["like"] in pictures:
                wanted = list(map(str, picture_size(pictures[row["like"]])))
            for side, is_, should in zip(("wide", "high"), size, wanted):
                fits = is_ <= int(should[2:]) if should.startswith("<=") else should in ("", str(is_))
                if not fits:
                    yield name + pictures[name].suffix, f"is {is_} {side}, not {should} (sizes.csv:{line})"


def picture_size(picture: Path) -> tuple[int, int]:
    with Image.open(picture) as opened:
        return opened.size


def log_findings(out: Path, logs: list[Path]) -> Iterator[Finding]:
    asked = set()
    for log in logs:
        text = log.read_text(encoding="utf-8", errors="replace")
        asked |= set(re.findall(r"(?:Missing|Broken)[ \w]*: (?:\S*?/)??((?:Images|Replace|fonts)/.+)", text))
    for path in sorted(asked):
        if not (out / path).is_file():
            yield path, "is missing; a run asked for it"


def findings(title: Path, out: Path, logs: list[Path]) -> Iterator[str]:
    """One line for each finding without an exception, and for each exception that is needed no more."""
    exceptions = {}
    for line, text in enumerate((title / "exceptions.txt").read_text(encoding="utf-8").splitlines(), 1):
        if text.strip() and not text.startswith("#"):
            pattern, _, reason = text.partition("  ")
            exceptions[pattern] = line
            if not reason.strip():
                yield f"exceptions.txt:{line}: {pattern} has no reason"
    used = set()
    for subject, what in (*database_findings(out), *size_findings(out, title / "sizes.csv"), *log_findings(out, logs)):
        reasons = [pattern for pattern in exceptions if fnmatchcase(subject, pattern)]
        used.update(reasons)
        if not reasons:
            yield f"{subject} {what}"
    if logs:  # without a run nobody knows what the game still asks for
        for pattern, line in exceptions.items():
            if pattern not in used:
                yield f"exceptions.txt:{line}: {pattern} {UNUSED}"


def main(arguments: list[str]) -> None:
    logs = list(map(Path, arguments)) or sorted(RUNS.glob("*.log"))
    lines = list(findings(TITLE, ROOT / "build/title", logs))
    for line in lines:
        print(line)
    sys.exit(any(not line.endswith(UNUSED) for line in lines))


if __name__ == "__main__":
    run(main)
