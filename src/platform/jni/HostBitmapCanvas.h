#pragma once

#include <jni.h>

#include <limits>
#include <memory>

#include "common/graphics/Bitmap.h"
#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"
#include "common/renderer/Stroke.h"

namespace qro_ni {

// Draws opaquely and with a plain line until something else is set. A canvas forgets it afterwards.
class DefaultPaint {
public:
    explicit DefaultPaint(qro_renderer::Canvas& canvas);
    ~DefaultPaint() { canvas_.SetAttribute(nullptr); }
    DefaultPaint(const DefaultPaint&) = delete;
    DefaultPaint& operator=(const DefaultPaint&) = delete;

private:
    qro_renderer::Canvas& canvas_;
    qro_renderer::Stroke stroke_;
    const std::unique_ptr<qro_renderer::Attribute> attribute_;
};

// A canvas over the pixels of an `android.graphics.Bitmap`, which are locked meanwhile. Only those
// of 32 bits can be drawn into.
class HostBitmapCanvas {
public:
    static constexpr float WHOLE = std::numeric_limits<float>::max();

    // Draws into the upper left part of that size, or into what there is of it.
    HostBitmapCanvas(JNIEnv* env, jobject bitmap, float width = WHOLE, float height = WHOLE);
    ~HostBitmapCanvas();
    HostBitmapCanvas(const HostBitmapCanvas&) = delete;
    HostBitmapCanvas& operator=(const HostBitmapCanvas&) = delete;

    explicit operator bool() const { return canvas_ != nullptr; }
    qro_renderer::Canvas& operator*() const { return *canvas_; }
    unsigned int GetWidth() const { return width_; }
    unsigned int GetHeight() const { return height_; }

private:
    JNIEnv* const env_;
    const jobject object_;
    bool isLocked_ = false;
    unsigned int width_ = 0;
    unsigned int height_ = 0;
    std::unique_ptr<qro_graphics::Bitmap> bitmap_;
    std::unique_ptr<qro_renderer::Canvas> canvas_;
};

}  // namespace qro_ni
