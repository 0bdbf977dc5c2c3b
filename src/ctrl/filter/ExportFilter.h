#pragma once

#include <memory>
#include <string>

#include "base/NonCopyable.h"
#include "ctrl/IBitmapBuilder.h"

namespace qro_filter {

class DocumentSession;
class IFilterListener;

// Writes the document of a session into one file.
class ExportFilter : public qro_base::NonCopyable {
public:
    // Keeps the session, the path and the listener, and adopts the bitmap builder; the builder and
    // the listener may be null.
    void Init(DocumentSession* session, IBitmapBuilder* bitmapBuilder, std::string path,
              IFilterListener* listener);
    // Writes the file, and tells the listener of the start, the steps and the end. When it fails,
    // the file stays as it was.
    virtual bool DoFilter() = 0;
    virtual int GetStepTotal() = 0;
    virtual int GetDocId();
    virtual DocumentSession* GetDocumentSession() { return session_; }
    virtual const std::string& GetFilePath() { return path_; }

    IFilterListener* GetFilterListener() const { return listener_; }

protected:
    // Both belong to others.
    DocumentSession* session_ = nullptr;
    IFilterListener* listener_ = nullptr;
    std::unique_ptr<IBitmapBuilder> bitmapBuilder_;
    std::string path_;
};

}  // namespace qro_filter
