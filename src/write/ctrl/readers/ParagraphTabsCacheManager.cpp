/*
 * Keeps resolved tab stops by format index, in one map for text outside tables and one map per
 * table. A single mutex guards them all for the length of each call. The getters return plain
 * pointers into the maps, so a result holds only until its entry is replaced, removed or reset.
 */
#include "write/ctrl/readers/ParagraphTabsCacheManager.h"

namespace qro_write_ctrl {

using qro_write::TableNode;
using qro_write_filter::TabsInfo;

namespace {

template <typename TabsInfos>
const TabsInfo* Find(const TabsInfos& infos, int index) {
    const auto found = infos.find(index);
    return found != infos.end() ? found->second.get() : nullptr;
}

template <typename TabsInfos>
void Put(TabsInfos& infos, int index, TabsInfo& info) {
    auto& held = infos[index];
    // Putting the object that is already held must change nothing: reset would delete it and keep
    // the dangling pointer.
    if (held.get() != &info)
        held.reset(&info);
}

}  // namespace

const TabsInfo* ParagraphTabsCacheManager::GetDocumentTabsInfo(int index) const {
    const std::lock_guard lock(mutex_);
    return Find(documentTabs_, index);
}

const TabsInfo* ParagraphTabsCacheManager::GetTableTabsInfo(const TableNode& table,
                                                            int index) const {
    const std::lock_guard lock(mutex_);
    const auto found = tableTabs_.find(&table);
    // Uses find, so that asking about an unknown table adds no empty map for it.
    return found != tableTabs_.end() ? Find(found->second, index) : nullptr;
}

void ParagraphTabsCacheManager::PutDocumentTabsInfo(int index, TabsInfo& info) {
    const std::lock_guard lock(mutex_);
    Put(documentTabs_, index, info);
}

void ParagraphTabsCacheManager::PutTableTabsInfo(const TableNode& table, int index,
                                                 TabsInfo& info) {
    const std::lock_guard lock(mutex_);
    Put(tableTabs_[&table], index, info);
}

void ParagraphTabsCacheManager::RemoveDocumentTabsInfo(int index) {
    const std::lock_guard lock(mutex_);
    documentTabs_.erase(index);
}

void ParagraphTabsCacheManager::RemoveTable(const TableNode& table) {
    const std::lock_guard lock(mutex_);
    tableTabs_.erase(&table);
}

void ParagraphTabsCacheManager::Reset() {
    const std::lock_guard lock(mutex_);
    documentTabs_.clear();
    tableTabs_.clear();
}

}  // namespace qro_write_ctrl
