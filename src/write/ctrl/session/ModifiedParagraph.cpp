#include "write/ctrl/session/ModifiedParagraph.h"

#include <algorithm>
#include <deque>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/floating/FloatingLayout.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

namespace {

// The outermost table around a position of the body.
const TableLayout* findTable(WriteDocumentSession& session, int position) {
    const auto* table = static_cast<const qro_write::TableNode*>(
        session.GetDocument()->GetMainStory()->GetRootNode()->GetChildNode(position,
                                                                           qro_text::NODE_TABLE));
    return table ? session.GetDocumentView()->GetTableLayouts().Find(table) : nullptr;
}

// Whether every page that shows the table may show the position.
bool isRepeated(const TableLayout& table, int position) {
    const RowLayout* last = table.GetRow(table.GetRepeatedRowCount() - 1);
    return last && position < last->GetPos() + last->GetSize();
}

std::vector<qro_graphics::Rect> findCells(const TableLayout& table) {
    std::vector<qro_graphics::Rect> cells;
    for (int index = 0; index < table.GetChildCount(); ++index) {
        const auto& row = static_cast<const qro_ctrl::CompositeLayout&>(*table.GetChild(index));
        cells.push_back(row.GetBounds());
        for (int cell = 0; cell < row.GetChildCount(); ++cell)
            cells.push_back(row.GetChild(cell)->GetBounds());
    }
    return cells;
}

bool isBroken(const qro_text::ParagraphNode& paragraph) {
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const int type = paragraph.GetChildNode(index)->GetNodeType();
        if (type == qro_text::NODE_COLUMN_BREAK || type == qro_text::NODE_PAGE_BREAK)
            return true;
    }
    return false;
}

bool isFrame(const qro_ctrl::AbstractLayout* layout) {
    return layout->GetType() == qro_ctrl::LayoutType::FRAME ||
           layout->GetType() == qro_ctrl::LayoutType::FLOATING_FRAME;
}

// Those of the page on the way to a paragraph.
std::vector<qro_graphics::Rect> findFloatingObjects(
    const std::deque<qro_ctrl::AbstractLayout*>& path) {
    std::vector<qro_graphics::Rect> objects;
    for (const qro_ctrl::AbstractLayout* layout : path) {
        if (layout->GetType() != qro_ctrl::LayoutType::PAGE)
            continue;
        for (const FloatingLayout* object :
             static_cast<const PageLayout*>(layout)->GetOrderedLayouts())
            objects.push_back(object->GetBounds());
    }
    return objects;
}

}  // namespace

ModifiedParagraph::ModifiedParagraph(WriteDocumentSession& session) {
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    const WriteSelection& selection = session.GetSelection();
    const Range* focus = selection.GetFocusRange();
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    if (!pages || !focus || selection.GetType() != WriteSelection::TEXT ||
        session.GetDocument()->GetStory(focus->storyId) != &body)
        return;
    // All matches of a search lose their colour.
    if (session.GetFindContext())
        return;
    M2VParam query(session, focus->storyId, focus->GetLow(), true);
    query.context.stopAtParagraph = true;
    query.recordPath = true;
    pages->ModelToView(query, std::max(selection.GetAdjacentPageIndex(), 0), true);
    const ParagraphLayout* paragraph = query.context.hitParagraph;
    // Part of a paragraph may send lines to the next page.
    if (!paragraph || !paragraph->HasFlag(ParagraphLayout::COMPLETE))
        return;
    // Text beside a frame moves when that becomes wider.
    if (std::ranges::any_of(query.context.hitPath, isFrame))
        return;
    // Hidden marks join paragraphs, and each of them may count in a list.
    const qro_text::ParagraphNode& node = paragraph->GetParagraphNode();
    if (paragraph->GetSize() != static_cast<int>(node.GetSize()))
        return;
    // Without its break, a page goes on with the text of the next one.
    if (isBroken(node))
        return;
    // A section break takes no room until there is text before it.
    const qro_text::Node& mark = *node.GetChildNode(node.GetChildCount() - 1);
    if (mark.GetNodeType() == qro_text::NODE_SECTION_BREAK)
        return;
    selected_ = {focus->GetLow(), focus->GetHigh()};
    table_ = body.GetRootNode()->GetChildNode(selected_.start, qro_text::NODE_TABLE, false);
    start_ = paragraph->GetPos();
    if (const TableLayout* table = findTable(session, start_)) {
        if (isRepeated(*table, start_))
            return;
        cells_ = findCells(*table);
    }
    size_ = paragraph->GetSize();
    bodySize_ = static_cast<int>(body.GetRootNode()->GetSize());
    bounds_ = query.caretRect;
    for (int index = 0; index < paragraph->GetChildCount(); ++index) {
        const LineLayout& line = *paragraph->GetLine(index);
        lines_.push_back({line.GetPos(), line.GetSize(), line.GetY(), line.GetHeight()});
    }
    objects_ = findFloatingObjects(query.context.hitPath);
    for (const qro_write::ShapeNode* shape : body.GetShapeNodeList())
        anchored_.push_back(shape->GetShapeId());
    const qro_write::NoteManager& notes = session.GetDocument()->GetNoteManager();
    for (const auto* kind : {&notes.GetFootNotes(), &notes.GetEndNotes()}) {
        for (const qro_write::Note* note : *kind)
            anchored_.push_back(note->GetId());
    }
    for (const qro_write::Comment* comment :
         session.GetDocument()->GetCommentManager().GetComments())
        anchored_.push_back(comment->GetId());
    markFormat_ = mark.GetFormatIndex();
    const WriteDocumentView& view = *session.GetDocumentView();
    view_ = {static_cast<float>(view.GetTwipX()), static_cast<float>(view.GetTwipY()),
             view.GetWidth() / view.GetZoom(), view.GetHeight() / view.GetZoom()};
}

qro_graphics::Rect ModifiedParagraph::FindModifiedLines(WriteDocumentSession& session,
                                                        const TextStretch& change) const {
    const ModifiedParagraph now(session);
    // Its own format may have changed when the mark is touched, and with it the lists behind.
    if (!IsFound() || !now.IsFound() || now.start_ != start_ || now.bounds_ != bounds_ ||
        now.view_ != view_ || now.anchored_ != anchored_ || now.objects_ != objects_ ||
        now.table_ != table_ || now.cells_ != cells_ || now.markFormat_ != markFormat_ ||
        now.lines_.size() != lines_.size() || change.start < start_ ||
        change.end >= start_ + now.size_)
        return {};

    // Another paragraph may have taken the place of one that is gone.
    if (now.size_ - size_ != now.bodySize_ - bodySize_)
        return {};

    // A line also differs when a word of the next one has moved into it.
    const int growth = now.size_ - size_;
    size_t first = 0;
    while (first + 1 < lines_.size() && now.lines_[first + 1].start == lines_[first + 1].start &&
           now.lines_[first + 1].start <= change.start)
        ++first;
    size_t last = lines_.size() - 1;
    while (last > first && now.lines_[last].start > change.end &&
           now.lines_[last].start - lines_[last].start == growth)
        --last;
    if (!IsSelectedWithin(first, last) || !now.IsSelectedWithin(first, last))
        return {};
    // Accents, and glyphs of a font that stands in for another, may reach beyond their line.
    const float above = now.lines_[first].height / 2;
    const float below = now.lines_[last].height / 2;
    float top = now.lines_[first].y - above;
    float bottom = now.lines_[last].y + now.lines_[last].height + below;
    // The space around a paragraph looks selected together with its first and last line.
    if (first == 0)
        top = std::min(top, 0.0f);
    if (last + 1 == now.lines_.size())
        bottom = std::max(bottom, bounds_.height);
    return {bounds_.x, bounds_.y + top, bounds_.width, bottom - top};
}

bool ModifiedParagraph::IsSelectedWithin(size_t first, size_t last) const {
    return selected_.start == selected_.end ||
           (selected_.start >= lines_[first].start &&
            selected_.end <= lines_[last].start + lines_[last].size);
}

}  // namespace qro_write_ctrl
