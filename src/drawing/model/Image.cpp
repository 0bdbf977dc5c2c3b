/*
 * Owns the bytes of a picture and identifies them by a digest, which is either given or computed
 * with MD4.
 */
#include "drawing/model/Image.h"

#include <algorithm>
#include <limits>

#include "base/MD4.h"

namespace qro_drawing {

namespace {

Image::Digest ComputeDigest(const char* data, size_t size) {
    MD4_CTX context;
    MD4Init(&context);
    const auto* bytes = reinterpret_cast<const unsigned char*>(data);
    // MD4Update takes its length as an unsigned int, so larger data go in pieces.
    while (size > 0) {
        const auto length = static_cast<unsigned int>(
            std::min<size_t>(size, std::numeric_limits<unsigned int>::max()));
        MD4Update(&context, bytes, length);
        bytes += length;
        size -= length;
    }
    Image::Digest digest;
    MD4Final(digest.data(), &context);
    return digest;
}

}  // namespace

Image::Image(char* data, unsigned long size, qro_graphics::ImageFormat::IFORMAT kind,
             const unsigned char* digest)
    : data_(data), size_(size), kind_(kind) {
    // A given digest is copied without checking it against the data, though comparisons rest on
    // it.
    if (digest)
        std::copy_n(digest, digest_.size(), digest_.begin());
    else
        digest_ = ComputeDigest(data, size);
}

}  // namespace qro_drawing
