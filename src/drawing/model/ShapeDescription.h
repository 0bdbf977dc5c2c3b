#pragma once

#include <memory>
#include <string>
#include <utility>

#include "drawing/model/Shape.h"

namespace qro_common {
class OleData;
}

namespace qro_drawing {

// What a shape shows, for people who can't see it, what it leads to, and what only other programs
// make of it.
class ShapeDescription final : public ClientData {
public:
    std::u16string name;  // which other programs list; empty when no file gave one
    std::u16string title;
    std::u16string text;
    std::u16string link;      // the address that a click opens
    std::u16string tooltip;   // what the link shows before the click
    std::u16string source;    // the address of a picture that isn't in the document
    bool decorative = false;  // there is nothing to tell about the shape

    int textColumns = 0;  // 0 for a text box that doesn't say; the text is laid out in one
    float textColumnGap = 0;

    std::shared_ptr<const void> chart;  // what the host keeps of a chart, for all its copies
    // The embedded object that a member of a group shows, or did before it was ungrouped. Others
    // stand in a field that has it.
    std::shared_ptr<const qro_common::OleData> object;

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
        Change(shape, [&](ShapeDescription& description) {
            if (title)
                description.title = *title;
            if (text)
                description.text = *text;
        });
    }
    static void SetName(Shape& shape, const std::u16string& name) {
        Change(shape, [&](ShapeDescription& description) { description.name = name; });
    }
    static void SetDecorative(Shape& shape) {
        Change(shape, [](ShapeDescription& description) { description.decorative = true; });
    }
    static void SetLink(Shape& shape, const std::u16string& address,
                        const std::u16string& tooltip = {}) {
        Change(shape, [&](ShapeDescription& description) {
            description.link = address;
            description.tooltip = tooltip;
        });
    }
    static void SetSource(Shape& shape, const std::u16string& address) {
        Change(shape, [&](ShapeDescription& description) { description.source = address; });
    }
    static void SetTextColumns(Shape& shape, int count, float gap) {
        Change(shape, [&](ShapeDescription& description) {
            description.textColumns = count;
            description.textColumnGap = gap;
        });
    }
    static void SetChart(Shape& shape, std::shared_ptr<const void> chart) {
        Change(shape, [&](ShapeDescription& description) { description.chart = std::move(chart); });
    }
    static void SetObject(Shape& shape, std::shared_ptr<const qro_common::OleData> object) {
        Change(shape,
               [&](ShapeDescription& description) { description.object = std::move(object); });
    }

private:
    template <typename Function>
    static void Change(Shape& shape, Function change) {
        std::unique_ptr<ShapeDescription> description(Get(shape).Clone());
        change(*description);
        shape.SetClientData(description.release());
    }
};

}  // namespace qro_drawing
