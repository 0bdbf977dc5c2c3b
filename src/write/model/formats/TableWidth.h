#pragma once

#include <compare>
#include <cstdint>

#include "common/FormatProperty.h"

namespace qro_write {

// The preferred width of a table, a cell, or the cells that a row leaves out.
class TableWidth {
public:
    enum TYPE : int { NIL = 0, PERCENT = 1, TWIPS = 2, AUTOMATIC = 3 };

    TableWidth() = default;
    TableWidth(int type, float value) : type_(static_cast<uint8_t>(type)) { SetValue(value); }

    int GetType() const { return type_; }
    void SetType(int type) { type_ = static_cast<uint8_t>(type); }
    float GetValue() const { return value_; }
    void SetValue(float value) { value_ = qro_common::WithoutNaN(value); }

    auto operator<=>(const TableWidth&) const = default;

private:
    uint8_t type_ = NIL;
    float value_ = 0;
};

} // namespace qro_write
