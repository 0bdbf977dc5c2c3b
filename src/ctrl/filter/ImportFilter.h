#pragma once

#include "base/NonCopyable.h"

namespace qro_common {
class Params;
}

namespace qro_filter {

class DocumentSession;
class IFilterListener;

// Reads one file into the document of a session.
class ImportFilter : public qro_base::NonCopyable {
public:
    // The file type code.
    virtual int GetType() = 0;
    // Keeps the session and the listener, which may be null, and reads what it needs from the
    // parameters of the open request: 0 path, 1 file type, 2 password, 3 text encoding, 4 storage
    // folder, 5 whether to read on a thread of its own.
    virtual void Init(DocumentSession* session, qro_common::Params* params,
                      IFilterListener* listener) = 0;
    // Reads the file, and tells the listener of the start, the steps and the end. Ends early with
    // IFilterListener::STOPPED when the session says so (DocumentSession::IsStopRequested).
    virtual bool DoFilter() = 0;
    virtual int GetStepTotal() = 0;
    virtual int GetDocId();
    virtual DocumentSession* GetDocumentSession() { return session_; }

    IFilterListener* GetFilterListener() const { return listener_; }

protected:
    // Both belong to others.
    DocumentSession* session_ = nullptr;
    IFilterListener* listener_ = nullptr;
};

}  // namespace qro_filter
