/*
 * Turns border and shading elements into entries of the format manager's pools and puts their
 * indexes into the open formats. A border around text is finished within its one element, while
 * that of a paragraph takes several: the start resets the shared border_ and sets sideMode_, the
 * side elements add lines to border_, and the end registers it. The mode also decides whether a
 * side such as "top" is a border line or the width of a margin. Shading goes to the format that
 * the innermost scope points at.
 */
#include "write/filter/docx/read/formats/DocxFormatReader.h"

#include <algorithm>

#include "base/characters/NumberText.h"
#include "text/formats/BorderLine.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Shade.h"

namespace qro_write_filter {

using qro_base::atoi_utf16;
using qro_text::BORDER_TYPE;

namespace {

constexpr int TWIPS_PER_POINT = 20;
// Widths of lines are eighths of a point.
constexpr float TWIPS_PER_WIDTH = TWIPS_PER_POINT / 8.0f;
// In eighths of a point, so a line is at most 255 * 2.5 = 637.5 twips wide.
constexpr int MAX_WIDTH = 255;
// Between the line and the text, in points.
constexpr int MAX_SPACE = 31;

// Numbers outside the range are moved to its nearer end and not dropped: with a greatest of 31,
// "40" gives 31 and "-3" gives 0.
int ReadWithin(const std::u16string& value, int greatest) {
    return std::clamp(atoi_utf16(value.c_str()), 0, greatest);
}

}  // namespace

// Works for a side of any border, since it touches neither border_ nor the open formats. What an
// attribute doesn't say stays as a new BorderLine has it.
int DocxFormatReader::CreateBorderLine(const XMLAttributes& attributes) {
    qro_text::BorderLine line;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const std::u16string& value = attribute->value;
        switch (GetAttributeId(*attribute)) {
            case DocxConstants::ATTR_VAL:
                line.SetStyle(static_cast<qro_text::BORDER_STYLE::Enum>(
                    context_.valueImporter.GetBorderValue(value)));
                break;
            case DocxConstants::ATTR_SZ:
                // A size of 4 is half a point and becomes 4 * 2.5 = 10 twips. The factor isn't a
                // whole number, so the product has to be a float.
                line.SetWidth(static_cast<float>(ReadWithin(value, MAX_WIDTH)) * TWIPS_PER_WIDTH);
                break;
            case DocxConstants::ATTR_SPACE:
                // A space of 4 points becomes 80 twips. The limit of 31 points gives 620, which
                // fits into 16 bits.
                line.SetSpace(static_cast<int16_t>(ReadWithin(value, MAX_SPACE) * TWIPS_PER_POINT));
                break;
            case DocxConstants::ATTR_COLOR:
                line.SetColor(ReadColor(value, attributes));
                break;
            case DocxConstants::ATTR_SHADOW:
                line.SetShadow(ParseOnOffValue(value));
                break;
        }
    }
    // Looked up by its name and not by a number. Lines read for lists are left without it.
    if (const std::u16string* frame = FindValue(attributes, u"frame"); frame && reader_ != LISTS)
        line.SetFrame(ParseOnOffValue(*frame));
    return formatManager_.GetBorderLines().Register(line);
}

void DocxFormatReader::CreateBorder(BORDER_TYPE::Enum side, const XMLAttributes& attributes) {
    border_.SetBorderIndex(side, CreateBorderLine(attributes));
}

// One line goes all around the text.
void DocxFormatReader::StartBdr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const int line = CreateBorderLine(attributes);
    // A border of its own, so that one still being collected in border_ isn't disturbed.
    qro_text::Border border;
    for (const BORDER_TYPE::Enum side :
         {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT}) {
        border.SetBorderIndex(side, line);
    }
    formats_.run.SetBorderIndex(formatManager_.GetBorders().Register(border));
}

void DocxFormatReader::StartShd(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    qro_write::Shade shade;
    // The pattern, its colour and the fill are independent, so the attributes may come in any
    // order. For the fill, ReadColor is told to look at "themeFill", which keeps its theme colour
    // apart from that of the pattern.
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        switch (GetAttributeId(*attribute)) {
            case DocxConstants::ATTR_VAL:
                shade.SetPattern(context_.valueImporter.GetShd(attribute->value));
                break;
            case DocxConstants::ATTR_COLOR:
                shade.SetPatternColor(ReadColor(attribute->value, attributes));
                break;
            case DocxConstants::ATTR_FILL:
                shade.SetFill(ReadColor(attribute->value, attributes, u"themeFill"));
                break;
        }
    }
    const int index = formatManager_.GetShades().Register(shade);
    // Exceptions to a table's properties share the table format. In a scope that isn't listed,
    // such as that of a row, the shade reaches no format.
    switch (GetScope()) {
        case RUN_SCOPE:
            formats_.run.SetShadeIndex(index);
            break;
        case PARAGRAPH_SCOPE:
            formats_.paragraph.SetShadeIndex(index);
            break;
        case TABLE_SCOPE:
        case TABLE_EXCEPTION_SCOPE:
            formats_.table.SetShadeIndex(index);
            break;
        case CELL_SCOPE:
            formats_.cell.SetShadeIndex(index);
            break;
        default:
            break;
    }
}

void DocxFormatReader::StartPBdr(std::u16string&, std::u16string&, XMLAttributes&) {
    // Drops the sides of the border read before, which would otherwise show up in this paragraph.
    border_.Reset();
    sideMode_ = BORDER_SIDES;
}

void DocxFormatReader::EndPBdr(std::u16string&, std::u16string&) {
    // An end without its start must not give the paragraph whatever border_ still holds.
    if (sideMode_ != BORDER_SIDES)
        return;
    formats_.paragraph.SetBorderIndex(formatManager_.GetBorders().Register(border_));
    // From here on "top" and its like do nothing until another element sets a mode.
    sideMode_ = NO_SIDES;
}

void DocxFormatReader::StartTop(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Inside a border the element describes a line, inside margins a width. Outside of both it is
    // ignored. The other three sides work the same way.
    if (sideMode_ == BORDER_SIDES)
        CreateBorder(BORDER_TYPE::TOP, attributes);
    else if (sideMode_ == MARGIN_SIDES)
        margins_.SetTop(GetMargin(attributes));
}

void DocxFormatReader::StartLeft(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (sideMode_ == BORDER_SIDES)
        CreateBorder(BORDER_TYPE::LEFT, attributes);
    else if (sideMode_ == MARGIN_SIDES)
        margins_.SetLeft(GetMargin(attributes));
}

void DocxFormatReader::StartBottom(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (sideMode_ == BORDER_SIDES)
        CreateBorder(BORDER_TYPE::BOTTOM, attributes);
    else if (sideMode_ == MARGIN_SIDES)
        margins_.SetBottom(GetMargin(attributes));
}

void DocxFormatReader::StartRight(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (sideMode_ == BORDER_SIDES)
        CreateBorder(BORDER_TYPE::RIGHT, attributes);
    else if (sideMode_ == MARGIN_SIDES)
        margins_.SetRight(GetMargin(attributes));
}

void DocxFormatReader::StartBetween(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // Margins have no such side, so the mode isn't asked for.
    CreateBorder(BORDER_TYPE::BETWEEN, attributes);
}

// A line beside the paragraph, which is kept for other programs. Paragraphs have no other use for
// this side.
void DocxFormatReader::StartBar(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    CreateBorder(BORDER_TYPE::INSIDE_VERTICAL, attributes);
}

void DocxFormatReader::StartInsideH(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    CreateBorder(BORDER_TYPE::INSIDE_HORIZONTAL, attributes);
}

void DocxFormatReader::StartInsideV(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    // This is the slot that StartBar fills too, so whoever reads a finished border must know
    // whether it belongs to a paragraph.
    CreateBorder(BORDER_TYPE::INSIDE_VERTICAL, attributes);
}

void DocxFormatReader::StartTl2br(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    CreateBorder(BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT, attributes);
}

void DocxFormatReader::StartTr2bl(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    CreateBorder(BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT, attributes);
}

}  // namespace qro_write_filter
