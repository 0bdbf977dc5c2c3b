#include "text/shaping/BidiRunFormat.h"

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

}  // namespace qro_text
