#pragma once

#include <functional>
#include <string>

namespace qro_base {

class OutputStream;

// Writes a file from its start, in place. When that fails, half of it may be there.
bool WriteFile(const std::string& path, const std::function<bool(OutputStream&)>& write);

}  // namespace qro_base
