/*
 * Turns the numbers stored in a DOC file into values of the document model and back. A DocValues
 * table is built at compile time from pairs and two fallbacks: GetValue and FindValue go from code
 * to value, GetCode and FindCode from value to code. Both directions search the same pairs from
 * the front, so the order of the pairs is part of their meaning. Positions need GetOffset and
 * GetPosition besides, because alignments and offsets share one range of numbers. Colours, border
 * types and fields are reached through functions, as their tables are not simple pairs.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>

#include "base/Saturate.h"
#include "common/JCValue.h"
#include "common/colors/Color.h"
#include "common/shapes/LineValue.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/formats/TextDirectionValue.h"
#include "text/formats/Underline.h"
#include "text/nodes/NodeValue.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TabValue.h"
#include "write/model/formats/TableWidth.h"
#include "write/model/styles/TableStyleOverride.h"

// The codes of the binary format, and the values that the document model has for them: one table
// for each kind, which readers and writers share.
namespace qro_write_filter::doc_values {

// An aggregate, so that a table can be written as nested braces. Its type isn't deduced from the
// pairs but from the first argument of the DocValues constructor: PATTERNS passes
// int{Shade::CLEAR} because percentages such as 5 have to fit beside the enumerators, and
// UNDERLINES passes -1 for the same reason. The number of pairs is deduced from the list.
template <typename Value>
struct DocValue {
    // Signed, as the alignments of positions have negative codes. DASH_STYLES and COMPOUND_STYLES
    // keep an enumerator of LineValue here.
    int code;
    Value value;
};

// Where a code or a value stands in several pairs, the first one counts.
template <typename Value, size_t count>
class DocValues {
public:
    // What an unknown code means, and what is written for a value that has no code.
    constexpr DocValues(Value otherValue, int otherCode, const DocValue<Value> (&pairs)[count])
        : otherValue_(otherValue), otherCode_(otherCode) {
        // An array can't be initialised from another one in the initialiser list, so the pairs are
        // copied one by one. The table then depends on nothing outside itself.
        for (size_t i = 0; i < count; i++)
            pairs_[i] = pairs[i];
    }

    // For codes where a wrong number should do no harm: PATTERNS gives 10 for code 3, and CLEAR
    // for code 26, which has no pair. The caller can't see whether the code was known; FindValue
    // tells.
    constexpr Value GetValue(int code) const { return FindValue(code).value_or(otherValue_); }
    // ALIGNMENTS gives 3 for BOTH, the first of its six pairs, and 5 for MEDIUM_KASHIDA. Code 5 is
    // read as BOTH all the same, since that pair stands earlier, so writing and reading don't have
    // to be exact inverses.
    constexpr int GetCode(int value) const { return FindCode(value).value_or(otherCode_); }

    // Empty for an unknown code, so that a caller can tell it from a code that really means the
    // fallback. GetPosition needs this to see whether a number is taken by an alignment.
    constexpr std::optional<Value> FindValue(int code) const {
        for (const DocValue<Value>& pair : pairs_) {
            if (pair.code == code)
                return pair.value;
        }
        return std::nullopt;
    }
    // Takes an int, so that both an enumerator and a number kept in a format can be passed. The
    // compiler therefore won't notice an enumerator of the wrong kind: it is compared by its
    // number and may match a pair by chance.
    constexpr std::optional<int> FindCode(int value) const {
        for (const DocValue<Value>& pair : pairs_) {
            if (static_cast<int>(pair.value) == value)
                return pair.code;
        }
        return std::nullopt;
    }

private:
    // Needs no pair of its own. In X_ALIGNMENTS it is X_NONE, which no code stands for and which
    // tells a reader that the number is an offset.
    Value otherValue_;
    // May be a number that no pair has, such as 0xFF in UNDERLINES, 3 in HORIZONTAL_ANCHORS or -1
    // in ALIGNMENTS. A writer has to look for -1 before it stores the result, as that isn't a code
    // of the format.
    int otherCode_;
    // A pair that is meant for writing only has to stand behind the one that is read. In
    // WIDTH_TYPES, code 1 reads as AUTOMATIC because that pair comes first, while the last pair
    // lets NIL be written as 1. With the two exchanged, automatic widths would be read as none.
    // TWIPS has three codes and is written as 3, its first.
    DocValue<Value> pairs_[count] = {};
};

using qro_common::JCValue;
using qro_common::LineValue;
using qro_text::BORDER_STYLE;
using qro_text::NodeValue;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_text::TextDirectionValue;
using qro_text::Underline;
using qro_write::AnchorValue;
using qro_write::CellFormat;
using qro_write::Frame;
using qro_write::NoteFormat;
using qro_write::SectionProperties;
using qro_write::Shade;
using qro_write::TableStyleOverride;
using qro_write::TableWidth;
using qro_write::TabValue;

// Colours, patterns and lines.

// The colour of an index. 0 is the automatic one, and those above 16 are black.
qro_common::Color GetIcoColor(int ico);
// The index of a colour, as it looks in the theme; empty when it isn't exactly one of the sixteen.
std::optional<int> FindIco(const qro_common::Color& color, const qro_common::ColorScheme* scheme);
// The index of the colour that looks most like it.
int FindNearestIco(const qro_common::Color& color, const qro_common::ColorScheme* scheme);

// Values below 100 are dots of that many percent.
inline constexpr DocValues PATTERNS(int{Shade::CLEAR}, 0,
                                    {{0, Shade::CLEAR},
                                     {1, Shade::SOLID},
                                     {2, 5},
                                     {3, 10},
                                     {4, 20},
                                     {5, 25},
                                     {6, 30},
                                     {7, 40},
                                     {8, 50},
                                     {9, 60},
                                     {10, 70},
                                     {11, 75},
                                     {12, 80},
                                     {13, 90},
                                     {14, Shade::HORIZONTAL_STRIPE},
                                     {15, Shade::VERTICAL_STRIPE},
                                     {16, Shade::REVERSE_DIAGONAL_STRIPE},
                                     {17, Shade::DIAGONAL_STRIPE},
                                     {18, Shade::HORIZONTAL_CROSS},
                                     {19, Shade::DIAGONAL_CROSS},
                                     {20, Shade::THIN_HORIZONTAL_STRIPE},
                                     {21, Shade::THIN_VERTICAL_STRIPE},
                                     {22, Shade::THIN_REVERSE_DIAGONAL_STRIPE},
                                     {23, Shade::THIN_DIAGONAL_STRIPE},
                                     {24, Shade::THIN_HORIZONTAL_CROSS},
                                     {25, Shade::THIN_DIAGONAL_CROSS},
                                     {37, 12},
                                     {38, 15},
                                     {43, 35},
                                     {44, 37},
                                     {46, 45},
                                     {49, 55},
                                     {51, 62},
                                     {52, 65},
                                     {57, 85},
                                     {58, 87},
                                     {60, 95}});

// The types of border lines.
BORDER_STYLE::Enum GetBorderStyle(int brcType);
// Not a full inverse of GetBorderStyle: THICK becomes type 1, which is read back as SINGLE, so
// only the width of the line can keep it thick. A style outside of all ranges becomes 0, the type
// for no border.
int GetBrcType(BORDER_STYLE::Enum style);

// The borders of pictures in the text are lines of the drawing model, whose settings stand here in
// the place of codes.
inline constexpr DocValues DASH_STYLES(BORDER_STYLE::SINGLE, LineValue::DASH_SOLID,
                                       {{LineValue::DASH_SYS_DASH, BORDER_STYLE::DASHED},
                                        {LineValue::DASH_SYS_DOT, BORDER_STYLE::DOTTED},
                                        {LineValue::DASH_SYS_DASH_DOT, BORDER_STYLE::DOT_DASH},
                                        {LineValue::DASH_SYS_DASH_DOT_DOT,
                                         BORDER_STYLE::DOT_DOT_DASH}});
// A border has one style where a line has a dash and a compound setting, so both tables are needed
// for it. DOTTED gives DASH_SYS_DOT here by DASH_STYLES and COMPOUND_SNG by this table; DOUBLE
// gives DASH_SOLID and COMPOUND_DBL. In the other direction, SINGLE from one table means that the
// other one decides. A line that is both dashed and double has two answers, of which a border can
// keep one.
inline constexpr DocValues COMPOUND_STYLES(
    BORDER_STYLE::SINGLE, LineValue::COMPOUND_SNG,
    {{LineValue::COMPOUND_DBL, BORDER_STYLE::DOUBLE},
     {LineValue::COMPOUND_THICK_THIN, BORDER_STYLE::THICK_THIN_MEDIUM_GAP},
     {LineValue::COMPOUND_THIN_THICK, BORDER_STYLE::THIN_THICK_MEDIUM_GAP},
     {LineValue::COMPOUND_TRI, BORDER_STYLE::THIN_THICK_THIN_MEDIUM_GAP}});

// Characters.

inline constexpr DocValues TOGGLES(RunFormat::TOGGLE_OFF, 0,
                                   {{0x00, RunFormat::TOGGLE_OFF},
                                    {0x01, RunFormat::TOGGLE_ON},
                                    {0x80, RunFormat::TOGGLE_INHERITED},
                                    {0x81, RunFormat::TOGGLE_INVERTED}});

// An unknown underline has no type, only a colour.
inline constexpr DocValues UNDERLINES(-1, 0xFF,
                                      {{0, Underline::NONE},
                                       {1, Underline::SINGLE},
                                       {2, Underline::WORDS},
                                       {3, Underline::DOUBLE},
                                       {4, Underline::DOTTED},
                                       {6, Underline::THICK},
                                       {7, Underline::DASH},
                                       {9, Underline::DOT_DASH},
                                       {10, Underline::DOT_DOT_DASH},
                                       {11, Underline::WAVE},
                                       {20, Underline::DOTTED_HEAVY},
                                       {23, Underline::DASHED_HEAVY},
                                       {25, Underline::DASH_DOT_HEAVY},
                                       {26, Underline::DASH_DOT_DOT_HEAVY},
                                       {27, Underline::WAVY_HEAVY},
                                       {39, Underline::DASH_LONG},
                                       {43, Underline::WAVY_DOUBLE},
                                       {55, Underline::DASH_LONG_HEAVY}});

// Lights, blinking background, sparkle, black ants, red ants, shimmer.
inline constexpr DocValues TEXT_EFFECTS(0, 0,
                                        {{0, 0}, {1, 2}, {2, 1}, {3, 6}, {4, 3}, {5, 4}, {6, 5}});

// A code above 2 reads as the default hint, and a hint without a pair is written as 0, which means
// the same.
inline constexpr DocValues FONT_HINTS(RunFonts::HINT_DEFAULT, 0,
                                      {{0, RunFonts::HINT_DEFAULT},
                                       {1, RunFonts::HINT_EAST_ASIA},
                                       {2, RunFonts::HINT_CS}});

// Code 3 is 1 and 2 together, left and right, but the tables compare whole numbers and not bits. A
// code with any further bit set reads as CLEAR_NONE.
inline constexpr DocValues BREAK_CLEARS(NodeValue::CLEAR_NONE, 0,
                                        {{0, NodeValue::CLEAR_NONE},
                                         {1, NodeValue::CLEAR_LEFT},
                                         {2, NodeValue::CLEAR_RIGHT},
                                         {3, NodeValue::CLEAR_ALL}});

// The kinds of fields; 0 for one that the other side doesn't have.
int GetFieldType(int flt);
// Apart from 0, each code stands once in the table behind both functions, so a field type with a
// code comes back unchanged through GetFieldType. A result of 0 doesn't tell whether the type is
// out of range or merely has no code.
int GetFlt(int fieldType);

// Paragraphs. -1 is an alignment that can't be written.

// Kashida spacing is read as plain justification, which is how it is laid out.
inline constexpr DocValues ALIGNMENTS(JCValue::LEFT, -1,
                                      {{0, JCValue::LEFT},
                                       {1, JCValue::CENTER},
                                       {2, JCValue::RIGHT},
                                       {3, JCValue::BOTH},
                                       {4, JCValue::DISTRIBUTE},
                                       {5, JCValue::BOTH},
                                       {6, JCValue::BOTH},
                                       {7, JCValue::BOTH},
                                       {8, JCValue::BOTH},
                                       {9, JCValue::BOTH},
                                       {5, JCValue::MEDIUM_KASHIDA},
                                       {7, JCValue::HIGH_KASHIDA},
                                       {8, JCValue::LOW_KASHIDA},
                                       {9, JCValue::THAI_DISTRIBUTE}});

// Those that Word 97 knows. They count from the page's left, also in right-to-left paragraphs.
inline constexpr DocValues PHYSICAL_ALIGNMENTS(JCValue::LEFT, -1,
                                               {{0, JCValue::LEFT},
                                                {1, JCValue::CENTER},
                                                {2, JCValue::RIGHT},
                                                {3, JCValue::BOTH},
                                                {4, JCValue::DISTRIBUTE},
                                                {5, JCValue::HIGH_KASHIDA},
                                                {3, JCValue::LOW_KASHIDA},
                                                {4, JCValue::MEDIUM_KASHIDA}});

// Code 5 has no pair and reads as LEFT, like any code above 6. The number of NUMBER is therefore 6
// and not the next one after BAR.
inline constexpr DocValues TAB_ALIGNMENTS(TabValue::LEFT, 0,
                                          {{0, TabValue::LEFT},
                                           {1, TabValue::CENTER},
                                           {2, TabValue::RIGHT},
                                           {3, TabValue::DECIMAL},
                                           {4, TabValue::BAR},
                                           {6, TabValue::NUMBER}});

// Codes 3 and 4 both read as UNDERSCORE, which is written as 3. A leader stored as 4 thus changes
// its code when the document is saved, but keeps its value in the model.
inline constexpr DocValues TAB_LEADERS(TabValue::NONE, 0,
                                       {{0, TabValue::NONE},
                                        {1, TabValue::DOT},
                                        {2, TabValue::HYPHEN},
                                        {3, TabValue::UNDERSCORE},
                                        {4, TabValue::UNDERSCORE},
                                        {5, TabValue::MIDDLE_DOT}});

// Frames and floating tables.

inline constexpr DocValues FRAME_WRAPS(Frame::WRAP_AROUND, 2,
                                       {{0, Frame::WRAP_AUTOMATIC},
                                        {1, Frame::WRAP_NOT_BESIDE},
                                        {2, Frame::WRAP_AROUND},
                                        {3, Frame::WRAP_NONE},
                                        {4, Frame::WRAP_TIGHT},
                                        {5, Frame::WRAP_THROUGH}});

// DROP_CAP_NONE has no pair and works by the two fallbacks: code 0 reads as it, and it is written
// as 0. FindValue and FindCode give nothing for it, so only the Get methods suit a paragraph
// without a drop cap.
inline constexpr DocValues DROP_CAPS(Frame::DROP_CAP_NONE, 0,
                                     {{1, Frame::DROP_CAP_DROP}, {2, Frame::DROP_CAP_MARGIN}});

// The three bits for vertical, backward and rotated text.
inline constexpr DocValues FRAME_TEXT_FLOWS(TextDirectionValue::LR_TB, 0,
                                            {{0, TextDirectionValue::LR_TB},
                                             {1, TextDirectionValue::TB_RL_V},
                                             {3, TextDirectionValue::BT_LR},
                                             {4, TextDirectionValue::TB_LR_V},
                                             {5, TextDirectionValue::TB_RL}});

// What positions start from. 3 leaves it open.
inline constexpr DocValues HORIZONTAL_ANCHORS(AnchorValue::COLUMN, 3,
                                              {{0, AnchorValue::COLUMN},
                                               {1, AnchorValue::MARGIN},
                                               {2, AnchorValue::PAGE}});
// The numbers differ from the horizontal ones: PAGE is 1 here and 2 there, and 0 is the margin
// here but the column there. A code must go through the table of its own direction. 3 is in
// neither table; here it reads as PARAGRAPH.
inline constexpr DocValues VERTICAL_ANCHORS(AnchorValue::PARAGRAPH, 3,
                                            {{0, AnchorValue::MARGIN},
                                             {1, AnchorValue::PAGE},
                                             {2, AnchorValue::PARAGRAPH}});

// A position is one of these signed numbers, or else an offset.
inline constexpr DocValues X_ALIGNMENTS(AnchorValue::X_NONE, 0,
                                        {{0, AnchorValue::X_LEFT},
                                         {-4, AnchorValue::X_CENTER},
                                         {-8, AnchorValue::X_RIGHT},
                                         {-12, AnchorValue::X_INSIDE},
                                         {-16, AnchorValue::X_OUTSIDE}});
// The same number means different things in the two directions: -4 is the top here and the centre
// in X_ALIGNMENTS, and -20 is an alignment only here. Y_NONE says that the number is an offset, to
// be read by GetOffset. For writing, an offset has to go through GetPosition instead of GetCode,
// which would give 0 for Y_NONE, the code of Y_INLINE.
inline constexpr DocValues Y_ALIGNMENTS(AnchorValue::Y_NONE, 0,
                                        {{0, AnchorValue::Y_INLINE},
                                         {-4, AnchorValue::Y_TOP},
                                         {-8, AnchorValue::Y_CENTER},
                                         {-12, AnchorValue::Y_BOTTOM},
                                         {-16, AnchorValue::Y_INSIDE},
                                         {-20, AnchorValue::Y_OUTSIDE}});

// Offsets are stored one higher, in twips.
constexpr int GetOffset(int16_t position) {
    // Holds only for a number that is no alignment, so the table has to be asked first. Position 1
    // is an offset of 0, which needs a number of its own because 0 is taken by an alignment. The
    // result is an int, as the lowest position, -32,768, gives -32,769.
    return position - 1;
}
// An offset that would read as an alignment moves by a twip.
template <typename Alignments>
constexpr int16_t GetPosition(const Alignments& alignments, float offset) {
    // One is added while the number is still a float, so the sum can't overflow the 16 bits before
    // the cast limits it.
    const int16_t position = qro_base::SaturateCast<int16_t>(offset + 1);
    // With X_ALIGNMENTS, an offset of -5 gives -4, the code of X_CENTER, so -3 is stored and read
    // back as an offset of -4. One step is enough because the codes are four apart. It can't
    // overflow either, as the highest code is 0. The table has to be that of the same direction:
    // an offset of -21 gives -20, which is free horizontally but moves to -19 vertically.
    return alignments.FindValue(position) ? static_cast<int16_t>(position + 1) : position;
}

// Shapes.

inline constexpr DocValues SHAPE_X_ALIGNMENTS(AnchorValue::X_NONE, 0,
                                              {{1, AnchorValue::X_LEFT},
                                               {2, AnchorValue::X_CENTER},
                                               {3, AnchorValue::X_RIGHT},
                                               {4, AnchorValue::X_INSIDE},
                                               {5, AnchorValue::X_OUTSIDE}});
// These codes count up from 1 and have nothing to do with the negative ones of frames. 0 has no
// pair: it reads as Y_NONE, and Y_NONE is written as 0. Y_INLINE has no code here, so it becomes 0
// as well and comes back as Y_NONE.
inline constexpr DocValues SHAPE_Y_ALIGNMENTS(AnchorValue::Y_NONE, 0,
                                              {{1, AnchorValue::Y_TOP},
                                               {2, AnchorValue::Y_CENTER},
                                               {3, AnchorValue::Y_BOTTOM},
                                               {4, AnchorValue::Y_INSIDE},
                                               {5, AnchorValue::Y_OUTSIDE}});

// Of the shape's own properties.
inline constexpr DocValues SHAPE_X_ANCHORS(AnchorValue::COLUMN, 0,
                                           {{0, AnchorValue::MARGIN},
                                            {1, AnchorValue::PAGE},
                                            {2, AnchorValue::COLUMN},
                                            {3, AnchorValue::CHARACTER}});
// The two fallbacks are not the same anchor: an unknown code reads as PARAGRAPH, but a value
// without a code is written as 0, which is the margin. Code 3 is the line here and the character
// in SHAPE_X_ANCHORS.
inline constexpr DocValues SHAPE_Y_ANCHORS(AnchorValue::PARAGRAPH, 0,
                                           {{0, AnchorValue::MARGIN},
                                            {1, AnchorValue::PAGE},
                                            {2, AnchorValue::PARAGRAPH},
                                            {3, AnchorValue::LINE}});

// Of the record that places it in the text.
inline constexpr DocValues SPA_X_ANCHORS(AnchorValue::COLUMN, 2,
                                         {{0, AnchorValue::MARGIN},
                                          {1, AnchorValue::PAGE},
                                          {2, AnchorValue::COLUMN}});
// This record has no code for LINE, nor SPA_X_ANCHORS one for CHARACTER. They are written as 2 and
// would come back as PARAGRAPH and COLUMN; only the shape's own properties can tell them apart, by
// code 3. Here the fallbacks agree, since 2 is also the code of the value for unknown codes.
inline constexpr DocValues SPA_Y_ANCHORS(AnchorValue::PARAGRAPH, 2,
                                         {{0, AnchorValue::MARGIN},
                                          {1, AnchorValue::PAGE},
                                          {2, AnchorValue::PARAGRAPH}});

// Tables.

// The units of widths. Where none is set, the width is written as automatic.
inline constexpr DocValues WIDTH_TYPES(TableWidth::NIL, 0,
                                       {{1, TableWidth::AUTOMATIC},
                                        {2, TableWidth::PERCENT},
                                        {3, TableWidth::TWIPS},
                                        {4, TableWidth::TWIPS},
                                        {0x13, TableWidth::TWIPS},
                                        {1, TableWidth::NIL}});

// A cell outside of any merge has no pair and is read and written as 0 by the fallbacks. Code 2
// reads as MERGE_NONE, too: the first cell of a merge has to be stored as 3, and the cells below
// it as 1.
inline constexpr DocValues VERTICAL_MERGES(CellFormat::MERGE_NONE, 0,
                                           {{1, CellFormat::MERGE_CONTINUE},
                                            {3, CellFormat::MERGE_RESTART}});

// Cells, frames and pages number the directions differently. TB_RL is 1 here and 5 in
// FRAME_TEXT_FLOWS, while TB_RL_V is 5 here and 1 there. TB_LR_V has no code for cells and is
// written as 0, so such a cell comes back with horizontal text. Code 2 is unused and reads as
// LR_TB.
inline constexpr DocValues CELL_TEXT_FLOWS(TextDirectionValue::LR_TB, 0,
                                           {{0, TextDirectionValue::LR_TB},
                                            {1, TextDirectionValue::TB_RL},
                                            {3, TextDirectionValue::BT_LR},
                                            {4, TextDirectionValue::LR_TB_V},
                                            {5, TextDirectionValue::TB_RL_V}});

// The regions of a table style, of which a code names exactly one.
inline constexpr DocValues TABLE_REGIONS(TableStyleOverride::WHOLE_TABLE, 0x0001,
                                         {{0x0001, TableStyleOverride::FIRST_ROW},
                                          {0x0002, TableStyleOverride::LAST_ROW},
                                          {0x0004, TableStyleOverride::FIRST_COLUMN},
                                          {0x0008, TableStyleOverride::LAST_COLUMN},
                                          {0x0010, TableStyleOverride::ODD_VERTICAL_BAND},
                                          {0x0020, TableStyleOverride::EVEN_VERTICAL_BAND},
                                          {0x0040, TableStyleOverride::ODD_HORIZONTAL_BAND},
                                          {0x0080, TableStyleOverride::EVEN_HORIZONTAL_BAND},
                                          {0x0100, TableStyleOverride::TOP_RIGHT_CELL},
                                          {0x0200, TableStyleOverride::TOP_LEFT_CELL},
                                          {0x0400, TableStyleOverride::BOTTOM_RIGHT_CELL},
                                          {0x0800, TableStyleOverride::BOTTOM_LEFT_CELL}});

// Sections.

inline constexpr DocValues SECTION_BREAKS(SectionProperties::NEXT_PAGE, 2,
                                          {{0, SectionProperties::CONTINUOUS},
                                           {1, SectionProperties::NEXT_COLUMN},
                                           {2, SectionProperties::NEXT_PAGE},
                                           {3, SectionProperties::EVEN_PAGE},
                                           {4, SectionProperties::ODD_PAGE}});

// The codes don't run from top to bottom: justified pages have 2, and those aligned at the bottom
// 3.
inline constexpr DocValues PAGE_ALIGNMENTS(SectionProperties::ALIGN_TOP, 0,
                                           {{0, SectionProperties::ALIGN_TOP},
                                            {1, SectionProperties::ALIGN_CENTER},
                                            {2, SectionProperties::ALIGN_BOTH},
                                            {3, SectionProperties::ALIGN_BOTTOM}});

// All codes from 0 to 5 are in use, unlike those of cells and frames, where 2 is free. BT_LR is 2
// here and 3 in both others, and 5 is TB_LR_V here but TB_RL_V in a cell. A direction that passes
// from a section to a cell has to go through the model's value, never by its code.
inline constexpr DocValues PAGE_TEXT_FLOWS(TextDirectionValue::LR_TB, 0,
                                           {{0, TextDirectionValue::LR_TB},
                                            {1, TextDirectionValue::TB_RL},
                                            {2, TextDirectionValue::BT_LR},
                                            {3, TextDirectionValue::TB_RL_V},
                                            {4, TextDirectionValue::LR_TB_V},
                                            {5, TextDirectionValue::TB_LR_V}});

// Any code but 1 is read as FROM_TEXT, so a damaged number moves the border to the text and not to
// the edge of the page.
inline constexpr DocValues PAGE_BORDER_OFFSETS(SectionProperties::FROM_TEXT, 0,
                                               {{0, SectionProperties::FROM_TEXT},
                                                {1, SectionProperties::FROM_PAGE_EDGE}});

// Not to be exchanged with ENDNOTE_POSITIONS, although 0 is the end of the section in both.
// DOCUMENT_END has no code for footnotes and is written as 1, the bottom of the page. For endnotes
// it is the other way round: PAGE_BOTTOM has no code and is written as 3, the end of the document.
inline constexpr DocValues FOOTNOTE_POSITIONS(NoteFormat::PAGE_BOTTOM, 1,
                                              {{0, NoteFormat::SECTION_END},
                                               {1, NoteFormat::PAGE_BOTTOM},
                                               {2, NoteFormat::BENEATH_TEXT}});

// Of the whole document.
inline constexpr DocValues ENDNOTE_POSITIONS(NoteFormat::PAGE_BOTTOM, 3,
                                             {{0, NoteFormat::SECTION_END},
                                              {3, NoteFormat::DOCUMENT_END}});

// The lines of a table, in the order of the properties that hold all of them.
inline constexpr qro_text::BORDER_TYPE::Enum TABLE_SIDES[] = {
    qro_text::BORDER_TYPE::TOP,
    qro_text::BORDER_TYPE::LEFT,
    qro_text::BORDER_TYPE::BOTTOM,
    qro_text::BORDER_TYPE::RIGHT,
    qro_text::BORDER_TYPE::INSIDE_HORIZONTAL,
    qro_text::BORDER_TYPE::INSIDE_VERTICAL,
};

}  // namespace qro_write_filter::doc_values
