/*
 * Lets the engine draw straight into the pixels of an Android bitmap. The constructor locks the
 * pixels, wraps them in a bitmap and puts a canvas on it; the destructor undoes this in reverse.
 * If a step fails, there is no canvas and the object tests as false.
 */
#include "platform/jni/HostBitmapCanvas.h"

#include <algorithm>

#include "base/Saturate.h"
#include "common/graphics/BitmapFactory.h"
#include "common/graphics/Region.h"
#include "common/renderer/CanvasFactory.h"
#include "fonts/FontManager.h"
#include "platform/standin/android/bitmap.h"

namespace qro_ni {

// The attribute points to stroke_, and the canvas to the attribute, so the canvas must outlive
// this object.
DefaultPaint::DefaultPaint(qro_renderer::Canvas& canvas)
    : canvas_(canvas), attribute_(canvas.CreateAttribute()) {
    attribute_->SetStroke(&stroke_);
    canvas.SetAttribute(attribute_.get());
}

HostBitmapCanvas::HostBitmapCanvas(JNIEnv* env, jobject bitmap, float width, float height)
    : env_(env), object_(bitmap) {
    AndroidBitmapInfo info{};
    void* pixels = nullptr;
    // Locking comes last, so that a failed check leaves nothing to unlock.
    if (!bitmap || !qro_common::FontManager::instance ||
        AndroidBitmap_getInfo(env, bitmap, &info) != ANDROID_BITMAP_RESULT_SUCCESS ||
        info.format != ANDROID_BITMAP_FORMAT_RGBA_8888 ||
        AndroidBitmap_lockPixels(env, bitmap, &pixels) != ANDROID_BITMAP_RESULT_SUCCESS)
        return;
    isLocked_ = true;
    bitmap_.reset(qro_graphics::BitmapFactory::instance->Create(
        pixels, info.width, info.height, qro_graphics::BitmapType::ARGB_8888, info.stride));
    // A bitmap 800 wide gives 500 for a width of 500, and 800 for WHOLE.
    width_ = std::min(info.width, qro_base::SaturateCast<uint32_t>(width));
    height_ = std::min(info.height, qro_base::SaturateCast<uint32_t>(height));
    if (!bitmap_ || width_ == 0 || height_ == 0)
        return;
    canvas_.reset(qro_renderer::CanvasFactory::instance->CreateCanvas(
        *qro_common::FontManager::instance, bitmap_.get(), 1, true));
    if (width_ < info.width || height_ < info.height) {
        canvas_->ClipRect({0, 0, static_cast<float>(width_), static_cast<float>(height_)},
                          qro_graphics::Region::INTERSECT);
    }
}

HostBitmapCanvas::~HostBitmapCanvas() {
    // Members would be destroyed only after this body, when the pixels are already unlocked.
    canvas_.reset();
    bitmap_.reset();
    if (isLocked_)
        AndroidBitmap_unlockPixels(env_, object_);
}

}  // namespace qro_ni
