/*
 * Reads and writes a shape's formats by type: the shape holds an index, and the pool for that type
 * holds the format. Get, Set and Clear learn from one table which pool and which index accessors
 * belong to the type; Modify builds on Get and Set. The object holds only references, so its const
 * methods still change the shape.
 */
#pragma once

#include <tuple>

#include "drawing/model/FormatManager.h"
#include "drawing/model/Shape.h"

namespace qro_drawing {

// The formats that a shape has of its own, in the pools of its document: without those that it
// takes from the theme.
class ShapeFormats {
public:
    // Both must outlive this.
    ShapeFormats(Shape& shape, const FormatManager& pools) : shape_(shape), pools_(pools) {}

    Shape& GetShape() const { return shape_; }

    // Null for none.
    template <typename Format>
    const Format* Get() const {
        const auto& place = GetPlace<Format>();
        const auto& pool = (pools_.*place.pool)();
        const int index = (shape_.*place.get)();
        // An index of -1, or one past the pool's end, counts as no format.
        return index >= 0 && index < pool.GetSize() ? pool.Get(index) : nullptr;
    }

    template <typename Format>
    void Set(const Format& format) const {
        const auto& place = GetPlace<Format>();
        (shape_.*place.set)((pools_.*place.pool)().Register(format));
    }

    template <typename Format>
    void Clear() const {
        (shape_.*GetPlace<Format>().set)(-1);
    }

    // Changes a copy of the format, or a new one. The shape keeps what it has if nothing differs.
    template <typename Format, typename Change>
    void Modify(const Change& change) const {
        const Format* current = Get<Format>();
        // Works on a copy, since a cloned shape holds the same index and must not change along
        // with this one. If the shape has no format and the change leaves the default value,
        // nothing is registered and it still has none.
        const Format before = current ? *current : Format();
        Format format = before;
        change(format);
        if (!(format == before))
            Set(format);
    }

private:
    template <typename Format>
    struct Place {
        qro_common::Storage<Format>& (FormatManager::*pool)() const;
        int (Shape::*get)() const;
        void (Shape::*set)(int index);
    };

    template <typename Format>
    static const Place<Format>& GetPlace();

    Shape& shape_;
    const FormatManager& pools_;
};

template <typename Format>
const ShapeFormats::Place<Format>& ShapeFormats::GetPlace() {
// With FillFormat as Name this picks GetFillFormats, GetFillFormatIndex and SetFillFormatIndex.
#define QRO_PLACE(Record, Name)                                                          \
    Place<Record> {                                                                      \
        &FormatManager::Get##Name##s, &Shape::Get##Name##Index, &Shape::Set##Name##Index \
    }
    static constexpr std::tuple PLACES{
        QRO_PLACE(qro_common::FillFormat, FillFormat),
        QRO_PLACE(qro_common::LineFormat, LineFormat),
        QRO_PLACE(qro_common::OuterShadowFormat, OuterShadowFormat),
        QRO_PLACE(qro_common::InnerShadowFormat, InnerShadowFormat),
        QRO_PLACE(qro_common::ReflectionFormat, ReflectionFormat),
        QRO_PLACE(qro_common::GlowFormat, GlowFormat),
        QRO_PLACE(qro_common::SoftEdgeFormat, SoftEdgeFormat),
        QRO_PLACE(qro_common::Scene3dFormat, Scene3dFormat),
        QRO_PLACE(qro_common::Sp3dFormat, Sp3dFormat),
        QRO_PLACE(ImageFormat, ImageFormat),
        QRO_PLACE(TextFormat, TextFormat),
        QRO_PLACE(GeoTextFormat, GeoTextFormat),
    };
#undef QRO_PLACE
    // Looking up by type compiles only if the type is in the table exactly once, so a new format
    // needs a line above.
    return std::get<Place<Format>>(PLACES);
}

}  // namespace qro_drawing
