#pragma once

#include <functional>

namespace qro_drawing_ctrl {
class ChartManager;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

using ChartQuestion =
    std::function<void(qro_drawing_ctrl::ChartManager& charts, int docId, int chart)>;

// Asks the host's charts about the selected one, with the ids of the document and the chart. For a
// group that is the first one in it. False when there is nobody to ask, or no shape is selected.
// The host may call back: no lock of the document is held then.
bool askSelectedChart(WriteDocumentSession& session, const ChartQuestion& ask);
// The same for each chart of a group.
bool askSelectedCharts(WriteDocumentSession& session, const ChartQuestion& ask);

}  // namespace qro_write_ctrl
