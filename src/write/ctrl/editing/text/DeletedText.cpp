/*
 * Decides what a deletion may take away, and then takes it away. TestForwardDeleteOrDelete answers
 * for a single key stroke, and fitDeletedRange trims a range so that cells and tables stay whole
 * while characters, equations and fields aren't cut. The removing functions work on such ranges:
 * keepCommentsBefore first moves out the marks of comments that began earlier, removeText removes
 * and keeps the look of the following paragraph, and removeReplacedText combines both. Ranges are
 * half open, and since removals shift what lies behind them, several removals in one story run
 * from the back to the front.
 */
#include "write/ctrl/editing/text/DeletedText.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/CutCheck.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/MathRanges.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/ctrl/story/WholeCharacters.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;
using qro_text::ParagraphNode;

namespace {

int getEnd(const Node& node) {
    return NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize());
}

// Answers null for a negative position, so that callers may ask for what stands before the start
// of the story.
const Node* getLeaf(const CompositeNode& root, int position) {
    return position < 0 ? nullptr : root.GetChildNode(position, qro_text::NODE_NONE);
}

bool isType(const Node* node, int type) {
    return node && node->GetNodeType() == type;
}

const Node* getCell(const CompositeNode& root, int position) {
    return GetNode(root, qro_text::NODE_CELL, position, false);
}

bool isInCell(const ParagraphNode& paragraph) {
    return isType(paragraph.GetParent(), qro_text::NODE_CELL);
}

// What a key removes in one stroke, while it passes over everything else next to a shape.
bool isRemovable(const Node& leaf) {
    const int type = leaf.GetNodeType();
    if (type == qro_text::NODE_SHAPE)
        return static_cast<const qro_write::ShapeNode&>(leaf).GetShapePosition().GetWrapType() ==
               qro_write::ShapePositionValue::INLINE;
    // The comparisons rely on the order of the node type constants: the breaks and the math types
    // each have to form an unbroken run.
    return type == qro_text::NODE_TEXT || type == qro_text::NODE_TAB ||
           (type >= qro_text::NODE_LINE_BREAK && type <= qro_text::NODE_PAGE_BREAK) ||
           (type >= qro_text::NODE_RUN_MATH_OMATH_PARA && type <= qro_text::NODE_RUN_MATH_PHANT);
}

// Begins with the child at the index itself, so an inline shape there is found at once. The search
// ends where the paragraph has no more children on that side.
const Node* findRemovable(const ParagraphNode& paragraph, int index, int step) {
    for (const Node* leaf = paragraph.GetChildNode(index); leaf;
         leaf = paragraph.GetChildNode(index += step)) {
        if (isRemovable(*leaf))
            return leaf;
    }
    return nullptr;
}

bool isTableAt(const CompositeNode& parent, int position) {
    // Just a table that begins exactly at the position counts, not one that the position lies
    // inside. Child starts are relative to the parent, hence the offset.
    const int offset = position - NodeUtils::GetAbsStart(parent);
    const Node* child = parent.GetChildNode(parent.GetChildIndex(offset));
    return isType(child, qro_text::NODE_TABLE) && child->GetStart() == offset;
}

void setRange(Range& range, int start, int end) {
    range.start = start;
    range.end = end;
}

// The range changes just when a shape stands at the caret, as the key may then mean something
// further on; otherwise the caller's range holds. It may have changed even if the answer is false.
bool testDelete(const CompositeNode& root, int caret, Range& range) {
    const ParagraphNode* paragraph = GetParagraphNode(root, caret);
    if (!paragraph)
        return false;
    int position = caret;
    if (const Node* shape = GetShapeNode(root, caret)) {
        const Node* leaf = findRemovable(*paragraph, paragraph->GetIndexOfChild(shape), 1);
        if (!leaf)
            return false;
        position = NodeUtils::GetAbsStart(*leaf);
        setRange(range, position, position + 1);
    }
    const CompositeNode& parent = *paragraph->GetParent();
    // Three marks are refused: the last of a cell, the one right before a table and the last of
    // the story. In a cell from 10 to 15, a caret at 14 gives 15, the cell's end, so nothing may
    // be deleted.
    return !(isInCell(*paragraph) && position + 1 == getEnd(parent)) &&
           !isTableAt(parent, position + 1) && position + 1 < static_cast<int>(root.GetSize());
}

// The caret tells which paragraph would be joined to the one before it, while the position tells
// what stands there to be removed. They can lie in different paragraphs.
bool testBackspace(const CompositeNode& root, int caret, int position,
                   const qro_write::Document& document, Range& range) {
    const ParagraphNode* paragraph = GetParagraphNode(root, caret);
    if (caret <= 0 || !paragraph)
        return false;
    if (const Node* shape = GetShapeNode(root, position)) {
        const ParagraphNode* shown = GetParagraphNode(root, position);
        const Node* leaf = findRemovable(*shown, shown->GetIndexOfChild(shape), -1);
        const int start = NodeUtils::GetAbsStart(*shown);
        // With nothing removable to the left, the key would reach into the paragraph before. The
        // start of the story or of a cell has none to reach.
        if (!leaf && (start == 0 || (isInCell(*shown) && shown->GetStart() == 0)))
            return false;
        if (!leaf) {
            shown = GetParagraphNode(root, start - 1);
            leaf = shown ? shown->GetChildNode(shown->GetChildCount() - 1) : nullptr;
        }
        if (!leaf)
            return false;
        // Takes just the last position of the leaf: text from 5 to 8 gives 7 to 8.
        setRange(range, getEnd(*leaf) - 1, getEnd(*leaf));
        return true;
    }
    const ParagraphNode* before = GetParagraphNode(root, position);
    if (!before ||
        (isInCell(*paragraph) && caret == NodeUtils::GetAbsStart(*paragraph->GetParent())))
        return false;
    // Within one paragraph no mark is lost, so the checks below matter just for joining two.
    if (before == paragraph)
        return true;
    // What keeps the text off the page before it, not the mark behind that.
    const Node* leaf = getLeaf(root, position - 1);
    if (isType(leaf, qro_text::NODE_PAGE_BREAK) && leaf->GetParent() == before &&
        !document.GetDocProperties().SplitsPageBreakAndMark()) {
        setRange(range, position - 1, position);
        return true;
    }
    const int format = before->GetFormatIndex();
    // Text isn't joined to a paragraph that lies in a frame. A negative format index means there
    // is no format to ask, and so no frame.
    const bool isFramed =
        format >= 0 &&
        document.GetFormatManager().GetParagraphFormats().Get(format)->GetFrameIndex() >= 0;
    return !isFramed;
}

// The outermost cell around a position that doesn't hold the other position as well.
const Node* findCellApart(const CompositeNode& root, int position, int other) {
    const Node* found = nullptr;
    // The walk goes on after a hit, because a cell further out may be apart from the other
    // position as well. Rows and tables are passed on the way, hence the type check.
    for (const Node* node = getCell(root, position); node; node = node->GetParent()) {
        if (isType(node, qro_text::NODE_CELL) &&
            (other < NodeUtils::GetAbsStart(*node) || other >= getEnd(*node)))
            found = node;
    }
    return found;
}

// Where text begins to go so that each table stays whole.
int findStartBesideTables(const CompositeNode& root, int low, int high) {
    // No text stands at the end of a row.
    while (low < high && isType(getLeaf(root, low), qro_text::NODE_ROW_BREAK))
        ++low;
    const Node* from = findCellApart(root, low, high);
    const Node* to = findCellApart(root, high, low);
    if (!from && !to)
        return low;
    const auto getTableStart = [](const Node& cell) {
        return NodeUtils::GetAbsStart(*cell.GetParent()->GetParent());
    };
    // The range ends in a cell that it didn't begin in, so just the text of that cell goes, from
    // its start. With text from 4, a cell from 10 to 15 and the end at 12, 10 to 12 is left. An
    // end at 10, right where the table starts, doesn't count as inside.
    if (to && (from || getTableStart(*to) < high))
        return NodeUtils::GetAbsStart(*getCell(root, high));
    // Either the range stops right before a table, or it begins where its table does and runs past
    // it, so that the table goes as a whole.
    if (to || getTableStart(*from) == low)
        return low;
    // The range begins amid a table and ends behind it. The table is kept, and just the part in
    // the paragraph at the end goes.
    const ParagraphNode* last = GetParagraphNode(root, high);
    return last ? NodeUtils::GetAbsStart(*last) : high;
}

// The mark of a paragraph that shows nothing in its line, though shapes float beside it.
bool endsUnseenLine(const ParagraphNode& paragraph, int position) {
    const int last = paragraph.GetChildCount() - 1;
    // A paragraph with nothing but its mark doesn't count: at least one floating shape or comment
    // mark has to stand before it.
    if (last < 1 || position + 1 != getEnd(paragraph) ||
        !isType(paragraph.GetChildNode(last), qro_text::NODE_PARAGRAPH_BREAK))
        return false;
    for (int index = 0; index < last; ++index) {
        if (!hangsOnText(*paragraph.GetChildNode(index)))
            return false;
    }
    return true;
}

// Where the marks of comments go that stood in text from an offset on: behind what is left. None
// where a table ends before it.
std::optional<int> findPlaceForMarks(const CompositeNode& root, int start) {
    const ParagraphNode* paragraph = GetParagraphNode(root, start);
    if (!paragraph)
        return std::nullopt;
    // Inside a paragraph the marks can stand where the text begins to go. At its start they go
    // before the mark of the paragraph above, at start - 1. At the start of the story there is no
    // leaf before, and so no place.
    if (start > NodeUtils::GetAbsStart(*paragraph))
        return start;
    const Node* before = getLeaf(root, start - 1);
    if (!isType(before, qro_text::NODE_PARAGRAPH_BREAK) &&
        !isType(before, qro_text::NODE_SECTION_BREAK))
        return std::nullopt;
    return start - 1;
}

// A cell keeps its last mark, as its row goes on behind it.
int findEndInCell(const CompositeNode& root, int high) {
    // For a cell from 10 to 15, an end at 15 becomes 14, while an end at 13 stays.
    const Node* cell = getCell(root, high - 1);
    return cell && getEnd(*cell) == high ? high - 1 : high;
}

}  // namespace

// False means that the key removes nothing. The position matters just for going backward.
bool TestForwardDeleteOrDelete(const CompositeNode& root, int caret, int position, bool forward,
                               const qro_write::Document& document, Range& range) {
    return forward ? testDelete(root, caret, range)
                   : testBackspace(root, caret, position, document, range);
}

void fitDeletedRange(Range& range, qro_write::Document& document) {
    const CompositeNode& root = *document.GetStory(range.storyId)->GetRootNode();
    // If just the last mark of a cell was selected, the end would move back to the start. The
    // maximum keeps it from passing that, and the range comes out empty.
    const int high = std::max(findEndInCell(root, range.GetHigh()), range.GetLow());
    const int low = findStartBesideTables(root, range.GetLow(), high);
    const bool isCut = low != range.GetLow();
    setRange(range, std::min(low, high), high);
    if (range.IsEmpty())
        return;
    // Runs after the fit to tables, as the characters, equations and fields to be kept whole are
    // those at the final ends.
    keepCharactersWhole(range, document);
    CheckField(range, document);
    if (isCut)
        return;
    const ParagraphNode* last = GetParagraphNode(root, range.end - 1);
    // The mark right before a table stays, or the table would follow without its paragraph: 4 to
    // 10 with a table at 10 becomes 4 to 9. A range whose start was moved has returned above and
    // keeps its end.
    if (last && isTableAt(*last->GetParent(), range.end))
        --range.end;
}

void keepCharactersWhole(Range& range, const qro_write::Document& document) {
    const CompositeNode& root = *document.GetStory(range.storyId)->GetRootNode();
    setRange(range, findCharacterStart(root, range.GetLow()),
             findCharacterEnd(root, range.GetHigh()));
    KeepEquationsWhole(range, document);
}

// Changes the range just when it begins at a comment mark, and then to a single position. With
// marks at 7 and 8, going forward from 7 gives 9 to 10, and going backward from 8 gives 6 to 7.
void skipCommentRefRange(Range& range, bool forward, const qro_write::Document& document) {
    const CompositeNode& root = *document.GetStory(range.storyId)->GetRootNode();
    int position = range.GetLow();
    while (isType(getLeaf(root, position), qro_text::NODE_COMMENT_REF))
        position += forward ? 1 : -1;
    if (position != range.GetLow())
        setRange(range, position, position + 1);
}

bool hangsOnText(const Node& leaf) {
    return leaf.GetNodeType() == qro_text::NODE_COMMENT_REF ||
           (leaf.GetNodeType() == qro_text::NODE_SHAPE && !isRemovable(leaf));
}

int passHangingMarks(const CompositeNode& root, int position) {
    // Each such leaf is taken to be one position long. The position comes back unchanged if none
    // stands there.
    for (const Node* leaf = getLeaf(root, position); leaf && hangsOnText(*leaf);
         leaf = getLeaf(root, position))
        ++position;
    return position;
}

bool isTextOfOneParagraph(const CompositeNode& root, const Range& range) {
    const int last = range.GetHigh() - 1;
    const auto* paragraph = GetParagraphNode(root, last);
    // There has to be something besides hanging marks in the range. An empty range fails here too,
    // as its last position lies before its start.
    return paragraph && passHangingMarks(root, range.GetLow()) <= last &&
           GetParagraphNode(root, range.GetLow()) == paragraph &&
           !isType(getLeaf(root, last), qro_text::NODE_PARAGRAPH_BREAK) &&
           !isType(getLeaf(root, last), qro_text::NODE_SECTION_BREAK);
}

bool removeLetters(WriteDocumentSession& session, int storyId, int start, int end,
                   qro_ctrl::CompoundEdit* edit) {
    const CompositeNode& root = *session.GetDocument()->GetStory(storyId)->GetRootNode();
    // The position before the start serves as a mark that ends the last round. With 5 to 12 and
    // marks at 7 and 9, the rounds remove 10 to 12, then 8, then 5 to 7.
    std::vector<int> kept = {start - 1};
    for (int position = start; position < end;) {
        const Node* leaf = getLeaf(root, position);
        if (!leaf)
            return false;
        if (hangsOnText(*leaf))
            kept.push_back(position);
        position = getEnd(*leaf);
    }
    // From the last one on, so that the offsets of the others stay.
    for (auto mark = kept.rbegin(); mark != kept.rend(); ++mark) {
        const int length = end - (*mark + 1);
        // Marks that stand side by side leave nothing between them, so that round removes nothing.
        if (length > 0 && !RemoveNodes(session, storyId, *mark + 1, length, edit))
            return false;
        end = *mark;
    }
    return true;
}

bool keepCommentsBefore(WriteDocumentSession& session, Range& range, qro_ctrl::CompoundEdit* edit) {
    const qro_write::Document& document = *session.GetDocument();
    const CompositeNode& root = *document.GetStory(range.storyId)->GetRootNode();
    const int start = range.GetLow();
    const int end = range.GetHigh();
    const auto found = document.GetCommentManager().FindComments(root, start, end - start);
    const std::optional<int> place = found ? findPlaceForMarks(root, start) : std::nullopt;
    // True without a move, as the deletion may go on either way. Moving marks out of a range that
    // can't be cut would change the text for nothing.
    if (!place || !CanCut(root, start, end))
        return true;
    std::vector<int> marks;
    for (const qro_write::Comment* comment : *found) {
        const qro_text::NodeRange& commented = comment->GetRange();
        // Just comments on text that began before the range and reaches its start are kept, since
        // some of what they refer to remains.
        if (commented.GetStart() >= 0 && commented.GetStart() < start &&
            commented.GetEnd() >= start)
            marks.push_back(comment->GetPos());
    }
    // Whoever selects nothing else means the comment.
    if (static_cast<int>(marks.size()) == end - start)
        return true;
    std::ranges::sort(marks);
    int target = *place;
    // In ascending order each mark moves toward the front, so the offsets of later ones stay
    // right. With the start at 10 and marks at 12 and 15, they go to 10 and 11.
    for (const int mark : marks) {
        Range moved(range);
        setRange(moved, mark, mark + 1);
        if (mark != target && !MoveNodes(session, moved, range.storyId, target, edit))
            return false;
        ++target;
    }
    // This holds for either place: if the marks went before a paragraph mark at start - 1, that
    // mark moved back by as many positions.
    setRange(range, start + static_cast<int>(marks.size()), end);
    return true;
}

bool removeText(WriteDocumentSession& session, const Range& range, qro_ctrl::CompoundEdit* edit) {
    const CompositeNode& root = *session.GetDocument()->GetStory(range.storyId)->GetRootNode();
    const int start = range.GetLow();
    const int length = range.GetHigh() - start;
    bool isMarkAlone = false;
    const bool isBetweenTables = CheckBetweenTables(root, range, isMarkAlone);
    // Removing a single mark joins two paragraphs. If the first showed no text of its own, the
    // result shall look like the second.
    const ParagraphNode* paragraph = length == 1 ? GetParagraphNode(root, start) : nullptr;
    const ParagraphNode* next = paragraph && endsUnseenLine(*paragraph, start)
                                    ? GetParagraphNode(root, start + 1)
                                    : nullptr;
    // Read before the removal, which may take the next paragraph's node away.
    const int look = next ? next->GetFormatIndex() : -1;
    // The flag counts as one here, so the last position stays when the range lies between tables.
    if (!RemoveNodes(session, range.storyId, start, length - isBetweenTables, edit))
        return false;
    if (next)
        ApplyNewFormat(session, *GetParagraphNode(root, start), look, edit);
    return true;
}

bool removeReplacedText(WriteDocumentSession& session, Range& range, qro_ctrl::CompoundEdit* edit) {
    if (!keepCommentsBefore(session, range, edit))
        return false;
    const CompositeNode& root = *session.GetDocument()->GetStory(range.storyId)->GetRootNode();
    // Measured after the comment marks have moved, as that can shorten the range.
    const int length = range.GetHigh() - range.GetLow();
    const auto size = static_cast<int>(root.GetSize());
    bool isMarkAlone = false;
    const bool isBetweenTables = CheckBetweenTables(root, range, isMarkAlone);
    if (isMarkAlone)
        return true;
    if (!removeText(session, range, edit))
        return false;
    // If the story shrank by less than was asked, a position was kept: for 6 asked and a size
    // going from 100 to 95, one is left at the start. It goes too, unless it has to stand between
    // tables.
    const bool keptMark = size - static_cast<int>(root.GetSize()) < length;
    if (keptMark && !isBetweenTables)
        RemoveNodes(session, range.storyId, range.GetLow(), 1, edit);
    return true;
}

bool emptySelectedCells(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const WriteSelection& selection = session.GetSelection();
    const int storyId = selection.GetFocusRange()->storyId;
    const WriteSelection::Ranges* ranges = selection.GetRanges(storyId);
    if (!ranges)
        return false;
    bool removed = false;
    // From the last one on, as offsets behind a cell change with it.
    for (auto range = ranges->rbegin(); range != ranges->rend(); ++range) {
        // The range's last position is left out, as the cell needs its final mark. Ranges outside
        // cells are passed over, and one removal is enough for the answer to be true.
        if (GetNode(qro_text::NODE_CELL, **range, *session.GetDocument()))
            removed |= RemoveNodes(session, storyId, (*range)->GetLow(),
                                   (*range)->GetHigh() - (*range)->GetLow() - 1, &scope.GetEdit());
    }
    return removed;
}

}  // namespace qro_write_ctrl
