/*
 * Maps shapes and watermarks to the flat fields of their host classes. Rectangles and insets
 * nested in a shape are reached through within, and two small converters deal with values that
 * can't go over as they are. As elsewhere, the tuples only describe; the HostRecord members in
 * JniConvertUtil use them.
 */
#pragma once

#include "platform/jni/HostColor.h"
#include "platform/jni/HostRecord.h"
#include "write/ctrl/layout/query/ShapeInfo.h"
#include "write/ctrl/queries/WaterMarkQueries.h"

namespace qro_ni {

// Works both ways, because the wrap type of a shape can also come back from the host as a number.
struct WrapTypeCode {
    using Type = qro_write::ShapePositionValue::WrapType;

    // The host gets the enumerator's own value, so reordering the enum changes what the host is
    // told.
    static jint ToHost(Type type) { return type; }
    static Type ToEngine(jint code) {
        // Holds only while INLINE is the lowest enumerator, TOP_AND_BOTTOM the highest and none is
        // missing between them. A code of TOP_AND_BOTTOM + 1 fails the second test and becomes
        // INLINE.
        const bool isKnown = code >= Type::INLINE && code <= Type::TOP_AND_BOTTOM;
        return isKnown ? static_cast<Type>(code) : Type::INLINE;
    }
};

// The first step of a path that within completes: bounds, then x, ends up in mX.
inline constexpr auto SHAPE_BOUNDS = &qro_write_ctrl::ShapeInfo::bounds;
inline constexpr auto SHAPE_CROP = &qro_write_ctrl::ShapeInfo::crop;

// Position and size go over as they are. A shape at x 10 with width 30 has mX 10 and mW 30,
// whereas Bounds would give a right edge of 40.
inline constexpr std::tuple SHAPE_FIELDS = {
    field("mType", &qro_write_ctrl::ShapeInfo::type),
    field("mParentId", &qro_write_ctrl::ShapeInfo::parentId),
    field("mContainerId", &qro_write_ctrl::ShapeInfo::containerId),
    field("mZOrder", &qro_write_ctrl::ShapeInfo::zOrder),
    field("mId", &qro_write_ctrl::ShapeInfo::id),
    field<WrapTypeCode>("mWrapType", &qro_write_ctrl::ShapeInfo::wrapType),
    field("mTextFlow", &qro_write_ctrl::ShapeInfo::textFlow),
    field("mX", within(SHAPE_BOUNDS, &qro_graphics::Rect::x)),
    field("mY", within(SHAPE_BOUNDS, &qro_graphics::Rect::y)),
    field("mW", within(SHAPE_BOUNDS, &qro_graphics::Rect::width)),
    field("mH", within(SHAPE_BOUNDS, &qro_graphics::Rect::height)),
    field<ReadByHost>("mExtentW", &qro_write_ctrl::ShapeInfo::extentWidth),
    field<ReadByHost>("mExtentH", &qro_write_ctrl::ShapeInfo::extentHeight),
    field("mCropTop", within(SHAPE_CROP, &qro_graphics::Insets::top)),
    field("mCropLeft", within(SHAPE_CROP, &qro_graphics::Insets::left)),
    field("mCropBottom", within(SHAPE_CROP, &qro_graphics::Insets::bottom)),
    field("mCropRight", within(SHAPE_CROP, &qro_graphics::Insets::right)),
    field("mDeg", &qro_write_ctrl::ShapeInfo::rotation),
    field("mFlipH", &qro_write_ctrl::ShapeInfo::flippedHorizontally),
    field("mFlipV", &qro_write_ctrl::ShapeInfo::flippedVertically),
    field("mLockAspectRatio", &qro_write_ctrl::ShapeInfo::aspectRatioLocked),
    field("mRotateOK", &qro_write_ctrl::ShapeInfo::rotationAllowed),
    field("mHasTextbox", &qro_write_ctrl::ShapeInfo::hasTextBox),
    field("mIsGrpSp", &qro_write_ctrl::ShapeInfo::isGroup),
    field("mIsInTextbox", &qro_write_ctrl::ShapeInfo::inTextBox),
    field("mIsWaterMark", &qro_write_ctrl::ShapeInfo::isWatermark),
    field("mIsEmbeddedObject", &qro_write_ctrl::ShapeInfo::isEmbeddedObject),
};

struct ReversedColor {
    // There is no way back to an engine colour here, unlike WrapTypeCode.
    static jint ToHost(uint32_t color) { return toHostColor(color); }
};

// The exists field has no member behind it. Its value is computed for the host, and there is
// nowhere to store one that is read.
inline constexpr std::tuple WATERMARK_FIELDS = {
    // There is no record of a watermark that isn't there.
    field<ReadByHost>("exists", [](const auto&) { return true; }),
    field("isPicture", &qro_write_ctrl::WaterMarkInfo::isPicture),
    field("isRotate", &qro_write_ctrl::WaterMarkInfo::isRotate),
    field("isTransient", &qro_write_ctrl::WaterMarkInfo::isTransient),
    field<TextIfAny>("text", &qro_write_ctrl::WaterMarkInfo::text),
    field<TextIfAny>("fontName", &qro_write_ctrl::WaterMarkInfo::fontName),
    field("fontSize", &qro_write_ctrl::WaterMarkInfo::fontSize),
    field<ReversedColor>("fontColor", &qro_write_ctrl::WaterMarkInfo::fontColor),
    field("scale", &qro_write_ctrl::WaterMarkInfo::scale),
};

}  // namespace qro_ni
