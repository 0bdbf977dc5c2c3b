#pragma once

#include "write/filter/doc/FIB.h"

namespace qro_write_filter {

// The tables that describe the marks of fields, one for each part of the text.
inline constexpr FIB::PAIR FIELD_PAIRS[FIB::TEXT_COUNT] = {
    FIB::PLCF_FLD_MOM, FIB::PLCF_FLD_FTN,  FIB::PLCF_FLD_HDR,      FIB::PLCF_FLD_ATN,
    FIB::PLCF_FLD_EDN, FIB::PLCF_FLD_TXBX, FIB::PLCF_FLD_HDR_TXBX,
};

}  // namespace qro_write_filter
