/*
 * Hands out a story's runs and tells where the paragraph format may change.
 */
#include "write/ctrl/readers/ParagraphFormatReader.h"

#include "text/nodes/ParagraphNode.h"

namespace qro_write_ctrl {

bool ParagraphFormatReader::Init(int pos) {
    return pos >= 0 && root_ && MoveTo(pos);
}

bool ParagraphFormatReader::Read(int& runStart, int& runLength, int& nodeType, bool& formatChanged,
                                 bool& paragraphChanged) {
    if (!reader_.ReadRun(runStart, runLength, nodeType, formatChanged))
        return false;
    const qro_text::CompositeNode* top = reader_.GetTop();
    const int format = reader_.GetParagraphNode()->GetFormatIndex();
    // The same index under another top node, such as the next cell, counts as a change; so does
    // the very first run, since lastTop_ starts as null.
    paragraphChanged = top != lastTop_ || format != lastFormat_;
    lastTop_ = top;
    lastFormat_ = format;
    return true;
}

}  // namespace qro_write_ctrl
