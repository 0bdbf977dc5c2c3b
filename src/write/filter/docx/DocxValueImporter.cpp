/*
 * Turns the words that attributes have for values into the numeric codes of the document model.
 * The getters come from one macro that ties a method to its table, and they share a linear search;
 * the getter for borders is written out because it goes through two tables. A word that isn't
 * found gives 0, which in many tables is also the code of a real word. The methods change nothing,
 * so they can be called in any order.
 */
#include "write/filter/docx/DocxValueImporter.h"

#include <algorithm>
#include <iterator>
#include <span>

#include "write/filter/docx/DocxValueNames.h"

namespace qro_write_filter {

using namespace value_names;

namespace {

// Compares whole names with case, so "Center" doesn't match "center". The code is a byte in the
// table and is widened to int here.
int Find(std::span<const ValueName> names, std::u16string_view name) {
    const auto found = std::find_if(names.begin(), names.end(),
                                    [&](const ValueName& entry) { return entry.name == name; });
    // For JC, 0 also means left, so an unknown word aligns left and the caller can't tell. In
    // HEADER_TYPE no word has 0, so there it does mean unknown.
    return found != names.end() ? found->value : 0;
}

}  // namespace

// The array turns into a span that knows its length, so rows can be added to a table without a
// change here.
#define QRO_VALUE_GETTER(Name, NAMES)                                \
    int DocxValueImporter::Name(const std::u16string& value) const { \
        return Find(NAMES, value);                                   \
    }

// The tables share one type, so the compiler doesn't notice a getter with the wrong one: "center"
// is 1 in JC but 2 in Y_ALIGN.
QRO_VALUE_GETTER(GetJc, JC)
QRO_VALUE_GETTER(GetVerticalJc, VERTICAL_JC)
QRO_VALUE_GETTER(GetLineSpacingRule, LINE_SPACING_RULE)
QRO_VALUE_GETTER(GetTextAlignment, TEXT_ALIGNMENT)
QRO_VALUE_GETTER(GetTextFlow, TEXT_FLOW)
QRO_VALUE_GETTER(GetDocGridType, DOC_GRID_TYPE)
QRO_VALUE_GETTER(GetDropCap, DROP_CAP)
QRO_VALUE_GETTER(GetHAnchor, H_ANCHOR)
QRO_VALUE_GETTER(GetVAnchor, V_ANCHOR)
QRO_VALUE_GETTER(GetWrap, WRAP)
QRO_VALUE_GETTER(GetXAlign, X_ALIGN)
QRO_VALUE_GETTER(GetYAlign, Y_ALIGN)
QRO_VALUE_GETTER(GetTabAlign, TAB_ALIGN)
QRO_VALUE_GETTER(GetTabLeader, TAB_LEADER)
QRO_VALUE_GETTER(GetHdrFtrType, HEADER_TYPE)
QRO_VALUE_GETTER(GetChapterSep, CHAPTER_SEP)
QRO_VALUE_GETTER(GetNotePos, NOTE_POS)
QRO_VALUE_GETTER(GetNoteNumRestart, NOTE_RESTART)
QRO_VALUE_GETTER(GetFtnEdnType, NOTE_TYPE)
QRO_VALUE_GETTER(GetTextEffect, TEXT_EFFECT)
QRO_VALUE_GETTER(GetEmphasisVal, EMPHASIS)
QRO_VALUE_GETTER(GetHighlightColorValue, HIGHLIGHT_COLOR)
QRO_VALUE_GETTER(GetUnderlineValue, UNDERLINE)
QRO_VALUE_GETTER(GetVerticalAlignRun, VERTICAL_ALIGN_RUN)
QRO_VALUE_GETTER(GetRunFontsHint, RUN_FONTS_HINT)
QRO_VALUE_GETTER(GetBrType, BR_TYPE)
QRO_VALUE_GETTER(GetBrClear, BR_CLEAR)
QRO_VALUE_GETTER(GetFieldType, FIELD_TYPE)
QRO_VALUE_GETTER(GetRubyAlign, RUBY_ALIGN)
QRO_VALUE_GETTER(GetStyleType, STYLE_TYPE)
QRO_VALUE_GETTER(GetShd, SHADING)
QRO_VALUE_GETTER(GetTblWidthType, TABLE_WIDTH_TYPE)
QRO_VALUE_GETTER(GetTrHeightRule, ROW_HEIGHT_RULE)
QRO_VALUE_GETTER(GetTableStyleOverrideType, TABLE_STYLE_OVERRIDE_TYPE)
QRO_VALUE_GETTER(GetNumFormat, NUM_FORMAT)
QRO_VALUE_GETTER(GetMultiLevelType, MULTI_LEVEL_TYPE)
QRO_VALUE_GETTER(GetLevelSuffix, LEVEL_SUFFIX)
QRO_VALUE_GETTER(GetRelFrom, REL_FROM)
QRO_VALUE_GETTER(GetWrapText, WRAP_TEXT)
QRO_VALUE_GETTER(GetDrawingMLUnderlineMap, DRAWINGML_UNDERLINE)
QRO_VALUE_GETTER(GetDrawingMLTextAlignMap, DRAWINGML_TEXT_ALIGN)
QRO_VALUE_GETTER(GetDrawingMLTextFontAlignMap, DRAWINGML_FONT_ALIGN)

#undef QRO_VALUE_GETTER

int DocxValueImporter::GetBorderValue(const std::u16string& value) const {
    // 0 stands for "none" as well as for a word that isn't in the table. Both go on to the
    // pictures, where "none" doesn't occur, so it still ends as 0.
    if (const int border = Find(BORDERS, value))
        return border;
    // The place in the list makes the code: "inset" has index 3 and gives 22 + 3 = 25.
    const auto art = std::find(std::begin(ART_BORDERS), std::end(ART_BORDERS), value);
    return art != std::end(ART_BORDERS)
               ? FIRST_ART_BORDER + static_cast<int>(art - std::begin(ART_BORDERS))
               : 0;
}

}  // namespace qro_write_filter
