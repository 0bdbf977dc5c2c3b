/*
 * Equips a layout context for its pass: the constructor gives the shape context what it needs to
 * resolve formats and lay out text boxes, the header and footer builder follows on demand, and
 * AdoptSettings copies values from a calling context.
 */
#include "write/ctrl/layout/LayoutContext.h"

#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/ctrl/layout/LayoutContext.h"
#include "write/ctrl/layout/floating/WriteShapeTextBoxLayoutBuilder.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

LayoutContext::LayoutContext(PagedSession& session, Mode mode) : ParagraphContext(session, mode) {
    GetShapeLayoutContext().SetFormatResolveHandler(new qro_drawing_ctrl::FormatResolveHandler(
        GetDocument().GetDrawingGroupContainer().GetFormatManager(),
        GetDocument().GetThemeManager()));
    // The builder is handed this very context. The base classes are complete by now, so their
    // accessors can be used here.
    GetShapeLayoutContext().SetTextBoxLayoutBuilder(new WriteShapeTextBoxLayoutBuilder(*this));
}

// Defined here because the header only declares HeaderFooterLayoutBuilder, and unique_ptr needs
// the complete type to delete it.
LayoutContext::~LayoutContext() = default;

HeaderFooterLayoutBuilder& LayoutContext::GetHeaderFooterLayoutBuilder() {
    if (!headerFooterBuilder_)
        headerFooterBuilder_ = std::make_unique<HeaderFooterLayoutBuilder>(GetSession());
    return *headerFooterBuilder_;
}

// Copies once; later changes in the caller don't follow. Listeners, page budget, target position
// and the stacks stay this context's own.
void LayoutContext::AdoptSettings(const LayoutContext& caller) {
    mode = caller.mode;
    pausePollInterval = caller.pausePollInterval;
    gridType = caller.gridType;
    gridLinePitch = caller.gridLinePitch;
    gridCharPitch = caller.gridCharPitch;
    pageNumber = caller.pageNumber;
    isOddPage = caller.isOddPage;
    pageBodyHeight = caller.pageBodyHeight;
}

}  // namespace qro_write_ctrl
