#pragma once

namespace qro_write_ctrl {

class WriteDocumentSession;

// Has the host read the charts that an import has met, and draw their pictures. Runs as a worker of
// the session, and ends early when the document is closed.
void loadChartImage(WriteDocumentSession& session);
// Has the host draw the picture of one chart again. False when the chart keeps the one that it has.
bool updateChartImage(WriteDocumentSession& session, int shapeId);

}  // namespace qro_write_ctrl
