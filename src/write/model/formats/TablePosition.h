/*
 * Keeps a floating table's offsets, its distances from the text, its anchors and its alignments as
 * one value that can be copied, reset and compared.
 */
#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/FormatProperty.h"
#include "write/model/formats/AnchorValue.h"

namespace qro_write {

// Where a floating table stands; lengths are twips.
class TablePosition final : public qro_base::Clonable {
public:
    TablePosition() = default;
    TablePosition(const TablePosition&) = default;
    TablePosition& operator=(const TablePosition&) = default;

    TablePosition* Clone() const override { return new TablePosition(*this); }
    // Assigning a fresh object brings back each field's default, so a new field needs no line
    // here.
    void Reset() { *this = TablePosition(); }

    // The float fields make this a partial order: a NaN is neither equal to, below nor above any
    // number.
    auto operator<=>(const TablePosition&) const = default;

    // clang-format off
    QRO_FORMAT_FIELD(float, X, x_, 0)
    QRO_FORMAT_FIELD(float, Y, y_, 0)
    QRO_FORMAT_FIELD(float, LeftFromText, leftFromText_, 0)
    QRO_FORMAT_FIELD(float, TopFromText, topFromText_, 0)
    QRO_FORMAT_FIELD(float, RightFromText, rightFromText_, 0)
    QRO_FORMAT_FIELD(float, BottomFromText, bottomFromText_, 0)
    QRO_FORMAT_FIELD(uint8_t, VerticalAnchor, verticalAnchor_, AnchorValue::MARGIN)
    QRO_FORMAT_FIELD(uint8_t, HorizontalAnchor, horizontalAnchor_, AnchorValue::COLUMN)
    // When set, these take the place of X and Y.
    QRO_FORMAT_FIELD(int8_t, XAlignment, xAlignment_, AnchorValue::X_NONE)
    QRO_FORMAT_FIELD(int8_t, YAlignment, yAlignment_, AnchorValue::Y_NONE)
    // clang-format on
};

} // namespace qro_write
