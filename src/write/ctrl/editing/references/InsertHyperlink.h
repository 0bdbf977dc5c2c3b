#pragma once

#include <string>

#include "write/ctrl/editing/EditAction.h"

namespace qro_write_ctrl {

// Makes a link of a web address that was just typed, as www.example.com. The position is behind it.
class LinkTypedAddress final : public EditAction<bool, int> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, bool typed, int position) override;
    bool Edit(EditScope& scope, bool typed, int position) override;
};

// Puts a link to an address in the place of the selection. Arguments behind the first one: whether
// it shows the selected text, the address, a tip that isn't kept, and its text otherwise.
class InsertGivenHyperlink final : public EditAction<bool, bool, const std::u16string&,
                                                     const std::u16string&, const std::u16string&> {
public:
    using EditAction::EditAction;

    bool CanEdit(const WriteDocumentSession& session, bool typed, bool keepText,
                 const std::u16string& target, const std::u16string& tip,
                 const std::u16string& text) override;
    bool Edit(EditScope& scope, bool typed, bool keepText, const std::u16string& target,
              const std::u16string& tip, const std::u16string& text) override;
};

// One or the other, as its first argument says.
class InsertHyperlink final : public qro_ctrl::IAction {
public:
    InsertHyperlink() : typed_(ActionId::INSERT_HYPERLINK), given_(ActionId::INSERT_HYPERLINK) {}

    bool DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                  qro_ctrl::ActionListeners& listeners) override;
    unsigned int GetId() override { return given_.GetId(); }

private:
    LinkTypedAddress typed_;
    InsertGivenHyperlink given_;
};

}  // namespace qro_write_ctrl
