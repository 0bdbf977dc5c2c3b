#pragma once

#include <string>

namespace qro_base {

class OutputStream;

// Writes the bytes of the file.
bool CopyFile(const std::string& path, OutputStream& out);

}  // namespace qro_base
