/*
 * Hands the caller's function a buffer over the opened file and reports success only when writing,
 * flushing and closing all succeed.
 */
#include "base/io/WriteFile.h"

#include "base/io/BufferedOutputStream.h"
#include "base/io/FileOutputStream.h"

namespace qro_base {

bool WriteFile(const std::string& path, const std::function<bool(OutputStream&)>& write) {
    constexpr unsigned long BUFFER_SIZE = 32768;
    auto* file = new FileOutputStream(path, "w");
    BufferedOutputStream buffered(file, BUFFER_SIZE);
    if (!file->IsOpen())
        return false;
    const bool written = write(buffered) && buffered.Flush();
    // Close stands first so that it runs even after a failed write.
    return buffered.Close() && written;
}

}  // namespace qro_base
