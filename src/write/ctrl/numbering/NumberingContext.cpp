/*
 * Keeps the numbered paragraphs in one list per definition and works out their numbers from it.
 * Two maps have to agree: one tells the definition of a paragraph, the other holds the lists, and
 * registering and deregistering change both. A number is the distance from where its level last
 * started, through a paragraph of a higher level or a start override, plus the value of that
 * override.
 */
#include "write/ctrl/numbering/NumberingContext.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <utility>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::NodeUtils;
using qro_write::NumberingDef;

void NumberingContext::Register(const qro_write::NumberingIns& instance,
                                qro_text::ParagraphNode& paragraph, int instanceIndex, int level) {
    const auto& instances = numbering_.GetNumberingInstances();
    const int definition = instance.GetDefinitionIndex();
    const auto known = definitions_.find(&paragraph);
    // The map remembers a single definition per paragraph, so the paragraph has to leave its old
    // list before that entry is overwritten.
    if (known != definitions_.end() && known->second != definition)
        Deregister(paragraph);
    if (!NumberingDef::IsLevel(level) || instanceIndex < 0 || instanceIndex >= instances.GetSize())
        return;
    definitions_[&paragraph] = definition;
    // The first paragraph of a definition creates its list; later ones join the existing list.
    lists_.try_emplace(definition, instances).first->second.Add({&paragraph, instanceIndex, level});
}

bool NumberingContext::Deregister(const qro_text::ParagraphNode& paragraph) {
    const auto known = definitions_.find(&paragraph);
    if (known == definitions_.end())
        return false;
    lists_.at(known->second).Remove(paragraph);
    definitions_.erase(known);
    return true;
}

void NumberingContext::Count() {
    for (auto& [definition, list] : lists_)
        list.Count();
}

// Compares the items with those of the last call and keeps the new ones, so a second call without
// a change in between answers false.
bool NumberingContext::TakeChange() {
    std::vector<NumberingList::Item> items;
    items.reserve(definitions_.size());
    for (const auto& [definition, list] : lists_)
        items.insert(items.end(), list.GetItems().begin(), list.GetItems().end());
    const bool isChanged = items != known_;
    known_ = std::move(items);
    return isChanged;
}

int NumberingContext::GetOrder(const qro_write::NumberingIns& instance, int position,
                               int level) const {
    const NumberingOrderInfo& order = GetNumberingOrderInfo(instance.GetDefinitionIndex(), level);

    // The first paragraph that counts since the level last started.
    int first = 0;
    const int restartLevel = GetRestartLevelOrder(GetFormatIndex(instance, level), level);
    if (restartLevel >= 0) {
        const qro_text::ParagraphNode* parent =
            GetNumberingOrderInfo(instance.GetDefinitionIndex(), restartLevel)
                .GetParagraphNode(position);
        // Without a paragraph of the restarting level, there is nothing to count from.
        if (!parent)
            return NO_ORDER;
        // Counts the paragraphs of this level before the parent. If there are 2, first is 2, and a
        // position with the child order 4 has the index 3 and gets 1, as orders start at 0.
        first = order.GetChildOrder(NodeUtils::GetAbsStart(*parent) - 1);
    }

    int64_t start = 0;
    if (const auto* startOverride = order.FindStartOverride(position)) {
        start = startOverride->value;
        // The later of the two starts counts. With a value of 5, the anchor itself gets 5 and the
        // next paragraph 6.
        first = std::max(first, order.GetIndexOf(*startOverride->anchor));
    }
    // Never below first, so the difference can't be negative.
    const int index = std::max(order.GetChildOrder(position) - 1, first);
    // The sum is made in 64 bits, because an override near the largest int would overflow with the
    // next paragraph.
    return static_cast<int>(
        std::min<int64_t>(start + index - first, std::numeric_limits<int>::max()));
}

bool NumberingContext::IsStartOverride(const qro_write::NumberingIns& instance, int position,
                                       int level) const {
    return GetNumberingOrderInfo(instance.GetDefinitionIndex(), level).FindStartOverride(position);
}

std::optional<TextStretch> NumberingContext::FindStretch(int definitionIndex) const {
    std::optional<TextStretch> stretch;
    for (const auto& [paragraph, definition] : definitions_) {
        if (definition != definitionIndex)
            continue;
        const int start = NodeUtils::GetAbsStart(*paragraph);
        const int end = start + static_cast<int>(paragraph->GetSize());
        stretch = {std::min(stretch ? stretch->start : start, start),
                   std::max(stretch ? stretch->end : end, end)};
    }
    return stretch;
}

const NumberingOrderInfo& NumberingContext::GetNumberingOrderInfo(int definitionIndex,
                                                                  int level) const {
    // Static, so that the returned reference stays valid for an unknown definition or level.
    static const NumberingOrderInfo NOTHING;
    const auto list = lists_.find(definitionIndex);
    return list != lists_.end() && NumberingDef::IsLevel(level) ? list->second.GetLevel(level)
                                                                : NOTHING;
}

int NumberingContext::GetFormatIndex(const qro_write::NumberingIns& instance, int level) const {
    // -1 stands for no override; the level of the definition then applies, or -1 again if the
    // definition doesn't exist.
    if (const int index = instance.GetLevelOverride(level); index != -1)
        return index;
    const auto& definitions = numbering_.GetNumberingDefs();
    const int definition = instance.GetDefinitionIndex();
    return definition >= 0 && definition < definitions.GetSize()
               ? definitions.Get(definition)->GetLevel(level)
               : -1;
}

int NumberingContext::GetRestartLevelOrder(int formatIndex, int level) const {
    // The format of a list that follows a numbering style isn't known here.
    const int limit =
        formatIndex < 0 ? -1 : numbering_.GetNumberingFormats().Get(formatIndex)->GetRestartLimit();
    if (limit == 0)
        return -1;
    // For level 3, a limit of 2 gives level 1, while a negative one or 5 gives level 2, the one
    // directly above. Level 0 gets -1 and doesn't restart.
    return limit < 0 || limit > level ? level - 1 : limit - 1;
}

}  // namespace qro_write_ctrl
