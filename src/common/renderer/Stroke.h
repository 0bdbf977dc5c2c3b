#pragma once

#include "common/renderer/ArrowStyle.h"
#include "common/renderer/PathEffect.h"
#include "common/renderer/StrokeType.h"

#include <memory>

namespace qro_renderer {

// How a line is drawn.
class Stroke {
public:
    Stroke() = default;
    Stroke(const Stroke& other);
    Stroke(Stroke&&) = default;
    Stroke& operator=(const Stroke& other);
    Stroke& operator=(Stroke&&) = default;

    // Splits the type into the dashes and the parallel lines that draw it, unless told to keep
    // those that are set.
    void SetType(StrokeType::TYPE type, bool keepDashType = false);
    // Leaves `compound` unchanged for types above TRIPLE.
    static void ResolveType(StrokeType::TYPE type, StrokeType::TYPE& dashType,
                            StrokeType::COMPOUNDSTYLE& compound);

    float GetWidth() const { return width_; }
    void SetWidth(float width) { width_ = width; }
    float GetMiterLimit() const { return miterLimit_; }
    void SetMiterLimit(float limit) { miterLimit_ = limit; }
    StrokeType::CAP GetCap() const { return cap_; }
    void SetCap(StrokeType::CAP cap) { cap_ = cap; }
    StrokeType::JOIN GetJoin() const { return join_; }
    void SetJoin(StrokeType::JOIN join) { join_ = join; }

    // The type as it was set, ...
    StrokeType::TYPE GetType() const { return type_; }
    // ... and what draws it.
    StrokeType::TYPE GetDashType() const { return dashType_; }
    void SetDashType(StrokeType::TYPE type) { dashType_ = type; }
    StrokeType::COMPOUNDSTYLE GetCompoundStyle() const { return compoundStyle_; }
    void SetCompoundStyle(StrokeType::COMPOUNDSTYLE style) { compoundStyle_ = style; }

    const ArrowStyle& GetStartArrow() const { return startArrow_; }
    ArrowStyle& GetStartArrow() { return startArrow_; }
    void SetStartArrow(const ArrowStyle& arrow) { startArrow_ = arrow; }
    const ArrowStyle& GetEndArrow() const { return endArrow_; }
    ArrowStyle& GetEndArrow() { return endArrow_; }
    void SetEndArrow(const ArrowStyle& arrow) { endArrow_ = arrow; }

    // Takes the place of the dashes of the type. The stroke adopts it.
    PathEffect* GetPathEffect() const { return pathEffect_.get(); }
    void SetPathEffect(PathEffect* effect) {
        if (effect != pathEffect_.get())
            pathEffect_.reset(effect);
    }

private:
    float width_ = 1;
    float miterLimit_ = 8;
    StrokeType::CAP cap_ = StrokeType::BUTT_CAP;
    StrokeType::JOIN join_ = StrokeType::MITER_JOIN;
    StrokeType::TYPE type_ = StrokeType::SOLID;
    StrokeType::TYPE dashType_ = StrokeType::SOLID;
    StrokeType::COMPOUNDSTYLE compoundStyle_ = StrokeType::SINGLE_LINE;
    ArrowStyle startArrow_;
    ArrowStyle endArrow_;
    std::unique_ptr<PathEffect> pathEffect_;
};

}  // namespace qro_renderer
