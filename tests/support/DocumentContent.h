#pragma once

#include <string>
#include <vector>

#include "write/model/Forward.h"

namespace test_support {

// What a reader of the document sees and may rely on, a line for each thing: pages, paragraphs and
// tables, the looks of the text, and what is anchored in it. Numbers of formats and stories don't
// show, so that two files of the same content have the same description.
std::string DescribeContent(qro_write::Document& document);
// The same for one text of it, as a header.
std::string DescribeContent(qro_write::Document& document, const qro_write::Story& story);
// The same for each paragraph of the body that stands in no table, and for each table.
std::vector<std::string> DescribeBlocks(qro_write::Document& document);

}  // namespace test_support
