#pragma once

#include <string>

#include "base/NonCopyable.h"

namespace qro_base {
class ZipFile;
}
namespace qro_filter {
class DocumentSession;
}

namespace qro_drawing_filter {

class ChartImporter;

// The engine knows charts only as shapes. This service of the host keeps what is in them, and
// writes it when the document is saved.
class ChartExporter : public qro_base::NonCopyable {
public:
    // Null without such a service.
    static inline ChartExporter* instance = nullptr;

    // Called once a document has been read from the package.
    virtual void KeepCharts(qro_filter::DocumentSession& session, const ChartImporter& charts,
                            qro_base::ZipFile& package) = 0;

    // These write files and answer their paths; empty when there is nothing to write. The document
    // path is that of the session, and the chart number the one in the name of the chart's part.

    virtual std::string ExportChartWorkbook(const std::string& documentPath,
                                            qro_filter::DocumentSession* session, int shapeId,
                                            int chartNumber) = 0;
    // The part names its workbook by the relationship id.
    virtual std::string ExportChart(const std::string& documentPath,
                                    qro_filter::DocumentSession* session, int shapeId,
                                    int chartNumber, const std::string& workbookId) = 0;
};

}  // namespace qro_drawing_filter
