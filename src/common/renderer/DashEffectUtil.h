#pragma once

#include "common/renderer/DashPathEffect.h"
#include "common/renderer/StrokeType.h"

#include <compare>
#include <map>
#include <memory>
#include <mutex>

namespace qro_renderer {

// The dashes of the stroke types, made once for each type, cap, join and whole width. Any thread
// may ask for them.
class DashEffectUtil {
public:
    static DashEffectUtil& GetInstance();

    DashEffectUtil(const DashEffectUtil&) = delete;
    DashEffectUtil& operator=(const DashEffectUtil&) = delete;

    // An effect that stays the cache's, or null for a type without dashes. Widths that round to the
    // same number share the effect of the first of them.
    DashPathEffect* GetPathEffect(StrokeType::TYPE type, StrokeType::CAP cap, StrokeType::JOIN join,
                                  float width);
    // A new effect for the exact width; the caller's.
    static DashPathEffect* CreateDashPathEffect(StrokeType::TYPE type, StrokeType::CAP cap,
                                                StrokeType::JOIN join, float width);

private:
    struct DashPathEffectKey {
        int type;
        int cap;
        int join;
        float widthClass;

        auto operator<=>(const DashPathEffectKey&) const = default;
    };

    DashEffectUtil() = default;

    std::mutex mutex_;
    std::map<DashPathEffectKey, std::unique_ptr<DashPathEffect>> effects_;
};

}  // namespace qro_renderer
