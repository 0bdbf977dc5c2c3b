#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "drawing/model/TextValue.h"

namespace qro_drawing {

// How the text of a shape lies in its frame.
class TextFormat : public qro_base::Clonable, public qro_common::Existent32 {
public:
    static constexpr qro_graphics::Insets DEFAULT_INSETS{72, 144, 72, 144};

    TextFormat* Clone() const override { return new TextFormat(*this); }
    void Reset() { *this = TextFormat(); }

    auto operator<=>(const TextFormat&) const = default;

    // clang-format off
    // The text in the binary drawing records; -1 is none.
    QRO_FORMAT_PROPERTY(0, int, TextId, textId_, -1)
    // Twips between the frame and the text.
    QRO_FORMAT_PROPERTY(1, qro_graphics::Insets, Insets, insets_, DEFAULT_INSETS)
    QRO_FORMAT_PROPERTY(2, TextValue::AnchorType, Anchor, anchor_, TextValue::ANCHOR_TOP)
    // A qro_text::TextDirectionValue::DIRECTION.
    QRO_FORMAT_PROPERTY(3, uint8_t, TextFlow, textFlow_, 0)
    // The shape in which the text goes on, as the binary drawing records name it; -1 is none.
    QRO_FORMAT_PROPERTY(4, int, NextTextBox, nextTextBox_, -1)
    // The reading direction.
    QRO_FORMAT_PROPERTY(5, uint8_t, TextDirection, textDirection_, 0)
    QRO_FORMAT_PROPERTY(6, TextValue::WrapMode, WrapMode, wrapMode_, TextValue::WRAP_SQUARE)
    QRO_FORMAT_PROPERTY(7, bool, FitShapeToText, fitShapeToText_, false)
    // In 60000ths of a degree.
    QRO_FORMAT_PROPERTY(8, float, TextRotation, textRotation_, 0)
    // The shape belongs to a diagram, which gives its text automatic margins.
    QRO_FORMAT_PROPERTY(9, bool, DiagramText, diagramText_, false)
    // The text does not turn with the shape.
    QRO_FORMAT_PROPERTY(10, bool, Upright, upright_, true)
    // clang-format on
};

}  // namespace qro_drawing
