#pragma once

#include "support/DocumentBuilder.h"

namespace test_support {

// Fills a new document with a little of everything: styles based on styles, a multilevel list, a
// table with a conditional style, a note, a comment, a bookmark and a header.
void BuildSampleDocument(qro_write::Document& document);

// Writes chapters with notes, comments, text boxes and tables on small pages, which have their
// number in the header and once more in a text box there.
void AddChapters(DocumentBuilder& builder, int count);

}  // namespace test_support
