"""The title is whole, and mistakes in its tables, texts and recipes are reported with their line."""

import re
import shutil
import sqlite3
import sys
import tempfile
import unittest
from pathlib import Path

ROOT = Path(__file__).parents[2]
sys.path.insert(0, str(ROOT / "title/tools"))

import check
import databases
import plists
import synthesiser
import table
from rule import SourceError


def content(title, out, *changes):
    databases.main(["content", str(title / "tables/content.sql"), str(out), *map(str, changes)])


def languages(title, out):
    plists.localization(title / "plists/localization.csv", title / "tables/goal_info.csv")


def sound(title, out):
    synthesiser.read(title / "sounds/click.txt")


MISTAKES = (
    # tool, file, a pattern in the file, the text that replaces it, a part of the message
    (content, "tables/battle_info.csv", "2358,2;", "9999,2;", "enemies names 9999"),
    (content, "tables/battle_info.csv", "146,280", "146;280", 'map_position "146;280"'),
    (content, "tables/battle_info.csv", "2808,1", "2808,ten", 'enemies "2808,ten"'),
    (content, "tables/battle_info.csv", '",1,0', '",99,0', 'background "99"'),
    (content, "tables/battle_info.csv", "_2317,1_", "_", "not three teams"),
    (content, "tables/battle_info.csv", "11,1,", "11,2,", "as the battles are played"),
    (content, "tables/battle_info.csv", "21,2,", "21,1,", "room for 20 battles"),
    (content, "tables/goal_info.csv", ",2001,1,3001,", ",31,1,3001,", "goal_type 31"),
    (content, "tables/goal_info.csv", ",2007,1,2001,", ",2007,1,3001,", "goal_key 3001"),
    (content, "tables/skills.csv", "8011,", "8001,", "given twice"),
    (content, "tables/product_info.csv", "2317,2,", "2317,two,", "not \"two\""),
    (content, "tables/idle_item.csv", r"103,\d+,4", "103,900010,4", "20 equal instalments"),
    (content, "tables/idle_item.csv", "5001,1,105,", "3025,1,103,20,25\n5001,1,105,", "or the market runs out"),
    (content, "tables/idle_item_level_up.csv", "3001,1,.*", "3001,1,500,918,2,200,810", "ten seconds of what"),
    (content, "tables/idle_item_level_up.csv", "3001,1,.*", "3001,1,500,941,2,200,800", "but not at level"),
    (content, "tables/idle_item_level_up.csv", "2001,1,.*", "2001,1,1000,0,2,800,4000", "multiple"),
    (content, "tables/daily_task_info.csv", "habitats,2,", "habitats,1,", "room for 3 tasks"),
    (content, "tables/daily_task_info.csv", "battle,1,2,", "battle,1,1,", "without a video"),
    (content, "tables/daily_task_info.csv", '1,2,1,".*"', '1,2,1,"1,3"', "cash would soon be nothing"),
    (content, "tables/daily_task_info.csv", '1,2,1,".*"', '1,2,1,"3,99"', "the task must not pay more"),
    (languages, "plists/localization.csv", "%d-mal auf", "auf", '"%d" stands 1 times'),
    (languages, "plists/localization.csv", "Optionen", "Einstellungen", "leave a button"),
    (languages, "plists/localization.csv", "german", "deutsch", 'knows no "deutsch"'),
    (languages, "plists/localization.csv", "english,", "text,", 'column "english" is missing'),
    (languages, "plists/localization.csv", "english,", "english;", "separated by ';'"),
    (languages, "tables/goal_info.csv", "Carry them up", "Carry them", "Carry them\" is missing"),
    (sound, "sounds/click.txt", "wood", "wod", "no instrument"),
)


class TablesTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = Path(folder.name)

    def test_mistakes_are_told_with_their_line_and_leave_the_last_file(self):
        title, out = self.folder / "title", self.folder / "out"
        out.write_text("good")
        for tool, name, old, new, told in MISTAKES:
            with self.subTest(name, told=told):
                shutil.rmtree(title, ignore_errors=True)
                for part in ("tables", "plists", "sounds"):
                    shutil.copytree(ROOT / "title" / part, title / part)
                text = (title / name).read_text(encoding="utf-8")
                self.assertRegex(text, old)
                (title / name).write_text(re.sub(old, new, text, count=1), encoding="utf-8")
                with self.assertRaises(SourceError) as caught:
                    tool(title, out)
                self.assertRegex(str(caught.exception), r"\.(csv|txt):\d+: ")
                self.assertIn(told, str(caught.exception))
                self.assertEqual(out.read_text(), "good")

    def test_tables_saved_by_a_spreadsheet_are_read_or_refused_with_their_line(self):
        file = self.folder / "a.csv"
        file.write_bytes("\ufeffid,name\r\n1,Clinkér\r\n".encode())
        self.assertEqual(list(table.read(file, "id")), [(2, {"id": "1", "name": "Clinkér"})])
        file.write_bytes("id,name\n1,Clinkér\n".encode("cp1252"))
        with self.assertRaisesRegex(SourceError, r"a\.csv:2: .*UTF-8"):
            list(table.read(file))

    def test_variant_b_lowers_21_prices_by_a_fifth_and_changes_nothing_else(self):
        rows = []
        for changes in ([], [ROOT / "title/variant-b.csv"]):
            content(ROOT / "title", self.folder / "content.sqlite", *changes)
            with sqlite3.connect(self.folder / "content.sqlite") as database:
                rows.append(list(database.iterdump()))
                prices = dict(database.execute("SELECT idle_item_id, price FROM idle_item_level_up"))
                rows[-1].append({item: int(price) for item, price in prices.items()})
        (*a, prices_a), (*b, prices_b) = rows
        self.assertEqual(sum(x != y for x, y in zip(a, b, strict=True)), 21)
        cheaper = {item: price * 4 // 5 if 3004 <= item <= 3024 else price for item, price in prices_a.items()}
        self.assertEqual(prices_b, cheaper)

    def test_the_title_has_all_that_the_game_asks_for(self):
        self.assertEqual(list(check.findings(ROOT / "title", ROOT / "build/title", [])), [])

    def test_the_fonts_have_their_licences_beside_them(self):
        texts = "".join(file.read_text(encoding="utf-8") for file in (ROOT / "build/title/fonts").glob("*.txt"))
        for holder in ("The M+ FONTS Project Authors", "Bitstream, Inc."):
            self.assertIn(holder, texts)


if __name__ == "__main__":
    unittest.main()
