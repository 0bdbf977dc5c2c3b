/*
 * Reads the references of a shape to the styles of the theme and carries out the one for effects.
 * Line, fill and font references are only noted in the ShapeStyle that StartStyle attaches, so
 * that has to happen first. An effect reference is kept in work_ until its colour has been read,
 * and EndEffectRef then looks up the style, puts the colour in and sets the formats on the shape.
 * What the shape has of its own takes precedence.
 */
#include "drawing/filter/drawingml/ShapeFormatReader.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "drawing/filter/drawingml/PropertyReader.h"
#include "drawing/model/AutoShape.h"

namespace qro_drawing_filter {

using namespace qro_common;
using qro_drawing::Shape;
using qro_drawing::ShapeStyle;
using qro_drawing::ShapeValue;
using qro_xml::XMLAttribute;

namespace {

// Files count the styles of the theme from 1, and its background fills from 1001. Without a number
// there is none.
constexpr int BACKGROUND_FILLS = 1000;

// Turns the count from 1 into one from 0: "1" gives 0 and "3" gives 2, while "0" and a missing
// attribute both give -1 for no style.
int ReadStyleIndex(const qro_xml::XMLAttributes& attributes) {
    const std::u16string* index = XMLAttribute::FindValue(attributes, u"idx");
    return index ? static_cast<int>(ReadNumber(*index)) - 1 : -1;
}

// The shadow of the themes' effect styles.
OuterShadowFormat MakeShadow(int64_t distance, float alpha) {
    OuterShadowFormat shadow;
    Color color(ColorValue::Rgb(0, 0, 0));
    color.SetAlpha(alpha);
    shadow.SetColor(color);
    shadow.SetBlurRadius(40000);
    shadow.SetDistance(distance);
    // A direction of 5400000 / 60000 = 90 degrees, so the shadow falls straight down.
    shadow.SetDirection(5400000);
    shadow.SetRotateWithShape(false);
    return shadow;
}

Scene3dFormat MakeScene() {
    Scene3dFormat scene;
    scene.SetCameraStyle(Scene3DValue::CAMERA_ORTHOGRAPHIC_FRONT);
    // Follows the style it depends on, and goes before the angles so that they have the last word.
    scene.InitCameraStyleDefaultValue();
    scene.SetCameraLatitude(0);
    scene.SetCameraLongitude(0);
    scene.SetCameraRevolution(0);
    scene.SetLightRigStyle(Scene3DValue::LIGHT_RIG_THREE_PT);
    scene.SetLightRigDirectionStyle(Scene3DValue::LIGHT_RIG_DIRECTION_T);
    scene.SetLightRigLatitude(0);
    scene.SetLightRigLongitude(0);
    // 1200000 / 60000 = 20 degrees.
    scene.SetLightRigRevolution(1200000);
    return scene;
}

Sp3dFormat MakeBevel() {
    Sp3dFormat bevel;
    bevel.SetTopBevelStyle(Sp3DValue::BEVEL_CIRCLE);
    bevel.SetTopBevelWidth(63500);
    bevel.SetTopBevelHeight(25400);
    return bevel;
}

// The effect in the colour of the shape, where the theme leaves it open.
template <typename Format>
int Recolor(Storage<Format>& pool, int index, const Color& color) {
    const Format* format = Find(pool, index);
    // Only a colour that is the theme's placeholder gets replaced. An effect with a fixed colour
    // keeps its index, as does an index that leads to no format.
    if (!format || format->GetColor().GetKind() != Color::SCHEME ||
        format->GetColor().GetValue() != ColorValue::PLACEHOLDER)
        return index;
    // The shape's colour comes first and the theme's transforms are laid on top. If the theme asks
    // for its placeholder at 35% alpha and the reference says red, the result is red at 35%.
    Color own = color;
    for (const ColorValue::Effect& transform : format->GetColor().GetEffects())
        own.SetEffect(transform.type, transform.value);
    // Changes a copy, because the entry in the pool may serve other shapes that refer to the same
    // style with another colour.
    Format recolored = *format;
    recolored.SetColor(own);
    return pool.Register(recolored);
}

// Shapes that look solid by their lines, and the callouts, stay flat.
bool HasBevel(const Shape& shape) {
    constexpr ShapeValue::ShapeType FLAT[] = {
        ShapeValue::CUBE,
        ShapeValue::CAN,
        ShapeValue::RIBBON,
        ShapeValue::RIBBON2,
        ShapeValue::FOLDED_CORNER,
        ShapeValue::BEVEL,
        ShapeValue::VERTICAL_SCROLL,
        ShapeValue::HORIZONTAL_SCROLL,
        ShapeValue::CURVED_RIGHT_ARROW,
        ShapeValue::CURVED_LEFT_ARROW,
        ShapeValue::CURVED_UP_ARROW,
        ShapeValue::CURVED_DOWN_ARROW,
        ShapeValue::ELLIPSE_RIBBON,
        ShapeValue::ELLIPSE_RIBBON2,
    };
    const ShapeValue::ShapeType type = shape.AsAutoShape()->GetShapeType();
    // Relies on the callouts lying next to each other in ShapeType. A type put between these two
    // would count as a callout as well.
    const bool isCallout =
        type >= ShapeValue::CALLOUT1 && type <= ShapeValue::ACCENT_BORDER_CALLOUT3;
    return !isCallout && std::ranges::find(FLAT, type) == std::end(FLAT);
}

}  // namespace

void ShapeFormatReader::StartStyle(const Attributes&) {
    // A new style replaces the earlier one, so the references that follow start from nothing.
    if (Shape* shape = GetFormattedShape())
        shape->SetShapeStyle(new ShapeStyle);
}

ShapeStyle* ShapeFormatReader::GetStyle() const {
    const Shape* shape = GetFormattedShape();
    return shape ? shape->GetShapeStyle() : nullptr;
}

void ShapeFormatReader::StartLnRef(const Attributes& attributes) {
    work_.colorTarget = ColorTarget::LINE_REFERENCE;
    if (ShapeStyle* style = GetStyle())
        style->SetLineReference(ReadStyleIndex(attributes));
}

void ShapeFormatReader::StartFillRef(const Attributes& attributes) {
    work_.colorTarget = ColorTarget::FILL_REFERENCE;
    const int index = ReadStyleIndex(attributes);
    // Puts both lists on a count from 0. A reference to 1001 arrives as 1000 and becomes 0, the
    // first background fill, while 2 arrives as 1 and stays so. The style doesn't record which
    // list was meant.
    if (ShapeStyle* style = GetStyle())
        style->SetFillReference(index >= BACKGROUND_FILLS ? index - BACKGROUND_FILLS : index);
}

void ShapeFormatReader::StartFontRef(const Attributes& attributes) {
    work_.colorTarget = ColorTarget::FONT_REFERENCE;
    const std::u16string* font = XMLAttribute::FindValue(attributes, u"idx");
    // The index of a font is a word and not a number. Anything but "minor", also a missing one,
    // gives 0.
    if (ShapeStyle* style = GetStyle())
        style->SetFontReference(font && *font == u"minor" ? 1 : 0);
}

void ShapeFormatReader::StartEffectRef(const Attributes& attributes) {
    work_.colorTarget = ColorTarget::EFFECT_REFERENCE;
    // Only remembered here: the colour is a child element, and the effects can't be made before it
    // is known.
    work_.effectReference = ReadStyleIndex(attributes);
    // Clears the colour of the reference before, which would otherwise tint these effects if no
    // colour follows.
    work_.effectReferenceColor = {};
}

// The effects become the shape's own. A list that it has goes first, also an empty one.
void ShapeFormatReader::EndEffectRef() {
    // Comes before the early return, so that the target is cleared for groups and shapes without a
    // style too.
    EndColorOf();
    Shape* shape = GetFormattedShape();
    // A style exists only where there is a shape, so the check of the style also covers the use of
    // shape after it. Groups get no effects from a reference.
    if (!GetStyle() || shape->AsGroupShape())
        return;
    const FormatScheme* scheme = GetFormatScheme();
    const int index = std::exchange(work_.effectReference, -1);
    EffectStyle effects;
    // Without effect styles in the theme the usual three stand in. With them, an index outside the
    // list leaves effects as constructed, and those values are what the shape is given below.
    if (!scheme || scheme->GetEffectStyles().empty())
        effects = MakeUsualEffects(index);
    else if (index >= 0 && static_cast<size_t>(index) < scheme->GetEffectStyles().size())
        effects = scheme->GetEffectStyles()[index];

    // A shape that is the owner of an effect list keeps all five of these as they are, since an
    // empty list means no effects and not those of the theme.
    if (work_.effectListOwner != shape) {
        const Color& color = work_.effectReferenceColor;
        shape->SetOuterShadowFormatIndex(
            Recolor(formats_.GetOuterShadowFormats(), effects.outerShadow, color));
        shape->SetInnerShadowFormatIndex(
            Recolor(formats_.GetInnerShadowFormats(), effects.innerShadow, color));
        shape->SetGlowFormatIndex(Recolor(formats_.GetGlowFormats(), effects.glow, color));
        // Reflections and soft edges have no colour, so their indices are taken over unchanged.
        shape->SetReflectionFormatIndex(effects.reflection);
        shape->SetSoftEdgeFormatIndex(effects.softEdge);
    }
    // The scene and the solid properties aren't part of the effect list. Each is therefore checked
    // by itself, and one that the shape has stays while the other can still come from the theme.
    if (!shape->HasScene3dFormatIndex())
        shape->SetScene3dFormatIndex(effects.scene3d);
    if (!shape->HasSp3dFormatIndex() && HasBevel(*shape))
        shape->SetSp3dFormatIndex(effects.sp3d);
}

// Stands in for a theme without effect styles. Index 0 gets the closer, darker shadow, 1 and 2
// share another, and 2 adds a scene and a bevel. Any other index, such as the -1 for no reference,
// registers nothing.
EffectStyle ShapeFormatReader::MakeUsualEffects(int index) const {
    constexpr int EFFECT_STYLES = 3;
    EffectStyle effects;
    if (index < 0 || index >= EFFECT_STYLES)
        return effects;
    effects.outerShadow = formats_.GetOuterShadowFormats().Register(
        index == 0 ? MakeShadow(20000, 0.38f) : MakeShadow(23000, 0.35f));
    if (index == EFFECT_STYLES - 1) {
        effects.scene3d = formats_.GetScene3dFormats().Register(MakeScene());
        effects.sp3d = formats_.GetSp3dFormats().Register(MakeBevel());
    }
    return effects;
}

}  // namespace qro_drawing_filter
