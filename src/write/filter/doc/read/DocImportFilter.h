#pragma once

#include "ctrl/filter/ImportFilter.h"

namespace qro_write_filter {

struct DocImportContext;

// Opens a DOC file of Word 97 or later.
class DocImportFilter final : public qro_filter::ImportFilter {
public:
    int GetType() override;
    int GetStepTotal() override { return 10; }

private:
    int Read(const qro_filter::ImportRequest& request,
             const qro_filter::FilterProgress& progress) override;
    // The steps. False when the user has asked to stop.
    static bool ReadFileAttributes(DocImportContext& context);
    static bool MakeEtcStory(DocImportContext& context);
    static bool MakeUpBody(DocImportContext& context);
};

}  // namespace qro_write_filter
