#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkRect.h"

class SkPdfFile;
struct SkJpegFile;

/// A picture as a PDF file stores it: a photograph as the file it came in, a part of one or a
/// changed one as a file of its own, anything else packed without loss.
class SkPdfImage {
public:
    /// What of a bitmap is shown, and how.
    struct View {
        SkIRect part;
        /// As many pixels as a printer needs. Photographs that have to be packed get no more.
        SkISize printed;
        bool smooth;

        bool isWhole(const SkBitmap& bitmap) const;
    };

    /// Nobody may change the pixels any more.
    SkPdfImage(const SkBitmap& bitmap, const View& view);

    /// Packs the pixels on the first call, whichever thread it comes from; the others wait.
    void encode();
    /// What is kept until then, in bytes. A photograph's file belongs to the document.
    size_t originalSize() const { return originalSize_; }

    /// Its number in the file. Writes it on the first call, and then lets go of the bytes.
    int write(SkPdfFile& file);

private:
    struct Stream {
        std::string entries;
        std::string bytes;
    };

    void writePixels(SkPdfFile& file) const;
    bool packPhotograph();
    void packPixels();

    SkBitmap bitmap_;
    const View view_;
    const size_t originalSize_;
    std::once_flag encoded_;
    Stream pixels_;
    /// In place of packed pixels.
    std::shared_ptr<const SkJpegFile> photograph_;
    /// Empty when the picture is opaque.
    Stream alpha_;
    int number_ = 0;
};

/// The pictures of one PDF file. The same one on many pages is stored once. Safe to use from
/// several threads.
class SkPdfImages {
public:
    /// It isn't packed yet.
    std::shared_ptr<SkPdfImage> find(const SkBitmap& bitmap, SkPdfImage::View view);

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
        int printedWidth;
        int printedHeight;
        bool smooth;

        auto operator<=>(const Key&) const = default;
    };

    std::mutex mutex_;
    std::map<Key, std::shared_ptr<SkPdfImage>> images_;
};
