#pragma once

#include "write/model/annotations/FormData.h"

namespace qro_write {

// Elements of DOCX files that say nothing to this engine, but something to other programs. They are
// written as they were read, like the properties of form fields.
using KeptElement = FormElement;
using KeptElements = std::vector<KeptElement>;

}  // namespace qro_write
