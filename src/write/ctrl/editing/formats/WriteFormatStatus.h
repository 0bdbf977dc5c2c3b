#pragma once

#include <cstdint>
#include <limits>

#include "common/colors/Color.h"

namespace qro_text {
class Underline;
}

namespace qro_write_ctrl {

// What a field holds while nothing is known, and where the selection has different values.
struct FormatStatusValue {
    static constexpr int MIXED = -1;
    // For numbers that may be negative.
    static constexpr int MIXED_LENGTH = std::numeric_limits<int16_t>::min();
    static constexpr int MIXED_INDENT = std::numeric_limits<int32_t>::min();
    static constexpr int64_t MIXED_DISTANCE = std::numeric_limits<int64_t>::min();
    static constexpr float MIXED_RATIO = -100000;
};

// The character formats of a selection. Switches are 0 or 1; indices are those of the document's
// pools, with -1 for none.
struct RunFormatStatus {
    virtual ~RunFormatStatus() = default;

    int fontIndex = FormatStatusValue::MIXED;  // of the font manager
    int styleIndex = FormatStatusValue::MIXED;
    int bold = FormatStatusValue::MIXED;
    int italic = FormatStatusValue::MIXED;
    int strike = FormatStatusValue::MIXED;
    int doubleStrike = FormatStatusValue::MIXED;
    int outline = FormatStatusValue::MIXED;
    int shadow = FormatStatusValue::MIXED;
    int emboss = FormatStatusValue::MIXED;
    int emphasis = FormatStatusValue::MIXED;
    int imprint = FormatStatusValue::MIXED;
    int rightToLeft = FormatStatusValue::MIXED;
    int vertAlign = FormatStatusValue::MIXED;
    int allCaps = FormatStatusValue::MIXED;
    int smallCaps = FormatStatusValue::MIXED;
    // Points; the smallest size where they differ.
    bool fontSizeDecidable = false;
    float fontSize = -1;
    int underlineIndex = FormatStatusValue::MIXED_LENGTH;
    const qro_text::Underline* underline = nullptr;  // the pool's; null for none
    bool colorDecidable = false;
    qro_common::Color color;
    // Twips and percent.
    int spacing = FormatStatusValue::MIXED_LENGTH;
    int width = FormatStatusValue::MIXED;
    int position = FormatStatusValue::MIXED_LENGTH;
    // In the host's palette, which has no white.
    int highlightIndex = FormatStatusValue::MIXED_LENGTH;
};

// The paragraph formats of a selection; lengths are twips.
struct ParagraphFormatStatus {
    virtual ~ParagraphFormatStatus() = default;

    int align = FormatStatusValue::MIXED;
    int outlineLevel = FormatStatusValue::MIXED;
    // Where the text of the first line begins when that hangs, else of the other lines.
    int left = FormatStatusValue::MIXED_INDENT;
    int right = FormatStatusValue::MIXED_INDENT;
    int firstLine = FormatStatusValue::MIXED_LENGTH;  // negative when it hangs
    int spacingBefore = FormatStatusValue::MIXED;
    int spacingAfter = FormatStatusValue::MIXED;
    int spacingLine = FormatStatusValue::MIXED;
    int spacingRule = FormatStatusValue::MIXED;
    int templateCode = 0;  // of the list level; 0 for none, and for different ones
    int styleIndex = FormatStatusValue::MIXED;
    int dropCap = FormatStatusValue::MIXED;  // a Frame::DROP_CAP_TYPE
    int bidi = FormatStatusValue::MIXED;
};

// The looks of the selected shapes. Colours are 0xBBGGRRAA, lengths EMU, angles 60000ths of a
// degree.
struct ShapeFormatStatus {
    int fillColor = 0;
    int lineColor = 0;
    float lineWidth = FormatStatusValue::MIXED;
    int lineStyle = FormatStatusValue::MIXED;
    int lineHeadEnd = FormatStatusValue::MIXED;
    int lineTailEnd = FormatStatusValue::MIXED;
    int type = 0;              // -1 for different ones
    bool hasImageData = true;  // whether any of them shows a picture
    int isFilled = FormatStatusValue::MIXED;
    int fillType = FormatStatusValue::MIXED;
    int gradientType = FormatStatusValue::MIXED;
    int gradientAngle = FormatStatusValue::MIXED_INDENT;
    int isLineDrawn = FormatStatusValue::MIXED;
    int lineCap = FormatStatusValue::MIXED;
    int lineJoin = FormatStatusValue::MIXED;
    int lineStartArrowLength = FormatStatusValue::MIXED;
    int lineStartArrowWidth = FormatStatusValue::MIXED;
    int lineEndArrowLength = FormatStatusValue::MIXED;
    int lineEndArrowWidth = FormatStatusValue::MIXED;

    enum Shadow : int { NO_SHADOW = 0, INNER_SHADOW = 1, OUTER_SHADOW = 2 };
    int shadow = FormatStatusValue::MIXED;
    int shadowColor = 0;
    int64_t shadowBlurRadius = FormatStatusValue::MIXED_DISTANCE;
    int shadowDirection = FormatStatusValue::MIXED_INDENT;
    int64_t shadowDistance = FormatStatusValue::MIXED_DISTANCE;
    float shadowYScale = FormatStatusValue::MIXED_RATIO;
    int shadowXSkew = FormatStatusValue::MIXED_INDENT;
    int shadowAlignment = FormatStatusValue::MIXED_INDENT;
    int shadowRotateWithShape = FormatStatusValue::MIXED;

    int isReflected = FormatStatusValue::MIXED;
    float reflectionEndAlpha = FormatStatusValue::MIXED_RATIO;
    float reflectionEndPosition = FormatStatusValue::MIXED_RATIO;
    int64_t reflectionDistance = FormatStatusValue::MIXED_DISTANCE;
    int isGlowing = FormatStatusValue::MIXED;
    int glowColor = 0;
    int64_t glowRadius = FormatStatusValue::MIXED_DISTANCE;
    int hasSoftEdge = FormatStatusValue::MIXED;
    int64_t softEdgeRadius = FormatStatusValue::MIXED_DISTANCE;
    int anchorType = FormatStatusValue::MIXED;  // of the text in the shape
};

// The text columns of a section, as the host shows and sends them.
struct ColumnsType {
    enum Enum : int { OTHER = 0, ONE = 1, TWO = 2, THREE = 3, LEFT = 4, RIGHT = 5 };
};

// The formats in force at a selection, for the toolbars and dialogs of the host.
struct WriteFormatStatus {
    virtual ~WriteFormatStatus() = default;

    RunFormatStatus run;
    ParagraphFormatStatus paragraph;
    // A ColumnsType; LEFT and RIGHT have the narrower column there.
    int columns = ColumnsType::OTHER;
    int separator = FormatStatusValue::MIXED;
    ShapeFormatStatus shape;
};

}  // namespace qro_write_ctrl
