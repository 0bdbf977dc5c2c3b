/*
 * Pairs the host's fields for the format of tables and cells with the engine members that hold the
 * same values. It is data alone: JniConvertUtil passes each tuple to a HostRecord, which does the
 * copying. A wrong member of a suitable type still compiles, so each line has to be checked by its
 * two names.
 */
#pragma once

#include "platform/jni/HostRecord.h"
#include "write/ctrl/queries/CellFormatStatus.h"
#include "write/ctrl/queries/TableFormatStatus.h"

namespace qro_ni {

// Applies to the table as a whole. Horizontal and vertical placement have separate fields for
// alignment, position and what they relate to, so a change to one axis usually needs its
// counterpart. The mTcMar fields have the same names as those in CELL_FIELDS but belong to another
// host class and another engine type, and changing one tuple doesn't change the other.
inline constexpr std::tuple TABLE_FIELDS = {
    field("mId", &qro_write_ctrl::TableFormatStatus::id),
    field("mTableStyle", &qro_write_ctrl::TableFormatStatus::tableStyle),
    field("mTblLook", &qro_write_ctrl::TableFormatStatus::tblLook),
    field("mRowBand", &qro_write_ctrl::TableFormatStatus::rowBand),
    field("mColBand", &qro_write_ctrl::TableFormatStatus::colBand),
    field("mWidth", &qro_write_ctrl::TableFormatStatus::width),
    field("mWidthType", &qro_write_ctrl::TableFormatStatus::widthType),
    field("mIndent", &qro_write_ctrl::TableFormatStatus::indent),
    field("mAlign", &qro_write_ctrl::TableFormatStatus::align),
    field("mTablePosition", &qro_write_ctrl::TableFormatStatus::tablePosition),
    field("mHAlign", &qro_write_ctrl::TableFormatStatus::hAlign),
    field("mVAlign", &qro_write_ctrl::TableFormatStatus::vAlign),
    field("mHPosition", &qro_write_ctrl::TableFormatStatus::hPosition),
    field("mVPosition", &qro_write_ctrl::TableFormatStatus::vPosition),
    field("mHRelativeTo", &qro_write_ctrl::TableFormatStatus::hRelativeTo),
    field("mVRelativeTo", &qro_write_ctrl::TableFormatStatus::vRelativeTo),
    field("mLeftDistance", &qro_write_ctrl::TableFormatStatus::leftDistance),
    field("mTopDistance", &qro_write_ctrl::TableFormatStatus::topDistance),
    field("mRightDistance", &qro_write_ctrl::TableFormatStatus::rightDistance),
    field("mBottomDistance", &qro_write_ctrl::TableFormatStatus::bottomDistance),
    field("mAllowOverlap", &qro_write_ctrl::TableFormatStatus::allowOverlap),
    field("mMoveWithText", &qro_write_ctrl::TableFormatStatus::moveWithText),
    field("mTcMarTop", &qro_write_ctrl::TableFormatStatus::tcMarTop),
    field("mTcMarLeft", &qro_write_ctrl::TableFormatStatus::tcMarLeft),
    field("mTcMarBottom", &qro_write_ctrl::TableFormatStatus::tcMarBottom),
    field("mTcMarRight", &qro_write_ctrl::TableFormatStatus::tcMarRight),
    field("mCellSpacing", &qro_write_ctrl::TableFormatStatus::cellSpacing),
};

// Applies to cells. The four margins come with mCellMarginEnabled, which has no counterpart in
// TABLE_FIELDS.
inline constexpr std::tuple CELL_FIELDS = {
    field("mCellAlignment", &qro_write_ctrl::CellFormatStatus::cellAlignment),
    field("mCellMarginEnabled", &qro_write_ctrl::CellFormatStatus::cellMarginEnabled),
    field("mTcMarTop", &qro_write_ctrl::CellFormatStatus::tcMarTop),
    field("mTcMarLeft", &qro_write_ctrl::CellFormatStatus::tcMarLeft),
    field("mTcMarBottom", &qro_write_ctrl::CellFormatStatus::tcMarBottom),
    field("mTcMarRight", &qro_write_ctrl::CellFormatStatus::tcMarRight),
    field("mNoWrap", &qro_write_ctrl::CellFormatStatus::noWrap),
    field("mTcFitText", &qro_write_ctrl::CellFormatStatus::tcFitText),
};

}  // namespace qro_ni
