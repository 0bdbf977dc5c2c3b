/*
 * Describes how formats, page setups and styles look to the host, as plain structures and as
 * compile-time tables that pair a host field name with the place of its value. The conversion
 * functions fill the structures from the engine's model, and the tables then say which member goes
 * with which name. Where units or types differ, an entry names a small converter with ToHost and,
 * if the value also travels back, ToEngine. Nested members are reached by composing accessors with
 * within, which lets the table for a whole selection be assembled from the smaller ones.
 */
#pragma once

#include <cmath>
#include <optional>
#include <string>

#include "platform/jni/HostColor.h"
#include "platform/jni/HostRecord.h"
#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace qro_write {
// Forward declarations are enough, since these types appear here just as references; the model's
// headers are needed only where the conversions are implemented.
class Document;
class SectionProperties;
class Style;
}  // namespace qro_write

namespace qro_ni {

// The character formats of a selection as the host has them: names in place of indices, and
// colours resolved. Values that differ are -1.
struct HostRunFormat {
    // The engine's status is kept whole. Fields that need no translation are read from it through
    // RUN_STATUS, and the members below hold the translated ones.
    qro_write_ctrl::RunFormatStatus status;
    // Empty when no name could be found. On the way back, a missing and an empty name are treated
    // alike: the font index in status is kept.
    std::optional<std::u16string> fontName;
    int colorFlag = -1;  // 1 for the automatic colour
    // Means something of its own only when colorFlag is 0. toHostRunFormat puts opaque black here
    // in the other cases.
    int colorValue = 0;
    // 1 for underlined, 0 for not underlined, -1 for mixed.
    int underline = -1;
    // Filled in only when underline is 1. It is narrowed to a signed char on the way to the
    // engine, so it must lie between -128 and 127.
    int underlineType = -1;
    // 1 if the underline has the automatic colour, 0 if it has one of its own.
    int underlineColorFlag = -1;
    // For an automatic underline this holds the colour of the text, so the flag has to be read
    // along with it.
    int underlineColorValue = 0;
};

// The font's name is the document's own, or that in the language of the user interface.
HostRunFormat toHostRunFormat(const qro_write::Document& document,
                              const qro_write_ctrl::RunFormatStatus& status, bool useOwnName);
// Underlines enter the document's pool.
qro_write_ctrl::RunFormatStatus toEngineRunFormat(const qro_write::Document& document,
                                                  const HostRunFormat& format);

// Carries a bool in a Java int. True becomes 1 and false 0; on the way back just positive numbers
// are true, so the -1 used elsewhere for undecided reads as false.
struct FlagNumber {
    static jint ToHost(bool flag) { return flag; }
    static bool ToEngine(jint number) { return number > 0; }
};

// The first step from the record into the engine's status, shared by the entries below that reach
// members of RunFormatStatus.
inline constexpr auto RUN_STATUS = &HostRunFormat::status;

// The strings name fields on the host's side, so a name changed in one place must be changed in
// the other; the compiler cannot notice a mismatch. A tuple is used because the entries differ in
// type.
inline constexpr std::tuple RUN_FIELDS = {
    field("fontName", &HostRunFormat::fontName),
    field("bold", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::bold)),
    field("italic", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::italic)),
    field("strike", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::strike)),
    field("doubleStrike", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::doubleStrike)),
    field("outline", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::outline)),
    field("shadow", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::shadow)),
    field("emboss", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::emboss)),
    field("emphasis", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::emphasis)),
    field("imprint", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::imprint)),
    field("vertAlign", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::vertAlign)),
    field("allCaps", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::allCaps)),
    field("smallCaps", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::smallCaps)),
    field<FlagNumber>("fontSizeDecidable",
                      within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::fontSizeDecidable)),
    field("fontSize", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::fontSize)),
    field("colorFlag", &HostRunFormat::colorFlag),
    field("colorValue", &HostRunFormat::colorValue),
    field("underline", &HostRunFormat::underline),
    field("underlineType", &HostRunFormat::underlineType),
    field("underlineColorFlag", &HostRunFormat::underlineColorFlag),
    field("underlineColorValue", &HostRunFormat::underlineColorValue),
    field("width", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::width)),
    field("spacing", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::spacing)),
    field("highlightIndex", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::highlightIndex)),
    field("position", within(RUN_STATUS, &qro_write_ctrl::RunFormatStatus::position)),
};

// Those that the whole status has, too.
inline constexpr std::tuple SHARED_PARAGRAPH_FIELDS = {
    field("bidi", &qro_write_ctrl::ParagraphFormatStatus::bidi),
    field("align", &qro_write_ctrl::ParagraphFormatStatus::align),
    field("left", &qro_write_ctrl::ParagraphFormatStatus::left),
    field("right", &qro_write_ctrl::ParagraphFormatStatus::right),
    field("firstLine", &qro_write_ctrl::ParagraphFormatStatus::firstLine),
    field("spacingBefore", &qro_write_ctrl::ParagraphFormatStatus::spacingBefore),
    field("spacingAfter", &qro_write_ctrl::ParagraphFormatStatus::spacingAfter),
    field("spacingLine", &qro_write_ctrl::ParagraphFormatStatus::spacingLine),
    field("spacingRule", &qro_write_ctrl::ParagraphFormatStatus::spacingRule),
    field("tplc", &qro_write_ctrl::ParagraphFormatStatus::templateCode),
    field("styleIndex", &qro_write_ctrl::ParagraphFormatStatus::styleIndex),
    field("dropCap", &qro_write_ctrl::ParagraphFormatStatus::dropCap),
};

// The outline level is added here and not to the shared list, so it is part of a paragraph record
// but not of FORMAT_FIELDS.
inline constexpr std::tuple PARAGRAPH_FIELDS = std::tuple_cat(
    SHARED_PARAGRAPH_FIELDS,
    std::tuple{field("outlineLevel", &qro_write_ctrl::ParagraphFormatStatus::outlineLevel)});

// The cast keeps the 32 bits and passes toHostColor a raw number, in contrast to the calls that
// pass a Color with a scheme. With no ToEngine, this serves the direction to the host alone, as do
// the converters below.
struct ReversedArgb {
    static jint ToHost(int color) { return toHostColor(static_cast<uint32_t>(color)); }
};

// From 60000ths of a degree.
struct Degrees {
    // Keeps the fraction: 2730000 becomes 45.5.
    static float ToHost(int angle) { return static_cast<float>(angle) / 60000; }
};
struct WholeDegrees {
    // Integer division cuts towards zero: 2730000 becomes 45 and -2730000 becomes -45.
    static jint ToHost(int angle) { return angle / 60000; }
};

// From EMU.
struct Points {
    // A point has 12700 EMU, so 38100 becomes 3 and 6350 becomes 0.5. The cast comes before the
    // division to keep the fraction.
    static float ToHost(int64_t length) { return static_cast<float>(length) / 12700; }
};

// Turns a ratio into whole percent, rounding halves away from zero: 0.125 gives 12.5 and then 13.
// A ratio too large for an int is held at the limit instead of overflowing.
struct Percent {
    static jint ToHost(float ratio) { return qro_base::SaturateToInt(std::round(ratio * 100)); }
};

// Entries with a converter change unit or type on the way, the others pass the engine's number as
// it is. Mind the differences between similar fields: shadowDirection keeps fractions of a degree
// while shapeGradientAngle and shadowXSkew do not, and shapeLineWidth is not converted although
// the shadow, glow and reflection lengths become points.
inline constexpr std::tuple SHAPE_FORMAT_FIELDS = {
    field<ReversedArgb>("shapeFillColor", &qro_write_ctrl::ShapeFormatStatus::fillColor),
    field<ReversedArgb>("shapeLineColor", &qro_write_ctrl::ShapeFormatStatus::lineColor),
    field("shapeLineStyle", &qro_write_ctrl::ShapeFormatStatus::lineStyle),
    field("shapeLineWidth", &qro_write_ctrl::ShapeFormatStatus::lineWidth),
    field("shapeLineHeadEnd", &qro_write_ctrl::ShapeFormatStatus::lineHeadEnd),
    field("shapeLineTailEnd", &qro_write_ctrl::ShapeFormatStatus::lineTailEnd),
    field("shapeType", &qro_write_ctrl::ShapeFormatStatus::type),
    field("hasImageData", &qro_write_ctrl::ShapeFormatStatus::hasImageData),
    field("isShapeFill", &qro_write_ctrl::ShapeFormatStatus::isFilled),
    field("shapeFillType", &qro_write_ctrl::ShapeFormatStatus::fillType),
    field("shapeGradientType", &qro_write_ctrl::ShapeFormatStatus::gradientType),
    field<WholeDegrees>("shapeGradientAngle", &qro_write_ctrl::ShapeFormatStatus::gradientAngle),
    field("isShapeLineFill", &qro_write_ctrl::ShapeFormatStatus::isLineDrawn),
    field("shapeLineCap", &qro_write_ctrl::ShapeFormatStatus::lineCap),
    field("shapeLineJoin", &qro_write_ctrl::ShapeFormatStatus::lineJoin),
    field("shapeLineStartArrowLength", &qro_write_ctrl::ShapeFormatStatus::lineStartArrowLength),
    field("shapeLineStartArrowWidth", &qro_write_ctrl::ShapeFormatStatus::lineStartArrowWidth),
    field("shapeLineEndArrowLength", &qro_write_ctrl::ShapeFormatStatus::lineEndArrowLength),
    field("shapeLineEndArrowWidth", &qro_write_ctrl::ShapeFormatStatus::lineEndArrowWidth),
    field("bShadow", &qro_write_ctrl::ShapeFormatStatus::shadow),
    field<ReversedArgb>("shadowColor", &qro_write_ctrl::ShapeFormatStatus::shadowColor),
    field<Points>("shadowBlurRadius", &qro_write_ctrl::ShapeFormatStatus::shadowBlurRadius),
    field<Degrees>("shadowDirection", &qro_write_ctrl::ShapeFormatStatus::shadowDirection),
    field<Points>("shadowDistance", &qro_write_ctrl::ShapeFormatStatus::shadowDistance),
    field<Percent>("shadowYScale", &qro_write_ctrl::ShapeFormatStatus::shadowYScale),
    field<WholeDegrees>("shadowXSkew", &qro_write_ctrl::ShapeFormatStatus::shadowXSkew),
    field("shadowAlignment", &qro_write_ctrl::ShapeFormatStatus::shadowAlignment),
    field("shadowRotateWithShape", &qro_write_ctrl::ShapeFormatStatus::shadowRotateWithShape),
    field("bReflection", &qro_write_ctrl::ShapeFormatStatus::isReflected),
    field<Percent>("reflectionEndAlpha", &qro_write_ctrl::ShapeFormatStatus::reflectionEndAlpha),
    field<Percent>("reflectionEndPosition",
                   &qro_write_ctrl::ShapeFormatStatus::reflectionEndPosition),
    field<Points>("reflectionDistance", &qro_write_ctrl::ShapeFormatStatus::reflectionDistance),
    field("bGlow", &qro_write_ctrl::ShapeFormatStatus::isGlowing),
    field<ReversedArgb>("glowColor", &qro_write_ctrl::ShapeFormatStatus::glowColor),
    field<Points>("glowRadius", &qro_write_ctrl::ShapeFormatStatus::glowRadius),
    field("bSoftEdge", &qro_write_ctrl::ShapeFormatStatus::hasSoftEdge),
    field<Points>("softEdgeRadius", &qro_write_ctrl::ShapeFormatStatus::softEdgeRadius),
    field("anchorType", &qro_write_ctrl::ShapeFormatStatus::anchorType),
};

// All formats at a selection.
struct HostFormat {
    // Held by value, because it is a translated copy that exists nowhere in the engine's status.
    HostRunFormat run;
    // A reference and not a copy, so the status must outlive this record.
    const qro_write_ctrl::WriteFormatStatus& status;
};

// Joins the smaller tables into one flat list, with within leading each group to its part of
// HostFormat. The lambdas for paragraph and shape state a reference as their return type; without
// it, each access would copy the whole group and accessors would point into a temporary. The
// entries for cols and sep return plain values, so there is no member behind them to write to.
inline constexpr std::tuple FORMAT_FIELDS = std::tuple_cat(
    within(&HostFormat::run, RUN_FIELDS),
    within(
        [](const auto& format) -> const auto& { return format.status.paragraph; },
        SHARED_PARAGRAPH_FIELDS),
    within(
        [](const auto& format) -> const auto& { return format.status.shape; }, SHAPE_FORMAT_FIELDS),
    std::tuple{
        field<ReadByHost>("cols", [](const auto& format) { return format.status.columns; }),
        field<ReadByHost>("sep", [](const auto& format) { return format.status.separator; }),
    });

// The page setup of a section. The border is -1, -1 and 0 where the sides differ.
struct HostPageSetup {
    // Sizes and margins are the section's, but gutterAtTop comes from the properties of the
    // document and so is the same for all its sections.
    qro_write_ctrl::WriteNativeInterface::PageInfo page;
    int textFlow = 0;
    // Stays at -1 also when a side has no line at all, not just when the styles differ. The same
    // holds for the defaults of size and colour below.
    int borderStyle = -1;
    float borderSize = -1;
    int borderColor = 0;
};

// The document is needed beside the section because border lines, the colour scheme and the
// gutter's position are kept there.
HostPageSetup toHostPageSetup(const qro_write::Document& document,
                              const qro_write::SectionProperties& section);

using PageInfo = qro_write_ctrl::WriteNativeInterface::PageInfo;
using PageMargins = qro_write_ctrl::WriteNativeInterface::PageMargins;
inline constexpr auto PAGE = &HostPageSetup::page;
// Two steps composed into one accessor, from the setup to its page and on to the margins, so that
// each margin below adds just the last step.
inline constexpr auto PAGE_MARGINS = within(PAGE, &PageInfo::margins);

// The members that HostPageSetup adds to PageInfo are marked ReadByHost; those of PageInfo itself
// are not.
inline constexpr std::tuple PAGE_FIELDS = {
    field("width", within(PAGE, &PageInfo::width)),
    field("height", within(PAGE, &PageInfo::height)),
    field("portrait", within(PAGE, &PageInfo::portrait)),
    field("marginTop", within(PAGE_MARGINS, &PageMargins::top)),
    field("marginLeft", within(PAGE_MARGINS, &PageMargins::left)),
    field("marginBottom", within(PAGE_MARGINS, &PageMargins::bottom)),
    field("marginRight", within(PAGE_MARGINS, &PageMargins::right)),
    field("marginHeader", within(PAGE_MARGINS, &PageMargins::header)),
    field("marginFooter", within(PAGE_MARGINS, &PageMargins::footer)),
    field("marginGutter", within(PAGE_MARGINS, &PageMargins::gutter)),
    field("gutterAtTop", within(PAGE, &PageInfo::gutterAtTop)),
    field<ReadByHost>("textFlow", &HostPageSetup::textFlow),
    field<ReadByHost>("borderStyle", &HostPageSetup::borderStyle),
    field<ReadByHost>("borderSize", &HostPageSetup::borderSize),
    field<ReadByHost>("borderColor", &HostPageSetup::borderColor),
};

// An entry of the style gallery.
struct HostStyle {
    int type = 0;
    // Taken over from the caller of toHostStyle as it is; nothing in the style determines it.
    int itemIndex = 0;
    std::u16string styleName;
    std::u16string uiName;
    // 0 also when the style has no run format of its own.
    int size = 0;
    bool bold = false;
    bool italic = false;
    // Outline and both spacings are 0 without a paragraph format, which looks the same as a format
    // that really holds 0.
    int outline = 0;
    int after = 0;
    int before = 0;
    // Tells of a line at the bottom side alone.
    bool border = false;
    // Has a meaning only while border is true.
    int borderColor = 0;
    // Resolved with the document's colour scheme, so a theme colour arrives as a finished value.
    // Stays 0 without a run format.
    int fontColor = 0;
};

HostStyle toHostStyle(const qro_write::Document& document, const qro_write::Style& style,
                      int itemIndex);

// The entries bullet and increase have no member behind them: their lambdas ignore the style and
// give false, so the host finds a value under both names.
inline constexpr std::tuple STYLE_FIELDS = {
    field("type", &HostStyle::type),
    field("itemIndex", &HostStyle::itemIndex),
    field("styleName", &HostStyle::styleName),
    field("uiName", &HostStyle::uiName),
    field("size", &HostStyle::size),
    field("bold", &HostStyle::bold),
    field("italic", &HostStyle::italic),
    field<ReadByHost>("bullet", [](const auto&) { return false; }),
    field<ReadByHost>("increase", [](const auto&) { return false; }),
    field("outline", &HostStyle::outline),
    field("after", &HostStyle::after),
    field("before", &HostStyle::before),
    field("border", &HostStyle::border),
    field("borderColor", &HostStyle::borderColor),
    field("fontColor", &HostStyle::fontColor),
};

}  // namespace qro_ni
