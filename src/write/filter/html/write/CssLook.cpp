/*
 * Keeps CSS declarations as a list of property and value pairs that a linear search goes through.
 * Set replaces a known value in its place, so a property stands there once and keeps its first
 * position, and GetText writes the list in that order. A writer fills one look with what should
 * show and another with what holds already, and Without leaves the difference to be written.
 */
#include "write/filter/html/write/CssLook.h"

#include <algorithm>

namespace qro_write_filter {

CssLook CssLook::MakeInitial() {
    CssLook look;
    look.values_ = {
        {CssProperty::BACKGROUND, "none"},      {CssProperty::BORDER_TOP, "none"},
        {CssProperty::BORDER_LEFT, "none"},     {CssProperty::BORDER_BOTTOM, "none"},
        {CssProperty::BORDER_RIGHT, "none"},    {CssProperty::PADDING, "0pt 0pt 0pt 0pt"},
        {CssProperty::MARGIN_LEFT, "0pt"},      {CssProperty::MARGIN_RIGHT, "0pt"},
        {CssProperty::TEXT_INDENT, "0pt"},      {CssProperty::TEXT_ALIGN, "left"},
        {CssProperty::TEXT_DECORATION, "none"}, {CssProperty::VERTICAL_ALIGN, "baseline"},
        {CssProperty::FONT_EMPHASIZE, "none"},  {CssProperty::FONT_WEIGHT, "normal"},
        {CssProperty::FONT_STYLE, "normal"},    {CssProperty::TEXT_TRANSFORM, "none"},
        {CssProperty::TEXT_SHADOW, "none"},
    };
    return look;
}

// The pointer leads into the vector, so it must not be used after a change to the look.
const std::string* CssLook::Find(CssProperty property) const {
    const auto found = std::find_if(values_.begin(), values_.end(),
                                    [&](const auto& value) { return value.first == property; });
    return found != values_.end() ? &found->second : nullptr;
}

void CssLook::Set(CssProperty property, std::string value) {
    const auto known = std::find_if(values_.begin(), values_.end(),
                                    [&](const auto& item) { return item.first == property; });
    if (known != values_.end())
        known->second = std::move(value);
    else
        values_.emplace_back(property, std::move(value));
}

void CssLook::Remove(CssProperty property) {
    std::erase_if(values_, [&](const auto& value) { return value.first == property; });
}

void CssLook::Apply(const CssLook& rule) {
    for (const auto& [property, value] : rule.values_)
        Set(property, value);
}

void CssLook::RemoveBox() {
    std::erase_if(values_, [](const auto& value) { return !isInherited(value.first); });
}

// Goes by the property alone: even an equal value in `around` drops it here. Without then finds
// nothing to compare with and keeps the property for writing.
void CssLook::RemoveInherited(const CssLook& around) {
    std::erase_if(values_, [&](const auto& value) {
        return isInherited(value.first) && around.Find(value.first);
    });
}

// Values are compared as text, so "0pt" and "0" differ. What only the other look mentions isn't
// reset.
CssLook CssLook::Without(const CssLook& known) const {
    CssLook rest;
    for (const auto& [property, value] : values_) {
        const std::string* other = known.Find(property);
        if (!other || *other != value)
            rest.values_.emplace_back(property, value);
    }
    return rest;
}

std::string CssLook::GetText() const {
    std::string text;
    for (const auto& [property, value] : values_) {
        text += findKeywordName(CSS_PROPERTIES, property);
        text += ':';
        text += value;
        text += ';';
    }
    return text;
}

}  // namespace qro_write_filter
