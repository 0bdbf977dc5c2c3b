#include "drawing/filter/vml/VMLHandler.h"

#include <algorithm>
#include <cstdlib>
#include <string_view>
#include <utility>

#include "drawing/filter/vml/VMLFilterContext.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/IDrawingContainer.h"

namespace qro_drawing_filter {

using qro_common::ColorValue;
using qro_drawing::AutoShape;
using qro_drawing::GroupShape;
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

}  // namespace

VMLHandler::VMLHandler(VMLFilterContext& context, VMLLayoutHandler& layoutHandler)
    : context_(context), layoutHandler_(layoutHandler), css_(101) {
    for (int id = 1; id <= ATTR_LAST; ++id)
        PutAttrId(context.constants.GetAttr(static_cast<unsigned short>(id)), id);
    for (int id = 0; id < VMLConstants::CSS_COUNT; ++id)
        css_.Insert(context.constants.GetCss(static_cast<unsigned short>(id)), id);
}

VMLHandler::~VMLHandler() = default;

void VMLHandler::Reset() {
    drawingContainer_ = nullptr;
    relationships_ = nullptr;
    shapes_.clear();
    currentShape_ = nullptr;
    savedFrames_.clear();
}

void VMLHandler::PushShape(bool group) {
    if (!drawingContainer_)
        return;
    if (group && shapes_.size() >= GroupShape::MAX_GROUP_NESTING) {
        currentShape_ = shapes_.back();
        shapes_.push_back(currentShape_);
        return;
    }
    currentShape_ = group ? static_cast<Shape*>(new GroupShape) : new AutoShape;
    currentShape_->SetShapeId(drawingContainer_->IncreaseLastShapeId());
    Shape* top = shapes_.empty() ? nullptr : shapes_.back();
    drawingContainer_->AddShape(currentShape_, top && top->AsGroupShape() ? top : nullptr);
    shapes_.push_back(currentShape_);
}

void VMLHandler::PopShape() {
    if (shapes_.empty())
        return;
    shapes_.pop_back();
    if (!shapes_.empty() && shapes_.back()->AsGroupShape())
        currentShape_ = shapes_.back();
}

void VMLHandler::TopShape() {
    currentShape_ = shapes_.empty() ? nullptr : shapes_.back();
}

void VMLHandler::Save() {
    savedFrames_.push_back({std::exchange(shapes_, {}), std::exchange(currentShape_, nullptr)});
}

void VMLHandler::Restore() {
    if (savedFrames_.empty())
        return;
    shapes_ = std::move(savedFrames_.back().shapes);
    currentShape_ = savedFrames_.back().currentShape;
    savedFrames_.pop_back();
}

void VMLHandler::ForgetShape(const Shape& shape) {
    std::erase_if(shapesById_, [&](const auto& entry) { return entry.second == &shape; });
    std::erase_if(nextTextBoxes_, [&](const auto& entry) { return entry.second == &shape; });
}

void VMLHandler::OpenShape(const Attributes& attributes, bool group) {
    if (!drawingContainer_)
        return;
    PushShape(group);
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        const std::u16string& value = attribute->value;
        switch (GetAttrId(attribute->localName)) {
            case ATTR_ID:
                shapesById_[value] = currentShape_;
                break;
            case ATTR_WRAP_COORDS:
                layoutHandler_.HandleWrapCoords(*currentShape_, value);
                break;
            case ATTR_STYLE:
                layoutHandler_.HandleShapeStyle(*currentShape_, value, css_);
                break;
            case ATTR_FROM:
                layoutHandler_.HandleLineFrom(*currentShape_, value);
                break;
            case ATTR_TO:
                layoutHandler_.HandleLineTo(*currentShape_, value, qro_graphics::Rect());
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
    if (!currentShape_)
        return;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (GetAttrId(attribute->localName) != ATTR_STYLE)
            continue;
        if (const std::u16string next = FindNextTextBox(attribute->value); !next.empty())
            nextTextBoxes_[next] = currentShape_;
    }
}

void VMLHandler::StartWrap(std::u16string&, std::u16string&, Attributes& attributes) {
    if (!currentShape_)
        return;
    for (const qro_xml::XMLAttribute* attribute : attributes) {
        if (GetAttrId(attribute->localName) == ATTR_TYPE)
            layoutHandler_.HandleWrapType(*currentShape_, attribute->value);
    }
}

}  // namespace qro_drawing_filter
