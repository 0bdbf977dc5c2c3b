#pragma once

#include <memory>

#include "write/filter/rtf/story/StoryDestination.h"

namespace qro_write_filter {

// \header, \footerf and the like: the text of a header or footer, for this section and all that
// follow without one of their own. The paragraph in which it stands goes on behind it.
class HeaderDestination final : public StoryDestination {
public:
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word) {
        return std::make_unique<HeaderDestination>(context, word.word);
    }

    HeaderDestination(RTFContext& context, RTFWord word);

    void OnEnd() override;
};

}  // namespace qro_write_filter
