/*
 * Creates the settings with pixelsPerInch_ taken from the screen instead of its default.
 */
#include "write/model/settings/DocProperties.h"

#include "base/environment/Environment.h"

namespace qro_write {

DocProperties::DocProperties()
    : pixelsPerInch_(qro_base::Environment::GetInstance()->GetScreenResolution()) {}

} // namespace qro_write
