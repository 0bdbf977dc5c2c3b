/*
 * Keeps the optional list of single columns, which the first added column creates.
 */
#include "write/model/formats/Cols.h"

namespace qro_write {

void Cols::Reset() {
    // Must be read before the assignment below, which removes the list.
    const bool hadList = cols_.has_value();
    *this = Cols();
    if (hadList)
        cols_.emplace();
}

void Cols::AddCol(const Col& col) {
    if (!cols_)
        cols_.emplace();
    cols_->push_back(col);
}

const Col* Cols::GetCol(size_t index) const {
    return cols_ && index < cols_->size() ? &(*cols_)[index] : nullptr;
}

} // namespace qro_write
