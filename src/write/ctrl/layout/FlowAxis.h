/*
 * Translates places and sizes along and across the lines into x, y, width and height of a layout,
 * so that one piece of layout code serves horizontal and vertical text. The direction is boiled
 * down to a flag on construction, and each getter and setter chooses its coordinate by that flag.
 */
#pragma once

#include "ctrl/layout/AbstractLayout.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_write_ctrl {

// Tells the two axes of text apart: positions and lengths run along the lines, offsets and
// thicknesses across them.
class FlowAxis {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    // Only whether the direction is vertical is kept. Directions that differ in other ways, such
    // as the side where lines begin, act alike here, and no coordinate is mirrored.
    explicit constexpr FlowAxis(DIRECTION direction)
        : upright_(qro_text::TextDirectionValue::IsVertical(direction)) {}

    constexpr bool IsUpright() const { return upright_; }

    float GetPosition(const qro_ctrl::AbstractLayout& layout) const {
        return upright_ ? layout.GetY() : layout.GetX();
    }
    void SetPosition(qro_ctrl::AbstractLayout& layout, float position) const {
        upright_ ? layout.SetY(position) : layout.SetX(position);
    }
    float GetLength(const qro_ctrl::AbstractLayout& layout) const {
        return upright_ ? layout.GetHeight() : layout.GetWidth();
    }
    void SetLength(qro_ctrl::AbstractLayout& layout, float length) const {
        upright_ ? layout.SetHeight(length) : layout.SetWidth(length);
    }

    // Takes the coordinate that GetPosition leaves: in upright text the position is y and the
    // offset x.
    float GetOffset(const qro_ctrl::AbstractLayout& layout) const {
        return upright_ ? layout.GetX() : layout.GetY();
    }
    void SetOffset(qro_ctrl::AbstractLayout& layout, float offset) const {
        upright_ ? layout.SetX(offset) : layout.SetY(offset);
    }
    float GetThickness(const qro_ctrl::AbstractLayout& layout) const {
        return upright_ ? layout.GetWidth() : layout.GetHeight();
    }
    void SetThickness(qro_ctrl::AbstractLayout& layout, float thickness) const {
        upright_ ? layout.SetWidth(thickness) : layout.SetHeight(thickness);
    }

private:
    bool upright_;
};

}  // namespace qro_write_ctrl
