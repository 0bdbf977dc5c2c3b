#pragma once

#include <map>
#include <memory>
#include <vector>

#include "write/filter/docx/read/DocxElementTable.h"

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
    void LinkChains();
    // The text goes on from one shape to the next. False when they can't be linked.
    bool Link(qro_drawing::Shape& shape, qro_drawing::Shape& next) const;

    qro_write::Document& document_;
    const DocxFilterContext& context_;

    // The texts of the open shapes, innermost last, until these take them. The first one is for
    // shapes outside any text box.
    std::vector<std::unique_ptr<qro_write::WriteTextBox>> pending_;
    // Linked text boxes by chain and by their place in it.
    std::map<int, std::map<int, qro_drawing::Shape*>> chains_;
    // The ids of stories whose shapes show the text of another one.
    std::vector<int> replaced_;
};

}  // namespace qro_write_filter
