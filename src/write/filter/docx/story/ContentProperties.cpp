/*
 * Reads paragraph, run and numbering properties and turns them into format indices. A start
 * handler resets the format being built, the elements inside fill it, and the end handler
 * registers it and leaves the index in state_ for the nodes that follow. WordprocessingML keeps
 * its properties in child elements and DrawingML in attributes of pPr and rPr, and both fill the
 * same formats. An rPr can belong to a run, a paragraph mark or an equation; the prefix, runLevel
 * and the math mode decide which.
 */
#include "write/filter/docx/story/ContentFileHandler.h"

#include <utility>

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "math/filter/OMathHandler.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_base::atof_utf16;
using qro_base::SaturateCast;
using qro_text::RunFormat;

namespace {

// Levels count from 0, so there are nine of them.
constexpr int LAST_LEVEL = 8;

// The text of drawings has its properties in the attributes of the same elements.
void ReadDrawingProperties(const XMLAttributes& attributes, const DocxValueImporter& words,
                           qro_text::ParagraphFormat& format) {
    // Only attributes that are present touch the format. A pPr without them passes through here
    // unchanged, so StartPPr() needn't know which vocabulary it is reading.
    if (const std::u16string* value = FindValue(attributes, u"algn"))
        format.SetLogicalAlign(words.GetDrawingMLTextAlignMap(*value));
    if (const std::u16string* value = FindValue(attributes, u"fontAlgn"))
        format.SetTextAlign(words.GetDrawingMLTextFontAlignMap(*value));
    if (const std::u16string* value = FindValue(attributes, u"marL"))
        format.SetLeft(SaturateCast<int32_t>(ReadEmu(*value)));
    if (const std::u16string* value = FindValue(attributes, u"marR"))
        format.SetRight(SaturateCast<int32_t>(ReadEmu(*value)));
    // A hanging first line is negative. The target has just 16 bits, so larger values are clamped
    // instead of wrapping round to the other sign.
    if (const std::u16string* value = FindValue(attributes, u"indent"))
        format.SetFirstLine(SaturateCast<int16_t>(ReadEmu(*value)));
    if (const std::u16string* value = FindValue(attributes, u"rtl"))
        format.SetBidi(ParseOnOffValue(*value));
}

// Lengths are hundredths of a point here.
void ReadDrawingProperties(const XMLAttributes& attributes, const DocxValueImporter& words,
                           qro_write::FormatManager& formatManager, RunFormat& format) {
    if (const std::u16string* value = FindValue(attributes, u"b"))
        format.SetBold(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"i"))
        format.SetItalic(ParseOnOffValue(*value));
    if (const std::u16string* value = FindValue(attributes, u"noProof"))
        format.SetNoProof(ParseOnOffValue(*value));
    // 1800 gives 18 points.
    if (const std::u16string* value = FindValue(attributes, u"sz"))
        format.SetSize(static_cast<float>(atof_utf16(value->c_str()) / 100));
    if (const std::u16string* value = FindValue(attributes, u"kern"))
        format.SetKern(SaturateCast<uint16_t>(atof_utf16(value->c_str()) / 25));
    // Dividing hundredths by 5 gives twentieths of a point: 100, which is one point, becomes 20.
    if (const std::u16string* value = FindValue(attributes, u"spc"))
        format.SetSpacing(SaturateCast<int16_t>(atof_utf16(value->c_str()) / 5));
    if (const std::u16string* value = FindValue(attributes, u"baseline")) {
        // Only the direction of the shift is kept, not its size: 30000 gives superscript, -25000
        // subscript, and 0 the baseline.
        const double raise = atof_utf16(value->c_str());
        format.SetVertAlign(raise >= 1    ? RunFormat::SUPERSCRIPT
                            : raise <= -1 ? RunFormat::SUBSCRIPT
                                          : RunFormat::BASELINE);
    }
    // Other values, none among them, set neither flag.
    if (const std::u16string* value = FindValue(attributes, u"cap")) {
        if (*value == u"small")
            format.SetSmallCaps(true);
        else if (*value == u"all")
            format.SetCaps(true);
    }
    if (const std::u16string* value = FindValue(attributes, u"u")) {
        qro_text::Underline underline;
        underline.SetType(words.GetDrawingMLUnderlineMap(*value));
        format.SetUnderlineIndex(formatManager.GetUnderlines().Register(underline));
    }
}

}  // namespace

void ContentFileHandler::AddPropertyElements() {
    elements_.Add(GetRunElements());
    elements_.Add(GetParagraphElements());
    elements_.Add(GetBorderElements());
    elements_.Add(GetSideElements());
    elements_.Add({
        {u"pPr", &ContentFileHandler::StartPPr, &ContentFileHandler::EndPPr},
        {u"rPr", &ContentFileHandler::StartRPr, &ContentFileHandler::EndRPr},
        {u"numPr", &ContentFileHandler::StartNumPr, &ContentFileHandler::EndNumPr},
        {u"numId", &ContentFileHandler::StartNumId},
        {u"ilvl", &ContentFileHandler::StartILvl},
        {u"jc", &ContentFileHandler::StartJc},
        {u"srgbClr", &ContentFileHandler::StartSrgbClr},
        {u"schemeClr", &ContentFileHandler::StartSchemeClr},
    });
}

void ContentFileHandler::StartPPr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Clearing runLevel makes an rPr inside this element describe the paragraph mark and not a
    // run. The index of the mark is reset as well, so that a pPr without an rPr doesn't take over
    // an earlier one.
    PushScope(PARAGRAPH_SCOPE);
    state_.runLevel = false;
    state_.paragraphMarkFormatIndex = -1;
    formats_.paragraph.Reset();
    ReadDrawingProperties(attributes, context_.valueImporter, formats_.paragraph);
}

void ContentFileHandler::EndPPr(std::u16string&, std::u16string&) {
    if (!PopScope(PARAGRAPH_SCOPE))
        return;
    state_.runLevel = true;
    // EndRPr() has stored the format of the mark by now. It is part of the paragraph format, so it
    // must be set before Register() is given the format.
    formats_.paragraph.SetRunIndex(state_.paragraphMarkFormatIndex);
    state_.paragraphFormatIndex = formatManager_.GetParagraphFormats().Register(formats_.paragraph);
    // The index stays in state_ too, since there may be no open paragraph to take it.
    if (qro_text::ParagraphNode* paragraph = GetParagraph())
        paragraph->SetFormatIndex(state_.paragraphFormatIndex);
}

// The run properties of equations are a format of their own.
void ContentFileHandler::StartRPr(std::u16string& prefix, std::u16string&,
                                  XMLAttributes& attributes) {
    // While this flag is set, the handlers for colours, latin, aln and brk write to the run
    // formats. Colours count only while runEffectDepth_ is 0, so it starts anew with each rPr.
    state_.insideRunProperties = true;
    runEffectDepth_ = 0;
    // No scope is pushed for equations. EndRPr() therefore has to return for them before it
    // reaches PopScope().
    if (IsMath(prefix)) {
        formats_.mathRun.Reset();
        return;
    }
    PushScope(RUN_SCOPE);
    formats_.run.Reset();
    // The innermost dir or bdo decides. This comes after Reset(), which would wipe it, and before
    // the properties of the run itself are read.
    if (!state_.directions.empty() && state_.directions.back())
        formats_.run.SetRtl(true);
    ReadDrawingProperties(attributes, context_.valueImporter, formatManager_, formats_.run);
}

void ContentFileHandler::EndRPr(std::u16string& prefix, std::u16string&) {
    // Tests and clears the flag in one step, so an end without a start registers nothing.
    if (!std::exchange(state_.insideRunProperties, false))
        return;
    if (IsMath(prefix)) {
        state_.mathRunFormatIndex = formatManager_.GetMathRunFormats().Register(formats_.mathRun);
        return;
    }
    if (!PopScope(RUN_SCOPE))
        return;
    const int index = formatManager_.GetRunFormats().Register(formats_.run);
    // Without runLevel the rPr stood inside a pPr and describes the paragraph mark. In an equation
    // the run gets the format whatever runLevel says.
    if (state_.runLevel || GetCurrentMathMode())
        state_.runFormatIndex = index;
    else
        state_.paragraphMarkFormatIndex = index;
}

void ContentFileHandler::StartNumPr(std::u16string&, std::u16string&, XMLAttributes&) {
    // numId and ilvl fill this reference, and EndNumPr() registers it as a whole. It starts empty
    // so that nothing is left from an earlier list.
    numberingRef_ = {};
}

// List 0 takes the numbering of the style away.
void ContentFileHandler::StartNumId(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    if (!value)
        return;
    const int numId = qro_base::atoi_utf16(value->c_str());
    // The removal replaces the whole reference, including a level read before it. An id without an
    // instance is passed over and leaves the reference as it was.
    if (numId == 0)
        numberingRef_ = {-1, -1, true};
    else if (const std::optional<int> instance = context_.FindNumberingInstance(numId))
        numberingRef_.SetInstanceIndex(*instance);
}

void ContentFileHandler::StartILvl(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    // A level that follows list 0 is ignored. Together with the replacement in StartNumId() this
    // makes the order of the two elements irrelevant.
    if (!value || numberingRef_.GetRemoved())
        return;
    const int level = qro_base::atoi_utf16(value->c_str());
    // Levels outside the range become 0: 8 stays 8, while 9 and -1 both give 0.
    numberingRef_.SetLevel(level >= 0 && level <= LAST_LEVEL ? level : 0);
}

void ContentFileHandler::EndNumPr(std::u16string&, std::u16string&) {
    const qro_write::NumberingRef reference = std::exchange(numberingRef_, {});
    // An empty numPr, or one whose list is unknown and has no level, leaves the default value.
    // Nothing is registered then and the paragraph format stays as it is.
    if (reference == qro_write::NumberingRef())
        return;
    formats_.paragraph.SetNumberingRefIndex(
        document_.GetNumberingManager().GetNumberingRefs().Register(reference));
}

void ContentFileHandler::StartJc(std::u16string& prefix, std::u16string& localName,
                                 XMLAttributes& attributes) {
    // Both vocabularies have a jc, so the prefix decides: with that of equations it goes to the
    // math handler, otherwise to the base class.
    if (!IsMath(prefix))
        DocxFormatReader::StartJc(prefix, localName, attributes);
    else if (oMathHandler_)
        oMathHandler_->StartJc(prefix, localName, attributes);
}

void ContentFileHandler::StartSrgbClr(std::u16string& prefix, std::u16string& localName,
                                      XMLAttributes& attributes) {
    if (state_.insideRunProperties) {
        const std::u16string* value = FindValue(attributes, u"val");
        // The colour of an effect is dropped here. It must neither become the colour of the text
        // nor reach the drawing handler, which looks after shapes.
        if (runEffectDepth_ == 0)
            formats_.run.SetColor(ReadRgb(value ? *value : u""));
    } else if (drawingMLHandler_) {
        drawingMLHandler_->StartSrgbClr(prefix, localName, attributes);
    }
}

void ContentFileHandler::StartSchemeClr(std::u16string& prefix, std::u16string& localName,
                                        XMLAttributes& attributes) {
    if (state_.insideRunProperties) {
        const std::u16string* value = FindValue(attributes, u"val");
        // A missing value leaves the colour of the run alone.
        if (value && runEffectDepth_ == 0)
            formats_.run.SetColor(context_.drawingMLContext.valueImporter.GetClrScheme(*value));
    } else if (drawingMLHandler_) {
        drawingMLHandler_->StartSchemeClr(prefix, localName, attributes);
    }
}

}  // namespace qro_write_filter
