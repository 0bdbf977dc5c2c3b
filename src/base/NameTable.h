#pragma once

#include <span>
#include <string>
#include <vector>

namespace qro_base {

// The names of a vocabulary by their numbers. A null entry is a number without a name.
class NameTable {
public:
    explicit NameTable(std::span<const char16_t* const> names) {
        names_.reserve(names.size());
        for (const char16_t* name : names)
            names_.emplace_back(name ? name : u"");
    }

    // Empty for a number without a name. Valid as long as the table.
    const std::u16string& Get(unsigned int id) const {
        static const std::u16string none;
        return id < names_.size() ? names_[id] : none;
    }

private:
    std::vector<std::u16string> names_;
};

}  // namespace qro_base
