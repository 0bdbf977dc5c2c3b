#pragma once

#include <optional>
#include <span>
#include <variant>
#include <vector>

#include "platform/standin/metafile/GdiObjects.h"
#include "platform/standin/metafile/RecordReader.h"
#include "platform/standin/skia/SkBitmap.h"
#include "platform/standin/skia/SkPath.h"

/// What EMF+ records keep under a number and draw with.

/// Everything when there is no path.
struct EmfPlusRegion {
    std::optional<SkPath> path;
};

/// Where text stands in its frame.
struct EmfPlusTextFormat {
    enum Alignment : uint32_t { kNear = 0, kCenter = 1, kFar = 2 };

    uint32_t across = kNear;
    uint32_t down = kNear;
};

using EmfPlusObject = std::variant<std::monostate, GdiPen, GdiBrush, GdiFont, SkPath, SkBitmap,
                                   EmfPlusRegion, EmfPlusTextFormat>;

/// The pixels of a unit at the 96 dots of an inch that these records count with.
float EmfPlusPixelsPerUnit(uint32_t unit);

/// How the points of a record are stored.
enum class EmfPlusPoints { floats, shorts, steps };
std::vector<SkPoint> EmfPlusReadPoints(RecordReader& record, size_t count, EmfPlusPoints kind);

/// Nothing for kinds that aren't drawn with.
EmfPlusObject EmfPlusReadObject(uint32_t kind, std::span<const uint8_t> bytes);
