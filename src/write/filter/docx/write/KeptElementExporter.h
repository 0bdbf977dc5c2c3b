/*
 * Declares the function that writes kept elements, listed in document order, as nested XML.
 */
#pragma once

#include <span>

#include "write/model/KeptElement.h"

namespace qro_xml {
class XMLWriter;
}

namespace qro_write_filter {

void ExportKeptElements(qro_xml::XMLWriter& xml, std::span<const qro_write::KeptElement> elements);

}  // namespace qro_write_filter
