#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_write_filter {

// Which parts a package declares with a content type. In types neither the case of letters nor
// parameters such as "; charset=utf-8" count.
class ContentTypes : public qro_base::NonCopyable {
public:
    using PartNames = std::vector<std::u16string>;

    void AddPartName(std::u16string_view contentType, const std::u16string& partName);
    // For the parts with the extension that have no type of their own.
    void AddExtension(std::u16string_view contentType, std::u16string_view extension);

    // In document order, each with its leading slash; null when no part has the type.
    const PartNames* GetPartNames(std::u16string_view contentType) const;
    // In lower case, without parameters; empty for a part without a type.
    std::u16string GetType(std::u16string_view partName) const;
    // The same as the package spells it, for a new one.
    std::u16string GetSpelledType(std::u16string_view partName) const;

private:
    std::map<std::u16string, PartNames> partNames_;
    // By names and extensions in lower case.
    std::map<std::u16string, std::u16string> types_;
    std::map<std::u16string, std::u16string> defaultTypes_;
    std::map<std::u16string, std::u16string> spellings_;  // of the types
};

}  // namespace qro_write_filter
