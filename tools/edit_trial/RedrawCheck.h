#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ctrl/NativeInterface.h"
#include "support/TestPage.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace edit_trial {

// Looks at the screen as the host keeps it. After an edit, the host draws anew only what the engine
// tells it to; everything else must still show the document.
class RedrawCheck {
public:
    RedrawCheck(qro_ctrl::NativeInterface& engine, qro_write_ctrl::WriteDocumentSession& session)
        : engine_(engine), session_(session) {}

    // Runs a command with the caret on the screen, and answers what it does.
    bool Run(const std::function<bool()>& command);
    // What was left on the screen though the page has changed there; empty when nothing was.
    const std::string& GetFault() const { return fault_; }

private:
    std::unique_ptr<test_support::TestPage> Draw();
    void Compare(const test_support::TestPage& before, const test_support::TestPage& after);

    qro_ctrl::NativeInterface& engine_;
    qro_write_ctrl::WriteDocumentSession& session_;
    std::string fault_;
};

}  // namespace edit_trial
