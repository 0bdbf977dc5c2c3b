#include "write/ctrl/editing/clipboard/ClipReferences.h"

#include <set>
#include <string>
#include <vector>

#include "write/ctrl/editing/references/FieldRemoval.h"
#include "write/ctrl/fields/FieldInstructions.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldType.h"
#include "write/model/fields/HyperlinkTarget.h"

namespace qro_write_ctrl {

using qro_write::Field;
using qro_write::FieldType;

namespace {

// Empty when the field shows something else.
std::u16string findBookmarkName(const qro_write::FieldInstruction& instruction) {
    switch (instruction.type.value_or(FieldType::NONE)) {
        case FieldType::REF:
        case FieldType::PAGEREF:
        case FieldType::NOTEREF:
            return instruction.arguments.empty() ? std::u16string() : instruction.arguments.front();
        case FieldType::HYPERLINK: {
            const auto target =
                qro_write::HyperlinkTarget::Read(instruction.arguments, instruction.switches);
            return target.address.empty() ? target.location : std::u16string();
        }
        default:
            return {};
    }
}

using Names = std::set<std::u16string>;

Names findBookmarkNames(const qro_write::Document& document) {
    Names names;
    for (const auto& [id, story] : document.GetStories()) {
        if (const qro_write::BookmarkManager* bookmarks = story->GetBookmarkManager()) {
            for (const qro_write::Bookmark* bookmark : bookmarks->GetBookmarks())
                names.insert(bookmark->GetName());
        }
    }
    return names;
}

}  // namespace

void settleReferences(WriteDocumentSession& copied, const qro_write::Document& target) {
    constexpr char16_t START_OF_DOCUMENT[] = u"_top";
    qro_write::Document& document = *copied.GetDocument();
    const Names own = findBookmarkNames(document);
    const Names taken = findBookmarkNames(target);
    std::vector<int> storyIds;
    for (const auto& [id, story] : document.GetStories())
        storyIds.push_back(id);
    for (const int id : storyIds) {
        const qro_write::Story* story = document.GetStory(id);
        if (!story)
            continue;
        const auto fields = story->GetFieldManager().GetAllFields();
        // Those inside others first, as their places move with what goes in front of them.
        for (auto field = fields.rbegin(); field != fields.rend(); ++field) {
            if (!(*field)->GetBeginNode() || !(*field)->GetEndNode())
                continue;
            const std::u16string name =
                findBookmarkName(readFieldInstruction(document, id, **field));
            const bool leadsThere = own.contains(name) && !taken.contains(name);
            int resultEnd = 0;
            if (!name.empty() && name != START_OF_DOCUMENT && !leadsThere)
                removeField(copied, id, (*field)->GetBeginPos(), nullptr, resultEnd);
        }
    }
}

}  // namespace qro_write_ctrl
