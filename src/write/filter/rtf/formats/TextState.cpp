/*
 * Makes the frame that each new ParagraphState starts with: automatic wrap, and no alignment that
 * would compete with its numbers.
 */
#include "write/filter/rtf/formats/TextState.h"

#include "write/model/formats/AnchorValue.h"

namespace qro_write_filter {

qro_write::Frame ParagraphState::MakeFrame() {
    using qro_write::AnchorValue;
    using qro_write::Frame;
    Frame frame;
    frame.SetWrap(Frame::WRAP_AUTOMATIC);
    frame.SetXAlignment(AnchorValue::X_NONE);
    frame.SetYAlignment(AnchorValue::Y_NONE);
    return frame;
}

}  // namespace qro_write_filter
