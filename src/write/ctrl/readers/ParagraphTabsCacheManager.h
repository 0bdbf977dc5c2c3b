#pragma once

#include <map>
#include <memory>
#include <mutex>

#include "base/NonCopyable.h"
#include "write/model/formats/TabsInfo.h"

namespace qro_write {
class TableNode;
}

namespace qro_write_ctrl {

// The resolved tab stops of paragraphs, by the index of their format: one map for those outside
// tables, and one for each table, whose style may change them. Layout fills it while drawing reads.
class ParagraphTabsCacheManager : public qro_base::NonCopyable {
public:
    // Null when they aren't known yet.
    const qro_write_filter::TabsInfo* GetDocumentTabsInfo(int index) const;
    const qro_write_filter::TabsInfo* GetTableTabsInfo(const qro_write::TableNode& table,
                                                       int index) const;

    // Take ownership, and delete what the index had before.
    void PutDocumentTabsInfo(int index, qro_write_filter::TabsInfo& info);
    void PutTableTabsInfo(const qro_write::TableNode& table, int index,
                          qro_write_filter::TabsInfo& info);

    void RemoveDocumentTabsInfo(int index);
    // Whoever deletes a table's node calls it: another table may get the address.
    void RemoveTable(const qro_write::TableNode& table);
    void Reset();

private:
    using TabsInfos = std::map<int, std::unique_ptr<qro_write_filter::TabsInfo>>;

    mutable std::mutex mutex_;
    TabsInfos documentTabs_;
    std::map<const qro_write::TableNode*, TabsInfos> tableTabs_;
};

}  // namespace qro_write_ctrl
