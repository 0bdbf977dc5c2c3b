/*
 * Decodes the first picture of a GIF with giflib, which fetches its bytes through `Reader`. The
 * bitmap gets the size of the screen, and `FirstFrame` then goes through the records up to the
 * first image and paints its rows. When no pixels are asked for, only the size is set.
 */
#include "platform/standin/skia/SkImageCodecs.h"

#include <gif_lib.h>

#include <algorithm>
#include <cstring>
#include <vector>

namespace {

struct Reader {
    std::span<const uint8_t> rest;

    // giflib calls this for more bytes. At the end of the data it returns fewer than asked for,
    // which giflib takes as a failed read.
    static int read(GifFileType* gif, GifByteType* buffer, int length) {
        auto& rest = static_cast<Reader*>(gif->UserData)->rest;
        const size_t count = std::min(rest.size(), static_cast<size_t>(std::max(length, 0)));
        std::memcpy(buffer, rest.data(), count);
        rest = rest.subspan(count);
        return static_cast<int>(count);
    }
};

/// The first picture of a file, which may cover only part of the screen that the file describes.
class FirstFrame {
public:
    FirstFrame(GifFileType* gif, SkBitmap* bitmap) : gif_(gif), bitmap_(bitmap) {}

    bool draw() {
        GifRecordType type = UNDEFINED_RECORD_TYPE;
        while (DGifGetRecordType(gif_, &type) == GIF_OK && type != TERMINATE_RECORD_TYPE) {
            // Extensions come before the image that they describe, so the transparent index is
            // known by the time it is drawn.
            if (type == EXTENSION_RECORD_TYPE && !readExtension()) {
                return false;
            }
            if (type == IMAGE_DESC_RECORD_TYPE) {
                return DGifGetImageDesc(gif_) == GIF_OK && drawImage();
            }
        }
        return false;
    }

private:
    bool readExtension() {
        int code = 0;
        GifByteType* block = nullptr;
        if (DGifGetExtension(gif_, &code, &block) != GIF_OK) {
            return false;
        }
        GraphicsControlBlock control{};
        // The first byte of a block is its length and the data follows. An extension may also have
        // no block at all.
        if (code == GRAPHICS_EXT_FUNC_CODE && block &&
            DGifExtensionToGCB(block[0], block + 1, &control) == GIF_OK) {
            transparent_ = control.TransparentColor;
        }
        // All blocks must be read to the end, or the next record would be looked for in the middle
        // of this one.
        while (block) {
            if (DGifGetExtensionNext(gif_, &block) != GIF_OK) {
                return false;
            }
        }
        return true;
    }

    bool drawImage() {
        struct Pass {
            int first;
            int step;
        };
        // In an image 10 high the rows arrive as 0, 8, then 4, then 2, 6, then 1, 3, 5, 7, 9.
        static constexpr Pass kInterlaced[] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}};
        static constexpr Pass kPlain[] = {{0, 1}};
        const GifImageDesc& image = gif_->Image;
        // The image's own colours go before those of the screen.
        const ColorMapObject* colors = image.ColorMap ? image.ColorMap : gif_->SColorMap;
        if (!colors || image.Width <= 0 || image.Height <= 0) {
            return false;
        }
        std::vector<GifPixelType> line(static_cast<size_t>(image.Width));
        const std::span<const Pass> passes =
            image.Interlace ? std::span<const Pass>(kInterlaced) : std::span<const Pass>(kPlain);
        bool any = false;
        for (const Pass& pass : passes) {
            for (int y = pass.first; y < image.Height; y += pass.step) {
                // A file that breaks off still shows what it has.
                if (DGifGetLine(gif_, line.data(), image.Width) != GIF_OK) {
                    // False if not even one row could be read.
                    return any;
                }
                drawLine(line, image.Left, image.Top + y, *colors);
                any = true;
            }
        }
        return true;
    }

    void drawLine(const std::vector<GifPixelType>& line, int left, int y,
                  const ColorMapObject& colors) const {
        for (size_t i = 0; i < line.size(); ++i) {
            const int x = left + static_cast<int>(i);
            // The image may stick out of the screen, and an index may have no colour. Transparent
            // pixels keep what the bitmap had.
            if (x < 0 || y < 0 || x >= bitmap_->width() || y >= bitmap_->height() ||
                line[i] == transparent_ || line[i] >= colors.ColorCount) {
                continue;
            }
            const GifColorType& color = colors.Colors[line[i]];
            // Opaque, so the colours need no multiplying by alpha; red goes into the lowest bits.
            bitmap_->setPixel(x, y,
                              0xFF000000u | static_cast<uint32_t>(color.Blue) << 16 |
                                  static_cast<uint32_t>(color.Green) << 8 | color.Red);
        }
    }

    GifFileType* gif_;
    SkBitmap* bitmap_;
    // This is -1, which no index in a row can equal.
    int transparent_ = NO_TRANSPARENT_COLOR;
};

}  // namespace

bool SkDecodeGif(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap) {
    // Has to outlive the open file, which keeps a pointer to it.
    Reader reader{file};
    int error = 0;
    GifFileType* gif = DGifOpen(&reader, Reader::read, &error);
    if (!gif) {
        return false;
    }
    bitmap->setConfig(SkBitmap::kARGB_8888_Config, gif->SWidth, gif->SHeight);
    const bool decoded =
        !bitmap->empty() && (!pixels || (bitmap->allocPixels() && FirstFrame(gif, bitmap).draw()));
    // Closed after success and failure alike, since the result is already stored.
    DGifCloseFile(gif, &error);
    return decoded;
}
