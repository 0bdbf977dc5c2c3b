#pragma once

#include <jni.h>

#include <mutex>

#include "platform/jni/AndroidNativeInterface.h"
#include "write/WriteActionContext.h"
#include "write/ctrl/session/WriteSessionLease.h"

namespace qro_ni {

// Keeps a document open and its layout still. Needed where the engine answers with pointers into
// the document: until the host's record is written.
class OpenDocument {
public:
    explicit OpenDocument(jint docId)
        : session_(g_ani.GetActionContext(qro_write_ctrl::WriteActionContext::DOCUMENT_TYPE)
                       ->Acquire(static_cast<unsigned int>(docId))) {
        if (session_)
            lock_ = std::unique_lock(session_->GetLayoutTreeMutex());
    }

    explicit operator bool() const { return static_cast<bool>(session_); }
    qro_write_ctrl::WriteDocumentSession& operator*() const { return *session_; }
    qro_write_ctrl::WriteDocumentSession* operator->() const { return session_.Get(); }

private:
    const qro_write_ctrl::WriteSessionLease session_;
    std::unique_lock<std::recursive_mutex> lock_;  // let go of before the session
};

}  // namespace qro_ni
