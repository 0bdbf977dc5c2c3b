#include "write/ctrl/editing/text/ReplaceText.h"

#include <algorithm>
#include <mutex>
#include <optional>

#include "base/characters/CharacterType.h"
#include "ctrl/actions/EventCodes.h"
#include "text/TextUtils.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/PlainText.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/InsertedLook.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/references/FieldRemoval.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/editing/text/TextChange.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/editing/text/TypedDirection.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/MathRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TextStretch.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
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
    // Each line is a step of its own.
    bool EndsLine() const { return text.find(u'\n') != text.npos; }
    bool IsControl() const { return EndsLine() || text.find(u'\t') != text.npos; }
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
    TextReplacement(EditScope& scope, const TypingRun& run, const Range& range)
        : scope_(scope),
          session_(scope.GetSession()),
          document_(*session_.GetDocument()),
          story_(*document_.GetStory(session_.GetSelection().GetFocusRange()->storyId)),
          run_(run),
          range_(range) {
        range_.storyId = story_.GetId();
    }

    const qro_write::Story& GetStory() const { return story_; }

    bool Insert(const TypedText& typed) {
        KeepEquationsWhole(range_, document_);
        // Between letters, a keyboard counts on their places.
        if (typed.EndsLine() && !turnButtonIntoText(session_, range_, &scope_.GetEdit()))
            return false;
        const int start = range_.GetLow();
        const bool isAtEnd = IsParagraphEnd(start);
        const bool isBeforeTable = typed.text == u"\n" && FindTableBegunAt(start);
        const int length = InsertContent(typed);
        if (length == 0)
            return false;
        session_.GetFormatContext().EndChoice();
        Join(run_.isOpen && run_.lastClass == typed.GetClass(), !typed.EndsLine(),
             typed.GetClass());
        if (isBeforeTable && !FindTableBegunAt(start)) {
            Select(start, start, false);
            return true;
        }
        // A page break comes with a mark, which ends the text before it, if there is any.
        const int mark = start + length - 1;
        const bool endsParagraph =
            IsParagraphEnd(mark) &&
            (length == 1 || static_cast<int>(GetParagraphNode(story_, mark)->GetSize()) > length);
        // The old mark has moved on with the caret. In an empty line it says how text looks that
        // comes there later, which is as if it were typed at once.
        if (isAtEnd && typed.text == u"\n" && !(endsParagraph && TakeNextStyle(start + length)))
            continueLook(session_, story_, start + length, GetLeaf(start)->GetFormatIndex(),
                         &scope_.GetEdit());
        const bool staysSelected = typed.composing && !typed.EndsWord();
        Select(staysSelected ? start : start + length, start + length, staysSelected);
        return true;
    }

    bool Replace(const TypedText& typed) {
        const Range& focus = *session_.GetSelection().GetFocusRange();
        const bool isSelected =
            focus.GetLow() <= range_.GetLow() && range_.GetHigh() <= focus.GetHigh();
        const bool isComposed = isSelected && session_.GetSelection().GetComposing();
        KeepMark();
        const int kept = CountKeptOfEquation(typed.text);
        range_.start += kept;
        TypedText rest = typed;
        rest.text.remove_prefix(static_cast<size_t>(kept));
        if (!(kept > 0 ? ReplaceBehindEquation(rest) : ReplaceRange(rest)))
            return false;
        if (scope_.GetEdit().GetEditCount() > 0)
            LeavePlaceholder();
        range_.start -= kept;
        // A word that a keyboard corrects elsewhere can be had back alone. When the keyboard has
        // only taken the word for composing, no step has begun that its first change could join.
        const bool joins = run_.isOpen && isComposed;
        const bool hasBegun = joins || scope_.GetEdit().GetEditCount() > 0;
        Join(joins, hasBegun && (isSelected || typed.composing) && !typed.EndsLine(),
             typed.GetClass());
        Select(typed.collapse ? range_.end : range_.start, range_.end, typed.composing);
        return true;
    }

    bool Delete(bool composing) {
        const bool isKey = IsForKey();
        const bool hasCells = session_.GetSelection().GetType() == WriteSelection::CELLS;
        // The Delete key leaves the text before the caret, and with it the look of typing.
        const bool keepsLook =
            hasCells ||
            (isKey && session_.GetSelection().GetFocusRange()->start == range_.GetLow());
        if (isKey ? !FitToKey() : !hasCells && !FitToText())
            return false;
        const qro_write::CellNode* cell = findFirstShownCell(session_.GetSelection(), document_);
        // Behind a break that goes from the paragraph before it, the caret stays at its text.
        const int behind =
            isKey ? session_.GetSelection().GetFocusRange()->start - range_.GetHigh() : 0;
        const int kept = behind > 0 && IsMark(range_.GetHigh()) ? behind : 0;
        const bool isTextGone = !keepsLook && TakeLookOfDeletedText();
        if (hasCells ? !emptySelectedCells(scope_)
                     : !keepCommentsBefore(session_, range_, &scope_.GetEdit()) ||
                           !removeText(session_, range_, &scope_.GetEdit()))
            return false;
        if (!hasCells)
            settleDirectionAt(session_, story_, range_.GetLow(), &scope_.GetEdit());
        const int start = cell ? NodeUtils::GetAbsStart(*cell) : range_.GetLow() + kept;
        if (composing || isKey)
            Join(run_.isOpen, !(composing && run_.isOpen), NO_CLASS);
        else
            Join(false, false, NO_CLASS);
        if (!keepsLook && !isTextGone)
            TakeLook(FormatContext::FindFormatAtCaret(document_, story_, start), range_.GetLow(),
                     range_.GetHigh());
        session_.GetFormatContext().MoveChoice(story_.GetId(), range_.GetHigh(), start);
        Select(start, start, composing);
        return true;
    }

private:
    int GetStorySize() const { return static_cast<int>(story_.GetRootNode()->GetSize()); }

    const Node* GetLeaf(int position) const {
        return story_.GetRootNode()->GetChildNode(position, qro_text::NODE_NONE);
    }

    bool IsParagraphEnd(int position) const {
        const Node* leaf = GetLeaf(position);
        return leaf && leaf->GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK;
    }
    bool IsMark(int position) const {
        const Node* leaf = GetLeaf(position);
        return leaf && (leaf->GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK ||
                        leaf->GetNodeType() == qro_text::NODE_SECTION_BREAK);
    }

    // A table that nothing stands before.
    Node* FindTableBegunAt(int position) const {
        Node* table = GetNode(story_, qro_text::NODE_TABLE, position, false);
        const bool begins =
            table && NodeUtils::GetAbsStart(*table) == position && table->GetStart() == 0;
        return begins ? table : nullptr;
    }

    // What is selected itself, as a shape, goes with its anchor.
    bool IsTextOfOneParagraph() const {
        return session_.GetSelection().GetType() == WriteSelection::TEXT &&
               isTextOfOneParagraph(*story_.GetRootNode(), range_);
    }

    // Keyboards take the last letters of an equation for a word. They send them back when the caret
    // comes there, and with what is typed behind them.
    int CountKeptOfEquation(std::u16string_view text) const {
        const int low = range_.GetLow();
        Range behind(range_);
        behind.start = behind.end = low;
        KeepEquationsWhole(behind, document_);
        const ParagraphNode* paragraph = GetParagraphNode(story_, low);
        if (behind.start == low || !paragraph)
            return 0;
        const int length = std::min(behind.start, range_.GetHigh()) - low;
        const int offset = low - NodeUtils::GetAbsStart(*paragraph);
        const auto size = static_cast<int>(text.size());
        bool isKept = behind.start <= range_.GetHigh() ? size >= length : size == length;
        for (int index = 0; isKept && index < length; ++index)
            isKept = text[static_cast<size_t>(index)] == paragraph->GetText()[offset + index];
        return isKept ? length : 0;
    }

    bool ReplaceBehindEquation(const TypedText& typed) {
        if (!range_.IsEmpty() && !typed.text.empty())
            return ReplaceRange(typed);
        if (!typed.text.empty()) {
            const int length = InsertContent(typed);
            range_.end += length;
            return length > 0;
        }
        const bool isRemoved =
            range_.IsEmpty() ||
            removeLetters(session_, story_.GetId(), range_.start, range_.end, &scope_.GetEdit());
        range_.end = range_.start;
        return isRemoved;
    }

    // The range is that of the new text then.
    bool ReplaceRange(const TypedText& typed) {
        fitDeletedRange(range_, document_);
        return IsTextOfOneParagraph() && !typed.IsControl() ? ReplaceLetters(typed.text)
                                                            : ReplaceAll(typed);
    }

    // Only those that differ.
    bool ReplaceLetters(std::u16string_view text) {
        const TextChange change = findTextChange(story_, range_, text);
        const int size = GetStorySize();
        if (!change.text.empty()) {
            const ParagraphNode* paragraph = GetParagraphNode(story_, change.start);
            TakeLook(change.look, change.start, change.end);
            settleDirectionBefore(session_, story_, change.start, change.text, change.end,
                                  &scope_.GetEdit());
            settleDirectionBehind(session_, story_, change.start, change.text, change.end,
                                  &scope_.GetEdit());
            auto content = createTextPasteContents(session_, change.text, *paragraph, story_,
                                                   change.start, TypedBreak::PARAGRAPH, change.end);
            // What hangs on the old text finds the new one there when that text goes.
            if (!insertReplacement(session_, story_.GetId(), {change.start, change.end},
                                   std::move(content), {change.oldStart, change.oldEnd},
                                   &scope_.GetEdit()))
                return false;
        }
        const int shift = GetStorySize() - size;
        if (!removeLetters(session_, story_.GetId(), change.start + shift, change.end + shift,
                           &scope_.GetEdit()))
            return false;
        range_.start = change.oldStart;
        range_.end = change.oldEnd + GetStorySize() - size;
        // What hung on the letters that are gone stands behind the new ones.
        while (range_.end - 1 > range_.start && hangsOnText(*GetLeaf(range_.end - 1)))
            --range_.end;
        TakeLook(range_.end - 1, range_.end, range_.end);
        return true;
    }

    bool ReplaceAll(const TypedText& typed) {
        int start = range_.GetLow();
        if (!range_.IsEmpty()) {
            TakeLook(passHangingMarks(*story_.GetRootNode(), start), start, range_.GetHigh());
            const bool isRemoved = IsTextOfOneParagraph()
                                       ? removeLetters(session_, story_.GetId(), start,
                                                       range_.GetHigh(), &scope_.GetEdit())
                                       : removeReplacedText(session_, range_, &scope_.GetEdit());
            if (!isRemoved)
                return false;
            start = range_.GetLow();
        }
        const int length = InsertContent(typed);
        range_.start = start;
        range_.end = start + length;
        return length > 0;
    }

    // What is typed looks like the text at a position, unless the user has chosen a format in the
    // text that changes.
    void TakeLook(int position, int start, int end) {
        const Node* leaf = GetLeaf(position);
        const int format = leaf ? leaf->GetFormatIndex() : -1;
        if (format >= 0)
            TakeLook(*document_.GetFormatManager().GetRunFormats().Get(format), start, end);
        else if (leaf)
            TakeLook(std::nullopt, start, end);
    }

    void TakeLook(const std::optional<qro_text::RunFormat>& look, int start, int end) {
        FormatContext& context = session_.GetFormatContext();
        if (!context.IsCaretFormatChosen(story_.GetId(), start, end))
            context.SetCaretFormat(look.value_or(qro_text::RunFormat()));
    }

    // Letters that are typed again look as before. False when the range doesn't begin with any.
    bool TakeLookOfDeletedText() {
        const int start = passHangingMarks(*story_.GetRootNode(), range_.GetLow());
        const Node* leaf = start < range_.GetHigh() ? GetLeaf(start) : nullptr;
        if (!leaf || leaf->GetNodeType() != qro_text::NODE_TEXT || leaf->GetUsage() != 0)
            return false;
        TakeLook(start, range_.GetLow(), range_.GetHigh());
        return true;
    }

    bool IsPlaceholder(int position) const {
        const Node* leaf = position >= 0 ? GetLeaf(position) : nullptr;
        const int format = leaf && !IsMark(position) ? leaf->GetFormatIndex() : -1;
        if (format < 0)
            return false;
        const qro_text::RunFormat& run = *document_.GetFormatManager().GetRunFormats().Get(format);
        const qro_write::Style* style =
            run.HasStyleIndex() ? document_.GetStyleManager().GetStyle(run.GetStyleIndex())
                                : nullptr;
        return style && style->GetName() == u"Placeholder Text";
    }

    // What fills in a form isn't as pale as the request that stood there.
    void LeavePlaceholder() {
        const int start = range_.start;
        const int end = range_.end;
        if (start == end || !IsPlaceholder(start) || IsPlaceholder(start - 1) || IsPlaceholder(end))
            return;
        auto& formats = document_.GetFormatManager().GetRunFormats();
        qro_text::RunFormat format = *formats.Get(GetLeaf(start)->GetFormatIndex());
        format.ClearStyleIndex();
        ApplyNewRunFormat(session_, story_.GetId(), start, end - start, formats.Register(format),
                          &scope_.GetEdit());
        TakeLook(start, start, end);
    }

    // Answers how long the content is, 0 when the place doesn't take it.
    int InsertContent(const TypedText& typed) {
        const int start = range_.GetLow();
        const ParagraphNode* paragraph = GetParagraphNode(story_, start);
        if (!paragraph)
            return 0;
        settleDirectionBefore(session_, story_, start, typed.text, start, &scope_.GetEdit());
        settleDirectionBehind(session_, story_, start, typed.text, start, &scope_.GetEdit());
        auto content = createTextPasteContents(session_, typed.text, *paragraph, story_, start,
                                               typed.breakKind);
        const int length = static_cast<int>(content->GetSize());
        // A table that nothing stands before can get a paragraph in front of it in no other way.
        Node* table = FindTableBegunAt(start);
        const bool leadsTable =
            typed.text == u"\n" && length == 1 && table &&
            content->GetChildNode(0)->GetNodeType() == qro_text::NODE_PARAGRAPH &&
            NodeUtils::IsParagraphComplete(static_cast<ParagraphNode&>(*content->GetChildNode(0)));
        // A heading that moves on takes its bookmark along, where tables of contents look for it.
        // What ends behind letters that were just typed had its text typed over, and gets the
        // words that follow, too.
        const bool goesOn = run_.isOpen && run_.lastClass != NO_CLASS && !typed.IsControl();
        const auto bookmarks = typed.text == u"\n" ? BookmarksAtStart::FOLLOW
                               : goesOn            ? BookmarksAtStart::JOIN
                                                   : BookmarksAtStart::COVER;
        const bool inserted =
            leadsTable ? InsertChildrenTo(session_, *table->GetParent(), 0, std::move(content),
                                          &scope_.GetEdit())
                       : insertContentsTo(session_, story_.GetId(), start, std::move(content),
                                          &scope_.GetEdit(), bookmarks);
        return inserted ? length : 0;
    }

    // Behind a heading comes text, if the style says so.
    bool TakeNextStyle(int position) {
        ParagraphNode* paragraph = GetParagraphNode(story_, position);
        auto& formats = document_.GetFormatManager().GetParagraphFormats();
        if (!paragraph || paragraph->GetFormatIndex() < 0)
            return false;
        qro_text::ParagraphFormat format = *formats.Get(paragraph->GetFormatIndex());
        if (!format.HasStyleIndex())
            return false;
        const int styleIndex = format.GetStyleIndex();
        const qro_write::Style* style = document_.GetStyleManager().GetStyle(styleIndex);
        if (!style || !style->HasNextStyleIndex() || style->GetNextStyleIndex() == styleIndex)
            return false;
        format.SetStyleIndex(style->GetNextStyleIndex());
        ApplyNewFormat(session_, *paragraph, formats.Register(format), &scope_.GetEdit());
        return true;
    }

    // A paragraph whose whole text is typed over stays. With the whole story, that is the last one.
    void KeepMark() {
        const bool isWholeStory =
            range_.GetHigh() == GetStorySize() - 1 &&
            session_.GetSelection().GetFocusRange()->GetHigh() >= GetStorySize();
        if (!isWholeStory && IsMark(range_.GetHigh() - 1))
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
        const Range character = range_;
        takeInHiddenInstruction(story_.GetFieldManager(), range_);
        if (!(range_ == character)) {
            selectRange(session_.GetSelection(), range_);
            return false;
        }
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

// A header is shown by a copy, which the background may replace before the edit begins.
Range findSource(WriteDocumentSession& session, const qro_write::Story& shown, int start, int end) {
    const int id =
        session.GetHeaderFooterInstanceManager()->GetOriginalHeaderFooterStoryId(shown.GetId());
    const qro_write::Story* source = id >= 0 ? session.GetDocument()->GetStory(id) : nullptr;
    if (!source)
        return Range(shown.GetId(), start, end, Range::FORWARD, Range::FORWARD, -1, -1);
    return Range(id, translateInstanceOffset(shown, *source, start),
                 translateInstanceOffset(shown, *source, end), Range::FORWARD, Range::FORWARD, -1,
                 -1);
}

// The range in the order of the text and inside the story; none where no text can be.
std::optional<Range> findRange(WriteDocumentSession& session, int first, int second, bool deletes) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const WriteSelection& selection = session.GetSelection();
    const int storyId = selection.GetFocusRange()->storyId;
    const qro_write::Story* story = session.GetDocument()->GetStory(storyId);
    if (!story || selection.GetAllRanges().size() > 1)
        return std::nullopt;
    const int last = static_cast<int>(story->GetRootNode()->GetSize()) - 1;
    const int start = std::clamp(std::min(first, second), 0, last);
    const int end = std::clamp(std::max(first, second), 0, last);
    const Node* leaf = story->GetRootNode()->GetChildNode(start, qro_text::NODE_NONE);
    // Before selected cells, a keyboard deletes the character there and means the cells.
    const bool meansCells = deletes && selection.GetType() == WriteSelection::CELLS &&
                            start + 1 == getRange(selection, *session.GetDocument())->start;
    if (!leaf || (leaf->GetNodeType() == qro_text::NODE_ROW_BREAK && !meansCells))
        return std::nullopt;
    return findSource(session, *story, start, end);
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
    EditScope scope(session, actionId);
    TextReplacement replacement(scope, run, range);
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
    const size_t size = std::min(text.size(), static_cast<size_t>(std::max(length, 0)));
    const std::optional<Range> range =
        EditScope::CanBegin(session) ? findRange(session, first, second, size == 0) : std::nullopt;
    if (!range)
        return false;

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
