#include "write/model/DocProperties.h"

#include "base/Environment.h"

namespace qro_write {

DocProperties::DocProperties()
    : pixelsPerInch_(qro_base::Environment::GetInstance()->GetScreenResolution()) {}

} // namespace qro_write
