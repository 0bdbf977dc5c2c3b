/*
 * Translates what a paragraph's format sets into a list of modifiers and skips what it leaves
 * unset, since the styles supply that. Write finds the style below the format, then stacks
 * defaults, styles and the format in a resolver. Most steps look at the format alone; numbering,
 * alignment and frames also consult the styles, because the format by itself would say too little
 * there. The order matters: the list comes before tabs and indents, so that the paragraph's own
 * values override those of the list.
 */
#include "write/filter/doc/write/ParagraphPropertiesWriter.h"

#include <algorithm>
#include <vector>

#include "base/Saturate.h"
#include "common/colors/ThemeManager.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/ParagraphFormat.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/LineSprms.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80.h"
#include "write/filter/doc/records/DCS.h"
#include "write/filter/doc/records/PChgTabsOperand.h"
#include "write/filter/doc/records/PositionCodeOperand.h"
#include "write/filter/doc/records/WHeightAbs.h"
#include "write/filter/doc/write/AddShade.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/resolvers/ParagraphFormatResolver.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleChain.h"

namespace qro_write_filter {

using qro_base::SaturateCast;
using qro_common::Find;
using qro_text::ParagraphFormat;
using qro_write::AnchorValue;
using qro_write::Frame;

namespace {

// Ties a modifier to the property that tells whether a format sets it and to the getter for its
// value, so that a plain on-off property needs just a row in the table below.
struct Flag {
    Sprm sprm;
    ParagraphFormat::PROPERTY property;
    bool (ParagraphFormat::*get)() const;
};

constexpr Flag FLAGS[] = {
    {sprmPFKeep, ParagraphFormat::KEEP_LINES, &ParagraphFormat::GetKeepLines},
    {sprmPFKeepFollow, ParagraphFormat::KEEP_NEXT, &ParagraphFormat::GetKeepNext},
    {sprmPFPageBreakBefore, ParagraphFormat::PAGE_BREAK_BEFORE,
     &ParagraphFormat::GetPageBreakBefore},
    {sprmPFNoLineNumb, ParagraphFormat::SUPRESS_LINE_NUMBERS,
     &ParagraphFormat::GetSupressLineNumbers},
    {sprmPFNoAutoHyph, ParagraphFormat::SUPRESS_AUTO_HYPENS,
     &ParagraphFormat::GetSupressAutoHypens},
    {sprmPFWidowControl, ParagraphFormat::WIDOW_CONTROL, &ParagraphFormat::GetWidowControl},
    {sprmPFKinsoku, ParagraphFormat::KINSOKU, &ParagraphFormat::GetKinsoku},
    {sprmPFWordWrap, ParagraphFormat::WORD_WRAP, &ParagraphFormat::GetWordWrap},
    {sprmPFOverflowPunct, ParagraphFormat::OVERFLOW_PUNCT, &ParagraphFormat::GetOverflowPunct},
    {sprmPFTopLinePunct, ParagraphFormat::TOP_LINE_PUNCT, &ParagraphFormat::GetTopLinePunct},
    {sprmPFAutoSpaceDE, ParagraphFormat::AUTO_SPACE_DE, &ParagraphFormat::GetAutoSpaceDE},
    {sprmPFAutoSpaceDN, ParagraphFormat::AUTO_SPACE_DN, &ParagraphFormat::GetAutoSpaceDN},
    {sprmPFBiDi, ParagraphFormat::BIDI, &ParagraphFormat::GetBidi},
    {sprmPFUsePgsuSettings, ParagraphFormat::SNAP_TO_GRID, &ParagraphFormat::GetSnapToGrid},
    {sprmPFAdjustRight, ParagraphFormat::ADJUST_RIGHT_INDENT,
     &ParagraphFormat::GetAdjustRightIndent},
    {sprmPFNoAllowOverlap, ParagraphFormat::SUPRESS_OVERLAP, &ParagraphFormat::GetSupressOverlap},
    {sprmPFContextualSpacing, ParagraphFormat::CONTEXTUAL_SPACING,
     &ParagraphFormat::GetContextualSpacing},
    {sprmPFMirrorIndents, ParagraphFormat::MIRROR_INDENT, &ParagraphFormat::GetMirrorIndent},
};

// Those that hold where a format upon this style sets nothing, the most basic one first.
std::vector<const ParagraphFormat*> GetBaseFormats(const qro_write::Document& document, int style) {
    const auto& formats = document.GetFormatManager().GetParagraphFormats();
    std::vector<const ParagraphFormat*> found;
    ForEachInStyleChain(document.GetStyleManager(), style, [&](const qro_write::Style& base) {
        // Find answers null for an index without a format, and the null is kept in the result.
        found.push_back(Find(formats, base.GetParagraphFormatIndex()));
    });
    found.push_back(Find(formats, document.GetDefaultParagraphFormatIndex()));
    // The chain was walked from the style towards its bases, with the document's defaults added
    // last. For a style B based on A, the list B, A, defaults becomes defaults, A, B, so that
    // later entries override earlier ones.
    std::ranges::reverse(found);
    return found;
}

// Whether the formats below place a frame at a height of its own.
bool PlacesFrame(const std::vector<const ParagraphFormat*>& baseFormats,
                 const qro_write::Document& document) {
    ParagraphFormatResolver look(document);
    // The paragraph's own format is left out on purpose: the question is what would hold if it
    // said nothing.
    look.PushGroup(baseFormats);
    auto& frames = document.GetFormatManager().GetFrames();
    const Frame* frame = Find(frames, look.ResolveFrameIndex(frames));
    // An alignment decides before a distance does. One that says inline means the frame is not
    // placed, even if a distance is there too.
    return frame && (frame->HasYAlignment() ? frame->GetYAlignment() != AnchorValue::Y_INLINE
                                            : frame->HasY());
}

void AddLength(Sprm sprm, int length, PrlWriter& list) {
    // The operand has 16 signed bits, so a longer length is saturated instead of wrapping round to
    // the other sign.
    list.Add(sprm, SaturateCast<int16_t>(static_cast<float>(length)));
}

// The file has one number for both, so a first line that doesn't stand out must not hide that the
// others hang.
void WriteFirstLine(const ParagraphFormat& format, PrlWriter& list) {
    if (format.HasHanging() || format.HasFirstLine()) {
        const int indent = format.GetHanging() ? -format.GetHanging() : format.GetFirstLine();
        AddLength(sprmPDxaLeft180, indent, list);
        AddLength(sprmPDxaLeft1, indent, list);
    }
    if (format.HasHangingChars() || format.HasFirstLineChars()) {
        // The same rule in character units, where a hanging of 0 again gives way to the first
        // line.
        const int hanging = format.GetHangingChars();
        AddLength(sprmPDxcLeft1, hanging ? -hanging : format.GetFirstLineChars(), list);
    }
}

void WriteIndents(const ParagraphFormat& format, PrlWriter& list) {
    // Modifiers take effect in order, so where a format has both a physical and a logical indent
    // for a side, the logical one written further down has the last word.
    if (format.HasPhysicalRight())
        AddLength(sprmPDxaRight80, format.GetPhysicalRight(), list);
    if (format.HasPhysicalLeft())
        AddLength(sprmPDxaLeft80, format.GetPhysicalLeft(), list);
    if (format.HasRightChars())
        list.Add(sprmPDxcRight, format.GetRightChars());
    if (format.HasLeftChars())
        list.Add(sprmPDxcLeft, format.GetLeftChars());
    if (format.HasRight())
        AddLength(sprmPDxaRight, format.GetRight(), list);
    if (format.HasLeft())
        AddLength(sprmPDxaLeft, format.GetLeft(), list);
    WriteFirstLine(format, list);
}

void WriteSpacing(const ParagraphFormat& format, PrlWriter& list) {
    if (format.HasSpacingLine()) {
        const int rule = format.GetSpacingRule();
        const int spacing = format.GetSpacingLine();
        // The sign and the second number together carry the rule. An exact 240 becomes -240 with
        // 0, a minimum of 240 stays 240 with 0, and automatic spacing of 360 is 360 with 1, which
        // means one and a half lines, as 240 stands for a single one.
        const int dyaLine = rule == ParagraphFormat::RULE_EXACT ? -spacing : spacing;
        list.AddRecord(sprmPDyaLine, static_cast<int16_t>(dyaLine),
                       static_cast<uint16_t>(rule == ParagraphFormat::RULE_AUTO));
    }
    if (format.HasSpacingBefore())
        list.Add(sprmPDyaBefore, format.GetSpacingBefore());
    if (format.HasSpacingAfter())
        list.Add(sprmPDyaAfter, format.GetSpacingAfter());
    if (format.HasSpacingBeforeLines())
        list.Add(sprmPDylBefore, format.GetSpacingBeforeLines());
    if (format.HasSpacingAfterLines())
        list.Add(sprmPDylAfter, format.GetSpacingAfterLines());
    if (format.HasSpacingBeforeAuto())
        list.Add(sprmPFDyaBeforeAuto, format.GetSpacingBeforeAuto());
    if (format.HasSpacingAfterAuto())
        list.Add(sprmPFDyaAfterAuto, format.GetSpacingAfterAuto());
}

// Alignments that a file can't have are left out.
void WriteAlignments(const ParagraphFormat& format, const ParagraphFormatResolver& look,
                     PrlWriter& list) {
    // The logical alignment wins over the physical one. If its value has no code, nothing is
    // written, and the physical one isn't tried instead.
    if (format.HasLogicalAlign()) {
        if (const auto code = doc_values::ALIGNMENTS.FindCode(format.GetLogicalAlign()))
            list.Add(sprmPJc, *code);
    } else if (format.HasPhysicalAlign()) {
        if (const auto code = doc_values::PHYSICAL_ALIGNMENTS.FindCode(format.GetPhysicalAlign()))
            list.Add(sprmPJc80, *code);
    } else if (format.GetBidi()) {
        // Other programs don't mirror the side that such a paragraph inherits.
        const int align = look.GetAlign(true);
        // Just the two sides are affected by mirroring. Other inherited alignments can stay with
        // the style.
        if (align == qro_common::JCValue::LEFT || align == qro_common::JCValue::RIGHT)
            list.Add(sprmPJc, doc_values::ALIGNMENTS.GetCode(align));
    }
    if (format.HasTextAlign())
        list.Add(sprmPWAlignFont, format.GetTextAlign());
    if (format.HasTextFlow())
        list.Add(sprmPFrameTextFlow, doc_values::FRAME_TEXT_FLOWS.GetCode(format.GetTextFlow()));
    // Levels beyond body text have no place in the file, so they are dropped and the inherited
    // level stays.
    if (format.HasOutlineLevel() && format.GetOutlineLevel() <= ParagraphFormat::BODY_TEXT_LEVEL)
        list.Add(sprmPOutLvl, format.GetOutlineLevel());
}

// Frames stand in line where nothing else is said. Some programs put one that says so at the top of
// the page.
void WriteFramePosition(const Frame& frame, bool isPlacedByStyle, PrlWriter& list) {
    // One modifier holds either an alignment or a distance, so at most one of them is written. An
    // alignment of none counts as not set and lets the distance through.
    if (frame.HasXAlignment() && frame.GetXAlignment() != AnchorValue::X_NONE)
        list.Add(sprmPDxaAbs, doc_values::X_ALIGNMENTS.GetCode(frame.GetXAlignment()));
    else if (frame.HasX())
        list.Add(sprmPDxaAbs, doc_values::GetPosition(doc_values::X_ALIGNMENTS, frame.GetX()));
    // A missing alignment is treated like an explicit none, so that both lead on to the distance
    // below.
    const int yAlignment = frame.HasYAlignment() ? frame.GetYAlignment() : AnchorValue::Y_NONE;
    if (yAlignment != AnchorValue::Y_NONE) {
        // Inline is what readers assume when nothing is said, so it is left out. If a style places
        // the frame, though, silence would inherit that place, and inline has to be written to
        // undo it.
        if (yAlignment != AnchorValue::Y_INLINE || isPlacedByStyle)
            list.Add(sprmPDyaAbs, doc_values::Y_ALIGNMENTS.GetCode(yAlignment));
    } else if (frame.HasY()) {
        list.Add(sprmPDyaAbs, doc_values::GetPosition(doc_values::Y_ALIGNMENTS, frame.GetY()));
    }

    // Both anchors share one byte, so setting one writes the other as well, with whatever its
    // getter answers.
    if (frame.HasHorizontalAnchor() || frame.HasVerticalAnchor()) {
        const int vertical = doc_values::VERTICAL_ANCHORS.GetCode(frame.GetVerticalAnchor());
        const int horizontal = doc_values::HORIZONTAL_ANCHORS.GetCode(frame.GetHorizontalAnchor());
        uint8_t pc = 0;
        PositionCodeOperand::PC_VERT.Set(pc, static_cast<uint32_t>(vertical));
        PositionCodeOperand::PC_HORZ.Set(pc, static_cast<uint32_t>(horizontal));
        list.Add(sprmPPc, pc);
    }
}

void WriteFrame(const Frame& frame, bool isPlacedByStyle, PrlWriter& list) {
    WriteFramePosition(frame, isPlacedByStyle, list);
    if (frame.HasWidth())
        list.Add(sprmPDxaWidth, SaturateCast<uint16_t>(frame.GetWidth()));
    if (frame.HasWrap())
        list.Add(sprmPWr, doc_values::FRAME_WRAPS.GetCode(frame.GetWrap()));
    if (frame.HasHeight())
        list.AddRecord(sprmPWHeightAbs, WHeightAbs::From(frame.GetHeight(), frame.GetHeightRule()));
    // The kind of drop cap and its number of lines share a record too, so either of them is enough
    // to write both.
    if (frame.HasDropCap() || frame.HasLines()) {
        DCS dcs;
        DCS::FDCT.Set(dcs.value,
                      static_cast<uint32_t>(doc_values::DROP_CAPS.GetCode(frame.GetDropCap())));
        DCS::LINES.Set(dcs.value, frame.GetLines());
        list.AddRecord(sprmPDcs, dcs);
    }
    if (frame.HasVerticalSpace())
        list.Add(sprmPDyaFromText, SaturateCast<uint16_t>(frame.GetVerticalSpace()));
    if (frame.HasHorizontalSpace())
        list.Add(sprmPDxaFromText, SaturateCast<uint16_t>(frame.GetHorizontalSpace()));
    if (frame.HasAnchorLock())
        list.Add(sprmPFLocked, frame.GetAnchorLock());
}

}  // namespace

int ParagraphPropertiesWriter::GetStyleIndex(const ParagraphFormat& format) const {
    // A format that names no style stands upon the document's default paragraph style.
    return format.HasStyleIndex() ? format.GetStyleIndex()
                                  : context_.document.GetStyleManager().GetDefaultStyleIndex(
                                        qro_write::Style::PARAGRAPH);
}

uint16_t ParagraphPropertiesWriter::GetStyle(const ParagraphFormat& format) const {
    // A style that has no place in the sheet falls back to the first place, 0.
    return static_cast<uint16_t>(context_.styles.Find(GetStyleIndex(format)).value_or(0));
}

void ParagraphPropertiesWriter::Write(const ParagraphFormat& format, PrlWriter& list) const {
    Write(format, GetStyleIndex(format), list);
}

// Indents and tabs stand behind the list, which has its own.
void ParagraphPropertiesWriter::Write(const ParagraphFormat& format, int baseStyle,
                                      PrlWriter& list) const {
    const qro_write::FormatManager& formats = context_.document.GetFormatManager();
    const std::vector<const ParagraphFormat*> baseFormats =
        GetBaseFormats(context_.document, baseStyle);
    ParagraphFormatResolver look(context_.document);
    look.PushGroup(baseFormats);
    // The format goes on top of its styles, so the look answers with its value where it has one
    // and with theirs elsewhere.
    look.PushGroup({&format});
    for (const Flag& flag : FLAGS) {
        // The test is whether the property is set, not whether it is true. A format that turns off
        // what its style turns on must write a 0, or the style's value would remain.
        if (format.IsMarked(flag.property))
            list.Add(flag.sprm, (format.*flag.get)());
    }
    WriteNumbering(format, look, list);
    if (const auto* tabs = Find(formats.GetTabs(), format.GetTabsIndex()))
        list.AddRecord(sprmPChgTabsPapx, PChgTabsPapxOperand{*tabs});
    WriteIndents(format, list);
    WriteSpacing(format, list);
    WriteAlignments(format, look, list);
    // The frame is passed along with what the styles alone do to frames, as an inline frame is
    // written differently upon a style that places one.
    if (const auto* frame = Find(formats.GetFrames(), format.GetFrameIndex()))
        WriteFrame(*frame, PlacesFrame(baseFormats, context_.document), list);
    if (const auto* border = Find(formats.GetBorders(), format.GetBorderIndex()))
        WriteBorder(*border, list);
    if (const auto* shade = Find(formats.GetShades(), format.GetShadeIndex()))
        AddShade(context_, *shade, sprmPShd80, sprmPShd, list);
}

// A format may leave the list or the level to its styles, but other programs look for both in one
// place.
void ParagraphPropertiesWriter::WriteNumbering(const ParagraphFormat& format,
                                               const ParagraphFormatResolver& look,
                                               PrlWriter& list) const {
    auto& references = context_.document.GetNumberingManager().GetNumberingRefs();
    const qro_write::NumberingRef* numbering = Find(references, format.GetNumberingRefIndex());
    // The format itself says nothing of a list, so one that comes from the style is left to the
    // style.
    if (!numbering)
        return;
    if (numbering->GetRemoved()) {
        // List number 0 means no list and overrides one from the style. This has to come before
        // the merged look is asked, which could bring in the style's list.
        list.Add(sprmPIlfo, 0);
        return;
    }
    // If the format sets just level 2 and its style names the list, the merged reference has both,
    // and both get written here.
    if (const auto* whole = Find(references, look.GetNumberingRefIndex(references)))
        numbering = whole;
    if (qro_write::NumberingDef::IsLevel(numbering->GetLevel()))
        list.Add(sprmPIlvl, numbering->GetLevel());
    // Places count from 0 but list numbers from 1, since 0 means none: the list at place 0 is
    // written as 1. A list that isn't among those written gets no number.
    if (const std::optional<int> number = context_.lists.Find(numbering->GetInstanceIndex()))
        list.Add(sprmPIlfo, *number + 1);
}

void ParagraphPropertiesWriter::WriteBorder(const qro_text::Border& border, PrlWriter& list) const {
    const auto& lines = context_.document.GetFormatManager().GetBorderLines();
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    for (const LineSprms& side : PARAGRAPH_LINES) {
        const auto* line = Find(lines, border.GetBorderIndex(side.side));
        // A side without a line of its own is skipped, which leaves that of the style in force.
        if (!line)
            continue;
        // The older record can't express every line. Where it can, it goes first, so that the
        // fuller record after it prevails for readers that know both.
        if (Brc80::CanHold(*line, scheme))
            list.AddRecord(side.sprm80, Brc80::FromBorderLine(*line, scheme));
        list.AddRecord(side.sprm, Brc::FromBorderLine(*line, scheme));
    }
}

}  // namespace qro_write_filter
