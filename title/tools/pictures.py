"""The pictures of the title: one for each drawing in `svg/` and for each row of `pictures.csv`.

    pictures.py drawing SOURCE OUT                       draws an SVG
    pictures.py row TEMPLATE SIZE COLOURS SIGN OUT       fills in a template and draws it
    pictures.py sheet FOLDER OUT                         puts all pictures of a folder on one sheet

A template is an SVG in which `{...}` is worked out from `w` and `h` (size), `a`, `b`, `c` (the row's colours
in order) and `sign`, `more` (the signs). A drawing that is a sheet of frames holds an inner
`<svg id="frame.png" x= y= width= height=>` for each frame; a plist is written beside the picture.

A picture is a .png; the drawing `name.jpg.svg` and the row `name.jpg` give a .jpg.

A drawing may show one creature of `creatures.csv`: `<creature id="2808" x= y= height= pose="arm turn 90"/>`.
"""

import base64
import io
import re
import sys
import xml.etree.ElementTree as xml
from itertools import zip_longest
from pathlib import Path

from PIL import Image

import creatures
import svg
from frames import write_frames
from rule import TITLE, Rule, SourceError, call, run, write_file
from table import read

TEMPLATES = TITLE / "templates"
FRAME = re.compile(r'<svg id="([^"]+\.png)"')
CREATURE = re.compile(r'<creature id="(\d+)"')


def rules(title: Path, out: Path, work: Path) -> list[Rule]:
    drawings = svg.Drawings()
    made = []

    def add(target: str, source: Path, command: list, text: str) -> None:
        outputs = [out / (target if target.endswith(".jpg") else f"{target}.png")]
        if FRAME.search(text):
            outputs.append(out / f"{target}.plist")
        inputs, key = [source], drawings.ingredients(text)
        if creature := creature_in(text, source):
            inputs += creatures.plan_files(title, creature)
            key += str(creature) + creatures.ingredients(title, creature, drawings.palette)
        made.append(Rule(outputs, inputs, [*command, outputs[0]], f"picture {target}", key))

    for source in sorted((title / "svg").rglob("*.svg")):
        target = source.relative_to(title / "svg").with_suffix("").as_posix()
        add(target, source, call(__file__, "drawing", source), source.read_text())
    for row in read_rows(title / "pictures.csv", drawings):
        if row["template"] == "copy":
            source = title / "svg" / f"{row['sign']}.svg"
            add(row["path"], source, call(__file__, "drawing", source), source.read_text())
            continue
        source = title / "templates" / f"{row['template']}.svg"
        arguments = [row[name] for name in ("template", "size", "colours", "sign")]
        text = fill_in(source, *arguments[1:])
        add(row["path"], source, call(__file__, "row", *arguments), text)
    return made


def read_rows(path: Path, drawings: svg.Drawings) -> list[dict[str, str]]:
    """The rows of pictures.csv; a mistake is told with its line."""
    rows = {}
    for line, row in read(path, "path template size colours sign", rest=""):
        if fault := f"{row['path']} is there twice" if row["path"] in rows else row_fault(row, drawings):
            raise SourceError(path, line, fault)
        rows[row["path"]] = row
    return list(rows.values())


def row_fault(row: dict[str, str], drawings: svg.Drawings) -> str | None:
    if row["template"] == "copy":
        return None if (TITLE / "svg" / f"{row['sign']}.svg").is_file() else f"unknown drawing {row['sign']}"
    if not (TEMPLATES / f"{row['template']}.svg").is_file():
        return f"unknown template {row['template']}"
    if not re.fullmatch(r"\d+x\d+", row["size"]):
        return "a size is WIDTHxHEIGHT"
    for colour in row["colours"].split()[:1]:  # the further ones may be numbers or words for the template
        if colour not in drawings.palette:
            return f"unknown colour {colour}"
    return next((f"unknown sign {sign}" for sign in row["sign"].split() if sign not in drawings.signs), None)


def fill_in(template: Path, size: str, colours: str, sign: str) -> str:
    """The text of a template with its size, colours and sign."""
    text = template.read_text()
    w, h = map(int, size.split("x"))
    first, _, second = sign.partition(" ")
    values = {"w": w, "h": h, "sign": first, "more": second, "int": int, "min": min, "max": max}
    values |= dict(zip_longest("abc", colours.split(), fillvalue=""))

    def value(match: re.Match) -> str:
        try:
            result = eval(match[1], {"__builtins__": {}}, values)
        except (NameError, SyntaxError, TypeError) as error:
            raise SourceError(template, svg.line_of(text, match.start()), f"{{{match[1]}}}: {error}") from None
        return f"{result:.2f}".rstrip("0").rstrip(".") if isinstance(result, float) else str(result)

    filled = re.sub(r"\{([^{}]+)\}", value, text)
    return re.sub(r'<use href="#"[^>]*/>', "", filled)  # a row without a sign


def creature_in(text: str, source: Path) -> dict[str, str] | None:
    if not (shown := CREATURE.search(text)):
        return None
    for row in creatures.read_creatures(TITLE):
        if row["id"] == shown[1]:
            return row
    raise SourceError(source, svg.line_of(text, shown.start()), f"unknown creature {shown[1]}")


def draw(text: str, source: Path, target: Path) -> None:
    root = svg.Drawings().resolve(text, source)
    if creature := creature_in(text, source):
        at = root.find(f".//{svg.SVG}creature")
        shapes = creatures.portrait(creature, float(at.get("height")), at.get("pose", ""))
        at.tag, at.attrib = f"{svg.SVG}g", {"transform": f"translate({at.get('x')} {at.get('y')})"}
        at.extend(xml.fromstring(f'<g xmlns="{svg.SVG[1:-1]}">{shapes}</g>'))
    try:
        picture = svg.to_png(xml.tostring(root))
    except ValueError as error:
        raise SourceError(source, 1, str(error)) from None
    write_file(target, to_jpg(picture) if target.suffix == ".jpg" else picture)
    frames = {
        frame.get("id"): tuple(int(frame.get(name)) for name in ("x", "y", "width", "height"))
        for frame in root.findall(svg.SVG + "svg")
        if frame.get("id")
    }
    if frames:
        write_frames(target.with_suffix(".plist"), frames)


def to_jpg(png: bytes) -> bytes:
    jpg = io.BytesIO()
    Image.open(io.BytesIO(png)).convert("RGB").save(jpg, "JPEG", quality=92, subsampling=0)
    return jpg.getvalue()


def draw_sheet(folder: Path, target: Path, width: int = 1600, tallest: int = 160) -> None:
    """All pictures below a folder, each with its name. The first one of each folder also has the folder's name."""
    cells = []
    x, y, row = 8, 8, 0
    here = None
    for picture in sorted(folder.rglob("*.[pj][np]g")):
        data = picture.read_bytes()
        with Image.open(picture) as opened:
            (w, h), kind = opened.size, opened.get_format_mimetype()
        scale = min(1, tallest / h, 320 / w)
        w, h = round(w * scale), round(h * scale)
        name = picture.parent.relative_to(folder).as_posix() if picture.parent != here else ""
        here = picture.parent
        room = max(w, 80, len(name) * 8)
        if x + room > width:
            x, y, row = 8, y + row + 10, 0
        image = base64.b64encode(data).decode()
        cells.append(
            f'<text x="{x}" y="{y + 10}" font-size="12" font-weight="bold">{name}</text>'
            f'<image x="{x}" y="{y + 16}" width="{w}" height="{h}" href="data:{kind};base64,{image}"/>'
            f'<text x="{x}" y="{y + h + 26}" font-size="9">{picture.stem}</text>'
        )
        x, row = x + room + 12, max(row, h + 28)
    drawing = (
        f'<svg xmlns="{svg.SVG[1:-1]}" width="{width}" height="{y + row + 8}" font-family="sans-serif">'
        f'<rect width="100%" height="100%" fill="{svg.Palette()["stone"]}"/>{"".join(cells)}</svg>'
    )
    write_file(target, svg.to_png(drawing.encode()))


def main(arguments: list[str]) -> None:
    match arguments:
        case ["drawing", source, target]:
            draw(Path(source).read_text(), Path(source), Path(target))
        case ["row", template, size, colours, sign, target]:
            path = TEMPLATES / f"{template}.svg"
            draw(fill_in(path, size, colours, sign), path, Path(target))
        case ["sheet", folder, target]:
            draw_sheet(Path(folder), Path(target))
        case _:
            sys.exit(__doc__)


if __name__ == "__main__":
    run(main)
