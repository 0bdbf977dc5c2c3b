#pragma once

#include <string>
#include <string_view>

namespace qro_base {

// Writes a new file that only its owner may read, in place of one that is there. False when that
// fails; nothing is left then.
bool WritePrivateFile(const std::string& path, std::string_view bytes);

}  // namespace qro_base
