#pragma once

#include "ctrl/filter/IFilterListener.h"

namespace qro_filter {

class DocumentSession;

// Tells the listener of a filter, if there is one, how far the filter is.
class FilterProgress {
public:
    // The listener may be null.
    FilterProgress(DocumentSession& session, IFilterListener* listener, IFilterListener::KIND kind)
        : session_(session), listener_(listener), kind_(kind) {}

    void Start(int stepTotal) const;
    // False when the user has asked to stop: the filter has to end then, and the step isn't
    // reported.
    bool Step(int step) const;
    // The last call of a filter: its document may be closed at once.
    void End(int status) const;

    bool IsStopRequested() const;

private:
    DocumentSession& session_;
    IFilterListener* listener_;
    IFilterListener::KIND kind_;
};

}  // namespace qro_filter
