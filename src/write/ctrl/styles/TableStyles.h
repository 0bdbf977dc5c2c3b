#pragma once

#include "common/Storage.h"
#include "text/formats/ParagraphFormat.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// The built-in table styles. The classic ones come first: all others are based on the first of
// them, which becomes the default table style.
void MakeClassicTableStyles(qro_write::Document& document);
void MakeNoGridStyle(qro_common::Storage<qro_text::ParagraphFormat>& paragraphFormats,
                     qro_write::StyleManager& styles);
// They take their colours from the theme, and format the regions of a table in their own ways.
void MakeThemedTableStyles(qro_write::Document& document);

}  // namespace qro_write_ctrl
