/*
 * Reads the effects of a shape: shadows, glow, soft edge and reflection. Each opening handler
 * creates a fresh record in work_ from the attributes, and the closing one passes it to Finish
 * with the pool for its kind and the Shape setter for the index. Shadows and glow also have a
 * colour, which comes as a child element. They therefore set work_.colorTarget on opening, so that
 * StoreColor finds the record, and take it back on closing.
 */
#include "drawing/filter/drawingml/ShapeFormatReader.h"

#include "drawing/filter/drawingml/DrawingMLValueImporter.h"
#include "drawing/filter/drawingml/PropertyReader.h"

namespace qro_drawing_filter {

using namespace qro_common;
using qro_drawing::Shape;
using Words = DrawingMLValueImporter;

void ShapeFormatReader::StartOuterShdw(const Attributes& attributes) {
    // The colour is read after this handler returns, so the target has to outlast it. EndOuterShdw
    // clears it.
    work_.colorTarget = ColorTarget::OUTER_SHADOW;
    const PropertyReader read(attributes, work_.outerShadow.emplace());
    read.Number(u"blurRad", &OuterShadowFormat::SetBlurRadius);
    read.Number(u"dist", &OuterShadowFormat::SetDistance);
    // Directions are kept in the numbers of the file, 60000 to a degree, and not turned into
    // degrees. The shadow that MakeShadow builds for the themes uses the same scale.
    read.Number(u"dir", &OuterShadowFormat::SetDirection);
    read.Word(u"algn", &OuterShadowFormat::SetAlignment, &Words::GetAlignment);
    // Scales are relative to the size of the shape and read as fractions, while the skews below
    // are angles and stay plain numbers.
    read.Fraction(u"sx", &OuterShadowFormat::SetXScale);
    read.Fraction(u"sy", &OuterShadowFormat::SetYScale);
    read.Number(u"kx", &OuterShadowFormat::SetXSkew);
    read.Number(u"ky", &OuterShadowFormat::SetYSkew);
    read.OnOff(u"rotWithShape", &OuterShadowFormat::SetRotateWithShape);
}

void ShapeFormatReader::EndOuterShdw() {
    work_.colorTarget = ColorTarget::NONE;
    // Waits for the closing element because the colour is part of the format. If it were passed on
    // at the start, the shadow would lack it.
    Finish(work_.outerShadow, formats_.GetOuterShadowFormats(), &Shape::SetOuterShadowFormatIndex);
}

void ShapeFormatReader::StartInnerShdw(const Attributes& attributes) {
    work_.colorTarget = ColorTarget::INNER_SHADOW;
    const PropertyReader read(attributes, work_.innerShadow.emplace());
    read.Number(u"blurRad", &InnerShadowFormat::SetBlurRadius);
    read.Number(u"dist", &InnerShadowFormat::SetDistance);
    read.Number(u"dir", &InnerShadowFormat::SetDirection);
}

void ShapeFormatReader::EndInnerShdw() {
    work_.colorTarget = ColorTarget::NONE;
    Finish(work_.innerShadow, formats_.GetInnerShadowFormats(), &Shape::SetInnerShadowFormatIndex);
}

void ShapeFormatReader::StartGlow(const Attributes& attributes) {
    work_.colorTarget = ColorTarget::GLOW;
    // The record must exist before its colour arrives, as SetColor drops a colour that has no
    // record to go to.
    PropertyReader(attributes, work_.glow.emplace()).Number(u"rad", &GlowFormat::SetRadius);
}

void ShapeFormatReader::EndGlow() {
    work_.colorTarget = ColorTarget::NONE;
    Finish(work_.glow, formats_.GetGlowFormats(), &Shape::SetGlowFormatIndex);
}

void ShapeFormatReader::StartSoftEdge(const Attributes& attributes) {
    // A soft edge has a radius and no colour, so no target is set here and none is cleared at the
    // end.
    PropertyReader(attributes, work_.softEdge.emplace()).Number(u"rad", &SoftEdgeFormat::SetRadius);
}

void ShapeFormatReader::EndSoftEdge() {
    Finish(work_.softEdge, formats_.GetSoftEdgeFormats(), &Shape::SetSoftEdgeFormatIndex);
}

void ShapeFormatReader::StartReflection(const Attributes& attributes) {
    // A reflection mirrors the shape itself and takes no colour of its own. The attributes are all
    // there is to read.
    const PropertyReader read(attributes, work_.reflection.emplace());
    read.Number(u"blurRad", &ReflectionFormat::SetBlurRadius);
    read.Number(u"dist", &ReflectionFormat::SetDistance);
    read.Number(u"dir", &ReflectionFormat::SetDirection);
    read.Word(u"algn", &ReflectionFormat::SetAlignment, &Words::GetAlignment);
    // The fade runs between two points, each with an opacity and a position. All four are
    // fractions, unlike the direction of the fade, which is an angle.
    read.Fraction(u"stA", &ReflectionFormat::SetStartAlpha);
    read.Fraction(u"stPos", &ReflectionFormat::SetStartPosition);
    read.Fraction(u"endA", &ReflectionFormat::SetEndAlpha);
    read.Fraction(u"endPos", &ReflectionFormat::SetEndPosition);
    read.Number(u"fadeDir", &ReflectionFormat::SetFadeDirection);
    read.Fraction(u"sx", &ReflectionFormat::SetXScale);
    read.Fraction(u"sy", &ReflectionFormat::SetYScale);
    read.Number(u"kx", &ReflectionFormat::SetXSkew);
    read.Number(u"ky", &ReflectionFormat::SetYSkew);
    read.OnOff(u"rotWithShape", &ReflectionFormat::SetRotateWithShape);
}

void ShapeFormatReader::EndReflection() {
    Finish(work_.reflection, formats_.GetReflectionFormats(), &Shape::SetReflectionFormatIndex);
}

}  // namespace qro_drawing_filter
