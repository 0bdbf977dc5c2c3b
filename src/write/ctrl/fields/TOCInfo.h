#pragma once

#include <string>

namespace qro_write_ctrl {

// The options of a table of contents, as the host shows and sets them.
struct TOCInfo {
    // Of the headings that are listed, from 1.
    int minLevel = 1;
    int maxLevel = 3;
    // The levels without page numbers, from 0; -1 for none.
    int noPageNumberFirstLevel = -1;
    int noPageNumberLastLevel = -1;
    // Of the tab before the page numbers: a TabValue::LEAD, -1 for the one that was used last.
    int tabLeaderType = 1;
    char16_t separatorChar = u' ';  // before page numbers that aren't aligned
    bool useHyperlinks = false;
    bool showPageNumbers = true;
    bool rightAlignPageNumbers = true;
    bool includeOutlineLevels = false;  // of paragraphs in other styles
    std::u16string bookmarkName;        // of the text that is covered; empty for all
};

}  // namespace qro_write_ctrl
