/*
 * Finds places for the footnotes and endnotes of a section, around the text of its columns and the
 * floating objects of the page. The builders in the context collect notes in an area;
 * PlaceFootNotes and PlaceEndNoteArea take that area over, give it a position and store it in the
 * section, which grows to hold it. LayoutEndNotes first feeds the notes to the builder, with the
 * room that is left, and then has the area placed. TakeFootNotes moves the areas of earlier
 * sections into this one, so that they stand together at the foot of the page.
 */
#include "write/ctrl/layout/pages/SectionLayout.h"

#include <algorithm>
#include <iterator>
#include <optional>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/floating/AnchorInfo.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

namespace {

// What a column takes of its page, where floating objects have their places.
struct Strip {
    float left = 0;
    float right = 0;
    float top = 0;  // of the section
};

// None when there are no objects to go round.
std::optional<Strip> findStrip(const LayoutContext& context, const ColumnLayout& column) {
    const AnchorInfo* anchor = context.anchors.Top();
    if (!anchor || !context.lineSplitter)
        return std::nullopt;
    const qro_graphics::Point origin = context.origins.Top();
    // Turns the column's x into the coordinates of the anchor. With the origin at 1500, the
    // anchor's origin at 500 and the column at 4000, the left edge is 1500 - 500 + 4000 = 5000.
    const float left = origin.x - anchor->originX + column.GetX();
    return Strip{left, left + column.GetWidth(), origin.y - anchor->originY};
}

// Where the text of a column ends, and every object that it goes round there.
float findTextEnd(const LayoutContext& context, const ColumnLayout& column) {
    const std::optional<Strip> strip = findStrip(context, column);
    // The splitter works in the coordinates of the strip, so the section's top is added for the
    // question and taken off the answer again.
    return strip ? context.lineSplitter->GetLowestEdge(strip->left, strip->right,
                                                       strip->top + column.GetHeight()) -
                       strip->top
                 : column.GetHeight();
}

// The room for more notes below the text of a column, or for upright lines beside it.
struct NoteRoom {
    float start;
    float end;
};

// Narrows the span from both ends. Footnotes beneath the text push the start down, those at the
// page bottom pull the end up, and endnotes that already stand there push the start down. Text
// that ends at 5000, a maximum of 12000, a footnote area at 10500 and endnotes from 5000 to 6200
// leave the room from 6200 to 10500.
NoteRoom findNoteRoom(const LayoutContext& context, const SectionLayout& section,
                      const ColumnLayout& column, float maxHeight) {
    const bool beneathText = context.footNoteBuilder && context.footNoteBuilder->IsBeneathText();
    NoteRoom room{findTextEnd(context, column), maxHeight};
    for (const auto& area : section.GetFootNoteLayouts()) {
        // PlaceFootNotes copies the column's x to a horizontal area, so an exact comparison of the
        // floats tells which column it belongs to.
        if (area->GetX() != column.GetX())
            continue;
        if (beneathText)
            room.start = std::max(room.start, area->GetY() + area->GetHeight());
        else
            room.end = std::min(room.end, area->GetY());
    }
    for (const auto& area : section.GetEndNoteLayouts()) {
        if (area->GetX() == column.GetX())
            room.start = std::max(room.start, area->GetY() + area->GetHeight());
    }
    return room;
}

// Objects with a place of their own on the page may stand further down. Endnotes take the highest
// gap between them.
float getHighestGap(const LayoutContext& context, const ColumnLayout& column,
                    const NoteRoom& room) {
    const float height = room.end - room.start;
    const std::optional<Strip> strip = findStrip(context, column);
    if (!strip)
        return height;
    const float top = strip->top + room.start;
    const float bottom = strip->top + room.end;
    // Only what the objects take is subtracted from the plain height. When the gap is the whole
    // span this is 0, and the height comes back exact, without the rounding that adding the
    // strip's top may bring.
    const float taken =
        bottom - top - context.lineSplitter->GetHighestGap(strip->left, strip->right, top, bottom);
    return height - taken;
}

// Where an area of this height can stand clear of the objects. If it would leave the room there,
// the start of the room is the answer after all. In a room from 6000 to 10000, an area of 1500 can
// move down by 2000, as it then ends at 9500, but not by 3000, as it would end at 10500.
float findGap(const LayoutContext& context, const ColumnLayout& column, const NoteRoom& room,
              float height) {
    const std::optional<Strip> strip = findStrip(context, column);
    if (!strip)
        return room.start;
    const float top = strip->top + room.start;
    const float moved = context.lineSplitter->FindGap(strip->left, strip->right, top, height) - top;
    return room.start + moved + height <= room.end ? room.start + moved : room.start;
}

}  // namespace

void SectionLayout::RemoveNotes() {
    footNoteLayouts_.clear();
    endNoteLayouts_.clear();
}

float SectionLayout::GetHeightWithoutFootNotes() const {
    float height = 0;
    for (int index = 0; index < GetChildCount(); ++index)
        height = std::max(height, GetColumn(index)->GetHeight());
    for (const auto& area : endNoteLayouts_)
        height = std::max(height, area->GetY() + area->GetHeight());
    return height;
}

// The areas of different columns stand side by side, so the tallest one counts and not the sum.
float SectionLayout::GetFootNotesHeight() const {
    float height = 0;
    for (const auto& area : footNoteLayouts_)
        height = std::max(height, area->GetHeight());
    return height;
}

void SectionLayout::TakeFootNotes(const std::vector<SectionLayout*>& earlier, float pageBottom) {
    float earlierHeight = 0;
    for (const SectionLayout* section : earlier)
        earlierHeight += section->GetFootNotesHeight();
    // The notes of this section stand above the others, where its columns left them room. They
    // change places, unless the text of a column with shorter notes is in the way.
    const float ownHeight = GetFootNotesHeight();
    // From here on positions are relative to this section, as those of its areas are.
    float bottom = pageBottom - GetY();
    // With a bottom of 12000, own notes of 1000 and earlier ones of 1500, the text may reach down
    // to 9500. Then the own areas end at 12000 and the earlier ones start at 9500. If the text is
    // longer, the own areas stay where they are and the earlier ones start at 10500.
    if (GetHeightWithoutFootNotes() <= bottom - ownHeight - earlierHeight) {
        for (const auto& area : footNoteLayouts_)
            area->SetY(bottom - area->GetHeight());
        bottom -= ownHeight;
    }
    std::vector<std::unique_ptr<FootNoteLayout>> areas;
    float top = bottom - earlierHeight;
    for (SectionLayout* section : earlier) {
        const float height = section->GetFootNotesHeight();
        for (auto& area : section->footNoteLayouts_) {
            // Keeps the area below its old column when the sections start at different places:
            // 2000 in a section at 300 becomes 2200 in one at 100.
            area->SetX(area->GetX() + section->GetX() - GetX());
            area->SetY(top);
            areas.push_back(std::move(area));
        }
        section->footNoteLayouts_.clear();
        top += height;
    }
    // The own areas go behind the ones taken over, which keeps the list in the order of the
    // sections.
    std::move(footNoteLayouts_.begin(), footNoteLayouts_.end(), std::back_inserter(areas));
    footNoteLayouts_ = std::move(areas);
    for (const auto& area : footNoteLayouts_)
        GrowTo(*area);
}

// Grows only in the direction in which notes follow the text, and never shrinks the section.
void SectionLayout::GrowTo(const NoteLayout& area) {
    if (IsRightToLeftStack(area.GetDirection()))
        SetWidth(std::max(GetWidth(), area.GetX() + area.GetWidth()));
    else
        SetHeight(std::max(GetHeight(), area.GetY() + area.GetHeight()));
}

void SectionLayout::PlaceFootNotes(LayoutContext& context, const ColumnLayout& column,
                                   float maxHeight) {
    auto area = context.footNoteBuilder ? context.footNoteBuilder->TakeArea() : nullptr;
    if (!area)
        return;
    const bool beneathText = context.footNoteBuilder->IsBeneathText();
    if (IsRightToLeftStack(area->GetDirection())) {
        // Upright lines run on to the left, so notes beneath the text stand against the left edge
        // of the column, and the others at the far end, at 0.
        area->SetX(beneathText ? column.GetX() - area->GetWidth() : 0);
        area->SetY(column.GetY());
    } else {
        area->SetX(column.GetX());
        const float lowest = maxHeight - area->GetHeight();
        // The column's height has the last word, so the area may pass maxHeight but doesn't cover
        // the column. With a maximum of 12000 and an area of 1500 the lowest place is 10500.
        // Objects that reach to 11000 don't push it further, but a column of 11000 does.
        area->SetY(beneathText ? std::max(std::min(findTextEnd(context, column), lowest),
                                          column.GetHeight())
                               : lowest);
    }
    GrowTo(*area);
    footNoteLayouts_.push_back(std::move(area));
}

void SectionLayout::PlaceEndNoteArea(LayoutContext& context, const ColumnLayout& column,
                                     float maxHeight) {
    auto area = context.endNoteBuilder ? context.endNoteBuilder->TakeArea() : nullptr;
    if (!area)
        return;
    if (IsRightToLeftStack(area->GetDirection())) {
        area->SetX(column.GetX() - area->GetWidth());
        area->SetY(column.GetY());
    } else {
        area->SetX(column.GetX());
        const NoteRoom room = findNoteRoom(context, *this, column, maxHeight);
        const float start = findGap(context, column, room, area->GetHeight());
        // The gap gives way to the end of the room, where other footnotes may begin, and both give
        // way to the text of the column.
        area->SetY(std::max(std::min(start, room.end - area->GetHeight()), column.GetHeight()));
    }
    GrowTo(*area);
    endNoteLayouts_.push_back(std::move(area));
}

void SectionLayout::LayoutEndNotes(LayoutContext& context, int position, float maxHeight) {
    EndNoteLayoutBuilder* builder = context.endNoteBuilder;
    const ColumnLayout* column = GetLastColumn();
    if (!builder || !column)
        return;
    const int sectionStart = qro_text::NodeUtils::GetAbsStart(section_);
    const int sectionSize = static_cast<int>(section_.GetSize());
    if (builder->GetAtSectionEnd()) {
        // A section asks for its notes when it ends, so that redoing a page doesn't lose any.
        // Pages that only carry notes on come behind it.
        const int sectionEnd = sectionStart + sectionSize;
        // For a section from 100 to 150, position 140 is too early. Position 150 asks for the
        // notes if this layout starts at 120, but not if it starts at 150.
        if (position < sectionEnd || position == sectionStart || GetPos() >= sectionEnd)
            return;
        const auto notes =
            context.GetDocument().GetNoteManager().FindPlacedEndNotes(sectionStart, sectionSize);
        // Without a result the list is set to an empty one, so that the loop below doesn't meet
        // notes of another section.
        builder->SetSectionEndNotes(notes ? *notes : NoteLayoutBuilder::NoteList());
    } else if (position < context.storyLength) {
        return;
    }

    const auto direction = context.textDirections.Top();
    const bool sideBySide = IsRightToLeftStack(direction);
    // Beside upright lines the room is what lies left of the column, from 0 to its x.
    const NoteRoom room =
        sideBySide ? NoteRoom{0, column->GetX()} : findNoteRoom(context, *this, *column, maxHeight);
    const float extent = sideBySide ? room.end - room.start : getHighestGap(context, *column, room);
    const auto notes = builder->GetSectionEndNotes();
    for (int index = 0; index < static_cast<int>(notes.size()); ++index) {
        // The area grows with each note, so the rest is worked out anew: an extent of 3000 with an
        // area of 1800 leaves 1200. An area that is already larger leaves 0.
        const float left = std::max(extent - builder->GetAreaExtent(), 0.0f);
        const bool fits =
            sideBySide ? builder->Layout(*notes[index], direction, 0, left, column->GetHeight())
                       : builder->Layout(*notes[index], direction, 0, column->GetWidth(), left);
        // Stopping here keeps later notes from being placed before the rest of this one.
        if (!fits) {
            builder->MoveSectionEndNotesToUnfinished(index);
            break;
        }
    }
    builder->SetSectionEndNotes({});
    PlaceEndNoteArea(context, *column, maxHeight);
    builder->DeleteArea();  // one with nothing but its separator
}

}  // namespace qro_write_ctrl
