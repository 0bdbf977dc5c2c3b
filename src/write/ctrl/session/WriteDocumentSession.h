#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "ctrl/ModuleDocumentSession.h"
#include "write/ctrl/render/DrawingCacheRequester.h"
#include "write/ctrl/session/FormattingMarks.h"
#include "write/ctrl/session/LayoutChanges.h"
#include "write/ctrl/session/LayoutThread.h"
#include "write/ctrl/session/WriteDocumentView.h"
#include "write/ctrl/session/WriteSelection.h"
#include "write/model/Document.h"

namespace qro_write_ctrl {

class ClipContents;
class FindContext;
class FormatContext;
class HeaderFooterInstanceManager;
class NumberingContext;
class TableHandlerManager;

// An open document of the word processor: with its view, its selection and its background layout.
class WriteDocumentSession : public qro_ctrl::ModuleDocumentSession {
public:
    // Takes ownership of the document, which must be a qro_write::Document.
    WriteDocumentSession(int documentId, const std::string& path, qro_common::Document* document,
                         qro_ctrl::NativeInterface& facade);
    ~WriteDocumentSession() override;

    int GetDocumentType() override { return 0; }
    qro_write::Document* GetDocument() override {
        return static_cast<qro_write::Document*>(ModuleDocumentSession::GetDocument());
    }
    WriteDocumentView* GetDocumentView() override { return &view_; }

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
    LayoutStatus GetLayoutStatus() const { return layoutThread_.GetStatus(); }
    void SetLayoutStatus(LayoutStatus status) { layoutThread_.SetStatus(status); }
    static const char* GetLayoutStatusName(LayoutStatus status);
    // The pages of the last complete layout, which fields show.
    int GetPageCount() const { return pageCount_; }
    void SetPageCount(int count) { pageCount_ = count; }

    // What the pages don't show yet.
    LayoutChanges& GetLayoutChanges() { return layoutChanges_; }

    // Draws the pictures and effects of shapes ahead.
    DrawingCacheRequester& GetDrawingCacheRequester() { return drawingCacheRequester_; }

    // What layout and editing keep for the stories.

    HeaderFooterInstanceManager* GetHeaderFooterInstanceManager() const {
        return headerFooterInstanceManager_.get();
    }
    // How the lists of a story count; made on first use. A negative id is the main story.
    NumberingContext* GetNumberingContext(int storyId);
    void RemoveNumberingContext(int storyId);

    // What is selected.

    WriteSelection& GetSelection() { return selection_; }
    const WriteSelection& GetSelection() const { return selection_; }
    // The selection of the body while a header or footer is being edited.
    WriteSelection& GetSavedSelection() { return savedSelection_; }
    // The formats there.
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

    FormattingMarks& GetFormattingMarks() { return formattingMarks_; }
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
    WriteDocumentView view_;
    DrawingCacheRequester drawingCacheRequester_;
    std::atomic<int> pageCount_ = 0;
    LayoutChanges layoutChanges_;

    const std::unique_ptr<HeaderFooterInstanceManager> headerFooterInstanceManager_;
    std::mutex numberingMutex_;  // guards the map, not the contexts
    std::map<int, std::unique_ptr<NumberingContext>> numberingContexts_;

    WriteSelection selection_;
    WriteSelection savedSelection_;
    const std::unique_ptr<FormatContext> formatContext_;
    const std::unique_ptr<TableHandlerManager> tableHandlerManager_;
    std::unique_ptr<FindContext> findContext_;
    std::unique_ptr<ClipContents> clipContents_;
    int copiedRunFormat_ = -1;
    int copiedParagraphFormat_ = -1;
    int typingKey_ = -1;

    FormattingMarks formattingMarks_;
    bool displaySelection_ = true;
    bool displayCaret_ = true;
    bool displayComment_ = true;
};

}  // namespace qro_write_ctrl
