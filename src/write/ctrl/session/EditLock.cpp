#include "write/ctrl/session/EditLock.h"

#include "write/ctrl/session/Relayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

bool EditLock::CanTake(const WriteDocumentSession& session) {
    const auto work = session.GetThreadWork();
    return !session.IsImporting() && !session.IsClosing() &&
           (!work || *work == WriteDocumentSession::HOST);
}

EditLock::EditLock(WriteDocumentSession& session) : session_(session), reserve_(std::in_place) {
    // An export may lay pages out, so it must have ended before layout is held back.
    do {
        if (layoutHold_.owns_lock())
            layoutHold_.unlock();
        CheckBackgroundLayouting(&session);
        layoutHold_ = session.GetLayoutThread().Hold();
    } while (session.HasWorker(WriteDocumentSession::EXPORT));
    pages_ = std::unique_lock(session.GetLayoutTreeMutex());
    oldParagraph_.emplace(session);
}

void EditLock::Release() {
    if (pages_.owns_lock())
        pages_.unlock();
    if (layoutHold_.owns_lock())
        layoutHold_.unlock();
    reserve_.reset();
}

}  // namespace qro_write_ctrl
