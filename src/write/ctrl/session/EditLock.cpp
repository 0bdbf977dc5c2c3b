#include "write/ctrl/session/EditLock.h"

#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

bool EditLock::CanTake(const WriteDocumentSession& session) {
    return !session.IsImporting() && !session.IsClosing() && !session.IsAwaited();
}

EditLock::EditLock(WriteDocumentSession& session) : session_(session), reserve_(std::in_place) {
    // An export may lay pages out, so it must have ended before layout is held back.
    change_.emplace(session, WriteDocumentSession::CHANGE);
    CheckBackgroundLayouting(&session);
    layoutHold_ = session.GetLayoutThread().Hold();
    pages_ = std::unique_lock(session.GetLayoutTreeMutex());
    // The screen may have asked for more meanwhile.
    session.GetDrawingCacheRequester().Stop();
    oldParagraph_.emplace(session);
}

void EditLock::Release() {
    if (pages_.owns_lock())
        pages_.unlock();
    if (layoutHold_.owns_lock())
        layoutHold_.unlock();
    change_.reset();
    reserve_.reset();
}

}  // namespace qro_write_ctrl
