#pragma once

#include "write/filter/docx/read/formats/DocxFormatReader.h"

namespace qro_write {
class FormatManager;
}

namespace qro_write_filter {

class DocxFilterContext;
class StoryText;

// Hands the equations of stories over to OMathHandler, which gets StartTag and EndTag for each of
// their elements, in document order and in pairs; a damaged part may end in the middle. Runs, their
// properties and their text are read here and by the story's reader. Without the handler the text
// of equations is ordinary text.
class EquationReader {
public:
    EquationReader(StoryText& text, DocxFormatReader& properties,
                   const qro_write::FormatManager& formatManager, const DocxFilterContext& context)
        : text_(text),
          format_(properties.GetOpenFormats().mathRun),
          formatManager_(formatManager),
          context_(context) {}

    // All elements but those below, and runs and their text, which are those of the story.
    QRO_DOCX_START(Math);
    QRO_DOCX_END(Math);
    // The properties of the run, beside those that every run has.
    QRO_DOCX_START(RPr);
    QRO_DOCX_END(RPr);
    // Those of the signs that a structure of the equation draws.
    QRO_DOCX_END(CtrlPr);

    // Called before a paragraph gets its mark, which ends the equations in it.
    void CloseParagraph() { inRunProperties_ = false; }

private:
    void ReadRunProperty(std::u16string_view name, const XMLAttributes& attributes);

    StoryText& text_;
    qro_math::MathRunFormat& format_;
    const qro_write::FormatManager& formatManager_;
    const DocxFilterContext& context_;
    bool inRunProperties_ = false;
};

}  // namespace qro_write_filter
