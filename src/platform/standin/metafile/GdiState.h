#pragma once

#include <algorithm>
#include <cmath>

#include "platform/standin/metafile/GdiObjects.h"
#include "platform/standin/metafile/RecordReader.h"
#include "platform/standin/skia/SkMatrix.h"
#include "platform/standin/skia/SkPoint.h"

/// As records store it, in six numbers.
SkMatrix GdiReadMatrix(RecordReader& record);

/// How a metafile's own units become pixels of the target.
struct GdiMapping {
    enum Mode : uint32_t {
        kPixels = 1,
        kTenthMillimetres = 2,
        kHundredthMillimetres = 3,
        kHundredthInches = 4,
        kThousandthInches = 5,
        kTwips = 6,
        kEvenScales = 7,
        kFreeScales = 8,
    };

    uint32_t mode = kPixels;
    SkPoint windowOrigin;
    SkPoint windowExtent{1, 1};
    SkPoint viewportOrigin;
    SkPoint viewportExtent{1, 1};
    /// Comes before everything else.
    SkMatrix world;
    /// From the pixels of the device that the metafile was made for.
    SkMatrix toTarget;
    /// Of that device.
    float pixelsPerMillimetre = 96 / 25.4f;

    /// From the units of pages, which `world` leads to, to those of the device.
    SkPoint scale() const;
    SkMatrix matrix() const;
};

/// Everything that a metafile can save and bring back.
struct GdiState {
    enum RasterOperation : uint32_t { kBlack = 1, kNothing = 11, kCopy = 13, kWhite = 16 };
    enum TextAlign : uint32_t {
        kUpdatePosition = 1,
        kRight = 2,
        kCenter = 6,
        kBottom = 8,
        kBaseline = 24,
    };

    GdiMapping mapping;
    GdiPen pen;
    GdiBrush brush;
    GdiFont font;
    SkPoint position;
    SkColor textColor = 0xFF000000;
    SkColor backgroundColor = 0xFFFFFFFF;
    bool isOpaque = true;
    uint32_t textAlign = 0;
    uint32_t rasterOperation = kCopy;
    bool fillsByWinding = false;
    bool arcsRunClockwise = false;
    float miterLimit = 10;
};
