#pragma once

#include "platform/standin/skia/SkPathEffect.h"

/// Applies the inner effect, then the outer one to its result.
class SkComposePathEffect : public SkPathEffect {
public:
    SkComposePathEffect(SkPathEffect* outer, SkPathEffect* inner) : outer_(outer), inner_(inner) {}

    Result filterPath(const SkPath& source, float scale, SkPath* result) const override;
    Kind kind() const override { return Kind::compose; }
    void write(SkPictureWriter& writer) const override;

private:
    SkRefPtr<SkPathEffect> outer_;
    SkRefPtr<SkPathEffect> inner_;
};
