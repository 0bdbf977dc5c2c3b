/*
 * Read sets up the default formats with InitFormats, hands the file to WriteRTFReader and returns
 * a listener status that tells how it went.
 */
#pragma once

#include "ctrl/filter/ImportFilter.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// Opens an RTF file.
class RTFImportFilter final : public qro_filter::ImportFilter {
public:
    int GetType() override;
    int GetStepTotal() override { return 10; }

private:
    int Read(const qro_filter::ImportRequest& request,
             const qro_filter::FilterProgress& progress) override;
    static void InitFormats(qro_write::Document& document);
};

}  // namespace qro_write_filter
