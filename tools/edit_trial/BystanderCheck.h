#pragma once

#include <functional>
#include <string>

#include "ctrl/NativeInterface.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace edit_trial {

// Looks where nobody is looking: a command may change the paragraphs, tables and sections that are
// selected. All others must go on showing what they showed.
class BystanderCheck {
public:
    BystanderCheck(qro_ctrl::NativeInterface& engine, qro_write_ctrl::WriteDocumentSession& session)
        : engine_(engine), session_(session) {}

    // Runs a command, and answers what it does.
    bool Run(unsigned int actionId, const std::function<bool()>& command);
    // What has changed elsewhere; empty when nothing has.
    const std::string& GetFault() const { return fault_; }

private:
    qro_ctrl::NativeInterface& engine_;
    qro_write_ctrl::WriteDocumentSession& session_;
    std::string fault_;
};

}  // namespace edit_trial
