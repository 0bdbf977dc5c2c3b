/*
 * Writes the effect list, the 3D scene and the 3D body of a shape as DrawingML. WriteEffects
 * starts from the shape and looks its format indices up in the document's pools, while
 * WriteScene3d and WriteSp3d are handed their record directly. Elements are scope objects: one
 * opens where it is constructed and closes at the end of its block, so braces and the order of
 * declarations decide the nesting. Attributes have to go out before the first child of their
 * element. WriteColor puts its colour into whichever element is open at that moment.
 */
#include "base/xml/XMLWriter.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"
#include "drawing/filter/drawingml/DrawingMLWords.h"
#include "drawing/filter/drawingml/ShapeFormatExporter.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/IDrawingGroupContainer.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_filter {

using qro_common::Scene3dFormat;
using qro_common::Sp3dFormat;
using qro_drawing::Shape;
using qro_graphics::Point3d;
using qro_xml::XMLElement;

namespace {

// The effect that the index stands for; null when there is none or when it is switched off.
template <typename Format>
const Format* FindEnabled(const qro_common::Storage<Format>& formats, int index) {
    const Format* format = qro_common::Find(formats, index);
    return format && format->GetEnabled() ? format : nullptr;
}

int ToInteger(float value) {
    return qro_base::SaturateToInt(std::round(value));
}

}  // namespace

// The schema defines the effect list as a sequence, so the order here is fixed: glow, inner
// shadow, outer shadow, reflection, soft edge. A new effect has to go in at its place in that
// sequence.
void ShapeFormatExporter::WriteEffects(const Shape& shape) {
    const qro_drawing::FormatManager& formats = shapes_.GetFormatManager();
    const qro_xml::XMLOptionalElement list(xml_, "a:effectLst");
    if (const auto* glow = FindEnabled(formats.GetGlowFormats(), shape.GetGlowFormatIndex())) {
        // The element lives until the end of this block, so the colour lands inside it and the tag
        // is closed before the next effect begins.
        const XMLElement element(xml_, "a:glow", "rad", glow->GetRadius());
        WriteColor(glow->GetColor());
    }
    if (const auto* shadow =
            FindEnabled(formats.GetInnerShadowFormats(), shape.GetInnerShadowFormatIndex())) {
        const XMLElement element(xml_, "a:innerShdw", "blurRad", shadow->GetBlurRadius(), "dist",
                                 shadow->GetDistance(), "dir", shadow->GetDirection());
        WriteColor(shadow->GetColor());
    }
    if (const auto* shadow =
            FindEnabled(formats.GetOuterShadowFormats(), shape.GetOuterShadowFormatIndex())) {
        // Lengths, angles and skews go out as the record holds them; only the two scales pass
        // through ToPercentage. The alignment indexes its table directly, so the table has to keep
        // the order of the alignment values.
        const XMLElement element(
            xml_, "a:outerShdw", "blurRad", shadow->GetBlurRadius(), "dist", shadow->GetDistance(),
            "dir", shadow->GetDirection(), "sx", ToPercentage(shadow->GetXScale()), "sy",
            ToPercentage(shadow->GetYScale()), "kx", shadow->GetXSkew(), "ky", shadow->GetYSkew(),
            "algn", words::ALIGNMENTS[shadow->GetAlignment()], "rotWithShape",
            shadow->GetRotateWithShape());
        WriteColor(shadow->GetColor());
    }
    if (const auto* mirror =
            FindEnabled(formats.GetReflectionFormats(), shape.GetReflectionFormatIndex())) {
        // A reflection has no colour of its own, so a single call writes it whole and no scope is
        // needed.
        xml_.Empty("a:reflection", "blurRad", mirror->GetBlurRadius(), "stA",
                   ToPercentage(mirror->GetStartAlpha()), "stPos",
                   ToPercentage(mirror->GetStartPosition()), "endA",
                   ToPercentage(mirror->GetEndAlpha()), "endPos",
                   ToPercentage(mirror->GetEndPosition()), "dist", mirror->GetDistance(), "dir",
                   mirror->GetDirection(), "fadeDir", mirror->GetFadeDirection(), "sx",
                   ToPercentage(mirror->GetXScale()), "sy", ToPercentage(mirror->GetYScale()), "kx",
                   mirror->GetXSkew(), "ky", mirror->GetYSkew(), "algn",
                   words::ALIGNMENTS[mirror->GetAlignment()], "rotWithShape",
                   mirror->GetRotateWithShape());
    }
    if (const auto* edge =
            FindEnabled(formats.GetSoftEdgeFormats(), shape.GetSoftEdgeFormatIndex()))
        xml_.Empty("a:softEdge", "rad", edge->GetRadius());
}

// There is no scene without a camera and a light.
void ShapeFormatExporter::WriteScene3d(const Scene3dFormat& scene) {
    using qro_common::Scene3DValue;
    // Shared by the camera and the light. The record holds angles as floats, but the file takes
    // whole numbers.
    const auto writeRotation = [this](float latitude, float longitude, float revolution) {
        xml_.Empty("a:rot", "lat", ToInteger(latitude), "lon", ToInteger(longitude), "rev",
                   ToInteger(revolution));
    };
    // The anchor is a place and names its coordinates x, y, z; the two vectors name theirs dx, dy,
    // dz. The point (1, 2, 3) gives x=1, y=2, z=3 for a:anchor, but dx=1, dy=2, dz=3 for a:norm.
    const auto writePoint = [this](std::string_view name, const Point3d& point) {
        const bool isPlace = name == "a:anchor";
        xml_.Empty(name, isPlace ? "x" : "dx", ToInteger(point.x), isPlace ? "y" : "dy",
                   ToInteger(point.y), isPlace ? "z" : "dz", ToInteger(point.z));
    };
    const XMLElement element(xml_, "a:scene3d");
    {
        // The camera's preset is required, so a scene that has no camera style gets the
        // orthographic front view.
        const int style = scene.GetCameraStyle() != Scene3DValue::CAMERA_NONE
                              ? scene.GetCameraStyle()
                              : Scene3DValue::CAMERA_ORTHOGRAPHIC_FRONT;
        // The table is read one below the style, so style 1 takes entry 0. The replacement above
        // keeps CAMERA_NONE away from this index.
        const XMLElement camera(xml_, "a:camera", "prst", words::CAMERAS[style - 1]);
        if (scene.HasCameraFieldOfView())
            xml_.Attribute("fov", ToInteger(scene.GetCameraFieldOfView()));
        if (scene.HasCameraZoom())
            xml_.Attribute("zoom", ToInteger(scene.GetCameraZoom()));
        // Comes after the field of view and the zoom, because a:rot is a child and no attribute of
        // the camera can follow it.
        writeRotation(scene.GetCameraLatitude(), scene.GetCameraLongitude(),
                      scene.GetCameraRevolution());
    }
    {
        // Unlike the camera's preset, both light values index their tables without an offset.
        const XMLElement light(xml_, "a:lightRig", "rig",
                               words::LIGHT_RIGS[scene.GetLightRigStyle()], "dir",
                               words::LIGHT_RIG_DIRECTIONS[scene.GetLightRigDirectionStyle()]);
        // The rotation is optional for the light, but a:rot needs all three angles. One that is
        // set therefore brings the other two along, with whatever their getters return.
        if (scene.HasLightRigLatitude() || scene.HasLightRigLongitude() ||
            scene.HasLightRigRevolution())
            writeRotation(scene.GetLightRigLatitude(), scene.GetLightRigLongitude(),
                          scene.GetLightRigRevolution());
    }
    // A backdrop is only valid whole, with anchor, normal and up vector in this order, so a single
    // one that is set causes all three to be written.
    if (scene.HasBackdropAnchor() || scene.HasBackdropNormal() || scene.HasBackdropUpVector()) {
        const XMLElement backdrop(xml_, "a:backdrop");
        writePoint("a:anchor", scene.GetBackdropAnchor());
        writePoint("a:norm", scene.GetBackdropNormal());
        writePoint("a:up", scene.GetBackdropUpVector());
    }
}

void ShapeFormatExporter::WriteSp3d(const Sp3dFormat& solid) {
    using qro_common::Sp3DValue;
    // A bevel without a style is left out, even if it has a width and a height.
    const auto writeBevel = [this](std::string_view name, int style, int width, int height) {
        if (style != Sp3DValue::BEVEL_NONE)
            xml_.Empty(name, "w", width, "h", height, "prst", words::BEVELS[style]);
    };
    const auto writeColor = [this](std::string_view name, const qro_common::Color& color) {
        const XMLElement element(xml_, name);
        WriteColor(color);
    };
    const XMLElement element(xml_, "a:sp3d");
    // These attributes belong to the start tag of a:sp3d and must precede the bevels and colours.
    // What isn't set is left out, so the defaults of the format apply.
    if (solid.HasShapeDepth())
        xml_.Attribute("z", ToInteger(solid.GetShapeDepth()));
    if (solid.HasExtrusionHeight())
        xml_.Attribute("extrusionH", ToInteger(solid.GetExtrusionHeight()));
    if (solid.HasContourWidth())
        xml_.Attribute("contourW", ToInteger(solid.GetContourWidth()));
    if (solid.GetMaterialStyle() != Sp3DValue::MATERIAL_NONE)
        xml_.Attribute("prstMaterial", words::MATERIALS[solid.GetMaterialStyle()]);
    // The children follow the sequence of the schema: top bevel, bottom bevel, extrusion colour,
    // contour colour.
    writeBevel("a:bevelT", solid.GetTopBevelStyle(), solid.GetTopBevelWidth(),
               solid.GetTopBevelHeight());
    writeBevel("a:bevelB", solid.GetBottomBevelStyle(), solid.GetBottomBevelWidth(),
               solid.GetBottomBevelHeight());
    if (solid.HasExtrusionColor())
        writeColor("a:extrusionClr", solid.GetExtrusionColor());
    if (solid.HasContourColor())
        writeColor("a:contourClr", solid.GetContourColor());
}

}  // namespace qro_drawing_filter
