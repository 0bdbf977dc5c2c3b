#pragma once

#include "drawing/filter/officeart/OfficeArtProperties.h"

namespace qro_drawing_filter {

// Hands the properties that are there to the setters of a format.
template <typename Format>
class PropertySetter {
public:
    PropertySetter(const OfficeArtProperties& properties, Format& format)
        : properties_(properties), format_(format) {}

    // A code that means the same in the model, from 0 to the last one. Others have no effect.
    template <typename Code>
    const PropertySetter& SetCode(OfficeArtId id, void (Format::*set)(Code), Code last) const {
        const std::optional<int32_t> value = properties_.Get(id);
        if (value && *value >= 0 && *value <= static_cast<int32_t>(last))
            (format_.*set)(static_cast<Code>(*value));
        return *this;
    }

private:
    const OfficeArtProperties& properties_;
    Format& format_;
};

}  // namespace qro_drawing_filter
