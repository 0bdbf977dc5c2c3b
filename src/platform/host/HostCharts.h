#pragma once

#include <string>

#include "drawing/filter/drawingml/ChartExporter.h"

namespace qro_host {

// Keeps the charts of a document as their package has them, and gives them back when a document is
// saved that has their shapes or copies of these.
class HostCharts final : public qro_drawing_filter::ChartExporter {
public:
    void KeepCharts(qro_filter::DocumentSession& session,
                    const qro_drawing_filter::ChartImporter& charts,
                    qro_base::ZipFile& package) override;
    std::string ExportChartWorkbook(const std::string& documentPath,
                                    qro_filter::DocumentSession* session, int shapeId,
                                    int chartNumber) override;
    std::string ExportChart(const std::string& documentPath, qro_filter::DocumentSession* session,
                            int shapeId, int chartNumber, const std::string& workbookId) override;
};

}  // namespace qro_host
