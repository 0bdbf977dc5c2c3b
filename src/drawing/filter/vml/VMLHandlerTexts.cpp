/*
 * Reads the text side of shapes: boxes that hold text, and text that is drawn along an outline.
 * Each handler fills a format from attributes and CSS declarations, registers it with formats_ and
 * leaves its index with the open shape. A text box starts from the format that the shape already
 * has, a text path from a new one. Links from one text box to the next are only noted in
 * nextTextBoxes_, by the name of the box that follows.
 */
#include "drawing/filter/vml/VMLHandler.h"

#include "base/characters/Utf8.h"
#include "drawing/filter/drawingml/PropertyReader.h"
#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/filter/vml/VMLGeometry.h"
#include "drawing/filter/vml/VMLNumbers.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/Shape.h"
#include "fonts/FontManager.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_drawing_filter {

using qro_drawing::GeoTextFormat;
using qro_drawing::Shape;
using qro_drawing::TextFormat;
using qro_xml::XMLAttribute;

namespace {

// Left, top, right and bottom. What is left out stays.
void HandleTextBoxInset(std::u16string_view text, TextFormat& format) {
    // Sides are matched by position, so "10,,20" changes left and right and leaves top and bottom.
    const std::vector<std::u16string_view> lengths = Split(text, u',');
    qro_graphics::Insets insets = format.GetInsets();
    float* const sides[] = {&insets.left, &insets.top, &insets.right, &insets.bottom};
    for (size_t i = 0; i < std::min(lengths.size(), std::size(sides)); ++i) {
        if (!lengths[i].empty())
            *sides[i] = ConvertLengthToTwips(lengths[i]);
    }
    format.SetInsets(insets);
}

}  // namespace

void VMLHandler::StartTextBox(const Attributes& attributes) {
    Shape* shape = GetOpenShape();
    if (!shape)
        return;
    TextFormat format;
    // A copy, so the registered format isn't changed. The result is registered again, and the
    // shape gets the index of that.
    if (shape->HasTextFormatIndex())
        format = *formats_.GetTextFormats().Get(shape->GetTextFormatIndex());
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"style"))
        HandleTextBoxStyle(*value, format);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"inset"))
        HandleTextBoxInset(*value, format);
    shape->SetTextFormatIndex(formats_.GetTextFormats().Register(format));
}

void VMLHandler::HandleTextBoxStyle(std::u16string_view style, TextFormat& format) {
    using qro_text::TextDirectionValue;
    ForEachDeclaration(style, css_, [&](int property, std::u16string_view value) {
        switch (property) {
            case VMLConstants::CSS_LAYOUT_FLOW:
                format.SetTextFlow(VMLValueImporter::GetTextFlow(std::u16string(value)));
                break;
            case VMLConstants::CSS_MSO_LAYOUT_FLOW_ALT:
                // Looks at the flow set so far, so the order of the declarations counts: a layout
                // flow that comes later replaces this one.
                if (format.GetTextFlow() <= TextDirectionValue::TB_RL)
                    format.SetTextFlow(TextDirectionValue::BT_LR);
                break;
            case VMLConstants::CSS_MSO_FIT_SHAPE_TO_TEXT:
                // Can only switch fitting on. Other values keep what the copied format says.
                if (value.starts_with(u't'))
                    format.SetFitShapeToText(true);
                break;
            case VMLConstants::CSS_MSO_NEXT_TEXTBOX:
                if (value.starts_with(u'#'))
                    value.remove_prefix(1);
                // The key is the box that follows, the value the shape being read. If two boxes
                // name the same successor, the later one stays.
                nextTextBoxes_[std::u16string(value)] = GetOpenShape();
                break;
        }
    });
}

// Text that is drawn along the outline takes the place of a picture.
void VMLHandler::StartTextPath(const Attributes& attributes) {
    Shape* shape = GetOpenShape();
    if (!shape)
        return;
    GeoTextFormat format;
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"style"))
        HandleGeoTextBoxStyle(*value, format);
    if (const std::u16string* value = XMLAttribute::FindValue(attributes, u"string"))
        format.SetText(*value);
    PropertyReader(attributes, format).OnOff(u"trim", &GeoTextFormat::SetTrimmed);
    // The index of the picture is cleared on the shape, and the registered image format stays
    // where it is.
    shape->ClearImageFormatIndex();
    shape->SetGeoTextFormatIndex(formats_.GetGeoTextFormats().Register(format));
}

void VMLHandler::HandleGeoTextBoxStyle(std::u16string_view style, GeoTextFormat& format) const {
    ForEachDeclaration(style, css_, [&](int property, std::u16string_view value) {
        if (property == VMLConstants::CSS_FONT_SIZE) {
            format.SetFontSize(ConvertLengthToTwips(value));
        } else if (property == VMLConstants::CSS_FONT_WEIGHT) {
            constexpr int LEAST_BOLD = 600;
            // The prefix also covers "bolder". Of the numbers, 700 is bold and 400 is not.
            format.SetBold(value.starts_with(u"bold") || ReadInteger(value) >= LEAST_BOLD);
        } else if (property == VMLConstants::CSS_FONT_STYLE) {
            format.SetItalic(value == u"italic" || value == u"oblique");
        } else if (property == VMLConstants::CSS_FONT_FAMILY) {
            std::string name = qro_base::ToUtf8(value);
            // CSS puts names with spaces in quotes, which aren't part of the name.
            std::erase(name, '"');
            // Without a font manager or a name, the format keeps its default font.
            if (auto* fonts = qro_common::FontManager::instance; fonts && !name.empty())
                format.SetFontIndex(static_cast<int16_t>(fonts->Register(name)));
        }
    });
}

}  // namespace qro_drawing_filter
