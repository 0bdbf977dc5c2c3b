/*
 * Holds the height of a frame and its rule in a single 16-bit word, from which the getters take
 * them apart.
 */
#pragma once

#include <cstdint>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/records/BitField.h"
#include "write/model/formats/RowHeight.h"

namespace qro_write_filter {

// The height of a frame.
struct WHeightAbs {
    static constexpr BitField DYA_HEIGHT = {0, 15};  // twips, 0 for as high as the text
    static constexpr BitField MIN_HEIGHT = {15, 1};

    uint16_t value = 0;

    uint16_t GetHeight() const { return static_cast<uint16_t>(DYA_HEIGHT.Get(value)); }
    // The height is tested first, so 0x8000 is AUTOMATIC although its top bit is set. 0x812C is
    // AT_LEAST with 300 twips, and 0x012C is EXACT with the same height.
    qro_write::RowHeight::RULE GetRule() const {
        if (GetHeight() == 0)
            return qro_write::RowHeight::AUTOMATIC;
        return MIN_HEIGHT.Get(value) ? qro_write::RowHeight::AT_LEAST : qro_write::RowHeight::EXACT;
    }
    // A RowHeight::RULE.
    static WHeightAbs From(float height, int rule);

    void Read(qro_base::ByteReader& in) { in.Read(value); }
    void Write(qro_base::ByteWriter& out) const { out.Write(value); }
};

}  // namespace qro_write_filter
