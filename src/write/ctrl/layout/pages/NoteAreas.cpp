#include "write/ctrl/layout/pages/SectionLayout.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

namespace {

bool isBeneathText(const LayoutContext& context) {
    const FootNoteLayoutBuilder* builder = context.footNoteBuilder;
    return builder && builder->GetNoteFormat() &&
           builder->GetNoteFormat()->GetPosition() != qro_write::NoteFormat::PAGE_BOTTOM;
}

// The room for more notes below the text of a column, or for upright lines beside it.
struct NoteRoom {
    float start;
    float end;
};

NoteRoom findNoteRoom(const SectionLayout& section, const ColumnLayout& column, bool beneathText,
                      float maxHeight) {
    NoteRoom room{column.GetHeight(), maxHeight};
    for (const auto& area : section.GetFootNoteLayouts()) {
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

}  // namespace

void SectionLayout::RemoveNotes() {
    footNoteLayouts_.clear();
    endNoteLayouts_.clear();
}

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
    const bool beneathText = isBeneathText(context);
    if (IsRightToLeftStack(area->GetDirection())) {
        area->SetX(beneathText ? column.GetX() - area->GetWidth() : 0);
        area->SetY(column.GetY());
    } else {
        area->SetX(column.GetX());
        area->SetY(beneathText ? column.GetHeight() : maxHeight - area->GetHeight());
    }
    GrowTo(*area);
    footNoteLayouts_.push_back(std::move(area));
}

void SectionLayout::PlaceEndNoteArea(LayoutContext& context, const ColumnLayout& column) {
    auto area = context.endNoteBuilder ? context.endNoteBuilder->TakeArea() : nullptr;
    if (!area)
        return;
    if (IsRightToLeftStack(area->GetDirection())) {
        area->SetX(column.GetX() - area->GetWidth());
        area->SetY(column.GetY());
    } else {
        area->SetX(column.GetX());
        area->SetY(findNoteRoom(*this, column, isBeneathText(context), UNBOUNDED).start);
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
        if (position < sectionEnd || position == sectionStart || GetPos() >= sectionEnd)
            return;
        const auto notes =
            context.GetDocument().GetNoteManager().FindEndNotes(sectionStart, sectionSize);
        builder->SetSectionEndNotes(notes ? *notes : NoteLayoutBuilder::NoteList());
    } else if (position < context.storyLength) {
        return;
    }

    const auto direction = context.textDirections.Top();
    const bool sideBySide = IsRightToLeftStack(direction);
    const NoteRoom room = sideBySide
                              ? NoteRoom{0, column->GetX()}
                              : findNoteRoom(*this, *column, isBeneathText(context), maxHeight);
    const auto notes = builder->GetSectionEndNotes();
    for (int index = 0; index < static_cast<int>(notes.size()); ++index) {
        const float left = std::max(room.end - room.start - builder->GetAreaExtent(), 0.0f);
        const bool fits =
            sideBySide ? builder->Layout(*notes[index], direction, 0, left, column->GetHeight())
                       : builder->Layout(*notes[index], direction, 0, column->GetWidth(), left);
        if (!fits) {
            builder->MoveSectionEndNotesToUnfinished(index);
            break;
        }
    }
    builder->SetSectionEndNotes({});
    PlaceEndNoteArea(context, *column);
    builder->DeleteArea();  // one with nothing but its separator
}

}  // namespace qro_write_ctrl
