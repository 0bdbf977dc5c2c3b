#pragma once

#include "base/NonCopyable.h"
#include "common/Storage.h"
#include "common/shapes/FillFormat.h"
#include "common/shapes/GlowFormat.h"
#include "common/shapes/InnerShadowFormat.h"
#include "common/shapes/LineFormat.h"
#include "common/shapes/OuterShadowFormat.h"
#include "common/shapes/ReflectionFormat.h"
#include "common/shapes/Scene3dFormat.h"
#include "common/shapes/SoftEdgeFormat.h"
#include "common/shapes/Sp3dFormat.h"
#include "drawing/model/GeoTextFormat.h"
#include "drawing/model/ImageFormat.h"
#include "drawing/model/InkFormat.h"
#include "drawing/model/TextFormat.h"

namespace qro_drawing {

// The interning pools of a document's shape formats. Shapes refer to the records by index, -1 for
// none.
class FormatManager : public qro_base::NonCopyable {
    // Pools are shared by all who read a document: a constant manager also gives them for adding.
#define QRO_POOL(Record, Name, member)               \
public:                                              \
    qro_common::Storage<Record>& Get##Name() const { \
        return member;                               \
    }                                                \
                                                     \
private:                                             \
    mutable qro_common::Storage<Record> member;

    // clang-format off
    QRO_POOL(qro_common::FillFormat, FillFormats, fillFormats_)
    QRO_POOL(qro_common::LineFormat, LineFormats, lineFormats_)
    QRO_POOL(qro_common::OuterShadowFormat, OuterShadowFormats, outerShadowFormats_)
    QRO_POOL(qro_common::InnerShadowFormat, InnerShadowFormats, innerShadowFormats_)
    QRO_POOL(qro_common::ReflectionFormat, ReflectionFormats, reflectionFormats_)
    QRO_POOL(qro_common::GlowFormat, GlowFormats, glowFormats_)
    QRO_POOL(qro_common::SoftEdgeFormat, SoftEdgeFormats, softEdgeFormats_)
    QRO_POOL(qro_common::Scene3dFormat, Scene3dFormats, scene3dFormats_)
    QRO_POOL(qro_common::Sp3dFormat, Sp3dFormats, sp3dFormats_)
    QRO_POOL(ImageFormat, ImageFormats, imageFormats_)
    QRO_POOL(TextFormat, TextFormats, textFormats_)
    QRO_POOL(GeoTextFormat, GeoTextFormats, geoTextFormats_)
    QRO_POOL(InkFormat, InkFormats, inkFormats_)
    // clang-format on
#undef QRO_POOL
};

}  // namespace qro_drawing
