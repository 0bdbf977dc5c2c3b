/*
 * Puts begin, separator and end marks into the open paragraph and ties each to its Field. A stack
 * of open fields tells which one a separator or an end is about; a second list, matched to it by
 * depth, keeps the state of form fields until their end. New fields gather by story id, and
 * Register gives them to their stories. A field that loses its begin mark before that stays
 * listed, and Register deletes it.
 */
#include "write/filter/story/StoryFields.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "text/nodes/ParagraphNode.h"
#include "write/filter/story/ContentFrames.h"
#include "write/filter/story/FormProperties.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/DirectedText.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SeparateFieldNode.h"

namespace qro_write_filter {

using qro_text::ParagraphNode;
using qro_write::Field;
using qro_write::FieldNode;

FieldNode* StoryFields::Begin(ParagraphNode& paragraph, int runFormat) {
    auto* field = new Field;
    fields_[frames_.GetStory()->GetId()].push_back(field);
    state_.openFields.push_back(field);
    auto* mark = new qro_write::BeginFieldNode(runFormat, field);
    // Without a begin node the field would count as forgotten, and GetOpen would answer null for
    // it.
    field->SetBeginNode(mark);
    qro_write::NodeUtils::AppendBeginFieldNode(paragraph, *mark, nullptr);
    return mark;
}

FieldNode* StoryFields::Separate(ParagraphNode& paragraph, int runFormat) {
    Field* field = GetOpen();
    // A second separator is passed over, so the text behind it stays in the result that the first
    // one began.
    if (!field || field->GetSeparatorNode())
        return nullptr;
    auto* mark = new qro_write::SeparateFieldNode(runFormat, field);
    field->SetSeparatorNode(mark);
    qro_write::NodeUtils::AppendSeparateFieldNode(paragraph, *mark, nullptr);
    return mark;
}

FieldNode* StoryFields::End(ParagraphNode& paragraph, int runFormat) {
    if (state_.openFields.empty())
        return nullptr;
    // This has to come before the pop, since it compares the stack's size with the noted depth and
    // needs the field to be still open.
    ShowFormState(paragraph, runFormat);
    Field* field = GetOpen();
    state_.openFields.pop_back();
    // A null entry is taken off like the others, so that ends keep their partners: with A and a
    // deleted field open, the first end takes the null and the second one ends A.
    if (!field)
        return nullptr;
    auto* mark = new qro_write::EndFieldNode(runFormat, field);
    field->SetEndNode(mark);
    qro_write::NodeUtils::AppendEndFieldNode(paragraph, *mark, nullptr);
    return mark;
}

void StoryFields::SetForm(const qro_write::FormData& form) {
    Field* field = GetOpen();
    if (!field)
        return;
    field->SetFormData(form);
    if (std::u16string state = FormProperties(form).GetState(); !state.empty())
        state_.formFields.push_back({state_.openFields.size(), std::move(state)});
}

void StoryFields::ShowFormState(ParagraphNode& paragraph, int runFormat) {
    // With a state noted at depth 1 and a field without one inside it, the inner end comes at
    // depth 2 and leaves the state for the outer field.
    if (state_.formFields.empty() || state_.formFields.back().depth != state_.openFields.size())
        return;
    const std::u16string state = std::move(state_.formFields.back().state);
    state_.formFields.pop_back();
    const Field* field = GetOpen();
    if (!field)
        return;
    Separate(paragraph, runFormat);
    // The separator is last when it was just added or when the file put nothing behind it here.
    // Anything else behind it is a result from the file, which wins over the state.
    if (paragraph.GetChildNode(paragraph.GetChildCount() - 1) == field->GetSeparatorNode())
        qro_write::appendDirectedText(paragraph, state, runFormat, formats_);
}

void StoryFields::Save() {
    savedStates_.push_back(std::exchange(state_, {}));
}

void StoryFields::Restore() {
    if (savedStates_.empty())
        return;
    state_ = std::move(savedStates_.back());
    savedStates_.pop_back();
}

Field* StoryFields::GetOpen() const {
    Field* field = state_.openFields.empty() ? nullptr : state_.openFields.back();
    // Fields further out aren't tried: a mark that belongs to a deleted or forgotten field must
    // not go to the one around it.
    return field && !IsForgotten(*field) ? field : nullptr;
}

void StoryFields::Register(const qro_write::Document& document) {
    const auto forget = [](State& state) {
        std::ranges::replace_if(
            state.openFields, [](const Field* field) { return field && IsForgotten(*field); },
            nullptr);
    };
    // The stacks, the saved ones too, let go of forgotten fields before those are deleted below.
    // Null takes their place, so the depths stay right.
    forget(state_);
    std::ranges::for_each(savedStates_, forget);
    for (auto& [storyId, fields] : fields_) {
        std::erase_if(fields, [](const Field* field) {
            const bool isForgotten = IsForgotten(*field);
            if (isForgotten)
                delete field;
            return isForgotten;
        });
        if (qro_write::Story* story = document.GetStory(storyId))
            story->GetFieldManager().AddNew(fields);
        else
            std::ranges::for_each(fields, std::default_delete<Field>());
    }
    fields_.clear();
}

// A field without its begin is none: its other marks forget it. It stays listed until all fields
// are handed over, since a paragraph that goes may take very many with it.
void StoryFields::Forget(FieldNode& mark) {
    Field* field = mark.GetField();
    // A mark whose field was forgotten earlier ends here, as its link was cut below.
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
    field->SetBeginNode(nullptr);
}

bool StoryFields::IsForgotten(const Field& field) {
    return !field.GetBeginNode();
}

}  // namespace qro_write_filter
