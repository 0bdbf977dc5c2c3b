#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "ctrl/actions/ActionEdit.h"
#include "ctrl/actions/IActionListener.h"
#include "write/ctrl/session/EditLock.h"
#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/story/WriteSelection.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// The beginning and the end of every change of a document. While it lives, no layout pass, drawing
// ahead or save runs, the pages are locked, and the selection names stories, not their copies on a
// page.
class EditScope : public qro_base::NonCopyable {
public:
    // Whether there are pages to edit on and a place to edit at.
    static bool CanBegin(const WriteDocumentSession& session);

    // The id under which the history keeps the change.
    EditScope(WriteDocumentSession& session, unsigned int actionId);
    // Without Finish: takes back what was recorded, restores the selection, and lets layout go on.
    ~EditScope() override;

    WriteDocumentSession& GetSession() const { return lock_.GetSession(); }
    // Takes the units of the change, in the order in which the model changed.
    qro_ctrl::ActionEdit& GetEdit() { return *edit_; }
    // The selection with which the change began.
    const WriteSelection& GetOldSelection() const { return oldSelection_; }
    // How the pages follow; changed by whoever needs it otherwise.
    RelayoutOptions& GetOptions() { return options_; }
    // An event with two values for the host, sent once the pages show the change.
    void NotifyLater(unsigned int code, int first = 0, int second = 0);
    // The same, also when the change is taken back.
    void NotifyAnyway(unsigned int code);

    // Records the change as one step of the history, lays out what it touched, and tells the host.
    void Finish(qro_ctrl::ActionListeners& listeners);

private:
    struct Notice {
        unsigned int code;
        int first;
        int second;
        bool always;
    };

    void TakeBack();
    void SendNotices(qro_ctrl::ActionListeners& listeners) const;

    EditLock lock_;
    std::unique_ptr<qro_ctrl::ActionEdit> edit_;
    WriteSelection oldSelection_;
    RelayoutOptions options_;
    std::vector<Notice> notices_;
};

}  // namespace qro_write_ctrl
