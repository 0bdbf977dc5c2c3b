/*
 * Removes, inserts, moves and formats parts of a story, and hands the undo units to a compound
 * edit if there is one. What a unit needs for going back is gathered before the change: the place
 * of an insertion, the old formats, the detached span. Comments and bookmarks are adjusted once
 * content is in, and headers noted beforehand are kept up at the end. When a step fails, earlier
 * ones are taken back and nothing is recorded.
 */
#include "write/ctrl/editing/edits/RangeEditing.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "ctrl/actions/CompoundEdit.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/RunNodeTracer.h"
#include "write/ctrl/editing/edits/ContentInsertion.h"
#include "write/ctrl/editing/edits/InsertNodeEdit.h"
#include "write/ctrl/editing/edits/MoveNodeEdit.h"
#include "write/ctrl/editing/edits/NodeFormatEdit.h"
#include "write/ctrl/editing/edits/NodeFormats.h"
#include "write/ctrl/editing/edits/RemoveNodeEdit.h"
#include "write/ctrl/editing/edits/ShownHeaders.h"
#include "write/ctrl/editing/edits/UnlinkTextBoxEdit.h"
#include "write/ctrl/editing/formats/SelectedText.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/LinkedTextBoxes.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_ctrl::CompoundEdit;
using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;
using qro_write::Story;

namespace {

int getSize(const Node& node) {
    return static_cast<int>(node.GetSize());
}

// Null when the root of the node's tree is no story of the document.
Story* findStory(WriteDocumentSession& session, const Node& node) {
    return session.GetDocument()->GetStory(*NodeUtils::GetRootNode(node));
}

// The unit that takes the next change of a format: the last one, if it is one for the story.
NodeFormatEdit& confirmFormatEdit(WriteDocumentSession& session, const Story& story,
                                  CompoundEdit& edit) {
    // Only the last unit may grow. The offsets in an earlier one date from before the units that
    // follow it, which may have moved the text.
    qro_ctrl::UndoableEdit* last = edit.GetEdit(edit.GetEditCount() - 1);
    if (last && last->GetId() == EditId::NODE_FORMAT) {
        auto& formats = static_cast<NodeFormatEdit&>(*last);
        if (formats.GetStoryId() == story.GetId())
            return formats;
    }
    auto* formats = new NodeFormatEdit(session, story.GetId());
    edit.AddEdit(formats);
    return *formats;
}

using Units = std::vector<std::unique_ptr<qro_ctrl::UndoableEdit>>;

// Backwards, since the offsets of a later unit count on the earlier ones being in place.
void undo(const Units& units) {
    for (auto unit = units.rbegin(); unit != units.rend(); ++unit)
        (*unit)->Undo();
}

// The compound edit takes over the units. Without one they are deleted here, while the change
// itself stays.
void record(Units units, CompoundEdit* edit) {
    if (!edit)
        return;
    for (auto& unit : units)
        edit->AddEdit(unit.release());
}

// The linked shapes in a stretch of text, and in the text of the shapes there.
void collectLinkedShapes(const qro_write::Document& document, const Story& story, int start,
                         int length, std::vector<qro_drawing::Shape*>& linked) {
    const auto nodes = story.FindShapeNodes(start, length);
    if (!nodes)
        return;
    const auto* drawing = GetDrawingContainer(document, story.GetId());
    for (const qro_write::ShapeNode* node : *nodes) {
        qro_drawing::Shape* shape = drawing->FindShape(node->GetShapeId());
        // One in a group stays with the group's anchor.
        if (!shape || shape->GetParent())
            continue;
        GetLinkedShapesInGroupShape(*shape, linked);
        std::vector<Range> texts;
        AppendTextBoxes(document, *shape, texts);
        // Shapes anchored in a text box leave together with it, so the whole story of each box is
        // searched in turn.
        for (const Range& text : texts)
            collectLinkedShapes(document, *document.GetStory(text.storyId), 0, text.end, linked);
    }
}

// The text of a chain of boxes must not leave with one of them.
void unlinkTextBoxes(WriteDocumentSession& session, const Story& story, int start, int length,
                     Units& units) {
    std::vector<qro_drawing::Shape*> leaving;
    collectLinkedShapes(*session.GetDocument(), story, start, length, leaving);
    const auto* drawing = GetDrawingContainer(*session.GetDocument(), story.GetId());
    // A neighbour stays if the drawing has it and it isn't among those leaving. An id without a
    // shape, as at the end of a chain, doesn't count.
    const auto stays = [&](int shapeId) {
        return drawing->FindShape(shapeId) &&
               std::none_of(leaving.begin(), leaving.end(), [shapeId](const auto* shape) {
                   return shape->GetShapeId() == shapeId;
               });
    };
    // An edge is a leaving shape with a neighbour that stays. If 2 and 3 leave the chain 1-2-3-4,
    // both get unlinked. If the whole chain leaves, there is no edge, and its links remain.
    const auto findEdge = [&] {
        return std::find_if(leaving.begin(), leaving.end(), [&](const auto* shape) {
            return stays(shape->GetPreviousLinkedTextBox()) || stays(shape->GetNextLinkedTextBox());
        });
    };
    // Each one that goes makes the next one an edge.
    for (auto shape = findEdge(); shape != leaving.end(); shape = findEdge()) {
        units.push_back(std::make_unique<UnlinkTextBoxEdit>(
            session, GetDrawingContainerIndex(&story), (*shape)->GetShapeId()));
        // Each round takes one shape out of the list, so the loop ends.
        leaving.erase(shape);
    }
}

// The paragraph that a span cuts into and whose end it takes, though not its mark alone.
const qro_text::ParagraphNode* findCutParagraph(const Story& story, int start, int end) {
    // For a paragraph from 10 to 20, the span from 14 to 20 cuts it. The one from 10 to 20 takes
    // it whole, and the one from 19 to 20 takes only the mark; both give null.
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(story, start);
    if (!paragraph || end == start + 1)
        return nullptr;
    const int paragraphStart = NodeUtils::GetAbsStart(*paragraph);
    const bool isCut = start > paragraphStart && end >= paragraphStart + getSize(*paragraph);
    return isCut ? paragraph : nullptr;
}

// The first child decides; null or empty content holds none.
bool holdsSections(const CompositeNode* content) {
    const Node* first = content ? content->GetChildNode(0) : nullptr;
    return first && first->GetNodeType() == qro_text::NODE_SECTION;
}

// Inserts where the place begins. `openGap` tells the comments and bookmarks there, as they stood
// before, how long the content is.
template <typename OpenGap>
std::unique_ptr<InsertNodeEdit> insert(WriteDocumentSession& session, const Story& story,
                                       const TextStretch& place,
                                       std::unique_ptr<CompositeNode> content,
                                       const OpenGap& openGap) {
    // The place must be captured before the content goes in, because the unit and the annotations
    // both need it as it was. If the insertion fails, the annotations haven't been touched yet.
    const int start = place.start;
    const int length = content ? getSize(*content) : 0;
    InsertionPoint before(*session.GetDocument(), story, start, place.end);
    if (!InsertContent(session, story, start, content))
        return nullptr;
    openGap(before.GetAnnotations(), length);
    return std::make_unique<InsertNodeEdit>(session, story.GetId(), start, length,
                                            std::move(before));
}

// The place is empty here. FOLLOW turns both flags off and JOIN turns both on; any other value
// sets only the first.
std::unique_ptr<InsertNodeEdit> insert(WriteDocumentSession& session, const Story& story, int start,
                                       std::unique_ptr<CompositeNode> content,
                                       BookmarksAtStart bookmarks) {
    const auto openGap = [&](const AnnotationPlaces& places, int length) {
        places.OpenGap(*session.GetDocument(), story, start, length,
                       bookmarks != BookmarksAtStart::FOLLOW, bookmarks == BookmarksAtStart::JOIN);
    };
    return insert(session, story, TextStretch{start, start}, std::move(content), openGap);
}

}  // namespace

bool RemoveNodes(WriteDocumentSession& session, int storyId, int start, int length,
                 CompoundEdit* edit) {
    const Story* story = session.GetDocument()->GetStory(storyId);
    // The last position of a story can't be removed: in a story of 100, a start of 90 allows a
    // length of 9 but not 10. Subtracting the start, rather than adding the length to it, keeps a
    // huge length from overflowing.
    if (!story || start < 0 || length <= 0 || length >= getSize(*story->GetRootNode()) - start)
        return false;
    // Built with the span as the caller gave it, before the insertion below shifts the start.
    const HeadersBehind headers(*session.GetDocument(), *story, start, start + length);
    Units units;
    if (const auto* paragraph = findCutParagraph(*story, start, start + length)) {
        // The front part of a cut paragraph would lose its mark and run into the next paragraph.
        // It gets a new mark first, with the formats of the old mark and of the paragraph.
        const Node& mark = *paragraph->GetChildNode(paragraph->GetChildCount() - 1);
        std::unique_ptr<CompositeNode> copy(NodeUtils::CreateParagraphNode(
            true, mark.GetFormatIndex(), paragraph->GetFormatIndex()));
        auto inserted = insert(session, *story, start, std::move(copy), BookmarksAtStart::FOLLOW);
        if (!inserted)
            return false;
        units.push_back(std::move(inserted));
        // The new mark takes one position, so the text to remove moves behind it: 14 to 20 becomes
        // 15 to 21, with the same length.
        ++start;
    }
    // The shapes are searched for in the text, so this has to come before the span is taken out.
    unlinkTextBoxes(session, *story, start, length, units);
    auto span = DetachedSpan::Take(session, story->GetId(), start, length);
    if (!span) {
        // Removes the new mark and links the boxes again, so the failed call leaves no trace.
        undo(units);
        return false;
    }
    // Last in the list, as it was the last step; undoing brings the text back before the boxes are
    // linked and the extra mark goes.
    units.push_back(std::make_unique<RemoveNodeEdit>(session, std::move(span)));
    record(std::move(units), edit);
    headers.Keep(session, edit);
    return true;
}

bool insertContentsTo(WriteDocumentSession& session, int storyId, int start,
                      std::unique_ptr<CompositeNode> content, CompoundEdit* edit,
                      BookmarksAtStart bookmarks) {
    const Story* story = session.GetDocument()->GetStory(storyId);
    if (!story)
        return false;
    // Size and kind are read now, since the content is moved away below.
    const int length = content ? getSize(*content) : 0;
    const qro_write::Document& document = *session.GetDocument();
    std::optional<ShownHeaders> behind;
    if (holdsSections(content.get()))
        behind.emplace(document, story->GetRootNode()->GetChildIndex(start));
    auto inserted = insert(session, *story, start, std::move(content), bookmarks);
    if (!inserted)
        return false;
    if (edit)
        edit->AddEdit(inserted.release());
    // What stood at the start has moved by the length of the content, so its index among the
    // root's children is looked up again.
    if (behind)
        behind->Keep(session, story->GetRootNode()->GetChildIndex(start + length), edit);
    return true;
}

bool insertReplacement(WriteDocumentSession& session, int storyId, const TextStretch& removed,
                       std::unique_ptr<CompositeNode> content, const TextStretch& replaced,
                       CompoundEdit* edit) {
    const Story* story = session.GetDocument()->GetStory(storyId);
    if (!story)
        return false;
    // Only the insertion happens here; the removed stretch isn't taken out. The content goes in
    // where that stretch begins, the captured place reaches to its end, and the annotations are
    // fitted to both stretches.
    const auto openGap = [&](const AnnotationPlaces& places, int length) {
        places.OpenGapIn(replaced, removed, *session.GetDocument(), *story, length);
    };
    auto inserted = insert(session, *story, removed, std::move(content), openGap);
    if (!inserted)
        return false;
    if (edit)
        edit->AddEdit(inserted.release());
    return true;
}

bool InsertChildrenTo(WriteDocumentSession& session, CompositeNode& parent, int childIndex,
                      std::unique_ptr<CompositeNode> content, CompoundEdit* edit) {
    const Story* story = findStory(session, parent);
    if (!story || !content || childIndex < 0 || childIndex > parent.GetChildCount())
        return false;
    // The index may equal the number of children. There is no next child then, and the content
    // starts where the parent ends.
    const Node* next = parent.GetChildNode(childIndex);
    const int start =
        next ? NodeUtils::GetAbsStart(*next) : NodeUtils::GetAbsStart(parent) + getSize(parent);
    const int length = getSize(*content);
    // Captured before the children go in, for the annotations and for undoing.
    InsertionPoint before(*session.GetDocument(), *story, start, start);
    if (!InsertChildren(session, *story, parent, childIndex, *content))
        return false;
    before.GetAnnotations().OpenGap(*session.GetDocument(), *story, start, length, false);
    if (edit)
        edit->AddEdit(
            new InsertNodeEdit(session, story->GetId(), start, length, std::move(before)));
    return true;
}

bool MoveNodes(WriteDocumentSession& session, const Range& from, int toStoryId, int to,
               CompoundEdit* edit) {
    // Low and high are used, so the range may run in either direction.
    auto span = DetachedSpan::Take(session, from.storyId, from.GetLow(),
                                   from.GetHigh() - from.GetLow(), &DetachedSpan::NOTHING_KEPT);
    if (!span)
        return false;
    // A target that refuses the span must not cost the text, so it goes back to where it came
    // from.
    if (!span->PutInto(toStoryId, to)) {
        span->PutBack();
        return false;
    }
    // The unit keeps the span itself, which knows the way back.
    if (edit)
        edit->AddEdit(new MoveNodeEdit(session, std::move(span), toStoryId, to));
    return true;
}

void ApplyNewFormat(WriteDocumentSession& session, Node& node, int format, CompoundEdit* edit) {
    const Story* story = findStory(session, node);
    const int old = node.GetFormatIndex();
    if (!story || old == format)
        return;
    // The stretch and the old format go into the unit before the node changes. A format the node
    // already has isn't recorded and causes no new layout.
    const int start = NodeUtils::GetAbsStart(node);
    if (edit)
        confirmFormatEdit(session, *story, *edit)
            .Add(node.GetNodeType(), start, start + getSize(node), old, format);
    SetNodeFormat(session, *story, node, format);
}

void ApplyNewRunFormat(WriteDocumentSession& session, int storyId, int start, int length,
                       int format, CompoundEdit* edit) {
    const Story* story = session.GetDocument()->GetStory(storyId);
    if (!story || start < 0 || length <= 0)
        return;
    // Cut off at the end of the story: with a size of 100, a start of 90 and a length of 50 end at
    // 100. The sum of start and length is never formed, so it can't overflow.
    const int end = start + std::min(length, getSize(*story->GetRootNode()) - start);
    qro_text::RunNodeTracer tracer(*story->GetRootNode(), start, end);
    // Without an edit there is nothing to gather. The walk must be over before SetRunFormat cuts
    // the runs and overwrites their old formats.
    while (edit && tracer.MoveNext()) {
        const Node& run = *tracer.GetNode();
        const int runStart = NodeUtils::GetAbsStart(run);
        // Runs outside a paragraph are left out, as SetRunFormat passes over them too. Only the
        // part inside the stretch is recorded: for a run from 10 to 20 and a stretch from 15 to
        // 30, that is 15 to 20.
        if (run.GetFormatIndex() != format &&
            run.GetParent()->GetNodeType() == qro_text::NODE_PARAGRAPH)
            confirmFormatEdit(session, *story, *edit)
                .Add(run.GetNodeType(), std::max(runStart, start),
                     std::min(runStart + getSize(run), end), run.GetFormatIndex(), format);
    }
    SetRunFormat(session, *story, start, end, qro_text::NODE_NONE, format);
}

}  // namespace qro_write_ctrl
