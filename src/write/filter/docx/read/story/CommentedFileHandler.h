#pragma once

#include <map>
#include <memory>

#include "write/filter/docx/read/story/ContentFileHandler.h"

namespace qro_write_filter {

// Reads text that may have comments on it. Their own texts have been read before.
class CommentedFileHandler : public ContentFileHandler {
protected:
    CommentedFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                         RelationshipMap* relationships, qro_write::Document& document,
                         DocxFilterContext& context);
    ~CommentedFileHandler() override;

    void DeleteRefRun(qro_text::CompositeNode& removed) override;

    QRO_DOCX_START(CommentRangeStart);
    QRO_DOCX_START(CommentRangeEnd);
    QRO_DOCX_START(CommentReference);
    // Gives the comments on a story that has ended to the document.
    void RegisterComments();

private:
    void ForgetCommentReference(const qro_text::Node& node);
    // Leaves the comment to a later reference, or to the document.
    void GiveBack(std::unique_ptr<qro_write::Comment> comment);

    // What references have claimed, until the document takes it.
    std::map<int, std::unique_ptr<qro_write::Comment>> pendingComments_;
    std::map<int, StoryRange> commentRanges_;
};

}  // namespace qro_write_filter
