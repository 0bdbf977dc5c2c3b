#pragma once

#include "write/filter/docx/write/story/ContentFileExporter.h"

namespace qro_write {
class Comment;
}

namespace qro_write_filter {

// Writes the comments of the document and who made them.
class CommentFileExporter final : public ContentFileExporter {
public:
    CommentFileExporter(const StoryWriters& writers);

    void ExportPart() override;

protected:
    void ExportParagraphId(const qro_text::ParagraphNode& paragraph) override;

private:
    const qro_write::Comment* comment_ = nullptr;  // that is being written
};

}  // namespace qro_write_filter
