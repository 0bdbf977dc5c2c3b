/*
 * Declares the writer of a theme: colours, fonts and formats each have a method of their own, and
 * fills and lines have one each besides the method for formats. The four overrides plug these
 * steps into the exporter of a DOCX part that the class derives from. All of the output goes to
 * one XML writer that is passed in from outside.
 */
#pragma once

#include <string_view>

#include "common/colors/FontScheme.h"
#include "write/filter/docx/write/DocxFileExporter.h"

namespace qro_common {
class ColorScheme;
class FormatScheme;
}  // namespace qro_common
namespace qro_drawing {
class FormatManager;
}
namespace qro_drawing_filter {
class ShapeFormatExporter;
}
namespace qro_write {
class Document;
}
namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

// Writes the theme in force.
class ThemeFileExporter final : public DocxFileExporter {
public:
    ThemeFileExporter(const qro_write::Document& document,
                      qro_drawing_filter::ShapeFormatExporter& shapes, qro_xml::XMLWriter& xml);

    void InitNamespace() override;
    void ExportPart() override;
    void StartDocument() override;
    void EndDocument() override;

private:
    void WriteClrScheme(const qro_common::ColorScheme& colors);
    void WriteFontScheme(const qro_common::FontScheme& fonts);
    void WriteFonts(std::string_view name, const qro_common::FontScheme::Fonts& fonts);
    // The effects, and the fills of backgrounds, are always the same. The scheme may be null.
    void WriteFmtScheme(const qro_common::FormatScheme* formats);
    void WriteFillStyleLst(const qro_common::FormatScheme* formats);
    void WriteLnStyleLst(const qro_common::FormatScheme* formats);

    // These four are references, not copies, so the document, its formats, the shape exporter and
    // the XML writer must outlive this exporter.
    const qro_write::Document& document_;
    const qro_drawing::FormatManager& formats_;
    qro_drawing_filter::ShapeFormatExporter& shapes_;
    qro_xml::XMLWriter& xml_;
};

}  // namespace qro_write_filter
