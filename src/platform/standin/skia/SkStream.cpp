/*
 * Collects bytes in memory or writes them to a file, and reads whole files back.
 */
#include "platform/standin/skia/SkStream.h"

#include <algorithm>
#include <memory>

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

// A failure sticks: after one short write every later write and flush answers false too.
bool SkFILEWStream::write(const void* data, size_t size) {
    if (!file_ || std::fwrite(data, 1, size, file_) != size) {
        failed_ = true;
    }
    return !failed_;
}

bool SkFILEWStream::flush() {
    // Buffered bytes may fail only here, so flush before destruction, where the result of closing
    // is dropped.
    if (!file_ || std::fflush(file_) != 0) {
        failed_ = true;
    }
    return !failed_;
}

std::vector<uint8_t> SkReadFile(const char* path) {
    const std::unique_ptr<FILE, int (*)(FILE*)> file(
        path ? std::fopen(path, "rbe") : nullptr,
        [](FILE* opened) { return opened ? std::fclose(opened) : 0; });
    std::vector<uint8_t> data;
    size_t count = 1;
    while (file && count > 0) {
        const size_t size = data.size();
        // The buffer starts at 64 KiB and doubles while reads fill it; each round trims it to the
        // bytes that came. A read of 0 ends the loop.
        data.resize(size + std::max<size_t>(size, 1 << 16));
        count = std::fread(data.data() + size, 1, data.size() - size, file.get());
        data.resize(size + count);
    }
    return data;
}
