/*
 * Reads the code and the result of a story's fields out of its contents, using the positions of
 * the three field marks.
 */
#include "support/FieldTexts.h"

#include "base/characters/Utf8.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace test_support {

std::vector<std::string> DescribeFields(const qro_write::Story& story) {
    const auto read = [&story](int start, int end) {
        std::u16string text;
        auto length = static_cast<uint64_t>(end - start);
        story.GetRootNode()->FillContents(text, static_cast<uint64_t>(start), length);
        return qro_base::ToUtf8(text);
    };
    std::vector<std::string> found;
    // The marks themselves are left out: with begin at 4, separator at 11 and end at 13, the code
    // is 5 to 10 and the result is 12.
    for (const qro_write::Field* field : story.GetFieldManager().GetAllFields())
        found.push_back(read(field->GetBeginPos() + 1, field->GetSeparatorPos()) + "|" +
                        read(field->GetSeparatorPos() + 1, field->GetEndPos()));
    return found;
}

}  // namespace test_support
