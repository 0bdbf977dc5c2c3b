#include "ctrl/actions/ActionEvent.h"

#include "ctrl/actions/IActionListener.h"

namespace qro_ctrl {

void notifyActionStarted(ActionEvent& event, std::list<IActionListener*>& listeners) {
    for (IActionListener* listener : listeners)
        listener->OnActionStarted(event);
}

void notifyActionProcessing(ActionEvent& event, std::list<IActionListener*>& listeners) {
    for (IActionListener* listener : listeners)
        listener->OnActionProcessing(event);
}

void notifyActionEnded(ActionEvent& event, std::list<IActionListener*>& listeners) {
    for (IActionListener* listener : listeners)
        listener->OnActionEnded(event);
}

}  // namespace qro_ctrl
