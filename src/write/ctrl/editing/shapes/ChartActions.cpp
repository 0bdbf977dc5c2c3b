/*
 * Connects the ids of the chart actions with methods of ChartManager. Each entry names the method
 * as a template argument, followed by the types of the arguments that the action takes. Methods
 * that alter the chart go through ChangeChart, those that read from it through AskChart. The
 * format action names no method and passes nullptr instead.
 */
#include "write/ctrl/editing/shapes/ChartActions.h"

#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/shapes/ChangeChart.h"

namespace qro_write_ctrl {

void registerChartActions(WriteActionHandler& handler) {
    using Charts = qro_drawing_ctrl::ChartManager;
    using Grid = Charts::Grid;
    // clang-format off
    handler.Register<ChangeChart<nullptr>>(ActionId::CHANGE_CHART_FORMAT);
    handler.Register<ChangeChart<&Charts::ChangeChartType, int, int>>(ActionId::CHANGE_CHART_TYPE);
    handler.Register<ChangeChart<&Charts::SwitchRowColumnData>>(ActionId::SWITCH_CHART_ROW_COLUMN_DATA);
    handler.Register<ChangeChart<&Charts::SetChartElement, int>>(ActionId::CHANGE_CHART_ELEMENT);
    handler.Register<ChangeChart<&Charts::SetChangeColors, int, int>>(ActionId::CHANGE_CHART_COLOR);
    handler.Register<ChangeChart<&Charts::SetChartQuickLayout, int>>(ActionId::CHANGE_CHART_LAYOUT);
    handler.Register<ChangeChart<&Charts::SetChartStyles, int>>(ActionId::CHANGE_CHART_STYLE);
    handler.Register<ChangeChart<&Charts::SetGridData, const Grid&>>(ActionId::SET_CHART_DATA);
    // The pointer comes first here but last in the two entries below. Behind void* the compiler
    // can't check what a caller passes.
    handler.Register<ChangeChart<&Charts::SetChartTitleProperty, void*, int>>(ActionId::SET_CHART_TITLE_PROPERTY);
    handler.Register<ChangeChart<&Charts::SetChartDataLabel, int, void*>>(ActionId::SET_CHART_DATA_LABEL);
    handler.Register<ChangeChart<&Charts::SetChartAxis, int, void*>>(ActionId::SET_CHART_AXIS);
    handler.Register<ChangeChart<&Charts::SetChartLegend, void*>>(ActionId::SET_CHART_LEGEND);
    // The grid is not const, unlike the one for setting the data, so that it can be filled.
    handler.Register<AskChart<&Charts::GetGridData, Grid&>>(ActionId::GET_CHART_DATA);
    handler.Register<AskChart<&Charts::GetChartElementStatus, int>>(ActionId::GET_CHART_ELEMENT_STATUS);
    handler.Register<AskChart<&Charts::GetChartTitleProperty, void*, int>>(ActionId::GET_CHART_TITLE_PROPERTY);
    // clang-format on
}

}  // namespace qro_write_ctrl
