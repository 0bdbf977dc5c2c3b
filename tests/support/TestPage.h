#pragma once

#include <memory>
#include <string>

#include "common/graphics/Bitmap.h"
#include "common/graphics/Rect.h"
#include "platform/graphics/SkiaCanvas.h"

namespace test_support {

// A white page that is drawn on for real. Starts the platform, but no fonts.
class TestPage {
public:
    TestPage(unsigned int width, unsigned int height);

    qro_ni::SkiaCanvas& GetCanvas() { return *canvas_; }
    qro_graphics::Bitmap* GetBitmap() { return bitmap_.get(); }
    // What the canvas draws with: at first black, without a stroke. Changes need an Update.
    qro_ni::SkiaAttribute& GetAttribute() { return attribute_; }
    void Update() { canvas_->SetAttribute(&attribute_); }
    // White everywhere again.
    void Clear();

    // The ARGB value of a pixel.
    unsigned int GetColor(int x, int y) const;
    // The bounds of all pixels that aren't white; empty for a blank page.
    qro_graphics::Rect GetInk() const;
    // How many pixels aren't white.
    int CountInk() const;

    // Keeps the page as a PNG file, for a look at it.
    bool SavePicture(const std::string& path) const;

private:
    std::unique_ptr<qro_graphics::Bitmap> bitmap_;
    qro_ni::SkiaAttribute attribute_;
    std::unique_ptr<qro_ni::SkiaCanvas> canvas_;
};

}  // namespace test_support
