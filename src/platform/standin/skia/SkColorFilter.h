#pragma once

#include "platform/standin/skia/SkColor.h"
#include "platform/standin/skia/SkRefCnt.h"
#include "platform/standin/skia/SkXfermode.h"

/// Changes every colour before it is drawn.
class SkColorFilter : public SkRefCnt {
public:
    /// Composes one colour (the source) onto each pixel (the destination).
    static SkColorFilter* CreateModeFilter(SkColor color, SkXfermode::Mode mode);

    SkColor color() const { return color_; }
    SkXfermode::Mode mode() const { return mode_; }

    SkPMColor apply(SkPMColor pixel) const;
    SkColor applyToColor(SkColor color) const;

private:
    SkColorFilter(SkColor color, SkXfermode::Mode mode) : color_(color), mode_(mode) {}

    SkColor color_;
    SkXfermode::Mode mode_;
};
