#pragma once

#include <map>
#include <optional>
#include <string>

#include "base/xml/XMLSubtreeReader.h"
#include "drawing/filter/ShapeStack.h"
#include "drawing/filter/drawingml/ShapeFormatReader.h"
#include "drawing/filter/drawingml/ShapeGeometryReader.h"

namespace qro_drawing {
class IDrawingContainer;
}

namespace qro_drawing_filter {

class DrawingMLFilterContext;

// Makes shapes of DrawingML elements, which the readers of parts hand over. A shape belongs to the
// drawing container from its start on.
class DrawingMLHandler : public ShapeFormatReader, public qro_xml::XMLSubtreeReader {
public:
    using Relationships = std::map<std::u16string, std::u16string>;

    explicit DrawingMLHandler(DrawingMLFilterContext& context);

    void StartElement(std::u16string_view localName, qro_xml::XMLAttributes& attributes) override;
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
    void Save() override {
        shapes_.Save();
        link_.clear();
        tooltip_.clear();
        isDecorative_ = false;
        locksAspect_ = false;
    }
    void Restore() override { shapes_.Restore(); }

protected:
    qro_drawing::Shape* GetFormattedShape() const override { return GetCurrentShape(); }
    // What stands outside of the properties of a shape is dropped.
    void TakeFill(const qro_common::FillFormat& fill) override;
    void TakeLine(const qro_common::LineFormat& line) override;
    int FindImage(const std::u16string& relationshipId) const override;
    void TakeLinkedPicture(const std::u16string& relationshipId) override;
    void TakeDrawingOf(int picture, const std::u16string& relationshipId) override;
    bool IsOwnPicture() const override { return place_.inPicture && !place_.inShapeProperties; }
    const qro_common::FormatScheme* GetFormatScheme() const override;
    // The last word on how the text lies in the shape.
    virtual void CompleteTextFormat(qro_drawing::TextFormat&) {}

    DrawingMLFilterContext& context_;

private:
    using Element = ElementRow<DrawingMLHandler>;
    static const Element* Find(std::u16string_view localName);

    // Which elements are open.
    struct Place {
        bool inNames = false;
        bool inPicture = false;
        bool inGraphicFrame = false;
        bool inShapeProperties = false;
        bool inTransform = false;
        bool inEastAsianFlow = false;
    };

    qro_drawing::AutoShape* GetAutoShape() const;
    // The part that a relationship names; null when there is none.
    const std::u16string* FindPart(const std::u16string* relationshipId) const;

    void StartSp(const Attributes& attributes);
    void EndSp();
    void StartGrpSp(const Attributes& attributes);
    void EndGrpSp();
    void StartPic(const Attributes& attributes);
    void EndPic();
    void StartCxnSp(const Attributes& attributes);
    void EndCxnSp() { PoPShape(); }
    void StartGraphicFrame(const Attributes& attributes);
    void EndGraphicFrame();
    void StartChart(const Attributes& attributes);
    void EndChart();
    void StartRelIds(const Attributes& attributes);

    void StartCNvPr(const Attributes& attributes);
    void EndCNvPr() { place_.inNames = false; }
    void StartHlinkClick(const Attributes& attributes);
    void StartDecorative(const Attributes& attributes);
    void StartCNvSpPr(const Attributes& attributes);
    void StartSpPr(const Attributes& attributes);
    void EndSpPr();
    void StartSpLocks(const Attributes& attributes);
    void StartGraphicFrameLocks(const Attributes& attributes);
    void StartGrpFill(const Attributes& attributes);
    void StartXfrm(const Attributes& attributes);
    void EndXfrm();
    void StartOff(const Attributes& attributes);
    void StartExt(const Attributes& attributes);
    void StartChOff(const Attributes& attributes);
    void StartChExt(const Attributes& attributes);
    void StartPrstGeom(const Attributes& attributes);
    void StartCustGeom(const Attributes& attributes);

    void StartBodyPr(const Attributes& attributes);
    void EndBodyPr();
    void StartSpAutoFit(const Attributes& attributes);
    void StartTxXfrm(const Attributes& attributes);

    qro_drawing::IDrawingContainer* drawingContainer_ = nullptr;
    Relationships* relationships_ = nullptr;
    ShapeStack shapes_;
    ShapeGeometryReader geometry_;
    Place place_;
    std::optional<qro_drawing::TextFormat> textFormat_;  // while it is read
    // Of the shape that comes next.
    std::u16string link_;
    std::u16string tooltip_;
    bool isDecorative_ = false;
    bool locksAspect_ = false;
};

}  // namespace qro_drawing_filter
