#pragma once

#include <algorithm>
#include <tuple>

#include "common/graphics/Point.h"
#include "common/graphics/Rect.h"
#include "common/renderer/ImageEffects.h"

namespace qro_graphics {
struct BitmapInfo;
}

namespace qro_renderer {

// One way to change the colours of a picture.
class ImageEffect {
public:
    virtual ~ImageEffect() = default;

    // Equal effects are of the same kind and have the same values.
    bool operator==(const ImageEffect& other) const { return Equals(other); }
    // The caller's.
    virtual ImageEffect* Clone() const = 0;

    // Changes all of a 32-bit picture as canvases draw it, if it has pixels. Answers how far that
    // has moved it: not at all, whatever the rectangle and the scale are.
    qro_graphics::Point Apply(const qro_graphics::BitmapInfo& picture, const qro_graphics::Rect&,
                              const qro_graphics::Point&) const;
    // What a picture in the first rectangle covers then.
    qro_graphics::Rect GetEffectRect(const qro_graphics::Rect& rect,
                                     const qro_graphics::Rect&) const {
        return rect;
    }

private:
    virtual bool Equals(const ImageEffect& other) const = 0;
    virtual void Change(ImageEffects& effects, const ImageEffects::Pixels& pixels) const = 0;
};

// An effect that is told by its values alone.
template <typename Effect, typename... Values>
class ValueImageEffect : public ImageEffect {
public:
    explicit ValueImageEffect(Values... values) : values_(values...) {}
    static Effect* Create(Values... values) { return new Effect(values...); }

    ImageEffect* Clone() const override { return new Effect(static_cast<const Effect&>(*this)); }

protected:
    std::tuple<Values...> values_;

private:
    bool Equals(const ImageEffect& other) const override {
        const auto* same = dynamic_cast<const ValueImageEffect*>(&other);
        return same && values_ == same->values_;
    }
};

// The flag has no effect.
class GrayscaleEffect final : public ValueImageEffect<GrayscaleEffect, bool> {
public:
    using ValueImageEffect::ValueImageEffect;

private:
    void Change(ImageEffects& effects, const ImageEffects::Pixels& pixels) const override {
        effects.Grayscale(pixels);
    }
};

// Black below the threshold, white from there on.
class BiLevelEffect final : public ValueImageEffect<BiLevelEffect, float> {
public:
    using ValueImageEffect::ValueImageEffect;

private:
    void Change(ImageEffects& effects, const ImageEffects::Pixels& pixels) const override {
        effects.BiLevel(pixels, std::get<0>(values_));
    }
};

// 0xAARRGGBB for what is dark and for what is light.
class DuotoneEffect final : public ValueImageEffect<DuotoneEffect, unsigned int, unsigned int> {
public:
    using ValueImageEffect::ValueImageEffect;

private:
    void Change(ImageEffects& effects, const ImageEffects::Pixels& pixels) const override {
        effects.Duotone(pixels, std::get<0>(values_), std::get<1>(values_));
    }
};

// Brightness and contrast, both from -1 to 1.
class LuminanceEffect final : public ValueImageEffect<LuminanceEffect, float, float> {
public:
    LuminanceEffect(float brightness, float contrast)
        : ValueImageEffect(std::clamp(brightness, -1.f, 1.f), std::clamp(contrast, -1.f, 1.f)) {}

    float GetBrightness() const { return std::get<0>(values_); }
    float GetContrast() const { return std::get<1>(values_); }

private:
    void Change(ImageEffects& effects, const ImageEffects::Pixels& pixels) const override {
        effects.Luminance(pixels, GetBrightness(), GetContrast());
    }
};

}  // namespace qro_renderer
