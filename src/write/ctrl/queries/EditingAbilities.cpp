#include "write/ctrl/queries/EditingAbilities.h"

#include <algorithm>

#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ShapeValue.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/editing/formats/DropCapital.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_drawing::ShapeValue;
using qro_text::ParagraphNode;

namespace {

const WriteSelection::Ranges* getFocusRanges(const WriteSelection& selection) {
    const Range* focus = selection.GetFocusRange();
    return focus ? selection.GetRanges(focus->storyId) : nullptr;
}

// Whether the shape of a range can be put into a group, or taken out of one.
bool isTopShape(const qro_write::Document& document, const Range& range) {
    const qro_drawing::Shape* shape = document.GetDrawingGroupContainer().FindShape(range.shapeId);
    return shape && !shape->GetParent();
}

bool isFloating(const qro_write::Document& document, const Range& range) {
    const qro_write::ShapeNode* anchor = GetShapeNode(document, range, true);
    return anchor &&
           anchor->GetShapePosition().GetWrapType() != qro_write::ShapePositionValue::INLINE;
}

int getContent(const qro_drawing::Shape& shape) {
    if (shape.GetTypeInfo() == qro_drawing::Shape::GROUP_SHAPE) {
        const auto& group = static_cast<const qro_drawing::GroupShape&>(shape);
        int content = 0;
        for (int index = 0; index < group.GetChildCount(); ++index)
            content |= getContent(*group.GetChild(index));
        return content;
    }
    switch (static_cast<const qro_drawing::AutoShape&>(shape).GetShapeType()) {
        case ShapeValue::PICTURE_FRAME:
            return PICTURE;
        case ShapeValue::HOST_CONTROL:
            return CHART;
        case ShapeValue::TEXT_BOX:
            return TEXT_BOX;
        default:
            return OTHER_SHAPE;
    }
}

// Whether the lines of a text box run down the page.
bool isVerticalTextBox(const qro_write::Story& story, const qro_write::Document& document) {
    if (story.GetType() != qro_text::NODE_TEXTBOX)
        return false;
    const qro_write::ShapeNode* anchor =
        static_cast<const qro_text::TextBoxNode*>(story.GetRootNode())->GetShapeNode();
    const qro_write::DrawingGroupContainer& drawing = document.GetDrawingGroupContainer();
    const qro_drawing::Shape* shape = anchor ? drawing.FindShape(anchor->GetShapeId()) : nullptr;
    if (!shape || shape->GetTextFormatIndex() < 0)
        return false;
    const qro_drawing::TextFormat& format =
        *drawing.GetFormatManager().GetTextFormats().Get(shape->GetTextFormatIndex());
    return qro_text::TextDirectionValue::IsVertical(
        static_cast<qro_text::TextDirectionValue::DIRECTION>(format.GetTextFlow()));
}

// In how many rows selected cells lie; they come in the order of the text.
int countRows(const WriteSelection::Ranges& cells, const qro_write::Story& story) {
    const qro_text::Node* row = nullptr;
    int count = 0;
    for (const auto& range : cells) {
        const qro_text::Node* next = GetNode(story, qro_text::NODE_ROW, range->GetLow(), false);
        count += next != row;
        row = next;
    }
    return count;
}

}  // namespace

bool canApplyDropCap(WriteDocumentSession& session) {
    const qro_write::Story* story = getFocusStory(session);
    if (session.GetSelection().GetType() != WriteSelection::TEXT || !story)
        return false;
    ParagraphNode* paragraph =
        GetParagraphNode(*story, session.GetSelection().GetFocusRange()->GetLow());
    if (!paragraph || paragraph->GetParent()->GetNodeType() != qro_text::NODE_SECTION)
        return false;
    qro_write::Document& document = *session.GetDocument();
    return findDropCapital(document.GetFormatManager(), *paragraph) ||
           findFirstLetter(document, *story, *paragraph);
}

std::vector<ColumnExtent> getColumnExtents(WriteDocumentSession& session) {
    using enum ColumnExtent;
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    if (!focus)
        return {};
    const qro_text::CompositeNode& body = *session.GetDocument()->GetMainStory()->GetRootNode();
    const bool textSelected = !selection.GetComposing() && !focus->IsEmpty();
    if (body.GetChildCount() < 2)
        return textSelected ? std::vector{SELECTED_TEXT, DOCUMENT}
                            : std::vector{DOCUMENT, FROM_HERE_ON};
    if (!textSelected)
        return {THIS_SECTION, FROM_HERE_ON, DOCUMENT};
    const int end = focus->GetHigh() - CheckEOR(body, focus->GetHigh());
    if (body.GetChildIndex(focus->GetLow()) != body.GetChildIndex(end))
        return {SELECTED_SECTIONS, DOCUMENT};
    return {SELECTED_TEXT, SELECTED_SECTIONS, DOCUMENT};
}

bool canGroupShapes(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    const WriteSelection::Ranges* shapes = getFocusRanges(selection);
    return selection.GetType() == WriteSelection::SHAPES && shapes && shapes->size() > 1 &&
           std::all_of(shapes->begin(), shapes->end(), [&session](const auto& shape) {
               const qro_write::Document& document = *session.GetDocument();
               return isTopShape(document, *shape) &&
                      !showsEmbeddedObject(
                          *document.GetStory(shape->storyId),
                          *document.GetDrawingGroupContainer().FindShape(shape->shapeId));
           });
}

bool canUngroupShapes(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    const qro_write::Document& document = *session.GetDocument();
    const WriteSelection::Ranges* shapes = getFocusRanges(selection);
    const auto isTop = [&document](const auto& shape) { return isTopShape(document, *shape); };
    return selection.GetType() == WriteSelection::SHAPES && shapes &&
           std::all_of(
               shapes->begin(), shapes->end(),
               [&](const auto& shape) { return isTop(shape) && isFloating(document, *shape); }) &&
           std::all_of(selection.GetSelectedShapes().begin(), selection.GetSelectedShapes().end(),
                       isTop);
}

int getGroupContent(WriteDocumentSession& session, int shapeId) {
    const qro_drawing::Shape* shape =
        session.GetDocument()->GetDrawingGroupContainer().FindShape(shapeId);
    return shape && shape->GetTypeInfo() == qro_drawing::Shape::GROUP_SHAPE ? getContent(*shape)
                                                                            : 0;
}

bool canInsertTextBox(WriteDocumentSession& session) {
    const qro_write::Story* story = getFocusStory(session);
    return story && canHaveTextBoxes(*story);
}

bool canInsertTable(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    if (selection.GetComposing())
        return true;
    const qro_write::Story* story = getFocusStory(session);
    if (!isCaret(selection) || !story || isVerticalTextBox(*story, *session.GetDocument()))
        return false;
    const int position = selection.GetFocusRange()->start;
    const qro_text::Node* paragraph = GetNode(*story, qro_text::NODE_PARAGRAPH, position, false);
    if (!paragraph)
        return false;
    const int index = qro_text::NodeUtils::GetIndexInParent(*paragraph);
    const qro_text::Node* previous =
        index > 0 ? paragraph->GetParent()->GetChildNode(index - 1) : nullptr;
    // Two tables in a row would become one.
    return position != qro_text::NodeUtils::GetAbsStart(*paragraph) || !previous ||
           previous->GetNodeType() != qro_text::NODE_TABLE ||
           static_cast<const qro_write::TableNode*>(previous)->GetTablePosition();
}

bool canInsertRows(WriteDocumentSession& session, int maximum) {
    const WriteSelection& selection = session.GetSelection();
    const qro_write::TableNode* table = GetTableNode(selection, *session.GetDocument());
    const WriteSelection::Ranges* ranges = getFocusRanges(selection);
    if (!table || !ranges)
        return false;
    const int rows = table->GetChildCount();
    switch (selection.GetType()) {
        case WriteSelection::TABLE:
            return 2 * rows < maximum;
        case WriteSelection::ROWS:
            return rows + static_cast<int>(ranges->size()) < maximum;
        case WriteSelection::CELLS:
            return rows + countRows(*ranges, *getFocusStory(session)) < maximum;
        case WriteSelection::TEXT:
            return rows + 1 < maximum;
        default:
            return false;
    }
}

}  // namespace qro_write_ctrl
