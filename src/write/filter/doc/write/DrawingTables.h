#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "common/graphics/Rect.h"
#include "drawing/filter/officeart/OfficeArtAnchor.h"
#include "drawing/filter/officeart/write/OfficeArtExporter.h"
#include "write/filter/doc/FIB.h"
#include "write/filter/doc/records/SPA.h"
#include "write/model/Forward.h"

namespace qro_base {
class SeekableOutputStream;
}

namespace qro_common {
class OleData;
}

namespace qro_write_filter {

class DocExportContext;
class DocTextWriter;

// The shapes of the document. Those that float are collected while the text is written.
class DrawingTables final : public qro_base::NonCopyable,
                            private qro_drawing_filter::IOfficeArtClientExporter {
public:
    explicit DrawingTables(DocExportContext& context);
    ~DrawingTables() override;

    // Writes what stands for a shape in the line: a picture, or a field around a shape.
    void WriteInline(const qro_write::ShapeNode& node, DocTextWriter& text);
    // The part is the main text or that of the headers, and the position counts from its start.
    // Positions ascend.
    void AddFloating(const qro_write::ShapeNode& node, FIB::TEXT part, uint32_t position);

    // The same for the result of an object's field: the file keeps that field in a text box, which
    // the picture names. False when the field has no such result, and nothing is added.
    bool AddObject(const qro_write::Field& field, FIB::TEXT part, uint32_t position);

    // A text box, and where its text ends. One without a story has the field of an object, which
    // the shape shows.
    struct Text {
        const qro_drawing::Shape* shape;
        const qro_write::Story* story;
        uint32_t end;
        const qro_common::OleData* object = nullptr;
        const qro_write::ShapeNode* node = nullptr;  // of the shape or its group
        const qro_write::Field* field = nullptr;     // null for members of groups
    };
    // The picture inside that field.
    void WriteObjectPicture(const Text& object, DocTextWriter& text);
    // Those whose shapes stand in the main text or in the headers, as the file orders them.
    // Complete when that part is written.
    const std::vector<Text>& GetTexts(FIB::TEXT part) const;
    // In the order of the texts. The end counts from the start of the part with the text boxes.
    void AddText(FIB::TEXT part, uint32_t end);

    // Comes after the text. The pictures go where the main stream stands. False when it fails.
    bool Write(qro_base::SeekableOutputStream& main);

private:
    using OfficeArtAnchor = qro_drawing_filter::OfficeArtAnchor;

    // Where a shape is anchored. Those that stand in a line are written as if they floated there.
    struct Place {
        qro_drawing::Shape* shape;
        const qro_write::ShapeNode* node;
        uint32_t position;
        bool isInline;
    };
    struct Drawing {
        std::vector<Place> places;
        std::vector<Text> texts;
    };

    void Add(const qro_write::ShapeNode& node, FIB::TEXT part, uint32_t position, bool isInline);
    void AddTexts(const qro_drawing::Shape& shape, const qro_write::ShapeNode& node,
                  Drawing& drawing);
    // A picture in the line, which the data stream holds. One that is drawn shows the whole shape.
    void WritePicture(qro_drawing::Shape& shape, bool isDrawn, const qro_write::ShapeNode& node,
                      DocTextWriter& text);

    void SetShapes(OfficeArtAnchor::Drawing drawing);
    // Numbers the texts for their boxes, and for those in which they go on. Answers how many boxes
    // each text has.
    std::vector<int32_t> NumberTexts(const Drawing& drawing);
    void WritePlaces(const Drawing& drawing, FIB::PAIR pair);
    SPA GetPlace(const Place& place) const;
    void WriteTexts(const Drawing& drawing, FIB::PAIR texts, FIB::PAIR breaks);

    // As the text has it, in twips. What is drawn takes the room that its effects need; otherwise
    // a shape on its side is as it is seen.
    qro_graphics::Rect GetBounds(qro_drawing::Shape& shape, bool isDrawn,
                                 const qro_write::ShapeNode& node) const;

    OfficeArtAnchor GetAnchor(const qro_drawing::Shape& shape) override;
    std::unique_ptr<qro_graphics::Bitmap> Draw(qro_drawing::Shape& picture) override;

    DocExportContext& context_;
    qro_drawing_filter::OfficeArtExporter exporter_;
    std::array<Drawing, 2> drawings_;  // by OfficeArtAnchor::Drawing

    // What the exporter is told of the shapes.
    std::map<const qro_drawing::Shape*, OfficeArtAnchor> anchors_;
    std::map<const qro_drawing::Shape*, uint32_t> textNumbers_;
    std::vector<std::unique_ptr<qro_drawing::Shape>> repeatedShapes_;
};

}  // namespace qro_write_filter
