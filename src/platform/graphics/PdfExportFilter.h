#pragma once

#include <string>

#include "ctrl/filter/ExportFilter.h"

namespace qro_ni {

// Writes all pages of a document that has been laid out into a PDF file.
class PdfExportFilter final : public qro_filter::ExportFilter {
public:
    // When it fails or is stopped, the file stays as it was.
    bool DoFilter() override;
    // The number of pages.
    int GetStepTotal() override;
    // That of the document itself, which the file can't replace: nobody can open it again.
    const std::string& GetFilePath() override { return documentPath_; }

private:
    std::string documentPath_;
};

}  // namespace qro_ni
