#include "drawing/filter/vml/VMLHandler.h"

#include <algorithm>
#include <cstdlib>
#include <string_view>
#include <unordered_map>

#include "drawing/filter/vml/VMLFilterContext.h"

namespace qro_drawing_filter {

using qro_common::ColorValue;
using qro_drawing::Shape;

namespace {

enum ATTRIBUTE : int {
    ATTR_ID = 1,
    ATTR_TYPE = 2,
    ATTR_WRAP_COORDS = 24,
    ATTR_STYLE = 57,
    ATTR_FROM = 89,
    ATTR_TO = 90,
    ATTR_LAST = 108,
};

// The "id" that the style of a text box names as the one in which the text goes on.
std::u16string FindNextTextBox(std::u16string_view style) {
    constexpr std::u16string_view PROPERTY = u"mso-next-textbox:";
    const size_t start = style.find(PROPERTY);
    if (start == std::u16string_view::npos)
        return {};
    std::u16string_view value = style.substr(start + PROPERTY.size());
    value = value.substr(0, value.find(u';'));
    if (value.starts_with(u'#'))
        value.remove_prefix(1);
    return std::u16string(value);
}

struct Operations {
    void (VMLHandler::*start)(std::u16string&, std::u16string&, qro_xml::XMLAttributes&);
    void (VMLHandler::*end)(std::u16string&, std::u16string&) = nullptr;
};

using ElementMap = std::unordered_map<std::u16string_view, Operations>;

// Filled once; readers on all threads look up in it.
const ElementMap& GetElements() {
    using Handler = VMLHandler;
#define QRO_START(name, Name) {u"" #name, {&Handler::Start##Name}},
#define QRO_BOTH(name, Name) {u"" #name, {&Handler::Start##Name, &Handler::End##Name}},
    static const ElementMap ELEMENTS = {
        // clang-format off
        QRO_BOTH(group, Group)
        QRO_BOTH(rect, Rect)
        QRO_BOTH(textbox, TextBox)
        QRO_START(wrap, Wrap)
        QRO_BOTH(fill, Fill)
        QRO_BOTH(path, Path)
        QRO_BOTH(f, F)
        QRO_BOTH(shadow, Shadow)
        QRO_VML_SHAPE_ELEMENTS(QRO_BOTH)
        QRO_VML_ELEMENTS(QRO_BOTH)
        QRO_VML_EMPTY_ELEMENTS(QRO_START)
        // clang-format on
    };
#undef QRO_START
#undef QRO_BOTH
    return ELEMENTS;
}

}  // namespace

VMLHandler::VMLHandler(VMLFilterContext& context, VMLLayoutHandler& layoutHandler)
    : context_(context), layoutHandler_(layoutHandler), css_(101) {
    for (int id = 1; id <= ATTR_LAST; ++id)
        PutAttrId(context.constants.GetAttr(static_cast<unsigned short>(id)), id);
    for (int id = 0; id < VMLConstants::CSS_COUNT; ++id)
        css_.Insert(context.constants.GetCss(static_cast<unsigned short>(id)), id);
}

VMLHandler::~VMLHandler() = default;

void VMLHandler::StartElement(std::u16string_view localName, Attributes& attributes) {
    const auto found = GetElements().find(localName);
    if (found == GetElements().end())
        return;
    std::u16string prefix;
    std::u16string name(localName);
    (this->*found->second.start)(prefix, name, attributes);
}

void VMLHandler::EndElement(std::u16string_view localName) {
    const auto found = GetElements().find(localName);
    if (found == GetElements().end() || !found->second.end)
        return;
    std::u16string prefix;
    std::u16string name(localName);
    (this->*found->second.end)(prefix, name);
}

void VMLHandler::Reset() {
    drawingContainer_ = nullptr;
    relationships_ = nullptr;
    shapes_.Clear();
}

void VMLHandler::PushShape(bool group) {
    if (drawingContainer_)
        shapes_.Push(*drawingContainer_, group);
}

void VMLHandler::ForgetShape(const Shape& shape) {
    std::erase_if(shapesById_, [&](const auto& entry) { return entry.second == &shape; });
    std::erase_if(nextTextBoxes_, [&](const auto& entry) { return entry.second == &shape; });
}

void VMLHandler::OpenShape(const Attributes& attributes, bool group) {
    if (!drawingContainer_)
        return;
    PushShape(group);
    Shape& shape = *GetCurrentShape();
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const std::u16string& value = attribute->value;
        switch (GetAttrId(attribute->localName)) {
            case ATTR_ID:
                shapesById_[value] = &shape;
                break;
            case ATTR_WRAP_COORDS:
                layoutHandler_.HandleWrapCoords(shape, value);
                break;
            case ATTR_STYLE:
                layoutHandler_.HandleShapeStyle(shape, value, css_);
                break;
            case ATTR_FROM:
                layoutHandler_.HandleLineFrom(shape, value);
                break;
            case ATTR_TO:
                layoutHandler_.HandleLineTo(shape, value, qro_graphics::Rect());
                break;
        }
    }
}

// A colour name or a hexadecimal number, which may have one digit a channel. Editors add an index
// of their own behind a blank.
ColorValue::Rgb VMLHandler::HandleRgbColor(const std::u16string& value) const {
    std::u16string_view token = value;
    if (token.starts_with(u'#'))
        token.remove_prefix(1);
    token = token.substr(0, token.find(u' '));
    uint32_t color = context_.valueImporter.GetColor(token);
    if (color == VMLValueImporter::NO_COLOR) {
        std::string digits;
        for (const char16_t unit : token)
            digits.append(token.size() < 6 ? 2 : 1, static_cast<char>(unit));
        digits.resize(std::min<size_t>(digits.size(), 6));
        color = static_cast<uint32_t>(std::strtoul(digits.c_str(), nullptr, 16));
    }
    return {static_cast<unsigned char>(color >> 16), static_cast<unsigned char>(color >> 8),
            static_cast<unsigned char>(color)};
}

void VMLHandler::StartGroup(std::u16string&, std::u16string&, Attributes& attributes) {
    OpenShape(attributes, true);
}

void VMLHandler::EndGroup(std::u16string&, std::u16string&) {
    PopShape();
}

void VMLHandler::StartRect(std::u16string&, std::u16string&, Attributes& attributes) {
    OpenShape(attributes, false);
}

void VMLHandler::EndRect(std::u16string&, std::u16string&) {
    PopShape();
}

void VMLHandler::StartTextBox(std::u16string&, std::u16string&, Attributes& attributes) {
    if (!GetCurrentShape())
        return;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (GetAttrId(attribute->localName) != ATTR_STYLE)
            continue;
        if (const std::u16string next = FindNextTextBox(attribute->value); !next.empty())
            nextTextBoxes_[next] = GetCurrentShape();
    }
}

void VMLHandler::StartWrap(std::u16string&, std::u16string&, Attributes& attributes) {
    if (!GetCurrentShape())
        return;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (GetAttrId(attribute->localName) == ATTR_TYPE)
            layoutHandler_.HandleWrapType(*GetCurrentShape(), attribute->value);
    }
}

}  // namespace qro_drawing_filter
