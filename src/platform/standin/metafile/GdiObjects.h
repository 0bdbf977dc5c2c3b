#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "platform/standin/metafile/Dib.h"
#include "platform/standin/skia/SkColor.h"
#include "platform/standin/skia/SkPoint.h"

/// What a metafile creates, selects and draws with. Lengths are in its own units.

struct GdiPen {
    /// The low four bits of a pen's style.
    enum Line : uint32_t {
        kSolid = 0,
        kDash = 1,
        kDot = 2,
        kDashDot = 3,
        kDashDotDot = 4,
        kNone = 5,
        kInsideFrame = 6,
        kUserDashes = 7,
        kEveryOtherPixel = 8,
    };
    static constexpr uint32_t kLineMask = 0xF;
    static constexpr uint32_t kCapMask = 0xF00;
    static constexpr uint32_t kSquareCap = 0x100;
    static constexpr uint32_t kFlatCap = 0x200;
    static constexpr uint32_t kJoinMask = 0xF000;
    static constexpr uint32_t kBevelJoin = 0x1000;
    static constexpr uint32_t kMiterJoin = 0x2000;

    uint32_t style = kSolid;
    /// 0 is the thinnest line.
    float width = 0;
    SkColor color = 0xFF000000;
    std::vector<float> dashes = {};
};

struct GdiBrush {
    enum Style : uint32_t {
        kSolid = 0,
        kNone = 1,
        kHatched = 2,
        kPattern = 3,
        kDibPattern = 5,
        kGradient = 0x100
    };

    uint32_t style = kSolid;
    SkColor color = 0xFFFFFFFF;
    uint32_t hatch = 0;
    Dib pattern = {};
    /// Its two colours are those of the text and its background.
    bool isStencil = false;
    /// A gradient runs from one end to the other.
    std::array<SkPoint, 2> ends = {};
    SkColor endColor = 0;
};

struct GdiFont {
    static constexpr uint8_t kSymbolCharset = 2;
    static constexpr int32_t kBoldWeight = 600;

    /// Negative for the size of the letters, positive for that of a line, 0 for any.
    float height = 0;
    /// Tenths of a degree, counterclockwise.
    int32_t escapement = 0;
    int32_t weight = 400;
    bool italic = false;
    bool underline = false;
    bool strikeOut = false;
    uint8_t charset = 0;
    std::string name = {};
};

/// Palettes and regions keep their places, but nothing is drawn with them.
using GdiObject = std::variant<std::monostate, GdiPen, GdiBrush, GdiFont>;

/// 0x00BBGGRR, as metafiles store colours.
constexpr SkColor GdiColor(uint32_t color) {
    return 0xFF000000 | (color & 0xFF) << 16 | (color & 0xFF00) | (color >> 16 & 0xFF);
}
