#include "write/ctrl/editing/clipboard/ShapePaste.h"

#include <algorithm>
#include <tuple>

#include "drawing/model/Shape.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/ContentPaste.h"
#include "write/ctrl/editing/edits/AddClientTextboxEdit.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/shapes/ShapePlace.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_write::ShapeNode;
using qro_write::ShapePositionValue;
using qro_write::Story;

namespace {

// Null unless it is the only one.
ShapeNode* findSelectedAnchor(const WriteDocumentSession& session) {
    const auto anchors = getSelectedAnchors(session);
    return anchors.size() == 1 ? anchors.front() : nullptr;
}

const qro_write::WriteTextBox* getTextBox(const qro_drawing::Shape& shape) {
    return static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
}

bool areAtSamePlace(const qro_write::ShapePosition& a, const qro_write::ShapePosition& b) {
    const auto getPlace = [](const qro_write::ShapePosition& position) {
        return std::tuple(position.GetHorizontalRelativeFrom(), position.GetVerticalRelativeFrom(),
                          position.GetXAlignment(), position.GetYAlignment(), position.GetXOffset(),
                          position.GetYOffset());
    };
    return b.GetWrapType() != ShapePositionValue::INLINE && getPlace(a) == getPlace(b);
}

// Copies that hide what is anchored in the same paragraph would go unnoticed. They stay together.
void uncoverOthers(const Story& story, int start, const std::vector<ShapeNode*>& copies) {
    const qro_text::Node& paragraph = *GetParagraphNode(story, start);
    auto others = story.FindShapeNodes(start, static_cast<int>(paragraph.GetSize()));
    std::erase_if(*others, [&](const ShapeNode* anchor) {
        return std::ranges::find(copies, anchor) != copies.end();
    });
    const auto hidesOther = [&](const ShapeNode* copy) {
        return std::ranges::any_of(*others, [copy](const ShapeNode* other) {
            return areAtSamePlace(copy->GetShapePosition(), other->GetShapePosition());
        });
    };
    for (size_t count = 0; count < others->size() && std::ranges::any_of(copies, hidesOther);
         ++count) {
        for (ShapeNode* copy : copies)
            moveAside(copy->GetShapePosition());
    }
}

}  // namespace

bool goesIntoShape(const ClipContents& clip, const WriteDocumentSession& session) {
    const qro_write::Document& document = *const_cast<WriteDocumentSession&>(session).GetDocument();
    const ShapeNode* anchor = findSelectedAnchor(session);
    const qro_drawing::Shape* shape = anchor ? getAnchoredShape(document, *anchor) : nullptr;
    return shape && canHaveText(*shape) && clip.GetShapeNodes().empty() &&
           !clip.HoldsSeveralSections() && clip.GetFootnotes().empty() &&
           clip.GetEndnotes().empty() &&
           (getTextBox(*shape) ||
            (!HasTextbox(shape) && canHaveTextBoxes(*document.GetStory(
                                       session.GetSelection().GetFocusRange()->storyId))));
}

bool pasteIntoShape(EditScope& scope, const ClipContents& clip) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    const ShapeNode& anchor = *findSelectedAnchor(session);
    const qro_drawing::Shape& shape = *getAnchoredShape(document, anchor);
    if (!shape.GetClientTextbox())
        scope.GetEdit().AddEdit(new AddClientTextboxEdit(session, getShapeRange(document, anchor)));
    const int textId = getTextBox(shape)->GetStoryId();
    const auto size = static_cast<int>(document.GetStory(textId)->GetRootNode()->GetSize());
    if (!pasteContentsAt(scope, clip, {textId, 0, size, Range::FORWARD, Range::FORWARD, -1, -1}))
        return false;
    session.GetSelection().SetFocusedTextBox(shape.GetShapeId());
    return true;
}

bool pasteFloatingShapes(EditScope& scope, const ClipContents& clip, const Range& range) {
    WriteDocumentSession& session = scope.GetSession();
    const Story& story = *session.GetDocument()->GetStory(range.storyId);
    const qro_text::Node* paragraph = GetParagraphNode(story, range.GetLow());
    if (!paragraph)
        return false;
    const ShapeNode* selected = findSelectedAnchor(session);
    const int start = qro_text::NodeUtils::GetAbsStart(*paragraph);
    if (!pasteContentsAt(scope, clip,
                         {story.GetId(), start, start, Range::FORWARD, Range::FORWARD, -1, -1}))
        return false;
    const auto copies = story.FindShapeNodes(start, static_cast<int>(clip.GetContent()->GetSize()));
    if (!copies)
        return false;
    if (copies->size() == 1 && selected &&
        selected->GetShapePosition().GetWrapType() != ShapePositionValue::INLINE)
        moveBeside(selected->GetShapePosition(), copies->front()->GetShapePosition());
    uncoverOthers(story, start, *copies);
    selectShapes(session, *copies);
    return true;
}

}  // namespace qro_write_ctrl
