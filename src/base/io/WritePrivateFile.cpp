/*
 * Removes what stands at the path, creates the file anew for its owner and removes it again when a
 * later step fails.
 */
#include "base/io/WritePrivateFile.h"

#include <fcntl.h>
#include <unistd.h>
#include <cstdio>

namespace qro_base {

bool WritePrivateFile(const std::string& path, std::string_view bytes) {
    std::remove(path.c_str());
    // O_EXCL refuses a name that exists again by now, so mode 0600 applies from the file's
    // creation.
    const int descriptor = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (descriptor < 0)
        return false;
    std::FILE* file = fdopen(descriptor, "wb");
    if (!file) {
        close(descriptor);
        std::remove(path.c_str());
        return false;
    }
    const bool written = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
    // fclose writes out what is still buffered, so a full disk may show only here.
    if (std::fclose(file) == 0 && written)
        return true;
    std::remove(path.c_str());
    return false;
}

}  // namespace qro_base
