/*
 * Turns a stroke type and a line width into dash lengths and keeps the results. GetPathEffect
 * finds a slot by type, cap, join and rounded width, and fills an empty one through
 * CreateDashPathEffect, which picks a pattern measured in line widths and scales it. All callers
 * share the one cache, so its mutex covers both the lookup and the creation.
 */
#include "common/renderer/DashEffectUtil.h"

#include <cmath>
#include <span>

namespace qro_renderer {

namespace {

struct DashPattern {
    // Views one of the tables below, which last as long as the program, so a pattern can be
    // returned by value. The tables have even lengths: even places are dashes, odd ones gaps.
    std::span<const float> intervals;  // dash, gap, ... in line widths
    // Handed on as it is, not multiplied by the line width.
    float phase = 0;
};

constexpr float SHORT_DOT[] = {1, 1};
constexpr float DOT[] = {1, 2};
constexpr float SHORT_DASH[] = {3, 1.5f};
constexpr float TIGHT_DASH[] = {4, 1};
constexpr float DASH[] = {4, 2};
constexpr float WIDE_DASH[] = {4, 3};
constexpr float LONG_DASH[] = {8, 4};
constexpr float TIGHT_LONG_DASH[] = {8, 3};
constexpr float DASH_DOT[] = {7, 3, 3, 3};
constexpr float SHORT_DASH_DOT[] = {3, 1, 1, 1};
constexpr float LONG_DASH_DOT[] = {8, 2, 2, 2};
constexpr float DASH_DOT_DOT[] = {6, 2, 2, 2, 2, 2};
constexpr float SHORT_DASH_DOT_DOT[] = {3, 1, 1, 1, 1, 1};
constexpr float LONG_DASH_DOT_DOT[] = {8, 2, 2, 2, 2, 2};

DashPattern FindPattern(StrokeType::TYPE type) {
    switch (type) {
        case StrokeType::DOT:
        case StrokeType::HEAVY_DOT:
        case StrokeType::SHAPE_SYS_DOT:
            return {SHORT_DOT};
        case StrokeType::DASH:
        case StrokeType::BORDER_DASH:
        case StrokeType::HEAVY_DASH:
        case StrokeType::HEAVY_BORDER_DASH:
            return {DASH};
        case StrokeType::LONG_DASH:
        case StrokeType::HEAVY_LONG_DASH:
            return {LONG_DASH};
        case StrokeType::DASH_DOT:
        case StrokeType::HEAVY_DASH_DOT:
            return {DASH_DOT};
        case StrokeType::DASH_DOT_DOT:
        case StrokeType::HEAVY_DASH_DOT_DOT:
            return {DASH_DOT_DOT};
        case StrokeType::DASH_SMALL_GAP:
            return {TIGHT_DASH};
        case StrokeType::SHAPE_SYS_DASH:
            return {SHORT_DASH};
        case StrokeType::SHAPE_SYS_DASH_DOT:
        case StrokeType::SHAPE_DASH_DOT:
            return {SHORT_DASH_DOT};
        case StrokeType::SHAPE_SYS_DASH_DOT_DOT:
            return {SHORT_DASH_DOT_DOT};
        case StrokeType::SHAPE_DOT:
            return {DOT};
        case StrokeType::SHAPE_DASH:
            return {WIDE_DASH};
        case StrokeType::SHAPE_LONG_DASH:
            return {TIGHT_LONG_DASH};
        case StrokeType::SHAPE_LONG_DASH_DOT:
            return {LONG_DASH_DOT};
        case StrokeType::SHAPE_LONG_DASH_DOT_DOT:
            return {LONG_DASH_DOT_DOT, 10};
        default:
            return {};
    }
}

// The nearest whole width from 1 up; a half stays below.
float FindWidthClass(float width) {
    // Negated so that NaN falls into class 1 too; a NaN in the key would upset the order of the
    // map.
    if (!(width >= 1))
        return 1;
    const float whole = std::trunc(width);
    // 2.5 gives 2, 2.6 gives 3.
    return width - whole > 0.5f ? whole + 1 : whole;
}

}  // namespace

DashEffectUtil& DashEffectUtil::GetInstance() {
    static DashEffectUtil instance;
    return instance;
}

DashPathEffect* DashEffectUtil::GetPathEffect(StrokeType::TYPE type, StrokeType::CAP cap,
                                              StrokeType::JOIN join, float width) {
    // Lines without a width are drawn as thin as can be, but their dashes are to be seen.
    constexpr float HAIRLINE_DASH = 15;
    if (width == 0)
        width = HAIRLINE_DASH;
    const std::lock_guard lock(mutex_);
    // Entries are never erased and map nodes don't move, so the returned pointer outlives the
    // lock.
    std::unique_ptr<DashPathEffect>& effect = effects_[{type, cap, join, FindWidthClass(width)}];
    // A type without dashes leaves its slot null and is tried again on the next call.
    if (!effect)
        effect.reset(CreateDashPathEffect(type, cap, join, width));
    return effect.get();
}

DashPathEffect* DashEffectUtil::CreateDashPathEffect(StrokeType::TYPE type, StrokeType::CAP cap,
                                                     StrokeType::JOIN, float width) {
    const DashPattern pattern = FindPattern(type);
    if (pattern.intervals.empty())
        return nullptr;
    // These caps reach beyond both ends of a dash.
    const bool capsStandOut = cap == StrokeType::ROUND_CAP || cap == StrokeType::SQUARE_CAP;
    std::vector<float> intervals;
    for (size_t i = 0; i < pattern.intervals.size(); ++i) {
        float interval = pattern.intervals[i] * width;
        // At width 3, DASH gives 12 and 6. The caps add 1.5 at each end, so these become 10 and 9,
        // which paint as 13 and 6. The 1 keeps a dash of a single width from shrinking to nothing.
        if (capsStandOut)
            interval += i % 2 == 0 ? 1 - width : width;
        intervals.push_back(interval);
    }
    return new DashPathEffect(std::move(intervals), pattern.phase);
}

}  // namespace qro_renderer
