#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// The anchor of a header's first watermark, which is a marked shape; null when there is none.
qro_write::ShapeNode* findWaterMark(const qro_write::Document& document, int storyId);

}  // namespace qro_write_ctrl
