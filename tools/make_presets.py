#!/usr/bin/env python3
"""Writes the outlines of DrawingML's preset shapes as C++, in the words of PresetNotation.h.

    make_presets.py presetShapeDefinitions.xml src/drawing/presets

The definitions are those that ECMA-376 publishes. Where they are mistaken, or differ from what
shapes are drawn as, preset_corrections.tsv tells what holds; each row names what it replaces, and
a row that no longer fits stops the program.
"""
import csv
import re
import sys
import textwrap
import xml.etree.ElementTree as ElementTree
from pathlib import Path

# The first family that fits a preset's name takes it.
FAMILIES = {
    "BasicShapes": "^(rect|roundRect|ellipse|line)$",
    "Flowcharts": "^flowChart",
    "Connectors": "Connector|lineInv",
    "ArrowCallouts": "ArrowCallout",
    "CurvedArrows": "^curved|ircularArrow",
    "BlockArrows": "Arrow|homePlate|chevron",
    "Callouts": "[cC]allout",
    "ActionButtons": "^actionButton",
    "BracesAndBrackets": "Brace|brace|Bracket|bracket",
    "RibbonsAndScrolls": "Ribbon|ribbon|Scroll|wave|Wave",
    "MathSigns": "^math",
    "ChartMarks": "^chart",
    "Gears": "^gear",
    "Stars": "^star|Seal",
    "Polygons": "gon$|riangle|rapezoid|parallelogram|diamond|^plus$|lightningBolt",
    "Rectangles": "Rect|rame|Tabs|corner|Corner|bevel|plaque|cube|diagStripe",
    "RoundShapes": "",
}

# The word for each operator and command, with the number of its operands.
FORMULAS = {
    "val": ("VAL", 1), "+-": ("ADD_SUB", 3), "+/": ("ADD_DIV", 3), "*/": ("MUL_DIV", 3),
    "abs": ("ABS", 1), "min": ("MIN", 2), "max": ("MAX", 2), "?:": ("IF", 3), "sqrt": ("SQRT", 1),
    "mod": ("MOD", 3), "sin": ("SIN", 2), "cos": ("COS", 2), "tan": ("TAN", 2), "at2": ("ATAN2", 2),
    "sat2": ("SINATAN2", 3), "cat2": ("COSATAN2", 3), "pin": ("PIN", 3),
}
COMMANDS = {
    "moveTo": ("MOVE_TO", 2), "lnTo": ("LINE_TO", 2), "arcTo": ("ANGLE_ARC_TO", 4),
    "quadBezTo": ("QUADRATIC_BEZIER_TO", 4), "cubicBezTo": ("CUBIC_BEZIER_TO", 6),
    "close": ("CLOSE", 0), "noStroke": ("NO_STROKE", 0), "noFill": ("NO_FILL", 0),
    "end": ("END", 0),
}
MEASURES = set("""
    l t r b left top right bottom w h ss ls hc vc wd2 wd3 wd4 wd5 wd6 wd8 wd10 wd12 wd32
    hd2 hd3 hd4 hd5 hd6 hd8 hd10 ssd2 ssd4 ssd6 ssd8 ssd16 ssd32 cd2 cd4 cd8 3cd4 3cd8 5cd8 7cd8
    """.split())


def local_name(element):
    return element.tag.rpartition("}")[2]


def describe_command(command):
    points = [point.get(axis) for point in command for axis in "xy"]
    arc = [command.get(name) for name in ("wR", "hR", "stAng", "swAng") if name in command.attrib]
    return " ".join([local_name(command), *points, *arc])


def describe(preset):
    """What the definition holds as a line of words for each place in it."""
    parts = {local_name(part): part for part in preset}
    lines = {}
    for i, guide in enumerate(parts.get("gdLst", ())):
        lines[f"gdLst/{i}"] = " ".join([guide.get("name"), *guide.get("fmla").split()])
    if "rect" in parts:
        lines["rect"] = " ".join(parts["rect"].get(edge) for edge in "ltrb")

    # Paths without a size share one outline, unless others in the list have one.
    share = not any("w" in path.attrib for path in parts["pathLst"])
    for i, path in enumerate(parts["pathLst"]):
        place = f"pathLst/{i}"
        size = [path.get(name) for name in "wh" if name in path.attrib]
        lines[place] = "" if share and i > 0 else " ".join(["path", *size])
        for j, command in enumerate(path):
            lines[f"{place}/{j}"] = describe_command(command)
        no_stroke = ["noStroke"] * (path.get("stroke") == "false")
        no_fill = ["noFill"] * (path.get("fill") == "none")
        lines[f"{place}/end"] = " ".join([*no_stroke, *no_fill, "end"])
    return lines


def correct(lines, row):
    place, published, ours = row["place"], row["published"], row["ours"]
    if place == "edges":
        names = dict(zip(published.split(), ours.split()))
        for place, line in lines.items():
            lines[place] = " ".join(names.get(word, word) for word in line.split())
        return
    if lines[place] != published:
        sys.exit(f"{row['preset']} {place} is '{lines[place]}' instead of '{published}'")
    lines[place] = ours


class Names:
    """What the operands of a definition are called in C++."""

    def __init__(self, preset):
        adjust_values = [part for part in preset if local_name(part) == "avLst"]
        self.words = {name: "_" * name[0].isdigit() + name for name in MEASURES}
        for i, value in enumerate(adjust_values[0] if adjust_values else ()):
            self.words[value.get("name")] = f"adj{i + 1}"
        self.guides = []

    def add_guide(self, name):
        """From here on the name means this guide, though another may have had it before."""
        word = "_" * name[0].isdigit() + name
        if word in self.guides:
            word += "_2"
        assert name not in MEASURES and word not in self.guides
        self.guides.append(word)
        self.words[name] = word
        return word

    def get(self, operand):
        return operand if re.fullmatch(r"-?\d+", operand) else self.words[operand]


def write_words(keyword, count, operands, names):
    assert len(operands) == count, (keyword, operands)
    return "".join(f"{word}, " for word in [keyword, *map(names.get, operands)]).rstrip()


def write_commands(line, names):
    words = line.split()
    while words:
        keyword, count = COMMANDS[words[0]]
        yield write_words(keyword, count, words[1:count + 1], names)
        words = words[count + 1:]


def fill(groups, indent):
    """Lines of up to 100 columns that part no group."""
    wrapped = textwrap.wrap(" ".join(group.replace(" ", "~") for group in groups), 100 - indent,
                            break_long_words=False, break_on_hyphens=False)
    return [" " * indent + line.replace("~", " ") for line in wrapped]


def write_enum(guides):
    lines = fill([f"{guide}," for guide in guides], 8)
    if not lines:
        return []
    lines[-1] = lines[-1].rstrip(",")
    if len(lines) == 1 and len(lines[0]) < 90:
        return [f"    enum {{ {lines[0].strip()} }};"]
    return ["    enum {", *lines, "    };"]


def write_builder(preset, lines):
    names = Names(preset)
    body, groups = [], []
    for place, line in lines.items():
        if place.startswith("gdLst"):
            name, operator, *operands = line.split()
            words = write_words(*FORMULAS[operator], operands, names)
            body.append(f"        {names.add_guide(name)}, {words}")
        elif place == "rect":
            body.append("        " + write_words("TEXT", 4, line.split(), names))
        elif place.count("/") == 1:
            if line:
                body.append("        " + ", ".join(line.upper().split()) + ",")
        else:
            groups += write_commands(line, names)
            if place.endswith("end"):
                body += fill(groups, 8)
                groups = []

    name = local_name(preset)
    return [f"void GeometryFactory::Create{name[0].upper()}{name[1:]}"
            "(GeometryProperties* geometry) {",
            *write_enum(names.guides), "    BuildPreset(geometry, {", *body, "    });", "}", ""]


def write_family(path, builders):
    path.write_text("\n".join([
        '#include "drawing/model/geometry/GeometryFactory.h"', "",
        '#include "drawing/presets/PresetNotation.h"', "",
        "namespace qro_drawing {", "", "using namespace notation;", "", "// clang-format off", "",
        *builders, "// clang-format on", "", "}  // namespace qro_drawing", ""]))


def main(definitions, folder):
    table = Path(__file__).with_name("preset_corrections.tsv")
    with table.open(newline="") as file:
        corrections = list(csv.DictReader(file, delimiter="\t", restval=""))
    families = {family: [] for family in FAMILIES}
    for preset in ElementTree.parse(definitions).getroot():
        name = local_name(preset)
        lines = describe(preset)
        for row in corrections:
            if row["preset"] == name:
                correct(lines, row)
        family = next(family for family, pattern in FAMILIES.items() if re.search(pattern, name))
        families[family] += write_builder(preset, lines)
    for family, builders in families.items():
        write_family(Path(folder) / f"{family}.cpp", builders)


if __name__ == "__main__":
    main(*sys.argv[1:]) if len(sys.argv) == 3 else print(__doc__)
