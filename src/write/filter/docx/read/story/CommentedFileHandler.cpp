/*
 * Ties comments that were read earlier to the text they are about. Range marks collect a
 * StoryRange for each id, a reference mark appends a node and claims the comment from the context,
 * and RegisterComments joins the two and passes the comments to the document's manager. Until then
 * pendingComments_ owns what was claimed, and a comment whose reference node goes away returns to
 * the context.
 */
#include "write/filter/docx/read/story/CommentedFileHandler.h"

#include <algorithm>
#include <utility>

#include "base/characters/NumberText.h"
#include "base/environment/CleanUp.h"
#include "ctrl/DocumentSession.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

using qro_write::Comment;
using qro_write::CommentRefNode;
using qro_write::NodeUtils;

CommentedFileHandler::CommentedFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                                           RelationshipMap* relationships,
                                           qro_write::Document& document,
                                           DocxFilterContext& context)
    : ContentFileHandler(package, source, relationships, document, context) {
    using Reader = CommentedFileHandler;
    elements_.Add(u"commentRangeStart", &Reader::StartCommentRangeStart);
    elements_.Add(u"commentRangeEnd", &Reader::StartCommentRangeEnd);
    elements_.Add(u"commentReference", &Reader::StartCommentReference);
}

// A part that ended early leaves comments to which its text still refers.
CommentedFileHandler::~CommentedFileHandler() {
    // The reference nodes may go with the containers that the base destructor drops, so the
    // comments must let go of them before it runs.
    const qro_base::CleanUp cleanUp;
    for (auto& [id, comment] : pendingComments_)
        GiveBack(std::move(comment));
}

void CommentedFileHandler::StartCommentRangeStart(std::u16string&, std::u16string&,
                                                  XMLAttributes& attributes) {
    const std::u16string* id = FindValue(attributes, u"id");
    if (!id)
        return;
    // The first start mark of an id counts. A repeated one must not move the start, so try_emplace
    // tells whether the entry is new.
    const auto [range, isNew] = commentRanges_.try_emplace(qro_base::atoi_utf16(id->c_str()));
    if (isNew)
        range->second.Start(text_);
}

void CommentedFileHandler::StartCommentRangeEnd(std::u16string&, std::u16string&,
                                                XMLAttributes& attributes) {
    const std::u16string* id = FindValue(attributes, u"id");
    // An end mark without an id or without an earlier start mark is ignored.
    const auto range =
        id ? commentRanges_.find(qro_base::atoi_utf16(id->c_str())) : commentRanges_.end();
    if (range != commentRanges_.end())
        range->second.End(text_);
}

void CommentedFileHandler::StartCommentReference(std::u16string&, std::u16string&,
                                                 XMLAttributes& attributes) {
    qro_text::ParagraphNode* paragraph = GetParagraph();
    const std::u16string* value = GetValue(attributes, u"id");
    if (!paragraph || !value)
        return;
    const int id = qro_base::atoi_utf16(value->c_str());
    // A reference to a comment that was not read leaves no node in the text.
    const auto found = context_.comments.find(id);
    if (found == context_.comments.end())
        return;
    CommentRefNode* node = NodeUtils::AppendCommentRefNode(
        *paragraph, nullptr, text_.state.runFormatIndex, found->second);
    if (text_.frames.GetMathMode())
        node->SetUsage(qro_text::Node::USAGE_MATH);
    // The node is appended whether or not the claim succeeds. If Claim returns nothing, for
    // instance because an earlier reference holds the comment, that comment keeps the node it has.
    if (std::unique_ptr<Comment> comment = context_.Claim(*found->second)) {
        comment->SetReferenceNode(node);
        pendingComments_[id] = std::move(comment);
    }
}

// A comment without a range stands where its mark is.
void CommentedFileHandler::RegisterComments() {
    qro_write::CommentManager& manager = document_.GetCommentManager();
    // The exchange empties pendingComments_ before the first comment is passed on, so the loop
    // runs over a map of its own.
    for (auto& [id, comment] : std::exchange(pendingComments_, {})) {
        if (context_.session->IsStopRequested())
            return;
        const auto range = commentRanges_.find(id);
        if (range != commentRanges_.end())
            range->second.Anchor(comment->GetRange());
        // The range is anchored first, because release() ends the ownership here.
        manager.AddComment(comment.release());
    }
    // Cleared so that an id used again in the next story doesn't pick up a range from this one.
    commentRanges_.clear();
    manager.UpdateComments();
}

void CommentedFileHandler::DeleteRefRun(qro_text::CompositeNode& removed) {
    // Comment marks are dealt with here, before the base forgets the shapes and fields of the same
    // run. Both look at direct children.
    for (int index = 0; index < removed.GetChildCount(); ++index) {
        if (removed.GetChildNode(index)->GetNodeType() == qro_text::NODE_COMMENT_REF)
            ForgetCommentReference(*removed.GetChildNode(index));
    }
    ContentFileHandler::DeleteRefRun(removed);
}

void CommentedFileHandler::ForgetCommentReference(const qro_text::Node& node) {
    // Searched by node, as the map is keyed by id and several nodes may refer to one comment. A
    // node that its comment doesn't point to finds no entry.
    const auto found =
        std::find_if(pendingComments_.begin(), pendingComments_.end(),
                     [&](const auto& entry) { return entry.second->GetReferenceNode() == &node; });
    if (found == pendingComments_.end())
        return;
    GiveBack(std::move(found->second));
    pendingComments_.erase(found);
}

void CommentedFileHandler::GiveBack(std::unique_ptr<Comment> comment) {
    // The node is about to go, so the pointer to it is cleared before the comment can be claimed
    // again.
    comment->SetReferenceNode(nullptr);
    context_.unclaimedComments.push_back(std::move(comment));
}

}  // namespace qro_write_filter
