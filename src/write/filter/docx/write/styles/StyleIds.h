#pragma once

#include <string>
#include <vector>

namespace qro_write {
class StyleManager;
}  // namespace qro_write

namespace qro_write_filter {

// The identifiers by which the parts of a package refer to styles. Each style has one of its own,
// whatever the files say that the document was read from.
class StyleIds {
public:
    explicit StyleIds(const qro_write::StyleManager& styles);

    // Empty for an index that no style has.
    const std::u16string& Get(int styleIndex) const;

private:
    std::vector<std::u16string> ids_;
};

}  // namespace qro_write_filter
