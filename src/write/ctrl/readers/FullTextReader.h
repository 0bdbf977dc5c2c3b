#pragma once

#include "write/ctrl/readers/StoryReader.h"

namespace qro_write_ctrl {

// The characters of a part of a story, with the text of its tables.
class FullTextReader final : public StoryReader {
public:
    using StoryReader::StoryReader;

    // The end is exclusive. False when the story doesn't exist.
    bool Init(int start, int end);
    // False at the end.
    bool Read(int& pos, char16_t& code, int& nodeType);

    // Of the character that was read last.
    qro_text::Node* GetRunNode() const { return run_; }

private:
    int end_ = 0;
    qro_text::Node* run_ = nullptr;
    bool more_ = false;
};

}  // namespace qro_write_ctrl
