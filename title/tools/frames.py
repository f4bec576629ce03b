"""The plist that tells where the frames of a sheet lie."""

import plistlib
import re
from pathlib import Path

from rule import write_file

Frame = tuple[int, int, int, int]  # x, y, width, height in the sheet, from the top left


def write_frames(plist: Path, frames: dict[str, Frame]) -> None:
    entries = {name: {"frame": "{{%d,%d},{%d,%d}}" % frame} for name, frame in frames.items()}
    write_file(plist, plistlib.dumps({"frames": entries}, sort_keys=False))


def read_frames(plist: Path) -> dict[str, Frame]:
    entries = plistlib.loads(plist.read_bytes())["frames"]
    return {name: tuple(map(int, re.findall(r"\d+", entry["frame"]))) for name, entry in entries.items()}
