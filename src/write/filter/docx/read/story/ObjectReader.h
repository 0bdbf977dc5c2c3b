#pragma once

#include <string>

#include "openxml/RelationshipMap.h"
#include "write/filter/docx/read/DocxElementTable.h"

namespace qro_write {
class Document;
}

namespace qro_write_filter {

class DocxFilterContext;
class DrawingReader;
class FieldReader;
class StoryText;

// Reads VML pictures, embedded objects, which are fields in a story, and the background of the
// pages.
class ObjectReader {
public:
    using RelationshipMap = qro_filter_import_openxml::RelationshipMap;

    // The relationships are those of the part, or null.
    ObjectReader(StoryText& text, FieldReader& fields, DrawingReader& drawings,
                 qro_write::Document& document, const DocxFilterContext& context,
                 const RelationshipMap* relationships)
        : text_(text),
          fields_(fields),
          drawings_(drawings),
          document_(document),
          context_(context),
          relationships_(relationships) {}

    // Also of objects.
    QRO_DOCX_START(Pict);
    QRO_DOCX_END(Pict);
    QRO_DOCX_START(OLEObject);
    QRO_DOCX_END(OLEObject);
    QRO_DOCX_START(FieldCodes);
    QRO_DOCX_END(FieldCodes);

    // The colour of the pages, and the shape that fills them.
    QRO_DOCX_START(Background);
    QRO_DOCX_START(BackgroundShape);
    QRO_DOCX_END(BackgroundShape);

private:
    StoryText& text_;
    FieldReader& fields_;
    DrawingReader& drawings_;
    qro_write::Document& document_;
    const DocxFilterContext& context_;
    const RelationshipMap* const relationships_;
    // Of the field of the object being read.
    std::u16string instruction_;
};

}  // namespace qro_write_filter
