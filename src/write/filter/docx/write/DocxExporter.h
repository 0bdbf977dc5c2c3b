#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "ctrl/IBitmapBuilder.h"
#include "ctrl/filter/ExportFilter.h"

namespace qro_write {
class Document;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

class DocxExportContext;
class DocxStoryParts;

// Saves a document as a DOCX package, encrypted when the document has a password for opening it.
class DocxExporter final : public qro_filter::ExportFilter {
public:
    // Makes what writes the text of a document. The document part reports its progress.
    using MakeStoryParts = std::function<std::unique_ptr<DocxStoryParts>(
        qro_write::Document&, DocxExportContext&, qro_xml::XMLWriter&, DocxExporter& progress)>;

    explicit DocxExporter(MakeStoryParts makeStoryParts)
        : makeStoryParts_(std::move(makeStoryParts)) {}

    bool DoFilter() override;
    int GetStepTotal() override { return 100; }

    // Reports the steps up to this one, each once. After a request to stop none are reported, but
    // the document is saved all the same.
    void NotifyFilterState(int step);

private:
    // Writes the package, encrypted if need be, into an empty file.
    bool Save(const std::string& path, int64_t time);
    bool WritePackage(const std::string& path, int64_t time);

    const MakeStoryParts makeStoryParts_;
    int lastStep_ = 0;
};

}  // namespace qro_write_filter
