/*
 * Carries one change of a document from the lock to the history. The constructor locks, adjusts
 * the selection and remembers it; the caller then records units in edit_. Finish moves edit_ out
 * and hands it to the history, while a destructor that still finds edit_ set undoes it instead.
 * Both ways end by releasing the pages, with or without a new layout, and then sending the
 * notices.
 */
#include "write/ctrl/editing/edits/EditScope.h"

#include <exception>
#include <mutex>
#include <new>
#include <utility>

#include "base/Log.h"
#include "ctrl/actions/ActionEvent.h"
#include "write/ctrl/editing/edits/SelectionUndo.h"
#include "write/ctrl/editing/edits/TypedUnits.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/navigation/MathRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/WholeCharacters.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// No file can hold half of an equation or of a character, as a change at such a place would leave.
void keepSelectedTextWhole(WriteDocumentSession& session) {
    WriteSelection& selection = session.GetSelection();
    const qro_write::Document& document = *session.GetDocument();
    const Range* focus = selection.GetFocusRange();
    const qro_write::Story* story = focus ? document.GetStory(focus->storyId) : nullptr;
    if (!story || selection.GetType() != WriteSelection::TEXT)
        return;
    const qro_text::CompositeNode& root = *story->GetRootNode();
    Range range = *focus;
    // low and high refer into range itself, so a selection made backwards keeps its direction:
    // with start 9 and end 4, low is end and high is start. For a caret, low takes the value of
    // high, so it stays empty and moves behind the character.
    int& low = range.start <= range.end ? range.start : range.end;
    int& high = range.start <= range.end ? range.end : range.start;
    high = findCharacterEnd(root, high);
    low = focus->IsEmpty() ? high : findCharacterStart(root, low);
    KeepEquationsWhole(range, document);
    if (!(range == *focus))
        selectRange(selection, range);
}

}  // namespace

bool EditScope::CanBegin(const WriteDocumentSession& session) {
    auto& opened = const_cast<WriteDocumentSession&>(session);
    // The background replaces the copies of headers, and selects in the new ones.
    const std::lock_guard lock(opened.GetLayoutTreeMutex());
    const Range* focus = session.GetSelection().GetFocusRange();
    return EditLock::CanTake(session) && focus && opened.GetDocument()->GetStory(focus->storyId) &&
           opened.GetDocumentView()->GetPageFlowLayout();
}

EditScope::EditScope(WriteDocumentSession& session, unsigned int actionId)
    : lock_(session),
      edit_(std::make_unique<qro_ctrl::ActionEdit>(static_cast<int>(actionId), nullptr)) {
    // The order matters: the selection must name the original story before its text is looked up
    // there, and it is remembered only after both adjustments, so undoing returns to the adjusted
    // one.
    adjustHeaderFooterInstanceToOriginalStoryId(session, session.GetSelection());
    keepSelectedTextWhole(session);
    oldSelection_ = session.GetSelection();
    // What is typed next is a step of its own.
    session.SetTyping(false);
    session.SetTypingKey(-1);
}

EditScope::~EditScope() {
    if (!edit_)
        return;
    // An exception leaving a destructor would end the program, so it is logged here. The lock is
    // still held, as members are destroyed after this body.
    try {
        TakeBack();
    } catch (const std::exception& error) {
        qro_base::Log(qro_base::LogPriority::Error, "QRO-EDIT", "A change was not taken back: %s",
                      error.what());
    }
}

void EditScope::TakeBack() {
    WriteDocumentSession& session = GetSession();
    // Asked before Undo, because undoing may itself add layout changes, as DocPropertiesEdit does.
    const bool isUntouched = edit_->GetEditCount() == 0 && session.GetLayoutChanges().IsEmpty();
    try {
        edit_->Undo();
        edit_.reset();
        session.GetSelection() = oldSelection_;
    } catch (const std::bad_alloc&) {
        // It stands as it was, so that it can be undone later.
        session.GetUndoManager().AddEdit(edit_.release());
    }
    if (isUntouched) {
        leavePages(lock_, session.GetActionListeners());
    } else {
        RelayoutOptions options;
        options.moveCaret = false;
        // Whoever ran out of memory tells the host himself.
        options.tellsShortage = std::uncaught_exceptions() == 0;
        Relayout2(lock_, session.GetActionListeners(), nullptr, options);
    }
    std::erase_if(notices_, [](const Notice& notice) { return !notice.always; });
    SendNotices(session.GetActionListeners());
}

void EditScope::NotifyLater(unsigned int code, int first, int second) {
    notices_.push_back({code, first, second, false});
}

void EditScope::NotifyAnyway(unsigned int code) {
    notices_.push_back({code, 0, 0, true});
}

void EditScope::Finish(qro_ctrl::ActionListeners& listeners) {
    WriteDocumentSession& session = GetSession();
    // With edit_ empty from here on, the destructor won't take the change back, even if a later
    // step throws.
    std::unique_ptr<qro_ctrl::ActionEdit> edit = std::move(edit_);
    // What only selected something is no step of the history.
    if (edit->GetEditCount() == 0)
        edit.reset();
    else
        edit->AddEdit(new SelectionUndo(session, oldSelection_, session.GetSelection()));
    // When the typing before it has absorbed this change, no step of its own is added, but the
    // pages are still brought up to date below.
    if (edit && takeOverTyping(session.GetUndoManager(), *edit))
        edit.reset();
    // Without a new layout the history gets the step here; otherwise Relayout2 receives it, null
    // if there is none.
    if (options_.keepsPages) {
        if (edit)
            session.GetUndoManager().AddEdit(edit.release());
        leavePages(lock_, listeners);
    } else {
        Relayout2(lock_, listeners, std::move(edit), options_);
    }
    SendNotices(listeners);
}

void EditScope::SendNotices(qro_ctrl::ActionListeners& listeners) const {
    WriteDocumentSession& session = GetSession();
    for (const Notice& notice : notices_) {
        qro_ctrl::ActionEvent event(notice.code, session.GetDocumentType(),
                                    session.GetDocumentId());
        // The notices are const in this method and AddInt32 gets pointers to plain ints, so copies
        // are passed that live until the event is sent.
        int first = notice.first;
        int second = notice.second;
        event.AddInt32(&first);
        event.AddInt32(&second);
        qro_ctrl::notifyActionEnded(event, listeners);
    }
}

}  // namespace qro_write_ctrl
