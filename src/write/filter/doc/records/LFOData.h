#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/LVL.h"

namespace qro_write_filter {

// What a list changes of one level of its definition.
struct LFOLVL {
    // The fields of the flags.
    static constexpr BitField ILVL = {0, 4};      // the level
    static constexpr BitField START_AT = {4, 1};  // iStartAt counts
    static constexpr BitField FORMATTING = {5, 1};
    static constexpr BitField GRFHIC = {6, 8};

    int32_t iStartAt = 0;
    uint32_t flags = 0;
    // Takes the place of the whole level. FORMATTING says whether it follows; writing sets it.
    std::optional<LVL> lvl;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

// All that a list changes.
struct LFOData {
    uint32_t cp = 0;
    std::vector<LFOLVL> levels;

    // The count stands in the list's LFO.
    void Read(qro_base::ByteReader& in, uint8_t count);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
