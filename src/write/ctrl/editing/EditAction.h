#pragma once

#include <cstddef>

#include "write/ctrl/actions/DocumentAction.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/formats/FormatContext.h"

namespace qro_write_ctrl {

// A command that changes a document. It holds its change and nothing else:
//
//     class InsertBreak : public EditAction<int> {
//     public:
//         using EditAction::EditAction;
//         bool Edit(EditScope& scope, int kind) override;
//     };
//
// Edit changes the model through the functions and units of editing/edits/, sets the selection, and
// answers whether anything was done. If not, all that it has recorded is taken back, and the host
// gets false.
template <typename... Arguments>
class EditAction : public DocumentAction<Arguments...> {
public:
    using DocumentAction<Arguments...>::DocumentAction;

    virtual bool Edit(EditScope& scope, Arguments... arguments) = 0;
    // What can be refused before anything stops: a wrong argument, a selection of another kind.
    virtual bool CanEdit(const WriteDocumentSession& /*session*/, Arguments... /*arguments*/) {
        return true;
    }

    // How many bytes the change takes at once, when that is a lot. If there aren't that many left,
    // nothing happens and the host is told.
    virtual size_t GetNeededMemory(Arguments... /*arguments*/) { return 0; }

    bool Run(const ActionRequest& request, Arguments... arguments) final {
        if (!EditScope::CanBegin(request.session) || !CanEdit(request.session, arguments...))
            return false;
        const size_t memory = GetNeededMemory(arguments...);
        if (memory > 0 && !request.HasMemory(memory))
            return false;
        EditScope scope(request.session, this->GetId());
        if (!Edit(scope, arguments...))
            return false;
        WriteDocumentSession& session = request.session;
        if (scope.GetEdit().GetEditCount() > 0)
            session.GetFormatContext().Refresh(*session.GetDocument(), session.GetSelection());
        scope.Finish(request.listeners);
        return true;
    }
};

}  // namespace qro_write_ctrl
