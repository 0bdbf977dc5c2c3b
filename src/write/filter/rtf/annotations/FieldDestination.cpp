/*
 * Builds a field in the story out of nested groups that find their FieldDestination through the
 * context. MakeInstruction notes the run format and puts the field among the story's
 * waitingFields; Begin then opens it in the builder, and hasBegun_ records that. MakeResult or, at
 * the latest, OnEnd takes it off that list, and the builder is told to separate and end only a
 * field that has begun. The instruction text goes both into the story and into instruction_, from
 * which MakeForm and MakeShownText work out the form data and a text for an empty result.
 */
#include "write/filter/rtf/annotations/FieldDestination.h"

#include <algorithm>
#include <string>

#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/TextCollector.h"
#include "write/filter/rtf/formats/FormatWords.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/filter/rtf/story/StoryDestination.h"
#include "write/filter/story/PhoneticGuide.h"
#include "write/model/annotations/Field.h"

namespace qro_write_filter {

namespace {

// Its text stands in the story, too.
class InstructionDestination final : public StoryDestination {
public:
    InstructionDestination(RTFContext& context, FieldDestination& field)
        : StoryDestination(context), field_(field) {}

private:
    void AddText(std::u16string_view text) override {
        field_.TakeInstruction(text);
        StoryDestination::AddText(text);
    }

    FieldDestination& field_;
};

class ResultDestination final : public StoryDestination {
public:
    ResultDestination(RTFContext& context, const FieldDestination& field)
        : StoryDestination(context), field_(field) {}

    void OnEnd() override {
        // Only a result that got no text of its own gets one made for it, straight through the
        // base class.
        const std::u16string text = isEmpty_ ? field_.MakeShownText() : std::u16string();
        if (!text.empty())
            StoryDestination::AddText(text);
    }

private:
    void AddText(std::u16string_view text) override {
        isEmpty_ = false;
        StoryDestination::AddText(text);
    }

    const FieldDestination& field_;
    bool isEmpty_ = true;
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
        // This value of FFRES stands for the default: with FFRES 25 and FFDEFRES 2 the result is
        // 2, with FFRES 1 it is 1.
        constexpr int DEFAULT = 25;
        field_.SetFormResult(result_ == DEFAULT ? defaultResult_ : result_);
    }

private:
    FieldDestination& field_;
    int result_ = 0;
    int defaultResult_ = 0;
};

class FormEntryDestination final : public TextCollector {
public:
    FormEntryDestination(RTFContext& context, FieldDestination& field)
        : TextCollector(context), field_(field) {}

private:
    void OnWholeText(std::u16string& text) override { field_.AddFormEntry(std::move(text)); }

    FieldDestination& field_;
};

}  // namespace

FieldDestination::FieldDestination(RTFContext& context)
    : Destination(context), story_(context.GetStory()) {}

FieldDestination* FieldDestination::Find(const RTFContext& context) {
    auto* field = context.FindDestination<FieldDestination>();
    // Inside a note, say, the innermost field may belong to the outer story; using it from here
    // would mix two stories.
    return field && &field->story_ == &field->GetContext().GetStory() ? field : nullptr;
}

std::unique_ptr<Destination> FieldDestination::MakeInstruction(RTFContext& context,
                                                               const ControlWord&) {
    FieldDestination* field = Find(context);
    // A format that is set means that the field has had its instruction, so a second one is
    // skipped.
    if (!field || field->runFormat_)
        return nullptr;
    field->runFormat_ = field->GetRunFormat();
    // The list holds a plain pointer, so EndInstruction must run before the field is destroyed.
    field->story_.waitingFields.push_back(field);
    return std::make_unique<InstructionDestination>(context, *field);
}

// Needs the format that MakeInstruction sets; an empty runFormat_ must not be read here.
void FieldDestination::Begin() {
    hasBegun_ = true;
    story_.builder.BeginField(*runFormat_).SetFlag(qro_write::Field::FLAG_LOCKED, isLocked_);
}

std::unique_ptr<Destination> FieldDestination::MakeFormField(RTFContext& context,
                                                             const ControlWord&) {
    FieldDestination* field = Find(context);
    return field ? std::make_unique<FormFieldDestination>(context, *field) : nullptr;
}

std::unique_ptr<Destination> FieldDestination::MakeFormEntry(RTFContext& context,
                                                             const ControlWord&) {
    FieldDestination* field = Find(context);
    return field ? std::make_unique<FormEntryDestination>(context, *field) : nullptr;
}

std::unique_ptr<Destination> FieldDestination::MakeResult(RTFContext& context, const ControlWord&) {
    FieldDestination* field = Find(context);
    // A field that hasn't begun has no marks to put the result between.
    if (!field || !field->EndInstruction())
        return std::make_unique<StoryDestination>(context);
    field->story_.builder.SeparateField(field->GetRunFormat());
    return std::make_unique<ResultDestination>(context, *field);
}

void FieldDestination::OnWord(const ControlWord& word) {
    if (word.word == RTFWord::FLDLOCK)
        isLocked_ = true;
    else
        ApplyFormatWord(word, GetContext());
}

// May run twice, for the result and for the end: erasing a field that is no longer listed does
// nothing.
bool FieldDestination::EndInstruction() {
    std::erase(story_.waitingFields, this);
    return hasBegun_;
}

void FieldDestination::OnEnd() {
    if (!EndInstruction()) {
        story_.DropDoubtfulText();
        return;
    }
    // One without a result has an empty one.
    story_.builder.SeparateField(GetRunFormat());
    story_.builder.EndFormField(MakeForm(), GetRunFormat());
}

qro_write::FormData FieldDestination::MakeForm() const {
    const std::u16string_view instruction = GetInstruction();
    if (instruction.starts_with(u"FORMCHECKBOX"))
        return {{0, "checkBox", {}},
                {1, "sizeAuto", {}},
                {1, "checked", {{"val", formResult_ == 1 ? u"1" : u"0"}}}};
    if (!instruction.starts_with(u"FORMDROPDOWN"))
        return {};
    // A formResult_ of 2 is written as the text "2"; the entries follow in the order in which they
    // were added.
    const std::u16string result = qro_base::ToUtf16(std::to_string(formResult_));
    qro_write::FormData form = {{0, "ddList", {}}, {1, "result", {{"val", result}}}};
    for (const std::u16string& entry : formEntries_)
        form.push_back({1, "listEntry", {{"val", entry}}});
    return form;
}

std::u16string FieldDestination::MakeShownText() const {
    constexpr std::u16string_view SYMBOL = u"SYMBOL ";
    constexpr int BYTE_COUNT = 0x100;
    const std::u16string_view instruction = GetInstruction();
    // The end is cut first, so that begin still counts from the start of the instruction: with
    // begin 3 and end 5 two characters are left.
    if (const std::optional<PhoneticGuide> guide = PhoneticGuide::Parse(instruction))
        return std::u16string(instruction.substr(0, guide->text.end).substr(guide->text.begin));
    if (!instruction.starts_with(SYMBOL))
        return {};
    // The view reaches to the end of instruction_, so the text behind the pointer is terminated by
    // a zero.
    const int code = qro_base::atoi_utf16(instruction.data() + SYMBOL.size());
    // Zero, a negative number and anything above one UTF-16 unit give no text.
    if (code <= 0 || code > UINT16_MAX)
        return {};
    // From 256 on the number is the UTF-16 unit itself: 960 gives U+03C0.
    if (code >= BYTE_COUNT)
        return {static_cast<char16_t>(code)};
    // It is written in the character set of its font.
    RTFContext& context = GetContext();
    TextDecoder& decoder = context.GetDecoder();
    decoder.SetFontCharset(context.GetFontCharset());
    const char byte = static_cast<char>(code);
    decoder.AddBytes({&byte, 1});
    return decoder.Take();
}

std::u16string_view FieldDestination::GetInstruction() const {
    // Only spaces or nothing at all gives npos, which is cut to the size, so the answer is an
    // empty view.
    const size_t start = std::min(instruction_.find_first_not_of(u' '), instruction_.size());
    return std::u16string_view(instruction_).substr(start);
}

int FieldDestination::GetRunFormat() const {
    RTFContext& context = GetContext();
    return context.GetFormats().GetRunFormat(context.GetState());
}

}  // namespace qro_write_filter
