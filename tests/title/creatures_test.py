"""Walking creatures don't glide over the ground, and a mistake in their sources is reported with its line."""

import shutil
import sys
import tempfile
import unittest
from itertools import pairwise
from pathlib import Path

TITLE = Path(__file__).parents[2] / "title"
sys.path.insert(0, str(TITLE / "tools"))

import rig
from bodies import HEIGHTS, MINE_PACE, MINE_SCALE, Body, read_plan
from creatures import ROLES, read_creatures
from rule import SourceError
from shapes import Colours, apply
from svg import Palette


def body_of(title, row, age):
    colours = Colours(Palette(title / "palette.txt"), {role: row[role] for role in ROLES})
    return Body(read_plan(title, row["plan"]), row, age, colours, HEIGHTS[age])


class CreaturesTest(unittest.TestCase):
    def test_feet_do_not_glide_at_the_pace_of_the_mine(self):
        one_of_each_plan = {row["plan"]: row for row in read_creatures(TITLE)}
        for plan, row in one_of_each_plan.items():
            for age in HEIGHTS:
                body = body_of(TITLE, row, age)
                walk = body.rig.row(0, age)
                frames = range(1, int(walk["frames"].split(",")[0]) + 1)
                poses = [{part: matrix for part, matrix, _ in rig.pose_of_row(walk, 0, frame)} for frame in frames]
                moved = []
                for i, part in enumerate(body.rig.parts):
                    if part.name in body.rig.sequences["walk"].steps:
                        feet = [apply(pose[i], (0, part.reach)) for pose in poses]  # y points down
                        ground = max(y for _, y in feet) - 0.8
                        moved += [b[0] - a[0] for a, b in pairwise(feet) if min(a[1], b[1]) > ground]
                with self.subTest(plan=plan, age=age):
                    self.assertEqual(bool(moved), plan != "flapper")  # which flies
                    for distance in moved:
                        self.assertAlmostEqual(distance, MINE_PACE / MINE_SCALE[age], delta=0.9)

    def test_mistakes_are_told_with_their_line(self):
        cases = {
            "creatures.csv": [
                (",hopper,", ",hoper,", 'creatures.csv:2: no plan "hoper"'),
                (",flame,flame,", ",flme,flame,", 'creatures.csv:2: no ornament "crest-flme"'),
                (",ember,", ",embr,", 'creatures.csv:2: "embr-dark" is no colour'),
            ],
            "plans/hopper.svg": [
                ('grows="body"', "", "hopper.svg:7: <g> lacks grows="),
                ('order="10"', 'order="last"', 'hopper.svg:7: order="last" holds something'),
                ("@belly", "@bely", "hopper.svg:10: "),
            ],
            "plans/hopper.moves": [
                ("body", "bdy", 'hopper.moves:6: no part "bdy"'),
                ("0=-1", "0=a", "hopper.moves:6: "),
            ],
        }
        for file, changes in cases.items():
            for old, new, message in changes:
                with self.subTest(message), tempfile.TemporaryDirectory() as folder:
                    title = Path(folder) / "title"
                    shutil.copytree(TITLE / "plans", title / "plans")
                    for name in ("creatures.csv", "palette.txt"):
                        shutil.copy(TITLE / name, title)
                    text = (title / file).read_text()
                    self.assertIn(old, text)
                    (title / file).write_text(text.replace(old, new, 1))
                    with self.assertRaises(SourceError) as error:
                        body_of(title, read_creatures(title)[0], "b")
                    self.assertIn(message, str(error.exception))


if __name__ == "__main__":
    unittest.main()
