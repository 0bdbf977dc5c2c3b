#pragma once

#include "ctrl/filter/IFilterListener.h"

namespace qro_filter {
class DocumentSession;
}

namespace qro_write_filter {

// Tells the listener of a filter, if there is one, how far the filter is.
class FilterProgress {
public:
    // The listener may be null.
    FilterProgress(qro_filter::DocumentSession& session, qro_filter::IFilterListener* listener,
                   qro_filter::IFilterListener::KIND kind)
        : session_(session), listener_(listener), kind_(kind) {}

    void Start(int stepTotal) const;
    // False when the user has asked to stop: the filter has to end then, and the step isn't
    // reported.
    bool Step(int step) const;
    // The last call of a filter: its document may be closed at once.
    void End(int status) const;

    bool IsStopRequested() const;

private:
    qro_filter::DocumentSession& session_;
    qro_filter::IFilterListener* listener_;
    qro_filter::IFilterListener::KIND kind_;
};

}  // namespace qro_write_filter
