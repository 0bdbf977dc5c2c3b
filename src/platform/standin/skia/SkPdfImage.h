#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkRect.h"

class SkPdfFile;

/// A picture as a PDF file stores it: a photograph as the file it came in, anything else packed.
class SkPdfImage {
public:
    /// Packs the pixels on the first call, whichever thread it comes from; the others wait.
    void encode(const SkBitmap& bitmap, const SkIRect& part, bool smooth);
    /// In bytes, as packed.
    size_t size() const { return size_; }

    /// Its number in the file. Writes it on the first call, and then lets go of the bytes.
    int write(SkPdfFile& file);

private:
    struct Stream {
        std::string entries;
        std::string bytes;
    };

    bool takeFile(const SkBitmap& bitmap);
    void packPixels(const SkBitmap& bitmap, const SkIRect& part);

    std::once_flag encoded_;
    size_t size_ = 0;
    Stream pixels_;
    /// Empty when the picture is opaque.
    Stream alpha_;
    int number_ = 0;
};

/// The pictures of one PDF file. The same one on many pages is stored once. Safe to use from
/// several threads.
class SkPdfImages {
public:
    std::shared_ptr<SkPdfImage> find(const SkBitmap& bitmap, const SkIRect& part, bool smooth);

private:
    /// Pictures are told apart by size and hash, as their pixels are long gone.
    struct Key {
        size_t hash;
        int width;
        int height;
        SkBitmap::Config config;
        int left;
        int top;
        int right;
        int bottom;
        bool smooth;

        auto operator<=>(const Key&) const = default;
    };

    std::mutex mutex_;
    std::map<Key, std::shared_ptr<SkPdfImage>> images_;
};
