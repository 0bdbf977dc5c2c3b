#pragma once

#include <memory>
#include <utility>

#include "base/ClonedPointer.h"
#include "drawing/model/Shape.h"
#include "drawing/model/ShapeValue.h"
#include "drawing/model/geometry/AdjustValue.h"

namespace qro_drawing {

class GeometryProperties;

// A shape with an outline of its own: also pictures, text boxes, ink and embedded objects.
class AutoShape final : public Shape {
public:
    AutoShape() = default;
    // With the geometry, the adjust values and the abilities of the type. `vml` chooses the
    // geometry in which VML and the binary formats count; `defaultSize` also gives the shape the
    // size of a newly drawn one.
    AutoShape(ShapeValue::ShapeType type, bool vml, bool defaultSize);

    AutoShape* Clone() const override { return new AutoShape(*this); }
    int GetTypeInfo() const override { return AUTO_SHAPE; }
    bool IsRotateOK() const override { return rotateOK_; }
    bool IsArrowOK() const override { return arrowOK_; }
    bool IsFillOK() const override { return fillOK_; }
    bool IsStrokeOK() const override { return strokeOK_; }
    bool IsShadowOK() const override { return shadowOK_; }
    bool IsAdjustable() const override { return adjustable_; }
    // Whether the geometry and the adjust values are those of VML.
    virtual bool IsVML() const { return vml_; }

    void SetRotateOK(bool ok) { rotateOK_ = ok; }
    void SetArrowOK(bool ok) { arrowOK_ = ok; }
    void SetFillOK(bool ok) { fillOK_ = ok; }
    void SetStrokeOK(bool ok) { strokeOK_ = ok; }
    void SetShadowOK(bool ok) { shadowOK_ = ok; }
    void SetAdjustable(bool adjustable) { adjustable_ = adjustable; }
    void SetVML(bool vml) { vml_ = vml; }

    // The outline of the shape's own type, or of another type, with its default adjust values.
    void InitGeometryProperties(bool vml, bool defaultSize);
    void InitGeometryProperties(bool vml, bool defaultSize, ShapeValue::ShapeType type);
    // What the shape's own type forbids or allows. What it leaves open stays as it is.
    void InitArrowOk();
    void InitFillOk();
    void InitRotateOk();

    // Shared by all shapes of the type, or by the copies of a shape that brings its own; may be
    // null.
    GeometryProperties* GetGeometry() const { return geometry_.get(); }
    void SetGeometry(std::shared_ptr<GeometryProperties> geometry) {
        geometry_ = std::move(geometry);
    }

    // Null when the shape has none. Adopts the values and deletes those before them.
    AdjustValue* GetAdjustValue() const { return adjustValue_.Get(); }
    void SetAdjustValue(AdjustValue* adjustValue) { adjustValue_.Reset(adjustValue); }

    // clang-format off
    QRO_FORMAT_FIELD(ShapeValue::ShapeType, ShapeType, shapeType_, ShapeValue::CUSTOM)
    // clang-format on

    std::shared_ptr<GeometryProperties> geometry_;
    qro_base::ClonedPointer<AdjustValue> adjustValue_;
    bool rotateOK_ = true;
    bool arrowOK_ = false;
    bool fillOK_ = true;
    bool strokeOK_ = true;
    bool shadowOK_ = true;
    bool adjustable_ = false;
    bool vml_ = false;
};

}  // namespace qro_drawing
