#pragma once

#include <string_view>

#include "write/filter/doc/FIB.h"
#include "write/filter/doc/SummaryInformation.h"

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
    {FIB::STW_USER, 105},  // the document's variables
};

// The rest of the opened file, such as macros and the properties that a company gives its letters:
// a compound file in a std::vector<uint8_t>, in this slot.
inline constexpr int KEPT_ENTRIES_SLOT = 104;

// What isn't kept, as every save writes it anew.
inline constexpr std::string_view WRITTEN_ENTRIES[] = {
    "WordDocument", "0Table", "1Table", "Data", SummaryInformation::STREAM_NAME, "ObjectPool"};

}  // namespace qro_write_filter
