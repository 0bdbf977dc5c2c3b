#include "base/io/ReplaceFile.h"

#include <unistd.h>
#include <atomic>
#include <cstdio>

#include "base/io/BufferedOutputStream.h"
#include "base/io/FileOutputStream.h"

namespace qro_base {

namespace {

// Neither another thread nor another process uses the same name.
std::string MakeTemporaryPath(const std::string& path) {
    static std::atomic<unsigned int> count = 0;
    return path + "." + std::to_string(getpid()) + "-" + std::to_string(count++);
}

}  // namespace

bool ReplaceFile(const std::string& path, const std::function<bool(OutputStream&)>& write) {
    constexpr unsigned long BUFFER_SIZE = 32768;
    const std::string temporary = MakeTemporaryPath(path);
    auto* file = new FileOutputStream(temporary, "w");
    BufferedOutputStream buffered(file, BUFFER_SIZE);
    if (!file->IsOpen())
        return false;
    bool written = write(buffered) && buffered.Flush();
    written = buffered.Close() && written;
    if (written && std::rename(temporary.c_str(), path.c_str()) == 0)
        return true;
    std::remove(temporary.c_str());
    return false;
}

}  // namespace qro_base
