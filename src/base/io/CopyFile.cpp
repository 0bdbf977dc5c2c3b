/*
 * Moves a file into a stream in blocks of up to 64 KiB; blocks written before a failure stay in
 * the stream.
 */
#include "base/io/CopyFile.h"

#include <memory>
#include <vector>

#include "base/io/File.h"
#include "base/io/OutputStream.h"

namespace qro_base {

bool CopyFile(const std::string& path, OutputStream& out) {
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(OpenFile(path.c_str(), "r"),
                                                               std::fclose);
    if (!file)
        return false;
    std::vector<char> buffer(1 << 16);
    while (const size_t count = std::fread(buffer.data(), 1, buffer.size(), file.get())) {
        if (!out.Write(buffer.data(), count))
            return false;
    }
    // fread gives 0 at the end and on an error alike, and only ferror tells them apart.
    return std::ferror(file.get()) == 0;
}

}  // namespace qro_base
