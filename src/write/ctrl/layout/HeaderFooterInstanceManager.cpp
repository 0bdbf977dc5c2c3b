/*
 * Keeps a page status and a record of a copied instance for header and footer stories, both by
 * story id, and sorts the fields of a story by how they depend on the page. The maps own their
 * values: setters take over raw pointers through adopt, and getters lend them out through find. A
 * lent pointer is good only until its entry is replaced or removed.
 */
#include "write/ctrl/layout/HeaderFooterInstanceManager.h"

#include "write/ctrl/WriteDocumentSession.h"
#include "write/model/Field.h"
#include "write/model/FieldManager.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// The fields whose result depends on the page.
enum FIELD_TYPE : int { NUMPAGES = 61, PAGE = 64, SECTION = 74 };

// Gives null both for an unknown id and for an id whose stored value is null.
template <typename Value>
Value* find(const std::map<int, std::unique_ptr<Value>>& values, int storyId) {
    const auto found = values.find(storyId);
    return found != values.end() ? found->second.get() : nullptr;
}

// Takes ownership and deletes what the id had before. Passing null empties the entry but leaves
// the id in the map.
template <typename Value>
void adopt(std::map<int, std::unique_ptr<Value>>& values, int storyId, Value* value) {
    std::unique_ptr<Value>& current = values[storyId];
    // Storing the same pointer again must do nothing, as reset would delete the object and keep
    // its address.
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

// The lists borrow their fields from the story, so they have to be filled again when its fields
// change. For an unknown story they stay as they were.
void HeaderFooterInstanceManager::SetPageFields(HeaderFooterPageStatus& status,
                                                WriteDocumentSession& session, int storyId) {
    const qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    if (!story)
        return;
    // Emptied first, so that repeated calls don't list a field twice.
    status.pageFields.clear();
    status.numPagesFields.clear();
    status.sectionFields.clear();
    for (qro_write::Field* field : story->GetFieldManager().GetAllFields()) {
        if (field->HasFlag(qro_write::Field::FLAG_CODE_SHOWN))
            continue;
        switch (field->GetType()) {
        case PAGE:
            status.pageFields.push_back(field);
            break;
        case NUMPAGES:
            status.numPagesFields.push_back(field);
            break;
        case SECTION:
            status.sectionFields.push_back(field);
            break;
        default:
            break;
        }
    }
}

bool HeaderFooterInstanceManager::UpdateNumPageFields(WriteDocumentSession& /*session*/) {
    // Nothing evaluates fields yet, so they keep the results that the file gave.
    return false;
}

// Gives -1 when no original is recorded for the id.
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
