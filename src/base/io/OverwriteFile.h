#pragma once

#include <string>

namespace qro_base {

// Puts the bytes of a complete file in place of those of another one that can't be replaced. When
// that fails, it has its old bytes. Only whoever is killed while the bytes are copied leaves a
// mixture.
bool OverwriteFile(const std::string& path, const std::string& source);

}  // namespace qro_base
