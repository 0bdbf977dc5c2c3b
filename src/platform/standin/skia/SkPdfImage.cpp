#include "platform/standin/skia/SkPdfImage.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "platform/standin/skia/SkCanvas.h"
#include "platform/standin/skia/SkImageEncoder.h"
#include "platform/standin/skia/SkJpegFile.h"
#include "platform/standin/skia/SkPdfContent.h"
#include "platform/standin/skia/SkPdfFile.h"
#include "platform/standin/skia/SkPdfPacker.h"
#include "platform/standin/skia/SkStream.h"

namespace {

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

/// The mean colour of pixels, of which each counts as much as it shows.
class MeanColor {
public:
    void add(const Pixel& pixel) {
        for (int i = 0; i < 3; ++i) {
            sums_[i] += uint64_t{pixel.channels[i]} * pixel.alpha;
        }
        alpha_ += pixel.alpha;
    }
    bool isVisible() const { return alpha_ > 0; }
    /// Black when nothing shows.
    Pixel get() const {
        Pixel mean{};
        for (int i = 0; i < 3 && isVisible(); ++i) {
            mean.channels[i] = static_cast<uint8_t>((sums_[i] + alpha_ / 2) / alpha_);
        }
        return mean;
    }

private:
    uint64_t sums_[3]{};
    uint64_t alpha_ = 0;
};

/// The colour of what lies around a pixel in the part that is shown.
MeanColor findColorAround(const SkBitmap& bitmap, const SkIRect& part, int x, int y) {
    MeanColor around;
    for (int row = std::max(y - 1, part.top); row < std::min(y + 2, part.bottom); ++row) {
        for (int column = std::max(x - 1, part.left); column < std::min(x + 2, part.right);
             ++column) {
            around.add(straighten(bitmap.getPixel(column, row)));
        }
    }
    return around;
}

template <typename Function>
void forEachPixel(const SkBitmap& bitmap, const SkIRect& part, int row, Function function) {
    for (int x = part.left; x < part.right; ++x) {
        function(straighten(bitmap.getPixel(x, row)));
    }
}

/// The file, where it can be stored as it is: no loss, and a fraction of the size.
const SkJpegFile* findFile(const SkBitmap& bitmap, const SkPdfImage::View& view) {
    const SkJpegFile* file = view.isWhole(bitmap) ? bitmap.photograph() : nullptr;
    return file && file->hasPlainColors ? file : nullptr;
}

/// No finer than it is printed, unless little would be gained.
SkISize reduce(const SkIRect& part, const SkISize& printed) {
    constexpr float kLittle = 1.25f;
    const float x = static_cast<float>(part.width()) / static_cast<float>(printed.width);
    const float y = static_cast<float>(part.height()) / static_cast<float>(printed.height);
    return {x > kLittle ? printed.width : part.width(),
            y > kLittle ? printed.height : part.height()};
}

/// Empty when memory is short.
SkBitmap cutOut(const SkBitmap& bitmap, const SkIRect& part, const SkISize& size) {
    SkBitmap cut;
    cut.setConfig(SkBitmap::kARGB_8888_Config, size.width, size.height);
    if (!cut.allocPixels()) {
        return {};
    }
    SkPaint paint;
    paint.setFilterLevel(1);
    SkCanvas(cut).drawBitmapRect(
        bitmap, &part, {0, 0, static_cast<float>(size.width), static_cast<float>(size.height)},
        &paint);
    return cut;
}

/// Packs how much of the paper shows through, and leaves the colours alone. Empty when nothing
/// does.
std::string splitOffAlpha(const SkBitmap& bitmap) {
    const SkIRect all{0, 0, bitmap.width(), bitmap.height()};
    SkPdfPacker alphas(SkPdfPacker::kPicture);
    bool isOpaque = true;
    std::string row;
    for (int y = 0; y < bitmap.height(); ++y) {
        row.clear();
        forEachPixel(bitmap, all, y, [&](const Pixel& pixel) {
            const uint8_t* c = pixel.channels;
            isOpaque = isOpaque && pixel.alpha == 255;
            if (pixel.alpha < 255) {
                bitmap.setPixel(static_cast<int>(row.size()), y,
                                0xFF000000 | uint32_t{c[2]} << 16 | uint32_t{c[1]} << 8 | c[0]);
            }
            row += static_cast<char>(pixel.alpha);
        });
        alphas.add(row);
    }
    return isOpaque ? "" : alphas.finish();
}

/// What the picture keeps in memory until it is packed.
size_t measureOriginal(const SkBitmap& bitmap, const SkPdfImage::View& view) {
    if (const SkJpegFile* file = findFile(bitmap, view)) {
        return file->head.size();
    }
    return bitmap.photograph() ? bitmap.photograph()->size() : bitmap.getSize();
}

std::string_view asText(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace

bool SkPdfImage::View::isWhole(const SkBitmap& bitmap) const {
    return part == SkIRect{0, 0, bitmap.width(), bitmap.height()};
}

SkPdfImage::SkPdfImage(const SkBitmap& bitmap, const View& view)
    : bitmap_(bitmap), view_(view), originalSize_(measureOriginal(bitmap, view)) {}

void SkPdfImage::encode() {
    std::call_once(encoded_, [this] {
        if (const SkJpegFile* file = findFile(bitmap_, view_)) {
            photograph_ = std::make_shared<const SkJpegFile>(*file);
            pixels_.entries = describe(file->width, file->height,
                                       file->colorCount == 1 ? "DeviceGray" : "DeviceRGB") +
                              " /Filter /DCTDecode";
        } else if (!bitmap_.isPhotographic() || !packPhotograph()) {
            packPixels();
        }
        if (view_.smooth) {
            pixels_.entries += " /Interpolate true";
            alpha_.entries += " /Interpolate true";
        }
        bitmap_.reset();
    });
}

/// False when memory is short.
bool SkPdfImage::packPhotograph() {
    constexpr int kQuality = 90;
    const SkISize size = reduce(view_.part, view_.printed);
    const SkBitmap shown = cutOut(bitmap_, view_.part, size);
    if (shown.isNull()) {
        return false;
    }
    const std::string alpha = splitOffAlpha(shown);
    SkDynamicMemoryWStream file;
    if (!SkImageEncoder::EncodeStream(&file, shown, SkImageEncoder::kJPEG_Type, kQuality)) {
        return false;
    }
    pixels_ = {describe(size.width, size.height, "DeviceRGB") + " /Filter /DCTDecode",
               {reinterpret_cast<const char*>(file.getData()), file.getSize()}};
    if (!alpha.empty()) {
        alpha_ = {describe(size.width, size.height, "DeviceGray") + " /Filter /FlateDecode", alpha};
    }
    return true;
}

/// Row by row: a large picture doesn't fit into memory several times.
void SkPdfImage::packPixels() {
    const SkIRect& part = view_.part;
    bool isGray = true;
    bool isOpaque = true;
    MeanColor mean;
    for (int y = part.top; y < part.bottom; ++y) {
        forEachPixel(bitmap_, part, y, [&](const Pixel& pixel) {
            const uint8_t* c = pixel.channels;
            isGray = isGray && c[0] == c[1] && c[1] == c[2];
            isOpaque = isOpaque && pixel.alpha == 255;
            mean.add(pixel);
        });
    }
    const Pixel meanColor = mean.get();
    SkPdfPacker colors(SkPdfPacker::kPicture);
    std::optional<SkPdfPacker> alphas;
    if (!isOpaque) {
        alphas.emplace(SkPdfPacker::kPicture);
    }
    std::string colorRow;
    std::string alphaRow;
    for (int y = part.top; y < part.bottom; ++y) {
        colorRow.clear();
        alphaRow.clear();
        forEachPixel(bitmap_, part, y, [&](const Pixel& pixel) {
            Pixel color = pixel;
            if (pixel.alpha == 0) {
                // Readers mix it into the edge of what shows.
                const int x = part.left + static_cast<int>(alphaRow.size());
                const MeanColor around = findColorAround(bitmap_, part, x, y);
                color = around.isVisible() ? around.get() : meanColor;
            }
            colorRow.append(reinterpret_cast<const char*>(color.channels), isGray ? 1 : 3);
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
    encode();
    number_ = file.reserve();
    if (!alpha_.bytes.empty()) {
        const int alpha = file.reserve();
        file.writeStream(alpha, alpha_.entries, alpha_.bytes);
        pixels_.entries += " /SMask " + std::to_string(alpha) + " 0 R";
    }
    writePixels(file);
    pixels_ = {};
    photograph_.reset();
    alpha_ = {};
    return number_;
}

void SkPdfImage::writePixels(SkPdfFile& file) const {
    if (!photograph_) {
        file.writeStream(number_, pixels_.entries, pixels_.bytes);
        return;
    }
    std::vector<std::string_view> parts{asText(photograph_->head)};
    std::ranges::transform(photograph_->scans, std::back_inserter(parts), asText);
    file.writeStream(number_, pixels_.entries, parts);
}

std::shared_ptr<SkPdfImage> SkPdfImages::find(const SkBitmap& bitmap, SkPdfImage::View view) {
    if (!bitmap.isPhotographic() || findFile(bitmap, view)) {
        view.printed = {};  // makes no difference
    }
    const SkIRect& part = view.part;
    const Key key{bitmap.hashPixels(), bitmap.width(), bitmap.height(),
                  bitmap.config(),     part.left,      part.top,
                  part.right,          part.bottom,    view.printed.width,
                  view.printed.height, view.smooth};
    const std::lock_guard lock(mutex_);
    std::shared_ptr<SkPdfImage>& known = images_[key];
    if (!known) {
        known = std::make_shared<SkPdfImage>(bitmap.isImmutable() ? bitmap : bitmap.copy(), view);
    }
    return known;
}
