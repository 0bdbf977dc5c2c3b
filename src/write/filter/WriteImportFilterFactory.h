#pragma once

#include "ctrl/filter/IImportFilterFactory.h"

namespace qro_write_filter {

// Tells what kind of file the word processor is given, and makes the filter that reads it.
class WriteImportFilterFactory : public qro_filter::IImportFilterFactory {
public:
    qro_filter::ImportFilter* Create(const std::string& path, int type) override;

    int FindFileType(const std::string& path) override { return GetFileType(path.c_str()); }
    bool IsTooLarge(const std::string& path, int type, int level) override {
        return IsLargeFile(path.c_str(), type, level);
    }

    static int GetFileType(const char* path);
    // Whether the file is more than a device of the level should open.
    static bool IsLargeFile(const char* path, int type, int level);
};

// The size in bytes up to which a device of the level opens files. A higher percentage, up to 200,
// stands for a kind of file that needs more memory for its size.
int getLimitFileSize(int level, int percent);

}  // namespace qro_write_filter
