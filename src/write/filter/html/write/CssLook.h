#pragma once

#include <string>
#include <utility>
#include <vector>

#include "write/filter/html/names/CssNames.h"

namespace qro_write_filter {

// What CSS says about something: one value for each property that it mentions.
class CssLook {
public:
    // What holds where nobody says anything. The margins of paragraphs differ between programs.
    static CssLook MakeInitial();

    // Null for a property that isn't mentioned.
    const std::string* Find(CssProperty property) const;
    void Set(CssProperty property, std::string value);
    void Remove(CssProperty property);

    // Takes over what a rule says that counts more.
    void Apply(const CssLook& rule);
    // Leaves out what the inside of an element doesn't take over.
    void RemoveBox();
    // Leaves out what programs may or may not take over from around the element.
    void RemoveInherited(const CssLook& around);
    // What has to be said where the other look holds already.
    CssLook Without(const CssLook& known) const;

    // As it stands in a rule, or in a "style" attribute.
    std::string GetText() const;

private:
    std::vector<std::pair<CssProperty, std::string>> values_;
};

}  // namespace qro_write_filter
