#include "write/ctrl/numbering/NumberingOrderInfo.h"

#include <algorithm>

#include "text/NodeUtils.h"
#include "text/ParagraphNode.h"

namespace qro_write_ctrl {

using qro_text::NodeUtils;

void NumberingOrderInfo::Register(qro_text::ParagraphNode& paragraph, int instanceIndex,
                                  std::optional<int> startOverride) {
    paragraphs_.Append(&paragraph);
    if (startOverride && overridingInstances_.insert(instanceIndex).second)
        startOverrides_.push_back({instanceIndex, &paragraph, *startOverride});
}

void NumberingOrderInfo::Deregister(const qro_text::ParagraphNode& paragraph) {
    const int last = paragraphs_.Size() - 1;
    if (last < 0 || paragraphs_[last] != &paragraph)
        return;
    paragraphs_.Remove(last);
    if (!startOverrides_.empty() && startOverrides_.back().anchor == &paragraph) {
        overridingInstances_.erase(startOverrides_.back().instanceIndex);
        startOverrides_.pop_back();
    }
}

qro_text::ParagraphNode* NumberingOrderInfo::GetParagraphNodeByIndex(int index) const {
    return index >= 0 && index < paragraphs_.Size() ? paragraphs_[index] : nullptr;
}

int NumberingOrderInfo::GetIndexOf(const qro_text::ParagraphNode& paragraph) const {
    return NodeUtils::SearchParagraphIndex(paragraphs_, paragraph);
}

qro_text::ParagraphNode* NumberingOrderInfo::GetParagraphNode(int position) const {
    return GetParagraphNodeByIndex(GetChildOrder(position) - 1);
}

int NumberingOrderInfo::GetChildOrder(int position) const {
    return NodeUtils::SearchParagraphRangeIndex(paragraphs_, position) + 1;
}

const NumberingOrderInfo::StartOverride* NumberingOrderInfo::FindStartOverride(int position) const {
    const auto behind = std::partition_point(
        startOverrides_.begin(), startOverrides_.end(), [position](const StartOverride& start) {
            return NodeUtils::GetAbsStart(*start.anchor) <= position;
        });
    return behind == startOverrides_.begin() ? nullptr : &behind[-1];
}

}  // namespace qro_write_ctrl
