/*
 * Collects the shapes that a page shows. A scanner walks the page's layouts once, and its findings
 * stay with the page for later calls. FindShape then looks up the ids of the shapes found in the
 * document's drawing group container and appends the model shapes to the caller's list.
 */
#include "write/ctrl/layout/pages/PageLayout.h"

#include "drawing/model/Shape.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/ShapeLayoutScanInfo.h"
#include "write/ctrl/layout/floating/ShapeLayoutScanner.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

ShapeLayoutScanInfo& PageLayout::GetShapeLayoutScanInfo(PagedSession& session) {
    if (!shapeScanInfo_) {
        auto info = std::make_unique<ShapeLayoutScanInfo>();
        ShapeLayoutScanner scanner(*info, session);
        Scan(scanner);
        // Kept only after the scan has finished, so that a scan that throws leaves no half-filled
        // result for the next call.
        shapeScanInfo_ = std::move(info);
    }
    return *shapeScanInfo_;
}

void PageLayout::FindShape(PagedSession& session, std::vector<qro_drawing::Shape*>& shapes) {
    const ShapeLayoutScanInfo& info = GetShapeLayoutScanInfo(session);
    const auto& drawings = session.GetDocument()->GetDrawingGroupContainer();
    for (const ShapeLayoutScanInfo::InlineShape& item : info.GetInlineShapes())
        shapes.push_back(drawings.FindShape(item.shape->GetShapeId()));
    // Appends header and footer shapes before those of the body; within each group the ones with
    // behind set come last.
    for (const bool headerFooter : {true, false}) {
        for (const bool behind : {false, true}) {
            for (const auto& item : info.GetFloatingShapes(headerFooter, behind)) {
                const FloatingShapeLayout& layout = item->GetFloatingShapeLayout();
                if (auto* shape = drawings.FindShape(layout.GetShapeNode().GetShapeId()))
                    shapes.push_back(shape);
            }
        }
    }
}

}  // namespace qro_write_ctrl
