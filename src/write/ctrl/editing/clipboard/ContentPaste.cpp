#include "write/ctrl/editing/clipboard/ContentPaste.h"

#include <algorithm>
#include <optional>

#include "ctrl/actions/EventCodes.h"
#include "drawing/model/AutoShape.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphBreakNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/AnchorPaste.h"
#include "write/ctrl/editing/clipboard/CopiedSections.h"
#include "write/ctrl/editing/clipboard/NoteMarks.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/ctrl/story/TextStretch.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_drawing::ShapeValue;
using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;
using qro_write::Story;

namespace {

int getSize(const Node& node) {
    return static_cast<int>(node.GetSize());
}

void fitReplacedRange(const EditScope& scope, const Story& story, Range& range) {
    const int end = std::min(range.GetHigh(), getSize(*story.GetRootNode()) - 1);
    range.start = range.GetLow();
    range.end = end;
    fitDeletedRange(range, *scope.GetSession().GetDocument());
}

bool holdsOnlyParagraphs(const CompositeNode& content) {
    for (int index = 0; index < content.GetChildCount(); ++index) {
        if (content.GetChildNode(index)->GetNodeType() != qro_text::NODE_PARAGRAPH)
            return false;
    }
    return true;
}

// References go on with a name that another one is pasted over, as when it is typed.
bool replaceWords(EditScope& scope, const Range& range, std::unique_ptr<CompositeNode> content) {
    WriteDocumentSession& session = scope.GetSession();
    const TextStretch words{range.GetLow(), range.GetHigh()};
    const int length = getSize(*content);
    return insertReplacement(session, range.storyId, words, std::move(content), words,
                             &scope.GetEdit()) &&
           removeLetters(session, range.storyId, words.start + length, words.end + length,
                         &scope.GetEdit());
}

// Who deletes a heading may paste the new one.
BookmarksAtStart findBookmarksThatGrow(const Story& story, int position) {
    const qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager();
    const bool awaitsText =
        bookmarks && std::ranges::any_of(bookmarks->GetBookmarks(), [=](const auto* bookmark) {
            return bookmark->AwaitsText() && bookmark->GetRange().GetStart() == position;
        });
    return awaitsText ? BookmarksAtStart::COVER : BookmarksAtStart::FOLLOW;
}

bool beginsWithTable(const CompositeNode& content) {
    const Node* first = &content;
    while (first->GetNodeType() != qro_text::NODE_TABLE &&
           first->GetNodeType() != qro_text::NODE_PARAGRAPH)
        first = static_cast<const CompositeNode*>(first)->GetChildNode(0);
    return first->GetNodeType() == qro_text::NODE_TABLE;
}

bool isPictureOrChart(const qro_drawing::Shape* shape) {
    const auto* single = dynamic_cast<const qro_drawing::AutoShape*>(shape);
    return single && (single->GetShapeType() == ShapeValue::PICTURE_FRAME ||
                      single->GetShapeType() == ShapeValue::HOST_CONTROL);
}

// The same character stands for both marks.
void endAsParagraph(CompositeNode& paragraph) {
    const int last = paragraph.GetChildCount() - 1;
    const Node* mark = last >= 0 ? paragraph.GetChildNode(last) : nullptr;
    if (!mark || mark->GetNodeType() != qro_text::NODE_SECTION_BREAK)
        return;
    auto* end = new qro_text::ParagraphBreakNode(mark->GetFormatIndex());
    delete paragraph.ReplaceChild(last, end);
}

// Cells, headers and boxes have no sections: their paragraphs follow each other there.
std::unique_ptr<CompositeNode> joinSections(std::unique_ptr<CompositeNode> content) {
    if (content->GetNodeType() == qro_text::NODE_BODY) {
        auto joined = std::make_unique<qro_text::ContentNode>(2, 0);
        for (int index = 0; index < content->GetChildCount(); ++index)
            moveChildren(static_cast<CompositeNode&>(*content->GetChildNode(index)), *joined);
        content = std::move(joined);
    }
    for (int index = 0; index < content->GetChildCount(); ++index) {
        if (content->GetChildNode(index)->GetNodeType() == qro_text::NODE_PARAGRAPH)
            endAsParagraph(static_cast<CompositeNode&>(*content->GetChildNode(index)));
    }
    return content;
}

// Text behind the caret goes on in the last paragraph of the content, and keeps its format there.
void keepFormatBehind(CompositeNode& content, int format) {
    Node* last = &content;
    while (last->GetNodeType() != qro_text::NODE_PARAGRAPH) {
        if (last->IsLeaf())
            return;
        const auto& parent = static_cast<const CompositeNode&>(*last);
        if (parent.GetChildCount() == 0)
            return;
        last = parent.GetChildNode(parent.GetChildCount() - 1);
    }
    const auto& paragraph = static_cast<const CompositeNode&>(*last);
    const Node* end = paragraph.GetChildCount() > 0
                          ? paragraph.GetChildNode(paragraph.GetChildCount() - 1)
                          : nullptr;
    const int type = end ? end->GetNodeType() : qro_text::NODE_NONE;
    if (type != qro_text::NODE_PARAGRAPH_BREAK && type != qro_text::NODE_SECTION_BREAK)
        last->SetFormatIndex(format);
}

}  // namespace

bool canPaste(const ClipContents& clip, const Story& story) {
    const int type = story.GetType();
    if (type == qro_text::NODE_BODY)
        return true;
    if (clip.HoldsSeveralSections() || !clip.GetFootnotes().empty() || !clip.GetEndnotes().empty())
        return false;
    if (type == qro_text::NODE_HEADER || type == qro_text::NODE_FOOTER)
        return true;
    return !clip.HasFloatingDrawings() &&
           std::all_of(clip.GetShapeNodes().begin(), clip.GetShapeNodes().end(),
                       [&](const qro_write::ShapeNode* node) {
                           return isPictureOrChart(clip.GetShape(node->GetShapeId()));
                       });
}

bool pasteContentsAt(EditScope& scope, const ClipContents& clip, Range range) {
    WriteDocumentSession& session = scope.GetSession();
    Story& story = *session.GetDocument()->GetStory(range.storyId);
    std::unique_ptr<CompositeNode> content(static_cast<CompositeNode*>(clip.GetContent()->Clone()));
    if (!range.IsEmpty())
        fitReplacedRange(scope, story, range);
    const bool replacesWords =
        holdsOnlyParagraphs(*content) && isTextOfOneParagraph(*story.GetRootNode(), range);
    if (!replacesWords && !range.IsEmpty() && !removeReplacedText(session, range, &scope.GetEdit()))
        return false;
    int position = range.GetLow();
    const Node* paragraph = GetParagraphNode(story, position);
    if (!paragraph)
        return false;
    if (paragraph->GetParent()->GetNodeType() != qro_text::NODE_SECTION)
        content = joinSections(std::move(content));
    std::optional<qro_write::SectionProperties> lastPages;
    if (content->GetNodeType() == qro_text::NODE_BODY) {
        position = makePlaceForSections(scope, clip, story, position);
        if (position < 0 || !settleHeaders(scope, clip, story, position, *content))
            return false;
        paragraph = GetParagraphNode(story, position);
        lastPages = getLastPages(*content);
    }
    keepFormatBehind(*content, paragraph->GetFormatIndex());
    if (beginsWithTable(*content) && NeedsParagraphBeforeTable(story, position)) {
        auto mark = createTextPasteContents(session, u"\n", *paragraph, story, position,
                                            TypedBreak::PARAGRAPH);
        if (!insertContentsTo(session, story.GetId(), position, std::move(mark), &scope.GetEdit()))
            return false;
        ++position;
    }
    const int length = getSize(*content);
    const bool isInserted =
        replacesWords ? replaceWords(scope, range, std::move(content))
                      : insertContentsTo(session, story.GetId(), position, std::move(content),
                                         &scope.GetEdit(), findBookmarksThatGrow(story, position));
    if (!isInserted)
        return false;
    AnchorPaste anchors(session, clip, story, position);
    anchors.Paste();
    for (const auto& [source, copy] : anchors.GetCharts())
        scope.NotifyLater(qro_ctrl::EventCode::CHART_PASTED, source, copy);
    int caret = position + length - settleMarks(session, clip, story, position, &scope.GetEdit());
    if (lastPages)
        caret = settleDocumentEnd(scope, story, caret, *lastPages);
    selectRange(session.GetSelection(),
                Range(range.storyId, caret, caret, Range::FORWARD, Range::FORWARD, -1, -1));
    return true;
}

}  // namespace qro_write_ctrl
