#pragma once

#include <array>

#include "base/Clonable.h"
#include "write/model/styles/TableStyleOverride.h"

namespace qro_write {

// The overrides of a table style: for each region the index of a TableStyleOverride in the style
// manager's pool, -1 for a region that the style leaves alone.
class TableStyleOverrides final : public qro_base::Clonable {
public:
    TableStyleOverrides() { overrides_.fill(-1); }

    TableStyleOverrides* Clone() const override { return new TableStyleOverrides(*this); }

    int GetTableStyleOverride(int type) const { return overrides_.at(type); }
    void SetTableStyleOverride(int type, int index) { overrides_.at(type) = index; }

    bool operator==(const TableStyleOverrides& other) const {
        return overrides_ == other.overrides_;
    }
    bool operator<(const TableStyleOverrides& other) const { return overrides_ < other.overrides_; }

private:
    std::array<int, TableStyleOverride::TYPE_COUNT> overrides_;
};

} // namespace qro_write
