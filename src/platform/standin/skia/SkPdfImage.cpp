#include "platform/standin/skia/SkPdfImage.h"

#include <algorithm>
#include <cstdint>
#include <optional>
#include <span>

#include "platform/standin/skia/SkPdfContent.h"
#include "platform/standin/skia/SkPdfFile.h"
#include "platform/standin/skia/SkPdfPacker.h"

namespace {

/// What a JPEG file says of its picture. The pixels at hand may be fewer.
struct Frame {
    int width = 0;
    int height = 0;
    int colorCount = 0;
};

/// Empty when it can't be found.
Frame findFrame(std::span<const uint8_t> file) {
    size_t at = 0;
    while (at + 1 < file.size() && file[at] == 0xFF) {
        const uint8_t marker = file[at + 1];
        const bool isFrame =
            marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (isFrame) {
            constexpr size_t kSize = 10;
            if (at + kSize > file.size()) {
                return {};
            }
            const auto side = [&](size_t place) {
                return file[at + place] * 256 + file[at + place + 1];
            };
            return {.width = side(7), .height = side(5), .colorCount = file[at + 9]};
        }
        const bool standsAlone = marker == 0x01 || (marker >= 0xD0 && marker <= 0xD9);
        if (standsAlone) {
            at += 2;
        } else if (marker == 0xFF || at + 4 > file.size()) {
            return {};
        } else {
            at += 2 + size_t{file[at + 2]} * 256 + file[at + 3];
        }
    }
    return {};
}

std::string describe(int width, int height, const char* colors) {
    return "/Type /XObject /Subtype /Image /Width " + std::to_string(width) + " /Height " +
           std::to_string(height) + " /BitsPerComponent 8 /ColorSpace /" + colors;
}

struct Pixel {
    uint8_t channels[3];
    uint8_t alpha;
};

Pixel straighten(SkPMColor color) {
    const uint32_t alpha = color >> 24;
    Pixel pixel{{0, 0, 0}, static_cast<uint8_t>(alpha)};
    for (int i = 0; i < 3 && alpha > 0; ++i) {
        const uint32_t channel = color >> 8 * i & 0xFF;
        pixel.channels[i] =
            static_cast<uint8_t>(std::min((channel * 255 + alpha / 2) / alpha, 255u));
    }
    return pixel;
}

template <typename Function>
void forEachPixel(const SkBitmap& bitmap, const SkIRect& part, int row, Function function) {
    for (int x = part.left; x < part.right; ++x) {
        function(straighten(bitmap.getPixel(x, row)));
    }
}

}  // namespace

void SkPdfImage::encode(const SkBitmap& bitmap, const SkIRect& part, bool smooth) {
    std::call_once(encoded_, [&] {
        const bool isWhole = part == SkIRect{0, 0, bitmap.width(), bitmap.height()};
        if (!isWhole || !takeFile(bitmap)) {
            packPixels(bitmap, part);
        }
        if (smooth) {
            pixels_.entries += " /Interpolate true";
        }
        size_ = pixels_.bytes.size() + alpha_.bytes.size();
    });
}

/// No loss, and a fraction of the size.
bool SkPdfImage::takeFile(const SkBitmap& bitmap) {
    const std::vector<uint8_t>* file = bitmap.jpegSource();
    const Frame frame = file ? findFrame(*file) : Frame();
    if (frame.colorCount != 1 && frame.colorCount != 3) {
        return false;
    }
    pixels_.entries =
        describe(frame.width, frame.height, frame.colorCount == 1 ? "DeviceGray" : "DeviceRGB") +
        " /Filter /DCTDecode";
    pixels_.bytes.assign(file->begin(), file->end());
    return true;
}

/// Row by row: a large picture doesn't fit into memory several times.
void SkPdfImage::packPixels(const SkBitmap& bitmap, const SkIRect& part) {
    bool isGray = true;
    bool isOpaque = true;
    for (int y = part.top; y < part.bottom && (isGray || isOpaque); ++y) {
        forEachPixel(bitmap, part, y, [&](const Pixel& pixel) {
            const uint8_t* c = pixel.channels;
            isGray = isGray && c[0] == c[1] && c[1] == c[2];
            isOpaque = isOpaque && pixel.alpha == 255;
        });
    }
    SkPdfPacker colors;
    std::optional<SkPdfPacker> alphas;
    if (!isOpaque) {
        alphas.emplace();
    }
    std::string colorRow;
    std::string alphaRow;
    for (int y = part.top; y < part.bottom; ++y) {
        colorRow.clear();
        alphaRow.clear();
        forEachPixel(bitmap, part, y, [&](const Pixel& pixel) {
            colorRow.append(reinterpret_cast<const char*>(pixel.channels), isGray ? 1 : 3);
            alphaRow += static_cast<char>(pixel.alpha);
        });
        colors.add(colorRow);
        if (alphas) {
            alphas->add(alphaRow);
        }
    }
    const std::string packed = " /Filter /FlateDecode";
    pixels_ = {describe(part.width(), part.height(), isGray ? "DeviceGray" : "DeviceRGB") + packed,
               colors.finish()};
    if (alphas) {
        alpha_ = {describe(part.width(), part.height(), "DeviceGray") + packed, alphas->finish()};
    }
}

int SkPdfImage::write(SkPdfFile& file) {
    if (number_ != 0) {
        return number_;
    }
    number_ = file.reserve();
    if (!alpha_.bytes.empty()) {
        const int alpha = file.reserve();
        file.writeStream(alpha, alpha_.entries, alpha_.bytes);
        pixels_.entries += " /SMask " + std::to_string(alpha) + " 0 R";
    }
    file.writeStream(number_, pixels_.entries, pixels_.bytes);
    pixels_ = {};
    alpha_ = {};
    return number_;
}

std::shared_ptr<SkPdfImage> SkPdfImages::find(const SkBitmap& bitmap, const SkIRect& part,
                                              bool smooth) {
    const Key key{bitmap.hashPixels(), bitmap.width(), bitmap.height(),
                  bitmap.config(),     part.left,      part.top,
                  part.right,          part.bottom,    smooth};
    std::shared_ptr<SkPdfImage> image;
    {
        const std::lock_guard lock(mutex_);
        std::shared_ptr<SkPdfImage>& known = images_[key];
        if (!known) {
            known = std::make_shared<SkPdfImage>();
        }
        image = known;
    }
    image->encode(bitmap, part, smooth);
    return image;
}
