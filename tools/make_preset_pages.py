#!/usr/bin/env python3
"""Writes a document that shows every preset shape: a page in DrawingML, then a page in VML.

    make_preset_pages.py presets.docx

Each shape stands above its name or number. Draw the document with the host program and look at it.
"""
import re
import sys
import zipfile
from pathlib import Path

MODEL = Path(__file__).resolve().parent.parent / "src/drawing"
COLUMNS = 14
CELL = 1100  # twips
PAGE_WIDTH = COLUMNS * CELL + 2 * 360
PAGE_HEIGHT = 20000
WIDTH, HEIGHT = 40, 30  # of a shape, in points
EMU_PER_POINT = 12700

TYPES = """<?xml version="1.0" encoding="UTF-8" standalone="yes"?>
<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types">
<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>
<Override PartName="/word/document.xml"
 ContentType="application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml"/>
</Types>"""
RELATIONSHIPS = """<?xml version="1.0" encoding="UTF-8" standalone="yes"?>
<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">
<Relationship Id="rId1" Target="word/document.xml"
 Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/officeDocument"/>
</Relationships>"""
DOCUMENT = """<?xml version="1.0" encoding="UTF-8" standalone="yes"?>
<w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"
 xmlns:wp="http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing"
 xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main"
 xmlns:wps="http://schemas.microsoft.com/office/word/2010/wordprocessingShape"
 xmlns:v="urn:schemas-microsoft-com:vml" xmlns:o="urn:schemas-microsoft-com:office:office">
<w:body>{tables}<w:sectPr><w:pgSz w:w="{width}" w:h="{height}"/><w:pgMar w:top="360" w:right="360"
 w:bottom="360" w:left="360" w:header="0" w:footer="0" w:gutter="0"/></w:sectPr></w:body>
</w:document>"""
TABLE = """<w:tbl><w:tblPr><w:tblW w:w="{width}" w:type="dxa"/>
<w:tblLayout w:type="fixed"/></w:tblPr>
<w:tblGrid>{grid}</w:tblGrid>{rows}</w:tbl>"""
ROW = '<w:tr><w:trPr><w:cantSplit/></w:trPr>{cells}</w:tr>'
CELL_WITH_SHAPE = """<w:tc><w:tcPr><w:tcW w:w="{width}" w:type="dxa"/></w:tcPr>
<w:p><w:r>{shape}</w:r></w:p>
<w:p><w:r><w:rPr><w:sz w:val="10"/></w:rPr><w:t>{name}</w:t></w:r></w:p></w:tc>"""
DRAWINGML_SHAPE = """<w:drawing><wp:inline><wp:extent cx="{cx}" cy="{cy}"/>
<wp:docPr id="{id}" name="{name}"/>
<a:graphic><a:graphicData
 uri="http://schemas.microsoft.com/office/word/2010/wordprocessingShape"><wps:wsp>
<wps:cNvSpPr/><wps:spPr><a:xfrm><a:off x="0" y="0"/><a:ext cx="{cx}" cy="{cy}"/></a:xfrm>
<a:prstGeom prst="{name}"><a:avLst/></a:prstGeom>
<a:solidFill><a:srgbClr val="CFE2FF"/></a:solidFill>
<a:ln w="9525"><a:solidFill><a:srgbClr val="203050"/></a:solidFill></a:ln></wps:spPr><wps:bodyPr/>
</wps:wsp></a:graphicData></a:graphic></wp:inline></w:drawing>"""
VML_SHAPE = """<w:pict><v:shapetype id="_x0000_t{name}" coordsize="21600,21600" o:spt="{name}"/>
<v:shape id="shape{name}" type="#_x0000_t{name}" style="width:{width}pt;height:{height}pt"
 fillcolor="#CFE2FF" strokecolor="#203050">{text}</v:shape></w:pict>"""
# Outlines of text show nothing else.
VML_TEXT = '<v:textpath on="t" style="font-family:Carlito" string="Text"/>'
VML_TEXT_TYPES = range(136, 176)


def find_drawingml_names():
    """The presets are named after the functions that build them."""
    source = "".join(path.read_text() for path in sorted(MODEL.glob("presets/*.cpp")))
    names = re.findall(r"void GeometryFactory::Create(\w+)\(", source)
    return [name[0].lower() + name[1:] for name in names if not name.endswith("Vml")]


def find_vml_types():
    numbers = dict(re.findall(r"(\w+) = (\d+),", (MODEL / "model/ShapeValue.h").read_text()))
    table = (MODEL / "presets/VmlPresets.cpp").read_text()
    return [numbers[name] for name in re.findall(r"\{([A-Z]\w+), Create", table)]


def make_table(shapes):
    cells = [CELL_WITH_SHAPE.format(width=CELL, shape=shape, name=name) for name, shape in shapes]
    empty = f'<w:tc><w:tcPr><w:tcW w:w="{CELL}" w:type="dxa"/></w:tcPr><w:p/></w:tc>'
    cells += [empty] * (-len(cells) % COLUMNS)
    rows = "".join(ROW.format(cells="".join(cells[i:i + COLUMNS]))
                   for i in range(0, len(cells), COLUMNS))
    grid = f'<w:gridCol w:w="{CELL}"/>' * COLUMNS
    return TABLE.format(width=COLUMNS * CELL, grid=grid, rows=rows)


def main(output):
    drawingml = [(name, DRAWINGML_SHAPE.format(name=name, id=i + 1, cx=WIDTH * EMU_PER_POINT,
                                               cy=HEIGHT * EMU_PER_POINT))
                 for i, name in enumerate(find_drawingml_names())]
    vml = [(name, VML_SHAPE.format(name=name, width=WIDTH, height=HEIGHT,
                                   text=VML_TEXT if int(name) in VML_TEXT_TYPES else ""))
           for name in find_vml_types()]
    new_page = "<w:p><w:pPr><w:pageBreakBefore/></w:pPr></w:p>"
    tables = make_table(drawingml) + new_page + make_table(vml) + "<w:p/>"
    with zipfile.ZipFile(output, "w", zipfile.ZIP_DEFLATED) as package:
        package.writestr("[Content_Types].xml", TYPES)
        package.writestr("_rels/.rels", RELATIONSHIPS)
        package.writestr("word/document.xml", DOCUMENT.format(
            tables=tables, width=PAGE_WIDTH, height=PAGE_HEIGHT))
    print(len(drawingml), "shapes in DrawingML,", len(vml), "in VML")


if __name__ == "__main__":
    main(sys.argv[1]) if len(sys.argv) == 2 else print(__doc__)
