#pragma once

#include "write/filter/docx/write/story/CommentedFileExporter.h"

namespace qro_write_filter {

// Writes the texts of the footnotes or the endnotes that the document part has listed.
class FtnEdnFileExporter final : public CommentedFileExporter {
public:
    FtnEdnFileExporter(const StoryWriters& writers, bool footnotes);

    void ExportPart() override;

private:
    // The line above the notes of a page.
    void ExportSeparator(std::string_view type, int id);

    const bool footnotes_;
    const std::string_view element_;
};

}  // namespace qro_write_filter
