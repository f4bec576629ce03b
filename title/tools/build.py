#!/usr/bin/python3
"""Builds the title: collects the rules of all modules and lets ninja run those that have something to do.

    build.py [OUT]      OUT is the asset folder, build/title by default; intermediate files lie beside it in
                        OUT-work

Then it tells what the game asks for and the title lacks; see `check.py`.
"""

import fnmatch
import hashlib
import os
import re
import shlex
import subprocess
import sys
from collections.abc import Iterable
from functools import cache
from pathlib import Path

import balls
import check
import creatures
import databases
import effects
import fonts
import halves
import obstacles
import pictures
import plists
import skeletons
import sounds
import videos
from rule import ROOT, Rule, SourceError, run, work_folder, write_file

MODULES = (pictures, creatures, effects, skeletons, balls, obstacles, databases, plists, fonts, sounds, videos)
FINISHED = "finished.txt"  # what the folders were like after the last build


def collect(title: Path, out: Path, work: Path) -> list[Rule]:
    rules = [rule for module in MODULES for rule in module.rules(title, out, work)]
    rules += halves.rules(rules, out)
    makers = {}
    for rule in rules:
        for output in map(str, rule.outputs):
            if output in makers:
                raise SourceError(output, 0, f'made twice: "{makers[output]}" and "{rule.description}"')
            makers[output] = rule.description
    return rules


@cache
def tools_of(program: Path) -> frozenset[Path]:
    """A tool of the title with all others that it imports, directly or through others."""
    names = re.findall(r"^(?:from|import) (\w+)", program.read_text(encoding="utf-8"), re.MULTILINE)
    imported = filter(Path.is_file, (program.with_name(f"{name}.py") for name in names))
    return frozenset([program]).union(*map(tools_of, imported))


def ninja_text(rules: list[Rule], work: Path) -> str:
    def path(name: Path | str) -> str:
        return str(name).replace("$", "$$").replace(" ", "$ ").replace(":", "$:")

    outputs = sorted(str(output) for rule in rules for output in rule.outputs)

    def expanded(names: Iterable[Path | str]) -> list[str]:
        texts = map(str, names)
        return [name for text in texts for name in (fnmatch.filter(outputs, text) if "*" in text else [text])]

    # restat: what depends on an output is not made again when that output comes out unchanged.
    lines = [f"builddir = {path(work)}", "rule make", "  command = $run", "  description = $what", "  restat = 1"]
    for rule in rules:
        command = expanded(rule.command)
        inputs = dict.fromkeys([*expanded(rule.inputs), *sorted(map(str, tools_of(Path(command[1]))))])
        key = f" # {hashlib.sha256(rule.key.encode()).hexdigest()[:16]}" if rule.key else ""
        lines += [
            f"build {' '.join(map(path, rule.outputs))}: make {' '.join(map(path, inputs))}",
            f"  run = {shlex.join(command).replace('$', '$$')}{key}",
            f"  what = {rule.description.replace('$', '$$')}",
        ]
    return "\n".join(lines) + "\n"


def state(*folders: Path) -> str:
    """A text that changes when a file comes, goes or is written anew."""
    files = []
    for folder in folders:
        for path, _, names in os.walk(folder):
            if not path.endswith("__pycache__"):
                files += [os.path.join(path, name) for name in names if name != FINISHED]
    stats = [(file, status.st_mtime_ns, status.st_size) for file in sorted(files) for status in (os.stat(file),)]
    return hashlib.sha256(repr(stats).encode()).hexdigest()


def make(title: Path, out: Path, work: Path) -> bool:
    finished = work / FINISHED
    sources = state(title)  # now, so that the next build sees what is changed during this one
    if finished.is_file() and finished.read_text() == f"{sources} {state(out, work)}":
        return True  # spares the seconds that it takes to collect the rules

    script = work / "title.ninja"
    write_file(script, ninja_text(collect(title, out, work), work).encode())
    ninja = ["ninja", "-f", str(script)]
    subprocess.run([*ninja, "-t", "cleandead"], stdout=subprocess.DEVNULL, check=True)
    # All mistakes are told in one run, and the last good output of a failed rule stays.
    if subprocess.run([*ninja, "--quiet", "-k", "0"]).returncode:
        return False
    write_file(finished, f"{sources} {state(out, work)}".encode())
    return True


def main(arguments: list[str]) -> None:
    out = Path(os.path.relpath(arguments[0] if arguments else ROOT / "build/title", ROOT))
    os.chdir(ROOT)  # paths in messages and in ninja's log count from here, wherever the build was started
    title = Path("title")
    if not make(title, out, work_folder(out)):
        sys.exit(1)
    for finding in check.findings(title, out, sorted(check.RUNS.glob("*.log"))):
        if not finding.endswith(check.UNUSED):  # ./test tells of those
            print(f"title: {finding}")  # ./run looks for this word in the log


if __name__ == "__main__":
    run(main)
