#pragma once

#include <atomic>
#include <mutex>

#include "ctrl/DocumentSession.h"
#include "ctrl/TurnMutex.h"
#include "ctrl/actions/IActionListener.h"
#include "ctrl/actions/UndoManager.h"

namespace qro_ctrl {

class IDocumentView;
class NativeInterface;

// An open document, as actions see it: with its listeners, its history and its locks.
class ModuleDocumentSession : public qro_filter::DocumentSession, public IActionListener {
public:
    enum Mode : int {
        EDITING = 1,
        OUTPUT = 2  // drawn without selection, caret and other marks of the editor
    };

    ModuleDocumentSession(int id, const std::string& path, qro_common::Document* document,
                          NativeInterface& owner, Mode mode = EDITING);

    // Made on first use, never null.
    virtual IDocumentView* GetDocumentView() = 0;
    virtual void StopBackgroundJob() {}
    virtual void PauseBackgroundJob() {}
    virtual void ResumeBackgroundJob() {}
    void OnActionEnded(ActionEvent& /*event*/) override {}
    virtual void UpdateChartImage(int shapeId) = 0;
    virtual bool CanDocumentBePreviewed() { return false; }
    virtual void SetDisplaySelection(bool display) = 0;
    virtual void SetDisplayCaret(bool display) = 0;
    virtual void SetDisplayComment(bool display) = 0;

    // Who hears the events of this document: the session itself first. All listeners are added
    // before the first worker starts.
    ActionListeners& GetActionListeners() { return listeners_; }
    void AddActionListener(IActionListener* listener) { listeners_.push_back(listener); }
    // Removes every occurrence.
    void RemoveActionListener(IActionListener* listener) { listeners_.remove(listener); }

    // The history that actions record into. The host turns to the preview history before it tries
    // changes out.
    UndoManager& GetUndoManager() { return *undoManager_; }
    UndoManager& GetMainUndoManager() { return mainUndoManager_; }
    UndoManager& GetPreviewUndoManager() { return previewUndoManager_; }
    bool IsPreviewUndoMode() const { return undoManager_ == &previewUndoManager_; }
    void SetPreviewUndoMode() { SetUndoMode(true); }
    // Previewed changes that still stand when the preview ends become one step of the main history;
    // what was undone in it is forgotten.
    void SetUndoMode(bool preview);
    // Back to the main history. With `keep`, nothing can be redone there even if no change stands.
    void SetMainUndoMode(bool keep);

    Mode GetMode() const { return mode_; }
    void SetMode(Mode mode) { mode_ = mode; }
    // Whether typed text continues the edit before it.
    bool IsTyping() const { return typing_; }
    void SetTyping(bool typing) { typing_ = typing; }
    NativeInterface& GetNativeInterface() const { return owner_; }

    // The locks of a document, in the order in which a thread takes them:
    //
    // 1. The turn of a command that edits or selects. It lasts as long as the command, also while
    //    the host hears of events.
    // 2. The guard of an export or of a change, which exclude each other.
    // 3. The lock that keeps layout passes from starting. Its holder waits for the running pass.
    // 4. The layout-tree mutex. No event is sent, and no worker waited for, while it is held.
    // 5. All others. They are held for a moment in which nothing else is called.
    //
    // Whoever holds one may wait for the workers below: a command for exports, an export for layout
    // passes. A worker that hears of its own events as a listener (IsAwaited) therefore never waits
    // for one of the first three: it gets what is free, or is refused.

    // Commands that edit or select come one after the other, so that what they have looked at still
    // stands when they go on; drawing and scrolling don't wait for them. Empty when somebody else
    // has his turn, and the thread is awaited or inside a command of another document.
    [[nodiscard]] std::unique_lock<TurnMutex> TakeTurn();
    // Guards the changes of the layout status.
    std::mutex& GetLayoutStatusMutex() { return layoutStatusMutex_; }
    // Guards the layout tree, the selection and the history.
    std::recursive_mutex& GetLayoutTreeMutex() { return layoutTreeMutex_; }

private:
    NativeInterface& owner_;
    std::atomic<Mode> mode_;
    bool typing_ = false;
    TurnMutex turnMutex_;
    std::mutex layoutStatusMutex_;
    std::recursive_mutex layoutTreeMutex_;
    UndoManager mainUndoManager_;
    UndoManager previewUndoManager_;
    UndoManager* undoManager_ = &mainUndoManager_;
    ActionListeners listeners_;
};

}  // namespace qro_ctrl
