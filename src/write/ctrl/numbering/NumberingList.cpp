#include "write/ctrl/numbering/NumberingList.h"

#include "text/NodeUtils.h"
#include "text/ParagraphNode.h"

namespace qro_write_ctrl {

using qro_text::NodeUtils;

void NumberingList::Add(const Item& item) {
    const int index = FindBehind(NodeUtils::GetAbsStart(*item.paragraph));
    if (index > 0 && items_[index - 1].paragraph == item.paragraph) {
        Item& known = items_[index - 1];
        if (known.instanceIndex == item.instanceIndex && known.level == item.level)
            return;
        TakeBack(index - 1);
        known = item;
        return;
    }
    TakeBack(index);
    items_.Insert(index, item);
}

void NumberingList::Remove(const qro_text::ParagraphNode& paragraph) {
    const int index = FindBehind(NodeUtils::GetAbsStart(paragraph)) - 1;
    if (index < 0 || items_[index].paragraph != &paragraph)
        return;
    TakeBack(index);
    items_.Remove(index);
}

void NumberingList::Count() {
    while (countedItems_ < items_.Size())
        CountItem(items_[countedItems_++]);
}

int NumberingList::FindBehind(int position) const {
    int first = 0;
    int behind = items_.Size();
    while (first < behind) {
        const int middle = first + (behind - first) / 2;
        if (NodeUtils::GetAbsStart(*items_[middle].paragraph) <= position)
            first = middle + 1;
        else
            behind = middle;
    }
    return first;
}

void NumberingList::TakeBack(int firstIndex) {
    while (countedItems_ > firstIndex) {
        const Item& item = items_[--countedItems_];
        for (int level = 0; level <= item.level; ++level)
            levels_[level].Deregister(*item.paragraph);
    }
}

// The paragraph also counts at upper levels that have had none since the level above them last did.
void NumberingList::CountItem(const Item& item) {
    const int position = NodeUtils::GetAbsStart(*item.paragraph);
    const qro_write::NumberingIns* instance = instances_.Get(item.instanceIndex);
    int parentPosition = -1;
    for (int level = 0; level <= item.level; ++level) {
        NumberingOrderInfo& order = levels_[level];
        if (level < item.level) {
            const auto* parent = order.GetParagraphNodeByIndex(order.GetParagraphNodeCount() - 1);
            if (parent && NodeUtils::GetAbsStart(*parent) >= parentPosition) {
                parentPosition = NodeUtils::GetAbsStart(*parent);
                continue;
            }
            parentPosition = position;
        }
        order.Register(*item.paragraph, item.instanceIndex, instance->GetStartOverride(level));
    }
}

}  // namespace qro_write_ctrl
