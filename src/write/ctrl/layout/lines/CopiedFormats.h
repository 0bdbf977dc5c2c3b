#pragma once

#include "common/RunLanguage.h"
#include "common/Storage.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"

namespace qro_write_filter {
class RunFormatResolver;
}

namespace qro_write_ctrl {

// Puts what all formats of a resolver say together into one new format. What none of them sets
// stays unset.
void copyRunFormat(const qro_write_filter::RunFormatResolver& resolver,
                   qro_common::Storage<qro_text::RunFonts>& runFonts,
                   qro_common::Storage<qro_common::RunLanguage>& languages,
                   qro_text::RunFormat& format);

}  // namespace qro_write_ctrl
