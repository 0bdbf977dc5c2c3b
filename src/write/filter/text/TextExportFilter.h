#pragma once

#include <string>

#include "ctrl/filter/ExportFilter.h"

namespace qro_base {
class OutputStream;
}
namespace qro_filter {
class FilterProgress;
}
namespace qro_text {
class CompositeNode;
}

namespace qro_write_filter {

// Writes the text of the body as a plain text file. Fields give their results, and breaks begin a
// new line; everything else that is no text is left out.
class TextExportFilter final : public qro_filter::ExportFilter {
public:
    bool DoFilter() override;
    int GetStepTotal() override { return 4; }

    const std::string& getEncoding() const { return encoding_; }
    void setEncoding(const std::string& encoding) { encoding_ = encoding; }
    const std::string& getDefaultEncoding() const { return defaultEncoding_; }
    void setDefaultEncoding(const std::string& encoding) { defaultEncoding_ = encoding; }

private:
    bool Write(qro_text::CompositeNode& root, qro_base::OutputStream& out,
               const qro_filter::FilterProgress& progress) const;

    std::string defaultEncoding_ = "utf8";
    std::string encoding_ = defaultEncoding_;
};

}  // namespace qro_write_filter
