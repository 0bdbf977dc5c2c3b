#pragma once

#include "base/NonCopyable.h"

namespace qro_filter {
class DocumentSession;
}

namespace qro_write_filter {

class RTFImportFilter;

// Reads an RTF file into the document of a session. No control word is known yet: every file ends
// as one that can't be read, and the document stays empty.
class WriteRTFReader : public qro_base::NonCopyable {
public:
    explicit WriteRTFReader(qro_filter::DocumentSession& session) : session_(session) {}

    // Opens the session's file.
    void Initialize();
    // The bytes still to be read.
    unsigned long Available() const { return available_; }
    bool Read();
    // An IFilterListener::STATUS.
    int GetEndStatus() const { return endStatus_; }
    // The filter that hears of the progress; not owned.
    void SetFilter(RTFImportFilter* filter) { filter_ = filter; }

private:
    qro_filter::DocumentSession& session_;
    RTFImportFilter* filter_ = nullptr;
    unsigned long available_ = 0;
    int endStatus_ = 0;
};

}  // namespace qro_write_filter
