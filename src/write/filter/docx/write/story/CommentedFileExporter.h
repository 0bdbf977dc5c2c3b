#pragma once

#include <map>

#include "write/filter/docx/write/story/ContentFileExporter.h"

namespace qro_write {
class Comment;
}

namespace qro_write_filter {

// Writes text together with the marks of the comments on it, whose own texts have a part for them.
class CommentedFileExporter : public ContentFileExporter {
protected:
    CommentedFileExporter(std::string_view root, const StoryWriters& writers);

    std::vector<const qro_text::Annotation*> GetAnnotations(
        const qro_write::Story& story) const override;
    void ExportCommentReference(const qro_write::CommentRefNode& node) override;

private:
    // By the root of the story that they comment on.
    std::multimap<const qro_text::Node*, const qro_write::Comment*> comments_;
};

}  // namespace qro_write_filter
