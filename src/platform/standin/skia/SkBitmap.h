#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>

#include "platform/standin/skia/SkColor.h"

struct SkJpegFile;

/// Describes pixels that it owns or that belong to somebody else. Copies share the pixels. Those of
/// a photograph are made when somebody first asks for them: whoever stores its file needs none.
class SkBitmap {
public:
    enum Config : int {
        kNo_Config = 0,
        kA1_Config = 1,
        kA8_Config = 2,
        kIndex8_Config = 3,
        kRGB_565_Config = 4,
        kARGB_4444_Config = 5,
        kARGB_8888_Config = 6,
    };

    /// Forgets the pixels. Row bytes of 0 stand for tightly packed rows.
    void setConfig(Config config, int width, int height, int rowBytes = 0);
    /// Cleared pixels of the bitmap's own; false when it is too large or memory is short.
    bool allocPixels();
    /// The pixels stay the caller's and must outlive every copy of the bitmap.
    void setPixels(void* pixels);
    void reset() { *this = SkBitmap(); }

    void lockPixels() const {}
    void unlockPixels() const {}

    Config getConfig() const { return config_; }
    Config config() const { return config_; }
    int width() const { return width_; }
    int height() const { return height_; }
    int rowBytes() const { return rowBytes_; }
    int bytesPerPixel() const { return BytesPerPixel(config_); }
    size_t getSize() const { return static_cast<size_t>(rowBytes_) * static_cast<size_t>(height_); }
    /// To read or to change. Null when there are none, or when those of a photograph can't be made.
    void* getPixels() const;
    /// To read only, so that a photograph still counts as its file.
    const void* readPixels() const;
    bool empty() const { return width_ <= 0 || height_ <= 0; }
    bool isNull() const { return !pixels_ && !photograph_; }

    static int BytesPerPixel(Config config);

    /// Shows the picture of a file, at the size that the bitmap has been given.
    void setPhotograph(SkJpegFile file);
    /// The file that the pixels come from; null when they may have been changed since.
    const SkJpegFile* photograph() const;
    /// Whether its pixels come from a photograph, so that a little loss doesn't show.
    bool isPhotographic() const { return photographic_; }
    void setPhotographic() { photographic_ = true; }
    /// Promises that the pixels stay as they are. Has no effect on those that are a caller's.
    void setImmutable();
    bool isImmutable() const { return pixelHash_.has_value(); }

    /// Of the file, where that stands for the pixels.
    size_t hashPixels() const;
    bool hasSamePixels(const SkBitmap& other) const;
    /// The same for bitmaps that share their pixels.
    const void* pixelId() const;

    /// One pixel in the form of a 32-bit bitmap, whatever the configuration.
    SkPMColor getPixel(int x, int y) const;
    /// Stores a 32-bit pixel in the bitmap's own configuration.
    void setPixel(int x, int y, SkPMColor color) const;
    /// A new bitmap with the same configuration and pixels; empty when memory is short.
    SkBitmap copy() const;
    /// A new 32-bit bitmap with the same picture; empty when memory is short.
    SkBitmap copyTo8888() const;

private:
    struct Photograph;

    uint8_t* address(int x, int y) const;

    Config config_ = kNo_Config;
    int width_ = 0;
    int height_ = 0;
    int rowBytes_ = 0;
    void* pixels_ = nullptr;
    std::shared_ptr<void> owned_;
    /// Of pixels that don't change.
    std::optional<size_t> pixelHash_;
    /// In place of pixels.
    std::shared_ptr<Photograph> photograph_;
    bool photographic_ = false;
};
