#pragma once

#include <list>

#include "common/Bundle.h"

namespace qro_ctrl {

class IActionListener;

// What an action or a worker reports, with its values in the bundle. Lives on the sender's stack
// while it is delivered.
class ActionEvent : public qro_common::Bundle {
public:
    // The codes are those of EventCode.
    ActionEvent(unsigned int code, unsigned int moduleType, unsigned int documentId)
        : code_(code), moduleType_(moduleType), documentId_(documentId) {}

    unsigned int GetCode() const { return code_; }
    unsigned int GetModuleType() const { return moduleType_; }
    unsigned int GetDocumentId() const { return documentId_; }

private:
    unsigned int code_;
    unsigned int moduleType_;
    unsigned int documentId_;
};

// Deliver an event to each listener in turn, on the caller's thread. Never call them with a lock
// held: a listener may wait for a worker, and the host may draw.
void notifyActionStarted(ActionEvent& event, std::list<IActionListener*>& listeners);
void notifyActionProcessing(ActionEvent& event, std::list<IActionListener*>& listeners);
void notifyActionEnded(ActionEvent& event, std::list<IActionListener*>& listeners);

}  // namespace qro_ctrl
