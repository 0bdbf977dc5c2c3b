#include "write/ctrl/actions/OwnerDraw.h"

#include "drawing/ctrl/ChartManager.h"
#include "drawing/model/GroupShape.h"
#include "text/nodes/CompositeNode.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

namespace {

// The first one of a group. Null when no shape is selected.
const qro_drawing::Shape* findSelectedShape(const WriteDocumentSession& session,
                                            qro_write::Document& document) {
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    if (selection.GetType() != WriteSelection::SHAPES || !focus)
        return nullptr;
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
    return shape;
}

}  // namespace

bool OwnerDraw::Run(const ActionRequest& request, void* environment, void* target, int first,
                    int second, int third, std::optional<int> fourth) {
    qro_drawing_ctrl::ChartManager* const charts = qro_drawing_ctrl::ChartManager::instance;
    WriteDocumentSession& session = request.session;
    if (!charts || !session.GetDocumentView()->GetPageFlowLayout())
        return false;
    const qro_drawing::Shape* shape = findSelectedShape(session, *session.GetDocument());
    if (!shape)
        return false;
    const int documentId = session.GetDocumentId();
    const int chart = shape->GetShapeId();
    const std::lock_guard lock(charts->GetMutex());
    switch (GetId()) {
        case ActionId::GET_CHART_QUICK_LAYOUT_TILE_IMAGE:
            return charts->GetChartQuickLayoutTileImage(environment, target, documentId, chart,
                                                        first, second, third);
        case ActionId::GET_CHART_SERIES_CHANGE_COLOR_TILE_IMAGE:
            return charts->GetChartSeriesChangeColorTileImage(environment, target, first, second,
                                                              third, fourth.value_or(0));
        case ActionId::GET_CHART_STYLE_TILE_IMAGE:
            return charts->GetChartStyleTileImage(environment, target, documentId, chart, first,
                                                  second, third);
        default:
            return false;
    }
}

}  // namespace qro_write_ctrl
