#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "write/filter/rtf/Destination.h"
#include "write/model/annotations/FormData.h"

namespace qro_write_filter {

class RTFStory;

// \field: its instruction and its result are text of the story, between the marks of the field. A
// result without an instruction is ordinary text.
class FieldDestination final : public Destination {
public:
    // \fldinst. Its group is skipped where no field waits for an instruction.
    static std::unique_ptr<Destination> MakeInstruction(RTFContext& context, const ControlWord&);
    // \fldrslt.
    static std::unique_ptr<Destination> MakeResult(RTFContext& context, const ControlWord&);

    // \formfield: what the result of a check box or a drop-down list is made of.
    static std::unique_ptr<Destination> MakeFormField(RTFContext& context, const ControlWord&);
    // \ffl, an entry of such a list.
    static std::unique_ptr<Destination> MakeFormEntry(RTFContext& context, const ControlWord&);

    explicit FieldDestination(RTFContext& context);

    // Its instruction has something in it.
    void Begin();
    void TakeInstruction(std::u16string_view text) { instruction_ += text; }
    void SetFormResult(int result) { formResult_ = result; }
    void AddFormEntry(std::u16string entry) { formEntries_.push_back(std::move(entry)); }
    // What an empty result shows, in the formats in force. Files leave it to their readers to write
    // the character that a SYMBOL field names, and the text below a phonetic guide.
    std::u16string MakeShownText() const;

    void OnWord(const ControlWord& word) override;
    void OnEnd() override;

private:
    // The innermost one, unless another story lies in between.
    static FieldDestination* Find(const RTFContext& context);

    // Whether there was one.
    bool EndInstruction();
    qro_write::FormData MakeForm() const;
    // From its first word on.
    std::u16string_view GetInstruction() const;
    int GetRunFormat() const;

    RTFStory& story_;
    // Where \fldinst stood; nothing before.
    std::optional<int> runFormat_;
    bool hasBegun_ = false;
    bool isLocked_ = false;
    int formResult_ = 0;
    std::vector<std::u16string> formEntries_;
    std::u16string instruction_;
};

}  // namespace qro_write_filter
