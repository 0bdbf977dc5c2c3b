/*
 * Looks attribute words up in the tables of value_names and gives the code found there. The plain
 * getters come from one macro that pairs a method with its table, while borders and number formats
 * are written out because they need more than a plain lookup. Nothing is stored between calls, so
 * their order doesn't matter.
 */
#include "write/filter/docx/read/DocxValueImporter.h"

#include "write/filter/docx/names/DocxValueNames.h"

namespace qro_write_filter {

using namespace value_names;

// A use defines a whole const method, so the class must declare a method of the same name; the
// body closes itself, and no semicolon follows.
#define QRO_VALUE_GETTER(Name, NAMES)                                \
    int DocxValueImporter::Name(const std::u16string& value) const { \
        return GetCode(NAMES, value);                                \
    }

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
QRO_VALUE_GETTER(GetMultiLevelType, MULTI_LEVEL_TYPE)
QRO_VALUE_GETTER(GetLevelSuffix, LEVEL_SUFFIX)
QRO_VALUE_GETTER(GetRelFrom, REL_FROM)
QRO_VALUE_GETTER(GetWrapText, WRAP_TEXT)
QRO_VALUE_GETTER(GetDrawingMLUnderlineMap, DRAWINGML_UNDERLINE)
QRO_VALUE_GETTER(GetDrawingMLTextAlignMap, DRAWINGML_TEXT_ALIGN)
QRO_VALUE_GETTER(GetDrawingMLTextFontAlignMap, DRAWINGML_FONT_ALIGN)

#undef QRO_VALUE_GETTER

int DocxValueImporter::GetBorderValue(const std::u16string& value) const {
    // A code other than 0 is final. A 0 may just mean that the word isn't a line style, so the art
    // borders are tried next.
    if (const int border = GetCode(BORDERS, value))
        return border;
    // Here 0 stands for the first art border as well as for an unknown word, and the comparison
    // with the first name tells them apart. That name gives FIRST_ART_BORDER + 0, a word with code
    // 5 gives FIRST_ART_BORDER + 5, and a word of neither table gives NONE.
    const int art = GetCode(ART_BORDERS, value);
    return art > 0 || value == ART_BORDERS[0] ? FIRST_ART_BORDER + art : BORDER_STYLE::NONE;
}

// One format has two spellings in files.
int DocxValueImporter::GetNumFormat(const std::u16string& value) const {
    // The explicit view keeps the conditional from building a temporary string out of the literal
    // and the value.
    return GetCode(NUM_FORMAT, value == u"iraoha" ? u"iroha" : std::u16string_view(value));
}

}  // namespace qro_write_filter
