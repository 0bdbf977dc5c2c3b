#pragma once

#include <string>

#include "write/model/Forward.h"

namespace qro_write_ctrl {
class WriteDocumentSession;
}

namespace test_support {

// All that a document says, a line for each thing: the nodes of every story with their formats and
// texts, what is anchored in them, and how lists count. Runs of equal format count as one.
std::string DescribeDocument(qro_write_ctrl::WriteDocumentSession& session);

// Names the first node that no story may have: one whose place or size is wrong, a paragraph,
// row or section that doesn't end, a cell without text. Empty when all are sound.
std::string FindBrokenNode(const qro_write::Story& story);

// Names the first row of a table that doesn't fill its grid, or that has a cell which continues a
// merge of other columns or of none. Empty when the table is sound.
std::string FindTableFault(const qro_write::Document& document, const qro_write::TableNode& table);

// The first lines in which two descriptions differ; empty when they are equal.
std::string FindDifference(const std::string& expected, const std::string& actual);

}  // namespace test_support
