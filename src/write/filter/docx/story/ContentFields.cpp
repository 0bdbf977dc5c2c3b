/*
 * Turns the field markup of a story into Field objects and their begin, separator and end marks in
 * the paragraph. The forms fldChar and fldSimple both go through BeginField, SeparateField and
 * EndField, which work on the innermost entry of state_.openFields. A new field is collected in
 * storyFields_ under the id of its story, until RegisterFields hands it to that story or deletes
 * it when the story isn't found. When a begin mark is taken out before that, ForgetFieldMark
 * removes the field from these lists as well.
 */
#include "write/filter/docx/story/ContentFileHandler.h"

#include <algorithm>

#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/DocxFilterContext.h"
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

void ContentFileHandler::AddFieldElements() {
    elements_.Add({
        {u"fldChar", &ContentFileHandler::StartFldChar},
        {u"fldSimple", &ContentFileHandler::StartFldSimple, &ContentFileHandler::EndFldSimple},
        {u"instrText", &ContentFileHandler::StartInstrText, &ContentFileHandler::EndInstrText},
        {u"FieldCodes", &ContentFileHandler::StartFieldCodes},
        {u"checkBox", &ContentFileHandler::StartCheckBox, &ContentFileHandler::EndCheckBox},
        {u"default", &ContentFileHandler::StartChecked},
        {u"checked", &ContentFileHandler::StartChecked},
    });
}

// What begins in a tracked deletion goes with it, so it makes no field. Its other marks may stand
// in deletions of their own: the entry in the list of open fields tells that they are to be passed
// over.
FieldNode* ContentFileHandler::BeginField() {
    qro_text::ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return nullptr;
    if (state_.deletionStart >= 0) {
        // The null keeps the nesting in step. With A open and B begun in a deletion the list is
        // {A, null}: the end of B pops the null, and A stays the field that the next end closes.
        state_.openFields.push_back(nullptr);
        return nullptr;
    }
    auto* field = new Field;
    // This list owns the field until RegisterFields hands it over or ForgetFieldMark deletes it.
    storyFields_[frames_.GetStory()->GetId()].push_back(field);
    state_.openFields.push_back(field);
    auto* mark = new qro_write::BeginFieldNode(state_.runFormatIndex, field);
    field->SetBeginNode(mark);
    qro_write::NodeUtils::AppendBeginFieldNode(*paragraph, *mark, nullptr);
    return mark;
}

// A field gets at most one separator. A further call answers null and appends nothing, so
// ShowCheckBox can call this without knowing whether the document brought a separator.
FieldNode* ContentFileHandler::SeparateField() {
    qro_text::ParagraphNode* paragraph = GetParagraph();
    Field* field = GetOpenField();
    if (!paragraph || !field || field->GetSeparatorNode())
        return nullptr;
    auto* mark = new qro_write::SeparateFieldNode(state_.runFormatIndex, field);
    field->SetSeparatorNode(mark);
    qro_write::NodeUtils::AppendSeparateFieldNode(*paragraph, *mark, nullptr);
    return mark;
}

FieldNode* ContentFileHandler::EndField() {
    qro_text::ParagraphNode* paragraph = GetParagraph();
    // Without a paragraph the entry stays in the list, so the field remains open for a later end.
    if (!paragraph || state_.openFields.empty())
        return nullptr;
    // Has to come before the pop, because it compares the depth of the check box with the size of
    // the list, and before the end mark, so that the box falls inside the result.
    ShowCheckBox();
    Field* field = state_.openFields.back();
    state_.openFields.pop_back();
    if (!field)
        return nullptr;
    auto* mark = new qro_write::EndFieldNode(state_.runFormatIndex, field);
    field->SetEndNode(mark);
    qro_write::NodeUtils::AppendEndFieldNode(*paragraph, *mark, nullptr);
    return mark;
}

Field* ContentFileHandler::GetOpenField() const {
    return state_.openFields.empty() ? nullptr : state_.openFields.back();
}

void ContentFileHandler::StartFldChar(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // A mark without a type counts as a begin. Any type other than begin and separate ends the
    // field.
    int type = qro_text::NODE_BEGIN_FIELD;
    bool dirty = false;
    bool locked = false;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        switch (GetAttrId(attribute->localName)) {
            case DocxConstants::ATTR_FLD_CHAR_TYPE:
                type = context_.valueImporter.GetFieldType(attribute->value);
                break;
            case DocxConstants::ATTR_DIRTY:
                dirty = ParseOnOffValue(attribute->value);
                break;
            case DocxConstants::ATTR_FLD_LOCK:
                locked = ParseOnOffValue(attribute->value);
                break;
        }
    }
    if (type == qro_text::NODE_BEGIN_FIELD) {
        if (const FieldNode* mark = BeginField()) {
            mark->GetField()->SetFlag(Field::FLAG_RESULT_DIRTY, dirty);
            mark->GetField()->SetFlag(Field::FLAG_LOCKED, locked);
        }
    } else if (type == qro_text::NODE_SEPARATE_FIELD) {
        SeparateField();
    } else {
        EndField();
    }
}

void ContentFileHandler::StartCheckBox(std::u16string&, std::u16string&, XMLAttributes&) {
    // The depth counts the field itself: a check box in a field that stands inside another one
    // gets 2.
    if (GetOpenField())
        state_.checkBoxes.push_back({state_.openFields.size(), false});
    // True only when an entry was pushed just above. Outside fields, or in one that began in a
    // deletion, it is false, and StartChecked then leaves the list alone.
    inCheckBox_ = GetOpenField();
}

void ContentFileHandler::EndCheckBox(std::u16string&, std::u16string&) {
    inCheckBox_ = false;
}

// Its state comes after the one that it has at first.
void ContentFileHandler::StartChecked(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (inCheckBox_)
        state_.checkBoxes.back().checked = GetOnOff(attributes);
}

// A check box has no text of its own: what it looks like becomes the result of its field.
void ContentFileHandler::ShowCheckBox() {
    // Indexed by the checked flag: false takes the first, true the second.
    constexpr char16_t BOXES[] = {u'☐', u'☒'};
    // Only the end of the check box's own field may show it. With a depth of 2, a third field
    // nested inside ends while the size is 3 and is passed over; the next end finds 2 and matches.
    if (state_.checkBoxes.empty() || state_.checkBoxes.back().depth != state_.openFields.size())
        return;
    const bool checked = state_.checkBoxes.back().checked;
    state_.checkBoxes.pop_back();
    const Field* field = GetOpenField();
    // The field was there when the entry was pushed, but ForgetFieldMark may have replaced it with
    // null since. The entry is dropped all the same.
    if (!field)
        return;
    SeparateField();
    const qro_text::ParagraphNode& paragraph = *GetParagraph();
    // Text after the separator means that the document brought a result of its own, which is kept.
    // The box is written only when the separator is the last node of this paragraph.
    if (paragraph.GetChildNode(paragraph.GetChildCount() - 1) == field->GetSeparatorNode())
        AppendText({&BOXES[checked], 1});
}

void ContentFileHandler::StartInstrText(std::u16string&, std::u16string&, XMLAttributes&) {
    // The instruction is stored as ordinary run text; its place between the begin mark and the
    // separator is what makes it the code of the field.
    state_.textMode = RUN_TEXT;
}

void ContentFileHandler::EndInstrText(std::u16string&, std::u16string&) {
    state_.textMode = NO_TEXT;
}

void ContentFileHandler::StartFldSimple(std::u16string&, std::u16string&,
                                        XMLAttributes& attributes) {
    // The order makes the parts: the instruction lands between begin and separator, and what the
    // element contains is read after the separator and so becomes the result, until EndFldSimple
    // closes it.
    BeginField();
    if (const std::u16string* instruction = FindValue(attributes, u"instr"))
        AppendText(*instruction);
    SeparateField();
}

void ContentFileHandler::EndFldSimple(std::u16string&, std::u16string&) {
    EndField();
}

void ContentFileHandler::StartFieldCodes(std::u16string&, std::u16string&, XMLAttributes&) {
    state_.textMode = FIELD_CODE_TEXT;
}

void ContentFileHandler::RegisterFields() {
    for (auto& [storyId, fields] : storyFields_) {
        qro_write::Story* story = document_.GetStory(storyId);
        for (Field* field : fields) {
            if (story)
                story->GetFieldManager().Add(field);
            else
                delete field;
        }
    }
    // Cleared so that a second call can't hand over or delete the same fields again.
    storyFields_.clear();
}

// A field without its begin is none: its other marks forget it.
void ContentFileHandler::ForgetFieldMark(FieldNode& mark) {
    Field* field = mark.GetField();
    // Null when the begin mark went first and cut this one off from its field.
    if (!field)
        return;
    // Losing a separator or an end only leaves the field without that mark; the field itself lives
    // on.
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
    // Replaced and not erased: the end mark still to come must pop this entry and not that of the
    // field around it, and the depths of check boxes rely on the size of the list.
    const auto forget = [&](ContentState& state) {
        std::replace(state.openFields.begin(), state.openFields.end(), field,
                     static_cast<Field*>(nullptr));
    };
    forget(state_);
    // A field of an outer story may still be open in a state that was set aside.
    std::for_each(savedStates_.begin(), savedStates_.end(), forget);
    // One that isn't listed here has gone to its story.
    field->SetBeginNode(nullptr);
    for (auto& [storyId, fields] : storyFields_) {
        if (std::erase(fields, field) > 0) {
            delete field;
            return;
        }
    }
}

}  // namespace qro_write_filter
