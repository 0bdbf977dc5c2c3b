#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>

#include "write/model/annotations/KeptRange.h"

namespace qro_write {

// Copies what is kept about text that is put into a document: no two controls there have the same
// id. Of use while nothing else adds controls.
class KeptCopies {
public:
    // The document must outlive this.
    explicit KeptCopies(const Document& document) : document_(document) {}

    std::shared_ptr<const KeptRange> Copy(const std::shared_ptr<const KeptRange>& kept);

private:
    std::set<std::u16string> ReadIds() const;

    const Document& document_;
    std::optional<std::set<std::u16string>> taken_;  // nothing until an id is met
    int lastNumber_ = 0;
};

}  // namespace qro_write
