#pragma once

#include <map>
#include <memory>
#include <string>

#include "base/xml/XMLHandler.h"
#include "base/xml/XMLSubtreeReader.h"
#include "common/shapes/FillFormat.h"
#include "common/shapes/GradientFill.h"
#include "common/shapes/LineFormat.h"
#include "drawing/filter/ShapeStack.h"
#include "drawing/filter/drawingml/DrawingMLElements.h"
#include "drawing/model/TextFormat.h"

namespace qro_drawing {
class IDrawingContainer;
class Shape;
}  // namespace qro_drawing

namespace qro_drawing_filter {

class DrawingMLFilterContext;

// Makes shapes of DrawingML elements, which the readers of parts hand over. A shape belongs to the
// drawing container from its start on.
class DrawingMLHandler : public qro_xml::XMLHandler, public qro_xml::XMLSubtreeReader {
public:
    using Attributes = qro_xml::XMLAttributes;
    using Relationships = std::map<std::u16string, std::u16string>;

    // Which record a colour element fills.
    enum COLOR_TARGET : int { NO_COLOR = 0, PICTURE_FILL = 1, SHAPE_FILL = 2, SHAPE_LINE = 3 };

    explicit DrawingMLHandler(DrawingMLFilterContext& context);
    ~DrawingMLHandler() override;

    void StartDocument() override {}
    void EndDocument() override {}
    void StartTag(std::u16string&, std::u16string&, Attributes&) override {}
    void EndTag(std::u16string&, std::u16string&) override {}
    void Text(std::u16string&) override {}

    // Calls the operation of the element, which is named after it.
    void StartElement(std::u16string_view localName, Attributes& attributes) override;
    void EndElement(std::u16string_view localName) override;

    // Forgets what the part before has left: container, relationships, shapes.
    void Reset();
    // Where new shapes go; without a container none are made.
    qro_drawing::IDrawingContainer* GetDrawingContainer() const { return drawingContainer_; }
    void SetDrawingContainer(qro_drawing::IDrawingContainer* container) {
        drawingContainer_ = container;
    }
    // Those of the part being read, or null. Not owned.
    Relationships* GetRelationships() const { return relationships_; }
    void SetRelationships(Relationships* relationships) { relationships_ = relationships; }

    // The shape being read. After the end of a top-level shape it is still that shape.
    qro_drawing::Shape* GetCurrentShape() const { return shapes_.GetCurrent(); }
    void SetCurrentShape(qro_drawing::Shape* shape) { shapes_.SetCurrent(shape); }
    // The innermost open shape, or null.
    qro_drawing::Shape* GetTopShape() const { return shapes_.GetTop(); }
    void PushShape(bool group);
    void PoPShape() { shapes_.Pop(); }
    void Save() override { shapes_.Save(); }
    void Restore() override { shapes_.Restore(); }

    void StartSp(std::u16string& prefix, std::u16string& localName, Attributes& attributes);
    void EndSp(std::u16string& prefix, std::u16string& localName);
    void StartGrpSp(std::u16string& prefix, std::u16string& localName, Attributes& attributes);
    void EndGrpSp(std::u16string& prefix, std::u16string& localName);
    void StartSpTree(std::u16string&, std::u16string&, Attributes&) { PushShape(true); }
    void EndSpTree(std::u16string&, std::u16string&) { PoPShape(); }
    void StartPic(std::u16string& prefix, std::u16string& localName, Attributes& attributes);
    void EndPic(std::u16string& prefix, std::u16string& localName);
    void StartChart(std::u16string& prefix, std::u16string& localName, Attributes& attributes);
    void EndChart(std::u16string& prefix, std::u16string& localName);
    void StartRelIds(std::u16string& prefix, std::u16string& localName, Attributes& attributes);

    void StartFill(std::u16string&, std::u16string&, Attributes&) {}
    void EndFill(std::u16string&, std::u16string&) {}
    void StartPath(std::u16string&, std::u16string&, Attributes&) {}
    void EndPath(std::u16string&, std::u16string&) {}
    void StartRect(std::u16string&, std::u16string&, Attributes&) {}
    void EndRect(std::u16string&, std::u16string&) {}
    void StartSchemeClr(std::u16string&, std::u16string&, Attributes&) {}
    void EndSchemeClr(std::u16string&, std::u16string&) {}
    void StartSrgbClr(std::u16string&, std::u16string&, Attributes&) {}
    void EndSrgbClr(std::u16string&, std::u16string&) {}

    virtual void EndLn(std::u16string&, std::u16string&) {}
    virtual void EndSolidFill(std::u16string&, std::u16string&) {}
    virtual void EndBlipFill(std::u16string&, std::u16string&) {}
    virtual void EndGradFill(std::u16string&, std::u16string&) {}
    virtual void EndBodyPr(std::u16string&, std::u16string&) {}

#define QRO_DECLARE_SHAPE(name, Name)                                 \
    void Start##Name(std::u16string&, std::u16string&, Attributes&) { \
        PushShape(false);                                             \
    }                                                                 \
    void End##Name(std::u16string&, std::u16string&) {                \
        PoPShape();                                                   \
    }
#define QRO_DECLARE_START(name, Name) \
    void Start##Name(std::u16string&, std::u16string&, Attributes&) {}
#define QRO_DECLARE_BOTH(name, Name) \
    QRO_DECLARE_START(name, Name)    \
    void End##Name(std::u16string&, std::u16string&) {}
    QRO_DRAWINGML_SHAPE_ELEMENTS(QRO_DECLARE_SHAPE)
    QRO_DRAWINGML_ELEMENTS(QRO_DECLARE_BOTH)
    QRO_DRAWINGML_EMPTY_ELEMENTS(QRO_DECLARE_START)
#undef QRO_DECLARE_SHAPE
#undef QRO_DECLARE_START
#undef QRO_DECLARE_BOTH

protected:
    DrawingMLFilterContext& context_;
    qro_drawing::IDrawingContainer* drawingContainer_ = nullptr;
    Relationships* relationships_ = nullptr;
    ShapeStack shapes_;

    // The records being read; null outside their elements.
    std::unique_ptr<qro_common::FillFormat> fill_;
    std::unique_ptr<qro_common::GradientFill> gradient_;
    std::unique_ptr<qro_common::LineFormat> line_;
    std::unique_ptr<qro_drawing::TextFormat> textFormat_;
    bool inGradient_ = false;
    COLOR_TARGET colorTarget_ = NO_COLOR;
};

}  // namespace qro_drawing_filter
