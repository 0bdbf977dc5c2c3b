#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "ctrl/ModuleDocumentSession.h"
#include "write/ctrl/layout/FormattingMarks.h"
#include "write/ctrl/layout/LayoutStatus.h"
#include "write/ctrl/layout/WriteDocumentView.h"
#include "write/ctrl/story/WriteSelection.h"
#include "write/model/Document.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

class HeaderFooterInstanceManager;
class NumberingContext;
struct HeaderFooterPageStatus;

// An open document with its pages, as layout and drawing see it: they know nothing of editing.
class PagedSession : public qro_ctrl::ModuleDocumentSession {
public:
    // Takes ownership of the document, which must be a qro_write::Document.
    PagedSession(int documentId, const std::string& path, qro_common::Document* document,
                 qro_ctrl::NativeInterface& facade);
    ~PagedSession() override;

    int GetDocumentType() override { return 0; }
    qro_write::Document* GetDocument() override {
        return static_cast<qro_write::Document*>(ModuleDocumentSession::GetDocument());
    }
    WriteDocumentView* GetDocumentView() override { return &view_; }

    // Whether a layout pass has to pause or to stop.
    virtual LayoutStatus GetLayoutStatus() const = 0;
    // The pages of the last complete layout, which fields show.
    int GetPageCount() const { return pageCount_; }
    void SetPageCount(int count) { pageCount_ = count; }

    // Draws the pictures and effects of a shape ahead again, if they are out of date.
    virtual void ValidateBitmaps(const qro_drawing::Shape& shape) = 0;
    // Comes before a shape is deleted: neither it nor its group is drawn ahead any more. The caller
    // may hold the layout-tree mutex.
    virtual void ForgetBitmaps(const qro_drawing::Shape& shape) = 0;

    // Lists the fields of a story that depend on the page and show their result. A negative id is
    // the main story.
    virtual void CollectPageFields(int storyId, HeaderFooterPageStatus& status) = 0;
    // Works out these fields of a story for a page.
    virtual void UpdatePageFields(int storyId, const HeaderFooterPageStatus& fields,
                                  int pageIndex) = 0;

    HeaderFooterInstanceManager* GetHeaderFooterInstanceManager() const {
        return headerFooterInstanceManager_.get();
    }
    // How the lists of a story count; made on first use. A negative id is the main story.
    NumberingContext* GetNumberingContext(int storyId);
    void RemoveNumberingContext(int storyId);

    WriteSelection& GetSelection() { return selection_; }
    const WriteSelection& GetSelection() const { return selection_; }
    // The selection of the body while a header or footer is being edited.
    WriteSelection& GetSavedSelection() { return savedSelection_; }

    FormattingMarks& GetFormattingMarks() { return formattingMarks_; }

private:
    WriteDocumentView view_;
    std::atomic<int> pageCount_ = 0;
    const std::unique_ptr<HeaderFooterInstanceManager> headerFooterInstanceManager_;
    std::mutex numberingMutex_;  // guards the map, not the contexts
    std::map<int, std::unique_ptr<NumberingContext>> numberingContexts_;
    WriteSelection selection_;
    WriteSelection savedSelection_;
    FormattingMarks formattingMarks_;
};

}  // namespace qro_write_ctrl
