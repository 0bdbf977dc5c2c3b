#pragma once

#include "common/graphics/Point.h"
#include "ctrl/actions/UndoableEdit.h"
#include "write/ctrl/editing/edits/EditId.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Where the view stood, in twips. The caret stays where it is when such a step is undone.
class DocumentViewportEdit : public qro_ctrl::UndoableEdit {
public:
    DocumentViewportEdit(WriteDocumentSession& session, const qro_graphics::Point& place)
        : session_(session), place_(place) {}

    void Undo() override;
    void Redo() override;
    bool IsSignificant() override { return false; }
    int GetId() override { return EditId::DOCUMENT_VIEWPORT; }

private:
    WriteDocumentSession& session_;
    qro_graphics::Point place_;
};

}  // namespace qro_write_ctrl
