"""What the texts of jointed figures may say, and that skeletons and rigs look and move as these texts tell."""

import json
import math
import sys
import tempfile
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).parents[2] / "title/tools"))

import effects
import preview
import rig
import skeletons
from figure import make_sheet, read_figure, value_at
from rule import SourceError

DRAWING = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 200" stroke="@umber" stroke-width="4">
  <g id="hand" parent="arm" joint="60 20"><circle cx="60" cy="10" r="10" fill="@gold" shade="2"/></g>
  <g id="arm" joint="50 100"><path d="M45 100L55 20H65V100Z" fill="@gold"/></g>
  <g id="spark" joint="50 50"><circle cx="50" cy="50" r="5" fill="@gold"/></g>
</svg>"""
MOVES = """
fine 2
hidden spark
animation 1 4
  arm   turn  0:0 20:200 80:800 99.9:1000
  hand  move  0:0,0 30:10,20 late 90
  hand  scale 0:1,1 50:2,0.5 times 3
animation 2 1 once
  throw spark 4 speed 100
"""


class FiguresTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.source = Path(folder.name) / "a.txt"
        self.source.with_suffix(".svg").write_text(DRAWING)

    def read(self, moves=MOVES):
        self.source.write_text(moves)
        return read_figure(self.source)

    def skeleton(self):
        figure = self.read()
        return json.loads(skeletons.skeleton_text(figure, make_sheet(figure, figure.fine).anchors))

    def test_mistakes_are_told_with_their_line(self):
        cases = {
            "animation 1 1\n leg turn 0:1": 'a.txt:2: a.svg has no part "leg"',
            "animation 1 1\n arm turn 0:1,2": "a.txt:2: can't read",
            "animation 1 1\n arm spin 0:1": "a.txt:2: can't read",
            "animation 1 1\n throw spark 3 sped 4": "a.txt:2: can't read",
            "animation 1 1 like 7": "a.txt:1: can't read",
        }
        for moves, message in cases.items():
            with self.subTest(moves), self.assertRaises(SourceError) as error:
                self.read(moves)
            self.assertIn(message, str(error.exception))

    def test_parts_hang_where_they_are_drawn(self):
        drawn = preview.posed(self.skeleton(), {"bones": {}}, 0)
        places = {part: matrix[4:] for matrix, _, part, _ in drawn}
        # Places count from the middle of the lower edge; hidden parts are left out.
        self.assertEqual(places, {"hand": (10, -180), "arm": (0, -100)})
        self.assertEqual([part for _, _, part, _ in drawn], ["hand", "arm"])

    def test_loops_end_as_they_begin(self):
        for tracks in self.skeleton()["animations"]["1"]["bones"].values():
            for kind, keys in tracks.items():
                if kind != "turn":
                    self.assertEqual(keys[0][1:], keys[-1][1:], kind)

    def test_rigs_move_like_their_figure_also_through_whole_rounds(self):
        figure = self.read()
        animation = figure.animations[0]
        track = effects.track_text(figure.parts["arm"], animation, (0, 0), 1)
        row = {"parts": "-1 0.5 0.5 0 0 1", "animations": track, "frames": "81", "c1": "50"}
        for frame in range(1, 80):
            [(_, matrix, _)] = rig.pose_of_row(row, 0, frame)
            [turn] = value_at(animation.tracks["arm", "turn"], (frame - 1) / 80, True)
            shown = math.degrees(math.atan2(matrix[1], matrix[0]))
            self.assertAlmostEqual((shown - turn + 180) % 360, 180, delta=3)


if __name__ == "__main__":
    unittest.main()
