/*
 * Reads the properties of paragraphs into the open paragraph format, and those that share an
 * element name with runs, tables, rows or cells into the format that the innermost scope selects.
 * Simple values are translated by the value importer and set at once. Frames are built from one
 * element and registered in a pool, with the paragraph keeping the index. Tabs need a sequence:
 * the start of the list resets tabs_, its tabs are added, and the end registers the list and
 * empties tabs_ again.
 */
#include "write/filter/docx/read/formats/DocxFormatReader.h"

#include <cstdlib>
#include <optional>
#include <utility>

#include "base/characters/NumberText.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/DocxImportUtils.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Frame.h"

namespace qro_write_filter {

using qro_base::atoi_utf16;
using qro_write::AnchorValue;
using qro_write::Frame;
using qro_write::TabValue;

void DocxFormatReader::StartBidi(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // An element without attributes switches the direction on. Readers can override this method,
    // as it is virtual.
    formats_.paragraph.SetBidi(GetOnOff(attributes));
}

void DocxFormatReader::StartJc(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    if (!value)
        return;
    // One table of words serves paragraphs, tables and rows. Only the setter differs, and in other
    // scopes the value is dropped.
    const int alignment = context_.valueImporter.GetJc(*value);
    switch (GetScope()) {
        case PARAGRAPH_SCOPE:
            formats_.paragraph.SetLogicalAlign(alignment);
            break;
        case TABLE_SCOPE:
        case TABLE_EXCEPTION_SCOPE:
            formats_.table.SetLogicalAlign(alignment);
            break;
        case ROW_SCOPE:
            formats_.row.SetAlign(alignment);
            break;
        default:
            break;
    }
}

void DocxFormatReader::StartTextAlignment(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        formats_.paragraph.SetTextAlign(context_.valueImporter.GetTextAlignment(*value));
}

void DocxFormatReader::StartTextDirection(std::u16string&, std::u16string&,
                                          XMLAttributes& attributes) {
    // Without a value the flow that the format already has stays.
    const std::u16string* value = GetValue(attributes);
    if (!value)
        return;
    const int flow = context_.valueImporter.GetTextFlow(*value);
    // Paragraphs and cells use the same words for the flow. In any other scope the element has no
    // effect.
    if (GetScope() == PARAGRAPH_SCOPE)
        formats_.paragraph.SetTextFlow(flow);
    else if (GetScope() == CELL_SCOPE)
        formats_.cell.SetTextFlow(flow);
}

void DocxFormatReader::StartOutlineLvl(std::u16string&, std::u16string&,
                                       XMLAttributes& attributes) {
    // The level is stored in 8 bits, hence the narrowing of the number that was read.
    if (const std::u16string* value = GetValue(attributes))
        formats_.paragraph.SetOutlineLevel(Narrow<uint8_t>(atoi_utf16(value->c_str())));
}

void DocxFormatReader::StartInd(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // The handler goes along because it is what knows the attributes by their numbers.
    DocxImportUtils::SetParagraphIndent(formats_.paragraph, handler_, attributes);
}

// The space between characters, or that around paragraphs and their lines.
void DocxFormatReader::StartSpacing(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Two different elements have this name: in a run it has a single value, in a paragraph a set
    // of attributes. The scope is the only thing that tells them apart.
    if (GetScope() == RUN_SCOPE) {
        // Signed, since characters can also be moved closer together.
        if (const std::u16string* value = GetValue(attributes))
            formats_.run.SetSpacing(Narrow<int16_t>(ReadIntegerTwips(*value)));
        return;
    }
    if (GetScope() != PARAGRAPH_SCOPE)
        return;
    qro_text::ParagraphFormat& format = formats_.paragraph;
    // Held back until the loop is over, because whether a height of 0 is acceptable depends on the
    // rule, and that attribute may come after this one.
    std::optional<uint16_t> line;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const std::u16string& value = attribute->value;
        switch (GetAttributeId(*attribute)) {
            case DocxConstants::ATTR_BEFORE:
                format.SetSpacingBefore(ReadExtent(value));
                break;
            case DocxConstants::ATTR_BEFORE_LINES:
                format.SetSpacingBeforeLines(ReadExtent(value));
                break;
            case DocxConstants::ATTR_BEFORE_AUTOSPACING:
                format.SetSpacingBeforeAuto(ParseOnOffValue(value));
                break;
            case DocxConstants::ATTR_AFTER:
                format.SetSpacingAfter(ReadExtent(value));
                break;
            case DocxConstants::ATTR_AFTER_LINES:
                format.SetSpacingAfterLines(ReadExtent(value));
                break;
            case DocxConstants::ATTR_AFTER_AUTOSPACING:
                format.SetSpacingAfterAuto(ParseOnOffValue(value));
                break;
            case DocxConstants::ATTR_LINE:
                line = ReadExtent(value);
                break;
            case DocxConstants::ATTR_LINE_RULE:
                format.SetSpacingRule(context_.valueImporter.GetLineSpacingRule(value));
                break;
        }
    }
    // Lines without a height would hide their text, unless they grow with it.
    if (line && (*line > 0 || format.GetSpacingRule() == qro_text::ParagraphFormat::RULE_AT_LEAST))
        format.SetSpacingLine(*line);
}

void DocxFormatReader::StartTabs(std::u16string&, std::u16string&, XMLAttributes&) {
    // After this tabs_ counts as present, even while it has no tabs. StartTab and EndTabs rely on
    // that to know that a list is open.
    tabs_.Reset();
}

void DocxFormatReader::StartTab(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // A tab outside a list of tabs belongs to no paragraph property and must not start a list.
    if (!tabs_.IsPresent())
        return;
    const DocxValueImporter& words = context_.valueImporter;
    // What holds for attributes that are missing: a left tab at position 0 without a leader.
    qro_write::Tab tab(TabValue::LEFT, 0, TabValue::NONE);
    bool isReachable = true;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const std::u16string& value = attribute->value;
        switch (GetAttributeId(*attribute)) {
            case DocxConstants::ATTR_VAL:
                tab.SetAlignment(static_cast<TabValue::ALIGN>(words.GetTabAlign(value)));
                break;
            case DocxConstants::ATTR_POS:
                tab.SetPosition(ReadIntegerTwips(value));
                // Tests the number as it stands in the text, not the position converted from it.
                // The limit holds on both sides of 0, as positions may be negative.
                isReachable = std::abs(atoi_utf16(value.c_str())) <= MAX_TWIPS;
                break;
            case DocxConstants::ATTR_LEADER:
                tab.SetLeader(static_cast<TabValue::LEAD>(words.GetTabLeader(value)));
                break;
        }
    }
    // A tab that is too far away is left out altogether and not moved to the limit. The decision
    // waits until here, since the position may be any of the attributes.
    if (isReachable)
        tabs_.AddTab(tab);
}

void DocxFormatReader::EndTabs(std::u16string&, std::u16string&) {
    // The exchange leaves tabs_ not present, so a later tab or a second end tag without a new
    // start does nothing. A list without tabs is registered as well, and the paragraph gets its
    // index.
    if (tabs_.IsPresent())
        formats_.paragraph.SetTabsIndex(
            formatManager_.GetTabs().Register(std::exchange(tabs_, {})));
}

// An alignment and an offset exclude each other: the later one counts. In stories a width or height
// of 0 leaves the frame as large as its text, and a height is the least one unless its rule says
// otherwise.
void DocxFormatReader::StartFramePr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const DocxValueImporter& words = context_.valueImporter;
    Frame frame;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const std::u16string& value = attribute->value;
        // Worked out before the number of the attribute is known, and used for the width, the
        // height, the two offsets and the two spaces only.
        const auto length = static_cast<float>(ReadTwips(value));
        switch (GetAttributeId(*attribute)) {
            case DocxConstants::ATTR_W:
                frame.SetWidth(length);
                // With a width of 0 a frame in a story stays automatic, whereas one in a style or
                // list becomes a frame of fixed width 0. Any other width switches the automatic
                // one off for every reader.
                if (reader_ != STORIES || length != 0)
                    frame.SetAutomaticWidth(false);
                break;
            case DocxConstants::ATTR_H:
                frame.SetHeight(length);
                if (reader_ == STORIES && length != 0)
                    frame.SetHeightRule(qro_write::RowHeight::AT_LEAST);
                break;
            case DocxConstants::ATTR_H_RULE:
                frame.SetHeightRule(words.GetLineSpacingRule(value));
                break;
            case DocxConstants::ATTR_X:
                // An offset takes back an alignment that came before it: "xAlign" followed by "x"
                // leaves the offset in force. In the other order the alignment is set last and
                // counts, though the offset stays stored. The vertical pair works the same way.
                frame.SetXAlignment(AnchorValue::X_NONE);
                frame.SetX(length);
                break;
            case DocxConstants::ATTR_X_ALIGN:
                frame.SetXAlignment(words.GetXAlign(value));
                break;
            case DocxConstants::ATTR_Y:
                frame.SetYAlignment(AnchorValue::Y_NONE);
                frame.SetY(length);
                break;
            case DocxConstants::ATTR_Y_ALIGN:
                frame.SetYAlignment(words.GetYAlign(value));
                break;
            case DocxConstants::ATTR_H_ANCHOR:
                frame.SetHorizontalAnchor(words.GetHAnchor(value));
                break;
            case DocxConstants::ATTR_V_ANCHOR:
                frame.SetVerticalAnchor(words.GetVAnchor(value));
                break;
            case DocxConstants::ATTR_H_SPACE:
                frame.SetHorizontalSpace(length);
                break;
            case DocxConstants::ATTR_V_SPACE:
                frame.SetVerticalSpace(length);
                break;
            case DocxConstants::ATTR_WRAP:
                frame.SetWrap(words.GetWrap(value));
                break;
            case DocxConstants::ATTR_DROP_CAP:
                frame.SetDropCap(words.GetDropCap(value));
                break;
            case DocxConstants::ATTR_LINES:
                // A plain count of lines, so it isn't read as a length.
                frame.SetLines(Narrow<uint16_t>(atoi_utf16(value.c_str())));
                break;
            case DocxConstants::ATTR_ANCHOR_LOCK:
                frame.SetAnchorLock(ParseOnOffValue(value));
                break;
        }
    }
    // Registered even if the element has no attributes: its presence alone makes the paragraph a
    // framed one.
    formats_.paragraph.SetFrameIndex(formatManager_.GetFrames().Register(frame));
}

void DocxFormatReader::StartPStyle(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // A style that can't be found leaves the paragraph's style index untouched.
    if (const auto style = FindStyle(attributes))
        formats_.paragraph.SetStyleIndex(*style);
}

}  // namespace qro_write_filter
