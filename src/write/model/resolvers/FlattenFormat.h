#pragma once

#include "write/model/formats/CellFormat.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"

namespace qro_text {
class ParagraphFormat;
class RunFormat;
}  // namespace qro_text
namespace qro_write {
class Document;
}

namespace qro_write_filter {

class CellFormatResolver;
class ParagraphFormatResolver;
class RowFormatResolver;
class RunFormatResolver;
class TableFormatResolver;

// What some format on the way to a node sets, as one direct format with the values that show. It
// names no style.
qro_text::ParagraphFormat FlattenFormat(const ParagraphFormatResolver& look,
                                        const qro_write::Document& document);
qro_text::RunFormat FlattenFormat(const RunFormatResolver& look,
                                  const qro_write::Document& document);
qro_write::TableFormat FlattenFormat(const TableFormatResolver& look,
                                     const qro_write::Document& document);
qro_write::RowFormat FlattenFormat(const RowFormatResolver& look);
qro_write::CellFormat FlattenFormat(const CellFormatResolver& look,
                                    const qro_write::Document& document);

}  // namespace qro_write_filter
