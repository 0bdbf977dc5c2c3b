#pragma once

#include <cstddef>
#include <cstdint>
#include <cstdio>
#include <vector>

/// Takes bytes.
class SkWStream {
public:
    virtual ~SkWStream() = default;
    virtual bool write(const void* data, size_t size) = 0;
    /// False when something that was written got lost.
    virtual bool flush() { return true; }
};

class SkDynamicMemoryWStream : public SkWStream {
public:
    bool write(const void* data, size_t size) override;
    size_t getSize() const { return data_.size(); }
    const uint8_t* getData() const { return data_.data(); }
    void copyTo(void* destination) const;
    void reset() { data_.clear(); }

private:
    std::vector<uint8_t> data_;
};

/// Replaces the file at the path.
class SkFILEWStream : public SkWStream {
public:
    explicit SkFILEWStream(const char* path);
    ~SkFILEWStream() override;
    SkFILEWStream(const SkFILEWStream&) = delete;
    SkFILEWStream& operator=(const SkFILEWStream&) = delete;

    bool isValid() const { return file_ != nullptr; }
    bool write(const void* data, size_t size) override;
    bool flush() override;

private:
    FILE* file_;
    bool failed_ = false;
};

/// All bytes of a file; none when it can't be read.
std::vector<uint8_t> SkReadFile(const char* path);
