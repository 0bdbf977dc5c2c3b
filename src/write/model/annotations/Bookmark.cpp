#include "write/model/annotations/Bookmark.h"

#include <tuple>

namespace qro_write {

Bookmark& Bookmark::operator=(const Bookmark& other) {
    name_ = other.name_;
    firstColumn_ = other.firstColumn_;
    lastColumn_ = other.lastColumn_;
    kept_ = other.kept_;
    return *this;
}

bool Bookmark::operator<(const Bookmark& other) const {
    const auto key = [](const Bookmark& bookmark) {
        return std::tuple(bookmark.GetRange().GetStart(), bookmark.GetRange().GetEnd(),
                          bookmark.firstColumn_, bookmark.lastColumn_,
                          std::u16string_view(bookmark.name_));
    };
    return key(*this) < key(other);
}

}  // namespace qro_write
