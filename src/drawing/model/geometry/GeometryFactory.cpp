/*
 * Finds the builder of a shape type by binary search in a sorted table, runs it when the type is
 * first asked for, and hands out the kept geometry from then on. A type that neither flavour knows
 * becomes a rectangle, while one that only the other flavour knows stays empty.
 */
#include "drawing/model/geometry/GeometryFactory.h"

#include <algorithm>

#include "drawing/model/geometry/GeometryProperties.h"

namespace qro_drawing {

GeometryFactory::GeometryFactory() = default;
GeometryFactory::~GeometryFactory() = default;

GeometryFactory* GeometryFactory::GetInstance() {
    static GeometryFactory* const instance = new GeometryFactory;
    return instance;
}

std::shared_ptr<GeometryProperties> GeometryFactory::Get(ShapeValue::ShapeType type, bool vml) {
    if (type == ShapeValue::CUSTOM)
        return std::make_shared<GeometryProperties>();

    const std::lock_guard lock(mutex_);
    std::shared_ptr<GeometryProperties>& shared = presets_[{type, vml}];
    // Null also when an earlier build threw, as the entry is filled only after the builder has
    // returned; the next call then builds again.
    if (!shared) {
        auto geometry = std::make_shared<GeometryProperties>();
        if (Builder* const build = FindBuilder(type, vml))
            build(geometry.get());
        shared = std::move(geometry);
    }
    return shared;
}

const Preset* GeometryFactory::FindPreset(ShapeValue::ShapeType type, bool vml) {
    const std::span<const Preset> presets = vml ? GetVmlPresets() : GetDrawingMLPresets();
    const auto found = std::ranges::lower_bound(presets, type, {}, &Preset::type);
    // The search gives the first type that isn't less than the wanted one, which may be the end or
    // another type.
    return found != presets.end() && found->type == type ? &*found : nullptr;
}

// Null for a type that has an outline only in the other flavour: it draws nothing in this one.
GeometryFactory::Builder* GeometryFactory::FindBuilder(ShapeValue::ShapeType type, bool vml) {
    if (const Preset* const preset = FindPreset(type, vml))
        return preset->build;
    if (FindPreset(type, !vml))
        return nullptr;
    return vml ? CreateRectVml : CreateRect;
}

}  // namespace qro_drawing
