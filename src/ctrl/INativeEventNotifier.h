#pragma once

#include "base/NonCopyable.h"

namespace qro_ctrl {

// Tells the host what happened, on whichever thread it happened. The codes are those of EventCode.
class INativeEventNotifier : public qro_base::NonCopyable {
public:
    virtual void NotifyEvent(int code, int docId, int a, int b) = 0;
    virtual void NotifyEvent(int code, int docId, float a, float b) = 0;
    // Whether the host can be reached.
    virtual bool IsValid() const = 0;
};

}  // namespace qro_ctrl
