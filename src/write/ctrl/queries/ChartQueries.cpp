#include "write/ctrl/queries/ChartQueries.h"

#include <algorithm>
#include <mutex>
#include <utility>
#include <vector>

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

// The shapes of groups, in drawing order.
void addCharts(const qro_drawing::Shape& shape, std::vector<int>& charts) {
    const qro_drawing::GroupShape* group = shape.AsGroupShape();
    if (!group)
        charts.push_back(shape.GetShapeId());
    for (int index = 0; group && index < group->GetChildCount(); ++index)
        addCharts(*group->GetChild(index), charts);
}

std::vector<int> findSelectedCharts(WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    if (selection.GetType() != WriteSelection::SHAPES || !focus ||
        !session.GetDocumentView()->GetPageFlowLayout())
        return {};
    qro_write::Document& document = *session.GetDocument();
    const qro_write::Story* story = document.GetStory(std::max(focus->storyId, 0));
    const auto* node =
        story ? static_cast<const qro_write::ShapeNode*>(story->GetRootNode()->GetChildNode(
                    focus->GetLow(), qro_text::NODE_SHAPE, false))
              : nullptr;
    const qro_drawing::Shape* shape =
        node ? document.GetDrawingGroupContainer().FindShape(node->GetShapeId()) : nullptr;
    std::vector<int> charts;
    if (shape)
        addCharts(*shape, charts);
    return charts;
}

}  // namespace

bool askSelectedCharts(WriteDocumentSession& session, const ChartQuestion& ask) {
    ChartManager* const host = ChartManager::instance;
    const std::vector<int> charts = host ? findSelectedCharts(session) : std::vector<int>();
    for (const int chart : charts) {
        const std::lock_guard lock(host->GetMutex());
        ask(*host, session.GetDocumentId(), chart);
    }
    return !charts.empty();
}

bool askSelectedChart(WriteDocumentSession& session, const ChartQuestion& ask) {
    bool isFirst = true;
    return askSelectedCharts(session, [&](ChartManager& host, int docId, int chart) {
        if (std::exchange(isFirst, false))
            ask(host, docId, chart);
    });
}

}  // namespace qro_write_ctrl
