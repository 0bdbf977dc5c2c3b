/*
 * Answers a filter's requests for pictures of shapes without looking at the shape: bitmaps are 3
 * by 2 pixels, and bounds and insets are default values.
 */
#pragma once

#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapFactory.h"
#include "ctrl/IBitmapBuilder.h"

namespace test_support {

// Draws each shape as a few pixels.
class SmallBitmaps final : public qro_filter::IBitmapBuilder {
public:
    using Session = qro_filter::DocumentSession;
    using Shape = qro_drawing::Shape;

    // Passes on 0 for the number that this overload lacks, so both give the same bitmap.
    qro_graphics::Bitmap* CreateBitmap(Session& session, Shape* shape, bool limit) override {
        return CreateBitmap(session, shape, 0, limit);
    }
    qro_graphics::Bitmap* CreateBitmap(Session&, Shape*, int, bool) override {
        // The factory's instance must be set up before the first call.
        return qro_graphics::BitmapFactory::instance->Create(3, 2,
                                                             qro_graphics::BitmapType::ARGB_8888);
    }
    qro_graphics::Rect GetExtentBounds(Session&, Shape*, qro_write::ShapePosition*, int) override {
        return {};
    }
    qro_graphics::Insets GetLayoutExtent(Session&, Shape*, int) override { return {}; }
};

}  // namespace test_support
