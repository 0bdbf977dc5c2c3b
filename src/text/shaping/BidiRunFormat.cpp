#include "text/shaping/BidiRunFormat.h"

#include <tuple>

#include "common/FormatProperty.h"

namespace qro_text {

BidiRunFormat::BidiRunFormat(int font, float size, short spacing, unsigned short width,
                             unsigned char vertAlign, bool bold, bool italic, bool smallCaps)
    : font_(font),
      size_(qro_common::WithoutNaN(size)),
      spacing_(spacing),
      width_(width),
      vertAlign_(vertAlign),
      bold_(bold),
      italic_(italic),
      smallCaps_(smallCaps) {}

void BidiRunFormat::SetSize(float size) {
    size_ = qro_common::WithoutNaN(size);
}

auto BidiRunFormat::Key() const {
    return std::tie(font_, size_, spacing_, width_, vertAlign_, bold_, italic_, smallCaps_);
}

bool BidiRunFormat::operator==(const BidiRunFormat& other) const {
    return Key() == other.Key();
}

bool BidiRunFormat::operator<(const BidiRunFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_text
