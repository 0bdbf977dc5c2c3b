#pragma once

#include <string>

#include "write/filter/docx/read/DocxElementTable.h"

namespace qro_write {
class Document;
}

namespace qro_write_filter {

class DocxFilterContext;
class FieldReader;
class StoryText;

// Reads ruby: small text above other text becomes a field that draws it there.
class RubyReader {
public:
    RubyReader(StoryText& text, FieldReader& fields, const qro_write::Document& document,
               const DocxFilterContext& context)
        : text_(text), fields_(fields), document_(document), context_(context) {}

    QRO_DOCX_START(Ruby);
    QRO_DOCX_END(Ruby);
    QRO_DOCX_START(Rt);
    QRO_DOCX_END(Rt);
    QRO_DOCX_START(RubyBase);
    QRO_DOCX_END(RubyBase);
    QRO_DOCX_START(RubyAlign);
    QRO_DOCX_START(Hps);
    QRO_DOCX_START(HpsRaise);

private:
    // A text and the format of its runs.
    struct Text {
        std::u16string text;
        int formatIndex = -1;
    };
    struct Ruby {
        int align = 0;
        // Half-points.
        int textSize = 0;
        int raise = 0;
        Text above;
        Text base;
        // Of the run around it.
        int runFormatIndex = -1;
    };

    std::u16string MakeInstruction() const;
    void EndText(Text& text);

    StoryText& text_;
    FieldReader& fields_;
    const qro_write::Document& document_;
    const DocxFilterContext& context_;
    Ruby ruby_;
};

}  // namespace qro_write_filter
