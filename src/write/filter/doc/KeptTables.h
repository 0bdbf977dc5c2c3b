#pragma once

#include "write/filter/doc/FIB.h"

namespace qro_write_filter {

// A table that only DOC files have. The session keeps it from opening to saving, as a
// std::vector<uint8_t> in a slot of its own.
struct KeptTable {
    FIB::PAIR pair;
    int slot;
};

inline constexpr KeptTable KEPT_TABLES[] = {
    {FIB::STTBF_ASSOC, 65535},
    {FIB::CMDS, 65537},
    {FIB::RMD_THREADING, 65539},
};

}  // namespace qro_write_filter
