/*
 * Makes a comment of a group: the constructor adds a story and a comment to the document and sends
 * the text that follows into that story, and OnEnd goes back to the outer story and hands the
 * comment to RTFComments. Where the reference goes depends on note_: the outer paragraph gets it
 * at once, while a note collects its comments and appends their references when it ends. The
 * number that SetNumber keeps ties the comment to its range.
 */
#include "write/filter/rtf/annotations/CommentDestination.h"

#include "text/nodes/NodeType.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/annotations/NoteDestination.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

using qro_write::Comment;

namespace {

// The note whose text is being read. Null elsewhere, also in the comments on it.
NoteDestination* FindNote(const RTFContext& context) {
    return context.FindDestination<CommentDestination>()
               ? nullptr
               : context.FindDestination<NoteDestination>();
}

}  // namespace

std::unique_ptr<Destination> CommentDestination::Make(RTFContext& context, const ControlWord&) {
    const bool hasComments = context.IsInBodyText() || FindNote(context);
    if (hasComments && !context.GetStory().PassDeleted(context))
        return std::make_unique<CommentDestination>(context);
    // The next comment has another author.
    context.GetComments().GetInitials().clear();
    context.GetComments().GetAuthor().clear();
    return nullptr;
}

CommentDestination::CommentDestination(RTFContext& context)
    : StoryDestination(context), note_(FindNote(context)) {
    qro_write::Document& document = context.GetDocument();
    RTFStory& outer = context.GetStory();
    outer.BeginContent(context);
    qro_write::Story& story = StoryBuilder::AddStory(document, qro_text::NODE_COMMENT_STORY);
    // The comment goes by the id of its story.
    auto comment = std::make_unique<Comment>(story.GetId());
    comment_ = comment.get();
    document.GetCommentManager().AddComment(comment.release());
    if (note_) {
        note_->AddComment(*comment_);
    } else {
        comment_->SetReferenceNode(qro_write::NodeUtils::AppendCommentRefNode(
            outer.builder.GetParagraph(), nullptr,
            context.GetFormats().GetRunFormat(context.GetState()), comment_));
    }
    // Opened last, as the reference above has to go into the outer story.
    context.OpenStory(story);
}

void CommentDestination::SetNumber(int number) {
    // The first number counts; later ones change nothing and add no second mark.
    if (number_ != NO_NUMBER)
        return;
    number_ = number;
    qro_write::NodeUtils::AppendCommentRefNode(GetContext().GetStory().builder.GetParagraph(),
                                               nullptr, -1, comment_);
}

void CommentDestination::OnEnd() {
    GetContext().CloseStory();
    // The range would stand in the note, away from the mark.
    GetContext().GetComments().Add(*comment_, note_ ? NO_NUMBER : number_);
}

}  // namespace qro_write_filter
