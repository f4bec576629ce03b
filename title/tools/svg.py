"""Drawings: SVG in the colours of the palette, with shared signs.

A drawing names its colours `@name` (palette.txt) and may take signs, the symbols of `templates/`:

    <use href="#coin" x="4" y="4" width="36" height="36"/>

What has `class="line"` gets the umber outline, equally wide at every scale. A `<g class="body">` gets one
outline around all its shapes, so that limbs and lobes grow out of one another.
"""

import copy
import os
import re
import subprocess
import xml.etree.ElementTree as xml
from pathlib import Path
from typing import NamedTuple

from rule import TITLE, SourceError

SVG = "{http://www.w3.org/2000/svg}"
SMALL = 50  # pictures up to this height or width have the thinner outline
COLOUR = re.compile(r"@([a-z]+(?:-[a-z]+)*)")
LITERAL = re.compile(
    r"""(?<!href=")(?<!url\()#(?:[0-9a-fA-F]{8}|[0-9a-fA-F]{6}|[0-9a-fA-F]{3,4})\b"""
    r"""|\b(?:rgba?|hsla?)\("""
    r"""|(?:fill|stroke|stop-color|flood-color|color)\s*[=:]\s*["']?(?!none|url|inherit|currentColor|@|\{)[a-zA-Z]+"""
)

xml.register_namespace("", SVG[1:-1])


def line_of(text: str, position: int) -> int:
    return text.count("\n", 0, position) + 1


class Palette:
    """The colours by name. `x-dark` and `x-light` follow from `x` where no line names them."""

    def __init__(self, path: Path = TITLE / "palette.txt"):
        self.colours: dict[str, str] = {}
        for number, line in enumerate(path.read_text().splitlines(), 1):
            if not line.strip() or line.startswith("#"):
                continue
            match = re.fullmatch(r"([a-z]+(?:-[a-z]+)*)\s+(#[0-9A-F]{6})", line.strip())
            if not match:
                raise SourceError(path, number, "a colour is a name and #RRGGBB")
            if match[1] in self.colours:
                raise SourceError(path, number, f"{match[1]} is named twice")
            self.colours[match[1]] = match[2]

    def __contains__(self, name: str) -> bool:
        return name in self.colours or name.rpartition("-")[0] in self.colours and self.tone(name) is not None

    def __getitem__(self, name: str) -> str:
        """`#RRGGBB` of a name; KeyError for one that the palette lacks."""
        return self.colours.get(name) or self.tone(name) or self.colours[name]

    def tone(self, name: str) -> str | None:
        base, _, tone = name.rpartition("-")
        if base not in self.colours or tone not in ("dark", "light"):
            return None
        # Shade leans to the umber of the outlines, light to the cream of the lamps.
        target, share = ("umber", 0.3) if tone == "dark" else ("cream", 0.38)
        return self.mix(self.colours[base], self.colours[target], share)

    @staticmethod
    def mix(colour: str, other: str, share: float) -> str:
        pairs = ((int(colour[i : i + 2], 16), int(other[i : i + 2], 16)) for i in (1, 3, 5))
        return "#" + "".join(f"{round(a + (b - a) * share):02X}" for a, b in pairs)

    def paint(self, text: str, source: Path | str) -> str:
        """`text` with `#RRGGBB` for every `@name`. Literal and unknown colours are mistakes of `source`."""
        if literal := LITERAL.search(text):
            value = re.split(r"""[=:"'\s]+""", literal[0])[-1]
            raise SourceError(source, line_of(text, literal.start()), f"{value} is no colour of the palette")
        for name in COLOUR.finditer(text):
            if name[1] not in self:
                raise SourceError(source, line_of(text, name.start()), f"unknown colour @{name[1]}")
        return COLOUR.sub(lambda name: self[name[1]], text)


class Sign(NamedTuple):
    path: str
    line: int
    text: str


class Drawings:
    """Turns the text of a drawing into plain SVG."""

    def __init__(self, palette: Palette | None = None, templates: Path = TITLE / "templates"):
        self.palette = palette or Palette()
        self.signs: dict[str, Sign] = {}
        for path in sorted(templates.glob("*.svg")):
            text = path.read_text()
            for match in re.finditer(r'<symbol id="([\w-]+)".*?</symbol>', text, re.S):
                line = line_of(text, match.start())
                if match[1] in self.signs:
                    raise SourceError(path, line, f"there are two signs {match[1]}")
                self.signs[match[1]] = Sign(os.path.relpath(path), line, match[0])

    def ingredients(self, text: str) -> str:
        """Colours and signs that the text uses. When this string changes, the picture is drawn again."""
        signs: dict[str, str] = {}
        waiting = [text]
        while waiting:
            for name in re.findall(r'href="#([\w-]+)"', waiting.pop()):
                if name in self.signs and name not in signs:
                    signs[name] = self.signs[name].text
                    waiting.append(signs[name])
        everything = "".join([text, *(signs[name] for name in sorted(signs))])
        names = set(COLOUR.findall(everything)) | ({"umber"} if 'class="' in everything else set())
        colours = " ".join(f"{name}={self.palette[name]}" for name in sorted(names) if name in self.palette)
        return colours + "".join(signs[name] for name in sorted(signs))

    def parse(self, text: str, source: Path | str) -> xml.Element:
        try:
            return xml.fromstring(self.palette.paint(text, source))
        except xml.ParseError as error:
            raise SourceError(source, error.position[0], str(error).partition(":")[0]) from None

    def resolve(self, text: str, source: Path | str, line: float = 0) -> xml.Element:
        """The drawing with colours, signs and outlines. `line` is the outlines' width, or 0 for the usual."""
        root = self.parse(text, source)
        size = min(float(root.get("width", 100)), float(root.get("height", 100)))
        own = {element.get("id") for element in root.iter()}
        self._finish(root, line or (2 if size <= SMALL else 3), own, text, source)
        return root

    def _finish(self, element: xml.Element, line: float, own: set, text: str, source: Path | str) -> None:
        """`line` is the outline's width in the units of the element's parent."""
        for scale in re.findall(r"scale\((-?[\d.]+)", element.get("transform", "")):
            line /= abs(float(scale)) or 1
        if element.get("class") == "line":
            del element.attrib["class"]
            for name, value in (("width", f"{line:.3g}"), ("linejoin", "round"), ("linecap", "round")):
                element.attrib.setdefault(f"stroke-{name}", value)
            element.attrib.setdefault("stroke", self.palette["umber"])
        if element.get("class") == "body":
            del element.attrib["class"]
            element.insert(0, self._silhouette(element, line))
        for index, child in enumerate(element):
            name = child.get("href", "")[1:]
            if child.tag == SVG + "use" and name not in own:
                if name not in self.signs:
                    position = max(text.find(f'"#{name}"'), 0)
                    raise SourceError(source, line_of(text, position), f"unknown sign #{name}")
                child = element[index] = self._sign(name, child)
            self._finish(child, line, own, text, source)

    def _silhouette(self, body: xml.Element, line: float) -> xml.Element:
        """A copy of the shapes in umber, larger all around by the width of the outline."""
        umber = self.palette["umber"]
        under = xml.Element(SVG + "g", {"fill": umber, "stroke": umber, "stroke-linejoin": "round"})
        under.extend(copy.deepcopy(list(body)))
        for shape in under.iter():
            stroked = shape.get("stroke", "none") != "none"
            width = float(shape.get("stroke-width", 1)) if stroked else 0
            for name in ("fill", "stroke", "opacity", "class"):
                if shape is not under and (name != "fill" or shape.get(name) != "none"):
                    shape.attrib.pop(name, None)
            shape.set("stroke-width", f"{width + 2 * line:.3g}")
        return under

    def _sign(self, name: str, use: xml.Element) -> xml.Element:
        """The sign as a group, fitted into the place that `use` gives it."""
        sign = self.signs[name]
        # With these line breaks in front, messages give the line in the sign's own file.
        lines = "\n" * (sign.line - 1)
        symbol = self.parse(f'<svg xmlns="{SVG[1:-1]}">{lines}{sign.text}</svg>', sign.path)[0]
        left, top, width, height = map(float, symbol.get("viewBox", "0 0 100 100").split())
        x, y = float(use.get("x", 0)), float(use.get("y", 0))
        w = float(use.get("width", width))
        h = float(use.get("height", w * height / width))
        scale = min(w / width, h / height)
        x += (w - width * scale) / 2 - left * scale
        y += (h - height * scale) / 2 - top * scale
        place = f"translate({x:.2f} {y:.2f}) scale({scale:.4f})"
        group = xml.Element(SVG + "g", {"transform": f"{use.get('transform', '')} {place}".strip()})
        for key in ("opacity", "clip-path"):
            if key in use.attrib:
                group.set(key, use.get(key))
        group.extend(symbol)
        return group


def to_png(drawing: bytes, zoom: float = 1) -> bytes:
    """Draws plain SVG."""
    command = ["rsvg-convert", "--format=png", f"--zoom={zoom}"]
    done = subprocess.run(command, input=drawing, capture_output=True)
    if done.returncode:
        raise ValueError(done.stderr.decode().strip())
    return done.stdout
