#!/usr/bin/python3
"""Builds the title: collects the rules of all modules and lets ninja run those that have something to do.

    build.py [OUT]      OUT is the asset folder, build/title by default; what is only passed on from rule to
                        rule lies beside it in OUT-work

Then it tells what the game asks for and the title lacks (`check.py`), with the logs in build/runs, if any.
"""

import fnmatch
import hashlib
import importlib
import importlib.util
import os
import shlex
import subprocess
import sys
from collections.abc import Iterable
from pathlib import Path

import check
from rule import Rule, SourceError, write_file

ROOT = Path(__file__).resolve().parents[2]
MODULES = ("pictures", "creatures", "effects", "skeletons", "databases", "plists", "fonts", "sounds")
FINISHED = "finished.txt"  # what the folders were like after the last build, and what the check told then


def collect(title: Path, out: Path, work: Path) -> list[Rule]:
    rules = []
    for name in MODULES:
        if importlib.util.find_spec(name):
            rules += importlib.import_module(name).rules(title, out, work)
    makers = {}
    for rule in rules:
        for output in map(str, rule.outputs):
            if output in makers:
                raise SourceError(output, 0, f'made twice: "{makers[output]}" and "{rule.description}"')
            makers[output] = rule.description
    return rules


def ninja_text(rules: list[Rule], work: Path) -> str:
    def path(name: Path | str) -> str:
        return str(name).replace("$", "$$").replace(" ", "$ ").replace(":", "$:")

    outputs = sorted(str(output) for rule in rules for output in rule.outputs)

    def expanded(names: Iterable[Path | str]) -> list[str]:
        texts = map(str, names)
        return [name for text in texts for name in (fnmatch.filter(outputs, text) if "*" in text else [text])]

    # restat: an output that came out equal makes nothing that depends on it again.
    lines = [f"builddir = {path(work)}", "rule make", "  command = $run", "  description = $what", "  restat = 1"]
    for rule in rules:
        command = expanded(rule.command)
        inputs = dict.fromkeys([*expanded(rule.inputs), *(part for part in command[:2] if part.endswith(".py"))])
        key = f" # {hashlib.sha256(rule.key.encode()).hexdigest()[:16]}" if rule.key else ""
        lines += [
            f"build {' '.join(map(path, rule.outputs))}: make {' '.join(map(path, inputs))}",
            f"  run = {shlex.join(command).replace('$', '$$')}{key}",
            f"  what = {rule.description.replace('$', '$$')}",
        ]
    return "\n".join(lines) + "\n"


def state(*folders: Path) -> str:
    """Changes with each file that comes, goes or is written anew."""
    files = []
    for folder in folders:
        for path, _, names in os.walk(folder):
            if not path.endswith("__pycache__"):
                files += [os.path.join(path, name) for name in names if name != FINISHED]
    stats = [(file, status.st_mtime_ns, status.st_size) for file in sorted(files) for status in (os.stat(file),)]
    return hashlib.sha256(repr(stats).encode()).hexdigest()


def main() -> int:
    out = Path(os.path.relpath(sys.argv[1] if len(sys.argv) > 1 else ROOT / "build/title", ROOT))
    os.chdir(ROOT)  # paths in messages and in ninja's log count from here, wherever the build was started
    title, work, runs = Path("title"), out.with_name(out.name + "-work"), Path("build/runs")
    finished = work / FINISHED
    sources = state(title, runs)  # now, so that the next build sees what is changed during this one
    if finished.is_file():
        last, _, told = finished.read_text(encoding="utf-8").partition("\n")
        if last == f"{sources} {state(out, work)}":
            print(told, end="")
            return 0

    try:
        rules = collect(title, out, work)
    except SourceError as error:
        print(error, file=sys.stderr)
        return 1
    script = work / "title.ninja"
    write_file(script, ninja_text(rules, work).encode())
    ninja = ["ninja", "-f", str(script)]
    subprocess.run([*ninja, "-t", "cleandead"], stdout=subprocess.DEVNULL, check=True)
    # All mistakes are told in one run, and the last good output of a failed rule stays.
    if subprocess.run([*ninja, "--quiet", "-k", "0"]).returncode:
        return 1
    told = "".join(f"{line}\n" for line in check.findings(title, out, sorted(runs.glob("*.log"))))
    print(told, end="")
    write_file(finished, f"{sources} {state(out, work)}\n{told}".encode())
    return 0


if __name__ == "__main__":
    sys.exit(main())
