/*
 * Collects the properties of paragraphs, runs and numbering and turns them into format indexes. A
 * start handler opens a scope and resets the shared format in formats_, the elements inside fill
 * it, and the end handler registers it and stores the index in text_.state, where the paragraph
 * code picks it up. The run properties of a paragraph mark are nested in those of the paragraph
 * and must be registered first, since the paragraph's format refers to them. Text in drawings
 * takes the same path, but has its values in attributes.
 */
#include "write/filter/docx/read/story/ContentFileHandler.h"

#include <utility>

#include "base/Saturate.h"
#include "base/characters/NumberText.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_base::atof_utf16;
using qro_base::SaturateCast;
using qro_text::RunFormat;

namespace {

// Levels count from 0, so there are nine.
constexpr int LAST_LEVEL = 8;

// The text of drawings has its properties in attributes.
void ReadDrawingProperties(const XMLAttributes& attributes, const DocxValueImporter& words,
                           qro_text::ParagraphFormat& format) {
    // Only attributes that are present set something; the rest stays unset in the format.
    if (const std::u16string* value = FindValue(attributes, u"algn"))
        format.SetLogicalAlign(words.GetDrawingMLTextAlignMap(*value));
    if (const std::u16string* value = FindValue(attributes, u"fontAlgn"))
        format.SetTextAlign(words.GetDrawingMLTextFontAlignMap(*value));
    if (const std::u16string* value = FindValue(attributes, u"marL"))
        format.SetLeft(SaturateCast<int32_t>(ReadEmu(*value)));
    if (const std::u16string* value = FindValue(attributes, u"marR"))
        format.SetRight(SaturateCast<int32_t>(ReadEmu(*value)));
    // The first line indent has just 16 bits, unlike the margins: a length of 40000 is held at
    // 32767 instead of wrapping to a negative one.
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
    // 1800 becomes 18 points.
    if (const std::u16string* value = FindValue(attributes, u"sz"))
        format.SetSize(static_cast<float>(atof_utf16(value->c_str()) / 100));
    // Goes into quarters of a point: 1200, which is 12 points, becomes 48. The target is unsigned,
    // so a negative value ends at 0.
    if (const std::u16string* value = FindValue(attributes, u"kern"))
        format.SetKern(SaturateCast<uint16_t>(atof_utf16(value->c_str()) / 25));
    // Goes into twentieths of a point: 300, which is 3 points, becomes 60. Negative values stay
    // and draw the letters together: -100 becomes -20.
    if (const std::u16string* value = FindValue(attributes, u"spc"))
        format.SetSpacing(SaturateCast<int16_t>(atof_utf16(value->c_str()) / 5));
    if (const std::u16string* value = FindValue(attributes, u"baseline")) {
        const double raise = atof_utf16(value->c_str());
        // Only the direction is kept, not the amount: 30000 is superscript, -25000 subscript, and
        // what lies between -1 and 1 is on the baseline.
        format.SetVertAlign(raise >= 1    ? RunFormat::SUPERSCRIPT
                            : raise <= -1 ? RunFormat::SUBSCRIPT
                                          : RunFormat::BASELINE);
    }
    // Other values leave both properties unset rather than switching them off.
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

// With the run level off, tabs are read as tab stops and run properties as those of the paragraph
// mark. The index of the mark is cleared, as these properties may have none for it.
void ContentFileHandler::StartPPr(std::u16string&, std::u16string&, XMLAttributes&) {
    PushScope(PARAGRAPH_SCOPE);
    text_.state.runLevel = false;
    text_.state.paragraphMarkFormatIndex = -1;
    formats_.paragraph.Reset();
}

void ContentFileHandler::EndPPr(std::u16string&, std::u16string&) {
    if (!PopScope(PARAGRAPH_SCOPE))
        return;
    text_.state.runLevel = true;
    // Has to come before Register, because the index of the mark is part of the paragraph's
    // format.
    formats_.paragraph.SetRunIndex(text_.state.paragraphMarkFormatIndex);
    text_.state.paragraphFormatIndex =
        formatManager_.GetParagraphFormats().Register(formats_.paragraph);
    if (qro_text::ParagraphNode* paragraph = GetParagraph())
        paragraph->SetFormatIndex(text_.state.paragraphFormatIndex);
}

void ContentFileHandler::StartRPr(std::u16string&, std::u16string&, XMLAttributes&) {
    text_.state.insideRunProperties = true;
    PushScope(RUN_SCOPE);
    formats_.run.Reset();
    // Set ahead of the run's own properties, so that those read afterwards come on top. Only the
    // innermost direction counts, and a left-to-right one sets nothing.
    if (!text_.state.directions.empty() && text_.state.directions.back())
        formats_.run.SetRtl(true);
}

void ContentFileHandler::EndRPr(std::u16string&, std::u16string&) {
    // The flag is cleared even if the scope does not match, so that later drawing elements are not
    // taken for text effects. Without the flag the scope is not touched.
    if (!std::exchange(text_.state.insideRunProperties, false) || !PopScope(RUN_SCOPE))
        return;
    const int index = formatManager_.GetRunFormats().Register(formats_.run);
    // In math mode the format belongs to a run even when no run level is set.
    if (text_.state.runLevel || text_.frames.GetMathMode())
        text_.state.runFormatIndex = index;
    else
        text_.state.paragraphMarkFormatIndex = index;
}

void ContentFileHandler::StartNumPr(std::u16string&, std::u16string&, XMLAttributes&) {
    // The list and the level may come in either order; both are gathered here until EndNumPr.
    numberingRef_ = {};
}

// List 0 takes the numbering of the style away.
void ContentFileHandler::StartNumId(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    if (!value)
        return;
    // A number without a known instance leaves the reference as it is. 0 replaces it as a whole,
    // including a level read before, and StartILvl ignores a level that comes after.
    const int numId = qro_base::atoi_utf16(value->c_str());
    if (numId == 0)
        numberingRef_ = {-1, -1, true};
    else if (const std::optional<int> instance = context_.FindNumberingInstance(numId))
        numberingRef_.SetInstanceIndex(*instance);
}

void ContentFileHandler::StartILvl(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    if (!value || numberingRef_.GetRemoved())
        return;
    const int level = qro_base::atoi_utf16(value->c_str());
    // Level 8 is kept; 9 or -1 becomes 0.
    numberingRef_.SetLevel(level >= 0 && level <= LAST_LEVEL ? level : 0);
}

void ContentFileHandler::EndNumPr(std::u16string&, std::u16string&) {
    const qro_write::NumberingRef reference = std::exchange(numberingRef_, {});
    // Nothing usable was read, so the paragraph's format gets no reference at all instead of an
    // empty one.
    if (reference == qro_write::NumberingRef())
        return;
    formats_.paragraph.SetNumberingRefIndex(
        document_.GetNumberingManager().GetNumberingRefs().Register(reference));
}

// The text of drawings.

void ContentFileHandler::StartDrawingPPr(std::u16string& prefix, std::u16string& localName,
                                         XMLAttributes& attributes) {
    // Must come first: it resets the format that the attributes are then read into.
    StartPPr(prefix, localName, attributes);
    ReadDrawingProperties(attributes, context_.valueImporter, formats_.paragraph);
}

void ContentFileHandler::StartDrawingRPr(std::u16string& prefix, std::u16string& localName,
                                         XMLAttributes& attributes) {
    // As with paragraphs, the reset comes before the attributes, or it would wipe them out.
    StartRPr(prefix, localName, attributes);
    ReadDrawingProperties(attributes, context_.valueImporter, formatManager_, formats_.run);
}

void ContentFileHandler::StartDrawingML(std::u16string& prefix, std::u16string& localName,
                                        XMLAttributes& attributes) {
    // Inside run properties the element can only be an effect on the text. One that ReadTextEffect
    // does not take is skipped with its content.
    if (!text_.state.insideRunProperties)
        drawings_.StartDrawingML(prefix, localName, attributes);
    else if (!ReadTextEffect(localName, attributes))
        elements_.Skip();
}

void ContentFileHandler::EndDrawingML(std::u16string& prefix, std::u16string& localName) {
    // The flag still has the value that the start tag saw, because EndRPr clears it only after the
    // elements inside have ended. Text effects need nothing at their end.
    if (!text_.state.insideRunProperties)
        drawings_.EndDrawingML(prefix, localName);
}

}  // namespace qro_write_filter
