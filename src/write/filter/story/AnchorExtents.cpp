/*
 * Works out where an anchored shape stands when its place is given in percent or relative to a
 * margin. The section around the shape supplies the sizes of page, margins and columns.
 * GetShapeOffsets turns percentages into lengths; MeasureMarginsFromPage starts from its result,
 * adds the start of the margin and the effect of the alignment, and then makes the page the
 * reference. Relations other than margins keep their reference and alignment.
 */
#include "write/filter/story/AnchorExtents.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <optional>
#include <span>

#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_filter {

using qro_write::AnchorValue;
using qro_write::SectionProperties;

namespace {

// Headers and notes have no section of their own; they stand on pages like the first ones.
const qro_text::Node* FindFirstSection(const qro_write::Document& document) {
    // Takes the first child of the first body that has one; null when every body is empty or there
    // is none.
    for (const qro_write::Story* story : document.GetOriginalStories()) {
        const qro_text::CompositeNode& root = *story->GetRootNode();
        if (story->GetType() == qro_text::NODE_BODY && root.GetChildCount() > 0)
            return root.GetChildNode(0);
    }
    return nullptr;
}

// Climbs from the shape to the section around it. The result is a copy, so that default properties
// can stand in when no section is found or it has none of its own.
SectionProperties FindSection(const qro_write::Document& document, const qro_text::Node& node) {
    const qro_text::Node* section = &node;
    while (section && section->GetNodeType() != qro_text::NODE_SECTION)
        section = section->GetParent();
    if (!section)
        section = FindFirstSection(document);
    const SectionProperties* properties =
        section ? static_cast<const qro_write::SectionNode*>(section)->GetSectionProperties()
                : nullptr;
    return properties ? *properties : SectionProperties();
}

// In floats, as a file may name any numbers.
float GetTextWidth(const SectionProperties& section) {
    // A page of 12240 with margins of 1440 on both sides and no gutter leaves 9360. The result is
    // negative when the margins are wider than the page.
    return static_cast<float>(section.GetPageWidth()) -
           static_cast<float>(section.GetLeftMargin()) -
           static_cast<float>(section.GetRightMargin()) - static_cast<float>(section.GetGutter());
}

float GetWidth(const SectionProperties& section, int relativeFrom) {
    switch (relativeFrom) {
        case AnchorValue::PAGE:
            return static_cast<float>(section.GetPageWidth());
        case AnchorValue::MARGIN:
            return GetTextWidth(section);
        case AnchorValue::LEFT_MARGIN:
        case AnchorValue::INSIDE_MARGIN:
            return static_cast<float>(section.GetLeftMargin());
        case AnchorValue::RIGHT_MARGIN:
        case AnchorValue::OUTSIDE_MARGIN:
            return static_cast<float>(section.GetRightMargin());
        default:
            // Every other relation is measured by the first column.
            return GetColumnWidth(section);
    }
}

// Paragraphs and lines have no height before they are laid out.
int GetHeight(const SectionProperties& section, int relativeFrom) {
    // Only the size of these margins counts, so a minus sign is dropped: -1440 gives 1440.
    const int top = std::abs(section.GetTopMargin());
    const int bottom = std::abs(section.GetBottomMargin());
    switch (relativeFrom) {
        case AnchorValue::PAGE:
            return section.GetPageHeight();
        case AnchorValue::MARGIN:
            return section.GetPageHeight() - top - bottom;
        case AnchorValue::TOP_MARGIN:
        case AnchorValue::INSIDE_MARGIN:
            return top;
        case AnchorValue::BOTTOM_MARGIN:
        case AnchorValue::OUTSIDE_MARGIN:
            return bottom;
        default:
            // An offset in percent of such a relation therefore becomes 0.
            return 0;
    }
}

// How far the start of a margin is from the edge of the page; none for other relations.
std::optional<int> FindLeftOfMargin(const SectionProperties& section, int relativeFrom) {
    // An answer also tells the caller that the relation is a margin and has to be rewritten;
    // without one the position keeps its relation. A right margin of 1440 on a page of 12240
    // starts at 10800.
    switch (relativeFrom) {
        case AnchorValue::LEFT_MARGIN:
        case AnchorValue::INSIDE_MARGIN:
            return 0;
        case AnchorValue::RIGHT_MARGIN:
        case AnchorValue::OUTSIDE_MARGIN:
            return section.GetPageWidth() - section.GetRightMargin();
        default:
            return std::nullopt;
    }
}

// OUTSIDE_MARGIN has no case here, as the caller turns it into INSIDE_MARGIN first. Called with it
// directly, this answers nothing.
std::optional<int> FindTopOfMargin(const SectionProperties& section, int relativeFrom) {
    switch (relativeFrom) {
        case AnchorValue::TOP_MARGIN:
        case AnchorValue::INSIDE_MARGIN:
            return 0;
        case AnchorValue::BOTTOM_MARGIN:
            return section.GetPageHeight() - std::abs(section.GetBottomMargin());
        default:
            return std::nullopt;
    }
}

// By alignment, the part of the free room that lies before the shape.
constexpr float X_SHARES[] = {0, 0.5f, 1, 0, 1};
// Both tables are indexed by the alignment's own number, so their entries must stay in the order
// of the constants in AnchorValue.
constexpr float Y_SHARES[] = {0, 0, 0.5f, 1, 0, 1};

float GetOffset(std::span<const float> shares, int alignment, float room, float offset) {
    // Numbers outside the table mean that the shape isn't aligned, and its own offset counts. With
    // a room of 1040 and a share of 0.5 the answer is 520. The room is negative for a shape larger
    // than its margin, which then sticks out: at -560 and 0.5 it starts 280 before the margin.
    const bool isAligned = alignment >= 0 && alignment < std::ssize(shares);
    return isAligned ? shares[alignment] * room : offset;
}

}  // namespace

// Columns of unequal width name their own; without a first entry they are treated as equal. Two
// equal columns with a space of 720 in a text of 9360 are (9360 - 720) / 2 = 4320 wide. A count
// below 1 is taken as 1, which also keeps the division from zero.
float GetColumnWidth(const SectionProperties& section) {
    const qro_write::Cols& columns = section.GetCols();
    if (!columns.GetEqualWidth() && columns.GetCol(0))
        return static_cast<float>(columns.GetCol(0)->GetWidth());
    const auto count = static_cast<float>(std::max(columns.GetCount(), 1));
    return (GetTextWidth(section) - (count - 1) * static_cast<float>(columns.GetSpace())) / count;
}

ShapeOffsets GetShapeOffsets(const qro_write::Document& document,
                             const qro_write::ShapeNode& node) {
    const qro_write::ShapePosition& position = node.GetShapePosition();
    ShapeOffsets offsets{position.GetXOffset(), position.GetYOffset()};
    // The section is looked up and copied only when a percentage needs it.
    if (!position.GetXOffsetIsPercentage() && !position.GetYOffsetIsPercentage())
        return offsets;
    const SectionProperties section = FindSection(document, node);
    // The percentage is stored as a fraction: 0.1 of a page 12240 wide gives 1224.
    if (position.GetXOffsetIsPercentage())
        offsets.x *= GetWidth(section, position.GetHorizontalRelativeFrom());
    if (position.GetYOffsetIsPercentage())
        offsets.y *= static_cast<float>(GetHeight(section, position.GetVerticalRelativeFrom()));
    return offsets;
}

qro_write::ShapePosition MeasureMarginsFromPage(const qro_write::Document& document,
                                                const qro_write::ShapeNode& node, float width,
                                                float height) {
    // Works on a copy; the node keeps its position. Percentages are resolved for every relation,
    // and their flags must go with them, or the lengths would be read as fractions.
    qro_write::ShapePosition position = node.GetShapePosition();
    const ShapeOffsets offsets = GetShapeOffsets(document, node);
    position.SetXOffset(offsets.x);
    position.SetXOffsetIsPercentage(false);
    position.SetYOffset(offsets.y);
    position.SetYOffsetIsPercentage(false);

    const SectionProperties section = FindSection(document, node);
    const int horizontal = position.GetHorizontalRelativeFrom();
    // A shape 400 wide, centred in a right margin of 1440 on a page of 12240, has a room of 1040
    // and lands at 10800 + 520 = 11320.
    if (const auto left = FindLeftOfMargin(section, horizontal)) {
        const float room = GetWidth(section, horizontal) - width;
        position.SetXOffset(static_cast<float>(*left) +
                            GetOffset(X_SHARES, position.GetXAlignment(), room, offsets.x));
        // The alignment is now part of the offset. If it stayed, the shape would be aligned again,
        // this time to the whole page.
        position.SetXAlignment(AnchorValue::X_NONE);
        position.SetHorizontalRelativeFrom(AnchorValue::PAGE);
    }
    // Layout knows one such margin above or below the text, whether it is called inner or outer.
    const int vertical = position.GetVerticalRelativeFrom() == AnchorValue::OUTSIDE_MARGIN
                             ? AnchorValue::INSIDE_MARGIN
                             : position.GetVerticalRelativeFrom();
    if (const auto top = FindTopOfMargin(section, vertical)) {
        // Start and height are taken for the same replaced relation, so that both describe one
        // margin.
        const float room = static_cast<float>(GetHeight(section, vertical)) - height;
        position.SetYOffset(static_cast<float>(*top) +
                            GetOffset(Y_SHARES, position.GetYAlignment(), room, offsets.y));
        position.SetYAlignment(AnchorValue::Y_NONE);
        position.SetVerticalRelativeFrom(AnchorValue::PAGE);
    }
    return position;
}

}  // namespace qro_write_filter
