#pragma once

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/shapes/FillFormat.h"
#include "common/shapes/LineValue.h"
#include "common/shapes/ShapeFormatDefaults.h"

namespace qro_common {

// The outline of a shape: how it is stroked, and the fill that paints the stroke.
class LineFormat : public qro_base::Clonable, public Existent32 {
public:
    LineFormat* Clone() const override { return new LineFormat(*this); }
    void Reset() { *this = LineFormat(); }

    auto operator<=>(const LineFormat&) const = default;

    // Its colour is the colour of the line, and it is not filled when there is no line. It has a
    // mask of its own.
    const FillFormat& GetFillFormat() const { return fillFormat_; }
    FillFormat& GetFillFormat() { return fillFormat_; }
    void SetFillFormat(const FillFormat& fillFormat) { fillFormat_ = fillFormat; }

    // clang-format off
    // The width is in twips, the miter limit in 1000ths of a percent.
    QRO_FORMAT_PROPERTY(0, LineValue::CompoundStyle, CompoundStyle, compoundStyle_,
                        LineValue::COMPOUND_SNG)
    QRO_FORMAT_PROPERTY(1, LineValue::DashStyle, DashStyle, dashStyle_, LineValue::DASH_SOLID)
    QRO_FORMAT_PROPERTY(2, float, Width, width_, DEFAULT_LINE_WIDTH)
    QRO_FORMAT_PROPERTY(3, LineValue::CapStyle, CapStyle, capStyle_, LineValue::CAP_FLAT)
    QRO_FORMAT_PROPERTY(4, float, MiterLimit, miterLimit_, 524288)
    QRO_FORMAT_PROPERTY(5, LineValue::JoinStyle, JoinStyle, joinStyle_, LineValue::JOIN_ROUND)
    QRO_FORMAT_PROPERTY(6, LineValue::ArrowHead, StartArrowHead, startArrowHead_,
                        LineValue::ARROW_HEAD_NONE)
    QRO_FORMAT_PROPERTY(7, LineValue::ArrowLength, StartArrowLength, startArrowLength_,
                        LineValue::ARROW_LENGTH_MED)
    QRO_FORMAT_PROPERTY(8, LineValue::ArrowWidth, StartArrowWidth, startArrowWidth_,
                        LineValue::ARROW_WIDTH_MED)
    QRO_FORMAT_PROPERTY(9, LineValue::ArrowHead, EndArrowHead, endArrowHead_,
                        LineValue::ARROW_HEAD_NONE)
    QRO_FORMAT_PROPERTY(10, LineValue::ArrowLength, EndArrowLength, endArrowLength_,
                        LineValue::ARROW_LENGTH_MED)
    QRO_FORMAT_PROPERTY(11, LineValue::ArrowWidth, EndArrowWidth, endArrowWidth_,
                        LineValue::ARROW_WIDTH_MED)
    // clang-format on

    FillFormat fillFormat_{DEFAULT_LINE_COLOR, DEFAULT_LINE_SECOND_COLOR};
};

}  // namespace qro_common
