#pragma once

#include "fonts/FontManager.h"

namespace qro_ni {

// The font manager of the phone: the engine's own, over the fonts of the system, those that the
// application brings along and those that it shares with others.
class AndroidFontManager : public qro_common::FontManager {
public:
    // Takes ownership of the extracter.
    explicit AndroidFontManager(qro_common::FontInfoFileExtracter* extracter);
};

}  // namespace qro_ni
