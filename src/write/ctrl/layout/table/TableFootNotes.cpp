/*
 * Works out which footnotes the shown part of a table refers to, how much height they add to the
 * page and how many rows fit together with them. Find walks the layout and picks notes from the
 * story's list by text position. Measure lays these notes out in a throwaway builder, Place in the
 * page's own one. Reference fills a part at several heights and asks Measure each time, until rows
 * and notes share the room. Without a footnote builder in the context there are no notes, and rows
 * alone decide.
 */
#include "write/ctrl/layout/table/TableFootNotes.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/RowsLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/model/Document.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;

namespace {

using NoteList = std::vector<qro_write::Note*>;
using PlacedNote = FootNoteLayoutBuilder::PlacedNote;

// Collects the notes in what layouts of a story show of the text.
class NoteCollector {
public:
    explicit NoteCollector(const std::vector<PlacedNote>& notes) : notes_(notes) {}

    // Containers are opened until a layout is reached that stands for a stretch of text. Notes are
    // found in the order of the visits and are not sorted afterwards.
    void Add(const qro_ctrl::AbstractLayout& layout) {
        switch (layout.GetType()) {
            case LayoutType::CROSS_TABLE_REF:
            case LayoutType::CROSS_ROW:
            case LayoutType::CROSS_CELL: {
                const auto& composite = static_cast<const qro_ctrl::CompositeLayout&>(layout);
                for (int index = 0; index < composite.GetChildCount(); ++index)
                    Add(*composite.GetChild(index));
                break;
            }
            case LayoutType::FLOATING_TABLE:
                Add(*static_cast<const FloatingTableLayout&>(layout).GetReference());
                break;
            case LayoutType::ROWS_REF:
                AddRows(static_cast<const RowsLayoutRef&>(layout));
                break;
            default:
                AddText(layout);
        }
    }

    NoteList found;

private:
    void AddRows(const RowsLayoutRef& rows) {
        // The notes of a header belong to the place where its rows stand first. Counted here, they
        // would come up again with each repetition.
        if (rows.GetRepeatedHeader())
            return;
        for (int index = rows.GetFirstRow(); index <= rows.GetLastRow(); ++index) {
            const RowLayout& row = *rows.GetTableLayout().GetRow(index);
            for (int column = 0; const CellLayout* cell = row.GetCell(column); ++column) {
                // A cell that reaches further down stands in a piece of its own.
                if (cell->lastRowIndex <= rows.GetLastRow())
                    AddText(*cell);
            }
        }
    }

    void AddText(const qro_ctrl::AbstractLayout& layout) {
        // The end is exclusive: for position 100 and size 20, a note at 119 is found and one at
        // 120 is not. The binary search needs the notes sorted by position.
        const int end = layout.GetPos() + layout.GetSize();
        for (auto note =
                 std::ranges::lower_bound(notes_, layout.GetPos(), {}, &PlacedNote::position);
             note != notes_.end() && note->position < end; ++note)
            found.push_back(note->note);
    }

    const std::vector<PlacedNote>& notes_;
};

}  // namespace

// The direction is read once, so the object has to be made while the column's text direction is on
// top of the stack.
TableFootNotes::TableFootNotes(LayoutContext& context, float width)
    : context_(context), width_(width), direction_(context.textDirections.Top()) {}

TableFootNotes::NoteList TableFootNotes::Find(const qro_ctrl::AbstractLayout& table) const {
    const qro_write::NoteManager& notes = context_.GetDocument().GetNoteManager();
    if (!context_.footNoteBuilder || notes.GetFootNoteCount() == 0)
        return {};
    NoteCollector collector(context_.footNoteBuilder->GetPlacedNotes(
        *qro_text::NodeUtils::GetRootNode(*table.GetNode())));
    collector.Add(table);
    return std::move(collector.found);
}

void TableFootNotes::Reference(CrossTableLayoutRef& part, IWriteParagraphReader& reader,
                               float room) const {
    // A row is forced into the page only where that has no room for it at all.
    const NoteLayoutBuilder* notes = context_.footNoteBuilder;
    // Read before the trials, because each of them overwrites context_.pageStart. Only a trial
    // with the whole room may force a row in; at a smaller height an empty part is a useful
    // answer, as it leads to the fallback at the end.
    const bool pageStart = context_.pageStart && !(notes && notes->GetArea());
    const auto fits = [&](float height) {
        context_.pageStart = pageStart && height == room;
        part.Reference(context_, reader, height);
        return part.GetHeight() + Measure(part) <= room;
    };
    if (fits(room))
        return;
    // Fewer rows have fewer notes.
    constexpr float PRECISION = 240;
    // A height that fits, or 0 while none is known; high is one that failed. For a room of 960
    // where 480 fits and 720 doesn't, the search ends with 480 and 720, since the gap no longer
    // exceeds 240. The part is then still filled for 720, so low has to be tried once more.
    float low = 0;
    float high = room;
    while (high - low > PRECISION) {
        const float middle = (low + high) / 2;
        (fits(middle) ? low : high) = middle;
    }
    // A row may be too high for the page together with its notes: then these have to wait.
    if (low == 0 || !fits(low) || part.GetHeight() == 0)
        fits(room);
}

float TableFootNotes::Measure(const qro_ctrl::AbstractLayout& table) const {
    // Also empty when there is no builder, so the pointer may be used below this check.
    const NoteList notes = Find(table);
    if (notes.empty())
        return 0;
    FootNoteLayoutBuilder trial(context_);
    trial.SetNoteFormat(context_.footNoteBuilder->GetNoteFormat());
    for (const qro_write::Note* note : notes)
        trial.Layout(*note, direction_, 0, width_, UNBOUNDED);
    // The separator stands there once.
    const bool hasArea = context_.footNoteBuilder->GetArea() != nullptr;
    // With a trial of 700 and a separator of 100, a page that has a note area grows by 600, and
    // one without by the full 700.
    const qro_ctrl::AbstractLayout* separator =
        hasArea && trial.GetArea() ? trial.GetArea()->GetChild(0) : nullptr;
    return trial.GetAreaExtent() - (separator ? separator->GetHeight() : 0);
}

void TableFootNotes::Place(const qro_ctrl::AbstractLayout& table, float room) const {
    const NoteList notes = Find(table);
    if (notes.empty())
        return;
    FootNoteLayoutBuilder& builder = *context_.footNoteBuilder;
    // The index handed over on failure counts in this list, so it has to be set before the loop.
    builder.GetLineNotes() = notes;
    for (size_t index = 0; index < notes.size(); ++index) {
        const float before = builder.GetAreaExtent();
        const bool upright = qro_text::TextDirectionValue::IsVertical(direction_);
        if (!builder.Layout(*notes[index], direction_, 0, upright ? room : width_,
                            upright ? width_ : room)) {
            // Later notes aren't tried, even if they are short enough, which keeps the notes in
            // order.
            builder.MoveLineFootNotesToUnfinished(static_cast<int>(index));
            break;
        }
        // Takes off the growth of the whole area, not just the note: if it grows from 0 to 300 in
        // a room of 1000, the next note gets 700.
        room -= builder.GetAreaExtent() - before;
    }
    builder.GetLineNotes().clear();
}

}  // namespace qro_write_ctrl
