#pragma once

#include <atomic>
#include <mutex>

#include "ctrl/DocumentSession.h"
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

    // Guards the changes of the layout status.
    std::mutex& GetLayoutStatusMutex() { return layoutStatusMutex_; }
    // Guards the layout tree. No event is sent, and no worker waited for, while it is held.
    std::recursive_mutex& GetLayoutTreeMutex() { return layoutTreeMutex_; }

private:
    NativeInterface& owner_;
    std::atomic<Mode> mode_;
    bool typing_ = false;
    std::mutex layoutStatusMutex_;
    std::recursive_mutex layoutTreeMutex_;
    UndoManager mainUndoManager_;
    UndoManager previewUndoManager_;
    UndoManager* undoManager_ = &mainUndoManager_;
    ActionListeners listeners_;
};

}  // namespace qro_ctrl
