/*
 * Reads the properties of a form field from a flat list of named elements, whose values stand in
 * their "val" attribute. The typed getters build on Find and GetText, and GetState combines them
 * into the state of a check box or a drop-down list.
 */
#include "write/filter/story/FormProperties.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

#include "base/characters/Utf8.h"
#include "write/filter/story/FormState.h"

namespace qro_write_filter {

using qro_write::FormElement;

namespace {

std::u16string getValue(const FormElement& element) {
    for (const auto& [name, value] : element.attributes) {
        if (name == "val")
            return value;
    }
    return {};
}

}  // namespace

const FormElement* FormProperties::Find(std::string_view name) const {
    const auto found = std::ranges::find(elements_, name, &FormElement::name);
    return found == elements_.end() ? nullptr : &*found;
}

std::u16string FormProperties::GetText(std::string_view name) const {
    const FormElement* element = Find(name);
    return element ? getValue(*element) : std::u16string();
}

int FormProperties::GetNumber(std::string_view name) const {
    // A missing element, or a value that doesn't start with a number, gives 0.
    return std::atoi(qro_base::ToUtf8(GetText(name)).c_str());
}

bool FormProperties::IsOn(std::string_view name) const {
    const std::u16string value = GetText(name);
    // An element without a value is on. Has is needed because a missing element gives the same
    // empty text.
    return Has(name) && value != u"0" && value != u"false" && value != u"off";
}

std::vector<std::u16string> FormProperties::GetTexts(std::string_view name) const {
    std::vector<std::u16string> texts;
    for (const FormElement& element : elements_) {
        if (element.name == name)
            texts.push_back(getValue(element));
    }
    return texts;
}

std::u16string FormProperties::GetState() const {
    // The user's choice goes before the default; with neither, the box is off.
    if (Has("checkBox"))
        return FormState::MakeCheckBox(IsOn(Has("checked") ? "checked" : "default"));
    if (Has("ddList"))
        return FormState::MakeDropDown(GetTexts("listEntry"),
                                       GetNumber(Has("result") ? "result" : "default"));
    return {};
}

}  // namespace qro_write_filter
