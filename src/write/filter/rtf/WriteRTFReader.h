#pragma once

#include "base/NonCopyable.h"

namespace qro_filter {
class DocumentSession;
class FilterProgress;
}  // namespace qro_filter

namespace qro_write_filter {

// Reads an RTF file into the document of a session. No control word is known yet: every file ends
// as one that can't be read, and the document stays empty.
class WriteRTFReader : public qro_base::NonCopyable {
public:
    WriteRTFReader(qro_filter::DocumentSession& session, const qro_filter::FilterProgress& progress)
        : session_(session), progress_(progress) {}

    // Answers how it ended, an IFilterListener::STATUS.
    int Read();

private:
    qro_filter::DocumentSession& session_;
    const qro_filter::FilterProgress& progress_;
};

}  // namespace qro_write_filter
