/*
 * Compares table positions field by field: offsets first, then the distances from the text, the
 * anchors and the alignments.
 */
#include "write/model/formats/TablePosition.h"

#include <tuple>

namespace qro_write {

auto TablePosition::Key() const {
    // Holds references only, so the key mustn't outlive the position.
    return std::tie(x_, y_, leftFromText_, topFromText_, rightFromText_, bottomFromText_,
                    verticalAnchor_, horizontalAnchor_, xAlignment_, yAlignment_);
}

bool TablePosition::operator==(const TablePosition& other) const { return Key() == other.Key(); }

bool TablePosition::operator<(const TablePosition& other) const { return Key() < other.Key(); }

} // namespace qro_write
