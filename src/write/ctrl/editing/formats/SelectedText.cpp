/*
 * Turns a selection into the text ranges that a format is applied to. For shapes, GetSelectedText
 * collects the whole stories of their text boxes, while GetSelectedInLine gives the places of
 * shapes without text in the line around them. Other selections yield their ranges in the story
 * with the focus.
 */
#include "write/ctrl/editing/formats/SelectedText.h"

#include "drawing/model/GroupShape.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

std::vector<Range> GetSelectedText(const qro_write::Document& document,
                                   const WriteSelection& selection) {
    std::vector<Range> found;
    if (selection.GetType() == WriteSelection::SHAPES) {
        for (const qro_drawing::Shape* shape : GetSelectedShapes(document, selection))
            AppendTextBoxes(document, *shape, found);
        return found;
    }
    const Range& focus = *selection.GetFocusRange();
    const WriteSelection::Ranges* ranges = selection.GetRanges(focus.storyId);
    // With fewer than two ranges the focus range says it all; more than one is copied out in full.
    if (!ranges || ranges->size() < 2)
        return {focus};
    for (const auto& range : *ranges)
        found.push_back(*range);
    return found;
}

std::vector<Range> GetSelectedInLine(const qro_write::Document& document,
                                     const WriteSelection& selection) {
    std::vector<Range> found;
    const Range* focus = selection.GetFocusRange();
    const qro_write::Story* story = focus ? document.GetStory(focus->storyId) : nullptr;
    if (selection.GetType() != WriteSelection::SHAPES || !story)
        return found;
    for (const qro_drawing::Shape* shape : GetSelectedShapes(document, selection)) {
        const qro_write::ShapeNode* anchor = story->FindShapeNode(shape->GetShapeId());
        // Shapes with a text box are left out here because GetSelectedText goes to their text.
        // Floating ones take no place in a line.
        if (!anchor || HasTextbox(shape) ||
            anchor->GetShapePosition().GetWrapType() != qro_write::ShapePositionValue::INLINE)
            continue;
        const int start = qro_text::NodeUtils::GetAbsStart(*anchor);
        // An anchor takes up one character: at position 7 the range is 7 to 8.
        found.emplace_back(story->GetId(), start, start + 1, Range::FORWARD, Range::FORWARD, -1,
                           -1);
    }
    return found;
}

void AppendTextBoxes(const qro_write::Document& document, const qro_drawing::Shape& shape,
                     std::vector<Range>& texts) {
    // A group hands over to its children, nested groups included, and is not asked for a text box
    // itself.
    if (const qro_drawing::GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            AppendTextBoxes(document, *group->GetChild(index), texts);
        return;
    }
    const auto* box = static_cast<const qro_write::WriteTextBox*>(shape.GetClientTextbox());
    // A negative id means that the box has no story. Such a shape adds nothing to the list.
    const qro_write::Story* story =
        box && box->GetStoryId() >= 0 ? document.GetStory(box->GetStoryId()) : nullptr;
    if (!story)
        return;
    // The range spans the story from 0 to its size, including its last character.
    const int end = static_cast<int>(story->GetRootNode()->GetSize());
    texts.emplace_back(story->GetId(), 0, end, Range::FORWARD, Range::FORWARD, -1, -1);
}

}  // namespace qro_write_ctrl
