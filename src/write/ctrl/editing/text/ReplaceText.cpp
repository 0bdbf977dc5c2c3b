#include "write/ctrl/editing/text/ReplaceText.h"

#include <algorithm>
#include <optional>

#include "base/characters/CharacterType.h"
#include "ctrl/actions/EventCodes.h"
#include "text/TextUtils.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/PlainText.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/MathRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;
using qro_text::Node;
using qro_text::NodeUtils;
using qro_text::ParagraphNode;

namespace {

// The character class of an edit that types nothing.
constexpr int NO_CLASS = -1;

// The history of typing, as it was before an edit.
struct TypingRun {
    bool isOpen;
    int lastClass;
};

struct TypedText {
    // Letters of one class make one step of the history.
    int GetClass() const {
        return qro_base::CharacterType::charTypes[text.back()] & qro_base::CharacterType::TYPE_MASK;
    }
    bool EndsWord() const {
        return text.size() == 1 && (qro_text_ctrl::TextUtils::IsWordbreak(text.front()) ||
                                    text.front() == u' ' || text.front() == u'\u3000');
    }

    std::u16string_view text;
    int breakKind;
    bool composing;
    bool collapse;
};

// One edit of the focused story, within its scope. The functions answer whether anything was done.
class TextReplacement {
public:
    // The range counts in the story as it is shown, which for a header is another one.
    TextReplacement(EditScope& scope, const TypingRun& run, const qro_write::Story& shown,
                    const Range& range)
        : scope_(scope),
          session_(scope.GetSession()),
          document_(*session_.GetDocument()),
          story_(*document_.GetStory(session_.GetSelection().GetFocusRange()->storyId)),
          run_(run),
          range_(range) {
        range_.storyId = story_.GetId();
        range_.start = translateInstanceOffset(shown, story_, range.start);
        range_.end = translateInstanceOffset(shown, story_, range.end);
    }

    const qro_write::Story& GetStory() const { return story_; }

    bool Insert(const TypedText& typed) {
        KeepEquationsWhole(range_, document_);
        const int start = range_.GetLow();
        const Node* behind = story_.GetRootNode()->GetChildNode(start, qro_text::NODE_NONE);
        const bool isAtEnd = behind && behind->GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK;
        const int length = InsertContent(typed);
        if (length == 0)
            return false;
        if (isAtEnd && typed.text == u"\n" && length == 1)
            TakeNextStyle(start + length);
        Join(run_.isOpen && run_.lastClass == typed.GetClass(), true, typed.GetClass());
        const bool staysSelected = typed.composing && !typed.EndsWord();
        Select(staysSelected ? start : start + length, start + length, staysSelected);
        return true;
    }

    bool Replace(const TypedText& typed) {
        KeepMark();
        fitDeletedRange(range_, document_);
        if (!range_.IsEmpty() && !removeReplacedText(session_, range_, &scope_.GetEdit()))
            return false;
        const int start = range_.GetLow();
        const int length = InsertContent(typed);
        if (length == 0)
            return false;
        Join(run_.isOpen, true, typed.GetClass());
        Select(typed.collapse ? start + length : start, start + length, typed.composing);
        return true;
    }

    bool Delete(bool composing) {
        const bool isKey = IsForKey();
        const bool hasCells = session_.GetSelection().GetType() == WriteSelection::CELLS;
        if (isKey ? !FitToKey() : !hasCells && !FitToText())
            return false;
        // Of cells, only the first stays where it is.
        const WriteSelection::Ranges* cells =
            hasCells ? session_.GetSelection().GetRanges(story_.GetId()) : nullptr;
        const int start = cells ? (*cells->begin())->GetLow() : range_.GetLow();
        if (hasCells ? !emptySelectedCells(scope_)
                     : !removeText(session_, range_, &scope_.GetEdit()))
            return false;
        if (composing || isKey)
            Join(run_.isOpen, !(composing && run_.isOpen), NO_CLASS);
        else
            Join(false, false, NO_CLASS);
        Select(start, start, composing);
        return true;
    }

private:
    int GetStorySize() const { return static_cast<int>(story_.GetRootNode()->GetSize()); }

    // Answers how long the content is, 0 when the place doesn't take it.
    int InsertContent(const TypedText& typed) {
        const int start = range_.GetLow();
        const ParagraphNode* paragraph = GetParagraphNode(story_, start);
        if (!paragraph)
            return 0;
        settleDirectionBefore(session_, story_, start, typed.text, &scope_.GetEdit());
        auto content = createTextPasteContents(session_, typed.text, *paragraph, story_, start,
                                               typed.breakKind);
        const int length = static_cast<int>(content->GetSize());
        // A table that nothing stands before can get a paragraph in front of it in no other way.
        Node* table = GetNode(story_, qro_text::NODE_TABLE, start, false);
        const bool leadsTable =
            typed.text == u"\n" && length == 1 && table &&
            NodeUtils::GetAbsStart(*table) == start && table->GetStart() == 0 &&
            content->GetChildNode(0)->GetNodeType() == qro_text::NODE_PARAGRAPH &&
            NodeUtils::IsParagraphComplete(static_cast<ParagraphNode&>(*content->GetChildNode(0)));
        const bool inserted = leadsTable ? InsertChildrenTo(session_, *table->GetParent(), 0,
                                                            std::move(content), &scope_.GetEdit())
                                         : insertContentsTo(session_, story_.GetId(), start,
                                                            std::move(content), &scope_.GetEdit());
        return inserted ? length : 0;
    }

    // Behind a heading comes text, if the style says so.
    void TakeNextStyle(int position) {
        ParagraphNode* paragraph = GetParagraphNode(story_, position);
        auto& formats = document_.GetFormatManager().GetParagraphFormats();
        if (!paragraph || paragraph->GetFormatIndex() < 0)
            return;
        qro_text::ParagraphFormat format = *formats.Get(paragraph->GetFormatIndex());
        if (!format.HasStyleIndex())
            return;
        const qro_write::Style* style =
            document_.GetStyleManager().GetStyle(format.GetStyleIndex());
        if (!style || !style->HasNextStyleIndex())
            return;
        format.SetStyleIndex(style->GetNextStyleIndex());
        ApplyNewFormat(session_, *paragraph, formats.Register(format), &scope_.GetEdit());
    }

    // A paragraph whose whole text is typed over stays.
    void KeepMark() {
        const Node* last =
            story_.GetRootNode()->GetChildNode(range_.GetHigh() - 1, qro_text::NODE_NONE);
        if (last && last->GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK)
            --range_.end;
    }

    // At a caret, a single character goes by the rules of the Delete and Backspace keys.
    bool IsForKey() const {
        Range character = range_;
        character.end = character.start + 1;
        keepCharactersWhole(character, document_);
        return isCaret(session_.GetSelection()) && range_.end <= character.end;
    }

    // A field is selected before a key removes it.
    bool FitToKey() {
        const qro_text::CompositeNode& root = *story_.GetRootNode();
        const bool forward = session_.GetSelection().GetFocusRange()->start == range_.GetLow();
        skipCommentRefRange(range_, forward, document_);
        if (range_.GetLow() < 0)
            return false;
        const Node* leaf = root.GetChildNode(range_.GetLow(), qro_text::NODE_NONE);
        const int type = leaf ? leaf->GetNodeType() : qro_text::NODE_NONE;
        if (leaf && leaf->GetUsage() == Node::USAGE_MATH) {
            GetMathRange(range_, document_);
        } else if (type >= qro_text::NODE_BEGIN_FIELD && type <= qro_text::NODE_END_FIELD) {
            CheckField(range_, document_);
            selectRange(session_.GetSelection(), range_);
            return false;
        }
        const int caret = forward ? range_.GetLow() : range_.GetHigh();
        if (!TestForwardDeleteOrDelete(root, caret, range_.GetLow(), forward, document_, range_))
            return false;
        keepCharactersWhole(range_, document_);
        return true;
    }

    bool FitToText() {
        const bool reachesEnd =
            session_.GetSelection().GetFocusRange()->GetHigh() >= GetStorySize();
        fitDeletedRange(range_, document_);
        if (reachesEnd)
            ResetLastParagraph();
        return !range_.IsEmpty();
    }

    // The last paragraph loses its text, and with it its look.
    void ResetLastParagraph() {
        ParagraphNode* paragraph = GetParagraphNode(story_, GetStorySize() - 1);
        if (!paragraph || NodeUtils::GetAbsStart(*paragraph) < range_.GetLow())
            return;
        Node& mark = *paragraph->GetChildNode(paragraph->GetChildCount() - 1);
        ApplyNewFormat(session_, mark, -1, &scope_.GetEdit());
        ApplyNewFormat(session_, *paragraph, -1, &scope_.GetEdit());
    }

    // Whether undoing takes the edit back together with the one before, and the next one with it.
    void Join(bool joins, bool goesOn, int characterClass) {
        scope_.GetEdit().SetSignificant(!joins);
        session_.SetTyping(goesOn);
        session_.SetTypingKey(characterClass);
    }

    void Select(int start, int end, bool composing) {
        const Range::Bias endBias = start == end ? Range::FORWARD : Range::BACKWARD;
        selectRange(session_.GetSelection(),
                    Range(story_.GetId(), start, end, Range::FORWARD, endBias, -1, -1));
        session_.GetSelection().SetComposing(composing && start != end);
    }

    EditScope& scope_;
    WriteDocumentSession& session_;
    qro_write::Document& document_;
    const qro_write::Story& story_;
    const TypingRun run_;
    Range range_;
};

// The range in the order of the text and inside the story; none where no text can be.
std::optional<Range> findRange(WriteDocumentSession& session, int first, int second) {
    const WriteSelection& selection = session.GetSelection();
    const int storyId = selection.GetFocusRange()->storyId;
    const qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    if (!story || selection.GetAllRanges().size() > 1)
        return std::nullopt;
    const int last = static_cast<int>(story->GetRootNode()->GetSize()) - 1;
    const int start = std::clamp(std::min(first, second), 0, last);
    const int end = std::clamp(std::max(first, second), 0, last);
    const Node* leaf = story->GetRootNode()->GetChildNode(start, qro_text::NODE_NONE);
    if (!leaf || leaf->GetNodeType() == qro_text::NODE_ROW_BREAK)
        return std::nullopt;
    return Range(storyId, start, end, Range::FORWARD, Range::FORWARD, -1, -1);
}

// Ends a selection at its start, or composed text behind it.
void endSelection(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    bool isShown = false;
    {
        const std::lock_guard lock(session.GetLayoutTreeMutex());
        WriteSelection& selection = session.GetSelection();
        Range caret = *selection.GetFocusRange();
        caret.start = caret.end = selection.GetComposing() ? caret.GetHigh() : caret.GetLow();
        caret.startBias = caret.endBias = Range::FORWARD;
        selectRange(selection, caret);
        session.SetTyping(false);
        M2VParam query(session, caret.storyId, caret.end, true);
        session.GetDocumentView()->GetPageFlowLayout()->ModelToView(
            query, std::max(selection.GetAdjacentPageIndex(), 0), true);
        isShown = query.IsSuccess();
        if (isShown)
            selection.SetCaretRectangle(query.caretRect);
    }
    if (isShown)
        request.Notify(EventCode::CONTENT_LAID_OUT);
}

// The shape whose text a story is; null for other stories.
const qro_write::ShapeNode* findAnchor(const qro_write::Story& story) {
    return story.GetType() == qro_text::NODE_TEXTBOX
               ? static_cast<const qro_text::TextBoxNode*>(story.GetRootNode())->GetShapeNode()
               : nullptr;
}

bool edit(const ActionRequest& request, unsigned int actionId, const Range& range,
          const TypedText& typed) {
    WriteDocumentSession& session = request.session;
    const TypingRun run{session.IsTyping(), session.GetTypingKey()};
    const qro_write::Story& shown = *session.GetDocument()->GetStory(range.storyId);
    EditScope scope(session, actionId);
    TextReplacement replacement(scope, run, shown, range);
    const WriteSelection& selection = session.GetSelection();
    const bool keepsText = range.IsEmpty() || (selection.GetType() == WriteSelection::SHAPES &&
                                               selection.GetFocusedTextBox() != -1);
    const bool isDone = typed.text.empty() ? replacement.Delete(typed.composing)
                        : keepsText        ? replacement.Insert(typed)
                                           : replacement.Replace(typed);
    // Half a change is taken back by the scope.
    if (!isDone && scope.GetEdit().GetEditCount() > 0)
        return false;
    scope.GetOptions().toDotOrMark = true;
    if (const qro_write::ShapeNode* anchor = findAnchor(replacement.GetStory())) {
        scope.GetOptions().moveCaret = false;
        if (isDone)
            scope.NotifyLater(EventCode::SHAPE_CHANGED, replacement.GetStory().GetId(),
                              anchor->GetShapeId());
    }
    scope.Finish(request.listeners);
    return isDone;
}

}  // namespace

bool ReplaceText::Run(const ActionRequest& request, int first, int second,
                      const std::u16string& text, int length, int breakKind, bool composing,
                      bool collapse) {
    WriteDocumentSession& session = request.session;
    const std::optional<Range> range =
        EditScope::CanBegin(session) ? findRange(session, first, second) : std::nullopt;
    if (!range)
        return false;

    const size_t size = std::min(text.size(), static_cast<size_t>(std::max(length, 0)));
    const std::u16string unified =
        qro_text::unifyLineEnds(std::u16string_view(text).substr(0, size));
    const TypedText typed{unified, breakKind, composing, collapse};
    bool isDone = false;
    if (size > 0 || !range->IsEmpty())
        isDone = edit(request, GetId(), *range, typed);
    else if (length < 0)
        endSelection(request);
    const bool isTold = isDone && (size > 0 || composing);
    if (!isTold)
        request.Notify(EventCode::SELECTION_CHANGED);
    return isTold;
}

}  // namespace qro_write_ctrl
