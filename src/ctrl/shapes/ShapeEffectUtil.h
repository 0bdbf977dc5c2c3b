#pragma once

#include <optional>

#include "common/shapes/FillFormat.h"
#include "common/shapes/GlowFormat.h"
#include "common/shapes/InnerShadowFormat.h"
#include "common/shapes/LineFormat.h"
#include "common/shapes/OuterShadowFormat.h"
#include "common/shapes/ReflectionFormat.h"
#include "common/shapes/SoftEdgeFormat.h"
#include "common/shapes/Sp3DValue.h"

namespace qro_ctrl {

// A look that a shape takes on as a whole.
struct StyleItem {
    struct Effects {
        std::optional<qro_common::InnerShadowFormat> innerShadow;
        std::optional<qro_common::OuterShadowFormat> outerShadow;
        std::optional<qro_common::ReflectionFormat> reflection;
        std::optional<qro_common::GlowFormat> glow;
        std::optional<qro_common::SoftEdgeFormat> softEdge;
    };

    // The line that a shape gets. Its present one, which may be null, keeps arrows and joins.
    qro_common::LineFormat MergeLineFormat(const qro_common::LineFormat* current) const;

    qro_common::LineFormat line;
    qro_common::FillFormat fill;
    Effects effects;
};

// The effects and styles of shapes that the host's panels offer, by their place in a gallery.
class ShapeEffectUtil {
public:
    // Null for an index that the gallery hasn't got.
    static const qro_common::InnerShadowFormat* GetInnerShadow(int index);
    static const qro_common::OuterShadowFormat* GetOuterShadow(int index);
    static const qro_common::ReflectionFormat* GetReflection(int index);
    static const qro_common::GlowFormat* GetGlow(int index);
    static const qro_common::SoftEdgeFormat* GetSoftEdge(int index);
    static const StyleItem* GetStyle(int index);

    using BevelStyle = qro_common::Sp3DValue::BevelStyle;

    static int GetBevelStyleCount();
    // The first place is that of no bevel, which is also the answer outside the gallery.
    static BevelStyle GetBevelStyle(int index);
    // -1 for a style that isn't in the gallery.
    static int GetBevelStyleIndex(BevelStyle style);
    // In points.
    static int GetDefaultBevelWidth(BevelStyle style);
    static int GetDefaultBevelHeight(BevelStyle style);
};

}  // namespace qro_ctrl
