/*
 * Sends the elements of an equation to one handler of structures, except between the start and end
 * of run properties, when they fill in a math run format instead. After each structural start or
 * end the frames learn whether the paragraph is still in an equation. The finished run format is
 * registered, and its index is left in the state of the story's text.
 */
#include "write/filter/docx/read/story/EquationReader.h"

#include <utility>

#include "math/filter/OMathRunProperties.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

EquationReader::EquationReader(StoryText& text, DocxFormatReader& properties,
                               qro_write::Document& document)
    : text_(text),
      format_(properties.GetOpenFormats().mathRun),
      formatManager_(document.GetFormatManager()),
      structures_(document.GetMathProperties()) {}

void EquationReader::StartMath(std::u16string&, std::u16string& localName,
                               XMLAttributes& attributes) {
    if (inRunProperties_) {
        qro_math_filter::ReadRunProperty(localName, attributes, format_);
        return;
    }
    structures_.StartElement(localName, attributes, text_.GetParagraph());
    text_.frames.SetMathMode(structures_.IsInEquation(text_.GetParagraph()));
}

void EquationReader::EndMath(std::u16string&, std::u16string& localName) {
    // The starts of these elements never reached the handler, so their ends must not reach it
    // either, or its nesting would no longer match.
    if (inRunProperties_)
        return;
    structures_.EndElement(localName);
    text_.frames.SetMathMode(structures_.IsInEquation(text_.GetParagraph()));
}

void EquationReader::StartRPr(std::u16string&, std::u16string&, XMLAttributes&) {
    inRunProperties_ = true;
    format_.Reset();
}

void EquationReader::EndRPr(std::u16string&, std::u16string&) {
    // An end registers nothing when no properties are open, for instance after CloseParagraph()
    // has cleared the flag.
    if (std::exchange(inRunProperties_, false))
        text_.state.mathRunFormatIndex = formatManager_.GetMathRunFormats().Register(format_);
}

void EquationReader::StartCtrlPr(std::u16string&, std::u16string&, XMLAttributes&) {
    // Without this reset, a structure whose signs have no format of their own would get the index
    // left by the run before it.
    text_.state.runFormatIndex = -1;
}

void EquationReader::EndCtrlPr(std::u16string&, std::u16string&) {
    structures_.SetFormatIndexOfLastMathNode(text_.state.runFormatIndex);
}

void EquationReader::CloseParagraph() {
    inRunProperties_ = false;
    CloseStructures(0);
}

void EquationReader::CloseStructures(int start) {
    if (const qro_text::ParagraphNode* paragraph = text_.GetParagraph())
        structures_.CloseParagraph(*paragraph, start);
}

}  // namespace qro_write_filter
