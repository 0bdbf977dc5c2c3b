#pragma once

#include <atomic>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "ctrl/actions/IActionListener.h"
#include "ctrl/actions/PackParams.h"
#include "ctrl/filter/IFilterListener.h"

namespace qro_base {
class IResourceLoader;
}
namespace qro_common {
struct Position;
}
namespace qro_renderer {
class Canvas;
}

namespace qro_ctrl {

class ActionContext;
class INativeEventNotifier;
class SessionLease;
class ModuleNativeInterface;

// The host's one entrance to what all kinds of documents have in common. It sends commands to the
// module of a document, and tells the host what actions, filters and workers report.
//
// Modules are registered before the first command, by their module type. A command for a document
// or a module that doesn't exist changes nothing and answers false, 0 or null.
class NativeInterface : public IActionListener, public qro_filter::IFilterListener {
public:
    NativeInterface();
    NativeInterface(const NativeInterface&) = delete;
    NativeInterface& operator=(const NativeInterface&) = delete;

    // A new loader that the caller owns; null when the platform has none.
    virtual qro_base::IResourceLoader* CreateResourceLoader() = 0;

    // Modules. The interface owns what is registered until it is deregistered; an entry that is
    // replaced is neither deleted nor detached.

    void RegisterActionContext(int type, ActionContext* context);
    ActionContext* DeregisterActionContext(int type);
    ActionContext* GetActionContext(int type) const;
    void RegisterModuleNativeInterface(int type, ModuleNativeInterface* facade);
    ModuleNativeInterface* DeregisterModuleNativeInterface(int type);
    ModuleNativeInterface* GetModuleNativeInterface(int type) const;
    // Closes the documents that are still open and deletes all modules. The last call.
    void Exit();

    // Belongs to the platform; null until the host can be reached.
    INativeEventNotifier* GetEventNotifier() const { return notifier_; }
    void SetEventNotifier(INativeEventNotifier* notifier) { notifier_ = notifier; }

    // The interface alone, for commands that have no document yet.
    ActionListeners& GetActionListeners() { return listeners_; }
    // The listeners of a document; the interface alone when it isn't open.
    ActionListeners& GetActionListeners(ActionContext& context, int docId);

    // Runs an action of a module on a document: the document id becomes parameter 0, the values
    // follow in their order.
    template <typename... Values>
    bool Run(int type, unsigned int actionId, int docId, const Values&... values) {
        qro_common::Params params = packParams(docId, values...);
        return RunAction(type, actionId, docId, params);
    }

    // Settings of the process.

    // How many imports have ended, successfully or not.
    int GetDocumentOpenCount() const { return documentOpenCount_; }
    void ToggleOverwriteMode();
    bool IsOverwriteMode() const;
    void SetInputLanguage(const std::string& languageTag);
    void SetInputLanguageCode(unsigned short languageId);

    // Commands that carry a document through its life.

    // The new document's id reaches the host with event 44. Null strings count as empty.
    void Open(int type, const char* path, const char* password, int fileType,
              const char* textEncoding, const char* storageFolder, bool async);
    void Save(int type, int docId, const char* path, int format);
    void Close(int type, int docId);
    bool Password(int type, int docId, const std::u16string& password, int mode);
    // In pixels.
    void Draw(int type, int docId, qro_renderer::Canvas& canvas, float clipX, float clipY,
              float clipWidth, float clipHeight, float viewWidth, float viewHeight);
    bool MoveBy(int type, int docId, float dx, float dy);
    void MoveTo(int type, int docId, float x, float y);
    bool InformPosition(int type, int docId, float x, float y, bool first, bool second, bool third);
    void SelectPosition(int type, int docId);
    void ChangeZoom(int type, int docId, float zoom);
    // The list starts with the document id.
    bool PasteContents(int type, qro_common::Params& params);
    // Tells all open documents.
    void OnSizeChanged(int width, int height);

    // Queries.

    // Empty when the document isn't open, never null. Valid until the title changes.
    const char* GetTitle(int type, int docId) const;
    // Appends the names of the document's fonts, or those of the system for font source 0. The
    // strings belong to the font manager.
    void GetFontNames(int type, int docId, int fontSource, std::vector<const char*>& names) const;
    // 1 when the document isn't open.
    float GetZoom(int type, int docId) const;
    // The record belongs to the view.
    const qro_common::Position* GetPosition(int type, int docId) const;
    unsigned int GetDocumentColor(int type, int docId) const;
    void SetDocumentViewBackgroundColor(int type, int docId, unsigned int color);
    unsigned int GetDocumentViewBackgroundColor(int type, int docId) const;
    float GetFittedZoomAtScreen(int type, int docId) const;
    bool IsLargeFile(int type, const char* path, int fileType, int level) const;

    // What the host asks of a session.

    void StopBackgroundJob(int type, int docId);
    void PauseBackgroundJob(int type, int docId);
    void ResumeBackgroundJob(int type, int docId);
    void RequestStopFiltering(int type, int docId);
    void SetMode(int type, int docId, int mode);
    void UpdateChart(int type, int docId, int chartIndex);
    bool CanDocumentBePreviewed(int type, int docId) const;
    void SetDisplaySelection(int type, int docId, bool display);
    void SetDisplayCaret(int type, int docId, bool display);
    void SetDisplayComment(int type, int docId, bool display);
    int GetUndoCount(int type, int docId) const;
    // A new list that the caller deletes, with its names; null when there is nothing to undo.
    std::vector<std::pair<int, const std::u16string*>>* GetUndoableActionEditList(int type,
                                                                                  int docId) const;
    void SetPreviewUndoMode(int type, int docId);
    bool IsPreviewUndoMode(int type, int docId) const;
    void SetMainUndoMode(int type, int docId, bool keep);
    void SetUndoMode(int type, int docId, bool preview);

    // What others report. Without a notifier no action event goes any further.

    void OnActionStarted(ActionEvent& event) override;
    void OnActionProcessing(ActionEvent& event) override;
    void OnActionEnded(ActionEvent& event) override;
    void NotifyModuleActionEnded(ActionEvent& event);
    void OnFilterStarted(int moduleType, int docId, int stepTotal, int kind) override;
    void OnFiltering(int moduleType, int docId, int step, int kind) override;
    void OnFilterEnded(int moduleType, int docId, int kind, int status) override;

private:
    SessionLease GetSession(int type, int docId) const;
    SessionLease GetUnreadySession(int type, int docId) const;
    bool RunAction(int type, unsigned int actionId, int docId, qro_common::Params& params);
    // Sends an event of a filter to the listeners of its document.
    void NotifyListeners(ActionEvent& event);

    std::atomic<int> documentOpenCount_ = 0;
    ActionListeners listeners_;
    INativeEventNotifier* notifier_ = nullptr;
    std::map<int, ActionContext*> contexts_;
    std::map<int, ModuleNativeInterface*> facades_;
};

}  // namespace qro_ctrl
