/*
 * Lays out the part of a section that falls on one page. Layout puts the section's direction, grid
 * and properties into the shared LayoutContext, then ColumnFlow fills the columns in text order,
 * each starting where the one before ended. A column may be laid out several times before
 * AddColumn hands it to the section, places its notes and decides whether another one follows. The
 * position of a column depends on the section's earlier children, so columns have to be added in
 * order. Notes are kept apart from the children, which is why scanning, removing and measuring
 * treat them separately.
 */
#include "write/ctrl/layout/pages/SectionLayout.h"

#include <algorithm>
#include <cstdint>
#include <memory>

#include "base/ScopedValue.h"
#include "common/graphics/Rect.h"
#include "ctrl/layout/LayoutScanner.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/layout/pages/NoteState.h"
#include "write/model/formats/Cols.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

using qro_write::SectionProperties;

namespace {

constexpr int MAXIMUM_COLUMN_COUNT = 255;

// These values are written straight into the context and not put back when the section ends; they
// stay until the next section's grid replaces them.
void applyGrid(LayoutContext& context, const SectionProperties& properties) {
    context.gridType = properties.GetGridType();
    context.gridLinePitch = properties.GetGridLinePitch();
    context.gridCharPitch = properties.GetGridCharacterPitch();
    const bool characters = context.gridType == SectionProperties::GRID_LINES_AND_CHARACTERS ||
                            context.gridType == SectionProperties::GRID_SNAP_TO_CHARACTERS;
    // A negative pitch counts as 0, and so does any pitch when the grid type has no characters.
    // gridCharPitch keeps the raw value.
    context.charGridPitch =
        characters ? static_cast<float>(std::max(context.gridCharPitch, 0)) : 0.0f;
    context.snapToCharGrid = context.gridType == SectionProperties::GRID_SNAP_TO_CHARACTERS;
}

// The gap behind a column: its own if the column is defined, otherwise the common one. A negative
// index is read as 0.
float getSpace(const qro_write::Cols& cols, int index) {
    const qro_write::Col* col = cols.GetCol(static_cast<size_t>(std::max(index, 0)));
    return static_cast<float>(col ? col->GetSpaceAfter() : cols.GetSpace());
}

// Keeps the count from 1 to 255, so that GetColumnWidth never divides by 0: a count of 0 gives 1,
// and 300 gives 255.
int getColumnCount(const qro_write::Cols& cols) {
    return std::clamp(cols.GetCount(), 1, MAXIMUM_COLUMN_COUNT);
}

// Whether floating objects that have a place keep text away here.
bool hasFloatingLayouts(const LayoutContext& context) {
    const auto* list =
        context.lineSplitter ? context.lineSplitter->TopFloatingLayoutList() : nullptr;
    return list && !list->empty();
}

}  // namespace

// Fills the columns of a section one after the other.
class SectionLayout::ColumnFlow {
public:
    // Reads the top text direction once, so Layout has to push the section's direction before it
    // makes this object.
    ColumnFlow(SectionLayout& section, LayoutContext& context, IWriteParagraphReader& reader,
               const SectionProperties& properties, int position, float width, float height,
               float maxHeight)
        : section_(section),
          context_(context),
          reader_(reader),
          cols_(properties.GetCols()),
          position_(position),
          width_(width),
          height_(height),
          maxHeight_(maxHeight),
          sideBySideUpright_(IsRightToLeftStack(context.textDirections.Top())) {}

    LayoutResult Run(bool firstOnPage) {
        for (int index = 0; index < section_.columnCount_; ++index) {
            context_.columnBreakEnded = false;
            // Taken before the first attempt, because laying out a column changes the context.
            // Both repeats below go back to this same state.
            const ColumnStart start(context_);
            auto column = std::make_unique<ColumnLayout>(section_.section_);
            result_ = LayoutColumn(*column, index);
            // A line below the section's text bottom makes the column end there instead, which
            // takes a second attempt with columnEnd set. The limit holds until this turn of the
            // loop is over, so the later attempts keep it too; without such a line the old value
            // is simply set again.
            const int below = column->FindLineBelow(section_.textBottom_);
            const qro_base::ScopedValue textEnd(context_.columnEnd,
                                                below >= 0 ? below : context_.columnEnd);
            if (below >= 0 && result_ != RESULT_REDO_PAGE) {
                start.Restore(context_);
                column = std::make_unique<ColumnLayout>(section_.section_);
                result_ = LayoutColumn(*column, index);
            }
            // A full column may have to give up its last lines, down to the kept end. If only text
            // is concerned, CutAt shortens the finished column, which saves another layout.
            // Otherwise, or when the cut fails, the column is laid out again up to that end, since
            // borders, notes and floating objects can come out differently.
            if (const int end = result_ == RESULT_NO_ROOM && !context_.pendingFloatingTable
                                    ? column->FindKeptEnd()
                                    : -1;
                end >= 0 && !(HoldsOnlyText() && column->CutAt(end))) {
                start.Restore(context_);
                const qro_base::ScopedValue columnEnd(context_.columnEnd, end);
                column = std::make_unique<ColumnLayout>(section_.section_);
                result_ = LayoutColumn(*column, index);
            }
            if (result_ == RESULT_NO_ROOM && firstOnPage && IsBlockedByFloatingObjects(*column) &&
                index + 1 < section_.columnCount_) {
                // Nothing fits beside the floating objects: place a line in spite of them.
                context_.borderInfo = {};
                // Bound to this block, so that the columns after this one are filled normally
                // again.
                const qro_base::ScopedValue stopAfterLine(context_.stopAfterLine, true);
                column = std::make_unique<ColumnLayout>(section_.section_);
                result_ = LayoutColumn(*column, index);
            }
            // The column is dropped without AddColumn, so neither position_ nor the section's
            // children change. The open border and the collected footnotes belong to the abandoned
            // attempt and must not reach the next one.
            if (result_ == RESULT_REDO_PAGE) {
                context_.borderInfo = {};
                if (context_.footNoteBuilder)
                    context_.footNoteBuilder->Clear();
                return result_;
            }
            if (!AddColumn(std::move(column), index))
                break;
        }
        return result_;
    }

private:
    // What a column finds when it starts, to lay it out once more.
    struct ColumnStart {
        // Holds what Restore has to put back. previousParagraph isn't among it, because
        // LayoutColumn clears that at each attempt. Anything else in the context that a column's
        // layout changes carries over into the repeat, so new state of that kind has to be added
        // here.
        explicit ColumnStart(const LayoutContext& context)
            : notes(context),
              crossTable(context.pendingCrossTable),
              border(context.borderInfo),
              shade(context.shadeInfo),
              pageStart(context.pageStart),
              afterBreak(context.afterBreak) {}

        void Restore(LayoutContext& context) const {
            notes.Restore(context);
            context.pendingCrossTable = crossTable;
            context.borderInfo = border;
            context.shadeInfo = shade;
            context.pageStart = pageStart;
            context.afterBreak = afterBreak;
        }

        const NoteState notes;
        CrossTableLayoutRef* const crossTable;
        const LayoutContext::ParagraphBorderInfo border;
        const LayoutContext::ParagraphShadeInfo shade;
        const bool pageStart;
        const bool afterBreak;
    };

    LayoutResult LayoutColumn(ColumnLayout& column, int index) {
        // Columns that stand below each other divide the height, others the width. length and
        // offset run along that direction, and place turns them into a rectangle: with a height of
        // 9000 and two equal columns 1000 apart, the second gets y 5000 and height 4000.
        const float total = sideBySideUpright_ ? height_ : width_;
        const float length = SectionLayout::GetColumnWidth(cols_, index, total);
        const float offset =
            section_.rightToLeft_
                ? section_.GetReversedColumnX(cols_, length, index, sideBySideUpright_)
                : section_.GetColumnX(cols_, length, index, sideBySideUpright_);
        const qro_graphics::Rect place = sideBySideUpright_
                                             ? qro_graphics::Rect(0, offset, width_, length)
                                             : qro_graphics::Rect(offset, 0, length, height_);
        context_.columnWidth = place.width;
        if (AnchorInfo* anchor = context_.anchors.Top()) {
            // Anchors need the column relative to the same base as the origins, while place is
            // relative to the section. With an origin at x 1440 and a column at 3720, columnX
            // becomes 5160.
            anchor->columnX = context_.origins.Top().x + place.x;
            anchor->columnY = context_.origins.Top().y + place.y;
            anchor->columnsRightToLeft = section_.rightToLeft_;
            anchor->columnWidth = place.width;
            anchor->columnIndent = 0;
        }
        // Forgets the last paragraph of the column before, or of a discarded attempt at this one.
        context_.previousParagraph = {};
        return column.Layout(context_, reader_, section_.columnCount_ == 1, position_, place.x,
                             place.y, place.width, place.height);
    }

    // Whether nothing on the page but its text depends on where a column ends.
    bool HoldsOnlyText() const {
        // An index of 0 or more means that a paragraph border or shade is in progress; its shape
        // would depend on the cut, as would a note area.
        return !sideBySideUpright_ && !hasFloatingLayouts(context_) &&
               context_.borderInfo.index < 0 && context_.shadeInfo.index < 0 &&
               !(context_.footNoteBuilder && (context_.footNoteBuilder->GetArea() ||
                                              context_.footNoteBuilder->HasUnfinishedNotes())) &&
               !(context_.endNoteBuilder && context_.endNoteBuilder->GetArea());
    }

    bool IsBlockedByFloatingObjects(const ColumnLayout& column) const {
        // No column may have been added yet, so this can hold only for the first one. Equal
        // heights mean that the columns aren't being balanced. An overflowed floating object, a
        // pending floating table or a note area would be another reason for an empty column, and
        // rules this out.
        return section_.GetChildCount() == 0 && column.GetChildCount() == 0 &&
               maxHeight_ == height_ && !context_.overflowedFloatingLayout &&
               !context_.pendingFloatingTable && hasFloatingLayouts(context_) &&
               !(context_.footNoteBuilder && context_.footNoteBuilder->GetArea()) &&
               !(context_.endNoteBuilder && context_.endNoteBuilder->GetArea());
    }

    // Takes the column, with its notes, into the section. False when the section ends here.
    bool AddColumn(std::unique_ptr<ColumnLayout> owned, int index) {
        const ColumnLayout& column = *owned;
        // The section owns the column from here on; the reference above stays usable because the
        // section keeps it as a child.
        section_.AddChild(owned.release());
        // Moved before the notes and the result are dealt with: LayoutEndNotes and
        // GetNextSectionType both count on the position behind this column.
        position_ += column.GetSize();
        // Layout has set the height to maxHeight. The first column that isn't empty brings it down
        // if it has index 0, and later ones can only raise it: with height_ 400 and columns of 380
        // and 450, it becomes 400 and then 450. Empty columns leave the size alone.
        if (column.GetSize() > 0 || column.GetChildCount() > 0) {
            if (sideBySideUpright_)
                section_.SetWidth(std::max(width_, column.GetX() + column.GetWidth()));
            else if (index == 0)
                section_.SetHeight(std::max(height_, column.GetHeight()));
            else
                section_.SetHeight(std::max(section_.GetHeight(), column.GetHeight()));
        }
        context_.lastParagraphRtl = column.IsLastParagraphLayoutRTL();

        section_.PlaceFootNotes(context_, column, maxHeight_);
        section_.PlaceEndNoteArea(context_, column, maxHeight_);
        const bool isLast = index + 1 >= section_.columnCount_;
        if (context_.footNoteBuilder && context_.footNoteBuilder->HasUnfinishedNotes() &&
            (isLast || !LeavesNotesToNextColumn())) {
            // The notes go on on the next page, and the text behind them.
            LayoutEndNotes(0);
            // Replaces even RESULT_END, so that the caller doesn't take the section for finished
            // while footnotes are still waiting.
            result_ = RESULT_NO_ROOM;
            return false;
        }

        // Decides whether Run goes on. A full column leads to the next one. After the end or a
        // page break, another column is filled only while endnotes are unfinished. A section break
        // goes on only if the next section asks to start in a new column. Cases that break out of
        // the switch lay out the endnotes and end the section here.
        switch (result_) {
            case RESULT_NEXT:
            case RESULT_NO_ROOM:
                if (!isLast)
                    return true;
                break;
            case RESULT_END:
            case RESULT_PAGE_BREAK:
                LayoutEndNotes(maxHeight_);
                return !isLast && context_.endNoteBuilder &&
                       context_.endNoteBuilder->HasUnfinishedNotes();
            case RESULT_SECTION_BREAK:
                if (!isLast && GetNextSectionType() == SectionProperties::NEXT_COLUMN)
                    return true;
                break;
            case RESULT_COLUMN_BREAK:
                // Run clears this before each column, so it survives the loop only when the break
                // came in the last one.
                context_.columnBreakEnded = true;
                return !isLast;
            default:
                return !isLast;
        }
        LayoutEndNotes(maxHeight_);
        return false;
    }

    // Where columns are being balanced, higher ones may hold the notes with their text.
    bool LeavesNotesToNextColumn() const {
        // For other results, AddColumn ends the section on this page as soon as a footnote is
        // unfinished, even if columns are left.
        return !sideBySideUpright_ && height_ >= maxHeight_ &&
               (result_ == RESULT_NEXT || result_ == RESULT_NO_ROOM ||
                result_ == RESULT_COLUMN_BREAK);
    }

    // Columns behind the one with the end of the text only carry the notes on.
    void LayoutEndNotes(float maxHeight) {
        if (endReached_)
            return;
        section_.LayoutEndNotes(context_, position_, maxHeight);
        // Set after the call, so that the column with the end of the text still gets its endnotes
        // and later calls do nothing. A section that starts at 100 with a size of 50 is finished
        // once position_ is 150.
        endReached_ = position_ >= qro_text::NodeUtils::GetAbsStart(section_.section_) +
                                       static_cast<int>(section_.section_.GetSize());
    }

    int GetNextSectionType() const {
        // position_ already stands behind the finished column, so the section found there is the
        // one after the break. At the end of the body there is none, and null is passed on.
        const qro_text::CompositeNode* body = context_.GetBodyNode();
        const qro_text::Node* next = position_ < static_cast<int>(body->GetSize())
                                         ? body->GetChildNode(position_, qro_text::NODE_SECTION)
                                         : nullptr;
        return LayoutUtils::GetSectionProperties(static_cast<const qro_write::SectionNode*>(next))
            .GetSectionType();
    }

    SectionLayout& section_;
    LayoutContext& context_;
    IWriteParagraphReader& reader_;
    const qro_write::Cols& cols_;
    int position_;
    const float width_;
    const float height_;
    const float maxHeight_;
    const bool sideBySideUpright_;  // the columns stand below each other
    LayoutResult result_ = RESULT_NEXT;
    bool endReached_ = false;  // of the section, whose endnotes have been asked for
};

SectionLayout::SectionLayout(qro_write::SectionNode& section)
    : CompositeLayout(1), section_(section) {}

SectionLayout::~SectionLayout() = default;

qro_text::Node* SectionLayout::GetNode() const {
    return &section_;
}

// Columns come first, then footnotes, then endnotes. The base class knows only the columns, so the
// notes have to be visited here.
void SectionLayout::ScanChildren(qro_ctrl::LayoutScanner& scanner) {
    CompositeLayout::ScanChildren(scanner);
    for (const auto& note : footNoteLayouts_)
        note->Scan(scanner);
    for (const auto& note : endNoteLayouts_)
        note->Scan(scanner);
}

void SectionLayout::RemoveAll() {
    // The base class doesn't reach the note lists; without the second call, old notes would remain
    // beside new columns.
    CompositeLayout::RemoveAll();
    RemoveNotes();
}

void SectionLayout::ReverseChildren() {
    std::reverse(footNoteLayouts_.begin(), footNoteLayouts_.end());
    std::reverse(endNoteLayouts_.begin(), endNoteLayouts_.end());
}

// For vertical text this is the height of the last column, or 0 without columns. Otherwise it is
// the lowest edge of text and footnotes: text down to 5000 and a note at 5200 that is 300 high
// give 5500.
float SectionLayout::GetContentHeight() const {
    const int direction = LayoutUtils::GetSectionProperties(&section_).GetTextDirection();
    if (qro_text::TextDirectionValue::IsVertical(
            static_cast<qro_text::TextDirectionValue::DIRECTION>(direction))) {
        const ColumnLayout* last = GetLastColumn();
        return last ? last->GetHeight() : 0;
    }
    float height = GetHeightWithoutFootNotes();
    for (const auto& note : footNoteLayouts_)
        height = std::max(height, note->GetY() + note->GetHeight());
    return height;
}

// Notes alone are enough, even when all columns are empty.
bool SectionLayout::HasChildLayout() const {
    if (!footNoteLayouts_.empty() || !endNoteLayouts_.empty())
        return true;
    for (int index = 0; index < GetChildCount(); ++index) {
        if (GetColumn(index)->HasChildLayout())
            return true;
    }
    return false;
}

ColumnLayout* SectionLayout::GetColumn(int index) const {
    return static_cast<ColumnLayout*>(GetChild(index));
}

// True for one column that holds one paragraph with a single child. The type is checked before the
// cast, because a column can hold other kinds of layouts. Notes don't count.
bool SectionLayout::HasSingleLayout() const {
    if (GetChildCount() != 1 || GetColumn(0)->GetChildCount() != 1)
        return false;
    const qro_ctrl::AbstractLayout* child = GetColumn(0)->GetChild(0);
    return child->GetType() == qro_ctrl::LayoutType::PARAGRAPH &&
           static_cast<const ParagraphLayout*>(child)->GetChildCount() == 1;
}

float SectionLayout::GetColumnWidth(const qro_write::Cols& cols, int index, float total) {
    const int count = getColumnCount(cols);
    // Equal columns share what the gaps leave: a total of 10440 with three columns and a space of
    // 720 gives (10440 - 1440) / 3 = 3000. The product is formed in 64 bits so that a large space
    // can't overflow.
    if (cols.GetEqualWidth() || index >= count) {
        const auto gaps = static_cast<float>(int64_t{count - 1} * cols.GetSpace());
        return (total - gaps) / static_cast<float>(count);
    }
    const qro_write::Col* col = cols.GetCol(static_cast<size_t>(index));
    // Without a definition of its own, an unequal column takes the whole length.
    return col ? static_cast<float>(col->GetWidth()) : total;
}

float SectionLayout::GetColumnX(const qro_write::Cols& cols, float columnWidth, int index,
                                bool vertical) const {
    if (index <= 0)
        return 0;
    // Starts from where the previous column really ended, so unequal widths add up by themselves:
    // an edge at 3000 and a gap of 720 give 3720. Without a previous column, or past the count,
    // the position is computed from equal steps.
    const ColumnLayout* previous = GetColumn(index - 1);
    if (index >= getColumnCount(cols) || !previous)
        return static_cast<float>(index) * (columnWidth + static_cast<float>(cols.GetSpace()));
    const float edge = vertical ? previous->GetY() + previous->GetHeight()
                                : previous->GetX() + previous->GetWidth();
    return edge + getSpace(cols, index - 1);
}

float SectionLayout::GetReversedColumnX(const qro_write::Cols& cols, float columnWidth, int index,
                                        bool vertical) const {
    const int count = getColumnCount(cols);
    // Places columns from the far edge backwards, so the last one stands at 0. Three equal columns
    // of 3000 with a space of 720 start at 7440, 3720 and 0.
    if (index == count - 1)
        return 0;
    if (cols.GetEqualWidth() || index >= count) {
        return static_cast<float>(count - index - 1) *
               (columnWidth + static_cast<float>(cols.GetSpace()));
    }
    // Unequal columns subtract their own width and all that comes before them. With a total of
    // 10000, widths of 2000, 3000 and 4000 and gaps of 500, the second uses 3000 + 2000 + 500 and
    // starts at 4500.
    const float total = vertical ? GetHeight() : GetWidth();
    float used = GetColumnWidth(cols, index, total);
    for (int before = 0; before < index; ++before)
        used += GetColumnWidth(cols, before, total) + getSpace(cols, before);
    return total - used;
}

LayoutResult SectionLayout::Layout(LayoutContext& context, IWriteParagraphReader& reader,
                                   int position, bool firstOnPage, float width, float height,
                                   float maxHeight) {
    const SectionProperties& properties = LayoutUtils::GetSectionProperties(&section_);
    // The origin and direction stay pushed as long as these two locals live, so they must not
    // become temporaries: the columns read both from the tops of the stacks.
    const auto origin = context.PushOrigin(GetX(), GetY());
    const auto direction = context.textDirections.Push(
        static_cast<qro_text::TextDirectionValue::DIRECTION>(properties.GetTextDirection()));
    const qro_base::ScopedValue currentProperties(context.currentSectionProperties, &properties);

    // Both members have to be set before the flow runs, which reads them for the loop and for the
    // position of each column.
    columnCount_ = getColumnCount(properties.GetCols());
    rightToLeft_ = properties.GetRightToLeft();
    applyGrid(context, properties);
    SetWidth(width);
    SetHeight(maxHeight);

    const LayoutResult result =
        ColumnFlow(*this, context, reader, properties, position, width, height, maxHeight)
            .Run(firstOnPage);
    if (rightToLeft_)
        ReverseChildren();
    return result;
}

}  // namespace qro_write_ctrl
