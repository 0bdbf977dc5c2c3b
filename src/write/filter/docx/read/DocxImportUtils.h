#pragma once

#include <cstdint>
#include <string>

#include "base/NonCopyable.h"
#include "write/filter/docx/read/DocxAttributes.h"

namespace qro_text {
class ParagraphFormat;
}
namespace qro_write {
class Document;
}
namespace qro_xml {
class XMLHandler;
}

namespace qro_write_filter {

class DocxFilterContext;

// Decisions that several part readers share.
class DocxImportUtils : public qro_base::NonCopyable {
public:
    static constexpr const char16_t* AUTO_TEXT = u"auto";
    static constexpr const char16_t* CONTINUOUS_TEXT = u"continuous";
    static constexpr const char16_t* FIXED_TEXT = u"fixed";
    static constexpr const char16_t* OVERLAP_TEXT = u"overlap";
    static constexpr const char16_t* RESTART_TEXT = u"restart";
    static constexpr const char16_t* PERCENT_TEXT = u"pct";
    static constexpr const char16_t* LANDSCAPE = u"landscape";

    static bool IsAuto(const std::u16string& value) { return value == AUTO_TEXT; }
    static bool IsContinuous(const std::u16string& value) { return value == CONTINUOUS_TEXT; }
    static bool IsFixed(const std::u16string& value) { return value == FIXED_TEXT; }
    static bool IsOverlap(const std::u16string& value) { return value == OVERLAP_TEXT; }
    static bool IsPercent(const std::u16string& value) { return value == PERCENT_TEXT; }
    static bool IsPortrait(const std::u16string& value) { return value != LANDSCAPE; }
    // The code of a cell merge: 2 restarts, 1 continues.
    static int IsRestart(const std::u16string& value) { return value == RESTART_TEXT ? 2 : 1; }

    // Applies the attributes of an "ind" element that the handler knows.
    static void SetParagraphIndent(qro_text::ParagraphFormat& format,
                                   const qro_xml::XMLHandler& handler,
                                   const XMLAttributes& attributes);
    // Takes a theme font name apart: heading or body font, and a qro_text::RunFonts::THEME_FONT.
    static void HandleRunFontTheme(const std::u16string& name, bool& major, int& script);
    // Gives the numbered styles their lists, once the styles and the lists have been read.
    static void UpdateStyleNumberingFormat(qro_write::Document& document,
                                           DocxFilterContext& context);
};

// Some programs write 31680 for an indent that isn't set.
int16_t CorrectIndent(int16_t value, bool inCharacters);
int16_t CorrectFirstLineIndent(int16_t value);

}  // namespace qro_write_filter
