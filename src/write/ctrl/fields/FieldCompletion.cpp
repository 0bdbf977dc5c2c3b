/*
 * Completes fields once a document has been read: it supplies missing end marks, refreshes some
 * results and drops the field around a shape that was stored twice. validateFields gathers fields
 * without an end by the paragraph of their last mark and has closeFields insert each group at
 * once. updateOpenedFields registers what needs refreshing and then runs a single update.
 */
#include "write/ctrl/fields/FieldCompletion.h"

#include <memory>
#include <utility>
#include <vector>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/references/FieldRemoval.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/fields/FieldUpdater.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/formats/ShapePositionValue.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_write::Field;
using qro_write::NodeUtils;
using qro_write::ShapeNode;

namespace {

// A field broken off within its instruction has no separator, so its begin mark is the last one
// there is.
const qro_text::Node* findLastMark(const Field& field) {
    return field.GetSeparatorNode() ? field.GetSeparatorNode() : field.GetBeginNode();
}

// Where a field ends when the document doesn't say it; null for none.
const CompositeNode* findLastParagraph(const Field& field) {
    const qro_text::Node* last = findLastMark(field);
    const CompositeNode* paragraph = last ? last->GetParent() : nullptr;
    return paragraph && paragraph->GetNodeType() == qro_text::NODE_PARAGRAPH ? paragraph : nullptr;
}

// Ends the fields behind the paragraph's text, all at once: there may be very many.
void closeFields(WriteDocumentSession& session, const qro_write::Story& story,
                 const CompositeNode& paragraph, const std::vector<Field*>& fields) {
    // The last position of a paragraph is its mark, and the ends go in front of it: at 111 for a
    // paragraph at 100 with size 12.
    const int behindText =
        NodeUtils::GetAbsStart(paragraph) + static_cast<int>(paragraph.GetSize()) - 1;
    std::unique_ptr<qro_text::ParagraphNode> marks(NodeUtils::CreateParagraphNode(
        false, findLastMark(*fields.front())->GetFormatIndex(), paragraph.GetFormatIndex()));
    for (Field* field : fields)
        appendFieldEnd(*marks, *field, findLastMark(*field)->GetFormatIndex());
    if (insertContentsTo(session, story.GetId(), behindText, std::move(marks), nullptr,
                         BookmarksAtStart::FOLLOW))
        return;
    // After a failed insertion the new end marks aren't part of the story, so the fields must not
    // go on pointing to them.
    for (Field* field : fields)
        field->SetEndNode(nullptr);
}

// A lock holds back dates and times only; pictures are loaded in any case.
bool isUpdatedOnOpening(const Field& field) {
    switch (field.GetType()) {
        case FieldType::DATE:
        case FieldType::TIME:
            return !field.HasFlag(Field::FLAG_LOCKED);
        case FieldType::INCLUDEPICTURE:
            return true;
        default:
            return false;
    }
}

}  // namespace

void validateFields(WriteDocumentSession& session, const qro_write::Story& story) {
    const auto& fields = story.GetFieldManager().GetAllFields();
    const CompositeNode* paragraph = nullptr;
    std::vector<Field*> openFields;
    const auto close = [&] {
        if (paragraph && !openFields.empty())
            closeFields(session, story, *paragraph, openFields);
        openFields.clear();
    };
    // An inner field ends before the one around it.
    for (auto field = fields.rbegin(); field != fields.rend() && !session.IsStopRequested();
         ++field) {
        if ((*field)->GetEndNode())
            continue;
        const CompositeNode* last = findLastParagraph(**field);
        // A group has to be closed before the paragraph changes, since close uses the paragraph of
        // the fields gathered so far. Fields without a paragraph are gathered too, but close drops
        // them without giving them an end.
        if (last != paragraph)
            close();
        paragraph = last;
        openFields.push_back(*field);
    }
    // No further field follows to close the last group.
    close();
}

void updateOpenedFields(WriteDocumentSession& session, int storyId) {
    FieldContext context(session, storyId);
    FieldUpdater updater(*session.GetDocument());
    // The walk over the story's fields is finished before any result changes.
    for (Field* field : context.GetStory()->GetFieldManager().GetAllFields()) {
        if (isUpdatedOnOpening(*field))
            updater.RegisterField(field);
    }
    updater.Update(context);
}

// Answers true for any field with both marks around its result, even when nothing is changed
// because the result doesn't hold both kinds of shape.
bool removeInlineShapeField(WriteDocumentSession& session, const qro_write::Story& story,
                            const Field& field) {
    if (!field.GetSeparatorNode() || !field.GetEndNode())
        return false;
    ShapeNode* floating = nullptr;
    ShapeNode* inLine = nullptr;
    for (int offset = field.GetSeparatorPos() + 1; offset < field.GetEndPos(); ++offset) {
        if (ShapeNode* shape = GetShapeNode(story, offset)) {
            const int wrap = shape->GetShapePosition().GetWrapType();
            (wrap == qro_write::ShapePositionValue::INLINE ? inLine : floating) = shape;
        }
    }
    if (!floating || !inLine)
        return true;
    // The floating shape is the one that stays, so it takes over the position in line before the
    // other one goes. That one's offset is asked for only after the field is removed, as this
    // shifts the text.
    floating->SetShapePosition(inLine->GetShapePosition());
    int end = 0;
    if (removeField(session, story.GetId(), field.GetBeginPos(), nullptr, end))
        RemoveNodes(session, story.GetId(), NodeUtils::GetAbsStart(*inLine), 1, nullptr);
    return true;
}

}  // namespace qro_write_ctrl
