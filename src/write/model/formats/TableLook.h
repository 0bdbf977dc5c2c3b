#pragma once

#include <compare>
#include <cstdint>

namespace qro_write {

// Which conditional parts of its style a table shows.
class TableLook {
public:
    enum FLAG : int {
        FIRST_ROW = 0,
        LAST_ROW = 1,
        FIRST_COLUMN = 2,
        LAST_COLUMN = 3,
        NO_VERTICAL_BANDING = 4,
        NO_HORIZONTAL_BANDING = 5,
    };

    TableLook() = default;
    explicit TableLook(uint8_t flags) : flags_(flags) {}

    // One bit for each flag.
    uint8_t GetFlags() const { return flags_; }
    void SetFlags(uint8_t flags) { flags_ = flags; }
    bool HasFlag(FLAG flag) const { return flags_ >> flag & 1; }
    void SetFlag(FLAG flag, bool value) {
        flags_ = static_cast<uint8_t>((flags_ & ~(1 << flag)) | value << flag);
    }

    auto operator<=>(const TableLook&) const = default;

private:
    uint8_t flags_ = 0;
};

} // namespace qro_write
