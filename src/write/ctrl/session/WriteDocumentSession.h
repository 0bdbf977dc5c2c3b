#pragma once

#include <memory>
#include <string>

#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/render/DrawingCacheRequester.h"
#include "write/ctrl/session/LayoutChanges.h"
#include "write/ctrl/session/LayoutThread.h"

namespace qro_write_ctrl {

class ClipContents;
class FindContext;
class FormatContext;
class TableHandlerManager;

// An open document of the word processor: with its background layout, and what editing keeps.
class WriteDocumentSession : public PagedSession {
public:
    // Takes ownership of the document, which must be a qro_write::Document.
    WriteDocumentSession(int documentId, const std::string& path, qro_common::Document* document,
                         qro_ctrl::NativeInterface& facade);
    ~WriteDocumentSession() override;

    void StopBackgroundJob() override;
    void PauseBackgroundJob() override { layoutThread_.Pause(); }
    void ResumeBackgroundJob() override { layoutThread_.Resume(); }

    void OnActionStarted(qro_ctrl::ActionEvent& event) override;
    void OnActionEnded(qro_ctrl::ActionEvent& event) override;

    void UpdateChartImage(int shapeId) override;
    // Whether what is selected is small enough for the host to show a change ahead.
    bool CanDocumentBePreviewed() override;

    // Completing a document that a filter has read. Every step ends early when the import is asked
    // to stop, and leaves the document as far as it got.

    void OnDocumentOpenSuccessed() override;
    void OnHtmlOpenSuccessed() override;
    // The theme of a document without one, and a caret at its start.
    void PrepareDefaultInfos();
    // Removes the bookmark that remembers where the document was edited last.
    void HandleDefaultBookmarks();
    // Counts the list items of all stories.
    void LoadNumbering();
    // Tells the kind of each field from its instruction.
    void InformFields();
    // Lets hyperlinks take the size of the text that they stand in.
    void UpdateStyles();
    // Starts a worker that gets the pictures of charts from the host.
    void LoadChartImage();

    // The background layout.

    LayoutThread& GetLayoutThread() { return layoutThread_; }
    const LayoutThread& GetLayoutThread() const { return layoutThread_; }
    LayoutStatus GetLayoutStatus() const override { return layoutThread_.GetStatus(); }
    void SetLayoutStatus(LayoutStatus status) { layoutThread_.SetStatus(status); }
    static const char* GetLayoutStatusName(LayoutStatus status);

    // What the pages don't show yet.
    LayoutChanges& GetLayoutChanges() { return layoutChanges_; }

    // Draws the pictures and effects of shapes ahead.
    DrawingCacheRequester& GetDrawingCacheRequester() { return drawingCacheRequester_; }
    void ValidateBitmaps(const qro_drawing::Shape& shape) override;
    void ForgetBitmaps(const qro_drawing::Shape& shape) override;

    void CollectPageFields(int storyId, HeaderFooterPageStatus& status) override;
    void UpdatePageFields(int storyId, const HeaderFooterPageStatus& fields,
                          int pageIndex) override;

    // The formats of what is selected.
    FormatContext& GetFormatContext() { return *formatContext_; }

    // The grips on the selected table; null when the host has none.
    TableHandlerManager* GetTableHandlerManager() const { return tableHandlerManager_.get(); }
    void ClearTableHandlers();

    // What the last search has found; null without one.
    FindContext* GetFindContext() const { return findContext_.get(); }
    void SetFindContext(std::unique_ptr<FindContext> context);

    // What was copied or cut last; null until then.
    ClipContents* GetClipContents() const { return clipContents_.get(); }
    void SetClipContents(std::unique_ptr<ClipContents> clip);

    // Pool indices that the format painter has picked up, -1 for none.
    int GetCopiedRunFormat() const { return copiedRunFormat_; }
    void SetCopiedRunFormat(int index) { copiedRunFormat_ = index; }
    int GetCopiedParagraphFormat() const { return copiedParagraphFormat_; }
    void SetCopiedParagraphFormat(int index) { copiedParagraphFormat_ = index; }
    // Where typing would continue the last edit; every other action sets it to -1.
    int GetTypingKey() const { return typingKey_; }
    void SetTypingKey(int key) { typingKey_ = key; }

    // What is drawn besides the document.

    bool GetDisplaySelection() const { return displaySelection_; }
    void SetDisplaySelection(bool display) override { displaySelection_ = display; }
    bool GetDisplayCaret() const { return displayCaret_; }
    void SetDisplayCaret(bool display) override { displayCaret_ = display; }
    bool GetDisplayComment() const { return displayComment_; }
    void SetDisplayComment(bool display) override { displayComment_ = display; }

private:
    bool IsOwnEvent(const qro_ctrl::ActionEvent& event) const;
    void OnViewSizeChanged(int width, int height);
    void OnZoomChanged();
    void OnLayoutEnded();
    void ClearCaretRectangle();
    void OnSelectionChanged();
    void OnContentLaidOut();
    // Ends all work on the document.
    void Close();

    LayoutThread layoutThread_;
    DrawingCacheRequester drawingCacheRequester_;
    LayoutChanges layoutChanges_;

    const std::unique_ptr<FormatContext> formatContext_;
    const std::unique_ptr<TableHandlerManager> tableHandlerManager_;
    std::unique_ptr<FindContext> findContext_;
    std::unique_ptr<ClipContents> clipContents_;
    int copiedRunFormat_ = -1;
    int copiedParagraphFormat_ = -1;
    int typingKey_ = -1;

    bool displaySelection_ = true;
    bool displayCaret_ = true;
    bool displayComment_ = true;
};

}  // namespace qro_write_ctrl
