#include "write/filter/doc/write/DrawingTables.h"

namespace qro_write_filter {

void DrawingTables::WriteInline(const qro_write::ShapeNode&, DocTextWriter&) {}

void DrawingTables::AddFloating(const qro_write::ShapeNode&, FIB::TEXT, uint32_t) {}

std::vector<const qro_write::Story*> DrawingTables::GetTexts(FIB::TEXT) const {
    return {};
}

void DrawingTables::AddText(FIB::TEXT, uint32_t) {}

bool DrawingTables::Write(qro_base::SeekableOutputStream&) {
    return true;
}

}  // namespace qro_write_filter
