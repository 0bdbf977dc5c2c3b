#include "write/ctrl/editing/pages/SectionColumns.h"

#include "write/ctrl/editing/formats/WriteFormatStatus.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_ctrl {

using qro_write::Col;
using qro_write::Cols;

namespace {

constexpr int SPACE = Cols::DEFAULT_SPACE;

// Two columns, of which one is about twice as wide as the other.
Cols makeUnequalColumns(int type, int textWidth) {
    constexpr int LAST = -1;
    const int narrow = (textWidth - 2 * SPACE) / 3;
    const int wide = textWidth - narrow - SPACE;
    if (narrow <= 0)
        return Cols(false, true, SPACE, 2);
    Cols columns(false, false, SPACE, 2);
    const bool isLeft = type == ColumnsType::LEFT;
    columns.AddCol(Col(isLeft ? narrow : wide, SPACE));
    columns.AddCol(Col(isLeft ? wide : narrow, LAST));
    return columns;
}

}  // namespace

Cols MakeColumns(int type, const qro_write::SectionProperties& section, bool gutterAtTop) {
    if (type >= ColumnsType::ONE && type <= ColumnsType::THREE)
        return Cols(false, true, SPACE, type);
    const int margins = section.GetLeftMargin() + section.GetRightMargin() +
                        (gutterAtTop ? 0 : section.GetGutter());
    return makeUnequalColumns(type, section.GetPageWidth() - margins);
}

}  // namespace qro_write_ctrl
