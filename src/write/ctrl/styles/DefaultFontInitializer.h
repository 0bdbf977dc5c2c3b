#pragma once

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// The fonts that every document starts with.
class DefaultFontInitializer {
public:
    // Registers the fonts with the font manager and names them in the document's font list.
    void InitializeFont(qro_write::Document& document);
};

}  // namespace qro_write_ctrl
