"""What the title's drawings may contain, and which mistakes stop the build."""

import sys
import tempfile
import unittest
from pathlib import Path

sys.path.insert(0, str(Path(__file__).parents[2] / "title/tools"))

from rule import SourceError
from svg import SVG, Drawings, Palette

SIGNS = """<svg xmlns="http://www.w3.org/2000/svg">
  <symbol id="dot" viewBox="0 0 10 10"><circle r="5" fill="@sand" class="line"/></symbol>
  <symbol id="two" viewBox="0 0 20 10"><use href="#dot" x="10" y="0" width="5" height="5"/></symbol>
  <symbol id="bad" viewBox="0 0 10 10"><circle r="5" fill="@sea"/></symbol>
</svg>"""


class DrawingsTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        path = Path(folder.name)
        (path / "palette.txt").write_text("umber #3B2418\ncream #FFF1D6\nsand #C0A060\n")
        (path / "signs.svg").write_text(SIGNS)
        self.drawings = Drawings(Palette(path / "palette.txt"), path)

    def resolve(self, content, size=100):
        text = f'<svg xmlns="http://www.w3.org/2000/svg" width="{size}" height="{size}">\n{content}\n</svg>'
        return self.drawings.resolve(text, "a.svg")

    def test_mistakes_are_told_with_their_line(self):
        cases = {
            '<path fill="#fff"/>': "a.svg:2: #fff is no colour",
            '\n<path stroke="red"/>': "a.svg:3: red is no colour",
            '<path style="fill: rgb(1,2,3)"/>': "a.svg:2: rgb",
            '<path fill="@sea"/>': "a.svg:2: unknown colour @sea",
            '\n<use href="#nothing"/>': "a.svg:3: unknown sign #nothing",
            '<use href="#bad"/>': "signs.svg:4: unknown colour @sea",
            "<path>": "a.svg:3: mismatched tag",
        }
        for content, message in cases.items():
            with self.subTest(content), self.assertRaises(SourceError) as error:
                self.resolve(content)
            self.assertIn(message, str(error.exception))

    def test_outlines_are_equally_wide_at_every_scale(self):
        for size, width in ((100, 3), (40, 2)):
            root = self.resolve('<use href="#dot" width="40" height="40"/><use href="#two" width="80" height="40"/>', size)
            for circle, scale in zip(root.iter(SVG + "circle"), (4, 2), strict=True):
                self.assertAlmostEqual(float(circle.get("stroke-width")) * scale, width)

    def test_ingredients_change_with_what_a_drawing_shows_and_with_nothing_else(self):
        text = '<use href="#two"/>'
        before = self.drawings.ingredients(text)
        self.drawings.palette.colours["cream"] = "#FFFFFF"
        self.assertEqual(before, self.drawings.ingredients(text))
        self.drawings.palette.colours["sand"] = "#C0A061"
        self.assertNotEqual(before, self.drawings.ingredients(text))


if __name__ == "__main__":
    unittest.main()
