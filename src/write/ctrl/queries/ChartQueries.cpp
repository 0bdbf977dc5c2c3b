#include "write/ctrl/queries/ChartQueries.h"

#include <algorithm>
#include <mutex>
#include <optional>

#include "drawing/ctrl/ChartManager.h"
#include "drawing/model/GroupShape.h"
#include "text/nodes/CompositeNode.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing_ctrl::ChartManager;

namespace {

std::optional<int> findSelectedChart(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    if (selection.GetType() != WriteSelection::SHAPES || !focus ||
        !session.GetDocumentView()->GetPageFlowLayout())
        return std::nullopt;
    qro_write::Document& document = *session.GetDocument();
    const qro_write::Story* story = document.GetStory(std::max(focus->storyId, 0));
    const auto* node =
        story ? static_cast<const qro_write::ShapeNode*>(story->GetRootNode()->GetChildNode(
                    focus->GetLow(), qro_text::NODE_SHAPE, false))
              : nullptr;
    const qro_drawing::Shape* shape =
        node ? document.GetDrawingGroupContainer().FindShape(node->GetShapeId()) : nullptr;
    while (shape && shape->AsGroupShape()) {
        const qro_drawing::GroupShape& group = *shape->AsGroupShape();
        shape = group.GetChildCount() > 0 ? group.GetChild(0) : nullptr;
    }
    return shape ? std::optional(shape->GetShapeId()) : std::nullopt;
}

}  // namespace

bool askSelectedChart(WriteDocumentSession& session,
                      const std::function<void(ChartManager&, int docId, int chart)>& ask) {
    ChartManager* const charts = ChartManager::instance;
    const std::optional<int> chart = charts ? findSelectedChart(session) : std::nullopt;
    if (!chart)
        return false;
    const std::lock_guard lock(charts->GetMutex());
    ask(*charts, session.GetDocumentId(), *chart);
    return true;
}

}  // namespace qro_write_ctrl
