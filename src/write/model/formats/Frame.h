#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "write/model/formats/AnchorValue.h"

namespace qro_write {

// The text frame or drop cap that a paragraph stands in; lengths are twips.
class Frame final : public qro_base::Clonable, public qro_common::Existent32 {
public:
    // The mask bits.
    enum PROPERTY : int {
        WIDTH = 0,
        HEIGHT = 1,
        X = 2,
        Y = 3,
        HORIZONTAL_SPACE = 4,
        VERTICAL_SPACE = 5,
        LINES = 6,
        HEIGHT_RULE = 7,
        AUTOMATIC_WIDTH = 8,
        HORIZONTAL_ANCHOR = 9,
        VERTICAL_ANCHOR = 10,
        WRAP = 11,
        X_ALIGNMENT = 12,
        Y_ALIGNMENT = 13,
        DROP_CAP = 14,
        ANCHOR_LOCK = 15,
    };

    enum WRAP_TYPE : int {
        WRAP_AUTOMATIC = 0,
        WRAP_NOT_BESIDE = 1,
        WRAP_AROUND = 2,
        WRAP_TIGHT = 3,
        WRAP_THROUGH = 4,
        WRAP_NONE = 5,
    };
    enum DROP_CAP_TYPE : int { DROP_CAP_NONE = 0, DROP_CAP_DROP = 1, DROP_CAP_MARGIN = 2 };

    Frame() = default;
    Frame(const Frame&) = default;
    Frame& operator=(const Frame&) = default;

    Frame* Clone() const override { return new Frame(*this); }
    void Reset() { *this = Frame(); }

    auto operator<=>(const Frame&) const = default;

    // Takes over the properties that only the other frame sets.
    void Apply(const Frame& other);
    // Whether the frame positions its paragraph at all.
    bool IsValid() const;
    // Whether neighbouring paragraphs with these frames share one. It counts where the frame stands,
    // not which of its properties say so.
    bool IsAttachable(const Frame& other) const;

    // clang-format off
    QRO_FORMAT_PROPERTY(WIDTH, float, Width, width_, 0)
    QRO_FORMAT_PROPERTY(HEIGHT, float, Height, height_, 0)
    QRO_FORMAT_PROPERTY(X, float, X, x_, 0)
    QRO_FORMAT_PROPERTY(Y, float, Y, y_, 0)
    // The distances from the text around the frame.
    QRO_FORMAT_PROPERTY(HORIZONTAL_SPACE, float, HorizontalSpace, horizontalSpace_, 0)
    QRO_FORMAT_PROPERTY(VERTICAL_SPACE, float, VerticalSpace, verticalSpace_, 0)
    // The height of a drop cap.
    QRO_FORMAT_PROPERTY(LINES, uint16_t, Lines, lines_, 0)
    // A RowHeight::RULE.
    QRO_FORMAT_PROPERTY(HEIGHT_RULE, uint8_t, HeightRule, heightRule_, 0)
    QRO_FORMAT_PROPERTY(AUTOMATIC_WIDTH, uint8_t, AutomaticWidth, automaticWidth_, 1)
    QRO_FORMAT_PROPERTY(HORIZONTAL_ANCHOR, uint8_t, HorizontalAnchor, horizontalAnchor_,
                        AnchorValue::COLUMN)
    QRO_FORMAT_PROPERTY(VERTICAL_ANCHOR, uint8_t, VerticalAnchor, verticalAnchor_,
                        AnchorValue::PARAGRAPH)
    QRO_FORMAT_PROPERTY(WRAP, uint8_t, Wrap, wrap_, WRAP_AROUND)
    // When set, these take the place of X and Y.
    QRO_FORMAT_PROPERTY(X_ALIGNMENT, int8_t, XAlignment, xAlignment_, AnchorValue::X_LEFT)
    QRO_FORMAT_PROPERTY(Y_ALIGNMENT, int8_t, YAlignment, yAlignment_, AnchorValue::Y_NONE)
    QRO_FORMAT_PROPERTY(DROP_CAP, uint8_t, DropCap, dropCap_, DROP_CAP_NONE)
    QRO_FORMAT_PROPERTY(ANCHOR_LOCK, bool, AnchorLock, anchorLock_, false)
    // clang-format on
};

} // namespace qro_write
