/*
 * Decodes a TIFF file held in memory, or only finds its size. SkDecodeTiff wraps the bytes in a
 * Source, open gives libtiff callbacks that work on it, and libtiff then writes straight into the
 * bitmap's pixels. The bytes aren't copied, so they and the Source must outlive the handle.
 */
#include "platform/standin/skia/SkImageCodecs.h"

#include <tiffio.h>

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <memory>

namespace {

/// More than any sound picture needs at a time.
constexpr tmsize_t kLargestBlock = tmsize_t{256} << 20;

/// The file as the library reads it.
struct Source {
    std::span<const uint8_t> file;
    toff_t position = 0;

    // The position may lie past the end after a seek, so the start is limited first. With 100
    // bytes, a read of 20 at position 90 gives 10, and one at position 150 gives 0.
    static tmsize_t read(thandle_t handle, void* buffer, tmsize_t size) {
        auto& source = *static_cast<Source*>(handle);
        const size_t start = std::min<size_t>(source.position, source.file.size());
        const size_t count = std::min(static_cast<size_t>(size), source.file.size() - start);
        std::memcpy(buffer, source.file.data() + start, count);
        source.position += count;
        return static_cast<tmsize_t>(count);
    }
    static tmsize_t write(thandle_t, void*, tmsize_t) { return 0; }
    // The new position isn't checked here, as read limits it. Offsets are unsigned, so a step
    // backwards works by wrapping round.
    static toff_t seek(thandle_t handle, toff_t offset, int from) {
        auto& source = *static_cast<Source*>(handle);
        const toff_t base = from == SEEK_SET   ? 0
                            : from == SEEK_CUR ? source.position
                                               : source.file.size();
        return source.position = base + offset;
    }
    static int close(thandle_t) { return 0; }
    static toff_t size(thandle_t handle) { return static_cast<Source*>(handle)->file.size(); }
    // Lets libtiff read the caller's bytes in place. The cast only serves the signature, as the
    // file is opened for reading.
    static int map(thandle_t handle, void** start, toff_t* size) {
        const auto& source = *static_cast<Source*>(handle);
        *start = const_cast<uint8_t*>(source.file.data());
        *size = source.file.size();
        return 1;
    }
    static void unmap(thandle_t, void*, toff_t) {}
};

// Answering 1 marks the message as dealt with, which keeps libtiff from passing it on to its
// global handlers.
int ignoreMessage(TIFF*, void*, const char*, const char*, va_list) {
    return 1;
}

std::unique_ptr<TIFF, void (*)(TIFF*)> open(Source* source) {
    // Needed only during opening, since libtiff takes over the settings; freed on return.
    const std::unique_ptr<TIFFOpenOptions, void (*)(TIFFOpenOptions*)> options(
        TIFFOpenOptionsAlloc(), TIFFOpenOptionsFree);
    TIFFOpenOptionsSetMaxSingleMemAlloc(options.get(), kLargestBlock);
    TIFFOpenOptionsSetErrorHandlerExtR(options.get(), ignoreMessage, nullptr);
    TIFFOpenOptionsSetWarningHandlerExtR(options.get(), ignoreMessage, nullptr);
    return {
        TIFFClientOpenExt("", "r", source, Source::read, Source::write, Source::seek, Source::close,
                          Source::size, Source::map, Source::unmap, options.get()),
        [](TIFF* opened) {
            if (opened) {
                TIFFClose(opened);
            }
        }};
}

}  // namespace

bool SkDecodeTiff(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap) {
    // Declared before the handle so that it is destroyed after it: closing still calls back into
    // it.
    Source source{file};
    const auto tiff = open(&source);
    uint32_t width = 0;
    uint32_t height = 0;
    // Both tags are required, and the sizes must fit the int that the bitmap takes.
    if (!tiff || !TIFFGetField(tiff.get(), TIFFTAG_IMAGEWIDTH, &width) ||
        !TIFFGetField(tiff.get(), TIFFTAG_IMAGELENGTH, &height) || width > INT32_MAX ||
        height > INT32_MAX) {
        return false;
    }
    bitmap->setConfig(SkBitmap::kARGB_8888_Config, static_cast<int>(width),
                      static_cast<int>(height));
    if (!pixels) {
        return true;
    }
    // Pixels come with red in the lowest byte and already multiplied by their alpha.
    constexpr int kStopAtErrors = 1;
    // Rows are asked for from the top, because libtiff's plain call starts at the bottom. With 0
    // as the last argument it carries on after errors, so a damaged file can still give part of
    // its picture.
    return bitmap->allocPixels() &&
           TIFFReadRGBAImageOriented(tiff.get(), width, height,
                                     static_cast<uint32_t*>(bitmap->getPixels()),
                                     ORIENTATION_TOPLEFT, !kStopAtErrors) != 0;
}
