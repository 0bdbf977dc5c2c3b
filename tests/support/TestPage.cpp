/*
 * Draws through a real canvas onto an ARGB bitmap and reads the bitmap back pixel by pixel. The
 * canvas works on the bitmap that the page owns, so the color and ink queries and the saved
 * picture all look at the same pixels. Ink is whatever differs from opaque white, which Clear
 * writes everywhere.
 */
#include "support/TestPage.h"

#include <algorithm>
#include <cstring>

#include "common/graphics/BitmapFactory.h"
#include "platform/StartUp.h"
#include "platform/graphics/ImageIO.h"

namespace test_support {

namespace {

constexpr unsigned int WHITE = 0xFFFFFFFF;

qro_graphics::Bitmap* CreateBitmap(unsigned int width, unsigned int height) {
    // The platform is started first, as the factory's instance is used right after.
    qro_ni::StartUp();
    return qro_graphics::BitmapFactory::instance->Create(width, height,
                                                         qro_graphics::BitmapType::ARGB_8888);
}

}  // namespace

TestPage::TestPage(unsigned int width, unsigned int height)
    : bitmap_(CreateBitmap(width, height)),
      canvas_(std::make_unique<qro_ni::SkiaCanvas>(bitmap_.get(), false)) {
    Clear();
    Update();
}

void TestPage::Clear() {
    std::memset(bitmap_->GetPixels(), 0xFF, size_t{bitmap_->GetRowBytes()} * bitmap_->GetHeight());
}

unsigned int TestPage::GetColor(int x, int y) const {
    const unsigned char* p = static_cast<unsigned char*>(bitmap_->GetPixels()) +
                             static_cast<size_t>(y) * bitmap_->GetRowBytes() + x * 4;
    // The bytes lie in the order R, G, B, A: 10 20 30 FF in hex gives 0xFF102030.
    return static_cast<unsigned int>(p[3]) << 24 | p[0] << 16 | p[1] << 8 | p[2];
}

qro_graphics::Rect TestPage::GetInk() const {
    const int width = static_cast<int>(bitmap_->GetWidth());
    const int height = static_cast<int>(bitmap_->GetHeight());
    int left = width, top = height, right = 0, bottom = 0;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            if (GetColor(x, y) == WHITE)
                continue;
            left = std::min(left, x);
            top = std::min(top, y);
            right = std::max(right, x + 1);
            bottom = std::max(bottom, y + 1);
        }
    }
    // Once a pixel is found, right is at least 1, since it is the column behind that pixel.
    if (right == 0)
        return {};
    return {static_cast<float>(left), static_cast<float>(top), static_cast<float>(right - left),
            static_cast<float>(bottom - top)};
}

int TestPage::CountInk() const {
    // White has the same bytes in any order, so whole pixels are compared without GetColor's
    // reordering.
    const auto* pixels = static_cast<const unsigned int*>(bitmap_->GetPixels());
    const size_t count = size_t{bitmap_->GetWidth()} * bitmap_->GetHeight();
    return static_cast<int>(count - std::count(pixels, pixels + count, WHITE));
}

bool TestPage::SavePicture(const std::string& path) const {
    return qro_ni::ImageIO::SaveImageFile(path, bitmap_.get(), qro_graphics::ImageFormat::PNG);
}

}  // namespace test_support
