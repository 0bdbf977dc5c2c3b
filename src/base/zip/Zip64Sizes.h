#pragma once

#include <string>
#include <unordered_map>

namespace qro_base {

// The uncompressed sizes that a package keeps in the fields for huge entries, by name. Some
// programs use these for all entries, and the zip libraries don't read them.
std::unordered_map<std::string, long> ReadZip64Sizes(const char* path);

}  // namespace qro_base
