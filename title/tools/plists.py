"""The title's property lists: languages, promoted titles, names of countries.

    plists.py NAME SOURCE OUT [GOALS]

Each is made from a table in `title/plists`. `localization.csv` has a column for each language; the game looks
a text up by its English form, or by the column `key` where that is filled in. GOALS is the table of the
goals, whose texts need a translation too.
"""

import plistlib
import re
from pathlib import Path

from rule import ROOT, Rule, SourceError, call, run, write_file
from table import read

LANGUAGES = ROOT / "src/core/LocalizationManager.cpp"

# For buttons much wider than their English word: how many letters stay readable in the shrunken text.
ROOM = {"Skip": 12}

PROMOTED = "name package icon store_id loading report_number weight"  # in the game's order


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    def make(name: str, folder: str, *more: Path) -> Rule:
        source, plist = title / "plists" / f"{name}.csv", out / folder / f"{name}.plist"
        command = call(__file__, name, source, plist, *more)
        return Rule([plist], [source, LANGUAGES, *more], command, f"Property list {name}")

    return [
        make("localization", "Replace/Plist", title / "tables/goal_info.csv"),
        make("online-config", "Replace/Plist"),
        make("country-names", "Images/IdleGame/Store/PlayerSelection"),
    ]


def localization(source: str, goals: str) -> dict:
    columns = ("goal_description", "goal_speech")
    goal_texts = {row[column] for _, row in read(goals, " ".join(columns)) for column in columns} - {""}
    languages: dict[str, dict[str, str]] = {"english": {}}
    spoken = re.findall(r'\{"\w+", "([\w-]+)"\}', LANGUAGES.read_text())
    known = set()
    for line, row in read(source, "english key", rest=""):
        english = row.pop("english")
        key = row.pop("key") or english
        if english in known:
            raise SourceError(source, line, f'"{english}" is given twice')
        known.add(english)
        if key != english:
            languages["english"][key] = english
        for language, text in row.items():
            if language not in spoken:
                raise SourceError(source, 1, f'the game knows no "{language}", but {", ".join(sorted({*spoken}))}')
            fault = translation_fault(english, text, english in goal_texts)
            if fault:
                raise SourceError(source, line, f'{language}, "{english}": {fault}')
            languages.setdefault(language, {})[key] = text
    if goal_texts - known:
        raise SourceError(source, 1, f'the goal text "{min(goal_texts - known)}" is missing')
    return languages


def translation_fault(english: str, text: str, is_goal: bool) -> str | None:
    # The game fills in "%@" and "%d", and replaces the words.
    for part in ("%@", "%d", "worker", "Derudi", "Dino"):
        if text.count(part) != english.count(part):
            return f'"{part}" stands {english.count(part)} times in the English text, {text.count(part)} times here'
    if not text:
        return "no translation"
    if len(text) > ROOM.get(english, max(len(english) * 1.2, len(english) + 2)):
        return f"{len(text)} letters leave a button made for {len(english)}"
    if is_goal and re.search("mine", text, re.IGNORECASE):
        return 'in goal texts "mine" becomes another word, inside of words too'
    return None


def online_config(source: str) -> dict:
    """Promoted titles: all of them for the quit dialog, and those with a weight for the game's own ad."""
    lists: dict[str, dict[str, str]] = {"kaload": {}, "kaloadReward": {}}
    for _, row in read(source, f"key {PROMOTED}"):
        for name in lists if row["weight"] else ["kaload"]:
            lists[name][row["key"]] = ",".join(row[column] for column in PROMOTED.split())
    return lists


def country_names(source: str) -> dict:
    return {row["code"]: row["name"] for _, row in read(source, "code name")}


def main(arguments: list[str]) -> None:
    name, source, out, *more = arguments
    makers = {"localization": localization, "online-config": online_config, "country-names": country_names}
    write_file(out, plistlib.dumps(makers[name](source, *more), sort_keys=False))


if __name__ == "__main__":
    run(main)
