"""Sounds of the title, one for each recipe in `title/sounds`; `synthesiser.py` makes them.

They lie in Replace/Sound, except those of `title/sounds/Images`, which lie beside their feature's pictures.
"""

from pathlib import Path

from rule import Rule, call


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    recipes, synthesiser = title / "sounds", Path(__file__).with_name("synthesiser.py")
    made = []
    for recipe in sorted(recipes.rglob("*.txt")):
        name = recipe.relative_to(recipes).with_suffix(".mp3")
        sound = out / name if name.parts[0] == "Images" else out / "Replace/Sound" / name
        made.append(Rule([sound], [recipe], call(synthesiser, recipe, sound), f"Sound {name}"))
    return made
