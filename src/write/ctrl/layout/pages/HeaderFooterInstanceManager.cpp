#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"

#include <algorithm>

namespace qro_write_ctrl {

namespace {

template <typename Value>
Value* find(const std::map<int, std::unique_ptr<Value>>& values, int storyId) {
    const auto found = values.find(storyId);
    return found != values.end() ? found->second.get() : nullptr;
}

template <typename Value>
void adopt(std::map<int, std::unique_ptr<Value>>& values, int storyId, Value* value) {
    std::unique_ptr<Value>& current = values[storyId];
    if (current.get() != value)
        current.reset(value);
}

}  // namespace

HeaderFooterPageStatus* HeaderFooterInstanceManager::GetHeaderFooterPageStatus(int storyId) const {
    return find(statuses_, storyId);
}

void HeaderFooterInstanceManager::SetHeaderFooterPageStatus(int storyId,
                                                            HeaderFooterPageStatus* status) {
    adopt(statuses_, storyId, status);
}

bool HeaderFooterInstanceManager::HasSectionPagesFields() const {
    return std::any_of(statuses_.begin(), statuses_.end(),
                       [](const auto& entry) { return !entry.second->sectionPagesFields.empty(); });
}

bool HeaderFooterInstanceManager::HasPageCountFields() const {
    return std::any_of(statuses_.begin(), statuses_.end(),
                       [](const auto& entry) { return entry.second->ShowsPageCount(); });
}

int HeaderFooterInstanceManager::GetOriginalHeaderFooterStoryId(int instanceStoryId) const {
    const auto found = originalStoryIds_.find(instanceStoryId);
    return found != originalStoryIds_.end() ? found->second : -1;
}

void HeaderFooterInstanceManager::InsertCopiedInstanceInfo(int instanceStoryId,
                                                           CopiedInstanceInfo* info) {
    adopt(copiedInstances_, instanceStoryId, info);
}

CopiedInstanceInfo* HeaderFooterInstanceManager::GetCopiedInstanceInfo(int instanceStoryId) const {
    return find(copiedInstances_, instanceStoryId);
}

}  // namespace qro_write_ctrl
