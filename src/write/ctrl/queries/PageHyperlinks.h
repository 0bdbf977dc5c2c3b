#pragma once

#include <string>
#include <vector>

#include "common/HyperlinkInfo.h"
#include "common/graphics/Rect.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// A link or an embedded object that a page shows.
struct PageHyperlinkInfo : qro_common::HyperlinkInfo {
    int pageIndex = -1;  // to which a bookmark leads
    // Where it can be tapped, in twips from the corner of its own page.
    std::vector<qro_graphics::Rect> regions;
};

// Those in the body's text on a page. Embedded objects are written into the folder, a file for
// each; without a folder they are left out. The caller holds the layout-tree mutex.
std::vector<PageHyperlinkInfo> makePageHyperlinkInfos(WriteDocumentSession& session, int pageIndex,
                                                      const std::string& folder);

}  // namespace qro_write_ctrl
