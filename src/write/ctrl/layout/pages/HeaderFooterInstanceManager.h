#pragma once

#include <map>
#include <memory>

#include "base/NonCopyable.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"

namespace qro_write_ctrl {

// What a session knows of its headers and footers that differ from page to page: which fields make
// them differ, and which stories are instances of which.
class HeaderFooterInstanceManager : public qro_base::NonCopyable {
public:
    // Null for a story without one.
    HeaderFooterPageStatus* GetHeaderFooterPageStatus(int storyId) const;
    // Adopts the status, and deletes the one before.
    void SetHeaderFooterPageStatus(int storyId, HeaderFooterPageStatus* status);
    void RemoveHeaderFooterPageStatus(int storyId) { statuses_.erase(storyId); }
    void RemoveAllHeaderFooterPageStatus() { statuses_.clear(); }

    // Whether a story tells how many pages its section has, or the document.
    bool HasSectionPagesFields() const;
    bool HasPageCountFields() const;

    void InsertHeaderFooterStoryIdInfo(int instanceStoryId, int originalStoryId) {
        originalStoryIds_[instanceStoryId] = originalStoryId;
    }
    // -1 for a story that isn't an instance.
    int GetOriginalHeaderFooterStoryId(int instanceStoryId) const;
    void RemoveHeaderFooterStoryIdInfo(int instanceStoryId) {
        originalStoryIds_.erase(instanceStoryId);
    }

    // Adopts the info, and deletes the one before.
    void InsertCopiedInstanceInfo(int instanceStoryId, CopiedInstanceInfo* info);
    // Null for a story without one.
    CopiedInstanceInfo* GetCopiedInstanceInfo(int instanceStoryId) const;
    void RemoveCopiedInstanceInfo(int instanceStoryId) { copiedInstances_.erase(instanceStoryId); }

private:
    std::map<int, std::unique_ptr<HeaderFooterPageStatus>> statuses_;
    std::map<int, int> originalStoryIds_;  // by instance
    std::map<int, std::unique_ptr<CopiedInstanceInfo>> copiedInstances_;
};

}  // namespace qro_write_ctrl
