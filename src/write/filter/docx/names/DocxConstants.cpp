/*
 * Holds the raw name lists behind DocxConstants and hands them to its two tables on construction.
 * A name has no number written next to it: its place in the list is its number. The attribute list
 * therefore has to keep step with the ATTRIBUTE enum in the header, and neither list can be sorted
 * or compacted without changing what the numbers mean. The lists are local to this file, so other
 * code gets at the names through GetTag and GetAttr.
 */
#include "write/filter/docx/names/DocxConstants.h"

namespace qro_write_filter {

namespace {

// The header has no enum for elements, so this order is their only numbering here: p has place 0,
// pPr 1, r 2. Insert a name in the middle and the ones after it move up by one, which changes the
// result of GetTag for callers that hold a number; a name added at the end moves nothing. The
// names start and lineTo each occur twice, so two numbers lead to the same text and a number can't
// be told from the name alone. Dropping the second pair would shift the places from fonts onwards.
constexpr const char16_t* TAGS[] = {
    u"p", u"pPr", u"r", u"rPr", u"t", u"tblPr", u"tblPrEx", u"tbl", u"tblGrid", u"gridCol",
    u"tr", u"trPr", u"tc", u"tcPr", u"txbx", u"txbxContent", u"txbxFill", u"sym",
    u"noBreakHyphen", u"softHyphen", u"adjustRightInd", u"autoSpaceDE", u"autoSpaceDN",
    u"bidi", u"contextualSpacing", u"framePr", u"ind", u"jc", u"keepLines", u"keepNext",
    u"kinsoku", u"mirrorIndents", u"numPr", u"ilvl", u"numId", u"outlineLvl",
    u"overflowPunct", u"pageBreakBefore", u"pBdr", u"pStyle", u"shd", u"snapToGrid",
    u"spacing", u"suppressAutoHyphens", u"suppressLineNumbers", u"suppressOverlap", u"tab",
    u"tabs", u"textAlignment", u"textDirection", u"textOutline", u"textFill",
    u"topLinePunct", u"widowControl", u"wordWrap", u"b", u"br", u"bCs", u"bdr", u"caps",
    u"color", u"cs", u"cr", u"dstrike", u"effect", u"em", u"emboss", u"fitText",
    u"highlight", u"i", u"iCs", u"imprint", u"kern", u"lang", u"lastRenderedPageBreak",
    u"noProof", u"outline", u"position", u"rFonts", u"rStyle", u"rtl", u"shadow",
    u"smallCaps", u"strike", u"sz", u"szCs", u"u", u"vanish", u"vertAlign", u"w",
    u"webHidden", u"top", u"left", u"bottom", u"right", u"between", u"insideH", u"insideV",
    u"tl2br", u"tr2bl", u"bidiVisual", u"tblBorders", u"tblCellMar", u"tblCellSpacing",
    u"tblInd", u"tblLayout", u"tblLook", u"tblOverlap", u"tblpPr", u"tblStyle",
    u"tblStyleColBandSize", u"tblStyleRowBandSize", u"tblW", u"cnfStyle", u"gridSpan",
    u"noWrap", u"hMerge", u"vMerge", u"tcBorders", u"tcFitText", u"tcMar", u"tcW",
    u"vAlign", u"hideMark", u"cantSplit", u"gridAfter", u"gridBefore", u"hidden",
    u"hiddenFill", u"hiddenLine", u"tblHeader", u"trHeight", u"wAfter", u"wBefore", u"hdr",
    u"ftr", u"dir", u"bdo", u"rsid", u"name", u"numFmt", u"fldChar", u"fldSimple",
    u"instrText", u"drawing", u"align", u"anchor", u"cNvGraphicFramePr", u"docPr",
    u"effectExtent", u"extent", u"inline", u"lineTo", u"positionH", u"positionV",
    u"posOffset", u"pctPosHOffset", u"pctPosVOffset", u"simplePos", u"start", u"wrapNone",
    u"wrapPolygon", u"wrapSquare", u"wrapThrough", u"wrapTight", u"wrapTopAndBottom",
    u"start", u"lineTo", u"fonts", u"font", u"altName", u"charset", u"embedBold",
    u"embedBoldItalic", u"embedItalic", u"embedRegular", u"family", u"notTrueType",
    u"panose1", u"pitch", u"sig", u"sectPrChange", u"pPrChange", u"rPrChange",
    u"tblPrChange", u"tblPrExChange", u"tblGridChange", u"tcPrChange", u"trPrChange",
    u"numberingChange", u"Fallback", u"shapetype", u"cellDel", u"cellIns", u"cellMerge",
    u"del", u"ins", u"moveTo", u"moveFrom", u"ruby", u"rt", u"rubyBase", u"rubyAlign",
    u"hps", u"hpsRaise", u"hpsBaseText", u"lid", u"rect", u"pict", u"object", u"sdtPr",
    u"sdtEndPr", u"hyperlink", u"bookmarkStart", u"bookmarkEnd", u"hiddenEffects",
    u"OLEObject", u"FieldCodes", u"bordertop", u"borderleft", u"borderbottom",
    u"borderright", u"whole",
};

// Place n holds the name for the enumerator with value n: val stands at place 110 and ATTR_VAL is
// 110, and ObjectID closes the list at 171 like ATTR_OBJECT_ID. A nullptr keeps a place that has
// no enumerator, such as 42 between footer at 41 and gutter at 43. Take one out and the names
// behind it answer to the wrong constants, with no complaint from the compiler. A new attribute
// goes at the end or in a free place, with the same number in the enum.
constexpr const char16_t* ATTRIBUTES[] = {
    nullptr, nullptr, u"after", u"afterAutospacing", u"afterLines", u"anchorLock", u"ascii",
    u"asciiTheme", u"before", u"beforeAutospacing", u"beforeLines", u"bidi", u"bottom",
    u"bottomFromText", u"chapSep", u"charSpace", u"chapStyle", u"characterSet", u"clear",
    u"code", u"color", u"countBy", u"cs", u"cstheme", u"csb0", u"csb1", u"default",
    u"display", u"distance", u"dropCap", u"eastAsia", u"eastAsiaTheme", u"end",
    u"equalWidth", u"fill", u"fillcolor", u"first", u"firstLine", u"firstLineChars", u"fmt",
    u"fontKey", u"footer", nullptr, u"gutter", u"h", u"hAnchor", u"hRule", u"hSpace",
    u"hanging", u"hangingChars", u"hAnsi", u"hAnsiTheme", u"header", u"hint", u"horzAnchor",
    nullptr, u"id", u"Ignorable", u"leader", u"left", u"leftChars", u"startChars",
    u"leftFromText", nullptr, nullptr, nullptr, u"line", u"linePitch", u"lineRule",
    u"lines", u"name", u"num", u"offsetFrom", u"orient", u"other", u"pos", u"restart",
    u"right", u"rightChars", u"endChars", u"rightFromText", u"rsidR", u"rsidRDefault",
    u"shadow", u"space", u"start", nullptr, u"styleId", u"customStyle",
    u"customMarkFollows", u"subsetted", u"sz", u"tblpX", u"tblpXSpec", u"tblpY",
    u"tblpYSpec", nullptr, u"themeShade", u"themeColor", u"themeTint", u"top",
    u"topFromText", nullptr, u"type", u"usb0", u"usb1", u"usb2", u"usb3", u"vAnchor",
    u"vSpace", u"val", u"vertAnchor", u"w", u"wrap", u"x", u"xAlign", u"y", u"yAlign",
    u"zOrder", u"ffData", u"dirty", u"fldCharType", u"fldLock", u"instr", u"sep", u"char",
    u"font", nullptr, nullptr, u"noHBand", u"noVBand", u"evenHBand", u"evenVBand",
    u"firstColumn", u"firstRow", u"firstRowFirstColumn", u"firstRowLastColumn",
    u"lastColumn", u"lastRow", u"lastRowFirstColumn", u"lastRowLastColumn", u"oddHBand",
    u"oddVBand", u"allowOverlap", u"behindDoc", u"hidden", u"layoutInCell", u"locked",
    u"relativeFrom", u"wrapText", u"distB", u"distL", u"distR", u"distT", u"cx", u"cy",
    u"relativeHeight", u"seq", u"anchor", u"docLocation", u"history", u"tgtFrame",
    u"tooltip", nullptr, nullptr, nullptr, u"colFirst", u"colLast", u"ProgID", u"ShapeID",
    u"DrawAspect", u"ObjectID",
};

}  // namespace

// Both tables are filled here, so the getters can be used as soon as the object exists and need no
// separate setup call. The two numberings are independent: the same number means one thing to
// GetTag and another to GetAttr.
DocxConstants::DocxConstants() : tags_(TAGS), attributes_(ATTRIBUTES) {}

}  // namespace qro_write_filter
