#pragma once

#include <map>
#include <optional>
#include <unordered_map>
#include <vector>

#include "base/NonCopyable.h"
#include "write/ctrl/numbering/NumberingList.h"
#include "write/ctrl/story/TextStretch.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// How the list paragraphs of one story count. Lists of one definition continue each other.
class NumberingContext : public qro_base::NonCopyable {
public:
    // The order at a level whose upper level has no paragraph yet.
    static constexpr int NO_ORDER = -2;

    explicit NumberingContext(const qro_write::NumberingManager& numbering)
        : numbering_(numbering) {}

    // Tell of a paragraph that is in a list, and of one that no longer is or will leave the story.
    // Call Count behind the last change, before any question. Only levels from 0 to 8 count.
    void Register(const qro_write::NumberingIns& instance, qro_text::ParagraphNode& paragraph,
                  int instanceIndex, int level);
    // False for a paragraph that wasn't registered.
    bool Deregister(const qro_text::ParagraphNode& paragraph);
    void Count();
    // Whether paragraphs may have other numbers than when this was last asked. Changes of a list's
    // definition don't tell here.
    bool TakeChange();

    // How many items come before the one at the position since the level last started. The number
    // of the item is this plus the level's start value, or this alone under a start override.
    int GetOrder(const qro_write::NumberingIns& instance, int position, int level) const;
    bool IsStartOverride(const qro_write::NumberingIns& instance, int position, int level) const;

    // From the first paragraph of a definition to the last one; none when it has no paragraph.
    std::optional<TextStretch> FindStretch(int definitionIndex) const;
    // Empty when nothing counts there.
    const NumberingOrderInfo& GetNumberingOrderInfo(int definitionIndex, int level) const;
    // The level format that the list or else its definition has for the level, -1 for none.
    int GetFormatIndex(const qro_write::NumberingIns& instance, int level) const;
    // The level whose paragraphs make this level start again, -1 when it never does.
    int GetRestartLevelOrder(int formatIndex, int level) const;

private:
    const qro_write::NumberingManager& numbering_;
    std::map<int, NumberingList> lists_;  // by definition
    std::unordered_map<const qro_text::ParagraphNode*, int> definitions_;
    std::vector<NumberingList::Item> known_;  // as of the last question
};

}  // namespace qro_write_ctrl
