/*
 * Turns complex fields, simple fields, page numbers and hyperlinks into the same three marks in a
 * paragraph: begin, separate and end. The instruction is appended between the first two, and the
 * result stands between the last two. Begin(), Separate() and End() place the marks through
 * fields_, and answer null where there is no paragraph. Form properties and added data go by way
 * of fields_ too, so they must be read while their field is open there.
 */
#include "write/filter/docx/read/story/FieldReader.h"

#include <algorithm>
#include <memory>

#include "base/characters/Utf8.h"
#include "base/xml/XMLHandler.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/story/StoryText.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_filter {

using qro_write::Field;
using qro_write::FieldNode;

namespace {

// An attribute of a hyperlink, and the switch of the field that stands for it.
struct HyperlinkSwitch {
    const char16_t* attribute;
    const char16_t* text;
};

constexpr HyperlinkSwitch HYPERLINK_SWITCHES[] = {
    {u"anchor", u"\\l "},
    {u"tgtFrame", u"\\t "},
    {u"tooltip", u"\\o "},
};

// Backslashes and quotes of an argument follow a backslash.
std::u16string Quote(const std::u16string& text) {
    // The conversion hands over a string to be freed, or null, in which case the text is taken as
    // it is.
    const std::unique_ptr<std::u16string> converted(qro_xml::convertDirectorySeparators(text));
    std::u16string quoted = u"\"";
    for (const char16_t c : converted ? *converted : text) {
        if (c == u'"')
            quoted += u'\\';
        quoted += c;
    }
    // The blank at the end parts the argument from the switch that may follow it.
    return quoted + u"\" ";
}

void MarkAsMath(FieldNode* mark, bool math) {
    if (mark && math)
        mark->SetUsage(qro_text::Node::USAGE_MATH);
}

bool IsOn(const XMLAttributes& attributes, const char16_t* name) {
    const std::u16string* value = FindValue(attributes, name);
    return value && ParseOnOffValue(*value);
}

// An attribute that is absent clears its flag. There is no mark to set flags on when Begin()
// answered null, as it does in a tracked deletion.
void SetFlags(const FieldNode* begin, const XMLAttributes& attributes) {
    if (!begin)
        return;
    begin->GetField()->SetFlag(Field::FLAG_RESULT_DIRTY, IsOn(attributes, u"dirty"));
    begin->GetField()->SetFlag(Field::FLAG_LOCKED, IsOn(attributes, u"fldLock"));
}

}  // namespace

// What begins in a tracked deletion goes with it, so it makes no field. Its other marks may stand
// in deletions of their own.
FieldNode* FieldReader::Begin() {
    qro_text::ParagraphNode* paragraph = text_.GetParagraph();
    if (!paragraph)
        return nullptr;
    // The fields are still told of this begin, because Separate() and End() don't look at
    // deletions and will call them for the marks that follow.
    if (text_.state.deletionStart >= 0) {
        fields_.BeginDeleted();
        return nullptr;
    }
    return fields_.Begin(*paragraph, text_.state.runFormatIndex);
}

FieldNode* FieldReader::Separate() {
    qro_text::ParagraphNode* paragraph = text_.GetParagraph();
    return paragraph ? fields_.Separate(*paragraph, text_.state.runFormatIndex) : nullptr;
}

FieldNode* FieldReader::End() {
    qro_text::ParagraphNode* paragraph = text_.GetParagraph();
    return paragraph ? fields_.End(*paragraph, text_.state.runFormatIndex) : nullptr;
}

void FieldReader::StartFldChar(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* word = FindValue(attributes, u"fldCharType");
    // A mark without a type counts as a begin. In the switch, whatever is neither begin nor
    // separate ends the field.
    switch (word ? context_.valueImporter.GetFieldType(*word) : qro_text::NODE_BEGIN_FIELD) {
        case qro_text::NODE_BEGIN_FIELD:
            SetFlags(Begin(), attributes);
            break;
        case qro_text::NODE_SEPARATE_FIELD:
            Separate();
            break;
        default:
            End();
            break;
    }
}

void FieldReader::StartInstrText(std::u16string&, std::u16string&, XMLAttributes&) {
    text_.state.characters = StoryText::Characters::INSTRUCTION;
}

void FieldReader::EndInstrText(std::u16string&, std::u16string&) {
    text_.state.characters = StoryText::Characters::IGNORED;
}

void FieldReader::StartFldSimple(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The order matters: text appended before Separate() is the instruction, and the runs read
    // from then until the end of the element are the result. Without "instr" the field is still
    // made, with nothing between its first two marks.
    SetFlags(Begin(), attributes);
    if (const std::u16string* instruction = FindValue(attributes, u"instr"))
        text_.Append(*instruction);
    Separate();
}

void FieldReader::EndFldSimple(std::u16string&, std::u16string&) {
    End();
}

// An old form of the page number. The text is what stands there until the pages are known.
void FieldReader::StartPgNum(std::u16string&, std::u16string&, XMLAttributes&) {
    Begin();
    text_.Append(u" PAGE ");
    Separate();
    text_.Append(u"1");
    End();
}

// Forms.

void FieldReader::StartFFData(std::u16string&, std::u16string&, XMLAttributes&) {
    formData_.Begin();
}

void FieldReader::EndFFData(std::u16string&, std::u16string&) {
    fields_.SetForm(formData_.GetData());
}

void FieldReader::StartFldData(std::u16string&, std::u16string&, XMLAttributes&) {
    // The string serves one field after another, so what an earlier one left must go before the
    // collector is set.
    addedData_.clear();
    text_.SetCollector(&addedData_);
}

void FieldReader::EndFldData(std::u16string&, std::u16string&) {
    // The collector has to be taken off here, or the text that follows would be collected as well.
    // Data outside an open field are dropped.
    text_.SetCollector(nullptr);
    // The data are base64: their lines have become blanks like those of all text.
    std::ranges::replace(addedData_, u' ', u'\n');
    if (Field* field = fields_.GetOpen())
        field->SetAddedData(qro_base::ToUtf8(addedData_));
}

// Hyperlinks.

void FieldReader::StartHyperlink(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The three marks of a hyperlink are flagged as math when they stand in an equation. The mode
    // is asked for again at each mark, as it can change in between.
    MarkAsMath(Begin(), text_.frames.GetMathMode());
    std::u16string instruction = u" HYPERLINK ";
    // The arguments come in the order of the attributes, and only local names are compared. With
    // anchor "top" and tooltip "Go up", the instruction becomes HYPERLINK \l "top" \o "Go up",
    // with a blank at either end.
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (attribute->localName == u"id") {
            if (!relationships_)
                continue;
            const auto target = relationships_->find(attribute->value);
            // An id that the part doesn't know adds no target, but the link still becomes a field
            // with its other switches.
            if (target != relationships_->end())
                instruction += Quote(target->second);
            continue;
        }
        for (const HyperlinkSwitch& entry : HYPERLINK_SWITCHES) {
            if (attribute->localName == entry.attribute)
                instruction += entry.text + Quote(attribute->value);
        }
    }
    text_.Append(instruction);
    MarkAsMath(Separate(), text_.frames.GetMathMode());
}

void FieldReader::EndHyperlink(std::u16string&, std::u16string&) {
    MarkAsMath(End(), text_.frames.GetMathMode());
}

}  // namespace qro_write_filter
