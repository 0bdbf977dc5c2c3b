#pragma once

#include "math/filter/OMathHandler.h"
#include "write/filter/docx/read/formats/DocxFormatReader.h"

namespace qro_write {
class FormatManager;
}

namespace qro_write_filter {

class StoryText;

// Reads the equations of stories: their structures, and the properties that only their runs have.
class EquationReader {
public:
    EquationReader(StoryText& text, DocxFormatReader& properties, qro_write::Document& document);

    // All elements but those below, and runs and their text, which are those of the story.
    QRO_DOCX_START(Math);
    QRO_DOCX_END(Math);
    // The properties of the run, beside those that every run has.
    QRO_DOCX_START(RPr);
    QRO_DOCX_END(RPr);
    // Those of the signs that a structure of the equation draws.
    QRO_DOCX_START(CtrlPr);
    QRO_DOCX_END(CtrlPr);

    // Called before a paragraph gets its mark, which ends the equations in it.
    void CloseParagraph();
    // Called before text is taken out of a paragraph, from the position on.
    void CloseStructures(int start);

private:
    StoryText& text_;
    qro_math::MathRunFormat& format_;
    const qro_write::FormatManager& formatManager_;
    qro_math_filter::OMathHandler structures_;
    bool inRunProperties_ = false;
};

}  // namespace qro_write_filter
