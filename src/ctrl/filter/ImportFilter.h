#pragma once

#include "base/NonCopyable.h"
#include "ctrl/filter/ImportRequest.h"

namespace qro_common {
class Params;
}

namespace qro_filter {

class DocumentSession;
class FilterProgress;
class IFilterListener;

// Reads one file into the document of a session.
class ImportFilter : public qro_base::NonCopyable {
public:
    // The file type code.
    virtual int GetType() = 0;
    // Keeps the session and the listener, which may be null. The parameters are those of the open
    // request, or null: 0 path, 1 file type, 2 password, 3 text encoding, 4 storage folder,
    // 5 whether to read on a thread of its own.
    void Init(DocumentSession* session, const qro_common::Params* params,
              IFilterListener* listener);
    // Reads the file, and tells the listener of the start, the steps and the end. False when the
    // document isn't what the file holds.
    virtual bool DoFilter();
    virtual int GetStepTotal() = 0;
    virtual int GetDocId();
    virtual DocumentSession* GetDocumentSession() { return session_; }

    IFilterListener* GetFilterListener() const { return listener_; }

protected:
    // Reads the session's file, and completes the document when that succeeds. Answers how it
    // ended, an IFilterListener::STATUS; after a request to stop, the frame says STOPPED.
    virtual int Read(const ImportRequest& request, const FilterProgress& progress) = 0;

    // Both belong to others.
    DocumentSession* session_ = nullptr;
    IFilterListener* listener_ = nullptr;

private:
    ImportRequest request_;
};

}  // namespace qro_filter
