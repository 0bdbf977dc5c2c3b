#include "write/filter/doc/read/DocDrawings.h"

namespace qro_write_filter {

void DocDrawings::AppendShape(StoryBuilder&, int, int) {}

void DocDrawings::AppendPicture(StoryBuilder&, uint32_t, int) {}

}  // namespace qro_write_filter
