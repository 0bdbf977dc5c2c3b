#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "common/colors/FormatScheme.h"
#include "drawing/filter/drawingml/ShapeFormatReader.h"
#include "drawing/model/AutoShape.h"

namespace qro_drawing_filter {

// Reads the format scheme of a theme: the fills, lines and effects that shapes choose from by
// number. They go into the same pools as those of shapes. The fills of backgrounds are passed over.
class ThemeFormatReader final : public ShapeFormatReader {
public:
    explicit ThemeFormatReader(const qro_drawing::FormatManager& formats)
        : ShapeFormatReader(formats) {}

    // Begins a scheme, in place of one that was there.
    void Open(const std::u16string& name);
    // For the elements in the scheme.
    void StartElement(std::u16string_view localName, const Attributes& attributes);
    void EndElement(std::u16string_view localName);
    // The scheme is then the caller's; null when there was none.
    std::unique_ptr<qro_common::FormatScheme> TakeScheme() { return std::move(scheme_); }

private:
    enum List { NO_LIST, FILLS, LINES, EFFECTS };
    static List GetList(std::u16string_view localName);
    void TakeEffects();

    // Effects are read onto a shape that stands in for those that will have them.
    qro_drawing::Shape* GetFormattedShape() const override { return effects_.get(); }
    void TakeFill(const qro_common::FillFormat& fill) override;
    void TakeLine(const qro_common::LineFormat& line) override;
    // The pictures of a theme are not read; a fill that has one keeps its number.
    int FindImage(const std::u16string&) const override { return -1; }

    std::unique_ptr<qro_common::FormatScheme> scheme_;
    List list_ = NO_LIST;
    std::unique_ptr<qro_drawing::AutoShape> effects_;
};

}  // namespace qro_drawing_filter
