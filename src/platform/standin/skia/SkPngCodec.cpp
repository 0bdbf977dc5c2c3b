/*
 * Reads PNG data into 32-bit bitmaps with premultiplied colour and writes bitmaps back as PNG with
 * straight colour. SkDecodePng takes the size from the header through libpng's simplified
 * interface. If SkReductionFor asks for a smaller picture, it hands the same bytes to Reducer,
 * which averages squares of pixels row by row and so needs no room for the picture in full size.
 * Otherwise the picture is read in one go and premultiplied in place. SkEncodePng goes the other
 * way and leaves out the alpha channel of opaque pictures.
 */
#include "platform/standin/skia/SkImageCodecs.h"

#include <png.h>

#include <algorithm>
#include <vector>

#include "platform/standin/skia/SkStream.h"

namespace {

// Undoes premultiplication, rounded to nearest: 64 at alpha 128 gives (64 * 255 + 64) / 128 = 128.
// The limit catches values greater than their alpha, and alpha 0 would divide by zero.
uint32_t straight(uint32_t value, uint32_t alpha) {
    return alpha == 0 ? 0 : std::min((value * 255 + alpha / 2) / alpha, 255u);
}

/// Reads a picture row by row and keeps the mean of each square of pixels.
class Reducer {
public:
    explicit Reducer(std::span<const uint8_t> file) : rest_(file) {
        // libpng demands that an error handler doesn't return, so errors jump back to the setjmp
        // in read(). Warnings are dropped.
        png_ = png_create_read_struct(
            PNG_LIBPNG_VER_STRING, nullptr,
            [](png_structp png, png_const_charp) { png_longjmp(png, 1); },
            [](png_structp, png_const_charp) {});
        info_ = png_ ? png_create_info_struct(png_) : nullptr;
    }
    ~Reducer() { png_destroy_read_struct(&png_, &info_, nullptr); }
    Reducer(const Reducer&) = delete;
    Reducer& operator=(const Reducer&) = delete;

    /// An error jumps out of the middle, so what needs a destructor is a member.
    bool read(int reduction, SkBitmap* bitmap) {
        // Has to come before the libpng calls below, whose errors return here a second time with a
        // value other than 0. info_ is also null when png_ is, so setjmp isn't reached without a
        // png_.
        if (!info_ || setjmp(png_jmpbuf(png_)) != 0) {
            return false;
        }
        png_set_read_fn(png_, this, [](png_structp png, png_bytep bytes, size_t size) {
            auto& rest = static_cast<Reducer*>(png_get_io_ptr(png))->rest_;
            // png_error doesn't return, so the copy runs only when enough bytes are left.
            if (size > rest.size()) {
                png_error(png, "cut off");
            }
            std::copy_n(rest.begin(), size, bytes);
            rest = rest.subspan(size);
        });
        png_read_info(png_, info_);
        // Rows of an interlaced picture are complete only after several passes, while readRows
        // takes each row once, finished, from top to bottom.
        if (png_get_interlace_type(png_, info_) != PNG_INTERLACE_NONE) {
            return false;
        }
        // These turn every format into the four bytes R, G, B, A that addRow steps over: palettes
        // and low bit depths are expanded, 16 bits scaled to 8, grey is tripled, and pictures
        // without alpha get 255. They must precede png_read_update_info, or png_get_rowbytes would
        // give the size of the unconverted row.
        png_set_expand(png_);
        png_set_scale_16(png_);
        png_set_gray_to_rgb(png_);
        png_set_add_alpha(png_, 255, PNG_FILLER_AFTER);
        png_read_update_info(png_, info_);
        readRows(static_cast<size_t>(reduction), bitmap);
        return true;
    }

private:
    /// Pixels over the right and the lower edge of the last square are left out.
    void readRows(size_t reduction, SkBitmap* bitmap) {
        const size_t width = static_cast<size_t>(bitmap->width()) * 4;
        const auto area = static_cast<uint32_t>(reduction * reduction);
        row_.resize(png_get_rowbytes(png_, info_));
        for (int y = 0; y < bitmap->height(); ++y) {
            sums_.assign(width, 0);
            for (size_t i = 0; i < reduction; ++i) {
                png_read_row(png_, row_.data(), nullptr);
                addRow(reduction);
            }
            auto* pixels = static_cast<uint8_t*>(bitmap->getPixels()) +
                           static_cast<ptrdiff_t>(y) * bitmap->rowBytes();
            // Rounded mean: with a reduction of 2, a sum of 511 gives (511 + 2) / 4 = 128.
            std::ranges::transform(sums_, pixels, [area](uint32_t sum) {
                return static_cast<uint8_t>((sum + area / 2) / area);
            });
        }
    }

    // Colour is weighted by its alpha before it is summed, so transparent pixels don't tint the
    // mean and the result is already premultiplied. Two opaque white and two clear pixels give 510
    // in each channel, hence 128.
    void addRow(size_t reduction) {
        const uint8_t* pixel = row_.data();
        for (size_t x = 0; x < sums_.size(); x += 4) {
            for (size_t i = 0; i < reduction; ++i, pixel += 4) {
                for (size_t channel = 0; channel < 3; ++channel) {
                    sums_[x + channel] += SkMulDiv255(pixel[channel], pixel[3]);
                }
                sums_[x + 3] += pixel[3];
            }
        }
    }

    std::span<const uint8_t> rest_;
    png_structp png_ = nullptr;
    png_infop info_ = nullptr;
    std::vector<uint8_t> row_;
    std::vector<uint32_t> sums_;
};

}  // namespace

bool SkDecodePng(std::span<const uint8_t> file, bool pixels, SkBitmap* bitmap) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) {
        return false;
    }
    image.format = PNG_FORMAT_RGBA;
    // Else colours of 16 bits count as linear, and become too light.
    image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
    bitmap->setConfig(SkBitmap::kARGB_8888_Config, static_cast<int>(image.width),
                      static_cast<int>(image.height));
    const int reduction = SkReductionFor(bitmap->width(), bitmap->height());
    if (pixels && reduction > 1) {
        // Releases the state of the simplified interface, as Reducer starts again at the first
        // byte with a reader of its own.
        png_image_free(&image);
        // Rounds down: 1001 columns at a reduction of 2 become 500, and readRows ignores the last
        // one.
        bitmap->setConfig(SkBitmap::kARGB_8888_Config, bitmap->width() / reduction,
                          bitmap->height() / reduction);
        return bitmap->allocPixels() && Reducer(file).read(reduction, bitmap);
    }
    // Without png_image_finish_read, which frees the image itself, it has to be freed here. A call
    // for the size alone succeeds; a failed allocation doesn't.
    if (!pixels || !bitmap->allocPixels()) {
        png_image_free(&image);
        return !pixels;
    }
    if (!png_image_finish_read(&image, nullptr, bitmap->getPixels(), bitmap->rowBytes(), nullptr)) {
        return false;
    }
    auto* pixel = static_cast<uint8_t*>(bitmap->getPixels());
    for (const uint8_t* end = pixel + bitmap->getSize(); pixel < end; pixel += 4) {
        if (pixel[3] != 255) {
            for (int i = 0; i < 3; ++i) {
                pixel[i] = static_cast<uint8_t>(SkMulDiv255(pixel[i], pixel[3]));
            }
        }
    }
    return true;
}

bool SkEncodePng(SkWStream* stream, const SkBitmap& bitmap) {
    const auto width = static_cast<size_t>(bitmap.width());
    std::vector<uint8_t> pixels;
    pixels.reserve(width * static_cast<size_t>(bitmap.height()) * 4);
    bool isOpaque = true;
    for (int y = 0; y < bitmap.height(); ++y) {
        for (int x = 0; x < bitmap.width(); ++x) {
            const SkPMColor color = bitmap.getPixel(x, y);
            const uint32_t alpha = color >> 24;
            isOpaque = isOpaque && alpha == 255;
            for (int shift = 0; shift < 24; shift += 8) {
                pixels.push_back(static_cast<uint8_t>(straight(color >> shift & 0xFF, alpha)));
            }
            pixels.push_back(static_cast<uint8_t>(alpha));
        }
    }
    // Packs four bytes per pixel into three in place: pixel 1 moves from offset 4 to 3, pixel 2
    // from 8 to 6. The vector keeps its length, and its tail is not used.
    if (isOpaque) {
        size_t to = 0;
        for (size_t from = 0; from < pixels.size(); from += 4, to += 3) {
            std::copy_n(&pixels[from], 3, &pixels[to]);
        }
    }

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(bitmap.width());
    image.height = static_cast<png_uint_32>(bitmap.height());
    image.format = isOpaque ? PNG_FORMAT_RGB : PNG_FORMAT_RGBA;
    // Room for the worst case, so that the picture is compressed only once.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<uint8_t> file(size);
    // A row stride of 0 stands for rows without gaps. `size` goes in as the room available and
    // comes back as the bytes written.
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), 0, nullptr)) {
        return false;
    }
    return stream->write(file.data(), size);
}
