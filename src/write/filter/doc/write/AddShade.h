#pragma once

#include "write/filter/doc/Sprm.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class DocExportContext;
class PrlWriter;

// Shading in the form of Word 97 where that has its colours, else in the other one.
void AddShade(const DocExportContext& context, const qro_write::Shade& shade, Sprm sprm80,
              Sprm sprm, PrlWriter& list);

}  // namespace qro_write_filter
