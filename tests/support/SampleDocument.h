#pragma once

#include "support/DocumentBuilder.h"

namespace test_support {

// Fills a new document with a little of everything: styles based on styles, a multilevel list, a
// table with a conditional style, a note, a comment, a bookmark and a header.
void BuildSampleDocument(qro_write::Document& document);

}  // namespace test_support
