#include "base/io/CopyFile.h"

#include <algorithm>
#include <vector>

#include "base/io/FileInputStream.h"
#include "base/io/OutputStream.h"

namespace qro_base {

bool CopyFile(const std::string& path, OutputStream& out) {
    FileInputStream in(path, false);
    std::vector<char> buffer(1 << 16);
    for (unsigned long left = in.Available(); left > 0;) {
        const unsigned long count = in.Read(buffer.data(), std::min(left, buffer.size()));
        if (count == 0 || !out.Write(buffer.data(), count))
            return false;
        left -= count;
    }
    return in.IsOpen();
}

}  // namespace qro_base
