/*
 * Turns the whole text of a small group into one entry of RTFComments or, for ATNREF, into the
 * number of the comment around it.
 */
#include "write/filter/rtf/annotations/CommentText.h"

#include "base/characters/NumberText.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/annotations/CommentDestination.h"
#include "write/filter/rtf/story/RTFStory.h"

namespace qro_write_filter {

void CommentText::OnWholeText(std::u16string& text) {
    RTFComments& comments = GetContext().GetComments();
    const auto getPlace = [&] { return GetContext().GetStory().builder.GetPlace(); };
    // Read for each word, though the initials and the author don't use it.
    const int number = qro_base::atoi_utf16(text.c_str());
    switch (word_) {
        case RTFWord::ATRFSTART:
            comments.GetRange(number).start = getPlace();
            return;
        case RTFWord::ATRFEND:
            comments.GetRange(number).end = getPlace();
            return;
        case RTFWord::ATNREF:
            // Without a comment around the group the number is dropped.
            if (auto* comment = GetContext().FindDestination<CommentDestination>())
                comment->SetNumber(number);
            return;
        case RTFWord::ATNID:
            // Appended, so several groups add up until RTFComments::Add takes the text.
            comments.GetInitials() += text;
            return;
        case RTFWord::ATNAUTHOR:
            comments.GetAuthor() += text;
            return;
        default:
            return;
    }
}

}  // namespace qro_write_filter
