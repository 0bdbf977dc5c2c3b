#pragma once

#include <map>
#include <optional>
#include <string>

#include "base/NonCopyable.h"
#include "write/filter/rtf/story/RTFTables.h"
#include "write/filter/rtf/styles/ListText.h"
#include "write/filter/story/StoryBuilder.h"

namespace qro_write_filter {

// A story that an RTF file is filling: the body, a header, a note, the text of a shape.
class RTFStory : public qro_base::NonCopyable {
public:
    RTFStory(qro_write::Document& document, qro_write::Story& story) : builder(document, story) {}

    StoryBuilder builder;
    RTFTables tables{builder};
    ListText listText;

    // The note whose text this is, null in other stories.
    qro_write::Note* note = nullptr;
    // That of the last \chftn, until its note comes.
    std::optional<int> noteNumberFormat;
    // Those whose end is still to come, by their names.
    std::map<std::u16string, StoryBookmark> openBookmarks;
};

}  // namespace qro_write_filter
