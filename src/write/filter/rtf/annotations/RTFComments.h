#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/story/StoryRange.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// The comments of a file. What belongs to one stands in several groups around the text, which are
// tied together by a number.
class RTFComments : public qro_base::NonCopyable {
public:
    StoryRange& GetRange(int number) { return ranges_[number]; }
    // Of the next comment that ends.
    std::u16string& GetInitials() { return initials_; }
    std::u16string& GetAuthor() { return author_; }

    // A comment ends. It is the document's already.
    void Add(qro_write::Comment& comment, int number);
    // Gives the comments their ranges, once all text is there.
    void SetRanges(qro_write::Document& document);

private:
    std::map<int, StoryRange> ranges_;
    std::u16string initials_;
    std::u16string author_;
    std::vector<std::pair<int, qro_write::Comment*>> comments_;
};

}  // namespace qro_write_filter
