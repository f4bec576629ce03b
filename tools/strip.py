#!/usr/bin/python3
"""Makes strip.jpg, the README's row of screens, with the game that ./run has built."""

import sqlite3
import subprocess
import tempfile
from contextlib import closing
from pathlib import Path

from PIL import Image

ROOT = Path(__file__).resolve().parents[1]
SCREENS = ["jigsaw", "battle-map", "minigame-hub", "pins-3", "ball-title"]  # of the gallery, after the mine
WIDTH, HEIGHT, GAP = 200, 355, 6


def play(*options: str) -> None:
    game = [ROOT / "build/plain/game", "--assets", ROOT / "build/title", "--speed", "max", "--seed", "1"]
    subprocess.run([*game, "--size", "640x1136", "--safe-area", "0,0,640x1136", *options], check=True)


def main() -> None:
    with tempfile.TemporaryDirectory() as folder:
        play("--data", folder, "--until", "6")
        with closing(sqlite3.connect(f"{folder}/scores.sqlite")) as save:
            save.executescript((ROOT / "title/saves/running.sql").read_text())
        play("--data", folder, "--picture", f"14={folder}/mine.png")
        for name in SCREENS:
            play("--gallery", name, "--picture", f"2={folder}/{name}.png")

        strip = Image.new("RGB", ((WIDTH + GAP) * (len(SCREENS) + 1) - GAP, HEIGHT), "white")
        for place, name in enumerate(["mine", *SCREENS]):
            with Image.open(f"{folder}/{name}.png") as screen:
                strip.paste(screen.resize((WIDTH, HEIGHT), Image.LANCZOS), ((WIDTH + GAP) * place, 0))
        strip.save(ROOT / "strip.jpg", quality=85)


if __name__ == "__main__":
    main()
