#pragma once

#include <string>

#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// Sets and asks for the passwords of a document: the one that opens it, with which the next save
// encrypts it, and the one that lifts its write protection. Arguments: password, mode.
class Password final : public DocumentAction<const std::u16string&, int> {
public:
    // Other numbers above 0 set the first password, those below 0 the second.
    enum MODE : int {
        CHECK_WRITE_PASSWORD = 0,
        SET_OPEN_PASSWORD = 1,
        HAS_OPEN_PASSWORD = 2,
        HAS_WRITE_PASSWORD = -2,
    };

    using DocumentAction::DocumentAction;
    bool Run(const ActionRequest& request, const std::u16string& password, int mode) override;
};

}  // namespace qro_write_ctrl
