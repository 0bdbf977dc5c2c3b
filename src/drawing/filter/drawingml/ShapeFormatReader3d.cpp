/*
 * Collects the 3D settings of a shape while its XML is read. A scene (camera, light rig, backdrop)
 * and a set of solid properties (depth, material, bevels) each build up in an optional record of
 * work_. The opening element of each creates the record, child elements fill it in, and the
 * closing element passes it to Finish with a pool of formats and the Shape setter for an index.
 * Children that come without their record change nothing in it, so the opening handler has to run
 * first.
 */
#include "drawing/filter/drawingml/ShapeFormatReader.h"

#include "drawing/filter/drawingml/DrawingMLValueImporter.h"
#include "drawing/filter/drawingml/PropertyReader.h"

namespace qro_drawing_filter {

using namespace qro_common;
using qro_drawing::Shape;
using qro_graphics::Point3d;
using qro_xml::XMLAttribute;
using Words = DrawingMLValueImporter;

namespace {

// The names are parameters because an anchor spells its coordinates x, y, z and the two vectors
// spell theirs dx, dy, dz. A coordinate that is absent counts as 0.
Point3d ReadPoint(const qro_xml::XMLAttributes& attributes, std::u16string_view x,
                  std::u16string_view y, std::u16string_view z) {
    const auto read = [&](std::u16string_view name) {
        const std::u16string* value = XMLAttribute::FindValue(attributes, name);
        return value ? static_cast<float>(ReadNumber(*value)) : 0;
    };
    return {read(x), read(y), read(z)};
}

}  // namespace

void ShapeFormatReader::StartScene3d(const Attributes&) {
    // Starts from a fresh scene, so nothing from an earlier one carries over.
    work_.scene3d.emplace();
}

void ShapeFormatReader::EndScene3d() {
    Finish(work_.scene3d, formats_.GetScene3dFormats(), &Shape::SetScene3dFormatIndex);
}

// The preset camera has a place of its own, from which the other attributes differ.
void ShapeFormatReader::StartCamera(const Attributes& attributes) {
    // Set before the scene is checked, so that the flag follows the element itself and EndCamera
    // can clear it in either case.
    work_.inCamera = true;
    if (!work_.scene3d)
        return;
    const PropertyReader read(attributes, *work_.scene3d);
    read.Word(u"prst", &Scene3dFormat::SetCameraStyle, &Words::GetPresetCameraType);
    // Has to stand between the preset's name and the numbers: it goes by the style just set, and a
    // field of view or zoom given in the file must come after the defaults to win over them.
    work_.scene3d->InitCameraStyleDefaultValue();
    read.Number(u"fov", &Scene3dFormat::SetCameraFieldOfView);
    read.Number(u"zoom", &Scene3dFormat::SetCameraZoom);
}

void ShapeFormatReader::EndCamera() {
    work_.inCamera = false;
}

void ShapeFormatReader::StartLightRig(const Attributes& attributes) {
    if (!work_.scene3d)
        return;
    const PropertyReader read(attributes, *work_.scene3d);
    read.Word(u"rig", &Scene3dFormat::SetLightRigStyle, &Words::GetLightRigType);
    read.Word(u"dir", &Scene3dFormat::SetLightRigDirectionStyle, &Words::GetLightRigDirectionType);
}

void ShapeFormatReader::StartRot(const Attributes& attributes) {
    if (!work_.scene3d)
        return;
    const PropertyReader read(attributes, *work_.scene3d);
    // The same rotation element occurs within the camera and within the light rig. Only the flag
    // held between StartCamera and EndCamera tells which of them the three angles belong to.
    if (work_.inCamera) {
        read.Number(u"lat", &Scene3dFormat::SetCameraLatitude);
        read.Number(u"lon", &Scene3dFormat::SetCameraLongitude);
        read.Number(u"rev", &Scene3dFormat::SetCameraRevolution);
    } else {
        read.Number(u"lat", &Scene3dFormat::SetLightRigLatitude);
        read.Number(u"lon", &Scene3dFormat::SetLightRigLongitude);
        read.Number(u"rev", &Scene3dFormat::SetLightRigRevolution);
    }
}

void ShapeFormatReader::StartAnchor(const Attributes& attributes) {
    if (work_.scene3d)
        work_.scene3d->SetBackdropAnchor(ReadPoint(attributes, u"x", u"y", u"z"));
}

void ShapeFormatReader::StartNorm(const Attributes& attributes) {
    if (work_.scene3d)
        work_.scene3d->SetBackdropNormal(ReadPoint(attributes, u"dx", u"dy", u"dz"));
}

void ShapeFormatReader::StartUp(const Attributes& attributes) {
    if (work_.scene3d)
        work_.scene3d->SetBackdropUpVector(ReadPoint(attributes, u"dx", u"dy", u"dz"));
}

void ShapeFormatReader::StartSp3d(const Attributes& attributes) {
    // The new record stays open until EndSp3d, so that bevels and the extrusion and contour
    // colours can still reach it.
    const PropertyReader read(attributes, work_.sp3d.emplace());
    read.Number(u"z", &Sp3dFormat::SetShapeDepth);
    read.Word(u"prstMaterial", &Sp3dFormat::SetMaterialStyle, &Words::GetPresetMaterialType);
    read.Number(u"contourW", &Sp3dFormat::SetContourWidth);
    read.Number(u"extrusionH", &Sp3dFormat::SetExtrusionHeight);
}

void ShapeFormatReader::EndSp3d() {
    Finish(work_.sp3d, formats_.GetSp3dFormats(), &Shape::SetSp3dFormatIndex);
}

void ShapeFormatReader::StartBevelT(const Attributes& attributes) {
    if (!work_.sp3d)
        return;
    // The circle is the bevel for an element that names no preset. It is set first, so that a prst
    // attribute can replace it.
    work_.sp3d->SetTopBevelStyle(Sp3DValue::BEVEL_CIRCLE);
    const PropertyReader read(attributes, *work_.sp3d);
    read.Word(u"prst", &Sp3dFormat::SetTopBevelStyle, &Words::GetBevelPresetType);
    read.Number(u"h", &Sp3dFormat::SetTopBevelHeight);
    read.Number(u"w", &Sp3dFormat::SetTopBevelWidth);
}

void ShapeFormatReader::StartBevelB(const Attributes& attributes) {
    if (!work_.sp3d)
        return;
    // As for the top bevel, the default goes in before the attributes are read.
    work_.sp3d->SetBottomBevelStyle(Sp3DValue::BEVEL_CIRCLE);
    const PropertyReader read(attributes, *work_.sp3d);
    read.Word(u"prst", &Sp3dFormat::SetBottomBevelStyle, &Words::GetBevelPresetType);
    read.Number(u"h", &Sp3dFormat::SetBottomBevelHeight);
    read.Number(u"w", &Sp3dFormat::SetBottomBevelWidth);
}

}  // namespace qro_drawing_filter
