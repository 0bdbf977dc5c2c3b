/*
 * Declares one lookup for each kind of attribute value, so that the reader of a part can turn a
 * word into the number that the model stores. The class has no fields and its getters are const,
 * so one object can serve several handlers; the settings handler takes it from its context. The
 * caller passes the word as the file spells it and decides itself what a missing attribute means,
 * since a getter needs a string.
 */
#pragma once

#include <string>

#include "base/NonCopyable.h"

namespace qro_write_filter {

// Turns the words of attribute values into the codes of the document model. Words compare exactly;
// an unknown word gives 0.
class DocxValueImporter : public qro_base::NonCopyable {
public:
    DocxValueImporter() = default;

    // Paragraphs, sections and frames.
    int GetJc(const std::u16string& value) const;
    int GetVerticalJc(const std::u16string& value) const;
    int GetLineSpacingRule(const std::u16string& value) const;
    int GetTextAlignment(const std::u16string& value) const;
    int GetTextFlow(const std::u16string& value) const;
    int GetDocGridType(const std::u16string& value) const;
    int GetDropCap(const std::u16string& value) const;
    int GetHAnchor(const std::u16string& value) const;
    int GetVAnchor(const std::u16string& value) const;
    int GetWrap(const std::u16string& value) const;
    int GetXAlign(const std::u16string& value) const;
    int GetYAlign(const std::u16string& value) const;
    int GetTabAlign(const std::u16string& value) const;
    int GetTabLeader(const std::u16string& value) const;
    int GetHdrFtrType(const std::u16string& value) const;
    int GetChapterSep(const std::u16string& value) const;
    // SettingsFileHandler narrows this code to uint8_t for the note format, as it does with the
    // codes of GetNoteNumRestart and GetNumFormat.
    int GetNotePos(const std::u16string& value) const;
    int GetNoteNumRestart(const std::u16string& value) const;
    int GetFtnEdnType(const std::u16string& value) const;

    // Runs, breaks, fields and styles.
    int GetTextEffect(const std::u16string& value) const;
    int GetEmphasisVal(const std::u16string& value) const;
    int GetHighlightColorValue(const std::u16string& value) const;
    // Underlines of runs and of DrawingML text have separate tables, so this getter and
    // GetDrawingMLUnderlineMap can't replace each other.
    int GetUnderlineValue(const std::u16string& value) const;
    int GetVerticalAlignRun(const std::u16string& value) const;
    int GetRunFontsHint(const std::u16string& value) const;
    int GetBrType(const std::u16string& value) const;
    int GetBrClear(const std::u16string& value) const;
    int GetFieldType(const std::u16string& value) const;
    int GetRubyAlign(const std::u16string& value) const;
    int GetStyleType(const std::u16string& value) const;

    // Borders and shading.
    int GetBorderValue(const std::u16string& value) const;
    // Shading needs a single table, unlike borders, where line styles and art borders share one
    // range of codes.
    int GetShd(const std::u16string& value) const;

    // Tables, lists and drawings.
    int GetTblWidthType(const std::u16string& value) const;
    int GetTrHeightRule(const std::u16string& value) const;
    int GetTableStyleOverrideType(const std::u16string& value) const;
    // Accepts both "iraoha" and "iroha" and gives one code for them, so the spelling in the file
    // can't be told from the result.
    int GetNumFormat(const std::u16string& value) const;
    int GetMultiLevelType(const std::u16string& value) const;
    int GetLevelSuffix(const std::u16string& value) const;
    int GetRelFrom(const std::u16string& value) const;
    int GetWrapText(const std::u16string& value) const;

    // The text of DrawingML shapes.
    int GetDrawingMLUnderlineMap(const std::u16string& value) const;
    int GetDrawingMLTextAlignMap(const std::u16string& value) const;
    int GetDrawingMLTextFontAlignMap(const std::u16string& value) const;
};

}  // namespace qro_write_filter
