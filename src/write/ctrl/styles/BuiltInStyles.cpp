/*
 * Holds the built-in paragraph and character styles as one constant table and hands out views of
 * it. Small constexpr functions build the run and paragraph parts that several rows share, so that
 * a heading and its linked character style can't drift apart. The styles of a new document come
 * first in the table, and a count marks where they end; both getters view the same array, so a
 * default style has the same index in either. Rows refer to each other by name through their link,
 * and to their base and following style through BASE.
 */
#include "write/ctrl/styles/BuiltInStyles.h"

#include "write/model/styles/Style.h"

namespace qro_write_ctrl {

namespace {

using qro_common::ColorValue;
using qro_write::Style;

using Run = BuiltInStyle::Run;
using Paragraph = BuiltInStyle::Paragraph;

// Short names for the type column, to keep the rows of the table narrow.
constexpr int P = Style::PARAGRAPH;
constexpr int C = Style::CHARACTER;

// These are symbols and not indexes into the table: NORMAL has the value 1, while the row for
// Normal is at index 0.
constexpr BuiltInStyle::BASE NONE = BuiltInStyle::NO_STYLE;
constexpr BuiltInStyle::BASE NORMAL = BuiltInStyle::NORMAL;
constexpr BuiltInStyle::BASE FONT = BuiltInStyle::DEFAULT_PARAGRAPH_FONT;

// The members of Style's flag enum are used as bit numbers here, so each is shifted before it is
// combined. The shift binds tighter than the |, which is why no parentheses are needed.
constexpr int DEFAULT = 1 << Style::DEFAULT;
constexpr int BUILT_IN = 1 << Style::BUILT_IN;
// Has every bit of WHEN_USED and SEMI_HIDDEN on top.
constexpr int HIDDEN = BUILT_IN | 1 << Style::SEMI_HIDDEN | 1 << Style::UNHIDE_WHEN_USED;
constexpr int QUICK = BUILT_IN | 1 << Style::QUICK_FORMAT;
constexpr int WHEN_USED = BUILT_IN | 1 << Style::UNHIDE_WHEN_USED;
// Both sides contain BUILT_IN; combining them with | sets the shared bit once, where adding would
// corrupt the flags.
constexpr int QUICK_WHEN_USED = QUICK | WHEN_USED;
constexpr int CONTENTS = WHEN_USED | 1 << Style::AUTO_REDEFINE;

// A size of 0 counts as unset, so the heading then takes its size from the style that it is based
// on.
constexpr Run HeadingRun(float size) {
    return {.majorFonts = true, .size = size, .bold = true, .color = ColorValue::ACCENT1};
}

constexpr Run HEADING_1 = HeadingRun(14);
constexpr Run HEADING_2 = HeadingRun(13);
// Shared by the levels 3 to 9, which differ only in their paragraph formats.
constexpr Run HEADING = HeadingRun(0);
// The spacing is in twips, so 15 is three quarters of a point.
constexpr Run SUBTITLE = {
    .majorFonts = true, .size = 12, .italic = true, .color = ColorValue::ACCENT1, .spacing = 15};

// Only the linked character style asks for the underline; the paragraph style Title has a bottom
// border instead. The kerning of 56 quarter points is 14 points, and the spacing of 5 twips is a
// quarter of a point.
constexpr Run TitleRun(bool underline) {
    return {.majorFonts = true,
            .size = 26,
            .underline = underline,
            .color = ColorValue::Rgb(0x17, 0x36, 0x5D),
            .spacing = 5,
            .kern = 56};
}

// Levels count from 1 but outline levels from 0, so heading 1 gets 0 and heading 9 gets 8. A level
// of 0 would wrap round to 255 in the cast. An after of 0 is a real value here, as the field is
// optional: heading 1 has 480 twips, or 24 points, before it and explicitly nothing after it.
constexpr Paragraph HeadingParagraph(uint16_t before, uint16_t after, int level) {
    return {.before = before,
            .after = after,
            .keep = true,
            .outlineLevel = static_cast<uint8_t>(level - 1)};
}

// The contents styles step by 220 twips, or 11 points, for each level below the first: toc 2 has
// 220 and toc 9 has 8 * 220 = 1760. An indent of 0 would count as unset, so toc 1 has no paragraph
// format at all.
constexpr Paragraph Indent(int left) {
    return {.left = left};
}

// Has to match the number of rows above the remark inside the table: 3 general styles, 18 for the
// headings, 4 for title and subtitle, 2 for links and 9 for contents. A row added to or taken from
// that part needs a new count, or the wrong styles get into new documents.
constexpr int DEFAULT_STYLE_COUNT = 36;

// clang-format off
constexpr BuiltInStyle STYLES[] = {
    {u"Normal", u"normal", u"Standard", P, NONE, NONE, u"", DEFAULT | QUICK},
    {u"Default Paragraph Font", u"defaultParagraphFont", u"", C, NONE, NONE, u"", DEFAULT | HIDDEN},
    {u"No Spacing", u"noGap", u"No Gap", P, NONE, NONE, u"", QUICK, {},
     Paragraph{.after = 0, .singleLine = true}},

    {u"heading 1", u"Heading1", u"Heading 1", P, NORMAL, NORMAL, u"heading 1 Char", QUICK,
     HEADING_1, HeadingParagraph(480, 0, 1)},
    {u"heading 1 Char", u"1Char", u"Heading 1 Char", C, FONT, NONE, u"heading 1", BUILT_IN,
     HEADING_1},
    {u"heading 2", u"Heading2", u"Heading 2", P, NORMAL, NORMAL, u"heading 2 Char", QUICK_WHEN_USED,
     HEADING_2, HeadingParagraph(200, 0, 2)},
    {u"heading 2 Char", u"2Char", u"Heading 2 Char", C, FONT, NONE, u"heading 2", BUILT_IN,
     HEADING_2},
    {u"heading 3", u"Heading3", u"Heading 3", P, NORMAL, NORMAL, u"heading 3 Char", QUICK_WHEN_USED,
     HEADING, HeadingParagraph(200, 0, 3)},
    {u"heading 3 Char", u"3Char", u"Heading 3 Char", C, FONT, NONE, u"heading 3", BUILT_IN,
     HEADING},
    {u"heading 4", u"Heading4", u"Heading 4", P, NORMAL, NORMAL, u"heading 4 Char", QUICK_WHEN_USED,
     HEADING, HeadingParagraph(240, 60, 4)},
    {u"heading 4 Char", u"4Char", u"Heading 4 Char", C, FONT, NONE, u"heading 4", BUILT_IN,
     HEADING},
    {u"heading 5", u"Heading5", u"Heading 5", P, NORMAL, NORMAL, u"heading 5 Char", QUICK_WHEN_USED,
     HEADING, HeadingParagraph(240, 60, 5)},
    {u"heading 5 Char", u"5Char", u"Heading 5 Char", C, FONT, NONE, u"heading 5", BUILT_IN,
     HEADING},
    {u"heading 6", u"Heading6", u"Heading 6", P, NORMAL, NORMAL, u"heading 6 Char", QUICK_WHEN_USED,
     HEADING, HeadingParagraph(240, 60, 6)},
    {u"heading 6 Char", u"6Char", u"Heading 6 Char", C, FONT, NONE, u"heading 6", BUILT_IN,
     HEADING},
    {u"heading 7", u"Heading7", u"Heading 7", P, NORMAL, NORMAL, u"heading 7 Char", QUICK_WHEN_USED,
     HEADING, HeadingParagraph(240, 60, 7)},
    {u"heading 7 Char", u"7Char", u"Heading 7 Char", C, FONT, NONE, u"heading 7", BUILT_IN,
     HEADING},
    {u"heading 8", u"Heading8", u"Heading 8", P, NORMAL, NORMAL, u"heading 8 Char", QUICK_WHEN_USED,
     HEADING, HeadingParagraph(240, 60, 8)},
    {u"heading 8 Char", u"8Char", u"Heading 8 Char", C, FONT, NONE, u"heading 8", BUILT_IN,
     HEADING},
    {u"heading 9", u"Heading9", u"Heading 9", P, NORMAL, NORMAL, u"heading 9 Char", QUICK_WHEN_USED,
     HEADING, HeadingParagraph(240, 60, 9)},
    {u"heading 9 Char", u"9Char", u"Heading 9 Char", C, FONT, NONE, u"heading 9", BUILT_IN,
     HEADING},

    {u"Title", u"Title", u"Title", P, NORMAL, NORMAL, u"Title Char", QUICK, TitleRun(false),
     Paragraph{.after = 300, .singleLine = true, .contextualSpacing = true, .bottomBorder = 20}},
    {u"Title Char", u"Title Char", u"Title Char", C, FONT, NONE, u"Title", BUILT_IN,
     TitleRun(true)},
    {u"Subtitle", u"Subtitle", u"Subtitle", P, NORMAL, NORMAL, u"Subtitle Char", QUICK, SUBTITLE},
    {u"Subtitle Char", u"Subtitle Char", u"Subtitle Char", C, FONT, FONT, u"Subtitle", QUICK,
     SUBTITLE},
    {u"Hyperlink", u"Hyperlink", u"Hyperlink", C, FONT, NONE, u"", WHEN_USED,
     Run{.underline = true, .color = ColorValue::HLINK}},
    {u"FollowedHyperlink", u"FollowedHyperlink", u"Followed Hyperlink", C, FONT, NONE, u"",
     WHEN_USED,
     Run{.underline = true, .color = ColorValue::Rgb(0x80, 0x00, 0x80), .explicitAlpha = true}},

    {u"toc 1", u"TOC1", u"TOC 1", P, NORMAL, NORMAL, u"", CONTENTS},
    {u"toc 2", u"TOC2", u"TOC 2", P, NORMAL, NORMAL, u"", CONTENTS, {}, Indent(220)},
    {u"toc 3", u"TOC3", u"TOC 3", P, NORMAL, NORMAL, u"", CONTENTS, {}, Indent(440)},
    {u"toc 4", u"TOC4", u"TOC 4", P, NORMAL, NORMAL, u"", CONTENTS, {}, Indent(660)},
    {u"toc 5", u"TOC5", u"TOC 5", P, NORMAL, NORMAL, u"", CONTENTS, {}, Indent(880)},
    {u"toc 6", u"TOC6", u"TOC 6", P, NORMAL, NORMAL, u"", CONTENTS, {}, Indent(1100)},
    {u"toc 7", u"TOC7", u"TOC 7", P, NORMAL, NORMAL, u"", CONTENTS, {}, Indent(1320)},
    {u"toc 8", u"TOC8", u"TOC 8", P, NORMAL, NORMAL, u"", CONTENTS, {}, Indent(1540)},
    {u"toc 9", u"TOC9", u"TOC 9", P, NORMAL, NORMAL, u"", CONTENTS, {}, Indent(1760)},

    // These are not in a new document.
    {u"Subtle Emphasis", u"SubtleEmphasis", u"Subtle Emphasis", C, FONT, NONE, u"", QUICK,
     Run{.italic = true, .color = ColorValue::Rgb(0x80, 0x80, 0x80)}},
    {u"Emphasis", u"Emphasis", u"Highlight", C, FONT, NONE, u"", QUICK, Run{.italic = true}},
    {u"Intense Emphasis", u"IntenseEmphasis", u"Intense Emphasis", C, FONT, NONE, u"", QUICK,
     Run{.bold = true, .italic = true, .color = ColorValue::ACCENT1}},
    {u"Strong", u"Strong", u"Strong", C, FONT, NONE, u"", QUICK, Run{.bold = true}},
    {u"Quote", u"Quote", u"Citation", P, NORMAL, NORMAL, u"Char", QUICK,
     Run{.italic = true, .color = ColorValue::Rgb(0, 0, 0)}},
    {u"Subtle Reference", u"SubtleReference", u"Subtle Reference", C, FONT, NONE, u"", QUICK,
     Run{.smallCaps = true, .underline = true, .color = ColorValue::ACCENT2}},
    {u"Intense Reference", u"IntenseReference", u"Intense Reference", C, FONT, NONE, u"", QUICK,
     Run{.bold = true, .smallCaps = true, .underline = true, .color = ColorValue::ACCENT2,
         .spacing = 5}},
    {u"Book Title", u"BookTitle", u"Book Title", C, FONT, NONE, u"", QUICK,
     Run{.bold = true, .smallCaps = true, .spacing = 5}},
    {u"List Paragraph", u"ListParagraph", u"List Paragraph", P, NORMAL, NONE, u"", QUICK, {},
     Paragraph{.contextualSpacing = true, .left = 720}},
    {u"Intense Quote", u"IntenseQuote", u"Intense Quote", P, NORMAL, NORMAL, u"Char", QUICK,
     Run{.bold = true, .italic = true, .color = ColorValue::ACCENT1},
     Paragraph{.before = 200, .after = 280, .left = 936, .right = 936, .bottomBorder = 0.5f}},
};
// clang-format on

}  // namespace

// The view stays valid for the whole run of the program, as the array is static and its strings
// are literals. Callers may keep it without copying.
std::span<const BuiltInStyle> GetDefaultStyles() {
    return std::span(STYLES).first(DEFAULT_STYLE_COUNT);
}

// Begins with the same rows as GetDefaultStyles, followed by those that a new document lacks.
std::span<const BuiltInStyle> GetBuiltInStyles() {
    return STYLES;
}

}  // namespace qro_write_ctrl
