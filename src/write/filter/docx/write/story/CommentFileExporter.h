#pragma once

#include "write/filter/docx/write/story/ContentFileExporter.h"

namespace qro_write_filter {

// Writes the comments of the document and who made them.
class CommentFileExporter final : public ContentFileExporter {
public:
    CommentFileExporter(const StoryWriters& writers);

    void ExportPart() override;
};

}  // namespace qro_write_filter
