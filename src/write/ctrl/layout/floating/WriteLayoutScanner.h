#pragma once

#include <memory>
#include <vector>

#include "ctrl/layout/LayoutScanner.h"

namespace qro_text {
class ParagraphNode;
}
namespace qro_text_ctrl {
struct CharInfo;
}
namespace qro_write {
class Document;
class ShapeNode;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;
class PagedSession;
class WriteTextLayout;

// Goes through the layout of a document and reads the text that it meets. It enters shapes that
// stand in the text, which no layout has as a child.
class WriteLayoutScanner : public qro_ctrl::LayoutScanner {
public:
    explicit WriteLayoutScanner(PagedSession& session);
    ~WriteLayoutScanner() override;

    void ScanStarted(qro_ctrl::AbstractLayout& layout) override;
    void ScanEnded(qro_ctrl::AbstractLayout& layout) override;
    // For every character of a text layout. The reader stands on its run.
    virtual void OnCharacterReaded(IWriteParagraphReader& reader, int nodeType,
                                   const qro_text_ctrl::CharInfo& info);

protected:
    PagedSession& GetSession() const { return session_; }
    const qro_write::Document& GetDocument() const { return document_; }

private:
    struct FormatContext;

    // Text boxes are stories of their own.
    void PushFormatContext();
    void PopFormatContext();
    void InitParagraphReader(qro_text::ParagraphNode& node);
    // Shapes that stand in the text know only their size: asks the page for their place.
    void PlaceInlineShape();
    void ScanTextLayout(const WriteTextLayout& text);

    PagedSession& session_;
    qro_write::Document& document_;
    std::vector<std::unique_ptr<FormatContext>> formatContexts_;
    qro_ctrl::AbstractLayout* root_ = nullptr;  // where the scan started
    // The shape in the text that is entered next.
    const qro_write::ShapeNode* inlineShapeNode_ = nullptr;
};

}  // namespace qro_write_ctrl
