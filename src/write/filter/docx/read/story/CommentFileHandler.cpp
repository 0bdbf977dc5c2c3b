/*
 * Reads each comment into a story of its own and leaves it in the context, where the reader of the
 * commented text can claim it. StartComment opens the story and fills in author, date and
 * initials, the inherited reader takes the paragraphs, and EndComment closes the story and passes
 * the comment on. One comment is open at a time, held by comment_.
 */
#include "write/filter/docx/read/story/CommentFileHandler.h"

#include <utility>

#include "base/characters/NumberText.h"
#include "base/environment/CleanUp.h"
#include "common/DateUtil.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

CommentFileHandler::CommentFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                                       RelationshipMap* relationships,
                                       qro_write::Document& document, DocxFilterContext& context)
    : ContentFileHandler(package, source, relationships, document, context) {
    elements_.Add(u"comment", &CommentFileHandler::StartComment, &CommentFileHandler::EndComment);
    elements_.Add(u"annotationRef", &CommentFileHandler::StartCommentReference);
}

// The mark in a text that ended early still names its comment.
CommentFileHandler::~CommentFileHandler() {
    // This body runs before the base destructor, which ends the stories that are still open.
    const qro_base::CleanUp cleanUp;
    if (comment_)
        context_.unclaimedComments.push_back(std::move(comment_));
}

// Replies name the last paragraph of the comment that they answer.
void CommentFileHandler::StartTag(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    const std::u16string* id = localName == u"p" ? FindValue(attributes, u"paraId") : nullptr;
    // Each paragraph with an id overwrites the one before, so after paragraphs 0A and 0B the
    // thread id is 0B. Parent and settled state stay blank until CommentThreadHandler fills them
    // in.
    if (id && comment_)
        comment_->SetThread({*id, {}, false});
    ContentFileHandler::StartTag(prefix, localName, attributes);
}

void CommentFileHandler::StartComment(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (comment_)
        return;
    comment_ =
        std::make_unique<qro_write::Comment>(OpenStory(qro_text::NODE_COMMENT_STORY).GetId());
    // Without the reset, a comment that has no id would be filed under the number of the one
    // before.
    commentId_.reset();
    if (const std::u16string* value = FindValue(attributes, u"id"))
        commentId_ = qro_base::atoi_utf16(value->c_str());
    if (const std::u16string* value = FindValue(attributes, u"author"))
        comment_->SetAuthor(*value);
    if (const std::u16string* value = FindValue(attributes, u"date"))
        comment_->SetDate(qro_common::getUTCTimeFromW3CDTF(*value));
    if (const std::u16string* value = FindValue(attributes, u"initials"))
        comment_->SetInitials(*value);
}

void CommentFileHandler::EndComment(std::u16string&, std::u16string&) {
    // When another container is still innermost, the story can't close and the comment stays in
    // comment_ for the destructor.
    if (!comment_ || !CloseStory(qro_text::NODE_COMMENT_STORY))
        return;
    // The table gets a plain pointer and the list below gets the ownership, so the pointer must be
    // taken before the move. Of two comments with the same id, the first stays in the table.
    if (commentId_)
        context_.comments.emplace(*commentId_, comment_.get());
    context_.unclaimedComments.push_back(std::move(comment_));
}

void CommentFileHandler::StartCommentReference(std::u16string&, std::u16string&, XMLAttributes&) {
    qro_text::ParagraphNode* paragraph = GetParagraph();
    if (paragraph && comment_) {
        qro_write::NodeUtils::AppendCommentRefNode(*paragraph, nullptr, text_.state.runFormatIndex,
                                                   comment_.get());
    }
}

}  // namespace qro_write_filter
