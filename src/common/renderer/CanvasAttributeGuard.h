#pragma once

#include <memory>

#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"

namespace qro_renderer {

// Gives a canvas an attribute of its own for the length of a scope: a copy of the current one.
class CanvasAttributeGuard {
public:
    explicit CanvasAttributeGuard(Canvas& canvas)
        : canvas_(canvas), previous_(canvas.GetAttribute()), own_(canvas.CloneAttribute()) {}
    CanvasAttributeGuard(const CanvasAttributeGuard&) = delete;
    CanvasAttributeGuard& operator=(const CanvasAttributeGuard&) = delete;
    ~CanvasAttributeGuard() { canvas_.SetAttribute(previous_); }

    Attribute& Get() { return *own_; }
    // Call it when the attribute is ready, and after every change.
    void Apply() { canvas_.SetAttribute(own_.get()); }

private:
    Canvas& canvas_;
    Attribute* previous_;
    std::unique_ptr<Attribute> own_;
};

}  // namespace qro_renderer
