#include "write/model/formats/Cols.h"

#include <functional>
#include <tuple>

namespace qro_write {

void Cols::Reset() {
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

auto Cols::Key() const {
    return std::make_tuple(separator_, equalWidth_, space_, count_, cols_.has_value(),
                           GetColCount(), std::cref(cols_));
}

bool Cols::operator==(const Cols& other) const { return Key() == other.Key(); }

bool Cols::operator<(const Cols& other) const { return Key() < other.Key(); }

} // namespace qro_write
