#pragma once

#include <vector>

#include "write/ctrl/story/TextStretch.h"

namespace qro_write_ctrl {

class PageLayout;

// The text that a page shows of tables that began on an earlier one. The position and the size of a
// page only tell where the text behind such a table stands.
std::vector<TextStretch> FindContinuedText(const PageLayout& page);

}  // namespace qro_write_ctrl
