#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"
#include "write/model/formats/AsianLayout.h"

namespace qro_write_filter {

// Two lines in one, or horizontal text in vertical lines.
struct FarEastLayoutOperand {
    static constexpr size_t SIZE = 6;

    // The fields of the first number.
    static constexpr BitField TNY = {0, 1};      // horizontal in vertical
    static constexpr BitField WARICHU = {1, 1};  // two lines in one
    static constexpr BitField WARICHU_BRACKET = {8, 3};
    static constexpr BitField TNY_COMPRESS = {12, 1};

    uint16_t ufel = 0;
    int32_t lFELayoutID = 0;

    qro_write::AsianLayout GetAsianLayout() const;
    static FarEastLayoutOperand FromAsianLayout(const qro_write::AsianLayout& layout);

    void Read(qro_base::ByteReader& in) { in.Read(ufel, lFELayoutID); }
    void Write(qro_base::ByteWriter& out) const { out.Write(ufel, lFELayoutID); }
};

}  // namespace qro_write_filter
