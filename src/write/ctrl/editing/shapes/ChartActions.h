/*
 * Declares the registration of the chart actions, with WriteActionHandler only forward-declared.
 */
#pragma once

namespace qro_write_ctrl {

class WriteActionHandler;

void registerChartActions(WriteActionHandler& handler);

}  // namespace qro_write_ctrl
