#include "write/filter/docx/read/story/EquationReader.h"

#include <utility>

#include "math/filter/OMathHandler.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/story/StoryText.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_math_filter::OMathHandler;

namespace {

constexpr std::u16string_view EQUATION = u"oMath";

bool ReadFlag(const XMLAttributes& attributes, bool missing) {
    bool value = missing;
    OMathHandler::GetAttrBooleanValue(attributes, value);
    return value;
}

std::u16string ReadWord(const XMLAttributes& attributes, const char16_t* missing) {
    std::u16string value = missing;
    OMathHandler::GetAttrStringValue(attributes, value);
    return value;
}

}  // namespace

void EquationReader::StartMath(std::u16string& prefix, std::u16string& localName,
                               XMLAttributes& attributes) {
    if (inRunProperties_) {
        ReadRunProperty(localName, attributes);
        return;
    }
    if (!context_.oMathHandler || !text_.GetParagraph())
        return;
    context_.oMathHandler->StartTag(prefix, localName, attributes);
    if (localName == EQUATION)
        text_.frames.SetMathMode(true);
}

void EquationReader::EndMath(std::u16string& prefix, std::u16string& localName) {
    if (inRunProperties_ || !context_.oMathHandler)
        return;
    context_.oMathHandler->EndTag(prefix, localName);
    if (localName == EQUATION)
        text_.frames.SetMathMode(false);
}

void EquationReader::StartRPr(std::u16string&, std::u16string&, XMLAttributes&) {
    inRunProperties_ = true;
    format_.Reset();
}

void EquationReader::EndRPr(std::u16string&, std::u16string&) {
    if (std::exchange(inRunProperties_, false)) {
        text_.state.mathRunFormatIndex = formatManager_.GetMathRunFormats().Register(format_);
    }
}

void EquationReader::ReadRunProperty(std::u16string_view name, const XMLAttributes& attributes) {
    const qro_math_filter::OMathValueImporter& words = context_.oMathContext.valueImporter;
    if (name == u"lit")
        format_.SetLiteral(ReadFlag(attributes, true));
    else if (name == u"nor")
        format_.SetNormalText(ReadFlag(attributes, true));
    else if (name == u"scr")
        format_.SetScript(words.GetScriptType(ReadWord(attributes, u"roman")));
    else if (name == u"sty")
        format_.SetStyle(words.GetStyleType(ReadWord(attributes, u"i")));
    else if (name == u"aln")
        format_.SetAlignmentPoint(ReadFlag(attributes, true));
    else if (name == u"brk")
        format_.SetBreak(ReadFlag(attributes, false));
}

void EquationReader::EndCtrlPr(std::u16string&, std::u16string&) {
    if (context_.oMathHandler)
        context_.oMathHandler->SetFormatIndexOfLastMathNode(text_.state.runFormatIndex);
}

}  // namespace qro_write_filter
