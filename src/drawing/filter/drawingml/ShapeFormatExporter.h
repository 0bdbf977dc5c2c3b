#pragma once

#include <string_view>

#include "base/NonCopyable.h"

namespace qro_common {
class Color;
class FillFormat;
class GradientFill;
class ImageFill;
class LineFormat;
class PatternFill;
class Scene3dFormat;
class Sp3dFormat;
}  // namespace qro_common
namespace qro_drawing {
class IDrawingGroupContainer;
class Image;
class ImageFormat;
class Shape;
class ShapeStyle;
}  // namespace qro_drawing
namespace qro_filter_import_openxml {
class OpenXMLExportRelsManager;
}
namespace qro_graphics {
struct Insets;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_drawing_filter {

// Writes the formats of shapes: colours, fills, lines, pictures and effects. Themes have them too.
class ShapeFormatExporter : public qro_base::NonCopyable {
public:
    using Relations = qro_filter_import_openxml::OpenXMLExportRelsManager;

    ShapeFormatExporter(qro_xml::XMLWriter& xml, const qro_drawing::IDrawingGroupContainer& shapes)
        : xml_(xml), shapes_(shapes) {}

    void WriteColor(const qro_common::Color& color);
    // Without the relations of its part a fill shows its colour in place of a picture.
    void WriteFill(const qro_common::FillFormat& fill, Relations* relations);
    // A line that has a style takes from the theme what it doesn't say itself.
    void WriteLine(const qro_common::LineFormat& line, bool hasStyle);

    // All that the shape has of its own.
    void WriteFormats(const qro_drawing::Shape& shape, Relations& relations);
    // What the shape takes from the theme.
    void WriteStyle(const qro_drawing::ShapeStyle& style);

    // One without a picture when there is none.
    const qro_drawing::ImageFormat& GetImageFormat(int index) const;
    // Null when there is none.
    const qro_drawing::Image* FindImage(int imageFormat) const;
    // The picture that a shape shows, with all that was done to it.
    void WriteImage(int imageFormat, const std::u16string& source, Relations& relations);

private:
    void WriteGradientFill(const qro_common::GradientFill& gradient);
    void WritePatternFill(const qro_common::PatternFill& pattern);
    void WriteImageFill(const qro_common::ImageFill& fill, Relations& relations);
    void WriteBlip(int imageFormat, float alpha, const std::u16string& source,
                   Relations& relations);
    // The parts are those of a whole in which the sides count.
    void WriteSides(std::string_view name, const qro_graphics::Insets& sides, float parts);
    void WriteImageEffect(const qro_drawing::ImageFormat& image);
    // What only newer programs know. The picture is the id of its relationship.
    void WriteImageExtensions(const qro_drawing::ImageFormat& image, const std::string& picture,
                              Relations& relations);

    void WriteLineFill(const qro_common::FillFormat& fill, bool hasStyle);
    void WriteLineEnd(std::string_view name, int head, int width, int length);

    void WriteEffects(const qro_drawing::Shape& shape);
    void WriteScene3d(const qro_common::Scene3dFormat& scene);
    void WriteSp3d(const qro_common::Sp3dFormat& solid);
    void WriteStyleReference(std::string_view name, int index, const qro_common::Color& color);

    qro_xml::XMLWriter& xml_;
    const qro_drawing::IDrawingGroupContainer& shapes_;
};

}  // namespace qro_drawing_filter
