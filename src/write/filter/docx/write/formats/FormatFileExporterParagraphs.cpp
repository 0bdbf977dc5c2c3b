/*
 * Writes a paragraph's properties, from its style and flags down to its numbering, tabs, spacing,
 * indents and frame. ExportParagraphFormat looks the format up, has MakeLogical turn sides of the
 * page into sides of the text, and then calls the smaller writers in the order in which the
 * elements must stand. The run format of the paragraph mark and the section's properties come
 * last, inside the same element. Most values are written only when the format sets them, so that
 * the rest stays open to the paragraph's style.
 */
#include "write/filter/docx/write/formats/FormatFileExporter.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "base/Saturate.h"
#include "base/xml/XMLWriter.h"
#include "common/JCValue.h"
#include "text/formats/ParagraphFormat.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/styles/StyleIds.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/Tabs.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleChain.h"

namespace qro_write_filter {

using qro_common::JCValue;
using qro_text::BORDER_TYPE;
using qro_text::ParagraphFormat;
using qro_write::AnchorValue;
using value_names::GetWord;

namespace {

// Unlike readers, who take all kinds of justified text for one, this keeps them apart.
constexpr std::u16string_view JUSTIFICATION[] = {
    u"left",       u"center", u"right",       u"both",       u"mediumKashida",
    u"distribute", u"numTab", u"highKashida", u"lowKashida", u"thaiDistribute",
};

// One of the two attributes for the first line, with its length, or no length where the format
// doesn't set it.
struct FirstLineIndent {
    std::string_view name;
    std::optional<int> length;
};

// The two lengths point in opposite directions, and neither may be negative.
void WriteFirstLine(qro_xml::XMLWriter& xml, FirstLineIndent inside, FirstLineIndent outside) {
    // A negative length moves to the other attribute with its sign changed, but only if that one
    // is free. A first line of -360 with no hanging length becomes a hanging length of 360.
    const auto turn = [](FirstLineIndent& from, FirstLineIndent& to) {
        if (from.length && *from.length < 0 && !to.length)
            to.length = -*std::exchange(from.length, std::nullopt);
    };
    // Trying both directions can't move a length back, as it is positive after the first turn.
    turn(inside, outside);
    turn(outside, inside);
    for (const FirstLineIndent& indent : {inside, outside}) {
        // What is still negative here had a set counterpart, so it could not move and is written
        // as 0.
        if (indent.length)
            xml.Attribute(indent.name, std::max(*indent.length, 0));
    }
}

// The format's own direction wins, also when it says left to right. Only a format that leaves it
// open is resolved through its styles.
bool IsRightToLeft(const ParagraphFormat& format, const qro_write::Document& document) {
    if (format.HasBidi())
        return format.GetBidi();
    const auto& formats = document.GetFormatManager().GetParagraphFormats();
    bool rightToLeft = false;
    qro_write::ForEachInStyleChain(
        document.GetStyleManager(), format.GetStyleIndex(), [&](const qro_write::Style& style) {
            const ParagraphFormat* inherited = Find(formats, style.GetParagraphFormatIndex());
            rightToLeft = inherited && inherited->GetBidi();
            // Goes on to the next style only while the direction is still open. The nearest style
            // that sets it decides, even if one further down the chain says otherwise.
            return !inherited || !inherited->HasBidi();
        });
    return rightToLeft;
}

// Old documents count from the left of the page. Here it is the side where the text starts.
ParagraphFormat MakeLogical(ParagraphFormat format, const qro_write::Document& document) {
    if (!format.HasPhysicalAlign() && !format.HasPhysicalLeft() && !format.HasPhysicalRight())
        return format;
    const bool rightToLeft = IsRightToLeft(format, document);
    if (format.HasPhysicalAlign() && !format.HasLogicalAlign()) {
        uint8_t align = format.GetPhysicalAlign();
        // Only left and right change places in text that runs from right to left. Centred and
        // justified text has no side, so its code is taken as it is.
        if (rightToLeft && (align == JCValue::LEFT || align == JCValue::RIGHT))
            align = align == JCValue::LEFT ? JCValue::RIGHT : JCValue::LEFT;
        format.SetLogicalAlign(align);
    }
    const auto get = [](bool isSet, int32_t indent) {
        return isSet ? std::optional(indent) : std::nullopt;
    };
    std::optional<int32_t> start = get(format.HasPhysicalLeft(), format.GetPhysicalLeft());
    std::optional<int32_t> end = get(format.HasPhysicalRight(), format.GetPhysicalRight());
    // The swap has to come before the checks below, which ask for the side where the value ends
    // up. With right-to-left text, a physical left indent of 720 and no right one, start becomes
    // empty and end 720, so 720 is set as the right indent unless the format already has one.
    if (rightToLeft)
        std::swap(start, end);
    if (start && !format.HasLeft())
        format.SetLeft(*start);
    if (end && !format.HasRight())
        format.SetRight(*end);
    return format;
}

}  // namespace

// The code is the position in the table, so the order of the words there must not change. A code
// outside it gives "left", so callers always get a word.
std::u16string_view FormatFileExporter::GetJustification(int code) {
    const std::u16string_view word = GetWord(JUSTIFICATION, code);
    return word.empty() ? JUSTIFICATION[0] : word;
}

// The element is written even without a format if there is a mark's run format or a section to
// hold. An empty format then stands in, so the code below needs no separate path.
void FormatFileExporter::ExportParagraphFormat(int paragraphFormatIndex, int markRunFormatIndex,
                                               const qro_write::SectionProperties* section) {
    const ParagraphFormat* found = Find(formats_.GetParagraphFormats(), paragraphFormatIndex);
    if (!found && markRunFormatIndex < 0 && !section)
        return;
    // Everything below reads this copy and not the stored format, because only the copy has the
    // logical alignment and indents.
    const ParagraphFormat format = found ? MakeLogical(*found, document_) : ParagraphFormat();
    const qro_xml::XMLElement element(xml_, "w:pPr");
    // There is no flag to ask here: a style without an id gives an empty word, and ExportWord then
    // leaves the element out.
    ExportWord("w:pStyle", true, styleIds_.Get(format.GetStyleIndex()));
    ExportFlag("w:keepNext", format.HasKeepNext(), format.GetKeepNext());
    ExportFlag("w:keepLines", format.HasKeepLines(), format.GetKeepLines());
    ExportFlag("w:pageBreakBefore", format.HasPageBreakBefore(), format.GetPageBreakBefore());
    if (const auto* frame = Find(formats_.GetFrames(), format.GetFrameIndex()))
        ExportFramePr(*frame);
    ExportFlag("w:widowControl", format.HasWidowControl(), format.GetWidowControl());
    ExportNumbering(format.GetNumberingRefIndex());
    ExportFlag("w:suppressLineNumbers", format.HasSupressLineNumbers(),
               format.GetSupressLineNumbers());
    // The bar beside the paragraph is kept in the slot that the border has for inside vertical
    // lines.
    constexpr Side SIDES[] = {
        {"w:top", BORDER_TYPE::TOP},         {"w:left", BORDER_TYPE::LEFT},
        {"w:bottom", BORDER_TYPE::BOTTOM},   {"w:right", BORDER_TYPE::RIGHT},
        {"w:between", BORDER_TYPE::BETWEEN}, {"w:bar", BORDER_TYPE::INSIDE_VERTICAL},
    };
    ExportBorders("w:pBdr", format.GetBorderIndex(), SIDES);
    ExportShade(format.GetShadeIndex());
    ExportTabs(format.GetTabsIndex());
    ExportFlag("w:suppressAutoHyphens", format.HasSupressAutoHypens(),
               format.GetSupressAutoHypens());
    ExportFlag("w:kinsoku", format.HasKinsoku(), format.GetKinsoku());
    ExportFlag("w:wordWrap", format.HasWordWrap(), format.GetWordWrap());
    ExportFlag("w:overflowPunct", format.HasOverflowPunct(), format.GetOverflowPunct());
    ExportFlag("w:topLinePunct", format.HasTopLinePunct(), format.GetTopLinePunct());
    ExportFlag("w:autoSpaceDE", format.HasAutoSpaceDE(), format.GetAutoSpaceDE());
    ExportFlag("w:autoSpaceDN", format.HasAutoSpaceDN(), format.GetAutoSpaceDN());
    ExportFlag("w:bidi", format.HasBidi(), format.GetBidi());
    ExportFlag("w:adjustRightInd", format.HasAdjustRightIndent(), format.GetAdjustRightIndent());
    ExportFlag("w:snapToGrid", format.HasSnapToGrid(), format.GetSnapToGrid());
    ExportSpacing(format);
    ExportIndent(format);
    ExportFlag("w:contextualSpacing", format.HasContextualSpacing(), format.GetContextualSpacing());
    ExportFlag("w:mirrorIndents", format.HasMirrorIndent(), format.GetMirrorIndent());
    ExportFlag("w:suppressOverlap", format.HasSupressOverlap(), format.GetSupressOverlap());
    // The word is looked up even when no alignment is set, and ExportWord then drops it. Without
    // that check, paragraphs that leave the alignment open would all be written as "left" and
    // override their style.
    ExportWord("w:jc", format.HasLogicalAlign(), GetJustification(format.GetLogicalAlign()));
    ExportWord("w:textDirection", format.HasTextFlow(),
               GetWord(value_names::TEXT_FLOW, format.GetTextFlow()));
    ExportWord("w:textAlignment", format.HasTextAlign(),
               GetWord(value_names::TEXT_ALIGNMENT, format.GetTextAlign()));
    if (format.HasOutlineLevel())
        xml_.Empty("w:outlineLvl", "w:val", format.GetOutlineLevel());
    if (format.HasCnfStyle())
        ExportCnfStyle(format.GetCnfStyle());
    // An index of -1 finds no format, so a paragraph whose mark has none needs no check here.
    ExportRunFormat(markRunFormatIndex);
    if (section)
        ExportSectionProperties(*section);
}

// A reference without a list gives the level only, one without a level the list only.
void FormatFileExporter::ExportNumbering(int referenceIndex) {
    const auto* reference =
        Find(document_.GetNumberingManager().GetNumberingRefs(), referenceIndex);
    if (!reference)
        return;
    const qro_xml::XMLOptionalElement element(xml_, "w:numPr");
    // List 0 is how the format says that there is no numbering. It has to be written, since a
    // paragraph without the element would still take the list of its style.
    if (reference->GetRemoved()) {
        xml_.Empty("w:ilvl", "w:val", 0);
        xml_.Empty("w:numId", "w:val", 0);
        return;
    }
    if (reference->GetLevel() >= 0)
        xml_.Empty("w:ilvl", "w:val", reference->GetLevel());
    if (reference->GetInstanceIndex() >= 0) {
        // The file has its own list numbers, so the index of the instance is translated by the
        // context and not written directly.
        xml_.Empty("w:numId", "w:val", context_.GetNumberingId(reference->GetInstanceIndex()));
    }
}

void FormatFileExporter::ExportTabs(int tabsIndex) {
    const qro_write::Tabs* tabs = Find(formats_.GetTabs(), tabsIndex);
    // A set of tabs that is empty counts as none, which avoids an element without children.
    if (!tabs || tabs->GetTabCount() == 0)
        return;
    const qro_xml::XMLElement element(xml_, "w:tabs");
    for (const qro_write::Tab& tab : *tabs) {
        const qro_xml::XMLElement stop(xml_, "w:tab", "w:val",
                                       GetWord(value_names::TAB_ALIGN, tab.GetAlignment()));
        // No leader is what readers assume, so it isn't written.
        if (tab.GetLeader() != qro_write::TabValue::NONE)
            xml_.Attribute("w:leader", GetWord(value_names::TAB_LEADER, tab.GetLeader()));
        xml_.Attribute("w:pos", tab.GetPosition());
    }
}

// Each value depends on its own flag alone. A distance of 0 is written if it is set, since it may
// have to override a larger one from the style, and the measures in twips, in lines and automatic
// can stand side by side.
void FormatFileExporter::ExportSpacing(const ParagraphFormat& format) {
    const qro_xml::XMLOptionalElement element(xml_, "w:spacing");
    if (format.HasSpacingBefore())
        xml_.Attribute("w:before", format.GetSpacingBefore());
    if (format.HasSpacingBeforeLines())
        xml_.Attribute("w:beforeLines", format.GetSpacingBeforeLines());
    if (format.HasSpacingBeforeAuto())
        xml_.Attribute("w:beforeAutospacing", format.GetSpacingBeforeAuto());
    if (format.HasSpacingAfter())
        xml_.Attribute("w:after", format.GetSpacingAfter());
    if (format.HasSpacingAfterLines())
        xml_.Attribute("w:afterLines", format.GetSpacingAfterLines());
    if (format.HasSpacingAfterAuto())
        xml_.Attribute("w:afterAutospacing", format.GetSpacingAfterAuto());
    if (format.HasSpacingLine())
        xml_.Attribute("w:line", format.GetSpacingLine());
    if (format.HasSpacingRule())
        xml_.Attribute("w:lineRule",
                       GetWord(value_names::LINE_SPACING_RULE, format.GetSpacingRule()));
}

// Expects a format that went through MakeLogical, as it reads only the logical indents. Left and
// right may be negative, where text reaches into the margin, so they are written without a limit.
void FormatFileExporter::ExportIndent(const ParagraphFormat& format) {
    const auto get = [](bool isSet, int length) {
        return isSet ? std::optional(length) : std::nullopt;
    };
    const qro_xml::XMLOptionalElement element(xml_, "w:ind");
    if (format.HasLeft())
        xml_.Attribute("w:left", format.GetLeft());
    if (format.HasLeftChars())
        xml_.Attribute("w:leftChars", format.GetLeftChars());
    if (format.HasRight())
        xml_.Attribute("w:right", format.GetRight());
    if (format.HasRightChars())
        xml_.Attribute("w:rightChars", format.GetRightChars());
    // Lengths and character counts are two separate pairs. Each is settled by itself, so a
    // negative first line in twips moves to w:hanging and leaves the counts in characters alone.
    WriteFirstLine(xml_, {"w:firstLine", get(format.HasFirstLine(), format.GetFirstLine())},
                   {"w:hanging", get(format.HasHanging(), format.GetHanging())});
    WriteFirstLine(
        xml_, {"w:firstLineChars", get(format.HasFirstLineChars(), format.GetFirstLineChars())},
        {"w:hangingChars", get(format.HasHangingChars(), format.GetHangingChars())});
}

// What the frame leaves open comes from the paragraph's style. Readers take the last of an offset
// and an alignment, so only one of them is written.
void FormatFileExporter::ExportFramePr(const qro_write::Frame& frame) {
    const qro_xml::XMLElement element(xml_, "w:framePr");
    const auto writeWord = [this](std::string_view name, bool isSet, std::u16string_view word) {
        if (isSet && !word.empty())
            xml_.Attribute(name, word);
    };
    // Sizes and distances are kept as floats. They are brought into the range of an int first and
    // then raised to 0 if negative, so -12 is written as 0.
    const auto writeLength = [this](std::string_view name, bool isSet, float length) {
        if (isSet)
            xml_.Attribute(name, std::max(qro_base::SaturateToInt(length), 0));
    };
    writeWord("w:dropCap", frame.HasDropCap(), GetWord(value_names::DROP_CAP, frame.GetDropCap()));
    if (frame.HasLines())
        xml_.Attribute("w:lines", frame.GetLines());
    writeLength("w:w", frame.HasWidth(), frame.GetWidth());
    writeLength("w:h", frame.HasHeight(), frame.GetHeight());
    writeWord("w:hRule", frame.HasHeightRule(),
              GetWord(value_names::LINE_SPACING_RULE, frame.GetHeightRule()));
    writeLength("w:hSpace", frame.HasHorizontalSpace(), frame.GetHorizontalSpace());
    writeLength("w:vSpace", frame.HasVerticalSpace(), frame.GetVerticalSpace());
    writeWord("w:wrap", frame.HasWrap(), GetWord(value_names::WRAP, frame.GetWrap()));
    writeWord("w:hAnchor", frame.HasHorizontalAnchor(),
              GetWord(value_names::H_ANCHOR, frame.GetHorizontalAnchor()));
    writeWord("w:vAnchor", frame.HasVerticalAnchor(),
              GetWord(value_names::V_ANCHOR, frame.GetVerticalAnchor()));
    // Unlike the lengths above, an offset may be negative, for a frame that begins before its
    // anchor, so it is only brought into range and not raised to 0.
    if (frame.GetXAlignment() == AnchorValue::X_NONE)
        xml_.Attribute("w:x", qro_base::SaturateToInt(frame.GetX()));
    writeWord("w:xAlign", frame.HasXAlignment(),
              GetWord(value_names::X_ALIGN, frame.GetXAlignment()));
    if (frame.GetYAlignment() == AnchorValue::Y_NONE && frame.HasY())
        xml_.Attribute("w:y", qro_base::SaturateToInt(frame.GetY()));
    writeWord("w:yAlign", frame.HasYAlignment(),
              GetWord(value_names::Y_ALIGN, frame.GetYAlignment()));
    if (frame.HasAnchorLock())
        xml_.Attribute("w:anchorLock", frame.GetAnchorLock());
}

}  // namespace qro_write_filter
