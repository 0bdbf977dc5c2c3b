#pragma once

#include <memory>

#include "drawing/model/ClientTextbox.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/story/Range.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

// Gives a shape a text box with an empty text. Made instead of the change.
class AddClientTextboxEdit : public StoryEdit {
public:
    // The range that selects the shape, which has no text yet and is in no group.
    AddClientTextboxEdit(WriteDocumentSession& session, const Range& shape);
    ~AddClientTextboxEdit() override;

    // The id of the new text.
    int GetTextId() const { return textId_; }

    void Undo() override;
    void Redo() override;
    int GetId() override { return EditId::ADD_CLIENT_TEXTBOX; }

private:
    qro_drawing::Shape* FindShape() const;

    const int shapeId_;
    const int container_;
    int textId_ = -1;
    int otherTextFormat_ = -1;  // of the shape, when it is undone and now
    // While the shape has none.
    std::unique_ptr<qro_drawing::ClientTextbox> textBox_;
    std::unique_ptr<qro_write::Story> text_;
};

}  // namespace qro_write_ctrl
