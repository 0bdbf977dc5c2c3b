/*
 * Keeps a list's paragraphs in two stacks that meet at a text position: those before it are
 * counted, those behind it wait. CountUpTo moves that position, taking back or counting one
 * paragraph at a time, and Add and Remove first move it to the paragraph they change. Positions
 * are read from the nodes each time, so a paragraph must be removed while it is still in the
 * story.
 */
#include "write/ctrl/numbering/NumberingList.h"

#include <algorithm>
#include <limits>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_write_ctrl {

namespace {

int GetStart(const NumberingList::Item& item) {
    return qro_text::NodeUtils::GetAbsStart(*item.paragraph);
}

}  // namespace

void NumberingList::Add(const Item& item) {
    const int position = GetStart(item);
    // Without this, repeating a known paragraph would take back the count of everything behind it.
    if (IsCounted(item, position))
        return;
    CountUpTo(position);
    // If the paragraph was there before, counted or not, it is now the last one waiting. Its old
    // entry must go, or it would count twice.
    if (!waiting_.empty() && waiting_.back().paragraph == item.paragraph)
        waiting_.pop_back();
    CountItem(item);
}

void NumberingList::Remove(const qro_text::ParagraphNode& paragraph) {
    CountUpTo(qro_text::NodeUtils::GetAbsStart(paragraph));
    if (!waiting_.empty() && waiting_.back().paragraph == &paragraph)
        waiting_.pop_back();
}

void NumberingList::Count() {
    CountUpTo(std::numeric_limits<int>::max());
}

bool NumberingList::IsCounted(const Item& item, int position) const {
    const auto found = std::partition_point(
        counted_.begin(), counted_.end(),
        [position](const Item& counted) { return GetStart(counted) < position; });
    return found != counted_.end() && found->paragraph == item.paragraph &&
           found->instanceIndex == item.instanceIndex && found->level == item.level;
}

void NumberingList::CountUpTo(int position) {
    while (!counted_.empty() && GetStart(counted_.back()) >= position) {
        const Item item = counted_.back();
        // CountItem may have entered the paragraph at upper levels too.
        for (int level = 0; level <= item.level; ++level)
            levels_[level].Deregister(*item.paragraph);
        waiting_.push_back(item);
        counted_.pop_back();
    }
    while (!waiting_.empty() && GetStart(waiting_.back()) < position) {
        const Item item = waiting_.back();
        waiting_.pop_back();
        CountItem(item);
    }
}

// The paragraph also counts at upper levels that have had none since the level above them last did.
void NumberingList::CountItem(const Item& item) {
    const int position = GetStart(item);
    const qro_write::NumberingIns* instance = instances_.Get(item.instanceIndex);
    int parentPosition = -1;
    for (int level = 0; level <= item.level; ++level) {
        NumberingOrderInfo& order = levels_[level];
        if (level < item.level) {
            // Take paragraphs at levels 0, 1, 0 and 2, starting at 0, 10, 20 and 30. For the last
            // one, level 0 has its parent at 20, but that of level 1 at 10 lies before it, so the
            // paragraph counts at level 1 as well as at level 2.
            const auto* parent = order.GetParagraphNodeByIndex(order.GetParagraphNodeCount() - 1);
            const int start = parent ? qro_text::NodeUtils::GetAbsStart(*parent) : -1;
            if (parent && start >= parentPosition) {
                parentPosition = start;
                continue;
            }
            parentPosition = position;
        }
        order.Register(*item.paragraph, item.instanceIndex, instance->GetStartOverride(level));
    }
    counted_.push_back(item);
}

}  // namespace qro_write_ctrl
