/*
 * Swaps three global factories for test ones and puts the former ones back at the end of the
 * scope. Nested scopes must end in reverse order.
 */
#pragma once

#include "support/RecordingCanvas.h"
#include "support/TestBitmap.h"
#include "support/TestPath.h"

// Installs the factories of paths, bitmaps and recording canvases for the length of a scope.
class TestGraphics {
public:
    TestGraphics() {
        qro_graphics::PathFactory::instance = &paths;
        qro_graphics::BitmapFactory::instance = &bitmaps;
        qro_renderer::CanvasFactory::instance = &canvases;
    }
    TestGraphics(const TestGraphics&) = delete;
    TestGraphics& operator=(const TestGraphics&) = delete;
    ~TestGraphics() {
        // The factories here are destroyed only after this body, so the globals never point to
        // dead ones.
        qro_graphics::PathFactory::instance = oldPaths_;
        qro_graphics::BitmapFactory::instance = oldBitmaps_;
        qro_renderer::CanvasFactory::instance = oldCanvases_;
    }

    TestPathFactory paths;
    TestBitmapFactory bitmaps;
    RecordingCanvasFactory canvases;

private:
    // These initialisers run before the constructor's body, so they still see the former
    // factories.
    qro_graphics::PathFactory* oldPaths_ = qro_graphics::PathFactory::instance;
    qro_graphics::BitmapFactory* oldBitmaps_ = qro_graphics::BitmapFactory::instance;
    qro_renderer::CanvasFactory* oldCanvases_ = qro_renderer::CanvasFactory::instance;
};
