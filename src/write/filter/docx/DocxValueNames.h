/*
 * Maps the words of attribute values to the codes of the document model, in constant tables that a
 * linear search goes through. The search gives 0 for a word that isn't there, so the row with 0,
 * where a table has one, also decides what an unknown word becomes. The order of rows doesn't
 * matter, except in the list of picture borders, where the position is the code. Some words share
 * a code, so going back from code to word isn't always unique. Codes hold for their own table,
 * though a few tables agree on purpose of use, as noted there.
 */
#pragma once

#include <cstdint>
#include <string_view>

// The words that attributes of WordprocessingML have for values, and the codes that the document
// model has for them: one table for each simple type of the format.
namespace qro_write_filter::value_names {

// The name is a view of a string literal, which lives as long as the program, so nothing is copied
// or freed.
struct ValueName {
    std::u16string_view name;
    // A code must fit into a byte; the largest one now is 190. A constant above 255 in a row
    // doesn't compile, because braces allow no narrowing.
    uint8_t value;
};

// clang-format off
inline constexpr ValueName JC[] = {
    {u"start", 0}, {u"left", 0}, {u"center", 1}, {u"end", 2}, {u"right", 2}, {u"distribute", 5},
    {u"both", 3}, {u"highKashida", 3}, {u"lowKashida", 3}, {u"mediumKashida", 3}, {u"numTab", 3},
    {u"thaiDistribute", 3},
};

// "bottom" is 2 here but 3 in TEXT_ALIGNMENT and Y_ALIGN, so the codes can't be carried from one
// table to the other.
inline constexpr ValueName VERTICAL_JC[] = {
    {u"top", 0}, {u"center", 1}, {u"bottom", 2}, {u"both", 3},
};

// Has the same three words and codes as ROW_HEIGHT_RULE. An unknown rule counts as "auto".
inline constexpr ValueName LINE_SPACING_RULE[] = {
    {u"atLeast", 1}, {u"auto", 0}, {u"exact", 2},
};

// "auto" is 4 and not 0, so an unknown word becomes "top". DRAWINGML_FONT_ALIGN uses the same
// codes under shorter names.
inline constexpr ValueName TEXT_ALIGNMENT[] = {
    {u"top", 0}, {u"center", 1}, {u"baseline", 2}, {u"bottom", 3}, {u"auto", 4},
};

// The forms with a V have codes of their own: "tbRl" is 1 and "tbRlV" is 4. An unknown direction
// becomes "lrTb".
inline constexpr ValueName TEXT_FLOW[] = {
    {u"btLr", 2}, {u"lrTb", 0}, {u"lrTbV", 3}, {u"tbLrV", 5}, {u"tbRl", 1}, {u"tbRlV", 4},
};

// Mind the order: "linesAndChars" is 1 and "lines" is 2.
inline constexpr ValueName DOC_GRID_TYPE[] = {
    {u"default", 0}, {u"lines", 2}, {u"linesAndChars", 1}, {u"snapToChars", 3},
};

inline constexpr ValueName DROP_CAP[] = {
    {u"none", 0}, {u"drop", 1}, {u"margin", 2},
};

// The codes agree with REL_FROM for "margin" and "page"; "text" has the 0 that is "column" there.
inline constexpr ValueName H_ANCHOR[] = {
    {u"margin", 2}, {u"page", 3}, {u"text", 0},
};

// "text" is 11 here, the code of "paragraph" in REL_FROM, while it is 0 in H_ANCHOR. No row has 0,
// so an unknown word can be told from the others.
inline constexpr ValueName V_ANCHOR[] = {
    {u"margin", 2}, {u"page", 3}, {u"text", 11},
};

// "none" is a kind of wrapping with code 5; the 0 for unknown words belongs to "auto".
inline constexpr ValueName WRAP[] = {
    {u"around", 2}, {u"auto", 0}, {u"none", 5}, {u"notBeside", 1}, {u"through", 4}, {u"tight", 3},
};

// Left, center and right have the codes 0, 1 and 2, as in JC.
inline constexpr ValueName X_ALIGN[] = {
    {u"center", 1}, {u"inside", 3}, {u"left", 0}, {u"outside", 4}, {u"right", 2},
};

// "inline" takes 0, which moves the shared words up by one against X_ALIGN: "center" is 2 instead
// of 1, "inside" 4 instead of 3, "outside" 5 instead of 4.
inline constexpr ValueName Y_ALIGN[] = {
    {u"bottom", 3}, {u"center", 2}, {u"inline", 0}, {u"inside", 4}, {u"outside", 5}, {u"top", 1},
};

// "start" and "left" share 0, "end" and "right" share 2. In the format, "clear" removes an
// inherited tab stop, so 6 isn't an alignment to lay text out with.
inline constexpr ValueName TAB_ALIGN[] = {
    {u"bar", 4}, {u"center", 1}, {u"clear", 6}, {u"decimal", 3}, {u"end", 2}, {u"right", 2},
    {u"num", 5}, {u"start", 0}, {u"left", 0},
};

// The code 5 isn't used; "middleDot" has 6.
inline constexpr ValueName TAB_LEADER[] = {
    {u"dot", 1}, {u"heavy", 4}, {u"hyphen", 2}, {u"middleDot", 6}, {u"none", 0}, {u"underscore", 3},
};

// Starts at 1, so the 0 of an unknown word can't be mistaken for "default".
inline constexpr ValueName HEADER_TYPE[] = {
    {u"default", 1}, {u"first", 3}, {u"even", 2},
};

inline constexpr ValueName CHAPTER_SEP[] = {
    {u"colon", 2}, {u"emDash", 3}, {u"enDash", 4}, {u"hyphen", 0}, {u"period", 1},
};

// Holds the places of footnotes and endnotes together. An unknown word gives "pageBottom",
// whichever kind of note it was meant for.
inline constexpr ValueName NOTE_POS[] = {
    {u"pageBottom", 0}, {u"beneathText", 1}, {u"sectEnd", 2}, {u"docEnd", 3},
};

inline constexpr ValueName NOTE_RESTART[] = {
    {u"continuous", 0}, {u"eachSect", 1}, {u"eachPage", 2},
};

// An unknown type makes an ordinary note; the codes from 1 to 3 are for the separators and the
// notice.
inline constexpr ValueName NOTE_TYPE[] = {
    {u"continuationNotice", 3}, {u"continuationSeparator", 2}, {u"normal", 0}, {u"separator", 1},
};

inline constexpr ValueName TEXT_EFFECT[] = {
    {u"antsBlack", 3}, {u"antsRed", 4}, {u"blinkBackground", 1}, {u"lights", 2}, {u"none", 0},
    {u"shimmer", 5}, {u"sparkle", 6},
};

inline constexpr ValueName EMPHASIS[] = {
    {u"none", 0}, {u"dot", 1}, {u"comma", 2}, {u"circle", 3}, {u"underDot", 4},
};

// The codes are numbers in a list of colors, not color values. An unknown color gives no
// highlight.
inline constexpr ValueName HIGHLIGHT_COLOR[] = {
    {u"none", 0}, {u"black", 1}, {u"blue", 2}, {u"cyan", 3}, {u"green", 4}, {u"magenta", 5},
    {u"red", 6}, {u"yellow", 7}, {u"white", 8}, {u"darkBlue", 9}, {u"darkCyan", 10},
    {u"darkGreen", 11}, {u"darkMagenta", 12}, {u"darkRed", 13}, {u"darkYellow", 14},
    {u"darkGray", 15}, {u"lightGray", 16},
};

// DRAWINGML_UNDERLINE gives the same codes to other names, so a change of a code here has to be
// made there too.
inline constexpr ValueName UNDERLINE[] = {
    {u"none", 0}, {u"words", 1}, {u"single", 2}, {u"double", 3}, {u"thick", 4}, {u"dotted", 5},
    {u"dottedHeavy", 6}, {u"dash", 7}, {u"dashedHeavy", 8}, {u"dashLong", 9},
    {u"dashLongHeavy", 10}, {u"dotDash", 11}, {u"dashDotHeavy", 12}, {u"dotDotDash", 13},
    {u"dashDotDotHeavy", 14}, {u"wave", 15}, {u"wavyHeavy", 16}, {u"wavyDouble", 17},
};

// "superscript" comes first in the codes, with 1, though it stands last here.
inline constexpr ValueName VERTICAL_ALIGN_RUN[] = {
    {u"baseline", 0}, {u"subscript", 2}, {u"superscript", 1},
};

// "default" is 4, so it differs from the 0 of an unknown hint.
inline constexpr ValueName RUN_FONTS_HINT[] = {
    {u"default", 4}, {u"eastAsia", 1}, {u"cs", 2},
};

// No row has 0, so a caller can tell an unknown break from these three.
inline constexpr ValueName BR_TYPE[] = {
    {u"page", 22}, {u"column", 20}, {u"textWrapping", 18},
};

inline constexpr ValueName BR_CLEAR[] = {
    {u"none", 0}, {u"left", 1}, {u"right", 2}, {u"all", 3},
};

// The three codes follow one another, and 0 is none of them, so an unknown word isn't taken for
// the beginning of a field.
inline constexpr ValueName FIELD_TYPE[] = {
    {u"begin", 29}, {u"separate", 30}, {u"end", 31},
};

// An unknown word centers the text; "left" is 3, unlike in JC, where it is 0.
inline constexpr ValueName RUBY_ALIGN[] = {
    {u"center", 0}, {u"distributeLetter", 1}, {u"distributeSpace", 2}, {u"right", 4},
    {u"rightVertical", 5}, {u"left", 3},
};

// A style of an unknown type counts as a paragraph style.
inline constexpr ValueName STYLE_TYPE[] = {
    {u"paragraph", 0}, {u"character", 1}, {u"table", 2}, {u"numbering", 3}, {u"balloon", 4},
};

// Lines take the codes up to 21, and pictures go on from 22, so another line can't simply take the
// next number. "none" and "nil" stay apart, as 0 and 190.
inline constexpr ValueName BORDERS[] = {
    {u"none", 0}, {u"single", 1}, {u"thick", 2}, {u"double", 3}, {u"dotted", 4}, {u"dashed", 5},
    {u"dotDash", 6}, {u"dotDotDash", 7}, {u"triple", 8}, {u"thinThickSmallGap", 9},
    {u"thickThinSmallGap", 10}, {u"thinThickThinSmallGap", 11}, {u"thinThickMediumGap", 12},
    {u"thickThinMediumGap", 13}, {u"thinThickThinMediumGap", 14}, {u"thinThickLargeGap", 15},
    {u"thickThinLargeGap", 16}, {u"thinThickThinLargeGap", 17}, {u"wave", 18}, {u"doubleWave", 19},
    {u"dashSmallGap", 20}, {u"dashDotStroked", 21}, {u"nil", 190},
};

// Pictures as borders, numbered on from the first one.
inline constexpr uint8_t FIRST_ART_BORDER = 22;
// The position is part of the data: a name put in, taken out or moved changes the codes of those
// behind it. The last one, "nils", has index 168 and gives 22 + 168 = 190, the same code that
// "nil" has in BORDERS.
inline constexpr std::u16string_view ART_BORDERS[] = {
    u"threeDEmboss", u"threeDEngrave", u"outset", u"inset", u"apples", u"archedScallops",
    u"babyPacifier", u"babyRattle", u"balloons3Colors", u"balloonsHotAir", u"basicBlackDashes",
    u"basicBlackDots", u"basicBlackSquares", u"basicThinLines", u"basicWhiteDashes",
    u"basicWhiteDots", u"basicWhiteSquares", u"basicWideInline", u"basicWideMidline",
    u"basicWideOutline", u"bats", u"birds", u"birdsFlight", u"cabins", u"cakeSlice", u"candyCorn",
    u"celticKnotwork", u"certificateBanner", u"chainLink", u"champagneBottle", u"checkedBarBlack",
    u"checkedBarColor", u"checkered", u"christmasTree", u"circlesLines", u"circlesRectangles",
    u"classicalWave", u"clocks", u"compass", u"confetti", u"confettiGrays", u"confettiOutline",
    u"confettiStreamers", u"confettiWhite", u"cornerTriangles", u"couponCutoutDashes",
    u"couponCutoutDots", u"crazyMaze", u"creaturesButterfly", u"creaturesFish", u"creaturesInsects",
    u"creaturesLadyBug", u"crossStitch", u"cup", u"decoArch", u"decoArchColor", u"decoBlocks",
    u"diamondsGray", u"doubleD", u"doubleDiamonds", u"earth1", u"earth2", u"eclipsingSquares1",
    u"eclipsingSquares2", u"eggsBlack", u"fans", u"film", u"firecrackers", u"flowersBlockPrint",
    u"flowersDaisies", u"flowersModern1", u"flowersModern2", u"flowersPansy", u"flowersRedRose",
    u"flowersRoses", u"flowersTeacup", u"flowersTiny", u"gems", u"gingerbreadMan", u"gradient",
    u"handmade1", u"handmade2", u"heartBalloon", u"heartGray", u"hearts", u"heebieJeebies",
    u"holly", u"houseFunky", u"hypnotic", u"iceCreamCones", u"lightBulb", u"lightning1",
    u"lightning2", u"mapPins", u"mapleLeaf", u"mapleMuffins", u"marquee", u"marqueeToothed",
    u"moons", u"mosaic", u"musicNotes", u"northwest", u"ovals", u"packages", u"palmsBlack",
    u"palmsColor", u"paperClips", u"papyrus", u"partyFavor", u"partyGlass", u"pencils", u"people",
    u"peopleWaving", u"peopleHats", u"poinsettias", u"postageStamp", u"pumpkin1", u"pushPinNote2",
    u"pushPinNote1", u"pyramids", u"pyramidsAbove", u"quadrants", u"rings", u"safari", u"sawtooth",
    u"sawtoothGray", u"scaredCat", u"seattle", u"shadowedSquares", u"sharksTeeth",
    u"shorebirdTracks", u"skyrocket", u"snowflakeFancy", u"snowflakes", u"sombrero", u"southwest",
    u"stars", u"starsTop", u"stars3d", u"starsBlack", u"starsShadowed", u"sun", u"swirligig",
    u"tornPaper", u"tornPaperBlack", u"trees", u"triangleParty", u"triangles", u"tribal1",
    u"tribal2", u"tribal3", u"tribal4", u"tribal5", u"tribal6", u"twistedLines1", u"twistedLines2",
    u"vine", u"waveline", u"weavingAngles", u"weavingBraid", u"weavingRibbon", u"weavingStrips",
    u"whiteFlowers", u"woodwork", u"xIllusions", u"zanyTriangles", u"zigZag", u"zigZagStitch",
    u"nils",
};

// A percentage is its own code, so "pct35" is 35 and "solid" is 100. The patterns start at 101 and
// can't collide with them. "nil" is 113, and an unknown word becomes "clear".
inline constexpr ValueName SHADING[] = {
    {u"clear", 0}, {u"pct5", 5}, {u"pct10", 10}, {u"pct12", 12}, {u"pct15", 15}, {u"pct20", 20},
    {u"pct25", 25}, {u"pct30", 30}, {u"pct35", 35}, {u"pct37", 37}, {u"pct40", 40}, {u"pct45", 45},
    {u"pct50", 50}, {u"pct55", 55}, {u"pct60", 60}, {u"pct62", 62}, {u"pct65", 65}, {u"pct70", 70},
    {u"pct75", 75}, {u"pct80", 80}, {u"pct85", 85}, {u"pct87", 87}, {u"pct90", 90}, {u"pct95", 95},
    {u"solid", 100}, {u"horzStripe", 101}, {u"vertStripe", 102}, {u"reverseDiagStripe", 103},
    {u"diagStripe", 104}, {u"horzCross", 105}, {u"diagCross", 106}, {u"thinHorzStripe", 107},
    {u"thinVertStripe", 108}, {u"thinReverseDiagStripe", 109}, {u"thinDiagStripe", 110},
    {u"thinHorzCross", 111}, {u"thinDiagCross", 112}, {u"nil", 113},
};

// 0 belongs to "nil" and not to "auto", so an unknown type doesn't lead to an automatic width.
inline constexpr ValueName TABLE_WIDTH_TYPE[] = {
    {u"auto", 3}, {u"dxa", 2}, {u"nil", 0}, {u"pct", 1},
};

inline constexpr ValueName ROW_HEIGHT_RULE[] = {
    {u"exact", 2}, {u"auto", 0}, {u"atLeast", 1},
};

// The codes run from 0 to 12 without a gap. An unknown word would apply to the whole table.
inline constexpr ValueName TABLE_STYLE_OVERRIDE_TYPE[] = {
    {u"wholeTable", 0}, {u"firstRow", 1}, {u"lastRow", 2}, {u"firstCol", 3}, {u"lastCol", 4},
    {u"band1Vert", 5}, {u"band2Vert", 6}, {u"band1Horz", 7}, {u"band2Horz", 8}, {u"neCell", 9},
    {u"nwCell", 10}, {u"seCell", 11}, {u"swCell", 12},
};

// "iroha" and "iraoha" are two spellings with the same code, 13. The code 40 isn't used. "bullet"
// and "none" are formats like the others, with 23 and 60, while an unknown format counts as
// "decimal".
inline constexpr ValueName NUM_FORMAT[] = {
    {u"decimal", 0}, {u"upperRoman", 1}, {u"lowerRoman", 2}, {u"upperLetter", 3},
    {u"lowerLetter", 4}, {u"ordinal", 5}, {u"cardinalText", 6}, {u"ordinalText", 7}, {u"hex", 8},
    {u"chicago", 9}, {u"ideographDigital", 10}, {u"japaneseCounting", 11}, {u"aiueo", 12},
    {u"iroha", 13}, {u"iraoha", 13}, {u"decimalFullWidth", 14}, {u"decimalHalfWidth", 15},
    {u"japaneseLegal", 16}, {u"japaneseDigitalTenThousand", 17}, {u"decimalEnclosedCircle", 18},
    {u"decimalFullWidth2", 19}, {u"aiueoFullWidth", 20}, {u"irohaFullWidth", 21},
    {u"decimalZero", 22}, {u"bullet", 23}, {u"ganada", 24}, {u"chosung", 25},
    {u"decimalEnclosedFullstop", 26}, {u"decimalEnclosedParen", 27},
    {u"decimalEnclosedCircleChinese", 28}, {u"ideographEnclosedCircle", 29},
    {u"ideographTraditional", 30}, {u"ideographZodiac", 31}, {u"ideographZodiacTraditional", 32},
    {u"taiwaneseCounting", 33}, {u"ideographLegalTraditional", 34},
    {u"taiwaneseCountingThousand", 35}, {u"taiwaneseDigital", 36}, {u"chineseCounting", 37},
    {u"chineseLegalSimplified", 38}, {u"chineseCountingThousand", 39}, {u"koreanDigital", 41},
    {u"koreanCounting", 42}, {u"koreanLegal", 43}, {u"koreanDigital2", 44}, {u"hebrew1", 45},
    {u"arabicAlpha", 46}, {u"hebrew2", 47}, {u"arabicAbjad", 48}, {u"hindiVowels", 49},
    {u"hindiConsonants", 50}, {u"hindiNumbers", 51}, {u"hindiCounting", 52}, {u"thaiLetters", 53},
    {u"thaiNumbers", 54}, {u"thaiCounting", 55}, {u"vietnameseCounting", 56}, {u"numberInDash", 57},
    {u"russianLower", 58}, {u"russianUpper", 59}, {u"none", 60},
};

// An unknown type becomes a list with a single level.
inline constexpr ValueName MULTI_LEVEL_TYPE[] = {
    {u"hybridMultilevel", 2}, {u"multilevel", 1}, {u"singleLevel", 0},
};

// An unknown word puts nothing after the number, since "tab" is 2 and not 0.
inline constexpr ValueName LEVEL_SUFFIX[] = {
    {u"nothing", 0}, {u"space", 1}, {u"tab", 2},
};

// Serves both directions, so the words for columns and for lines stand in one table with codes
// from 0 to 11. Shared codes with H_ANCHOR and V_ANCHOR have to be changed in step.
inline constexpr ValueName REL_FROM[] = {
    {u"character", 1}, {u"column", 0}, {u"page", 3}, {u"margin", 2}, {u"line", 10},
    {u"paragraph", 11}, {u"insideMargin", 4}, {u"outsideMargin", 6}, {u"leftMargin", 5},
    {u"rightMargin", 7}, {u"bottomMargin", 8}, {u"topMargin", 9},
};

// "left" and "right" are 1 and 2 here, not 0 and 2 as in the tables for alignment.
inline constexpr ValueName WRAP_TEXT[] = {
    {u"bothSides", 0}, {u"largest", 3}, {u"left", 1}, {u"right", 2},
};

// Leads to the codes of UNDERLINE: "sng" is 2 like "single", "heavy" is 4 like "thick", "wavyDbl"
// is 17 like "wavyDouble".
inline constexpr ValueName DRAWINGML_UNDERLINE[] = {
    {u"dash", 7}, {u"dashHeavy", 8}, {u"dashLong", 9}, {u"dashLongHeavy", 10}, {u"dbl", 3},
    {u"dotDash", 11}, {u"dotDashHeavy", 12}, {u"dotDotDash", 13}, {u"dotDotDashHeavy", 14},
    {u"dotted", 5}, {u"dottedHeavy", 6}, {u"heavy", 4}, {u"none", 0}, {u"sng", 2}, {u"wavy", 15},
    {u"wavyDbl", 17}, {u"wavyHeavy", 16}, {u"words", 1},
};

// Leads to the codes of JC, as "just" is 3 like "both". The Thai form differs: "thaiDist" is 5
// here, but "thaiDistribute" is 3 there.
inline constexpr ValueName DRAWINGML_TEXT_ALIGN[] = {
    {u"ctr", 1}, {u"dist", 5}, {u"just", 3}, {u"justLow", 3}, {u"l", 0}, {u"r", 2},
    {u"thaiDist", 5},
};

// The short names for the words of TEXT_ALIGNMENT, with equal codes: "base" is 2 like "baseline".
inline constexpr ValueName DRAWINGML_FONT_ALIGN[] = {
    {u"t", 0}, {u"ctr", 1}, {u"base", 2}, {u"b", 3}, {u"auto", 4},
};
// clang-format on

}  // namespace qro_write_filter::value_names
