#include "write/filter/docx/read/story/FieldReader.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "base/xml/XMLHandler.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SeparateFieldNode.h"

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
    const std::unique_ptr<std::u16string> converted(qro_xml::convertDirectorySeparators(text));
    std::u16string quoted = u"\"";
    for (const char16_t c : converted ? *converted : text) {
        if (c == u'"')
            quoted += u'\\';
        quoted += c;
    }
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

void SetFlags(const FieldNode* begin, const XMLAttributes& attributes) {
    if (!begin)
        return;
    begin->GetField()->SetFlag(Field::FLAG_RESULT_DIRTY, IsOn(attributes, u"dirty"));
    begin->GetField()->SetFlag(Field::FLAG_LOCKED, IsOn(attributes, u"fldLock"));
}

}  // namespace

// What begins in a tracked deletion goes with it, so it makes no field. Its other marks may stand
// in deletions of their own: the entry in the list of open fields tells that they are to be passed
// over.
FieldNode* FieldReader::Begin() {
    qro_text::ParagraphNode* paragraph = text_.GetParagraph();
    if (!paragraph)
        return nullptr;
    if (text_.state.deletionStart >= 0) {
        state_.openFields.push_back(nullptr);
        return nullptr;
    }
    auto* field = new Field;
    fields_[text_.GetStory()->GetId()].push_back(field);
    state_.openFields.push_back(field);
    auto* mark = new qro_write::BeginFieldNode(text_.state.runFormatIndex, field);
    field->SetBeginNode(mark);
    qro_write::NodeUtils::AppendBeginFieldNode(*paragraph, *mark, nullptr);
    return mark;
}

FieldNode* FieldReader::Separate() {
    qro_text::ParagraphNode* paragraph = text_.GetParagraph();
    Field* field = GetOpen();
    if (!paragraph || !field || field->GetSeparatorNode())
        return nullptr;
    auto* mark = new qro_write::SeparateFieldNode(text_.state.runFormatIndex, field);
    field->SetSeparatorNode(mark);
    qro_write::NodeUtils::AppendSeparateFieldNode(*paragraph, *mark, nullptr);
    return mark;
}

FieldNode* FieldReader::End() {
    qro_text::ParagraphNode* paragraph = text_.GetParagraph();
    if (!paragraph || state_.openFields.empty())
        return nullptr;
    ShowCheckBox();
    Field* field = state_.openFields.back();
    state_.openFields.pop_back();
    if (!field)
        return nullptr;
    auto* mark = new qro_write::EndFieldNode(text_.state.runFormatIndex, field);
    field->SetEndNode(mark);
    qro_write::NodeUtils::AppendEndFieldNode(*paragraph, *mark, nullptr);
    return mark;
}

Field* FieldReader::GetOpen() const {
    return state_.openFields.empty() ? nullptr : state_.openFields.back();
}

void FieldReader::StartFldChar(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* word = FindValue(attributes, u"fldCharType");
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
    SetFlags(Begin(), attributes);
    if (const std::u16string* instruction = FindValue(attributes, u"instr"))
        text_.Append(*instruction);
    Separate();
}

void FieldReader::EndFldSimple(std::u16string&, std::u16string&) {
    End();
}

// Forms.

void FieldReader::StartFFData(std::u16string&, std::u16string&, XMLAttributes&) {
    formData_.Begin();
}

void FieldReader::EndFFData(std::u16string&, std::u16string&) {
    Field* field = GetOpen();
    if (!field)
        return;
    field->SetFormData(formData_.GetData());
    if (formData_.IsCheckBox())
        state_.checkBoxes.push_back({state_.openFields.size(), formData_.IsChecked()});
}

// A check box has no text of its own: what it looks like becomes the result of its field.
void FieldReader::ShowCheckBox() {
    if (state_.checkBoxes.empty() || state_.checkBoxes.back().depth != state_.openFields.size())
        return;
    const bool checked = state_.checkBoxes.back().checked;
    state_.checkBoxes.pop_back();
    const Field* field = GetOpen();
    if (!field)
        return;
    Separate();
    const qro_text::ParagraphNode& paragraph = *text_.GetParagraph();
    if (paragraph.GetChildNode(paragraph.GetChildCount() - 1) == field->GetSeparatorNode())
        text_.Append({&qro_write::CHECK_BOXES[checked], 1});
}

// Hyperlinks.

void FieldReader::StartHyperlink(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    MarkAsMath(Begin(), text_.frames.GetMathMode());
    std::u16string instruction = u" HYPERLINK ";
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (attribute->localName == u"id") {
            if (!relationships_)
                continue;
            const auto target = relationships_->find(attribute->value);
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

// The fields of a part.

void FieldReader::Save() {
    savedStates_.push_back(std::exchange(state_, {}));
}

void FieldReader::Restore() {
    if (savedStates_.empty())
        return;
    state_ = std::move(savedStates_.back());
    savedStates_.pop_back();
}

void FieldReader::Register(const qro_write::Document& document) {
    for (auto& [storyId, fields] : fields_) {
        if (qro_write::Story* story = document.GetStory(storyId))
            story->GetFieldManager().AddNew(fields);
        else
            std::for_each(fields.begin(), fields.end(), std::default_delete<Field>());
    }
    fields_.clear();
}

// A field without its begin is none: its other marks forget it.
void FieldReader::Forget(FieldNode& mark) {
    Field* field = mark.GetField();
    if (!field)
        return;
    if (field->GetSeparatorNode() == &mark)
        field->SetSeparatorNode(nullptr);
    if (field->GetEndNode() == &mark)
        field->SetEndNode(nullptr);
    if (field->GetBeginNode() != &mark)
        return;
    for (qro_text::Node* other : {field->GetSeparatorNode(), field->GetEndNode()}) {
        if (other)
            static_cast<FieldNode*>(other)->SetField(nullptr);
    }
    field->SetSeparatorNode(nullptr);
    field->SetEndNode(nullptr);
    const auto forget = [&](State& state) {
        std::replace(state.openFields.begin(), state.openFields.end(), field,
                     static_cast<Field*>(nullptr));
    };
    forget(state_);
    std::for_each(savedStates_.begin(), savedStates_.end(), forget);
    // One that isn't listed here has gone to its story.
    field->SetBeginNode(nullptr);
    for (auto& [storyId, fields] : fields_) {
        if (std::erase(fields, field) > 0) {
            delete field;
            return;
        }
    }
}

}  // namespace qro_write_filter
