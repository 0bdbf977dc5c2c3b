#include "write/filter/rtf/annotations/CommentDestination.h"

#include "text/nodes/NodeType.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

using qro_write::Comment;

std::unique_ptr<Destination> CommentDestination::Make(RTFContext& context, const ControlWord&) {
    if (context.IsInBodyText() && !context.GetStory().PassDeleted(context))
        return std::make_unique<CommentDestination>(context);
    // The next comment has another author.
    context.GetComments().GetInitials().clear();
    context.GetComments().GetAuthor().clear();
    return nullptr;
}

CommentDestination::CommentDestination(RTFContext& context) : StoryDestination(context) {
    qro_write::Document& document = context.GetDocument();
    RTFStory& outer = context.GetStory();
    outer.BeginContent(context);
    qro_write::Story& story = StoryBuilder::AddStory(document, qro_text::NODE_COMMENT_STORY);
    auto comment = std::make_unique<Comment>(story.GetId());
    comment_ = comment.get();
    document.GetCommentManager().AddComment(comment.release());
    comment_->SetReferenceNode(qro_write::NodeUtils::AppendCommentRefNode(
        outer.builder.GetParagraph(), nullptr,
        context.GetFormats().GetRunFormat(context.GetState()), comment_));
    context.OpenStory(story);
}

void CommentDestination::SetNumber(int number) {
    if (number_ != NO_NUMBER)
        return;
    number_ = number;
    qro_write::NodeUtils::AppendCommentRefNode(GetContext().GetStory().builder.GetParagraph(),
                                               nullptr, -1, comment_);
}

void CommentDestination::OnEnd() {
    GetContext().CloseStory();
    GetContext().GetComments().Add(*comment_, number_);
}

}  // namespace qro_write_filter
