/*
 * Adds a shade to a property list as a single record, choosing between two forms. Each Sprm must
 * go with its own operand type: sprm80 with Shd80, sprm with Shd. The test and the conversion get
 * the same colour scheme.
 */
#include "write/filter/doc/write/AddShade.h"

#include "common/colors/ThemeManager.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/records/Shd.h"
#include "write/filter/doc/records/Shd80.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/model/Document.h"

namespace qro_write_filter {

void AddShade(const DocExportContext& context, const qro_write::Shade& shade, Sprm sprm80,
              Sprm sprm, PrlWriter& list) {
    const qro_common::ColorScheme* scheme = context.document.GetThemeManager().GetColorScheme();
    if (Shd80::CanHold(shade, scheme))
        list.AddRecord(sprm80, Shd80::FromShade(shade, scheme));
    else
        list.AddRecord(sprm, Shd::FromShade(shade, scheme));
}

}  // namespace qro_write_filter
