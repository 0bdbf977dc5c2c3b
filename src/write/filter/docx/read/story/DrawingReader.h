#pragma once

#include <memory>
#include <string>
#include <vector>

#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/story/ShapeAnchor.h"

namespace qro_drawing {
class ShapePath;
}
namespace qro_write {
class Document;
class ShapeNode;
class Story;
}  // namespace qro_write
namespace qro_xml {
class XMLSubtreeReader;
}

namespace qro_write_filter {

class DocxFilterContext;
class StoryText;

// Reads the drawings, pictures and objects of stories: where they stand in the text. The shapes in
// them are handed over to the readers of their vocabularies.
class DrawingReader {
public:
    // An open drawing, picture or object.
    struct OpenDrawing {
        OpenDrawing(XMLVocabulary vocabulary, qro_write::Story* story)
            : vocabulary(vocabulary), story(story) {}

        // Of its shapes: DRAWINGML or VML.
        const XMLVocabulary vocabulary;
        // The story that it stands in.
        qro_write::Story* const story;
        ShapeAnchor anchor;
        // What the drawing shows. The shape's own words hold where it has none.
        std::u16string name;
        std::u16string title;
        std::u16string description;
        // How far the field of an embedded object has come.
        enum { NO_FIELD, FIELD_CODE, FIELD_RESULT } field = NO_FIELD;
    };

    DrawingReader(StoryText& text, qro_write::Document& document, DocxFilterContext& context);
    ~DrawingReader();

    void Open(XMLVocabulary vocabulary);
    // Ends the innermost drawing, whose shape must be in the text by then.
    void Close();
    void CloseAll();
    // The innermost open drawing, when its shapes are of the vocabulary; else null.
    OpenDrawing* Find(XMLVocabulary vocabulary) const;
    // The shape of the innermost drawing, or null.
    qro_drawing::Shape* GetCurrentShape() const;
    // Appends the shape of the innermost drawing to the paragraph.
    void AppendShape();
    // Called with a node that is about to be deleted. The story may be null.
    void Forget(qro_write::ShapeNode& node, qro_write::Story* story) const;

    // The elements of shapes go to the readers of their vocabularies.
    QRO_DOCX_START(DrawingML);
    QRO_DOCX_END(DrawingML);
    QRO_DOCX_START(VML);
    QRO_DOCX_END(VML);
    // A diagram in a drawing.
    QRO_DOCX_END(RelIds);

    QRO_DOCX_START(Drawing);
    QRO_DOCX_END(Drawing);
    QRO_DOCX_START(Inline);
    QRO_DOCX_START(Anchor);
    QRO_DOCX_START(Extent);
    QRO_DOCX_START(DocPr);
    QRO_DOCX_START(PositionH);
    QRO_DOCX_START(PositionV);
    QRO_DOCX_END(Position);
    QRO_DOCX_END(PosOffset);
    QRO_DOCX_START(SizeRelH);
    QRO_DOCX_START(SizeRelV);
    QRO_DOCX_END(PctSize);
    QRO_DOCX_END(PctPosHOffset);
    QRO_DOCX_END(PctPosVOffset);
    QRO_DOCX_END(Align);
    QRO_DOCX_START(WrapSquare);
    QRO_DOCX_START(WrapTight);
    QRO_DOCX_START(WrapThrough);
    QRO_DOCX_START(WrapTopAndBottom);
    QRO_DOCX_START(WrapPolygon);
    QRO_DOCX_END(WrapPolygon);
    QRO_DOCX_START(Start);
    QRO_DOCX_START(LineTo);

private:
    qro_xml::XMLSubtreeReader* GetShapeReader(XMLVocabulary vocabulary) const;
    // Where the shape of the innermost drawing stands; null outside drawings.
    qro_write::ShapePosition* GetPosition() const;
    // Whether shapes are passed over.
    bool IsTooDeep() const;
    // Ties the current top-level shape to the innermost drawing.
    void SetClientBounds();
    void OpenPosition(bool horizontal);
    void OpenSize(const XMLAttributes& attributes, bool horizontal);
    // What an element of a position holds, without the line breaks and blanks around it.
    std::u16string TakePositionText();

    StoryText& text_;
    qro_write::Document& document_;
    DocxFilterContext& context_;

    std::vector<std::unique_ptr<OpenDrawing>> drawings_;
    std::unique_ptr<qro_drawing::ShapePath> wrapPolygon_;
    std::u16string positionText_;
    bool isHorizontal_ = false;  // the position, or the size
    uint8_t sizeRelation_ = 0;
};

}  // namespace qro_write_filter
