#include "write/ctrl/queries/AnnotationQueries.h"

#include <algorithm>
#include <limits>
#include <memory>

#include "text/TextUtils.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/readers/FullTextReader.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StoryKinds.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

using qro_write::CommentManager;
using qro_write::Story;

namespace {

using Comments = std::unique_ptr<CommentManager::List>;

Comments findComments(const CommentManager& comments, const Story& body, int start, int end) {
    qro_text::NodeRange range;
    qro_text::NodeUtils::MakeNodeRange(*body.GetRootNode(), start, end, range);
    return comments.Intersects(range);
}

int getLeafType(const Story& story, int position) {
    const qro_text::Node* leaf =
        position >= 0 ? GetNode(story, qro_text::NODE_NONE, position, true) : nullptr;
    return leaf ? leaf->GetNodeType() : qro_text::NODE_NONE;
}

// A selected field counts as its result: the comment may lie inside.
Comments findCommentsInField(const CommentManager& comments, const Story& body,
                             const Range& selected) {
    const int start = selected.GetLow();
    int length = selected.GetHigh() - start;
    const qro_write::Field* field = body.GetFieldManager().FindField(start, length);
    if (!field && getLeafType(body, selected.GetHigh() - 1) == qro_text::NODE_PARAGRAPH_BREAK)
        field = body.GetFieldManager().FindField(start, --length);
    if (!field || selected.IsEmpty())
        return nullptr;
    const int last = field->GetEndPos() - 1;
    Comments found = findComments(comments, body, last, last);
    if (!found && getLeafType(body, last) == qro_text::NODE_COMMENT_REF)
        found = findComments(comments, body, start, selected.GetHigh());
    return found;
}

Comments findSelectedComments(WriteDocumentSession& session) {
    const Story* story = getFocusStory(session);
    if (!story || story != session.GetDocument()->GetMainStory())
        return nullptr;
    const CommentManager& comments = session.GetDocument()->GetCommentManager();
    const Range& focus = *session.GetSelection().GetFocusRange();
    const int caret = focus.start - CheckEOR(*story->GetRootNode(), focus.start);
    Comments found = findComments(comments, *story, caret, caret);
    return found ? std::move(found) : findCommentsInField(comments, *story, focus);
}

std::u16string readCommentText(qro_write::Document& document, int storyId) {
    FullTextReader reader(document, storyId, false);
    reader.SetForceFieldResult(true);
    std::u16string text;
    int position = 0;
    char16_t c = 0;
    int type = 0;
    for (bool more = reader.Init(0, std::numeric_limits<int>::max());
         more && reader.Read(position, c, type);) {
        if (type == qro_text::NODE_PARAGRAPH_BREAK)
            text += u'\n';
        else if (!qro_text_ctrl::TextUtils::IsNonVisualCharacter(c))
            text += c;
    }
    if (text.ends_with(u'\n'))
        text.pop_back();
    return text;
}

}  // namespace

bool isComment(WriteDocumentSession& session) {
    return findSelectedComments(session) != nullptr;
}

int getCommentIndex(WriteDocumentSession& session) {
    const Comments found = findSelectedComments(session);
    if (!found)
        return -1;
    const auto first =
        std::min_element(found->begin(), found->end(),
                         [](const auto* a, const auto* b) { return a->GetPos() < b->GetPos(); });
    return session.GetDocument()->GetCommentManager().GetCommentIndex(**first);
}

std::vector<std::u16string> getCommentNames(WriteDocumentSession& session) {
    std::vector<std::u16string> names;
    for (const auto* comment : session.GetDocument()->GetCommentManager().GetComments())
        names.push_back(comment->GetInitials());
    return names;
}

bool getCommentInfo(WriteDocumentSession& session, int index, qro_write::CommentInfo& info) {
    qro_write::Document& document = *session.GetDocument();
    const CommentManager& comments = document.GetCommentManager();
    const qro_write::Comment* comment = comments.GetCommentFromIndex(index);
    if (!comment || getFocusStory(session) != document.GetMainStory() ||
        !document.GetStory(comment->GetId()))
        return false;
    info.total = comments.GetCommentCount();
    info.index = index;
    info.author = comment->GetAuthor();
    info.initial = comment->GetInitials();
    info.data = readCommentText(document, comment->GetId());
    return true;
}

std::vector<std::u16string> getBookmarkNames(WriteDocumentSession& session, bool sort,
                                             bool includeHidden) {
    std::vector<std::u16string> names;
    for (const Story* story :
         findStories(*session.GetDocument(),
                     {StoryKind::BODY, StoryKind::FOOTER, StoryKind::HEADER, StoryKind::FOOTNOTE,
                      StoryKind::ENDNOTE, StoryKind::COMMENT, StoryKind::TEXT_BOX,
                      StoryKind::FOOTER_TEXT_BOX, StoryKind::HEADER_TEXT_BOX})) {
        const qro_write::BookmarkManager* bookmarks = story->GetBookmarkManager();
        for (int index = 0; bookmarks && index < bookmarks->GetBookmarkCount(); ++index) {
            const qro_write::Bookmark& bookmark = *bookmarks->GetBookmark(index);
            const bool isHidden = bookmark.GetName().starts_with(u'_');
            if (!bookmark.GetKept() && (includeHidden || !isHidden))
                names.push_back(bookmark.GetName());
        }
    }
    if (sort)
        std::sort(names.begin(), names.end());
    return names;
}

}  // namespace qro_write_ctrl
