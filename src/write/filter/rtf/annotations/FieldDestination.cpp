#include "write/filter/rtf/annotations/FieldDestination.h"

#include <algorithm>

#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/FormatWords.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/filter/rtf/story/StoryDestination.h"
#include "write/model/annotations/Field.h"

namespace qro_write_filter {

namespace {

// Its text stands in the story, too.
class InstructionDestination final : public StoryDestination {
public:
    InstructionDestination(RTFContext& context, FieldDestination& field)
        : StoryDestination(context), field_(field) {}

    void OnText(std::u16string_view text) override {
        field_.TakeInstruction(text);
        StoryDestination::OnText(text);
    }

private:
    FieldDestination& field_;
};

class FormFieldDestination final : public Destination {
public:
    FormFieldDestination(RTFContext& context, FieldDestination& field)
        : Destination(context), field_(field) {}

    void OnWord(const ControlWord& word) override {
        if (word.word == RTFWord::FFRES)
            result_ = word.value;
        else if (word.word == RTFWord::FFDEFRES)
            defaultResult_ = word.value;
    }

    void OnEnd() override {
        constexpr int DEFAULT = 25;
        field_.SetChecked((result_ == DEFAULT ? defaultResult_ : result_) == 1);
    }

private:
    FieldDestination& field_;
    int result_ = 0;
    int defaultResult_ = 0;
};

}  // namespace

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
    return std::make_unique<InstructionDestination>(context, *field);
}

std::unique_ptr<Destination> FieldDestination::MakeFormField(RTFContext& context,
                                                             const ControlWord&) {
    FieldDestination* field = Find(context);
    return field ? std::make_unique<FormFieldDestination>(context, *field) : nullptr;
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
    if (IsCheckBox())
        story_.builder.EndCheckBox(isChecked_, GetRunFormat());
    else
        story_.builder.EndField(GetRunFormat());
}

bool FieldDestination::IsCheckBox() const {
    const size_t start = std::min(instruction_.find_first_not_of(u' '), instruction_.size());
    return std::u16string_view(instruction_).substr(start).starts_with(u"FORMCHECKBOX");
}

int FieldDestination::GetRunFormat() const {
    RTFContext& context = GetContext();
    return context.GetFormats().GetRunFormat(context.GetState());
}

}  // namespace qro_write_filter
