#pragma once

#include <cstdint>
#include <string>

namespace qro_olefs {

class StorageEntry;

// The directory of a compound file with this root and its `count` entries, each at the place that
// its id names.
std::string MakeDirectoryRecords(const StorageEntry& root, uint32_t count);

}  // namespace qro_olefs
