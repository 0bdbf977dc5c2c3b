#pragma once

#include "base/NonCopyable.h"

namespace qro_ctrl {

// Tells a long task, on whichever thread it runs, whether the user has cancelled it.
class ICancelSignal : public qro_base::NonCopyable {
public:
    virtual bool IsCanceled() const = 0;
};

}  // namespace qro_ctrl
