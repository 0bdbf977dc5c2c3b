#pragma once

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/shapes/Scene3DValue.h"
#include "common/shapes/ShapeFormatDefaults.h"

namespace qro_common {

// The camera, light and backdrop of a shape drawn in three dimensions. Angles are 60000ths of a
// degree, the zoom 1000ths of a percent.
class Scene3dFormat : public qro_base::Clonable, public Existent32 {
public:
    Scene3dFormat* Clone() const override { return new Scene3dFormat(*this); }
    void Reset() { *this = Scene3dFormat(); }

    auto operator<=>(const Scene3dFormat&) const = default;

    // Sets the camera angles to those of the preset camera. Zoom and light stay.
    void InitCameraStyleDefaultValue();

    // clang-format off
    QRO_FORMAT_PROPERTY(0, qro_graphics::Point3d, BackdropAnchor, backdropAnchor_,
                        DEFAULT_BACKDROP_ANCHOR)
    QRO_FORMAT_PROPERTY(1, qro_graphics::Point3d, BackdropNormal, backdropNormal_,
                        DEFAULT_BACKDROP_NORMAL)
    QRO_FORMAT_PROPERTY(2, qro_graphics::Point3d, BackdropUpVector, backdropUpVector_,
                        DEFAULT_BACKDROP_UP_VECTOR)
    QRO_FORMAT_PROPERTY(3, Scene3DValue::CameraStyle, CameraStyle, cameraStyle_,
                        Scene3DValue::CAMERA_NONE)
    QRO_FORMAT_PROPERTY(4, float, CameraFieldOfView, cameraFieldOfView_, 0)
    QRO_FORMAT_PROPERTY(5, float, CameraZoom, cameraZoom_, 0)
    QRO_FORMAT_PROPERTY(6, float, CameraLatitude, cameraLatitude_, 0)
    QRO_FORMAT_PROPERTY(7, float, CameraLongitude, cameraLongitude_, 0)
    QRO_FORMAT_PROPERTY(8, float, CameraRevolution, cameraRevolution_, 0)
    QRO_FORMAT_PROPERTY(9, Scene3DValue::LightRigStyle, LightRigStyle, lightRigStyle_,
                        Scene3DValue::LIGHT_RIG_BALANCED)
    QRO_FORMAT_PROPERTY(10, Scene3DValue::LightRigDirectionStyle,
                        LightRigDirectionStyle, lightRigDirectionStyle_,
                        Scene3DValue::LIGHT_RIG_DIRECTION_B)
    QRO_FORMAT_PROPERTY(11, float, LightRigLatitude, lightRigLatitude_, 0)
    QRO_FORMAT_PROPERTY(12, float, LightRigLongitude, lightRigLongitude_, 0)
    QRO_FORMAT_PROPERTY(13, float, LightRigRevolution, lightRigRevolution_, 0)
    // clang-format on
};

}  // namespace qro_common
