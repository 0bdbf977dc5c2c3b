#include "write/ctrl/numbering/NumberingOrderInfo.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_write_ctrl {

using qro_text::NodeUtils;

void NumberingOrderInfo::Register(qro_text::ParagraphNode& paragraph, int instanceIndex,
                                  std::optional<int> startOverride) {
    paragraphs_.push_back(&paragraph);
    if (startOverride && overridingInstances_.insert(instanceIndex).second)
        startOverrides_.push_back({instanceIndex, &paragraph, *startOverride});
}

void NumberingOrderInfo::Deregister(const qro_text::ParagraphNode& paragraph) {
    if (paragraphs_.empty() || paragraphs_.back() != &paragraph)
        return;
    paragraphs_.pop_back();
    if (!startOverrides_.empty() && startOverrides_.back().anchor == &paragraph) {
        overridingInstances_.erase(startOverrides_.back().instanceIndex);
        startOverrides_.pop_back();
    }
}

qro_text::ParagraphNode* NumberingOrderInfo::GetParagraphNodeByIndex(int index) const {
    return index >= 0 && index < GetParagraphNodeCount() ? paragraphs_[index] : nullptr;
}

int NumberingOrderInfo::GetIndexOf(const qro_text::ParagraphNode& paragraph) const {
    const int index = GetChildOrder(NodeUtils::GetAbsStart(paragraph)) - 1;
    return GetParagraphNodeByIndex(index) == &paragraph ? index : -1;
}

qro_text::ParagraphNode* NumberingOrderInfo::GetParagraphNode(int position) const {
    return GetParagraphNodeByIndex(GetChildOrder(position) - 1);
}

int NumberingOrderInfo::GetChildOrder(int position) const {
    const auto behind = std::partition_point(paragraphs_.begin(), paragraphs_.end(),
                                             [position](const qro_text::ParagraphNode* node) {
                                                 return NodeUtils::GetAbsStart(*node) <= position;
                                             });
    return static_cast<int>(behind - paragraphs_.begin());
}

const NumberingOrderInfo::StartOverride* NumberingOrderInfo::FindStartOverride(int position) const {
    const auto behind = std::partition_point(
        startOverrides_.begin(), startOverrides_.end(), [position](const StartOverride& start) {
            return NodeUtils::GetAbsStart(*start.anchor) <= position;
        });
    return behind == startOverrides_.begin() ? nullptr : &behind[-1];
}

}  // namespace qro_write_ctrl
