#include "write/filter/rtf/annotations/FieldDestination.h"

#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/FormatWords.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/filter/rtf/story/StoryDestination.h"
#include "write/model/annotations/Field.h"

namespace qro_write_filter {

FieldDestination::FieldDestination(RTFContext& context)
    : Destination(context), story_(context.GetStory()) {}

FieldDestination* FieldDestination::Find(const RTFContext& context) {
    auto* field = context.FindDestination<FieldDestination>();
    return field && &field->story_ == &field->GetContext().GetStory() ? field : nullptr;
}

std::unique_ptr<Destination> FieldDestination::MakeInstruction(RTFContext& context,
                                                               const ControlWord&) {
    FieldDestination* field = Find(context);
    if (!field || field->hasBegun_)
        return nullptr;
    field->hasBegun_ = true;
    field->story_.listText.Release(context);
    field->story_.builder.BeginField(field->GetRunFormat())
        .SetFlag(qro_write::Field::FLAG_LOCKED, field->isLocked_);
    return std::make_unique<StoryDestination>(context);
}

std::unique_ptr<Destination> FieldDestination::MakeResult(RTFContext& context, const ControlWord&) {
    if (const FieldDestination* field = Find(context); field && field->hasBegun_)
        field->story_.builder.SeparateField(field->GetRunFormat());
    return std::make_unique<StoryDestination>(context);
}

void FieldDestination::OnWord(const ControlWord& word) {
    if (word.word == RTFWord::FLDLOCK)
        isLocked_ = true;
    else
        ApplyFormatWord(word, GetContext());
}

void FieldDestination::OnEnd() {
    if (!hasBegun_)
        return;
    // One without a result has an empty one.
    story_.builder.SeparateField(GetRunFormat());
    story_.builder.EndField(GetRunFormat());
}

int FieldDestination::GetRunFormat() const {
    RTFContext& context = GetContext();
    return context.GetFormats().GetRunFormat(context.GetState());
}

}  // namespace qro_write_filter
