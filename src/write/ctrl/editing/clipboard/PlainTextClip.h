#pragma once

#include <memory>
#include <string_view>

#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/model/nodes/DirectedText.h"

namespace qro_write_ctrl {

// Text from elsewhere, with a paragraph of the given formats for each line. The last line has no
// mark, so that it goes on in the text behind it. Null when nothing of the text can be pasted.
std::unique_ptr<ClipContents> makePlainTextClip(std::u16string_view text,
                                                const qro_write::FormatManager& formats,
                                                qro_write::TextSurroundings place,
                                                int paragraphFormat, int runFormat);

}  // namespace qro_write_ctrl
