#pragma once

namespace qro_base {

// A block of bytes, such as a key or a digest. It frees the bytes when `owned` is set.
class Binary {
public:
    Binary() = default;

    // Allocates zeroed bytes that the record owns.
    explicit Binary(int length) : bytes(new unsigned char[length]()), length(length), owned(true) {}

    // Wraps bytes made with new[]; takes them over when owned is true.
    Binary(unsigned char* bytes, int length, bool owned)
        : bytes(bytes), length(length), owned(owned) {}

    Binary(const Binary&) = delete;
    Binary& operator=(const Binary&) = delete;

    ~Binary() {
        if (owned) {
            delete[] bytes;
        }
    }

    unsigned char* bytes = nullptr;
    int length = 0;
    bool owned = false;
};

} // namespace qro_base
