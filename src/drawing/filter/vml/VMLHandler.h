#pragma once

#include <map>
#include <string>

#include "base/xml/XMLHandler.h"
#include "base/xml/XMLSubtreeReader.h"
#include "common/colors/ColorValue.h"
#include "drawing/filter/ShapeStack.h"
#include "drawing/filter/vml/VMLElements.h"
#include "drawing/filter/vml/VMLLayoutHandler.h"

namespace qro_drawing {
class IDrawingContainer;
class Shape;
}  // namespace qro_drawing

namespace qro_drawing_filter {

// Makes shapes of VML elements, which the readers of parts hand over. A shape belongs to the
// drawing container from its start on.
class VMLHandler : public qro_xml::XMLHandler, public qro_xml::XMLSubtreeReader {
public:
    using Attributes = qro_xml::XMLAttributes;
    using Relationships = std::map<std::u16string, std::u16string>;
    using ShapeMap = std::map<std::u16string, qro_drawing::Shape*>;

    VMLHandler(VMLFilterContext& context, VMLLayoutHandler& layoutHandler);
    ~VMLHandler() override;

    void StartDocument() override {}
    void EndDocument() override {}
    void StartTag(std::u16string&, std::u16string&, Attributes&) override {}
    void EndTag(std::u16string&, std::u16string&) override {}
    void Text(std::u16string&) override {}

    // Calls the operation of the element, which is named after it.
    void StartElement(std::u16string_view localName, Attributes& attributes) override;
    void EndElement(std::u16string_view localName) override;

    // Forgets what the part before has left: container, relationships, open shapes.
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
    void PushShape(bool group);
    void PopShape() { shapes_.Pop(); }
    // Makes the innermost open shape the current one, or none.
    void TopShape() { shapes_.SetCurrent(shapes_.GetTop()); }
    void Save() override { shapes_.Save(); }
    void Restore() override { shapes_.Restore(); }

    // The shapes of all parts so far, by their "id".
    const ShapeMap& GetShapesById() const { return shapesById_; }
    // The text boxes that go on in another, by the "id" of that one.
    const ShapeMap& GetNextTextBoxes() const { return nextTextBoxes_; }
    // Forgets a shape that is about to be deleted.
    void ForgetShape(const qro_drawing::Shape& shape);

    qro_common::ColorValue::Rgb HandleRgbColor(const std::u16string& value) const;

    // The page background, without the arguments of an element.
    void StartBackground() { PushShape(false); }
    void EndBackground() { PopShape(); }
    void StartGroup(std::u16string& prefix, std::u16string& localName, Attributes& attributes);
    void EndGroup(std::u16string& prefix, std::u16string& localName);
    void StartRect(std::u16string& prefix, std::u16string& localName, Attributes& attributes);
    void EndRect(std::u16string& prefix, std::u16string& localName);
    void StartTextBox(std::u16string& prefix, std::u16string& localName, Attributes& attributes);
    void EndTextBox(std::u16string&, std::u16string&) {}
    void StartWrap(std::u16string& prefix, std::u16string& localName, Attributes& attributes);

    void StartFill(std::u16string&, std::u16string&, Attributes&) {}
    void EndFill(std::u16string&, std::u16string&) {}
    void StartPath(std::u16string&, std::u16string&, Attributes&) {}
    void EndPath(std::u16string&, std::u16string&) {}
    void StartF(std::u16string&, std::u16string&, Attributes&) {}
    void EndF(std::u16string&, std::u16string&) {}
    void StartShadow(std::u16string&, std::u16string&, Attributes&) {}
    void EndShadow(std::u16string&, std::u16string&) {}

#define QRO_DECLARE_SHAPE(name, Name)                                            \
    void Start##Name(std::u16string&, std::u16string&, Attributes& attributes) { \
        OpenShape(attributes, false);                                            \
    }                                                                            \
    void End##Name(std::u16string&, std::u16string&) {                           \
        PopShape();                                                              \
    }
#define QRO_DECLARE_START(name, Name) \
    void Start##Name(std::u16string&, std::u16string&, Attributes&) {}
#define QRO_DECLARE_BOTH(name, Name) \
    QRO_DECLARE_START(name, Name)    \
    void End##Name(std::u16string&, std::u16string&) {}
    QRO_VML_SHAPE_ELEMENTS(QRO_DECLARE_SHAPE)
    QRO_VML_ELEMENTS(QRO_DECLARE_BOTH)
    QRO_VML_EMPTY_ELEMENTS(QRO_DECLARE_START)
#undef QRO_DECLARE_SHAPE
#undef QRO_DECLARE_START
#undef QRO_DECLARE_BOTH

private:
    void OpenShape(const Attributes& attributes, bool group);

    VMLFilterContext& context_;
    VMLLayoutHandler& layoutHandler_;
    VMLLayoutHandler::CssTable css_;
    qro_drawing::IDrawingContainer* drawingContainer_ = nullptr;
    Relationships* relationships_ = nullptr;
    ShapeStack shapes_;
    ShapeMap shapesById_;
    ShapeMap nextTextBoxes_;
};

}  // namespace qro_drawing_filter
