#pragma once

#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/model/Forward.h"

namespace qro_common {
class Color;
class ColorScheme;
}  // namespace qro_common

namespace qro_write_ctrl {

// Collects what the looks of some shapes have in common.
class ShapeStatusReader {
public:
    explicit ShapeStatusReader(const qro_write::Document& document);

    // A group counts with its shapes, but keeps its own type.
    void Add(const qro_drawing::Shape& shape);
    // As in a new record before the first shape.
    const ShapeFormatStatus& GetStatus() const { return status_; }

private:
    void Add(const qro_drawing::Shape& shape, int type);
    ShapeFormatStatus Read(const qro_drawing::Shape& shape) const;
    void ReadFill(const qro_drawing::Shape& shape, ShapeFormatStatus& status) const;
    void ReadLine(const qro_drawing::Shape& shape, ShapeFormatStatus& status) const;
    void ReadShadow(ShapeFormatStatus& status) const;
    void ReadSoftEffects(ShapeFormatStatus& status) const;
    // As the host has it.
    int GetColor(const qro_common::Color& color, const qro_common::Color* placeholder) const;

    const qro_drawing::FormatManager& formats_;
    const qro_common::ColorScheme* colors_;  // may be null
    qro_drawing_ctrl::FormatResolveHandler resolver_;
    ShapeFormatStatus status_;
    bool started_ = false;
};

}  // namespace qro_write_ctrl
