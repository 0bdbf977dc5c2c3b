#include "platform/standin/skia/SkStream.h"

#include <algorithm>

bool SkDynamicMemoryWStream::write(const void* data, size_t size) {
    const auto* bytes = static_cast<const uint8_t*>(data);
    data_.insert(data_.end(), bytes, bytes + size);
    return true;
}

void SkDynamicMemoryWStream::copyTo(void* destination) const {
    std::copy(data_.begin(), data_.end(), static_cast<uint8_t*>(destination));
}

SkFILEWStream::SkFILEWStream(const char* path) : file_(path ? std::fopen(path, "wbe") : nullptr) {}

SkFILEWStream::~SkFILEWStream() {
    if (file_) {
        std::fclose(file_);
    }
}

bool SkFILEWStream::write(const void* data, size_t size) {
    if (!file_ || std::fwrite(data, 1, size, file_) != size) {
        failed_ = true;
    }
    return !failed_;
}

bool SkFILEWStream::flush() {
    if (!file_ || std::fflush(file_) != 0) {
        failed_ = true;
    }
    return !failed_;
}
