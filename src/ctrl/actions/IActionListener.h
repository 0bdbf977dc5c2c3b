#pragma once

#include <list>

namespace qro_ctrl {

class ActionEvent;

// Hears what actions and workers report, on the thread that reports it.
class IActionListener {
public:
    virtual ~IActionListener() = default;

    virtual void OnActionStarted(ActionEvent& /*event*/) {}
    virtual void OnActionProcessing(ActionEvent& /*event*/) {}
    virtual void OnActionEnded(ActionEvent& event) = 0;
};

// In the order in which they are told. The listeners belong to others.
using ActionListeners = std::list<IActionListener*>;

}  // namespace qro_ctrl
