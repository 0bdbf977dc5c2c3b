#pragma once

#include <string>
#include <vector>

#include "write/ctrl/fields/TOCInfo.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the host asks about tables of contents, and what it can list. The caller holds the
// layout-tree mutex.

// The table at the selection, or the first one; null without one.
qro_write::Field* getTOC(WriteDocumentSession& session, bool atSelection);
bool isTOCExist(WriteDocumentSession& session, bool atSelection);
// Whether there is a heading for it.
bool isTOCEntryExist(WriteDocumentSession& session);
// Takes over what the host may change of the table at the selection. False without one.
bool getCurrentTOCInfo(WriteDocumentSession& session, TOCInfo& info);

// A heading, as a target of links.
struct TitleParagraphInfo {
    int storyId;
    int pos;
    int level;  // from 0
    std::u16string text;
};

// The paragraphs in the nine styles for headings: first those of the body, then those of comments,
// footers, headers, notes and text boxes.
std::vector<TitleParagraphInfo> makeTitleParagraphInfos(WriteDocumentSession& session);

}  // namespace qro_write_ctrl
