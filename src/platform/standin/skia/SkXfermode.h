#pragma once

#include "platform/standin/skia/SkColor.h"
#include "platform/standin/skia/SkRefCnt.h"

/// How drawn pixels (the source) meet those that are there (the destination).
class SkXfermode : public SkRefCnt {
public:
    enum Mode : int {
        kClear_Mode = 0,
        kSrc_Mode = 1,
        kDst_Mode = 2,
        kSrcOver_Mode = 3,
        kDstOver_Mode = 4,
        kSrcIn_Mode = 5,
        kDstIn_Mode = 6,
        kSrcOut_Mode = 7,
        kDstOut_Mode = 8,
        kSrcATop_Mode = 9,
        kDstATop_Mode = 10,
        kXor_Mode = 11,
    };

    /// Null for source over, which is what a paint without a mode does.
    static SkXfermode* Create(Mode mode);

    Mode mode() const { return mode_; }

    static SkPMColor Blend(Mode mode, SkPMColor source, SkPMColor destination);

private:
    explicit SkXfermode(Mode mode) : mode_(mode) {}

    Mode mode_;
};
