#pragma once

#include <string>
#include <vector>

#include "fonts/FontManager.h"

namespace qro_host {

// The font manager of a Linux host: the engine's own, over a list of system font folders.
class HostFontManager : public qro_common::FontManager {
public:
    // Takes ownership of the extracter. Folders that don't exist are left out, because the cache
    // would count as stale for as long as they are missing.
    HostFontManager(qro_common::FontInfoFileExtracter* extracter,
                    const std::vector<std::string>& folders);

protected:
    bool CanDraw(const qro_common::FontFileAnalyzer& face) const override;
};

}  // namespace qro_host
