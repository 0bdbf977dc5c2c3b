#pragma once

#include <memory>
#include <vector>

#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/story/LinkedTextBoxes.h"

namespace qro_drawing {
class Shape;
}
namespace qro_write {
class Document;
class Story;
class WriteTextBox;
}  // namespace qro_write

namespace qro_write_filter {

class DocxFilterContext;

// Gives shapes their texts, which are stories of their own, and links the shapes that one text runs
// through.
class TextBoxReader {
public:
    TextBoxReader(qro_write::Document& document, const DocxFilterContext& context);
    ~TextBoxReader();

    QRO_DOCX_START(Txbx);
    QRO_DOCX_END(Txbx);
    QRO_DOCX_START(LinkedTxbx);
    // In VML.
    QRO_DOCX_END(TextBox);

    // For the text of a shape, see StoryText.
    void Save();
    // The story is the text that has been read, for the shape that is open around it.
    void Restore(const qro_write::Story& text);

    // Links the text boxes of a story that is complete.
    void UpdateLinkedTxbxChain(const qro_write::Story& story);

private:
    void SetTextBox(qro_drawing::Shape* shape);
    void AddLinkedTxbxChainInfo(int id, int sequence);
    void LinkNextTextBoxes();

    const DocxFilterContext& context_;
    LinkedTextBoxes links_;

    // The texts of the open shapes, innermost last, until these take them. The first one is for
    // shapes outside any text box.
    std::vector<std::unique_ptr<qro_write::WriteTextBox>> pending_;
};

}  // namespace qro_write_filter
