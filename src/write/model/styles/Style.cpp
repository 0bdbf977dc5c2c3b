/*
 * Compares styles in two unrelated ways: equality looks at type, flags, formats and a few stored
 * details, the order only at the built-in flag and the name, so neither can stand in for the
 * other.
 */
#include "write/model/styles/Style.h"

#include <tuple>

namespace qro_write {

bool Style::operator==(const Style& other) const {
    const auto key = [](const Style& style) {
        return std::tie(style.flags_, style.docLinkIndex_, style.hasOriginalStyle_,
                        style.revisionSaveId_, style.htmlFont_, style.priority_, style.type_,
                        style.nextStyleIndex_, style.runFormatIndex_, style.paragraphFormatIndex_,
                        style.tableFormatIndex_, style.tableStyleOverridesIndex_,
                        style.rowFormatIndex_, style.cellFormatIndex_);
    };
    return key(*this) == key(other);
}

bool Style::operator<(const Style& other) const {
    if (GetBuiltIn() != other.GetBuiltIn())
        return other.GetBuiltIn();
    // Code units are compared, so "Title" comes before "caption".
    return name_ < other.name_;
}

} // namespace qro_write
