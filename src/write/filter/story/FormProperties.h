#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "write/model/annotations/FormData.h"

namespace qro_write_filter {

// The properties of a form field by the names of their elements.
class FormProperties {
public:
    explicit FormProperties(const qro_write::FormData& elements) : elements_(elements) {}

    bool Has(std::string_view name) const { return Find(name); }
    std::u16string GetText(std::string_view name) const;
    int GetNumber(std::string_view name) const;
    // An element without a value says yes.
    bool IsOn(std::string_view name) const;
    std::vector<std::u16string> GetTexts(std::string_view name) const;

    // As in FormState; empty for a field whose text is its own.
    std::u16string GetState() const;

private:
    const qro_write::FormElement* Find(std::string_view name) const;

    const qro_write::FormData& elements_;
};

}  // namespace qro_write_filter
