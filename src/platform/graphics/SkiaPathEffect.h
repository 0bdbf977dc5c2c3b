#pragma once

#include <compare>
#include <map>
#include <mutex>
#include <utility>

#include "base/NonCopyable.h"
#include "common/renderer/StrokeType.h"
#include "platform/graphics/SkiaRef.h"
#include "platform/standin/skia/SkPathEffect.h"

namespace qro_renderer {
class DashPathEffect;
}

namespace qro_ni {

// Makes the path effects of dashed and compound lines and keeps them for reuse. Any thread may ask
// for them. All results may be null, which means a plain line.
class SkiaPathEffect : public qro_base::NonCopyable {
public:
    using Effect = SkiaRef<SkPathEffect>;

    static SkiaPathEffect& GetInstance();

    // The dashes of a stroke type.
    Effect GetPathEffect(qro_renderer::StrokeType::TYPE type, qro_renderer::StrokeType::CAP cap,
                         qro_renderer::StrokeType::JOIN join, float width);
    // New dashes from a caller's own intervals, which are stretched to fill the line.
    Effect GetPathEffect(const float* intervals, int count, float phase, float width) const;
    // Two or three parallel lines that are together as wide as the stroke.
    Effect GetCompoundPathEffect(qro_renderer::StrokeType::COMPOUNDSTYLE style, float width);
    // The inner effect comes first. Both must be effects that this object keeps, because it keeps
    // the result as well.
    Effect GetComposePathEffect(SkPathEffect* outer, SkPathEffect* inner);

    // These make new effects.
    static Effect CreatePathEffect(const qro_renderer::DashPathEffect& dashes);
    static Effect CreateCompoundPathEffect(qro_renderer::StrokeType::COMPOUNDSTYLE style,
                                           float width);
    static Effect CreateComposePathEffect(SkPathEffect* outer, SkPathEffect* inner);

private:
    using CompoundKey = std::pair<qro_renderer::StrokeType::COMPOUNDSTYLE, float>;

    SkiaPathEffect() = default;

    std::mutex mutex_;
    std::map<const qro_renderer::DashPathEffect*, Effect> dashes_;
    std::map<CompoundKey, Effect> compounds_;
    std::map<std::pair<SkPathEffect*, SkPathEffect*>, Effect> compositions_;
};

}  // namespace qro_ni
