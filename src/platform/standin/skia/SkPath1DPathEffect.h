#pragma once

#include "platform/standin/skia/SkPathEffect.h"

/// Repeats a stamp along the path; the stamps are filled.
class SkPath1DPathEffect : public SkPathEffect {
public:
    enum Style : int {
        kTranslate_Style = 0,  ///< stamps keep their direction
        kRotate_Style = 1,     ///< stamps turn with the path
        kMorph_Style = 2,      ///< stamps bend along the path
    };

    SkPath1DPathEffect(const SkPath& stamp, float advance, float phase, Style style);

    Result filterPath(const SkPath& source, float scale, SkPath* result) const override;
    Kind kind() const override { return Kind::stamp; }
    void write(SkPictureWriter& writer) const override;

private:
    SkPath stamp_;
    float advance_;
    float phase_;
    Style style_;
};
