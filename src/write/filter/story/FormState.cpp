/*
 * Derives the text that a check box or drop-down shows from its data, and tells whether a field's
 * stored result is exactly that text.
 */
#include "write/filter/story/FormState.h"

#include "text/nodes/ParagraphNode.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FormData.h"

namespace qro_write_filter {

std::u16string FormState::MakeCheckBox(bool checked) {
    return {qro_write::CHECK_BOXES[checked]};
}

std::u16string FormState::MakeDropDown(const std::vector<std::u16string>& entries,
                                       std::optional<int> chosen) {
    if (entries.empty())
        return {};
    const int count = static_cast<int>(entries.size());
    // A missing, negative or too large choice falls back to the first entry: with three entries, 2
    // picks the last and 3 the first.
    return chosen && *chosen >= 0 && *chosen < count ? entries[*chosen] : entries.front();
}

bool FormState::IsWholeResult(const qro_write::Field& field, std::u16string_view state) {
    const qro_text::Node* separator = field.GetSeparatorNode();
    const qro_text::Node* end = field.GetEndNode();
    if (state.empty() || !separator || !end || separator->GetParent() != end->GetParent())
        return false;
    // The result lies strictly between the two marks: with the separator at 4, a state of one
    // character needs the end at 6.
    const int start = separator->GetStart() + 1;
    if (end->GetStart() - start != static_cast<int>(state.size()))
        return false;
    std::u16string result(state.size(), u'\0');
    static_cast<const qro_text::ParagraphNode*>(end->GetParent())
        ->GetText()
        .CopyTo(start, static_cast<int>(state.size()), result.data());
    return result == state;
}

}  // namespace qro_write_filter
