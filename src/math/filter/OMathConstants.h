#pragma once

#include <string>

#include "base/NameTable.h"

namespace qro_math_filter {

// The element names of equations and of their document-wide settings, without prefixes, by number,
// and the name of their one attribute.
class OMathConstants {
public:
    enum ATTRIBUTE : int { ATTR_VAL = 1 };

    OMathConstants();
    virtual ~OMathConstants() = default;

    // Empty for a number without a name. Valid as long as the table.
    const std::u16string& GetTag(unsigned short id) const { return tags_.Get(id); }
    const std::u16string& GetAttr(unsigned short id) const { return attributes_.Get(id); }

private:
    qro_base::NameTable tags_;
    qro_base::NameTable attributes_;
};

}  // namespace qro_math_filter
