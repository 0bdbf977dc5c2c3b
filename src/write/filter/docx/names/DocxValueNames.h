/*
 * Translates between the words in the XML and the numeric codes of the document model, with a
 * constant table for each kind of value. Some tables pair a word with an explicit code, others let
 * the place of the word be the code; GetCode and GetWord are overloaded for both, so a call looks
 * the same and the type of the table picks the search. Reading goes from word to code and may
 * merge several spellings, while writing takes the first word with that code. The order of entries
 * thus matters in both kinds. The tables do no checking beyond the lookup, so defaults and the
 * choice of the right table are up to the caller.
 */
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "common/JCValue.h"
#include "common/colors/ColorValue.h"
#include "text/formats/BorderLine.h"
#include "text/formats/NumberingFormat.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/ParagraphValue.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/formats/TextDirectionValue.h"
#include "text/formats/Underline.h"
#include "text/nodes/NodeType.h"
#include "text/nodes/NodeValue.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/formats/RowHeight.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/ShapePositionValue.h"
#include "write/model/formats/TabValue.h"
#include "write/model/formats/TableWidth.h"
#include "write/model/styles/NumberingDef.h"
#include "write/model/styles/TableStyleOverride.h"

// The words that attributes of WordprocessingML have for values, and the codes that the document
// model has for them: one table for each simple type of the format. Readers and writers share them.
// Of several words for one code the first is the one that is written.
namespace qro_write_filter::value_names {

// A word and its code. The words are string literals, so the views that GetWord returns from these
// tables stay valid for the whole run of the program.
struct ValueName {
    std::u16string_view name;
    // One byte, so codes run from 0 to 255. A constant outside that range is a narrowing error in
    // a braced initializer, so it stops the build and isn't cut off silently.
    uint8_t value;
};

// A table of such pairs, or of words whose codes are their places in it.
using ValueNames = std::span<const ValueName>;
using NameList = std::span<const std::u16string_view>;

// The code of a word, 0 for an unknown one.
int GetCode(ValueNames names, std::u16string_view word);
// With EMPHASIS, circle gives 3, its place. An unknown word gives 0, the same as none, the first
// entry, so the result alone doesn't tell the two apart. The comparison is exact, including case.
int GetCode(NameList names, std::u16string_view word);
// The word of a code, empty for an unknown one.
std::u16string_view GetWord(ValueNames names, int code);
// With EMPHASIS, 3 gives circle, and 5 gives an empty view because the list ends at 4. A writer
// can test for the empty view before it writes the attribute.
std::u16string_view GetWord(NameList names, int code);

using qro_common::ColorValue;
using qro_common::JCValue;
using qro_text::BORDER_STYLE;
using qro_text::NumberingFormat;
using qro_text::ParagraphFormat;
using qro_text::ParagraphValue;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_text::TextDirectionValue;
using qro_text::Underline;
using qro_write::AnchorValue;
using qro_write::Frame;
using qro_write::NoteFormat;
using qro_write::NumberingDef;
using qro_write::RowHeight;
using qro_write::SectionProperties;
using qro_write::Shade;
using qro_write::ShapePositionValue;
using qro_write::TableStyleOverride;
using qro_write::TableWidth;
using qro_write::TabValue;

// What only files tell apart.
enum HEADER_KIND : int { DEFAULT_HEADER = 1, EVEN_HEADER = 2, FIRST_HEADER = 3 };
// Codes for NOTE_TYPE below. NORMAL_NOTE has to stay 0: GetCode returns 0 for a missing or unknown
// type, and such a note is then taken for a normal one.
enum NOTE_KIND : int {
    NORMAL_NOTE = 0,
    SEPARATOR = 1,
    CONTINUATION_SEPARATOR = 2,
    CONTINUATION_NOTICE = 3,
};
// Codes for RUBY_ALIGN below. As RUBY_CENTER is 0, a word that the table doesn't know comes out as
// centred.
enum RUBY_ALIGNMENT : int {
    RUBY_CENTER = 0,
    RUBY_DISTRIBUTE_LETTER = 1,
    RUBY_DISTRIBUTE_SPACE = 2,
    RUBY_LEFT = 3,
    RUBY_RIGHT = 4,
    RUBY_RIGHT_VERTICAL = 5,
};

// clang-format off
// Paragraphs, sections and frames.

inline constexpr ValueName JC[] = {
    {u"left", JCValue::LEFT}, {u"start", JCValue::LEFT}, {u"center", JCValue::CENTER},
    {u"right", JCValue::RIGHT}, {u"end", JCValue::RIGHT}, {u"both", JCValue::BOTH},
    {u"distribute", JCValue::DISTRIBUTE}, {u"highKashida", JCValue::BOTH},
    {u"lowKashida", JCValue::BOTH}, {u"mediumKashida", JCValue::BOTH}, {u"numTab", JCValue::BOTH},
    {u"thaiDistribute", JCValue::BOTH},
};

// The words center and both are also in JC, but there they stand for JCValue codes and here for
// those of SectionProperties. The compiler accepts either table in a call, so the caller has to
// pick the one for its attribute.
inline constexpr ValueName VERTICAL_JC[] = {
    {u"top", SectionProperties::ALIGN_TOP}, {u"center", SectionProperties::ALIGN_CENTER},
    {u"bottom", SectionProperties::ALIGN_BOTTOM}, {u"both", SectionProperties::ALIGN_BOTH},
};

// ROW_HEIGHT_RULE has the same three words with codes of RowHeight. The two tables aren't
// interchangeable.
inline constexpr ValueName LINE_SPACING_RULE[] = {
    {u"atLeast", ParagraphFormat::RULE_AT_LEAST}, {u"auto", ParagraphFormat::RULE_AUTO},
    {u"exact", ParagraphFormat::RULE_EXACT},
};

// Shares its ParagraphValue codes with DRAWINGML_FONT_ALIGN, so an alignment read from one kind of
// text can be written as the other: b in a shape becomes bottom here.
inline constexpr ValueName TEXT_ALIGNMENT[] = {
    {u"top", ParagraphValue::ALIGN_TOP}, {u"center", ParagraphValue::ALIGN_CENTER},
    {u"baseline", ParagraphValue::ALIGN_BASELINE}, {u"bottom", ParagraphValue::ALIGN_BOTTOM},
    {u"auto", ParagraphValue::ALIGN_AUTO},
};

// Twelve words for six codes. The strict spellings come last so that GetWord finds the older ones
// first: lr is read as BT_LR and written as btLr. Moving the strict group to the top would change
// the output for all six codes. Note that the strict lr goes with btLr and not with lrTb, whose
// strict form is tb.
inline constexpr ValueName TEXT_FLOW[] = {
    {u"btLr", TextDirectionValue::BT_LR}, {u"lrTb", TextDirectionValue::LR_TB},
    {u"lrTbV", TextDirectionValue::LR_TB_V}, {u"tbLrV", TextDirectionValue::TB_LR_V},
    {u"tbRl", TextDirectionValue::TB_RL}, {u"tbRlV", TextDirectionValue::TB_RL_V},
    // Those of strict documents.
    {u"tb", TextDirectionValue::LR_TB}, {u"rl", TextDirectionValue::TB_RL},
    {u"lr", TextDirectionValue::BT_LR}, {u"tbV", TextDirectionValue::LR_TB_V},
    {u"rlV", TextDirectionValue::TB_RL_V}, {u"lrV", TextDirectionValue::TB_LR_V},
};

// The codes go with SectionProperties. No entry shares its code constant with another, so a word
// that is read is also the one that is written.
inline constexpr ValueName DOC_GRID_TYPE[] = {
    {u"default", SectionProperties::GRID_DEFAULT}, {u"lines", SectionProperties::GRID_LINES},
    {u"linesAndChars", SectionProperties::GRID_LINES_AND_CHARACTERS},
    {u"snapToChars", SectionProperties::GRID_SNAP_TO_CHARACTERS},
};

inline constexpr ValueName DROP_CAP[] = {
    {u"none", Frame::DROP_CAP_NONE}, {u"drop", Frame::DROP_CAP_DROP},
    {u"margin", Frame::DROP_CAP_MARGIN},
};

// For the horizontal anchor of a frame text means the column, while V_ANCHOR maps the same word to
// the paragraph. That is why there are two tables: a search stops at its first match, so one table
// couldn't give both answers.
inline constexpr ValueName H_ANCHOR[] = {
    {u"margin", AnchorValue::MARGIN}, {u"page", AnchorValue::PAGE}, {u"text", AnchorValue::COLUMN},
};

// Here text is the paragraph. The codes are those of AnchorValue, which REL_FROM uses too, so the
// same PARAGRAPH is written as text for a frame and as paragraph for a drawing.
inline constexpr ValueName V_ANCHOR[] = {
    {u"margin", AnchorValue::MARGIN}, {u"page", AnchorValue::PAGE},
    {u"text", AnchorValue::PARAGRAPH},
};

// The words auto and none have codes of their own, apart from the 0 that GetCode returns for an
// unknown word only as far as the constants in Frame differ from 0.
inline constexpr ValueName WRAP[] = {
    {u"around", Frame::WRAP_AROUND}, {u"auto", Frame::WRAP_AUTOMATIC}, {u"none", Frame::WRAP_NONE},
    {u"notBeside", Frame::WRAP_NOT_BESIDE}, {u"through", Frame::WRAP_THROUGH},
    {u"tight", Frame::WRAP_TIGHT},
};

// The words center, inside and outside are in Y_ALIGN as well, with other constants. The axis has
// to be known before a word is looked up.
inline constexpr ValueName X_ALIGN[] = {
    {u"center", AnchorValue::X_CENTER}, {u"inside", AnchorValue::X_INSIDE},
    {u"left", AnchorValue::X_LEFT}, {u"outside", AnchorValue::X_OUTSIDE},
    {u"right", AnchorValue::X_RIGHT},
};

// The counterpart of X_ALIGN for the vertical axis, with top and bottom for left and right. The
// word inline exists only on this axis.
inline constexpr ValueName Y_ALIGN[] = {
    {u"bottom", AnchorValue::Y_BOTTOM}, {u"center", AnchorValue::Y_CENTER},
    {u"inline", AnchorValue::Y_INLINE}, {u"inside", AnchorValue::Y_INSIDE},
    {u"outside", AnchorValue::Y_OUTSIDE}, {u"top", AnchorValue::Y_TOP},
};

// The spellings start and end fold into LEFT and RIGHT. They stand behind left and right, so a tab
// read as start is written as left. The word clear is not an alignment: in WordprocessingML it
// removes a tab stop that would otherwise be inherited, so code that handles tabs has to treat
// that code apart.
inline constexpr ValueName TAB_ALIGN[] = {
    {u"left", TabValue::LEFT}, {u"start", TabValue::LEFT}, {u"center", TabValue::CENTER},
    {u"right", TabValue::RIGHT}, {u"end", TabValue::RIGHT}, {u"decimal", TabValue::DECIMAL},
    {u"bar", TabValue::BAR}, {u"num", TabValue::NUMBER}, {u"clear", TabValue::CLEAR},
};

inline constexpr ValueName TAB_LEADER[] = {
    {u"dot", TabValue::DOT}, {u"heavy", TabValue::HEAVY}, {u"hyphen", TabValue::HYPHEN},
    {u"middleDot", TabValue::MIDDLE_DOT}, {u"none", TabValue::NONE},
    {u"underscore", TabValue::UNDERSCORE},
};

// The numbers come from HEADER_KIND, not from the places: first is the second entry but has code
// 3, and even is the third but has 2. The kinds begin at 1, so 0 clearly means an unknown word.
inline constexpr ValueName HEADER_TYPE[] = {
    {u"default", DEFAULT_HEADER}, {u"first", FIRST_HEADER}, {u"even", EVEN_HEADER},
};

// The character that stands between the chapter number and the page number. The table yields the
// name of the character, as in emDash, and not the character itself.
inline constexpr ValueName CHAPTER_SEP[] = {
    {u"colon", SectionProperties::COLON}, {u"emDash", SectionProperties::EM_DASH},
    {u"enDash", SectionProperties::EN_DASH}, {u"hyphen", SectionProperties::HYPHEN},
    {u"period", SectionProperties::PERIOD},
};

// Footnotes and endnotes share this table. In WordprocessingML pageBottom and beneathText make
// sense for footnotes only, and the lookup doesn't check that.
inline constexpr ValueName NOTE_POS[] = {
    {u"pageBottom", NoteFormat::PAGE_BOTTOM}, {u"beneathText", NoteFormat::BENEATH_TEXT},
    {u"sectEnd", NoteFormat::SECTION_END}, {u"docEnd", NoteFormat::DOCUMENT_END},
};

inline constexpr ValueName NOTE_RESTART[] = {
    {u"continuous", NoteFormat::CONTINUOUS}, {u"eachSect", NoteFormat::EACH_SECTION},
    {u"eachPage", NoteFormat::EACH_PAGE},
};

// The word separator gives 1, continuationSeparator 2 and continuationNotice 3. These notes hold
// the line and the notice around the notes of a page, not text that a reference points to, so
// readers have to keep them apart from code 0.
inline constexpr ValueName NOTE_TYPE[] = {
    {u"continuationNotice", CONTINUATION_NOTICE},
    {u"continuationSeparator", CONTINUATION_SEPARATOR}, {u"normal", NORMAL_NOTE},
    {u"separator", SEPARATOR},
};

// Runs, breaks, fields and styles.

inline constexpr std::u16string_view TEXT_EFFECT[] = {
    u"none", u"blinkBackground", u"lights", u"antsBlack", u"antsRed", u"shimmer", u"sparkle",
};

// Codes are places: dot 1, comma 2, circle 3, underDot 4. A new word can go only at the end, as
// otherwise existing codes would change their meaning.
inline constexpr std::u16string_view EMPHASIS[] = {
    u"none", u"dot", u"comma", u"circle", u"underDot",
};

// The slots of the theme by the names that text has for them.
inline constexpr ValueName THEME_COLORS[] = {
    {u"dark1", ColorValue::DK1}, {u"light1", ColorValue::LT1}, {u"dark2", ColorValue::DK2},
    {u"light2", ColorValue::LT2}, {u"accent1", ColorValue::ACCENT1},
    {u"accent2", ColorValue::ACCENT2}, {u"accent3", ColorValue::ACCENT3},
    {u"accent4", ColorValue::ACCENT4}, {u"accent5", ColorValue::ACCENT5},
    {u"accent6", ColorValue::ACCENT6}, {u"hyperlink", ColorValue::HLINK},
    {u"followedHyperlink", ColorValue::FOL_HLINK}, {u"background1", ColorValue::LT1},
    {u"text1", ColorValue::DK1}, {u"background2", ColorValue::LT2}, {u"text2", ColorValue::DK2},
};

// The sixteen combinations of four kinds of ligature, from none at 0 to all at 15. The codes are
// places in the list and not bit masks: standard is 1 and contextual 2, but standardContextual is
// 5 and not 3. To test for one kind, compare with each combination that contains it; a bitwise
// test gives wrong answers.
inline constexpr std::u16string_view LIGATURES[] = {
    u"none", u"standard", u"contextual", u"historical", u"discretional", u"standardContextual",
    u"standardHistorical", u"contextualHistorical", u"standardDiscretional",
    u"contextualDiscretional", u"historicalDiscretional", u"standardContextualHistorical",
    u"standardContextualDiscretional", u"standardHistoricalDiscretional",
    u"contextualHistoricalDiscretional", u"all",
};

// The word default is at place 0, so an unknown word ends up as the default form too.
inline constexpr std::u16string_view NUMBER_FORM[] = {u"default", u"lining", u"oldStyle"};

// Built like NUMBER_FORM: proportional is 1, tabular 2, and 0 serves both for default and for
// words that aren't in the list.
inline constexpr std::u16string_view NUMBER_SPACING[] = {u"default", u"proportional", u"tabular"};

// The brackets around two lines that are combined into one. Places are the codes, from none at 0
// to curly at 4.
inline constexpr std::u16string_view COMBINE_BRACKETS[] = {
    u"none", u"round", u"square", u"angle", u"curly",
};

// Highlighting knows only these names and no RGB values. The place is the code: yellow is 7,
// lightGray 16. An unknown colour gives 0 and so reads as none. A code of 17 or more has no word,
// and GetWord returns an empty view for it.
inline constexpr std::u16string_view HIGHLIGHT_COLOR[] = {
    u"none", u"black", u"blue", u"cyan", u"green", u"magenta", u"red", u"yellow", u"white",
    u"darkBlue", u"darkCyan", u"darkGreen", u"darkMagenta", u"darkRed", u"darkYellow", u"darkGray",
    u"lightGray",
};

// The words of WordprocessingML; DRAWINGML_UNDERLINE has the spellings of shapes for the same
// Underline codes. Going through the code converts between them: dashDotHeavy here and
// dotDashHeavy there are both DASH_DOT_HEAVY, and wave here is wavy there. An underline added to
// one table needs its counterpart in the other if text is to keep it in both.
inline constexpr ValueName UNDERLINE[] = {
    {u"none", Underline::NONE}, {u"words", Underline::WORDS}, {u"single", Underline::SINGLE},
    {u"double", Underline::DOUBLE}, {u"thick", Underline::THICK}, {u"dotted", Underline::DOTTED},
    {u"dottedHeavy", Underline::DOTTED_HEAVY}, {u"dash", Underline::DASH},
    {u"dashedHeavy", Underline::DASHED_HEAVY}, {u"dashLong", Underline::DASH_LONG},
    {u"dashLongHeavy", Underline::DASH_LONG_HEAVY}, {u"dotDash", Underline::DOT_DASH},
    {u"dashDotHeavy", Underline::DASH_DOT_HEAVY}, {u"dotDotDash", Underline::DOT_DOT_DASH},
    {u"dashDotDotHeavy", Underline::DASH_DOT_DOT_HEAVY}, {u"wave", Underline::WAVE},
    {u"wavyHeavy", Underline::WAVY_HEAVY}, {u"wavyDouble", Underline::WAVY_DOUBLE},
};

inline constexpr ValueName VERTICAL_ALIGN_RUN[] = {
    {u"baseline", RunFormat::BASELINE}, {u"subscript", RunFormat::SUBSCRIPT},
    {u"superscript", RunFormat::SUPERSCRIPT},
};

// The hint tells which font applies to characters that could belong to more than one of the font
// slots of a run. It names a slot, not a font.
inline constexpr ValueName RUN_FONTS_HINT[] = {
    {u"default", RunFonts::HINT_DEFAULT}, {u"eastAsia", RunFonts::HINT_EAST_ASIA},
    {u"cs", RunFonts::HINT_CS},
};

// The codes are node types of the text model, so the result of a lookup says which kind of break
// node the element stands for. In WordprocessingML a break without a type is a textWrapping one,
// but an empty word isn't in the table and gives 0, so the caller has to supply that default.
inline constexpr ValueName BR_TYPE[] = {
    {u"page", qro_text::NODE_PAGE_BREAK}, {u"column", qro_text::NODE_COLUMN_BREAK},
    {u"textWrapping", qro_text::NODE_LINE_BREAK},
};

// Says past which side's floating objects the text restarts after a line break. It only has a
// meaning for breaks of type textWrapping.
inline constexpr ValueName BR_CLEAR[] = {
    {u"none", qro_text::NodeValue::CLEAR_NONE}, {u"left", qro_text::NodeValue::CLEAR_LEFT},
    {u"right", qro_text::NodeValue::CLEAR_RIGHT}, {u"all", qro_text::NodeValue::CLEAR_ALL},
};

// The three marks of a complex field, as node types. In the text they come in the order begin,
// separate, end, and separate may be missing when the field has no result. The lookup handles one
// mark at a time and knows nothing of their nesting.
inline constexpr ValueName FIELD_TYPE[] = {
    {u"begin", qro_text::NODE_BEGIN_FIELD}, {u"separate", qro_text::NODE_SEPARATE_FIELD},
    {u"end", qro_text::NODE_END_FIELD},
};

// The entries are not in the order of RUBY_ALIGNMENT: left is last here but has code 3. That does
// no harm, as the code is stored with the word and no code occurs twice.
inline constexpr ValueName RUBY_ALIGN[] = {
    {u"center", RUBY_CENTER}, {u"distributeLetter", RUBY_DISTRIBUTE_LETTER},
    {u"distributeSpace", RUBY_DISTRIBUTE_SPACE}, {u"right", RUBY_RIGHT},
    {u"rightVertical", RUBY_RIGHT_VERTICAL}, {u"left", RUBY_LEFT},
};

// An unknown type gives 0 and thus counts as paragraph. The others follow by place: character 1,
// table 2, numbering 3, balloon 4.
inline constexpr std::u16string_view STYLE_TYPE[] = {
    u"paragraph", u"character", u"table", u"numbering", u"balloon",
};

// Borders and shading.

inline constexpr ValueName BORDERS[] = {
    {u"none", BORDER_STYLE::NONE}, {u"single", BORDER_STYLE::SINGLE},
    {u"thick", BORDER_STYLE::THICK}, {u"double", BORDER_STYLE::DOUBLE},
    {u"dotted", BORDER_STYLE::DOTTED}, {u"dashed", BORDER_STYLE::DASHED},
    {u"dotDash", BORDER_STYLE::DOT_DASH}, {u"dotDotDash", BORDER_STYLE::DOT_DOT_DASH},
    {u"triple", BORDER_STYLE::TRIPLE}, {u"thinThickSmallGap", BORDER_STYLE::THIN_THICK_SMALL_GAP},
    {u"thickThinSmallGap", BORDER_STYLE::THICK_THIN_SMALL_GAP},
    {u"thinThickThinSmallGap", BORDER_STYLE::THIN_THICK_THIN_SMALL_GAP},
    {u"thinThickMediumGap", BORDER_STYLE::THIN_THICK_MEDIUM_GAP},
    {u"thickThinMediumGap", BORDER_STYLE::THICK_THIN_MEDIUM_GAP},
    {u"thinThickThinMediumGap", BORDER_STYLE::THIN_THICK_THIN_MEDIUM_GAP},
    {u"thinThickLargeGap", BORDER_STYLE::THIN_THICK_LARGE_GAP},
    {u"thickThinLargeGap", BORDER_STYLE::THICK_THIN_LARGE_GAP},
    {u"thinThickThinLargeGap", BORDER_STYLE::THIN_THICK_THIN_LARGE_GAP},
    {u"wave", BORDER_STYLE::WAVE}, {u"doubleWave", BORDER_STYLE::DOUBLE_WAVE},
    {u"dashSmallGap", BORDER_STYLE::DASH_SMALL_GAP},
    {u"dashDotStroked", BORDER_STYLE::DASH_DOT_STROKED}, {u"nil", BORDER_STYLE::NIL},
};

// Pictures as borders: their codes follow from that of the first one.
inline constexpr int FIRST_ART_BORDER = BORDER_STYLE::THREE_D_EMBOSS;
// To get the border code, add the place to FIRST_ART_BORDER: apples is at 4, so its code is
// FIRST_ART_BORDER + 4; to write, subtract it first. The list isn't quite alphabetical, with
// peopleWaving before peopleHats and pushPinNote2 before pushPinNote1, and sorting it would change
// the codes. GetCode returns 0 both for threeDEmboss and for a word that isn't in the list, so a
// caller that needs the difference has to check the word itself.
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

// Codes up to 100 are percentages.
inline constexpr ValueName SHADING[] = {
    {u"clear", Shade::CLEAR}, {u"pct5", 5}, {u"pct10", 10}, {u"pct12", 12}, {u"pct15", 15},
    {u"pct20", 20}, {u"pct25", 25}, {u"pct30", 30}, {u"pct35", 35}, {u"pct37", 37}, {u"pct40", 40},
    {u"pct45", 45}, {u"pct50", 50}, {u"pct55", 55}, {u"pct60", 60}, {u"pct62", 62}, {u"pct65", 65},
    {u"pct70", 70}, {u"pct75", 75}, {u"pct80", 80}, {u"pct85", 85}, {u"pct87", 87}, {u"pct90", 90},
    {u"pct95", 95}, {u"solid", Shade::SOLID}, {u"horzStripe", Shade::HORIZONTAL_STRIPE},
    {u"vertStripe", Shade::VERTICAL_STRIPE}, {u"reverseDiagStripe", Shade::REVERSE_DIAGONAL_STRIPE},
    {u"diagStripe", Shade::DIAGONAL_STRIPE}, {u"horzCross", Shade::HORIZONTAL_CROSS},
    {u"diagCross", Shade::DIAGONAL_CROSS}, {u"thinHorzStripe", Shade::THIN_HORIZONTAL_STRIPE},
    {u"thinVertStripe", Shade::THIN_VERTICAL_STRIPE},
    {u"thinReverseDiagStripe", Shade::THIN_REVERSE_DIAGONAL_STRIPE},
    {u"thinDiagStripe", Shade::THIN_DIAGONAL_STRIPE},
    {u"thinHorzCross", Shade::THIN_HORIZONTAL_CROSS},
    {u"thinDiagCross", Shade::THIN_DIAGONAL_CROSS}, {u"nil", Shade::NIL},
};

// Tables, lists and drawings.

inline constexpr ValueName TABLE_WIDTH_TYPE[] = {
    {u"auto", TableWidth::AUTOMATIC}, {u"dxa", TableWidth::TWIPS}, {u"nil", TableWidth::NIL},
    {u"pct", TableWidth::PERCENT},
};

// The same words as in LINE_SPACING_RULE, but with the codes of RowHeight.
inline constexpr ValueName ROW_HEIGHT_RULE[] = {
    {u"exact", RowHeight::EXACT}, {u"auto", RowHeight::AUTOMATIC},
    {u"atLeast", RowHeight::AT_LEAST},
};

// The corner cells are named by compass points, with north at the top: neCell is the top right
// cell, swCell the bottom left one. Bands count from 1, so band1 is the odd band and band2 the
// even one.
inline constexpr ValueName TABLE_STYLE_OVERRIDE_TYPE[] = {
    {u"wholeTable", TableStyleOverride::WHOLE_TABLE}, {u"firstRow", TableStyleOverride::FIRST_ROW},
    {u"lastRow", TableStyleOverride::LAST_ROW}, {u"firstCol", TableStyleOverride::FIRST_COLUMN},
    {u"lastCol", TableStyleOverride::LAST_COLUMN},
    {u"band1Vert", TableStyleOverride::ODD_VERTICAL_BAND},
    {u"band2Vert", TableStyleOverride::EVEN_VERTICAL_BAND},
    {u"band1Horz", TableStyleOverride::ODD_HORIZONTAL_BAND},
    {u"band2Horz", TableStyleOverride::EVEN_HORIZONTAL_BAND},
    {u"neCell", TableStyleOverride::TOP_RIGHT_CELL}, {u"nwCell", TableStyleOverride::TOP_LEFT_CELL},
    {u"seCell", TableStyleOverride::BOTTOM_RIGHT_CELL},
    {u"swCell", TableStyleOverride::BOTTOM_LEFT_CELL},
};

// The place is the number format code, from decimal at 0 to none at 60. The entry between
// chineseCountingThousand at 39 and koreanDigital at 41 keeps place 40 taken; without it
// koreanDigital and all the formats behind it would drop by one. An unknown format gives 0 and is
// read as decimal, whereas a list level without a number has the code 60, not 0.
inline constexpr std::u16string_view NUM_FORMAT[] = {
    u"decimal", u"upperRoman", u"lowerRoman", u"upperLetter", u"lowerLetter", u"ordinal",
    u"cardinalText", u"ordinalText", u"hex", u"chicago", u"ideographDigital", u"japaneseCounting",
    u"aiueo", u"iroha", u"decimalFullWidth", u"decimalHalfWidth", u"japaneseLegal",
    u"japaneseDigitalTenThousand", u"decimalEnclosedCircle", u"decimalFullWidth2",
    u"aiueoFullWidth", u"irohaFullWidth", u"decimalZero", u"bullet", u"ganada", u"chosung",
    u"decimalEnclosedFullstop", u"decimalEnclosedParen", u"decimalEnclosedCircleChinese",
    u"ideographEnclosedCircle", u"ideographTraditional", u"ideographZodiac",
    u"ideographZodiacTraditional", u"taiwaneseCounting", u"ideographLegalTraditional",
    u"taiwaneseCountingThousand", u"taiwaneseDigital", u"chineseCounting",
    u"chineseLegalSimplified", u"chineseCountingThousand", u"", u"koreanDigital", u"koreanCounting",
    u"koreanLegal", u"koreanDigital2", u"hebrew1", u"arabicAlpha", u"hebrew2", u"arabicAbjad",
    u"hindiVowels", u"hindiConsonants", u"hindiNumbers", u"hindiCounting", u"thaiLetters",
    u"thaiNumbers", u"thaiCounting", u"vietnameseCounting", u"numberInDash", u"russianLower",
    u"russianUpper", u"none",
};

// Describes how a list was set up, with one level or several. The words have explicit codes, so
// their order here is free.
inline constexpr ValueName MULTI_LEVEL_TYPE[] = {
    {u"hybridMultilevel", NumberingDef::HYBRID_MULTILEVEL},
    {u"multilevel", NumberingDef::MULTILEVEL}, {u"singleLevel", NumberingDef::SINGLE_LEVEL},
};

// What follows the number of a list item. WordprocessingML assumes a tab when the element is
// missing; the table doesn't supply that, so the caller sets it.
inline constexpr ValueName LEVEL_SUFFIX[] = {
    {u"nothing", NumberingFormat::SUFFIX_NOTHING}, {u"space", NumberingFormat::SUFFIX_SPACE},
    {u"tab", NumberingFormat::SUFFIX_TAB},
};

// One table for both axes of a drawing. In the format, character, column, leftMargin and
// rightMargin belong to the horizontal position, and line, paragraph, topMargin and bottomMargin
// to the vertical one; the lookup accepts any of them for either, so a check of the axis is left
// to the caller. Unlike H_ANCHOR and V_ANCHOR it has no word text, as column and paragraph have
// names of their own.
inline constexpr ValueName REL_FROM[] = {
    {u"character", AnchorValue::CHARACTER}, {u"column", AnchorValue::COLUMN},
    {u"page", AnchorValue::PAGE}, {u"margin", AnchorValue::MARGIN}, {u"line", AnchorValue::LINE},
    {u"paragraph", AnchorValue::PARAGRAPH}, {u"insideMargin", AnchorValue::INSIDE_MARGIN},
    {u"outsideMargin", AnchorValue::OUTSIDE_MARGIN}, {u"leftMargin", AnchorValue::LEFT_MARGIN},
    {u"rightMargin", AnchorValue::RIGHT_MARGIN}, {u"bottomMargin", AnchorValue::BOTTOM_MARGIN},
    {u"topMargin", AnchorValue::TOP_MARGIN},
};

// Names the side of the shape on which text may flow, not the side on which the shape stands: left
// leaves the text to the left of it. The word largest picks the wider side.
inline constexpr ValueName WRAP_TEXT[] = {
    {u"bothSides", ShapePositionValue::BOTH_SIDES}, {u"largest", ShapePositionValue::LARGEST},
    {u"left", ShapePositionValue::LEFT}, {u"right", ShapePositionValue::RIGHT},
};

// The text of DrawingML shapes.

inline constexpr ValueName DRAWINGML_UNDERLINE[] = {
    {u"dash", Underline::DASH}, {u"dashHeavy", Underline::DASHED_HEAVY},
    {u"dashLong", Underline::DASH_LONG}, {u"dashLongHeavy", Underline::DASH_LONG_HEAVY},
    {u"dbl", Underline::DOUBLE}, {u"dotDash", Underline::DOT_DASH},
    {u"dotDashHeavy", Underline::DASH_DOT_HEAVY}, {u"dotDotDash", Underline::DOT_DOT_DASH},
    {u"dotDotDashHeavy", Underline::DASH_DOT_DOT_HEAVY}, {u"dotted", Underline::DOTTED},
    {u"dottedHeavy", Underline::DOTTED_HEAVY}, {u"heavy", Underline::THICK},
    {u"none", Underline::NONE}, {u"sng", Underline::SINGLE}, {u"wavy", Underline::WAVE},
    {u"wavyDbl", Underline::WAVY_DOUBLE}, {u"wavyHeavy", Underline::WAVY_HEAVY},
    {u"words", Underline::WORDS},
};

// Several words fold together, so reading and writing back can change them: justLow becomes BOTH
// and is written as just, and thaiDist becomes DISTRIBUTE and is written as dist. JC treats its
// similar word differently, with thaiDistribute as BOTH, so Thai text from a shape and from a
// paragraph gets different codes.
inline constexpr ValueName DRAWINGML_TEXT_ALIGN[] = {
    {u"ctr", JCValue::CENTER}, {u"dist", JCValue::DISTRIBUTE}, {u"just", JCValue::BOTH},
    {u"justLow", JCValue::BOTH}, {u"l", JCValue::LEFT}, {u"r", JCValue::RIGHT},
    {u"thaiDist", JCValue::DISTRIBUTE},
};

// Short DrawingML spellings for the codes of TEXT_ALIGNMENT. The word b is the bottom and base the
// baseline. Since both tables have the same five codes, vertical alignment passes between shapes
// and paragraphs without loss.
inline constexpr ValueName DRAWINGML_FONT_ALIGN[] = {
    {u"t", ParagraphValue::ALIGN_TOP}, {u"ctr", ParagraphValue::ALIGN_CENTER},
    {u"base", ParagraphValue::ALIGN_BASELINE}, {u"b", ParagraphValue::ALIGN_BOTTOM},
    {u"auto", ParagraphValue::ALIGN_AUTO},
};
// clang-format on

}  // namespace qro_write_filter::value_names
