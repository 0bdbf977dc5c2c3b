#include "text/measure/FontSize.h"

#include <tuple>

#include "common/FormatProperty.h"

namespace qro_renderer {

FontSize::FontSize(int fontIndex, float size, bool bold, bool italic)
    : fontIndex_(fontIndex), size_(qro_common::WithoutNaN(size)), bold_(bold), italic_(italic) {}

auto FontSize::Key() const {
    return std::tie(fontIndex_, size_, bold_, italic_);
}

bool FontSize::operator==(const FontSize& other) const {
    return Key() == other.Key();
}

bool FontSize::operator<(const FontSize& other) const {
    return Key() < other.Key();
}

}  // namespace qro_renderer
