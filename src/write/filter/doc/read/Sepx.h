#pragma once

#include <cstdint>
#include <span>

#include "write/model/formats/SectionProperties.h"

namespace qro_write {
class Document;
}

namespace qro_write_filter {

// Decodes lists of section properties.
class Sepx {
public:
    explicit Sepx(qro_write::Document& document) : document_(document) {}

    // Borders and note formats stand in the document's pools. An empty list gives the defaults.
    qro_write::SectionProperties Decode(std::span<const uint8_t> grpprl) const;

private:
    qro_write::Document& document_;
};

}  // namespace qro_write_filter
