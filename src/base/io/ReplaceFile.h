#pragma once

#include <functional>
#include <string>

namespace qro_base {

class OutputStream;

// Writes a file as a whole: into a temporary file beside it, which then takes its place. When the
// writer or the file system fails, or when the file is protected, the answer is false and the old
// file stays as it was. Waits until the bytes are on the disk. Links stay, and lead to the new
// file; a pipe or a device is written to.
bool ReplaceFile(const std::string& path, const std::function<bool(OutputStream&)>& write);

// The same without waiting, for a file that can be made again: a power failure may leave it empty
// or full of zeros.
bool ReplaceCacheFile(const std::string& path, const std::function<bool(OutputStream&)>& write);

}  // namespace qro_base
