"""Checks the rules of CONTRIBUTING.md that a compiler doesn't know.

- Includes point down: a file includes its own floor and those below it. A .cpp from the sixth floor up
  may include any screen; headers still point down.
- Each .cpp file includes its own header first, so that every header compiles alone.
- The host app is called through HostMethod.h, so that `HostMethod::all` lists every method that the game calls.

Usage: check_sources.py SOURCE_FOLDER. Prints one line for each breach and exits with 1 when there is one.
"""

import re
import sys
from pathlib import Path

FLOORS = [
    ["engine"],
    ["core"],
    ["data"],
    ["services"],
    ["ui"],
    ["ads"],
    ["mine"],
    ["upgrades", "features", "battle", "minigames", "puzzles", "balljump"],
    ["app"],
    ["host"],
]
FLOOR_OF = {folder: floor for floor, folders in enumerate(FLOORS, 1) for folder in folders}
FIRST_SCREENS = FLOOR_OF["ads"]

INCLUDE = re.compile(r'^\s*#include "([^"]+)"', re.MULTILINE)


def breaches(root: Path):
    for path in sorted(root.rglob("*")):
        if path.suffix not in (".h", ".cpp"):
            continue
        name = path.relative_to(root).as_posix()
        floor = FLOOR_OF.get(name.split("/")[0])
        if floor is None:
            yield f"{name}: this folder has no floor"
            continue

        text = path.read_text()
        if "HostBridge::call" in text and name != "engine/system/HostMethod.h":
            yield f"{name}: the host app is called through HostMethod::call"

        includes = INCLUDE.findall(text)
        for include in includes:
            target = FLOOR_OF.get(include.split("/")[0])
            if target is None:
                yield f'{name}: "{include}" does not begin with a folder of the house'
            elif target > floor and not (path.suffix == ".cpp" and floor >= FIRST_SCREENS):
                yield f'{name}: "{include}" stands on a higher floor'

        header = path.with_suffix(".h")
        if path.suffix == ".cpp" and header.exists() and includes[:1] != [header.relative_to(root).as_posix()]:
            yield f"{name}: its own header comes first"


def main():
    found = list(breaches(Path(sys.argv[1])))
    print("\n".join(found), end="\n" if found else "")
    sys.exit(1 if found else 0)


if __name__ == "__main__":
    main()
