/*
 * Measures what is laid out on a page and looks up the settings that steer it. Column balancing
 * divides the area taken by columns and notes by the width the columns share, while a separate
 * average comes from walking the lines and rows in the columns. Floating layouts can be cleared
 * from a parent or dropped from a line context that still points to them. End notes are set up
 * through the note format lookup, which falls back to the document and then to the manager's
 * default.
 */
#include "write/ctrl/layout/LayoutUtils.h"

#include <algorithm>
#include <cmath>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/floating/LineSplitter.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/layout/table/TableLayoutRef.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

namespace {

using qro_ctrl::LayoutType;
using qro_graphics::Rect;

// Touching counts as an overlap without an area.
float getOverlap(const Rect& a, const Rect& b) {
    // Both lengths turn negative when the rectangles stand apart, so each is tested before the
    // product; two negative lengths would otherwise give an area. Boxes from 0 to 100 and from 80
    // to 180 share a width of 20.
    const float width = std::min(a.x + a.width, b.x + b.width) - std::max(a.x, b.x);
    const float height = std::min(a.y + a.height, b.y + b.height) - std::max(a.y, b.y);
    return width > 0 && height > 0 ? width * height : 0;
}

// columnCount matters for equal columns alone, where the gaps come off the shared length: 9000
// with 3 columns and a space of 720 leaves 7560. Columns with widths of their own are added up,
// without their gaps.
float getColumnsWidth(const SectionLayout& section, int columnCount,
                      qro_text::TextDirectionValue::DIRECTION direction) {
    const auto* node = static_cast<const qro_write::SectionNode*>(section.GetNode());
    const qro_write::Cols& cols = LayoutUtils::GetSectionProperties(node).GetCols();
    if (!cols.GetEqualWidth() && cols.GetColCount() > 0) {
        float total = 0;
        for (int index = 0; index < cols.GetColCount(); ++index)
            total += static_cast<float>(cols.GetCol(index)->GetWidth());
        return total;
    }
    const float length = IsRightToLeftStack(direction) ? section.GetHeight() : section.GetWidth();
    return length - static_cast<float>(columnCount - 1) * static_cast<float>(cols.GetSpace());
}

// The average of what follows each other in a column.
struct LineHeights {
    void Add(const TableLayout& table) {
        // The walk ends at the first index without a row. A hidden row adds no height but still
        // counts, so rows of 10, 20 and a hidden one average 10.
        for (int index = 0; const RowLayout* row = table.GetRow(index); ++index) {
            sum += row->hidden ? 0 : row->GetHeight();
            ++count;
        }
    }

    // A paragraph counts line by line and a table row by row. Other kinds of layout leave the
    // average alone.
    void Add(const qro_ctrl::AbstractLayout& layout) {
        switch (layout.GetType()) {
            case LayoutType::PARAGRAPH: {
                const auto& paragraph = static_cast<const ParagraphLayout&>(layout);
                for (int index = 0; const LineLayout* line = paragraph.GetLine(index); ++index) {
                    sum += line->GetHeight();
                    ++count;
                }
                break;
            }
            case LayoutType::TABLE_REF:
                Add(static_cast<const TableLayoutRef&>(layout).GetTableLayout());
                break;
            case LayoutType::CROSS_TABLE_REF:
                Add(static_cast<const CrossTableLayoutRef&>(layout).GetTableLayout());
                break;
            default:
                break;
        }
    }

    float sum = 0;
    int count = 0;
};

}  // namespace

int LayoutUtils::GetEnd(const qro_text::Node& node) {
    return qro_text::NodeUtils::GetAbsStart(node) + static_cast<int>(node.GetSize());
}

const qro_write::SectionProperties& LayoutUtils::GetSectionProperties(
    const qro_write::SectionNode* section) {
    // One shared object, so the returned reference stays valid when the section is null or has no
    // properties.
    static const qro_write::SectionProperties defaults;
    return section && section->GetSectionProperties() ? *section->GetSectionProperties() : defaults;
}

bool LayoutUtils::IsFloatingLayout(const qro_ctrl::AbstractLayout& layout) {
    switch (layout.GetType()) {
        case LayoutType::FLOATING_FRAME:
        case LayoutType::FLOATING_TABLE:
        case LayoutType::FLOATING_SHAPE:
            return true;
        default:
            return false;
    }
}

// Runs backwards so that a removal can't shift a child that is still to be visited. A negative
// start counts as 0.
void LayoutUtils::ClearFloatingChildren(qro_ctrl::CompositeLayout& layout, int from) {
    for (int index = layout.GetChildCount() - 1; index >= std::max(from, 0); --index) {
        const qro_ctrl::AbstractLayout* child = layout.GetChild(index);
        if (child && IsFloatingLayout(*child))
            layout.ClearChild(index);
    }
}

// Has to run before the layout is destroyed, as the splitter, the line and the two single pointers
// would otherwise go on pointing to it.
void LayoutUtils::ForgetFloatingLayout(LineContext& context, const FloatingLayout& layout) {
    if (context.lineSplitter)
        context.lineSplitter->RemoveFloatingLayout(layout);
    std::erase(context.line.floatingLayouts, &layout);
    if (context.overflowedFloatingLayout == &layout)
        context.overflowedFloatingLayout = nullptr;
    if (context.pendingFloatingTable == &layout)
        context.pendingFloatingTable = nullptr;
}

// Gives the height the columns would have if their content were spread evenly: two columns 3000
// wide, 4000 and 2000 high, cover 18,000,000, which over a width of 6000 makes 3000.
float LayoutUtils::GetBalancedSectionHeight(const FloatingContainerLayout& page,
                                            const SectionLayout& section, int columnCount,
                                            DIRECTION direction) {
    std::vector<FloatingLayout*> floatingLayouts;
    page.FillContentFloatingLayoutList(floatingLayouts);
    float area = 0;
    for (int index = 0; index < columnCount; ++index) {
        const ColumnLayout* column = section.GetColumn(index);
        if (!column)
            break;
        // A column's place is relative to its section, so the section's is added before the bounds
        // are compared with those of the floating layouts.
        const Rect bounds(section.GetX() + column->GetX(), section.GetY() + column->GetY(),
                          column->GetWidth(), column->GetHeight());
        area += bounds.width * bounds.height;
        for (const FloatingLayout* layout : floatingLayouts)
            area -= getOverlap(bounds, layout->GetBounds());
    }
    for (const auto& note : section.GetFootNoteLayouts())
        area += note->GetWidth() * note->GetHeight();
    for (const auto& note : section.GetEndNoteLayouts())
        area += note->GetWidth() * note->GetHeight();
    return area / getColumnsWidth(section, columnCount, direction);
}

float LayoutUtils::GetBalancedIncreseHeight(const SectionLayout& section) {
    constexpr float DEFAULT_HEIGHT = 24;
    LineHeights heights;
    for (int column = 0; column < section.GetChildCount(); ++column) {
        const ColumnLayout& layout = *section.GetColumn(column);
        for (int index = 0; index < layout.GetChildCount(); ++index)
            heights.Add(*layout.GetChild(index));
    }
    // Without a line or a row there is nothing to average, and the test keeps the division from a
    // count of zero.
    return heights.count > 0 ? heights.sum / static_cast<float>(heights.count) : DEFAULT_HEIGHT;
}

void LayoutUtils::InitEndNotes(qro_write::Document& document, int position,
                               EndNoteLayoutBuilder& builder) {
    const qro_write::NoteManager& notes = document.GetNoteManager();
    builder.SetAtSectionEnd(GetNoteFormat(document, -1, false).GetPosition() ==
                            qro_write::NoteFormat::SECTION_END);
    // The notes of the document stand behind its last page. A pass that starts there has either
    // placed them or carries them on; sections ask for their own notes when they are laid out.
    const int length = static_cast<int>(document.GetMainStory()->GetRootNode()->GetSize());
    // An empty document has length 0, so a first pass at position 0 would look like one behind the
    // end if position > 0 weren't asked.
    if (builder.GetAtSectionEnd() || (position > 0 && position >= length))
        return;
    builder.SetSectionEndNotes(notes.GetEndNotes());
}

const qro_write::NoteFormat& LayoutUtils::GetNoteFormat(const qro_write::Document& document,
                                                        int index, bool footnote) {
    const qro_write::NoteManager& notes = document.GetNoteManager();
    const qro_write::DocProperties& properties = document.GetDocProperties();
    // An unknown index is replaced by the document's choice, which the next lookup tries; a known
    // one is simply looked up again.
    if (!notes.GetNoteFormat(index))
        index = footnote ? properties.GetFootnoteFormat() : properties.GetEndnoteFormat();
    if (const qro_write::NoteFormat* format = notes.GetNoteFormat(index))
        return *format;
    // The manager has to hold a format at its default indexes, as this is the last resort and the
    // result is a reference.
    return *notes.GetNoteFormat(footnote ? notes.GetDefaultFootNoteFormatIndex()
                                         : notes.GetDefaultEndNoteFormatIndex());
}

}  // namespace qro_write_ctrl
