#include "base/io/ReplaceFile.h"

#include <cstdio>

#include "base/io/FileReplacement.h"
#include "base/io/TemporaryFiles.h"
#include "base/io/WriteFile.h"

namespace qro_base {

bool ReplaceFile(const std::string& path, const std::function<bool(OutputStream&)>& write) {
    FileReplacement replacement(path);
    return replacement.Write(write) && replacement.Finish();
}

bool ReplaceCacheFile(const std::string& path, const std::function<bool(OutputStream&)>& write) {
    const std::string temporary = MakeTemporaryPath(GetFolder(path));
    if (WriteFile(temporary, write) && std::rename(temporary.c_str(), path.c_str()) == 0)
        return true;
    std::remove(temporary.c_str());
    return false;
}

}  // namespace qro_base
