/*
 * Hands out a story's characters one by one up to an exclusive end, using the inherited MoveTo and
 * CheckState to pass through tables.
 */
#include "write/ctrl/readers/FullTextReader.h"

namespace qro_write_ctrl {

bool FullTextReader::Init(int start, int end) {
    run_ = nullptr;
    end_ = end;
    more_ = root_ && MoveTo(start);
    return root_;
}

bool FullTextReader::Read(int& pos, char16_t& code, int& nodeType) {
    qro_text_ctrl::CharInfo info;
    bool formatChanged = false;
    if (!more_ || !reader_.Read(info, nodeType, formatChanged))
        return false;
    code = static_cast<char16_t>(info.code);
    pos = info.pos;
    // Taken before CheckState, which may already move on to another run.
    run_ = reader_.GetRunNode();
    if (pos >= end_)
        return false;
    more_ = CheckState();
    return true;
}

}  // namespace qro_write_ctrl
