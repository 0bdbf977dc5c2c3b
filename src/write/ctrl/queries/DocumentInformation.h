#pragma once

#include <array>
#include <string>
#include <vector>

#include "write/model/Forward.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the document says about itself, by the numbers of the host. Dates are texts like
// "2024-05-06T07:08:09Z", empty for what never happened. The caller holds the layout-tree mutex.
struct DocumentInfo {
    enum Kind : int {
        AUTHOR = 0,
        CATEGORY = 1,
        COMPANY = 2,
        DESCRIPTION = 3,
        HYPERLINK_BASE = 4,
        KEYWORDS = 5,
        LAST_AUTHOR = 6,
        MANAGER = 7,
        PRESENTATION_FORMAT = 8,
        SUBJECT = 9,
        TITLE = 10,
        VERSION = 11,
        LAST_PRINTED = 12,
        LAST_SAVED = 13,
        CREATED = 14
    };
};
std::u16string getDocInfo(WriteDocumentSession& session, int kind);
void setDocInfo(WriteDocumentSession& session, int kind, const std::u16string& value);

// The theme's colours for the host's palette, as 0xAARRGGBB: none, the backgrounds and the text,
// the links and the accents.
std::array<unsigned int, 12> getThemeColors(WriteDocumentSession& session);

// The paragraph styles that are offered first, as far as the document has them.
std::vector<const qro_write::Style*> getStyleList(WriteDocumentSession& session);

}  // namespace qro_write_ctrl
