/*
 * Sets up a shape from its type: the outline and default adjust values that GeometryFactory holds,
 * a first size if wanted, and whether the shape takes arrows, a fill and rotation. The constructor
 * and the short form of InitGeometryProperties pass the shape's own type to the long form, which
 * does the work and ends with the three methods for the abilities.
 */
#include "drawing/model/AutoShape.h"

#include "drawing/model/geometry/GeometryFactory.h"

namespace qro_drawing {

namespace {

// One inch, for types without a size of their own.
constexpr float DEFAULT_SIZE = 1440;

bool IsConnector(ShapeValue::ShapeType type) {
    return type >= ShapeValue::STRAIGHT_CONNECTOR1 && type <= ShapeValue::CURVED_CONNECTOR5;
}

}  // namespace

AutoShape::AutoShape(ShapeValue::ShapeType type, bool vml, bool defaultSize) : shapeType_(type) {
    InitGeometryProperties(vml, defaultSize);
}

void AutoShape::InitGeometryProperties(bool vml, bool defaultSize) {
    InitGeometryProperties(vml, defaultSize, shapeType_);
}

void AutoShape::InitGeometryProperties(bool vml, bool defaultSize, ShapeValue::ShapeType type) {
    vml_ = vml;
    geometry_ = GeometryFactory::GetInstance()->Get(type, vml);

    // A type without a preset, or with one that has no values, leaves the shape's adjust values as
    // they are.
    const Preset* const preset = GeometryFactory::FindPreset(type, vml);
    if (preset && preset->adjustValues.count > 0) {
        const Preset::AdjustValues& defaults = preset->adjustValues;
        auto* const adjustValue = new AdjustValue;
        SetAdjustValue(adjustValue);
        adjustValue->SetValues({defaults.values.begin(), defaults.values.begin() + defaults.count});
    }
    // The size of the preset wins. Otherwise the inch is set only when both measures are 0, so a
    // flat shape with just a width keeps it.
    if (defaultSize) {
        if (preset && preset->size.width > 0)
            SetSize(preset->size.width, preset->size.height);
        else if (GetBounds().width == 0 && GetBounds().height == 0)
            SetSize(DEFAULT_SIZE, DEFAULT_SIZE);
    }

    // These test shapeType_ and not `type`, so the outline of another type doesn't change the
    // abilities.
    InitArrowOk();
    InitFillOk();
    InitRotateOk();
}

void AutoShape::InitArrowOk() {
    // The ends are enumeration values, so a type inserted between them joins the range.
    const bool isCallout =
        (shapeType_ >= ShapeValue::CALLOUT1 && shapeType_ <= ShapeValue::ACCENT_BORDER_CALLOUT3) ||
        (shapeType_ >= ShapeValue::CALLOUT90 && shapeType_ <= ShapeValue::ACCENT_BORDER_CALLOUT90);
    const bool isBracket =
        shapeType_ >= ShapeValue::LEFT_BRACKET && shapeType_ <= ShapeValue::RIGHT_BRACE;
    if (shapeType_ == ShapeValue::ARC || IsConnector(shapeType_) || isCallout || isBracket)
        arrowOK_ = true;
}

void AutoShape::InitFillOk() {
    if (IsConnector(shapeType_))
        fillOK_ = false;
}

void AutoShape::InitRotateOk() {
    // A text box loses rotation only in VML, so vml_ has to be set before this runs.
    if (shapeType_ == ShapeValue::LINE || IsConnector(shapeType_) ||
        shapeType_ == ShapeValue::HOST_CONTROL || (shapeType_ == ShapeValue::TEXT_BOX && IsVML()))
        rotateOK_ = false;
}

}  // namespace qro_drawing
