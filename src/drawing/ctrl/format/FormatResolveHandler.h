#pragma once

#include "drawing/ctrl/format/ShapeFormatResolvers.h"

namespace qro_common {
class ThemeManager;
}
namespace qro_drawing {
class FormatManager;
class Shape;
}  // namespace qro_drawing

namespace qro_drawing_ctrl {

// Answers what a shape looks like: its own formats come before those that it takes from the theme,
// and these before those of a shape that was pushed before it. Push the shape, ask, pop.
class FormatResolveHandler {
public:
    // Both must outlive the handler.
    FormatResolveHandler(const qro_drawing::FormatManager& formats,
                         const qro_common::ThemeManager& themes)
        : formats_(formats), themes_(themes) {}
    FormatResolveHandler(const FormatResolveHandler&) = delete;
    FormatResolveHandler& operator=(const FormatResolveHandler&) = delete;
    virtual ~FormatResolveHandler() = default;

    void PushShape(const qro_drawing::Shape& shape);
    void PopShape();
    // Pushes a shape for the length of a scope.
    class ShapeScope {
    public:
        ShapeScope(FormatResolveHandler& formats, const qro_drawing::Shape& shape)
            : formats_(formats) {
            formats_.PushShape(shape);
        }
        ShapeScope(const ShapeScope&) = delete;
        ShapeScope& operator=(const ShapeScope&) = delete;
        ~ShapeScope() { formats_.PopShape(); }

    private:
        FormatResolveHandler& formats_;
    };

    // The pools that the formats come from.
    const qro_drawing::FormatManager& GetFormatManager() const { return formats_; }

    // Add a single format by its index in the pool; false for -1.
    bool AppendFillFormat(int index);
    bool AppendLineFormat(int index);
    bool AppendOuterShadowFormat(int index);
    bool AppendInnerShadowFormat(int index);
    bool AppendReflectionFormat(int index);
    bool AppendGlowFormat(int index);
    bool AppendSoftEdgeFormat(int index);
    bool AppendScene3dFormat(int index);
    bool AppendSp3dFormat(int index);
    bool AppendTextFormat(int index);

    const FillFormatResolver& GetFill() const { return fill_; }
    const LineFormatResolver& GetLine() const { return line_; }
    const OuterShadowFormatResolver& GetOuterShadow() const { return outerShadow_; }
    const InnerShadowFormatResolver& GetInnerShadow() const { return innerShadow_; }
    const ReflectionFormatResolver& GetReflection() const { return reflection_; }
    const GlowFormatResolver& GetGlow() const { return glow_; }
    const SoftEdgeFormatResolver& GetSoftEdge() const { return softEdge_; }
    const Scene3dFormatResolver& GetScene3d() const { return scene3d_; }
    const Sp3dFormatResolver& GetSp3d() const { return sp3d_; }
    const TextFormatResolver& GetText() const { return text_; }

private:
    const qro_drawing::FormatManager& formats_;
    const qro_common::ThemeManager& themes_;
    FillFormatResolver fill_{false};
    LineFormatResolver line_;
    OuterShadowFormatResolver outerShadow_;
    InnerShadowFormatResolver innerShadow_;
    ReflectionFormatResolver reflection_;
    GlowFormatResolver glow_;
    SoftEdgeFormatResolver softEdge_;
    Scene3dFormatResolver scene3d_;
    Sp3dFormatResolver sp3d_;
    TextFormatResolver text_;
};

}  // namespace qro_drawing_ctrl
