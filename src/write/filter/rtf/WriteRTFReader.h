#pragma once

#include <string_view>

#include "base/NonCopyable.h"
#include "write/filter/rtf/GroupStack.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/tokens/ControlWords.h"

namespace qro_filter {
class DocumentSession;
class FilterProgress;
}  // namespace qro_filter

namespace qro_write_filter {

// Reads an RTF file into the document of a session: gives each piece of it to the destination of
// its group.
class WriteRTFReader : public qro_base::NonCopyable {
public:
    WriteRTFReader(qro_filter::DocumentSession& session,
                   const qro_filter::FilterProgress& progress);

    // Answers how it ended, an IFilterListener::STATUS. The text of a damaged file is kept.
    int Read();

private:
    void BeginGroup();
    void EndGroup();
    void SkipGroup();
    int CloseGroups();

    void ReadBytes(std::string_view bytes);
    void ReadWord(const ControlWord& word);
    // Words that are part of the text.
    bool ReadCharacter(const ControlWord& word);
    void OpenDestination(const ControlWord& word);
    void HandOverText();

    qro_filter::DocumentSession& session_;
    GroupStack groups_;
    RTFContext context_;
    // The open groups from the one on that is being skipped. They stand in no stack.
    size_t skippedGroups_ = 0;
    // The word \rtf has come.
    bool isRTF_ = false;
};

}  // namespace qro_write_filter
