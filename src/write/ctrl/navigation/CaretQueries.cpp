/*
 * Answers questions about the caret: which character lies beside it, whether it is in the first or
 * last line, and where the next visible place for it is. Text questions go through a paragraph
 * reader that is set up with a story's root and the cell around the position. Line questions ask
 * the page layout instead, so they need a text selection and a layout. The search for a valid
 * place tests leaf kind, field and hidden text in turn and leaves the last step to the reader.
 */
#include "write/ctrl/navigation/CaretQueries.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "text/TextUtils.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/readers/ReverseParagraphReader.h"
#include "write/ctrl/readers/VisibleParagraphReader.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

namespace {

// The cell that holds a position, or the root.
qro_text::CompositeNode& findTop(qro_text::CompositeNode& root, int position) {
    const qro_text::Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
    return leaf ? *qro_text::NodeUtils::GetTopNode(*leaf) : root;
}

// A character in the direction of the reader.
bool readCharacter(IWriteParagraphReader& reader, bool forward, unsigned int& c) {
    using qro_text_ctrl::TextUtils;
    // Surrogates fill two blocks of 0x400 units: 0xD800 to 0xDBFF for the high half of a pair,
    // 0xDC00 to 0xDFFF for the low half.
    const auto isHalf = [](unsigned int unit, unsigned int first) {
        return unit >= first && unit < first + 0x400;
    };
    constexpr unsigned int HIGH = 0xD800;
    constexpr unsigned int LOW = 0xDC00;
    qro_text_ctrl::CharInfo info;
    int nodeType = 0;
    bool formatChanged = false;
    if (!reader.Read(info, nodeType, formatChanged))
        return false;
    c = info.code;
    // Reading forward meets the high half first, reading backward the low half. A second unit is
    // read only after such a half. When that unit is missing or doesn't match, the lone half stays
    // in `c` and the call still succeeds.
    if (!isHalf(c, forward ? HIGH : LOW) || !reader.Read(info, nodeType, formatChanged) ||
        !isHalf(info.code, forward ? LOW : HIGH))
        return true;
    const auto unit = static_cast<char16_t>(c);
    const auto other = static_cast<char16_t>(info.code);
    // The high half goes first whatever the direction, so the units are swapped when reading
    // backward: D83D and DE00 give 1F600 both ways.
    c = forward ? TextUtils::MakeUcsChar(unit, other) : TextUtils::MakeUcsChar(other, unit);
    return true;
}

// The line at an edge of the focus range, in its story or cell.
struct EdgeLine {
    // Both ends count from the start of the holder. In a cell that starts at 40 and has 25
    // positions, a line from 52 to 65 is kept as 12 and 25, with a size of 25.
    int start;
    int end;
    int size;  // of what holds it
};

std::optional<EdgeLine> findEdgeLine(WriteDocumentSession& session, bool first) {
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    const qro_write::Story* story =
        focus ? session.GetDocument()->GetStory(focus->storyId) : nullptr;
    if (selection.GetType() != WriteSelection::TEXT || !story || !pages)
        return std::nullopt;
    // The range may run backward. With start 9 and end 4, the first edge is the end, 4, and the
    // last edge is the start, 9. The bias comes from the same end as the position.
    const bool isStart = first == (focus->start <= focus->end);
    M2VParam query(session, focus->storyId, isStart ? focus->start : focus->end,
                   (isStart ? focus->startBias : focus->endBias) == Range::FORWARD);
    // A negative page index is replaced by page 0 before the layout is asked.
    pages->ModelToView(query, std::max(selection.GetAdjacentPageIndex(), 0), isStart);
    if (!query.IsSuccess())
        return std::nullopt;
    const LayoutParamContext::Extent& line = query.context.line;
    const int start = query.ToAskedStory(line.start);
    const int end = query.ToAskedStory(line.start + line.length);
    const qro_text::CompositeNode& top = findTop(*story->GetRootNode(), start);
    const int topStart = qro_text::NodeUtils::GetAbsStart(top);
    return EdgeLine{start - topStart, end - topStart, static_cast<int>(top.GetSize())};
}

}  // namespace

bool isFocusedTextBox(const WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    return selection.GetType() == WriteSelection::TEXT && selection.GetFocusedTextBox() != -1;
}

bool GetCharOnCaret(qro_write::Document& document, qro_text::CompositeNode& root, int position,
                    bool forward, unsigned int& c) {
    if (position < 0)
        return false;
    qro_write_filter::WriteFormatResolveHandler resolver(document);
    const auto read = [&](auto&& reader, int start) {
        return reader.Init(root, findTop(root, start), start) &&
               reader.GetState() == IWriteParagraphReader::STATE_PARAGRAPH &&
               readCharacter(reader, forward, c);
    };
    // The character before the caret sits at `position - 1`, so the backward reader starts there,
    // and the holder is looked up for that place rather than for the caret.
    return forward ? read(VisibleParagraphReader(resolver, true), position)
                   : read(ReverseParagraphReader(resolver, true), position - 1);
}

bool isTopFirstLine(WriteDocumentSession& session) {
    const std::optional<EdgeLine> line = findEdgeLine(session, true);
    return line && line->start == 0;
}

bool isTopLastLine(WriteDocumentSession& session) {
    const std::optional<EdgeLine> line = findEdgeLine(session, false);
    // The line's end lies behind its last character, so it equals the size only when the line
    // closes the holder.
    return line && line->end == line->size;
}

int getVisiblePosition(IWriteParagraphReader& reader, int position) {
    qro_text_ctrl::CharInfo info;
    int nodeType = 0;
    bool formatChanged = false;
    // The reader must already know its root and holder. Init only moves it, and the first
    // character it yields then tells the position.
    return reader.Init(position) && reader.Read(info, nodeType, formatChanged) ? info.pos : -1;
}

int confirmVisiblePosition(qro_write::Document& document, int storyId, int position) {
    const qro_write::Story* story = document.GetStory(storyId);
    if (!story)
        return -1;
    qro_text::CompositeNode& root = *story->GetRootNode();
    qro_write_filter::WriteFormatResolveHandler resolver(document);
    VisibleParagraphReader reader(resolver, true);
    reader.Init(root, findTop(root, position));
    return getVisiblePosition(reader, position);
}

bool IsValidRun(const qro_text::Node* node) {
    if (!node || !node->IsLeaf())
        return false;
    const int type = node->GetNodeType();
    switch (type) {
        case qro_text::NODE_TEXT:
        case qro_text::NODE_SYMBOL:
        case qro_text::NODE_TAB:
        case qro_text::NODE_LINE_BREAK:
        case qro_text::NODE_PARAGRAPH_BREAK:
        case qro_text::NODE_COLUMN_BREAK:
        case qro_text::NODE_SECTION_BREAK:
        case qro_text::NODE_PAGE_BREAK:
        case qro_text::NODE_SOFT_HYPHEN:
            return true;
        case qro_text::NODE_SHAPE:
            // Others float beside the text.
            return static_cast<const qro_write::ShapeNode*>(node)
                       ->GetShapePosition()
                       .GetWrapType() == qro_write::ShapePositionValue::INLINE;
        default:
            // Math types are tested as a numeric range, so a node type numbered between these two
            // is accepted as well.
            return type >= qro_text::NODE_RUN_MATH_OMATH_PARA &&
                   type <= qro_text::NODE_RUN_MATH_PHANT;
    }
}

bool isHidden(const qro_text::Node& leaf, qro_write::Document& document) {
    std::vector<const qro_text::Node*> path;
    for (const qro_text::Node* node = &leaf; node; node = node->GetParent())
        path.push_back(node);
    qro_write_filter::WriteFormatResolveHandler resolver(document);
    // The path was gathered from the leaf up, and is pushed in reverse so that the resolver meets
    // the root first and the leaf's own format last.
    std::for_each(path.rbegin(), path.rend(),
                  [&resolver](const qro_text::Node* node) { resolver.PushNode(node); });
    return resolver.GetRunResolver().IsVanish();
}

int GetValidOffset(const Range& range, bool fromStart, qro_write::Document& document) {
    // The ends are taken as they are, not sorted: for a backward range `start` is the higher one.
    int position = fromStart ? range.start : range.end;
    const qro_write::Story* story = document.GetStory(range.storyId);
    if (!story)
        return position;
    qro_text::CompositeNode& root = *story->GetRootNode();
    const int size = static_cast<int>(root.GetSize());
    // A position at or beyond the size skips the loop and comes back unchanged.
    while (position < size) {
        const qro_text::Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
        // The mark that begins a field is let through although IsValidRun refuses it, and the
        // field test below is left out for it: the caret may stand in front of a field.
        const bool fieldBegin = leaf && leaf->GetNodeType() == qro_text::NODE_BEGIN_FIELD;
        if (!fieldBegin && !IsValidRun(leaf)) {
            ++position;
            continue;
        }
        // Of a field only the result holds a caret.
        const qro_write::Field* field =
            fieldBegin ? nullptr : story->GetFieldManager().FindInnerField(position);
        // Places outside the result jump behind the whole field. With the separator at 20 and the
        // end at 26, position 15 goes on to 27, while 22 stays. Without a separator there is no
        // result, so the field is passed over entirely. The maximum makes sure that the position
        // moves ahead.
        if (field && field->GetEndNode() &&
            !(field->GetSeparatorNode() && position > field->GetSeparatorPos() &&
              position < field->GetEndPos())) {
            position = std::max(field->GetEndPos(), position) + 1;
            continue;
        }
        if (isHidden(*leaf, document)) {
            // Goes to the end of the hidden leaf in one step, so its format isn't resolved again
            // for each position.
            position = qro_text::NodeUtils::GetAbsStart(*leaf) + static_cast<int>(leaf->GetSize());
            continue;
        }
        // The reader may move the place further on, to the next character shown. When it finds
        // none it answers -1, and the maximum keeps the position reached here.
        return std::max(confirmVisiblePosition(document, story->GetId(), position), position);
    }
    return position;
}

}  // namespace qro_write_ctrl
