/*
 * Chooses one of three chart tile functions by the action's id and passes it the host's values,
 * for the chart that askSelectedChart finds.
 */
#include "write/ctrl/actions/OwnerDraw.h"

#include "drawing/ctrl/ChartManager.h"
#include "write/ctrl/queries/ChartQueries.h"

namespace qro_write_ctrl {

bool OwnerDraw::Run(const ActionRequest& request, void* environment, void* target, int first,
                    int second, int third, std::optional<int> fourth) {
    using qro_drawing_ctrl::ChartManager;
    // Set only inside the callback, which has to run before askSelectedChart returns; if it
    // doesn't run, the answer is false.
    bool isDrawn = false;
    askSelectedChart(request.session, [&](ChartManager& charts, int docId, int chart) {
        // Only the colour tile uses the fourth number, with 0 for a missing one, and it takes no
        // chart. Any remaining id means a style tile.
        if (GetId() == ActionId::GET_CHART_QUICK_LAYOUT_TILE_IMAGE)
            isDrawn = charts.GetChartQuickLayoutTileImage(environment, target, docId, chart, first,
                                                          second, third);
        else if (GetId() == ActionId::GET_CHART_SERIES_CHANGE_COLOR_TILE_IMAGE)
            isDrawn = charts.GetChartSeriesChangeColorTileImage(environment, target, first, second,
                                                                third, fourth.value_or(0));
        else
            isDrawn = charts.GetChartStyleTileImage(environment, target, docId, chart, first,
                                                    second, third);
    });
    return isDrawn;
}

}  // namespace qro_write_ctrl
