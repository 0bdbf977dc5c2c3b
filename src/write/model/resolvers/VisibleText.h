#pragma once

namespace qro_text {
class Node;
}
namespace qro_write {
class Document;
class TableNode;
}  // namespace qro_write

namespace qro_write_filter {

class WriteFormatResolveHandler;

// Whether the row isn't shown. Other programs hide the end of rows that people shall see: text in
// it keeps a row. The first needs its table to be pushed.
bool isRowHidden(WriteFormatResolveHandler& resolver, const qro_text::Node& row);
bool isRowHidden(qro_write::Document& document, const qro_text::Node& row);

// Whether none of its rows is shown.
bool isTableHidden(qro_write::Document& document, const qro_write::TableNode& table);

}  // namespace qro_write_filter
