#pragma once

#include <string_view>
#include <type_traits>

#include "common/colors/ColorValue.h"
#include "common/shapes/GradientFillValue.h"
#include "common/shapes/LineValue.h"
#include "common/shapes/PatternImageValue.h"
#include "common/shapes/RectAlignmentValue.h"
#include "common/shapes/Scene3DValue.h"
#include "drawing/model/ShapeValue.h"
#include "drawing/model/TextValue.h"
#include "drawing/model/geometry/Formula.h"
#include "text/formats/TextDirectionValue.h"

// The words of DrawingML attribute values, for readers and writers. Of several words for one value
// the first is the usual one.
namespace qro_drawing_filter::words {

using qro_common::ColorValue;
using qro_common::GradientFillValue;
using qro_common::LineValue;
using qro_common::PatternImageValue;
using qro_common::RectAlignmentValue;
using qro_common::Scene3DValue;
using qro_drawing::Argument;
using qro_drawing::Formula;
using qro_drawing::ShapeValue;
using qro_drawing::TextValue;
using qro_text::TextDirectionValue;

template <typename Value>
struct Word {
    std::u16string_view text;
    Value value;
};

// The usual word for the value; empty when it has none.
template <typename Value, size_t COUNT>
constexpr std::u16string_view GetText(const Word<Value> (&words)[COUNT],
                                      std::type_identity_t<Value> value) {
    for (const Word<Value>& word : words) {
        if (word.value == value)
            return word.text;
    }
    return {};
}

// clang-format off

inline constexpr Word<ShapeValue::ShapeType> SHAPES[] = {
    {u"rect", ShapeValue::RECT}, {u"roundRect", ShapeValue::ROUND_RECT},
    {u"ellipse", ShapeValue::ELLIPSE}, {u"diamond", ShapeValue::DIAMOND},
    {u"triangle", ShapeValue::ISOSCELES_TRIANGLE}, {u"rtTriangle", ShapeValue::RIGHT_TRIANGLE},
    {u"parallelogram", ShapeValue::PARALLELOGRAM}, {u"trapezoid", ShapeValue::TRAPEZOID},
    {u"hexagon", ShapeValue::HEXAGON}, {u"octagon", ShapeValue::OCTAGON},
    {u"plus", ShapeValue::PLUS}, {u"star5", ShapeValue::STAR}, {u"rightArrow", ShapeValue::ARROW},
    {u"homePlate", ShapeValue::HOME_PLATE}, {u"cube", ShapeValue::CUBE}, {u"arc", ShapeValue::ARC},
    {u"line", ShapeValue::LINE}, {u"plaque", ShapeValue::PLAQUE}, {u"can", ShapeValue::CAN},
    {u"donut", ShapeValue::DONUT}, {u"straightConnector1", ShapeValue::STRAIGHT_CONNECTOR1},
    {u"bentConnector2", ShapeValue::BENT_CONNECTOR2},
    {u"bentConnector3", ShapeValue::BENT_CONNECTOR3},
    {u"bentConnector4", ShapeValue::BENT_CONNECTOR4},
    {u"bentConnector5", ShapeValue::BENT_CONNECTOR5},
    {u"curvedConnector2", ShapeValue::CURVED_CONNECTOR2},
    {u"curvedConnector3", ShapeValue::CURVED_CONNECTOR3},
    {u"curvedConnector4", ShapeValue::CURVED_CONNECTOR4},
    {u"curvedConnector5", ShapeValue::CURVED_CONNECTOR5}, {u"callout1", ShapeValue::CALLOUT1},
    {u"callout2", ShapeValue::CALLOUT2}, {u"callout3", ShapeValue::CALLOUT3},
    {u"accentCallout1", ShapeValue::ACCENT_CALLOUT1},
    {u"accentCallout2", ShapeValue::ACCENT_CALLOUT2},
    {u"accentCallout3", ShapeValue::ACCENT_CALLOUT3},
    {u"borderCallout1", ShapeValue::BORDER_CALLOUT1},
    {u"borderCallout2", ShapeValue::BORDER_CALLOUT2},
    {u"borderCallout3", ShapeValue::BORDER_CALLOUT3},
    {u"accentBorderCallout1", ShapeValue::ACCENT_BORDER_CALLOUT1},
    {u"accentBorderCallout2", ShapeValue::ACCENT_BORDER_CALLOUT2},
    {u"accentBorderCallout3", ShapeValue::ACCENT_BORDER_CALLOUT3}, {u"ribbon", ShapeValue::RIBBON},
    {u"ribbon2", ShapeValue::RIBBON2}, {u"chevron", ShapeValue::CHEVRON},
    {u"pentagon", ShapeValue::PENTAGON}, {u"noSmoking", ShapeValue::NO_SMOKING},
    {u"star8", ShapeValue::SEAL8}, {u"star16", ShapeValue::SEAL16}, {u"star32", ShapeValue::SEAL32},
    {u"wedgeRectCallout", ShapeValue::WEDGE_RECT_CALLOUT},
    {u"wedgeRoundRectCallout", ShapeValue::WEDGE_ROUND_RECT_CALLOUT},
    {u"wedgeEllipseCallout", ShapeValue::WEDGE_ELLIPSE_CALLOUT}, {u"wave", ShapeValue::WAVE},
    {u"foldedCorner", ShapeValue::FOLDED_CORNER}, {u"leftArrow", ShapeValue::LEFT_ARROW},
    {u"downArrow", ShapeValue::DOWN_ARROW}, {u"upArrow", ShapeValue::UP_ARROW},
    {u"leftRightArrow", ShapeValue::LEFT_RIGHT_ARROW}, {u"upDownArrow", ShapeValue::UP_DOWN_ARROW},
    {u"irregularSeal1", ShapeValue::IRREGULAR_SEAL1},
    {u"irregularSeal2", ShapeValue::IRREGULAR_SEAL2},
    {u"lightningBolt", ShapeValue::LIGHTNING_BOLT}, {u"heart", ShapeValue::HEART},
    {u"pictureFrame", ShapeValue::PICTURE_FRAME}, {u"quadArrow", ShapeValue::QUAD_ARROW},
    {u"leftArrowCallout", ShapeValue::LEFT_ARROW_CALLOUT},
    {u"rightArrowCallout", ShapeValue::RIGHT_ARROW_CALLOUT},
    {u"upArrowCallout", ShapeValue::UP_ARROW_CALLOUT},
    {u"downArrowCallout", ShapeValue::DOWN_ARROW_CALLOUT},
    {u"leftRightArrowCallout", ShapeValue::LEFT_RIGHT_ARROW_CALLOUT},
    {u"upDownArrowCallout", ShapeValue::UP_DOWN_ARROW_CALLOUT},
    {u"quadArrowCallout", ShapeValue::QUAD_ARROW_CALLOUT}, {u"bevel", ShapeValue::BEVEL},
    {u"leftBracket", ShapeValue::LEFT_BRACKET}, {u"rightBracket", ShapeValue::RIGHT_BRACKET},
    {u"leftBrace", ShapeValue::LEFT_BRACE}, {u"rightBrace", ShapeValue::RIGHT_BRACE},
    {u"leftUpArrow", ShapeValue::LEFT_UP_ARROW}, {u"bentUpArrow", ShapeValue::BENT_UP_ARROW},
    {u"bentArrow", ShapeValue::BENT_ARROW}, {u"star24", ShapeValue::SEAL24},
    {u"stripedRightArrow", ShapeValue::STRIPED_RIGHT_ARROW},
    {u"notchedRightArrow", ShapeValue::NOTCHED_RIGHT_ARROW}, {u"blockArc", ShapeValue::BLOCK_ARC},
    {u"smileyFace", ShapeValue::SMILEY_FACE}, {u"verticalScroll", ShapeValue::VERTICAL_SCROLL},
    {u"horizontalScroll", ShapeValue::HORIZONTAL_SCROLL},
    {u"circularArrow", ShapeValue::CIRCULAR_ARROW}, {u"uturnArrow", ShapeValue::UTURN_ARROW},
    {u"curvedRightArrow", ShapeValue::CURVED_RIGHT_ARROW},
    {u"curvedLeftArrow", ShapeValue::CURVED_LEFT_ARROW},
    {u"curvedUpArrow", ShapeValue::CURVED_UP_ARROW},
    {u"curvedDownArrow", ShapeValue::CURVED_DOWN_ARROW},
    {u"cloudCallout", ShapeValue::CLOUD_CALLOUT}, {u"ellipseRibbon", ShapeValue::ELLIPSE_RIBBON},
    {u"ellipseRibbon2", ShapeValue::ELLIPSE_RIBBON2},
    {u"flowChartProcess", ShapeValue::FLOW_CHART_PROCESS},
    {u"flowChartDecision", ShapeValue::FLOW_CHART_DECISION},
    {u"flowChartInputOutput", ShapeValue::FLOW_CHART_INPUT_OUTPUT},
    {u"flowChartPredefinedProcess", ShapeValue::FLOW_CHART_PREDEFINED_PROCESS},
    {u"flowChartInternalStorage", ShapeValue::FLOW_CHART_INTERNAL_STORAGE},
    {u"flowChartDocument", ShapeValue::FLOW_CHART_DOCUMENT},
    {u"flowChartMultidocument", ShapeValue::FLOW_CHART_MULTIDOCUMENT},
    {u"flowChartTerminator", ShapeValue::FLOW_CHART_TERMINATOR},
    {u"flowChartPreparation", ShapeValue::FLOW_CHART_PREPARATION},
    {u"flowChartManualInput", ShapeValue::FLOW_CHART_MANUAL_INPUT},
    {u"flowChartManualOperation", ShapeValue::FLOW_CHART_MANUAL_OPERATION},
    {u"flowChartConnector", ShapeValue::FLOW_CHART_CONNECTOR},
    {u"flowChartPunchedCard", ShapeValue::FLOW_CHART_PUNCHED_CARD},
    {u"flowChartPunchedTape", ShapeValue::FLOW_CHART_PUNCHED_TAPE},
    {u"flowChartSummingJunction", ShapeValue::FLOW_CHART_SUMMING_JUNCTION},
    {u"flowChartOr", ShapeValue::FLOW_CHART_OR},
    {u"flowChartCollate", ShapeValue::FLOW_CHART_COLLATE},
    {u"flowChartSort", ShapeValue::FLOW_CHART_SORT},
    {u"flowChartExtract", ShapeValue::FLOW_CHART_EXTRACT},
    {u"flowChartMerge", ShapeValue::FLOW_CHART_MERGE},
    {u"flowChartOfflineStorage", ShapeValue::FLOW_CHART_OFFLINE_STORAGE},
    {u"flowChartOnlineStorage", ShapeValue::FLOW_CHART_ONLINE_STORAGE},
    {u"flowChartMagneticTape", ShapeValue::FLOW_CHART_MAGNETIC_TAPE},
    {u"flowChartMagneticDisk", ShapeValue::FLOW_CHART_MAGNETIC_DISK},
    {u"flowChartMagneticDrum", ShapeValue::FLOW_CHART_MAGNETIC_DRUM},
    {u"flowChartDisplay", ShapeValue::FLOW_CHART_DISPLAY},
    {u"flowChartDelay", ShapeValue::FLOW_CHART_DELAY},
    {u"flowChartAlternateProcess", ShapeValue::FLOW_CHART_ALTERNATE_PROCESS},
    {u"flowChartOffpageConnector", ShapeValue::FLOW_CHART_OFFPAGE_CONNECTOR},
    {u"leftRightUpArrow", ShapeValue::LEFT_RIGHT_UP_ARROW}, {u"sun", ShapeValue::SUN},
    {u"moon", ShapeValue::MOON}, {u"bracketPair", ShapeValue::BRACKET_PAIR},
    {u"bracePair", ShapeValue::BRACE_PAIR}, {u"star4", ShapeValue::SEAL4},
    {u"doubleWave", ShapeValue::DOUBLE_WAVE},
    {u"actionButtonBlank", ShapeValue::ACTION_BUTTON_BLANK},
    {u"actionButtonHome", ShapeValue::ACTION_BUTTON_HOME},
    {u"actionButtonHelp", ShapeValue::ACTION_BUTTON_HELP},
    {u"actionButtonInformation", ShapeValue::ACTION_BUTTON_INFORMATION},
    {u"actionButtonForwardNext", ShapeValue::ACTION_BUTTON_FORWARD_NEXT},
    {u"actionButtonBackPrevious", ShapeValue::ACTION_BUTTON_BACK_PREVIOUS},
    {u"actionButtonEnd", ShapeValue::ACTION_BUTTON_END},
    {u"actionButtonBeginning", ShapeValue::ACTION_BUTTON_BEGINNING},
    {u"actionButtonReturn", ShapeValue::ACTION_BUTTON_RETURN},
    {u"actionButtonDocument", ShapeValue::ACTION_BUTTON_DOCUMENT},
    {u"actionButtonSound", ShapeValue::ACTION_BUTTON_SOUND},
    {u"actionButtonMovie", ShapeValue::ACTION_BUTTON_MOVIE},
    {u"hostControl", ShapeValue::HOST_CONTROL}, {u"textBox", ShapeValue::TEXT_BOX},
    {u"snip1Rect", ShapeValue::SNIP1_RECT}, {u"snip2SameRect", ShapeValue::SNIP2_SAME_RECT},
    {u"snip2DiagRect", ShapeValue::SNIP2_DIAG_RECT},
    {u"snipRoundRect", ShapeValue::SNIP_ROUND_RECT}, {u"round1Rect", ShapeValue::ROUND1_RECT},
    {u"round2SameRect", ShapeValue::ROUND2_SAME_RECT},
    {u"round2DiagRect", ShapeValue::ROUND2_DIAG_RECT}, {u"pie", ShapeValue::PIE},
    {u"chord", ShapeValue::CHORD}, {u"teardrop", ShapeValue::TEARDROP},
    {u"frame", ShapeValue::FRAME}, {u"halfFrame", ShapeValue::HALF_FRAME},
    {u"corner", ShapeValue::CORNER}, {u"diagStripe", ShapeValue::DIAG_STRIPE},
    {u"mathPlus", ShapeValue::MATH_PLUS}, {u"mathMinus", ShapeValue::MATH_MINUS},
    {u"mathMultiply", ShapeValue::MATH_MULTIPLY}, {u"mathDivide", ShapeValue::MATH_DIVIDE},
    {u"mathEqual", ShapeValue::MATH_EQUAL}, {u"mathNotEqual", ShapeValue::MATH_NOT_EQUAL},
    {u"star6", ShapeValue::STAR6}, {u"star7", ShapeValue::STAR7}, {u"star10", ShapeValue::STAR10},
    {u"star12", ShapeValue::STAR12}, {u"heptagon", ShapeValue::HEPTAGON},
    {u"decagon", ShapeValue::DECAGON}, {u"dodecagon", ShapeValue::DODECAGON},
    {u"cloud", ShapeValue::CLOUD}, {u"gear6", ShapeValue::GEAR6}, {u"funnel", ShapeValue::FUNNEL},
    {u"pieWedge", ShapeValue::PIE_WEDGE}, {u"swooshArrow", ShapeValue::SWOOSH_ARROW},
    {u"leftRightRibbon", ShapeValue::LEFT_RIGHT_RIBBON},
    {u"leftCircularArrow", ShapeValue::LEFT_CIRCULAR_ARROW}, {u"gear9", ShapeValue::GEAR9},
    {u"lineInv", ShapeValue::LINE_INV},
    {u"nonIsoscelesTrapezoid", ShapeValue::NON_ISOSCELES_TRAPEZOID},
    {u"leftRightCircularArrow", ShapeValue::LEFT_RIGHT_CIRCULAR_ARROW},
    {u"cornerTabs", ShapeValue::CORNER_TABS}, {u"squareTabs", ShapeValue::SQUARE_TABS},
    {u"plaqueTabs", ShapeValue::PLAQUE_TABS}, {u"chartX", ShapeValue::CHART_X},
    {u"chartStar", ShapeValue::CHART_STAR}, {u"chartPlus", ShapeValue::CHART_PLUS},
    // Older types, which are written by the names of those that are like them.
    {u"star16", ShapeValue::STAR16}, {u"callout1", ShapeValue::CALLOUT90},
    {u"accentCallout1", ShapeValue::ACCENT_CALLOUT90},
    {u"borderCallout1", ShapeValue::BORDER_CALLOUT90},
    {u"accentBorderCallout1", ShapeValue::ACCENT_BORDER_CALLOUT90},
};

// Shapes of text, which count on from ShapeType 24 and from TEXT_PLAIN_TEXT.
inline constexpr int FIRST_SIMPLE_TEXT = 24;
inline constexpr std::u16string_view SIMPLE_TEXTS[] = {
    u"textSimple", u"textOctagon", u"textHexagon", u"textCurve", u"textWave", u"textRing",
    u"textOnCurve", u"textOnRing",
};
inline constexpr std::u16string_view TEXTS[] = {
    u"textPlainText", u"textStop", u"textTriangle", u"textTriangleInverted", u"textChevron",
    u"textChevronInverted", u"textRingInside", u"textRingOutside", u"textArchUpCurve",
    u"textArchDownCurve", u"textCircleCurve", u"textButtonCurve", u"textArchUpPour",
    u"textArchDownPour", u"textCirclePour", u"textButtonPour", u"textCurveUp", u"textCurveDown",
    u"textCascadeUp", u"textCascadeDown", u"textWave1", u"textWave2", u"textWave3", u"textWave4",
    u"textInflate", u"textDeflate", u"textInflateBottom", u"textDeflateBottom", u"textInflateTop",
    u"textDeflateTop", u"textDeflateInflate", u"textDeflateInflateDeflate", u"textFadeRight",
    u"textFadeLeft", u"textFadeUp", u"textFadeDown", u"textSlantUp", u"textSlantDown", u"textCanUp",
    u"textCanDown",
};

// The guides that every shape has.
inline constexpr Word<Argument::Type> GUIDES[] = {
    {u"w", Argument::WIDTH}, {u"h", Argument::HEIGHT},
    {u"wd2", Argument::WIDTH_DIV2}, {u"wd3", Argument::WIDTH_DIV3}, {u"wd4", Argument::WIDTH_DIV4},
    {u"wd5", Argument::WIDTH_DIV5}, {u"wd6", Argument::WIDTH_DIV6}, {u"wd8", Argument::WIDTH_DIV8},
    {u"wd10", Argument::WIDTH_DIV10}, {u"wd12", Argument::WIDTH_DIV12},
    {u"wd32", Argument::WIDTH_DIV32},
    {u"hd2", Argument::HEIGHT_DIV2}, {u"hd3", Argument::HEIGHT_DIV3},
    {u"hd4", Argument::HEIGHT_DIV4}, {u"hd5", Argument::HEIGHT_DIV5},
    {u"hd6", Argument::HEIGHT_DIV6}, {u"hd8", Argument::HEIGHT_DIV8},
    {u"hd10", Argument::HEIGHT_DIV10},
    {u"ls", Argument::LONGEST_SIDE}, {u"ss", Argument::SHORTEST_SIDE},
    {u"ssd2", Argument::SHORTEST_SIDE_DIV2}, {u"ssd4", Argument::SHORTEST_SIDE_DIV4},
    {u"ssd6", Argument::SHORTEST_SIDE_DIV6}, {u"ssd8", Argument::SHORTEST_SIDE_DIV8},
    {u"ssd16", Argument::SHORTEST_SIDE_DIV16}, {u"ssd32", Argument::SHORTEST_SIDE_DIV32},
    {u"l", Argument::TOP_LEFT}, {u"t", Argument::TOP_LEFT},
    {u"r", Argument::BOTTOM_RIGHT}, {u"b", Argument::BOTTOM_RIGHT},
    {u"hc", Argument::X_CENTER}, {u"vc", Argument::Y_CENTER},
    {u"cd2", Argument::CIRCLE_DIV2}, {u"cd4", Argument::CIRCLE_DIV4},
    {u"cd8", Argument::CIRCLE_DIV8}, {u"3cd4", Argument::CIRCLE_MUL3_DIV4},
    {u"3cd8", Argument::CIRCLE_MUL3_DIV8}, {u"5cd8", Argument::CIRCLE_MUL5_DIV8},
    {u"7cd8", Argument::CIRCLE_MUL7_DIV8},
};
inline constexpr Word<Formula::Type> OPERATORS[] = {
    {u"val", Formula::VAL}, {u"+-", Formula::ADD_SUB}, {u"+/", Formula::ADD_DIV},
    {u"*/", Formula::MUL_DIV}, {u"abs", Formula::ABS}, {u"min", Formula::MIN},
    {u"max", Formula::MAX}, {u"?:", Formula::IF}, {u"sqrt", Formula::SQRT}, {u"mod", Formula::MOD},
    {u"sin", Formula::SIN}, {u"cos", Formula::COS}, {u"tan", Formula::TAN},
    {u"at2", Formula::ATAN2}, {u"sat2", Formula::SINATAN2}, {u"cat2", Formula::COSATAN2},
    {u"pin", Formula::PIN},
};

inline constexpr Word<ColorValue::SchemeColor> SCHEME_COLORS[] = {
    {u"dk1", ColorValue::DK1}, {u"tx1", ColorValue::DK1}, {u"text1", ColorValue::DK1},
    {u"lt1", ColorValue::LT1}, {u"bg1", ColorValue::LT1}, {u"background1", ColorValue::LT1},
    {u"dk2", ColorValue::DK2}, {u"tx2", ColorValue::DK2}, {u"text2", ColorValue::DK2},
    {u"lt2", ColorValue::LT2}, {u"bg2", ColorValue::LT2}, {u"background2", ColorValue::LT2},
    {u"accent1", ColorValue::ACCENT1}, {u"accent2", ColorValue::ACCENT2},
    {u"accent3", ColorValue::ACCENT3}, {u"accent4", ColorValue::ACCENT4},
    {u"accent5", ColorValue::ACCENT5}, {u"accent6", ColorValue::ACCENT6},
    {u"hlink", ColorValue::HLINK}, {u"folHlink", ColorValue::FOL_HLINK},
    {u"phClr", ColorValue::PLACEHOLDER},
};
// In the order of ColorValue::PresetColor.
inline constexpr std::u16string_view PRESET_COLORS[] = {
    u"aliceBlue", u"antiqueWhite", u"aqua", u"aquamarine", u"azure", u"beige", u"bisque", u"black",
    u"blanchedAlmond", u"blue", u"blueViolet", u"brown", u"burlyWood", u"cadetBlue", u"chartreuse",
    u"chocolate", u"coral", u"cornflowerBlue", u"cornsilk", u"crimson", u"cyan", u"darkBlue",
    u"darkCyan", u"darkGoldenrod", u"darkGray", u"darkGreen", u"darkKhaki", u"darkMagenta",
    u"darkOliveGreen", u"darkOrange", u"darkOrchid", u"darkRed", u"darkSalmon", u"darkSeaGreen",
    u"darkSlateBlue", u"darkSlateGray", u"darkTurquoise", u"darkViolet", u"deepPink",
    u"deepSkyBlue", u"dimGray", u"dodgerBlue", u"firebrick", u"floralWhite", u"forestGreen",
    u"fuchsia", u"gainsboro", u"ghostWhite", u"gold", u"goldenrod", u"gray", u"green",
    u"greenYellow", u"honeydew", u"hotPink", u"indianRed", u"indigo", u"ivory", u"khaki",
    u"lavender", u"lavenderBlush", u"lawnGreen", u"lemonChiffon", u"lightBlue", u"lightCoral",
    u"lightCyan", u"lightGoldenrodYellow", u"lightGray", u"lightGreen", u"lightPink",
    u"lightSalmon", u"lightSeaGreen", u"lightSkyBlue", u"lightSlateGray", u"lightSteelBlue",
    u"lightYellow", u"lime", u"limeGreen", u"linen", u"magenta", u"maroon", u"mediumAquamarine",
    u"mediumBlue", u"mediumOrchid", u"mediumPurple", u"mediumSeaGreen", u"mediumSlateBlue",
    u"mediumSpringGreen", u"mediumTurquoise", u"mediumVioletRed", u"midnightBlue", u"mintCream",
    u"mistyRose", u"moccasin", u"navajoWhite", u"navy", u"oldLace", u"olive", u"oliveDrab",
    u"orange", u"orangeRed", u"orchid", u"paleGoldenrod", u"paleGreen", u"paleTurquoise",
    u"paleVioletRed", u"papayaWhip", u"peachPuff", u"peru", u"pink", u"plum", u"powderBlue",
    u"purple", u"red", u"rosyBrown", u"royalBlue", u"saddleBrown", u"salmon", u"sandyBrown",
    u"seaGreen", u"seaShell", u"sienna", u"silver", u"skyBlue", u"slateBlue", u"slateGray", u"snow",
    u"springGreen", u"steelBlue", u"tan", u"teal", u"thistle", u"tomato", u"turquoise", u"violet",
    u"wheat", u"white", u"whiteSmoke", u"yellow", u"yellowGreen",
};

// In the order of LineValue, and of the other classes that the values belong to.
inline constexpr std::u16string_view LINE_DASHES[] = {
    u"solid", u"sysDash", u"sysDot", u"sysDashDot", u"sysDashDotDot", u"dot", u"dash", u"lgDash",
    u"dashDot", u"lgDashDot", u"lgDashDotDot",
};
inline constexpr std::u16string_view LINE_COMPOUNDS[] = {
    u"sng", u"dbl", u"thickThin", u"thinThick", u"tri",
};
inline constexpr std::u16string_view LINE_CAPS[] = {u"rnd", u"sq", u"flat"};
inline constexpr std::u16string_view LINE_ENDS[] = {
    u"none", u"arrow", u"stealth", u"diamond", u"oval", u"triangle",
};
inline constexpr std::u16string_view LINE_END_SIZES[] = {u"sm", u"med", u"lg"};
inline constexpr std::u16string_view ALIGNMENTS[] = {
    u"tl", u"t", u"tr", u"l", u"ctr", u"r", u"bl", u"b", u"br",
};
inline constexpr std::u16string_view TILE_FLIPS[] = {u"none", u"x", u"y", u"xy"};
// These count from 1: no word gives 0.
inline constexpr std::u16string_view GRADIENT_PATHS[] = {u"circle", u"rect", u"shape"};
inline constexpr std::u16string_view PATTERNS[] = {
    u"pct5", u"pct10", u"pct20", u"pct25", u"pct30", u"pct40", u"pct50", u"pct60", u"pct70",
    u"pct75", u"pct80", u"pct90", u"ltDnDiag", u"ltUpDiag", u"dkDnDiag", u"dkUpDiag", u"wdDnDiag",
    u"wdUpDiag", u"ltVert", u"ltHorz", u"narVert", u"narHorz", u"dkVert", u"dkHorz", u"dashDnDiag",
    u"dashUpDiag", u"dashHorz", u"dashVert", u"smConfetti", u"lgConfetti", u"zigZag", u"wave",
    u"diagBrick", u"horzBrick", u"weave", u"plaid", u"divot", u"dotGrid", u"dotDmnd", u"shingle",
    u"trellis", u"sphere", u"smGrid", u"lgGrid", u"smCheck", u"lgCheck", u"openDmnd", u"solidDmnd",
};
// Read as those that look most like them.
inline constexpr Word<PatternImageValue::STYLE> OTHER_PATTERNS[] = {
    {u"horz", PatternImageValue::LT_HORZ}, {u"vert", PatternImageValue::LT_VERT},
    {u"cross", PatternImageValue::SM_GRID}, {u"dnDiag", PatternImageValue::LT_DN_DIAG},
    {u"upDiag", PatternImageValue::LT_UP_DIAG}, {u"diagCross", PatternImageValue::OPEN_DMND},
};
inline constexpr std::u16string_view CAMERAS[] = {
    u"isometricBottomDown", u"isometricBottomUp", u"isometricLeftDown", u"isometricLeftUp",
    u"isometricOffAxis1Left", u"isometricOffAxis1Right", u"isometricOffAxis1Top",
    u"isometricOffAxis2Left", u"isometricOffAxis2Right", u"isometricOffAxis2Top",
    u"isometricOffAxis3Bottom", u"isometricOffAxis3Left", u"isometricOffAxis3Right",
    u"isometricOffAxis4Bottom", u"isometricOffAxis4Left", u"isometricOffAxis4Right",
    u"isometricRightDown", u"isometricRightUp", u"isometricTopDown", u"isometricTopUp",
    u"legacyObliqueBottom", u"legacyObliqueBottomLeft", u"legacyObliqueBottomRight",
    u"legacyObliqueFront", u"legacyObliqueLeft", u"legacyObliqueRight", u"legacyObliqueTop",
    u"legacyObliqueTopLeft", u"legacyObliqueTopRight", u"legacyPerspectiveBottom",
    u"legacyPerspectiveBottomLeft", u"legacyPerspectiveBottomRight", u"legacyPerspectiveFront",
    u"legacyPerspectiveLeft", u"legacyPerspectiveRight", u"legacyPerspectiveTop",
    u"legacyPerspectiveTopLeft", u"legacyPerspectiveTopRight", u"obliqueBottom",
    u"obliqueBottomLeft", u"obliqueBottomRight", u"obliqueLeft", u"obliqueRight", u"obliqueTop",
    u"obliqueTopLeft", u"obliqueTopRight", u"orthographicFront", u"perspectiveAbove",
    u"perspectiveAboveLeftFacing", u"perspectiveAboveRightFacing", u"perspectiveBelow",
    u"perspectiveContrastingLeftFacing", u"perspectiveContrastingRightFacing", u"perspectiveFront",
    u"perspectiveHeroicExtremeLeftFacing", u"perspectiveHeroicExtremeRightFacing",
    u"perspectiveHeroicLeftFacing", u"perspectiveHeroicRightFacing", u"perspectiveLeft",
    u"perspectiveRelaxed", u"perspectiveRelaxedModerately", u"perspectiveRight",
};

inline constexpr std::u16string_view LIGHT_RIG_DIRECTIONS[] = {
    u"b", u"bl", u"br", u"l", u"r", u"t", u"tl", u"tr",
};
inline constexpr std::u16string_view LIGHT_RIGS[] = {
    u"balanced", u"brightRoom", u"chilly", u"contrasting", u"flat", u"flood", u"freezing", u"glow",
    u"harsh", u"legacyFlat1", u"legacyFlat2", u"legacyFlat3", u"legacyFlat4", u"legacyHarsh1",
    u"legacyHarsh2", u"legacyHarsh3", u"legacyHarsh4", u"legacyNormal1", u"legacyNormal2",
    u"legacyNormal3", u"legacyNormal4", u"morning", u"soft", u"sunrise", u"sunset", u"threePt",
    u"twoPt",
};
inline constexpr std::u16string_view MATERIALS[] = {
    u"matte", u"warmMatte", u"plastic", u"metal", u"dkEdge", u"softEdge", u"flat",
    u"legacyWireframe", u"powder", u"translucentPowder", u"clear", u"legacyMatte", u"legacyMetal",
    u"legacyPlastic", u"softmetal",
};
inline constexpr std::u16string_view BEVELS[] = {
    u"angle", u"artDeco", u"circle", u"convex", u"coolSlant", u"cross", u"divot", u"hardEdge",
    u"relaxedInset", u"riblet", u"slope", u"softRound",
};

inline constexpr Word<TextDirectionValue::DIRECTION> TEXT_FLOWS[] = {
    {u"horz", TextDirectionValue::LR_TB}, {u"vert", TextDirectionValue::TB_RL},
    {u"wordArtVertRtl", TextDirectionValue::TB_RL}, {u"vert270", TextDirectionValue::BT_LR},
    {u"eaVert", TextDirectionValue::TB_RL_V},
};
inline constexpr Word<TextValue::AnchorType> TEXT_ANCHORS[] = {
    {u"t", TextValue::ANCHOR_TOP}, {u"ctr", TextValue::ANCHOR_MIDDLE},
    {u"b", TextValue::ANCHOR_BOTTOM}, {u"dist", TextValue::ANCHOR_DISTRIBUTED},
};
inline constexpr Word<TextValue::WrapMode> TEXT_WRAPS[] = {
    {u"square", TextValue::WRAP_SQUARE}, {u"none", TextValue::WRAP_NONE},
};

// clang-format on

}  // namespace qro_drawing_filter::words
