#include "write/ctrl/queries/PointQueries.h"

#include <algorithm>

#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

namespace {

// Asks what lies at a point of the view, from a page on.
class PointQuery {
public:
    PointQuery(WriteDocumentSession& session, float x, float y)
        : session_(session),
          point_(toPageFlow(*session.GetDocumentView(), x, y)),
          query(session, point_.x, point_.y, session.GetDocumentView()->GetZoom()) {}

    // Null when nothing lies there.
    const Range* Ask(int startPage) {
        PageFlowLayout* pages = session_.GetDocumentView()->GetPageFlowLayout();
        if (pages)
            pages->ViewToModel(query, std::max(startPage, 0));
        return query.result.GetFocusRange();
    }
    const Range* AskFromFirstVisiblePage() {
        query.snapToNextPage = true;
        return Ask(session_.GetDocumentView()->GetFirstVisiblePageIndex());
    }

private:
    WriteDocumentSession& session_;
    const qro_graphics::Point point_;

public:
    V2MParam query;
};

const qro_write::Story* getTextBox(const WriteDocumentSession& session, const Range& range) {
    const qro_write::Story* story =
        const_cast<WriteDocumentSession&>(session).GetDocument()->GetStory(range.storyId);
    return story && story->GetType() == qro_text::NODE_TEXTBOX ? story : nullptr;
}

void moveToScreen(ShapeInfo& info, const WriteDocumentView& view) {
    info.bounds = view.ToScreen(info.bounds);
}

// The shape that a range stands for, or in whose text it lies.
std::optional<ShapeInfo> findShape(WriteDocumentSession& session, const Range& range) {
    const bool isMeant =
        session.GetSelection().GetType() == WriteSelection::SHAPES || getTextBox(session, range);
    const std::optional<ShownShape> found = isMeant ? findShownShape(session, range) : std::nullopt;
    if (!found)
        return std::nullopt;
    const WriteDocumentView& view = *session.GetDocumentView();
    ShapeInfo info = found->info;
    moveToScreen(info, view);
    const qro_graphics::Rect extent = view.ToScreen({0, 0, info.extentWidth, info.extentHeight});
    info.extentWidth = extent.width;
    info.extentHeight = extent.height;
    return info;
}

}  // namespace

std::optional<Range> screenToModel(WriteDocumentSession& session, float x, float y) {
    PointQuery point(session, x, y);
    const Range* found = point.Ask(0);
    return found ? std::optional(*found) : std::nullopt;
}

int checkSelectionType(WriteDocumentSession& session, float x, float y) {
    PointQuery point(session, x, y);
    const Range* found = point.AskFromFirstVisiblePage();
    const WriteSelection::Type type = point.query.result.GetType();
    if (type != WriteSelection::TEXT)
        return type;
    const qro_write::Story* story =
        found ? session.GetDocument()->GetStory(found->storyId) : nullptr;
    if (!story)
        return WriteSelection::NOTHING;
    return GetNode(*story, qro_text::NODE_TABLE, found->GetLow(), true) ? WriteSelection::TABLE
                                                                        : WriteSelection::TEXT;
}

bool checkHyperlink(WriteDocumentSession& session, float x, float y) {
    PointQuery point(session, x, y);
    point.query.snapToNearest = false;
    const Range* found = point.Ask(session.GetSelection().GetAdjacentPageIndex());
    const qro_write::Story* story =
        found ? session.GetDocument()->GetStory(found->storyId) : nullptr;
    const auto fields =
        story ? story->GetFieldManager().FindIntersectedFields(found->GetLow(), 0) : nullptr;
    return fields && std::any_of(fields->begin(), fields->end(), [](const auto* field) {
               return field->GetType() == FieldType::HYPERLINK;
           });
}

std::optional<qro_graphics::Rect> getAdjustedCaretLocation(WriteDocumentSession& session, float x,
                                                           float y, bool enterTextBoxes) {
    const qro_graphics::Point point = toPageFlow(*session.GetDocumentView(), x, y);
    Range anchor;
    qro_graphics::Rect place;
    if (!GetAnchorLocation(session, {point.x, point.y, -1, -1, false, enterTextBoxes}, anchor,
                           place))
        return std::nullopt;
    return place;
}

std::optional<ShapeInfo> checkShape(WriteDocumentSession& session, float x, float y) {
    PointQuery point(session, x, y);
    const Range* found = point.AskFromFirstVisiblePage();
    const ShapeInfo* shape = point.query.context.GetShapeInfo();
    const bool isHit = point.query.result.GetType() == WriteSelection::SHAPES ||
                       (found && getTextBox(session, *found));
    // While a header or footer is edited, the shapes of the body are out of reach.
    if (!isHit || !shape ||
        (found && IsInHeaderFooter(session) && !IsInHeaderFooter(session, found)))
        return std::nullopt;
    ShapeInfo info = *shape;
    moveToScreen(info, *session.GetDocumentView());
    return info;
}

std::optional<ShapeInfo> getSelectedShapeInfo(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    if (!selection.GetFocusRange())
        return std::nullopt;
    Range range = *selection.GetFocusRange();
    const qro_write::Story* textBox =
        selection.GetType() != WriteSelection::SHAPES ? getTextBox(session, range) : nullptr;
    const qro_write::ShapeNode* anchor =
        textBox ? static_cast<const qro_text::TextBoxNode*>(textBox->GetRootNode())->GetShapeNode()
                : nullptr;
    if (anchor) {
        range.shapeId = anchor->GetShapeId();
        range.containerIndex = GetDrawingContainerIndex(textBox);
    }
    return findShape(session, range);
}

std::optional<ShapeInfo> findSelectedShapeInfo(WriteDocumentSession& session, int shapeId) {
    const WriteSelection& selection = session.GetSelection();
    if (selection.GetSelectedShapes().empty())
        return selection.GetFocusRange() ? findShape(session, *selection.GetFocusRange())
                                         : std::nullopt;
    for (const auto& range : selection.GetSelectedShapes()) {
        std::optional<ShapeInfo> info = findShape(session, *range);
        if (info && info->id == shapeId)
            return info;
    }
    return std::nullopt;
}

std::vector<ShapeInfo> getSelectedShapeInfos(WriteDocumentSession& session) {
    std::vector<ShapeInfo> infos;
    const auto add = [&](const Range& range) {
        if (const std::optional<ShapeInfo> info = findShape(session, range))
            infos.push_back(*info);
    };
    const WriteSelection& selection = session.GetSelection();
    for (const auto& range : selection.GetSelectedShapes())
        add(*range);
    if (selection.GetSelectedShapes().empty() && selection.GetFocusRange())
        add(*selection.GetFocusRange());
    return infos;
}

}  // namespace qro_write_ctrl
