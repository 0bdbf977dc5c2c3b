/*
 * Stands in for a real seekable sink: writes append to one string that a test reads back, and a
 * write past the limit fails as a whole.
 */
#pragma once

#include <string>
#include <utility>

#include "base/io/SeekableOutputStream.h"

namespace test_support {

// Collects what is written, up to a limit, behind what is there already.
class TestOutputStream final : public qro_base::SeekableOutputStream {
public:
    explicit TestOutputStream(std::string bytes = {}, size_t limit = std::string::npos)
        : bytes_(std::move(bytes)), limit_(limit) {}

    const std::string& GetBytes() const { return bytes_; }

    bool Write(char byte) override { return Write(&byte, 1); }
    bool Write(const char* buffer, unsigned long length) override {
        // With a limit of 5 and 3 bytes held, 2 more fit, while 3 are refused and nothing is
        // stored.
        if (length > limit_ - bytes_.size())
            return false;
        bytes_.append(buffer, length);
        return true;
    }
    bool Close() override { return true; }
    unsigned long Tell() override { return bytes_.size(); }
    bool Seek(unsigned long, int) override { return false; }

private:
    std::string bytes_;
    size_t limit_;
};

}  // namespace test_support
