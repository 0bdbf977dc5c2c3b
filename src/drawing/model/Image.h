#pragma once

#include <array>
#include <cstddef>
#include <memory>

#include "common/graphics/ImageFormat.h"

namespace qro_drawing {

// The bytes of a picture file. Pictures with equal bytes have equal digests.
class Image {
public:
    using Digest = std::array<unsigned char, 16>;

    // Adopts the data, an array made with new[]. The 16 bytes of the digest are computed if it is
    // null.
    Image(char* data, unsigned long size, qro_graphics::ImageFormat::IFORMAT kind,
          const unsigned char* digest);
    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;

    const char* GetData() const { return data_.get(); }
    size_t GetSize() const { return size_; }
    // Keeps the data, also when the picture itself is gone.
    std::shared_ptr<const void> ShareData() const { return data_; }
    qro_graphics::ImageFormat::IFORMAT GetKind() const { return kind_; }
    const Digest& GetDigest() const { return digest_; }

    // Compares the digests.
    bool operator==(const Image& other) const { return digest_ == other.digest_; }

private:
    std::shared_ptr<const char[]> data_;
    size_t size_;
    qro_graphics::ImageFormat::IFORMAT kind_;
    Digest digest_;
};

}  // namespace qro_drawing
