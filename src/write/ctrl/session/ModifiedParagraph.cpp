#include "write/ctrl/session/ModifiedParagraph.h"

#include <algorithm>

#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

namespace {

std::vector<qro_graphics::Rect> findCells(WriteDocumentSession& session,
                                          const qro_text::CompositeNode& root, int position) {
    std::vector<qro_graphics::Rect> cells;
    const auto* table =
        static_cast<const qro_write::TableNode*>(root.GetChildNode(position, qro_text::NODE_TABLE));
    const TableLayout* layout =
        table ? session.GetDocumentView()->GetTableLayouts().Find(table) : nullptr;
    for (int index = 0; layout && index < layout->GetChildCount(); ++index) {
        const auto& row = static_cast<const qro_ctrl::CompositeLayout&>(*layout->GetChild(index));
        cells.push_back(row.GetBounds());
        for (int cell = 0; cell < row.GetChildCount(); ++cell)
            cells.push_back(row.GetChild(cell)->GetBounds());
    }
    return cells;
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
    M2VParam query(session, focus->storyId, focus->GetLow(), true);
    query.context.stopAtParagraph = true;
    pages->ModelToView(query, std::max(selection.GetAdjacentPageIndex(), 0), true);
    const ParagraphLayout* paragraph = query.context.hitParagraph;
    // Part of a paragraph may send lines to the next page.
    if (!paragraph || !paragraph->HasFlag(ParagraphLayout::COMPLETE))
        return;
    start_ = paragraph->GetPos();
    size_ = paragraph->GetSize();
    bodySize_ = static_cast<int>(body.GetRootNode()->GetSize());
    cells_ = findCells(session, *body.GetRootNode(), start_);
    bounds_ = query.caretRect;
    for (int index = 0; index < paragraph->GetChildCount(); ++index) {
        const LineLayout& line = *paragraph->GetLine(index);
        lines_.push_back({line.GetPos(), line.GetSize(), line.GetY(), line.GetHeight()});
    }
    for (const qro_write::ShapeNode* shape : body.GetShapeNodeList())
        anchored_.push_back(shape->GetShapeId());
    const qro_write::NoteManager& notes = session.GetDocument()->GetNoteManager();
    for (const auto* kind : {&notes.GetFootNotes(), &notes.GetEndNotes()}) {
        for (const qro_write::Note* note : *kind)
            anchored_.push_back(note->GetId());
    }
    const WriteDocumentView& view = *session.GetDocumentView();
    view_ = {static_cast<float>(view.GetTwipX()), static_cast<float>(view.GetTwipY()),
             view.GetWidth() / view.GetZoom(), view.GetHeight() / view.GetZoom()};
}

qro_graphics::Rect ModifiedParagraph::FindModifiedLines(WriteDocumentSession& session,
                                                        const TextStretch& change) const {
    const ModifiedParagraph now(session);
    // Its own format may have changed when the mark is touched, and with it the lists behind.
    if (!IsFound() || !now.IsFound() || now.start_ != start_ || now.bounds_ != bounds_ ||
        now.view_ != view_ || now.anchored_ != anchored_ || now.cells_ != cells_ ||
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
    const float top = now.lines_[first].y;
    return {bounds_.x, bounds_.y + top, bounds_.width,
            now.lines_[last].y + now.lines_[last].height - top};
}

}  // namespace qro_write_ctrl
