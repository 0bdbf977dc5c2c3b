#pragma once

#include <string>

#include "ctrl/ModuleNativeInterface.h"
#include "ctrl/NativeInterface.h"
#include "write/ctrl/session/WriteSessionLease.h"

namespace qro_write_ctrl {

// What the host may ask of word-processor documents alone. It keeps nothing of its own: queries
// read the session, commands run an action on it.
class WriteNativeInterface : public qro_ctrl::ModuleNativeInterface {
public:
    explicit WriteNativeInterface(qro_ctrl::NativeInterface& owner) : owner_(owner) {}

    qro_ctrl::ActionListeners& GetActionListeners(qro_ctrl::ActionContext& context,
                                                  int docId) override;
    int GetDocType() override { return 0; }
    int GetFileType(const char* path) override;
    bool IsLargeFile(const char* path, int fileType, int level) override;
    void OnActionEnded(qro_ctrl::ActionEvent& event,
                       qro_ctrl::INativeEventNotifier* notifier) override;

    // Commands.

    // Lays out at most `pageBudget` more pages; 0 means all.
    void Layout(int docId, bool async, int pageBudget);
    // Draws a page as wide as the given width, in pixels.
    bool DrawPage(int docId, qro_renderer::Canvas& canvas, int pageIndex, int mode, float width,
                  float height);
    bool InsertHyperlinkInfo(int docId, bool keepSelection, const std::u16string& target,
                             const std::u16string& tooltip, const std::u16string& text) override;
    bool UpdateHyperlinkInfo(int docId, bool keepText, const std::u16string& target,
                             const std::u16string& tooltip, const std::u16string& text) override;
    void DeleteHyperlink(int docId) override;

    // Pages and view.

    int GetTotalPageCount(int docId);
    // Where the page lies among the others, in twips; empty when there is no such page.
    qro_graphics::Rect GetPageBounds(int docId, int index);
    const qro_common::ScrollInfo* GetScrollInfo(int docId) override;
    // As ABGR.
    unsigned int GetDocumentColor(int docId) override;
    void SetDocumentViewBackgroundColor(int docId, unsigned int color) override;
    unsigned int GetDocumentViewBackgroundColor(int docId) override;
    // The zoom at which the pages are as wide as the view.
    float GetFittedZoomAtScreen(int docId) override;

    // The caret.

    void SetCaretBlink(int docId, bool blink) override;
    bool HasCaret(int docId) override;

    // These answer for the caret, or for the end of text that is being composed. The bounds are
    // pixels of the view, and empty for a caret that can't be seen.
    bool IsCaretVisible(int docId) override;
    qro_graphics::Rect GetCaretBounds(int docId) override;
    // What the last edit changed, with a margin; empty when everything has to be drawn again.
    qro_graphics::Rect GetModifiedBounds(int docId) override;

    // Nothing finds the hyperlink at a position yet.
    bool IsHyperlink(int /*docId*/) override { return false; }
    bool CheckHyperlink(int /*docId*/, float /*x*/, float /*y*/) override { return false; }
    bool GetHyperlinkInfo(int /*docId*/, bool /*readText*/,
                          qro_common::HyperlinkInfo& /*info*/) override {
        return false;
    }
    void VisitHyperlink(int /*docId*/) override {}

private:
    // Empty when the document isn't open.
    WriteSessionLease GetSession(int docId) const;

    qro_ctrl::NativeInterface& owner_;
    qro_ctrl::ActionListeners noListeners_;  // of documents that aren't open
};

}  // namespace qro_write_ctrl
