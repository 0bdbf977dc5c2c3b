#pragma once

#include <map>

#include "text/formats/BorderLine.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

// Lines by BORDER_TYPE.
using BorderLines = std::map<int, qro_text::BorderLine>;

// The index of a border with these lines in its pool, -1 when none of them says anything. Lines
// without a width leave their side open, unless they are there to say that it has none.
int RegisterBorder(const qro_write::FormatManager& formats, const BorderLines& lines);

}  // namespace qro_write_filter
