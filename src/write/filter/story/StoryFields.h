#pragma once

#include <cstddef>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "write/model/Forward.h"
#include "write/model/annotations/FormData.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_filter {

class ContentFrames;

// Puts the marks of fields into the open paragraph, and hands the fields to their stories. A field
// that never ends is complete as it is: the document repairs it after opening.
class StoryFields {
public:
    StoryFields(const ContentFrames& frames, const qro_write::FormatManager& formats)
        : frames_(frames), formats_(formats) {}

    // Each appends a mark to the paragraph and answers it, null when there is none to append.
    qro_write::FieldNode* Begin(qro_text::ParagraphNode& paragraph, int runFormat);
    qro_write::FieldNode* Separate(qro_text::ParagraphNode& paragraph, int runFormat);
    qro_write::FieldNode* End(qro_text::ParagraphNode& paragraph, int runFormat);
    // For a field that begins in deleted text: its other marks, which may stand outside, are passed
    // over.
    void BeginDeleted() { state_.openFields.push_back(nullptr); }

    // The innermost open field, or null.
    qro_write::Field* GetOpen() const;
    // The data of the innermost open field. The state in them becomes its result when there is none
    // at its end.
    void SetForm(const qro_write::FormData& form);

    // No field reaches into the text of a shape inside it, or out of that.
    void Save();
    void Restore();

    // Hands the fields to the stories that they are in.
    void Register(const qro_write::Document& document);
    // Called with a mark that is about to be deleted.
    void Forget(qro_write::FieldNode& mark);

private:
    // `depth` is the count of open fields with its own.
    struct FormField {
        size_t depth;
        std::u16string state;
    };

    struct State {
        // The fields that haven't ended, innermost last. Deleted ones are null.
        std::vector<qro_write::Field*> openFields;
        // Those of them with a state, innermost last.
        std::vector<FormField> formFields;
    };

    static bool IsForgotten(const qro_write::Field& field);
    void ShowFormState(qro_text::ParagraphNode& paragraph, int runFormat);

    const ContentFrames& frames_;  // tells the story
    const qro_write::FormatManager& formats_;
    State state_;
    std::vector<State> savedStates_;
    // By the ids of their stories, in document order.
    std::map<int, std::vector<qro_write::Field*>> fields_;
};

}  // namespace qro_write_filter
