#pragma once

#include <memory>
#include <optional>

#include "write/filter/docx/read/story/ContentFileHandler.h"

namespace qro_write_filter {

// Reads the comments: each becomes a story, and a comment that a reference in the body claims
// later.
class CommentFileHandler final : public ContentFileHandler {
public:
    CommentFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                       RelationshipMap* relationships, qro_write::Document& document,
                       DocxFilterContext& context);
    ~CommentFileHandler() override;

    void StartTag(std::u16string& prefix, std::u16string& localName,
                  XMLAttributes& attributes) override;

protected:
    QRO_DOCX_START(Comment);
    QRO_DOCX_END(Comment);
    // The mark of the comment in its own text.
    QRO_DOCX_START(CommentReference);

private:
    // The comment that is being read.
    std::unique_ptr<qro_write::Comment> comment_;
    std::optional<int> commentId_;
};

}  // namespace qro_write_filter
