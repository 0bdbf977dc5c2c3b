#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"

#include <algorithm>

#include "text/nodes/CompositeNode.h"
#include "write/ctrl/fields/FieldUpdater.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"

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

void HeaderFooterInstanceManager::SetPageFields(HeaderFooterPageStatus& status,
                                                WriteDocumentSession& session, int storyId) {
    const qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    if (!story)
        return;
    status.pageFields.clear();
    status.numPagesFields.clear();
    status.sectionFields.clear();
    status.sectionPagesFields.clear();
    FieldUpdater updater(*session.GetDocument());
    const qro_write::FieldManager::FieldList fields = story->GetFieldManager().GetAllFields();
    for (qro_write::Field* listed : fields) {
        if (listed->HasFlag(qro_write::Field::FLAG_CODE_SHOWN))
            continue;
        qro_write::Field* field = updater.Inform(storyId, *listed);
        switch (field->GetType()) {
            case FieldType::PAGE:
                status.pageFields.push_back(field);
                break;
            case FieldType::NUMPAGES:
                status.numPagesFields.push_back(field);
                break;
            case FieldType::SECTION:
                status.sectionFields.push_back(field);
                break;
            case FieldType::SECTIONPAGES:
                // It differs from page to page, but is known only behind the last one.
                status.sectionFields.push_back(field);
                status.sectionPagesFields.push_back(field);
                break;
            default:
                break;
        }
    }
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
