/*
 * Folds the stack of formats behind a resolver into one format that gives the same look without
 * styles. The overloads start from a default format and copy what some format in the stack sets:
 * Exists decides whether a property is copied, the resolver's getter decides its value. Parts kept
 * in pools travel as indices instead. Merging borders or frames can register new entries in the
 * document's pools, even though the document is passed as const. The formats must be pushed into
 * the resolver beforehand.
 */
#include "write/model/resolvers/FlattenFormat.h"

#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/resolvers/CellFormatResolver.h"
#include "write/model/resolvers/ParagraphFormatResolver.h"
#include "write/model/resolvers/RowFormatResolver.h"
#include "write/model/resolvers/RunFormatResolver.h"
#include "write/model/resolvers/TableFormatResolver.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_filter {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::CellFormat;
using qro_write::RowFormat;
using qro_write::TableFormat;

// What some format on the way to the text sets, with the value that shows.
#define QRO_VALUE(property, Name)      \
    if (look.Exists(Format::property)) \
        format.Set##Name(look.Get##Name());
// The same for flags, whose getters begin with Is. Without the Exists test, the getter's fallback
// for an unset property would be written into the result as if a format had set it.
#define QRO_SWITCH(property, Name)     \
    if (look.Exists(Format::property)) \
        format.Set##Name(look.Is##Name());

// Needs the document for two things: the pools of borders and frames, and the numbering
// references, which belong to the numbering manager.
ParagraphFormat FlattenFormat(const ParagraphFormatResolver& look,
                              const qro_write::Document& document) {
    using Format = ParagraphFormat;
    const qro_write::FormatManager& formats = document.GetFormatManager();
    Format format;
    // GetAlign answers the alignment that shows, even if it comes from a physical one higher up.
    // Say a style sets a logical alignment and the direct format a physical LEFT, in a
    // right-to-left paragraph: RIGHT is stored here and LEFT as the physical one below. Reading
    // the flat format gives RIGHT again, since GetAlign looks at the logical alignment of a format
    // first.
    if (look.Exists(Format::LOGICAL_ALIGN))
        format.SetLogicalAlign(static_cast<uint8_t>(look.GetAlign(look.IsBidi())));
    // Indents in twips, in characters, and by physical or logical side are copied separately and
    // not converted, so the rules that choose between them still work on the flat format.
    QRO_VALUE(PHYSICAL_ALIGN, PhysicalAlign)
    QRO_VALUE(TEXT_ALIGN, TextAlign)
    QRO_VALUE(LEFT, Left)
    QRO_VALUE(PHYSICAL_LEFT, PhysicalLeft)
    QRO_VALUE(LEFT_CHARS, LeftChars)
    QRO_VALUE(START, Start)
    QRO_VALUE(START_CHARS, StartChars)
    QRO_VALUE(RIGHT, Right)
    QRO_VALUE(PHYSICAL_RIGHT, PhysicalRight)
    QRO_VALUE(RIGHT_CHARS, RightChars)
    QRO_VALUE(END, End)
    QRO_VALUE(END_CHARS, EndChars)
    QRO_VALUE(FIRST_LINE, FirstLine)
    QRO_VALUE(FIRST_LINE_CHARS, FirstLineChars)
    QRO_VALUE(HANGING, Hanging)
    QRO_VALUE(HANGING_CHARS, HangingChars)
    QRO_VALUE(TEXT_FLOW, TextFlow)
    QRO_SWITCH(ADJUST_RIGHT_INDENT, AdjustRightIndent)
    QRO_SWITCH(KINSOKU, Kinsoku)
    QRO_SWITCH(OVERFLOW_PUNCT, OverflowPunct)
    QRO_SWITCH(TOP_LINE_PUNCT, TopLinePunct)
    QRO_SWITCH(BIDI, Bidi)
    QRO_SWITCH(CONTEXTUAL_SPACING, ContextualSpacing)
    QRO_SWITCH(WIDOW_CONTROL, WidowControl)
    QRO_SWITCH(AUTO_SPACE_DE, AutoSpaceDE)
    QRO_SWITCH(AUTO_SPACE_DN, AutoSpaceDN)
    QRO_SWITCH(KEEP_LINES, KeepLines)
    QRO_SWITCH(KEEP_NEXT, KeepNext)
    QRO_SWITCH(PAGE_BREAK_BEFORE, PageBreakBefore)
    QRO_SWITCH(SUPRESS_AUTO_HYPENS, SupressAutoHypens)
    QRO_SWITCH(SUPRESS_LINE_NUMBERS, SupressLineNumbers)
    QRO_SWITCH(SUPRESS_OVERLAP, SupressOverlap)
    QRO_SWITCH(WORD_WRAP, WordWrap)
    QRO_SWITCH(SNAP_TO_GRID, SnapToGrid)
    QRO_SWITCH(MIRROR_INDENT, MirrorIndent)
    QRO_VALUE(SPACING_BEFORE, SpacingBefore)
    QRO_SWITCH(SPACING_BEFORE_AUTO, SpacingBeforeAuto)
    QRO_VALUE(SPACING_BEFORE_LINES, SpacingBeforeLines)
    QRO_VALUE(SPACING_AFTER, SpacingAfter)
    QRO_SWITCH(SPACING_AFTER_AUTO, SpacingAfterAuto)
    QRO_VALUE(SPACING_AFTER_LINES, SpacingAfterLines)
    QRO_VALUE(SPACING_LINE, SpacingLine)
    QRO_VALUE(SPACING_RULE, SpacingRule)
    QRO_VALUE(OUTLINE_LEVEL, OutlineLevel)
    if (const qro_text::CnfStyle* regions = look.GetCnfStyle())
        format.SetCnfStyle(*regions);
    // Pool indices are stored without an Exists test, since -1 already says that there is none.
    // The borders of all formats are merged side by side first, so this index may be that of a
    // newly registered border.
    format.SetBorderIndex(look.ResolveBorder(formats.GetBorders()));
    format.SetRunIndex(look.GetRunIndex());
    format.SetShadeIndex(look.GetShadeIndex());
    format.SetTabsIndex(look.GetTabsIndex());
    // A level given by one format and a list given by a lower one become a single reference here.
    // Numbering that an upper format removes comes back as -1, the same as no numbering at all.
    format.SetNumberingRefIndex(
        look.GetNumberingRefIndex(document.GetNumberingManager().GetNumberingRefs()));
    // Frames are merged like borders: one format may set part of a frame and a lower one the rest.
    format.SetFrameIndex(look.ResolveFrameIndex(formats.GetFrames()));
    return format;
}

// Exists only tells that some format sets a switch such as bold; the value comes from the
// resolver's query, which need not equal that of any single format.
RunFormat FlattenFormat(const RunFormatResolver& look, const qro_write::Document& document) {
    using Format = RunFormat;
    const qro_write::FormatManager& formats = document.GetFormatManager();
    Format format;
    // The second argument is pasted into the names of the getter and the setter, so it must repeat
    // their spelling exactly, as in HightlightColor or Hypen.
    QRO_VALUE(COLOR, Color)
    QRO_VALUE(SPACING, Spacing)
    QRO_VALUE(SIZE, Size)
    QRO_VALUE(SIZE_CS, SizeCs)
    QRO_VALUE(WIDTH, Width)
    QRO_VALUE(KERN, Kern)
    QRO_VALUE(POSITION, Position)
    QRO_VALUE(HIGHLIGHT_COLOR, HightlightColor)
    QRO_VALUE(EFFECT, Effect)
    QRO_VALUE(EM, Em)
    QRO_SWITCH(BOLD, Bold)
    QRO_SWITCH(BOLD_CS, BoldCs)
    QRO_SWITCH(ITALIC, Italic)
    QRO_SWITCH(ITALIC_CS, ItalicCs)
    QRO_SWITCH(CAPS, Caps)
    QRO_SWITCH(SMALL_CAPS, SmallCaps)
    QRO_SWITCH(STRIKE, Strike)
    QRO_SWITCH(DOUBLE_STRIKE, DoubleStrike)
    QRO_SWITCH(OUTLINE, Outline)
    QRO_SWITCH(SHADOW, Shadow)
    QRO_SWITCH(EMBOSS, Emboss)
    QRO_SWITCH(IMPRINT, Imprint)
    QRO_SWITCH(NO_PROOF, NoProof)
    QRO_SWITCH(SNAP_TO_GRID, SnapToGrid)
    QRO_SWITCH(VANISH, Vanish)
    QRO_SWITCH(WEB_HIDDEN, WebHidden)
    QRO_SWITCH(RTL, Rtl)
    QRO_SWITCH(CS, Cs)
    QRO_SWITCH(HYPEN, Hypen)
    QRO_SWITCH(SPEC_VANISH, SpecVanish)
    QRO_SWITCH(FLD_VANISH, FldVanish)
    QRO_VALUE(VERT_ALIGN, VertAlign)
    QRO_VALUE(NEED_FONT_FIXUP, NeedFontFixup)
    QRO_VALUE(LIGATURES, Ligatures)
    QRO_VALUE(NUMBER_FORM, NumberForm)
    QRO_VALUE(NUMBER_SPACING, NumberSpacing)
    format.SetRunFontsIndex(look.GetFontIndex(formats.GetRunFonts()));
    format.SetUnderlineIndex(look.GetUnderlineIndex());
    // The border index of a run is taken over as it is, without the merging by sides that
    // paragraphs, tables and cells get.
    format.SetBorderIndex(look.GetBorderIndex());
    format.SetShadeIndex(look.GetShadeIndex());
    format.SetFitTextIndex(look.GetFitTextIndex());
    // Languages, like the fonts above, are resolved with the help of their pool; the other indices
    // here need none.
    format.SetRunLanguageIndex(look.GetRunLanguageIndex(formats.GetRunLanguages()));
    format.SetAsianLayoutIndex(look.GetAsianLayoutIndex());
    format.SetTextEffectsIndex(look.GetTextEffectsIndex());
    return format;
}

TableFormat FlattenFormat(const TableFormatResolver& look, const qro_write::Document& document) {
    using Format = TableFormat;
    Format format;
    // Unlike for paragraphs, the direction isn't looked up: the argument is fixed.
    if (look.Exists(Format::LOGICAL_ALIGN))
        format.SetLogicalAlign(look.GetAlign(false));
    QRO_VALUE(PHYSICAL_ALIGN, PhysicalAlign)
    QRO_VALUE(LAYOUT, Layout)
    QRO_VALUE(ROW_BAND_SIZE, RowBandSize)
    QRO_VALUE(COL_BAND_SIZE, ColBandSize)
    QRO_VALUE(INDENT, Indent)
    QRO_VALUE(CELL_SPACING, CellSpacing)
    QRO_SWITCH(RESIZE, Resize)
    QRO_SWITCH(OVERLAP, Overlap)
    QRO_SWITCH(LOGICAL_BIDI, LogicalBidi)
    QRO_SWITCH(PHYSICAL_BIDI, PhysicalBidi)
    QRO_VALUE(MARGINS, Margins)
    QRO_VALUE(CAPTION, Caption)
    QRO_VALUE(DESCRIPTION, Description)
    if (const qro_write::TableLook* options = look.GetLook())
        format.SetLook(*options);
    // The pointer takes the place of the Exists test: null means that no format sets the width.
    if (const qro_write::TableWidth* width = look.GetWidth())
        format.SetWidth(*width);
    // The index serves only as a test. What gets stored is the merged border, and a table without
    // borders leaves the field at its default.
    if (look.GetBorderIndex() >= 0)
        format.SetBorderIndex(look.ResolveBorder(document.GetFormatManager().GetBorders()));
    format.SetShadeIndex(look.GetShadeIndex());
    return format;
}

// Needs no document, because nothing in a row's format is looked up in a pool here.
RowFormat FlattenFormat(const RowFormatResolver& look) {
    using Format = RowFormat;
    Format format;
    QRO_VALUE(GRID_BEFORE, GridBefore)
    QRO_VALUE(GRID_AFTER, GridAfter)
    QRO_VALUE(DIV_ID, DivId)
    QRO_VALUE(CELL_SPACING, CellSpacing)
    QRO_VALUE(ALIGN, Align)
    QRO_SWITCH(SPLIT, Split)
    QRO_SWITCH(HEADER, Header)
    QRO_SWITCH(HIDDEN, Hidden)
    if (const qro_write::TableWidth* width = look.GetWidthBefore())
        format.SetWidthBefore(*width);
    if (const qro_write::TableWidth* width = look.GetWidthAfter())
        format.SetWidthAfter(*width);
    if (const qro_write::RowHeight* height = look.GetHeight())
        format.SetHeight(*height);
    return format;
}

// HIDE_CELL_MARKER is written out below because its query has no Get or Is in its name, which both
// macros rely on.
CellFormat FlattenFormat(const CellFormatResolver& look, const qro_write::Document& document) {
    using Format = CellFormat;
    Format format;
    // One format with margins is enough for MARGINS to exist, but the value is merged from all of
    // them. If the direct format sets only the left side and a style only the top, the result has
    // both.
    QRO_VALUE(GRID_SPAN, GridSpan)
    QRO_VALUE(GRID_COL, GridCol)
    QRO_VALUE(ALIGN, Align)
    QRO_VALUE(V_MERGE, VMerge)
    QRO_VALUE(H_MERGE, HMerge)
    QRO_VALUE(TEXT_FLOW, TextFlow)
    QRO_VALUE(MARGINS, Margins)
    QRO_VALUE(SHADE_INDEX, ShadeIndex)
    QRO_SWITCH(NO_WRAP, NoWrap)
    QRO_SWITCH(FIT_TEXT, FitText)
    QRO_SWITCH(ROW_BREAK, RowBreak)
    if (look.Exists(Format::HIDE_CELL_MARKER))
        format.SetHideCellMarker(look.HideCellMarker());
    if (const qro_write::TableWidth* width = look.GetWidth())
        format.SetWidth(*width);
    // Borders and shade of a cell are properties with a mask bit, unlike the indices of a
    // paragraph. So -1 is kept out instead of being stored as if a format had set it.
    const int border = look.ResolveBorder(document.GetFormatManager().GetBorders());
    if (border >= 0)
        format.SetBorderIndex(border);
    return format;
}

#undef QRO_VALUE
#undef QRO_SWITCH

}  // namespace qro_write_filter
