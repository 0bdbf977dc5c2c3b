#pragma once

#include <atomic>
#include <memory>

#include "ctrl/layout/CompositeLayout.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class KeptParagraphs;
class M2VParam;
class NavigationParam;
class PageLayout;
class V2MParam;

// The pages of a document, below each other.
class PageFlowLayout final : public qro_ctrl::CompositeLayout {
public:
    // Around the pages, and half the gap between them.
    static constexpr float PADDING_SIZE = 100;
    static constexpr float PADDING_SIZE_X2 = 200;

    explicit PageFlowLayout(qro_write::BodyNode& body);
    ~PageFlowLayout() override;

    PageFlowLayout* Clone() const override { return nullptr; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::PAGE_FLOW; }
    const char* GetName() const override { return "PageFlowLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }

    // Whether the pages show the document to its end.
    bool IsComplete() const { return complete_; }
    void SetComplete(bool complete) { complete_ = complete; }
    void RemoveChildren(int from) override;
    // The same when only some text has changed: other paragraphs are kept for the pages that come.
    void RemoveChangedPages(int from);
    KeptParagraphs& GetKeptParagraphs() const { return *keptParagraphs_; }

    // The whole document: it may show any position.
    using CompositeLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& /*param*/) override { return true; }
    // Asks the pages from the first one on.
    void ModelToView(qro_ctrl::M2VParam& param) override;
    // Asks the nearest page that shows the position, from a page on or back from it.
    void ModelToView(M2VParam& query, int startPage, bool forward);
    // That page; 0 when there is none.
    int GetPageIndexContains(M2VParam& query, int startPage, bool forward);

    // What lies at a point. Pages before the first one are left out.
    void ViewToModel(qro_ctrl::V2MParam& param) override;
    void ViewToModel(V2MParam& query, int startPage);
    // While a selection is dragged: the other end of it stays in the text where it began, whose
    // place a query with a recorded path has found.
    void ViewToModelForSelection(V2MParam& query, const M2VParam& fixedEnd);
    // Where a key moves the caret to. The search begins at the page with the caret.
    void GetNextPosition(NavigationParam& query, int startPage);
    // The first place for the caret on a page.
    void GetBeginPosition(NavigationParam& query, int page);

    // Null for an index without a page.
    PageLayout* GetPage(int index) const;

private:
    void RemovePages(int from);
    // -1 when no page shows the position.
    int FindPage(M2VParam& query, int startPage, bool forward) const;

    qro_write::BodyNode& body_;
    std::unique_ptr<KeptParagraphs> keptParagraphs_;
    bool invalid_ = false;
    std::atomic<bool> complete_ = true;  // also asked while a pass adds pages
};

}  // namespace qro_write_ctrl
