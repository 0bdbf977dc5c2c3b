#pragma once

#include <cstdint>
#include <string>

#include "ctrl/filter/ExportFilter.h"

namespace qro_base {
class SeekableOutputStream;
}
namespace qro_olefs {
class OleFileSystem;
class StorageEntry;
}  // namespace qro_olefs

namespace qro_write_filter {

class DocExportContext;

// Saves a document as a DOC file. Such files can't be protected against opening: a document with a
// password for that isn't saved.
class DocExporter final : public qro_filter::ExportFilter {
public:
    bool DoFilter() override;
    int GetStepTotal() override { return 4; }

private:
    // Writes the whole file into an empty one.
    bool Save(const std::string& path, int64_t time);
    bool WriteStreams(qro_olefs::OleFileSystem& file, qro_olefs::StorageEntry& root, int64_t time);
    // Makes everything but the summary. False when a stream fails.
    bool WriteDocument(DocExportContext& context, qro_base::SeekableOutputStream& main);
    // What else the DOC file had that the document was opened from, such as macros.
    void AddKeptEntries(qro_olefs::OleFileSystem& file, qro_olefs::StorageEntry& root) const;
    // The company's properties and those that people named, unless the DOC file had them.
    bool WriteCompany(qro_olefs::OleFileSystem& file, qro_olefs::StorageEntry& root) const;
    // Reports the steps up to this one, each once. After a request to stop none are reported, but
    // the document is saved all the same.
    void ReportSteps(int step);

    int lastStep_ = 0;
};

}  // namespace qro_write_filter
