#pragma once

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/NonCopyable.h"
#include "base/xml/XMLSubtreeReader.h"
#include "drawing/filter/ShapeStack.h"
#include "drawing/filter/drawingml/ElementTable.h"
#include "drawing/filter/vml/VMLLayoutHandler.h"
#include "drawing/filter/vml/VMLShapeInfo.h"

namespace qro_drawing {
class AutoShape;
class FormatManager;
class GeoTextFormat;
class IDrawingContainer;
class Shape;
class TextFormat;
}  // namespace qro_drawing

namespace qro_drawing_filter {

// Makes shapes of VML elements, which the readers of parts hand over. A shape belongs to the
// drawing container from its start on.
class VMLHandler : public qro_base::NonCopyable, public qro_xml::XMLSubtreeReader {
public:
    using Relationships = std::map<std::u16string, std::u16string>;
    using ShapeMap = std::map<std::u16string, qro_drawing::Shape*>;

    VMLHandler(VMLFilterContext& context, VMLLayoutHandler& layoutHandler);

    void StartElement(std::u16string_view localName, qro_xml::XMLAttributes& attributes) override;
    void EndElement(std::u16string_view localName) override;

    // Forgets what the part before has left: container, relationships, open shapes. Shape types
    // stay.
    void Reset();
    // Where new shapes go; without a container none are made.
    void SetDrawingContainer(qro_drawing::IDrawingContainer* container) {
        drawingContainer_ = container;
    }
    // Those of the part being read, or null. Not owned.
    void SetRelationships(Relationships* relationships) { relationships_ = relationships; }

    // The shape being read. After the end of a top-level shape it is still that shape.
    qro_drawing::Shape* GetCurrentShape() const { return shapes_.GetCurrent(); }
    void Save() override;
    void Restore() override;

    // The shapes of all parts so far, by their "id".
    const ShapeMap& GetShapesById() const { return shapesById_; }
    // The text boxes that go on in another, by the "id" of that one.
    const ShapeMap& GetNextTextBoxes() const { return nextTextBoxes_; }

    // The page background, which is a shape without an outline.
    void StartBackground() { PushShape(false); }
    void EndBackground() { PopShape(); }

private:
    using Attributes = qro_xml::XMLAttributes;
    using Element = ElementRow<VMLHandler>;
    static const Element* Find(std::u16string_view localName);

    // What is open in one picture.
    struct Work {
        // One for each open shape.
        std::vector<VMLShapeInfo> shapes;
        // The shape type being read; its elements are for no shape. Null outside.
        VMLShapeInfo* shapeType = nullptr;
        // Fills may hold one more with the same name, which extends them.
        int fillDepth = 0;
    };

    void PushShape(bool group);
    void PopShape();
    // What elements inside a shape, or a shape type, add to; null outside.
    VMLShapeInfo* GetShapeInfo();
    // The shape that they change; null inside a shape type.
    qro_drawing::Shape* GetOpenShape() const;
    // The same if it brings its own outline, which then is there.
    qro_drawing::AutoShape* GetCustomShape() const;
    // The index of the picture that a relationship names; -1 when there is none.
    int FindImage(const Attributes& attributes) const;

    // Shapes.
    qro_drawing::AutoShape* OpenAutoShape(const Attributes& attributes);
    void ReadShape(const Attributes& attributes);
    void CopyShapeType(const std::u16string& reference);
    void StartShapeType(const Attributes& attributes);
    void EndShapeType();
    void StartShape(const Attributes& attributes);
    void StartGroup(const Attributes& attributes);
    void StartRect(const Attributes& attributes);
    void StartRoundRect(const Attributes& attributes);
    void StartOval(const Attributes& attributes);
    void StartLine(const Attributes& attributes);
    void StartPolyLine(const Attributes& attributes);
    void StartArc(const Attributes& attributes);
    void StartCurve(const Attributes& attributes);
    void StartNamedShape(const Attributes& attributes);
    void StartFormulas(const Attributes& attributes);
    void StartF(const Attributes& attributes);
    void StartPath(const Attributes& attributes);
    void StartLock(const Attributes& attributes);
    void StartWrap(const Attributes& attributes);

    // Paint.
    // Sets a flag that only a word like "f" or "false" takes back.
    static void ReadFlag(const Attributes& attributes, std::u16string_view name, bool& flag);
    // Those of a shape. The width is for lines that don't say how wide they are.
    void ReadPaint(const Attributes& attributes, float lineWidth);
    void ReadFreeformPaint(const Attributes& attributes, float lineWidth);
    void ReadStroke(const Attributes& attributes, float lineWidth);
    static void ReadLine(const Attributes& attributes, std::u16string_view on,
                         std::u16string_view color, std::u16string_view weight, VMLShapeInfo& info);
    void StartFill(const Attributes& attributes);
    void EndFill();
    void ExtendFill(const Attributes& attributes, qro_common::FillFormat& fill) const;
    void SetPattern(const qro_common::Color& fore, const qro_common::Color& back, int image,
                    qro_common::FillFormat& fill) const;
    void SetPicture(int image, qro_common::ImageFill::Mode mode, bool rotates,
                    qro_common::FillFormat& fill) const;
    void StartStroke(const Attributes& attributes);
    void StartBorderTop(const Attributes& attributes);
    void StartShadow(const Attributes& attributes);
    void StartImageData(const Attributes& attributes);

    // Texts.
    void StartTextBox(const Attributes& attributes);
    void HandleTextBoxStyle(std::u16string_view style, qro_drawing::TextFormat& format);
    void StartTextPath(const Attributes& attributes);
    void HandleGeoTextBoxStyle(std::u16string_view style, qro_drawing::GeoTextFormat& format) const;

    VMLFilterContext& context_;
    VMLLayoutHandler& layoutHandler_;
    const qro_drawing::FormatManager& formats_;
    CssTable css_;
    qro_drawing::IDrawingContainer* drawingContainer_ = nullptr;
    Relationships* relationships_ = nullptr;
    ShapeStack shapes_;
    Work work_;
    std::vector<Work> savedWork_;
    std::unordered_map<std::u16string, VMLShapeInfo> shapeTypes_;
    ShapeMap shapesById_;
    ShapeMap nextTextBoxes_;
};

}  // namespace qro_drawing_filter
