#pragma once

#include <memory>
#include <string>

#include "drawing/model/Shape.h"

namespace qro_drawing {

// What a shape shows, for people who can't see it.
class ShapeDescription final : public ClientData {
public:
    std::u16string title;
    std::u16string text;

    ShapeDescription* Clone() const override { return new ShapeDescription(*this); }

    // An empty one for a shape that has none.
    static const ShapeDescription& Get(const Shape& shape) {
        static const ShapeDescription none;
        const auto* description = dynamic_cast<const ShapeDescription*>(shape.GetClientData());
        return description ? *description : none;
    }
    // Null stands for what the shape has already.
    static void Set(Shape& shape, const std::u16string* title, const std::u16string* text) {
        if (!title && !text)
            return;
        std::unique_ptr<ShapeDescription> description(Get(shape).Clone());
        if (title)
            description->title = *title;
        if (text)
            description->text = *text;
        shape.SetClientData(description.release());
    }
};

}  // namespace qro_drawing
