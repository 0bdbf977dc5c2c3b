/*
 * Builds the effects that turn a plain stroke into dashes or parallel lines and caches them in
 * three maps. A lookup takes the mutex, fills an empty slot on first use and returns an extra
 * reference, so the map and the caller each own one. The static Create methods and the overload
 * for a caller's own intervals bypass the maps and need no lock. Entries are never removed.
 */
#include "platform/graphics/SkiaPathEffect.h"

#include <cmath>
#include <initializer_list>

#include "common/renderer/DashEffectUtil.h"
#include "common/renderer/DashPathEffect.h"
#include "platform/standin/skia/SkComposePathEffect.h"
#include "platform/standin/skia/SkDashPathEffect.h"
#include "platform/standin/skia/SkPath1DPathEffect.h"

namespace qro_ni {

using qro_renderer::DashPathEffect;
using qro_renderer::StrokeType;

namespace {

// One of the parallel lines, from edge to edge across the stroke.
struct Bar {
    // Both edges are offsets from the middle of the stroke, so negative values lie on one side of
    // it.
    float top;
    float bottom;
};

// Stamps that are as long as the stroke is wide join into whole lines.
SkPathEffect* CreateBars(std::initializer_list<Bar> bars, float width, float phase) {
    SkPath stamp;
    for (const Bar& bar : bars) {
        stamp.moveTo(0, bar.top);
        stamp.lineTo(width, bar.top);
        stamp.lineTo(width, bar.bottom);
        stamp.lineTo(0, bar.bottom);
        stamp.close();
    }
    // The advance equals the length of the stamp, so each copy begins where the last one ends.
    // Morphing bends the stamps along curves.
    return new SkPath1DPathEffect(stamp, width, phase, SkPath1DPathEffect::kMorph_Style);
}

}  // namespace

SkiaPathEffect& SkiaPathEffect::GetInstance() {
    // The language makes this initialisation safe when several threads arrive first.
    static SkiaPathEffect instance;
    return instance;
}

SkiaPathEffect::Effect SkiaPathEffect::GetPathEffect(StrokeType::TYPE type, StrokeType::CAP cap,
                                                     StrokeType::JOIN join, float width) {
    const DashPathEffect* dashes =
        qro_renderer::DashEffectUtil::GetInstance().GetPathEffect(type, cap, join, width);
    if (!dashes)
        return nullptr;
    const std::lock_guard lock(mutex_);
    // The key is the address of the dashes, not their contents, so that object must outlive its
    // entry. A new slot starts as null.
    Effect& effect = dashes_[dashes];
    if (!effect)
        effect = CreatePathEffect(*dashes);
    return ShareSkiaRef(effect.get());
}

SkiaPathEffect::Effect SkiaPathEffect::GetPathEffect(const float* intervals, int count, float phase,
                                                     float) const {
    // The intervals come in pairs of on and off, so the count has to be even.
    return Effect(new SkDashPathEffect(intervals, count, phase, true));
}

SkiaPathEffect::Effect SkiaPathEffect::GetCompoundPathEffect(StrokeType::COMPOUNDSTYLE style,
                                                             float width) {
    // A width that is no number would also spoil the order of the map.
    if (style < StrokeType::DOUBLE_LINE || style > StrokeType::TRIPLE_LINE || !(width > 0))
        return nullptr;
    const std::lock_guard lock(mutex_);
    Effect& effect = compounds_[{style, width}];
    if (!effect)
        effect = CreateCompoundPathEffect(style, width);
    return ShareSkiaRef(effect.get());
}

SkiaPathEffect::Effect SkiaPathEffect::GetComposePathEffect(SkPathEffect* outer,
                                                            SkPathEffect* inner) {
    const std::lock_guard lock(mutex_);
    // The order is part of the key, because swapping outer and inner gives another effect.
    Effect& effect = compositions_[{outer, inner}];
    if (!effect)
        effect = CreateComposePathEffect(outer, inner);
    return ShareSkiaRef(effect.get());
}

SkiaPathEffect::Effect SkiaPathEffect::CreatePathEffect(const DashPathEffect& dashes) {
    return Effect(new SkDashPathEffect(dashes.GetIntervals().data(), dashes.GetIntervalCount(),
                                       dashes.GetPhase()));
}

SkiaPathEffect::Effect SkiaPathEffect::CreateCompoundPathEffect(StrokeType::COMPOUNDSTYLE style,
                                                                float width) {
    const float half = width / 2;
    const float sixth = width / 6;
    const float twelfth = width / 12;
    switch (style) {
        case StrokeType::DOUBLE_LINE:
            // At width 12 the bars run from -6 to -2 and from 2 to 6, so lines and gap each take a
            // third.
            return Effect(CreateBars({{-half, -sixth}, {sixth, half}}, width, 0));
        case StrokeType::THICK_THIN_LINE:
            // At width 12 the thick bar runs from -6 to -1 and the thin one from 4 to 6. The next
            // case mirrors this.
            return Effect(CreateBars({{-half, -twelfth}, {width / 3, half}}, width, 0));
        case StrokeType::THIN_THICK_LINE:
            return Effect(CreateBars({{-half, -width / 3}, {twelfth, half}}, width, 0));
        case StrokeType::TRIPLE_LINE: {
            // The outer lines keep whole pixels of distance.
            const float line = width / 5;
            // At width 12 a line is 2.4 wide and the distance is cut from 2.4 to 2, so the outer
            // bars span 3.2 to 5.6 on either side. Below width 5 the distance is 0 and the three
            // bars touch.
            const float distance = std::trunc(line);
            const float inner = distance + line / 2;
            const float outer = distance + line * 3 / 2;
            return Effect(
                CreateBars({{-line / 2, line / 2}, {inner, outer}, {-outer, -inner}}, width, -1));
        }
        default:
            return nullptr;
    }
}

SkiaPathEffect::Effect SkiaPathEffect::CreateComposePathEffect(SkPathEffect* outer,
                                                               SkPathEffect* inner) {
    return Effect(new SkComposePathEffect(outer, inner));
}

}  // namespace qro_ni
