#pragma once

#include "base/NonCopyable.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/floating/LineSplitter.h"

namespace qro_write_ctrl {

class LayoutContext;

// Lays out the pages of a document that aren't laid out yet.
class PageFlowLayoutBuilder : public qro_base::NonCopyable {
public:
    // Goes on behind the view's last page. RESULT_END when the document is laid out, or its session
    // is closing; RESULT_STOPPED when the page budget is used up before.
    LayoutResult Layout(LayoutContext& context);

private:
    class Pass;

    LineSplitter lineSplitter_;
};

}  // namespace qro_write_ctrl
