#pragma once

#include <algorithm>

#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/filter/rtf/story/StoryDestination.h"

namespace qro_write_filter {

// \nesttableprops: the definition and the end of a row of a table inside a table.
class NestedRowDestination final : public StoryDestination {
public:
    using StoryDestination::StoryDestination;

private:
    int GetRowDepth() const override {
        return std::max(GetContext().GetStory().tables.GetDepth(), 2);
    }
};

}  // namespace qro_write_filter
