/*
 * Compares numbering definitions through one shared key, so that equality and order agree.
 */
#include "write/model/styles/NumberingDef.h"

#include <tuple>

namespace qro_write {

auto NumberingDef::Key() const {
    // Holds references, not copies, so the tuple must not outlive this object.
    return std::tie(multiLevelType_, styleLink_, numberingStyleLink_, identifier_, templateCode_,
                    name_, levels_);
}

bool NumberingDef::operator==(const NumberingDef& other) const {
    return Key() == other.Key();
}

bool NumberingDef::operator<(const NumberingDef& other) const {
    return Key() < other.Key();
}

} // namespace qro_write
