#pragma once

#include <functional>
#include <string>

namespace qro_base {

class OutputStream;

// Writes a file as a whole: into a temporary file beside it, which then takes its place. When the
// writer or the file system fails, the answer is false and the old file stays as it was. A pipe, a
// device or a link, such as that of an open file, can't be replaced and is written to. Doesn't wait
// until the bytes are on the disk.
bool ReplaceFile(const std::string& path, const std::function<bool(OutputStream&)>& write);

}  // namespace qro_base
