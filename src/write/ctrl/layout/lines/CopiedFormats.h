#pragma once

#include "common/RunLanguage.h"
#include "common/Storage.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "write/model/Forward.h"

namespace qro_text {
class ParagraphFormat;
}
namespace qro_write_filter {
class ParagraphFormatResolver;
class RunFormatResolver;
}  // namespace qro_write_filter

namespace qro_write_ctrl {

// Put what all formats of a resolver say together into one new format. What none of them sets stays
// unset.
void copyRunFormat(const qro_write_filter::RunFormatResolver& resolver,
                   qro_common::Storage<qro_text::RunFonts>& runFonts,
                   qro_common::Storage<qro_common::RunLanguage>& languages,
                   qro_text::RunFormat& format);
void copyParagraphFormat(const qro_write_filter::ParagraphFormatResolver& resolver,
                         const qro_write::FormatManager& pools,
                         qro_common::Storage<qro_write::NumberingRef>& references,
                         qro_text::ParagraphFormat& format);

}  // namespace qro_write_ctrl
