#pragma once

#include <functional>
#include <string>
#include <utility>

#include "base/io/FileInputStream.h"

namespace qro_base {

// A file that ends early once its reader is asked to stop, so that whatever is long in it ends,
// too.
class StoppableFileStream : public FileInputStream {
public:
    StoppableFileStream(const std::string& path, std::function<bool()> isStopped)
        : FileInputStream(path, false), isStopped_(std::move(isStopped)) {}

    unsigned long Read(char* buffer, unsigned long length) override {
        return isStopped_ && isStopped_() ? 0 : FileInputStream::Read(buffer, length);
    }
    using FileInputStream::Read;

private:
    std::function<bool()> isStopped_;
};

}  // namespace qro_base
