#pragma once

#include "write/model/Forward.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

class WriteDocumentSession;
struct HeaderFooterPageStatus;

// Fields in headers and footers that show another result on every page.

// Lists those of a story that show their result. A negative id is the main story.
void collectPageFields(qro_write::Document& document, int storyId, HeaderFooterPageStatus& status);
// Works out fields of a story for a page.
void updatePageFields(WriteDocumentSession& session, int storyId,
                      const HeaderFooterPageStatus& fields, int pageIndex);

// Appends a field with the page number to a paragraph. The format is a code of the page-number
// command.
void insertPageFieldToHeaderFooter(qro_write::Document& document, qro_write::Story& story,
                                   qro_text::ParagraphNode& paragraph, int runFormatIndex,
                                   int numberFormat);

}  // namespace qro_write_ctrl
