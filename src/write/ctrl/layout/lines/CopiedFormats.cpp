#include "write/ctrl/layout/lines/CopiedFormats.h"

#include "text/formats/ParagraphFormat.h"
#include "write/model/formats/Tabs.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/resolvers/ParagraphFormatResolver.h"
#include "write/model/resolvers/RunFormatResolver.h"
#include "write/model/styles/NumberingRef.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;

// A property that some format sets, and one that is an index.
#define QRO_COPY(Format, bit, Name, query) \
    if (resolver.Exists(Format::bit))      \
        format.Set##Name(resolver.query##Name());
#define QRO_COPY_INDEX(Name, value)          \
    if (const int index = value; index >= 0) \
        format.Set##Name(index);

void copyRunFormat(const qro_write_filter::RunFormatResolver& resolver,
                   qro_common::Storage<qro_text::RunFonts>& runFonts,
                   qro_common::Storage<qro_common::RunLanguage>& languages, RunFormat& format) {
    qro_common::Color color;
    resolver.ResolveColor(color);
    format.SetColor(color);

    // clang-format off
    QRO_COPY(RunFormat, SPACING, Spacing, Get)
    QRO_COPY(RunFormat, SIZE, Size, Get)
    QRO_COPY(RunFormat, SIZE_CS, SizeCs, Get)
    QRO_COPY(RunFormat, WIDTH, Width, Get)
    QRO_COPY(RunFormat, KERN, Kern, Get)
    QRO_COPY(RunFormat, POSITION, Position, Get)
    QRO_COPY(RunFormat, HIGHLIGHT_COLOR, HightlightColor, Get)
    QRO_COPY(RunFormat, EFFECT, Effect, Get)
    QRO_COPY(RunFormat, EM, Em, Get)
    QRO_COPY(RunFormat, BOLD, Bold, Is)
    QRO_COPY(RunFormat, BOLD_CS, BoldCs, Is)
    QRO_COPY(RunFormat, ITALIC, Italic, Is)
    QRO_COPY(RunFormat, ITALIC_CS, ItalicCs, Is)
    QRO_COPY(RunFormat, CAPS, Caps, Is)
    QRO_COPY(RunFormat, SMALL_CAPS, SmallCaps, Is)
    QRO_COPY(RunFormat, STRIKE, Strike, Is)
    QRO_COPY(RunFormat, DOUBLE_STRIKE, DoubleStrike, Is)
    QRO_COPY(RunFormat, OUTLINE, Outline, Is)
    QRO_COPY(RunFormat, SHADOW, Shadow, Is)
    QRO_COPY(RunFormat, EMBOSS, Emboss, Is)
    QRO_COPY(RunFormat, IMPRINT, Imprint, Is)
    QRO_COPY(RunFormat, NO_PROOF, NoProof, Is)
    QRO_COPY(RunFormat, SNAP_TO_GRID, SnapToGrid, Is)
    QRO_COPY(RunFormat, VANISH, Vanish, Is)
    QRO_COPY(RunFormat, WEB_HIDDEN, WebHidden, Is)
    QRO_COPY(RunFormat, CS, Cs, Is)
    QRO_COPY(RunFormat, HYPEN, Hypen, Is)
    QRO_COPY(RunFormat, SPEC_VANISH, SpecVanish, Is)
    QRO_COPY(RunFormat, VERT_ALIGN, VertAlign, Get)

    QRO_COPY_INDEX(StyleIndex, resolver.GetStyleIndex())
    QRO_COPY_INDEX(RunFontsIndex, resolver.GetFontIndex(runFonts))
    QRO_COPY_INDEX(UnderlineIndex, resolver.GetUnderlineIndex())
    QRO_COPY_INDEX(BorderIndex, resolver.GetBorderIndex())
    QRO_COPY_INDEX(ShadeIndex, resolver.GetShadeIndex())
    QRO_COPY_INDEX(FitTextIndex, resolver.GetFitTextIndex())
    QRO_COPY_INDEX(RunLanguageIndex, resolver.GetRunLanguageIndex(languages))
    QRO_COPY_INDEX(AsianLayoutIndex, resolver.GetAsianLayoutIndex())
    // clang-format on

    // Only text that runs from right to left says so.
    if (resolver.IsRtl())
        format.SetRtl(true);
}

void copyParagraphFormat(const qro_write_filter::ParagraphFormatResolver& resolver,
                         const qro_write::FormatManager& pools,
                         qro_common::Storage<qro_write::NumberingRef>& references,
                         ParagraphFormat& format) {
    // clang-format off
    QRO_COPY(ParagraphFormat, LOGICAL_ALIGN, LogicalAlign, Get)
    QRO_COPY(ParagraphFormat, PHYSICAL_ALIGN, PhysicalAlign, Get)
    QRO_COPY(ParagraphFormat, TEXT_ALIGN, TextAlign, Get)
    QRO_COPY(ParagraphFormat, LEFT, Left, Get)
    QRO_COPY(ParagraphFormat, PHYSICAL_LEFT, PhysicalLeft, Get)
    QRO_COPY(ParagraphFormat, LEFT_CHARS, LeftChars, Get)
    QRO_COPY(ParagraphFormat, START, Start, Get)
    QRO_COPY(ParagraphFormat, START_CHARS, StartChars, Get)
    QRO_COPY(ParagraphFormat, RIGHT, Right, Get)
    QRO_COPY(ParagraphFormat, PHYSICAL_RIGHT, PhysicalRight, Get)
    QRO_COPY(ParagraphFormat, RIGHT_CHARS, RightChars, Get)
    QRO_COPY(ParagraphFormat, END, End, Get)
    QRO_COPY(ParagraphFormat, END_CHARS, EndChars, Get)
    QRO_COPY(ParagraphFormat, FIRST_LINE, FirstLine, Get)
    QRO_COPY(ParagraphFormat, FIRST_LINE_CHARS, FirstLineChars, Get)
    QRO_COPY(ParagraphFormat, HANGING, Hanging, Get)
    QRO_COPY(ParagraphFormat, HANGING_CHARS, HangingChars, Get)
    QRO_COPY(ParagraphFormat, TEXT_FLOW, TextFlow, Get)
    QRO_COPY(ParagraphFormat, ADJUST_RIGHT_INDENT, AdjustRightIndent, Is)
    QRO_COPY(ParagraphFormat, KINSOKU, Kinsoku, Is)
    QRO_COPY(ParagraphFormat, OVERFLOW_PUNCT, OverflowPunct, Is)
    QRO_COPY(ParagraphFormat, TOP_LINE_PUNCT, TopLinePunct, Is)
    QRO_COPY(ParagraphFormat, BIDI, Bidi, Is)
    QRO_COPY(ParagraphFormat, CONTEXTUAL_SPACING, ContextualSpacing, Is)
    QRO_COPY(ParagraphFormat, WIDOW_CONTROL, WidowControl, Is)
    QRO_COPY(ParagraphFormat, AUTO_SPACE_DE, AutoSpaceDE, Is)
    QRO_COPY(ParagraphFormat, AUTO_SPACE_DN, AutoSpaceDN, Is)
    QRO_COPY(ParagraphFormat, KEEP_LINES, KeepLines, Is)
    QRO_COPY(ParagraphFormat, KEEP_NEXT, KeepNext, Is)
    QRO_COPY(ParagraphFormat, PAGE_BREAK_BEFORE, PageBreakBefore, Is)
    QRO_COPY(ParagraphFormat, SUPRESS_AUTO_HYPENS, SupressAutoHypens, Is)
    QRO_COPY(ParagraphFormat, SUPRESS_LINE_NUMBERS, SupressLineNumbers, Is)
    QRO_COPY(ParagraphFormat, SUPRESS_OVERLAP, SupressOverlap, Is)
    QRO_COPY(ParagraphFormat, WORD_WRAP, WordWrap, Is)
    QRO_COPY(ParagraphFormat, SNAP_TO_GRID, SnapToGrid, Is)
    QRO_COPY(ParagraphFormat, MIRROR_INDENT, MirrorIndent, Is)
    QRO_COPY(ParagraphFormat, SPACING_BEFORE, SpacingBefore, Get)
    QRO_COPY(ParagraphFormat, SPACING_BEFORE_AUTO, SpacingBeforeAuto, Is)
    QRO_COPY(ParagraphFormat, SPACING_BEFORE_LINES, SpacingBeforeLines, Get)
    QRO_COPY(ParagraphFormat, SPACING_AFTER, SpacingAfter, Get)
    QRO_COPY(ParagraphFormat, SPACING_AFTER_AUTO, SpacingAfterAuto, Is)
    QRO_COPY(ParagraphFormat, SPACING_AFTER_LINES, SpacingAfterLines, Get)
    QRO_COPY(ParagraphFormat, SPACING_LINE, SpacingLine, Get)
    QRO_COPY(ParagraphFormat, SPACING_RULE, SpacingRule, Get)
    QRO_COPY(ParagraphFormat, OUTLINE_LEVEL, OutlineLevel, Get)

    QRO_COPY_INDEX(StyleIndex, resolver.GetStyleIndex())
    QRO_COPY_INDEX(RunIndex, resolver.GetRunIndex())
    QRO_COPY_INDEX(ShadeIndex, resolver.GetShadeIndex())
    QRO_COPY_INDEX(BorderIndex, resolver.ResolveBorder(pools.GetBorders()))
    QRO_COPY_INDEX(FrameIndex, resolver.ResolveFrameIndex(pools.GetFrames()))
    QRO_COPY_INDEX(NumberingRefIndex, resolver.GetNumberingRefIndex(references))
    // clang-format on

    qro_write_filter::TabsInfo tabs;
    resolver.ResolveTabs(tabs, false);
    if (tabs.GetTabs().GetTabCount() > 0)
        format.SetTabsIndex(pools.GetTabs().Register(tabs.GetTabs()));
}

#undef QRO_COPY
#undef QRO_COPY_INDEX

}  // namespace qro_write_ctrl
