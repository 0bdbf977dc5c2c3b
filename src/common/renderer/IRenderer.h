#pragma once

#include "base/NonCopyable.h"

namespace qro_renderer {

class Canvas;

// Draws a document.
class IRenderer : public qro_base::NonCopyable {
public:
    // The rectangle is the part of the view to draw, in pixels.
    virtual void Draw(Canvas& canvas, float x, float y, float width, float height) = 0;
};

}  // namespace qro_renderer
