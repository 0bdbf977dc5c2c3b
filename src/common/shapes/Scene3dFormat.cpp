/*
 * Turns a preset camera style into explicit camera angles by looking up its row in a fixed table.
 * The style has to be set first; InitCameraStyleDefaultValue then reads it and writes the angles
 * to the same object through its setters. A latitude, longitude or revolution from before is
 * overwritten, so angles that differ from the preset have to be set after the call.
 */
#include "common/shapes/Scene3dFormat.h"

#include <iterator>

namespace qro_common {

namespace {

// One row of the table, in 60000ths of a degree. Angles run from 0 to a full turn of 21600000, so
// a tilt of -20 degrees stands as 340 degrees, which is 20400000.
struct CameraAngles {
    int fieldOfView;  // 0 leaves the format's own
    int latitude;
    int longitude;
    int revolution;
};

// In the order of Scene3DValue::CameraStyle.
constexpr CameraAngles CAMERA_ANGLES[] = {
    {0, 0, 0, 0},  // none
    {0, 2123776, 18883146, 17990252},  // isometricBottomDown
    {0, 2123776, 2716853, 3609746},  // isometricBottomUp
    {0, 2100000, 2700000, 0},  // isometricLeftDown
    {0, 19500000, 2700000, 0},  // isometricLeftUp
    {0, 1080000, 3840000, 0},  // isometricOffAxis1Left
    {0, 1080000, 20039998, 0},  // isometricOffAxis1Right
    {0, 18075716, 18392744, 3458552},  // isometricOffAxis1Top
    {0, 1080000, 1560000, 0},  // isometricOffAxis2Left
    {0, 1080000, 17759998, 0},  // isometricOffAxis2Right
    {0, 18075716, 3207254, 18141448},  // isometricOffAxis2Top
    {0, 3524285, 18392744, 18141448},  // isometricOffAxis3Bottom
    {0, 20520000, 3840000, 0},  // isometricOffAxis3Left
    {0, 20520000, 20039998, 0},  // isometricOffAxis3Right
    {0, 3524285, 3207254, 3458550},  // isometricOffAxis4Bottom
    {0, 20520000, 1560000, 0},  // isometricOffAxis4Left
    {0, 20520000, 17759998, 0},  // isometricOffAxis4Right
    {0, 19500000, 18899998, 0},  // isometricRightDown
    {0, 2100000, 18899998, 0},  // isometricRightUp
    {0, 19476224, 2716853, 17990252},  // isometricTopDown
    {0, 19476224, 18883146, 3609746},  // isometricTopUp
    {0, 0, 0, 0},  // legacyObliqueBottom
    {0, 0, 0, 0},  // legacyObliqueBottomLeft
    {0, 0, 0, 0},  // legacyObliqueBottomRight
    {0, 0, 0, 0},  // legacyObliqueFront
    {0, 0, 0, 0},  // legacyObliqueLeft
    {0, 0, 0, 0},  // legacyObliqueRight
    {0, 0, 0, 0},  // legacyObliqueTop
    {0, 0, 0, 0},  // legacyObliqueTopLeft
    {0, 0, 0, 0},  // legacyObliqueTopRight
    {3900000, 0, 0, 0},  // legacyPerspectiveBottom
    {3900000, 0, 0, 0},  // legacyPerspectiveBottomLeft
    {3900000, 0, 0, 0},  // legacyPerspectiveBottomRight
    {3900000, 0, 0, 0},  // legacyPerspectiveFront
    {3900000, 0, 0, 0},  // legacyPerspectiveLeft
    {3900000, 0, 0, 0},  // legacyPerspectiveRight
    {3900000, 0, 0, 0},  // legacyPerspectiveTop
    {3900000, 0, 0, 0},  // legacyPerspectiveTopLeft
    {3900000, 0, 0, 0},  // legacyPerspectiveTopRight
    {0, 0, 0, 0},  // obliqueBottom
    {0, 0, 0, 0},  // obliqueBottomLeft
    {0, 0, 0, 0},  // obliqueBottomRight
    {0, 0, 0, 0},  // obliqueLeft
    {0, 0, 0, 0},  // obliqueRight
    {0, 0, 0, 0},  // obliqueTop
    {0, 0, 0, 0},  // obliqueTopLeft
    {0, 0, 0, 0},  // obliqueTopRight
    {0, 0, 0, 0},  // orthographicFront
    {2700000, 20400000, 0, 0},  // perspectiveAbove
    {2700000, 2358388, 860255, 20467432},  // perspectiveAboveLeftFacing
    {2700000, 2358388, 20739744, 1132569},  // perspectiveAboveRightFacing
    {2700000, 1200000, 0, 0},  // perspectiveBelow
    {2700000, 623785, 2636332, 21386788},  // perspectiveContrastingLeftFacing
    {2700000, 623785, 18963666, 213211},  // perspectiveContrastingRightFacing
    {2700000, 0, 0, 0},  // perspectiveFront
    {4800000, 487347, 2067641, 21425484},  // perspectiveHeroicExtremeLeftFacing
    {4800000, 487347, 19532356, 174516},  // perspectiveHeroicExtremeRightFacing
    {2700000, 20939024, 857581, 157609},  // perspectiveHeroicLeftFacing
    {2700000, 20939024, 20742418, 21442388},  // perspectiveHeroicRightFacing
    {2700000, 0, 1200000, 0},  // perspectiveLeft
    {2700000, 18573604, 0, 0},  // perspectiveRelaxed
    {2700000, 19490640, 0, 0},  // perspectiveRelaxedModerately
    {2700000, 0, 20400000, 0},  // perspectiveRight
};

}  // namespace

// For perspectiveAbove this sets a field of view of 2700000 (45 degrees), a latitude of 20400000
// (340 degrees), and 0 for longitude and revolution.
void Scene3dFormat::InitCameraStyleDefaultValue() {
    const int style = GetCameraStyle();
    // The style is used as an index below, so a value beyond the table must not get past here.
    // None and orthographicFront leave the present angles alone, whereas a row of zeros such as
    // legacyObliqueFront does set the three angles to 0.
    if (style <= Scene3DValue::CAMERA_NONE || style >= std::ssize(CAMERA_ANGLES) ||
        style == Scene3DValue::CAMERA_ORTHOGRAPHIC_FRONT)
        return;

    const CameraAngles& angles = CAMERA_ANGLES[style];
    // After isometricLeftUp, for one, the field of view is still the one from before.
    if (angles.fieldOfView != 0)
        SetCameraFieldOfView(static_cast<float>(angles.fieldOfView));
    // A float holds every whole number up to 16777216, and from there to twice that only the even
    // ones. The larger angles in the table are even, such as 20039998, and arrive exactly; an odd
    // one would be rounded.
    SetCameraLatitude(static_cast<float>(angles.latitude));
    SetCameraLongitude(static_cast<float>(angles.longitude));
    SetCameraRevolution(static_cast<float>(angles.revolution));
}

}  // namespace qro_common
