/*
 * Fills a ShapeLayoutScanInfo while the base class walks the layouts of a page. Floating shapes
 * arrive as layouts in ScanStarted, inline ones as characters in OnCharacterReaded. What
 * ScanStarted notes at a page, its origin or that it is a header or footer page, decides where a
 * later floating shape is measured from and in which list it goes, so a page has to be met before
 * its shapes.
 */
#include "write/ctrl/layout/floating/ShapeLayoutScanner.h"

#include "drawing/ctrl/layout/ShapeLayout.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/floating/ShapeLayoutScanInfo.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;
using qro_write::ShapePositionValue;

// Passes over a text or paragraph whose flag isn't set, so its inline shapes are found only if
// layout has set the flags.
bool ShapeLayoutScanner::Check(qro_ctrl::AbstractLayout& layout) {
    switch (layout.GetType()) {
        case LayoutType::TEXT:
            return static_cast<const WriteTextLayout&>(layout).HasFlag(
                WriteTextLayout::HAS_INLINE_SHAPE);
        case LayoutType::PARAGRAPH:
            return static_cast<const ParagraphLayout&>(layout).HasFlag(
                ParagraphLayout::HAS_INLINE_OBJECT);
        default:
            return true;
    }
}

void ShapeLayoutScanner::ScanStarted(qro_ctrl::AbstractLayout& layout) {
    // The base class goes first: by then GetLayoutX and GetLayoutY include the layout's own
    // offset, which AddFloatingShapeLayout takes off again.
    WriteLayoutScanner::ScanStarted(layout);
    if (layout.GetType() == LayoutType::PAGE) {
        // A header or footer page leaves the origin as it is, so its shapes are measured from the
        // page noted before.
        if (static_cast<const PageLayout&>(layout).HasFlag(PageLayout::HEADER_FOOTER_PAGE))
            inHeaderFooter_ = true;
        else
            pageOrigin_ = {layout.GetX(), layout.GetY()};
    } else if (layout.GetType() == LayoutType::FLOATING_SHAPE) {
        AddFloatingShapeLayout(static_cast<FloatingShapeLayout&>(layout));
    }
}

void ShapeLayoutScanner::ScanEnded(qro_ctrl::AbstractLayout& layout) {
    WriteLayoutScanner::ScanEnded(layout);
    if (layout.GetType() == LayoutType::PAGE)
        inHeaderFooter_ = false;
}

void ShapeLayoutScanner::OnCharacterReaded(IWriteParagraphReader& reader, int nodeType,
                                           const qro_text_ctrl::CharInfo& info) {
    // Enters the shape first, so shapes in its text are listed before it. The reader still stands
    // on this run afterwards, because a text box brings its own reader.
    WriteLayoutScanner::OnCharacterReaded(reader, nodeType, info);
    if (nodeType == qro_text::NODE_SHAPE)
        AddInlineShapeLayout(reader);
}

void ShapeLayoutScanner::AddInlineShapeLayout(const IWriteParagraphReader& reader) {
    const auto& node = static_cast<const qro_write::ShapeNode&>(*reader.GetRunNode());
    if (node.GetShapePosition().GetWrapType() != ShapePositionValue::INLINE)
        return;
    const qro_drawing::Shape* shape =
        GetDocument().GetDrawingGroupContainer().FindShape(node.GetShapeId());
    qro_ctrl::AbstractLayout* layout =
        shape ? GetSession().GetDocumentView()->GetShapeLayouts().Find(shape) : nullptr;
    if (layout)
        info_.AddInlineShape(*shape, static_cast<qro_drawing_ctrl::ShapeLayout*>(layout));
}

void ShapeLayoutScanner::AddFloatingShapeLayout(FloatingShapeLayout& layout) {
    auto* reference = new FloatingShapeLayoutRef(layout);
    // Where the page or cell stands that holds the shape.
    reference->SetX(GetLayoutX() - layout.GetX() - pageOrigin_.x);
    // For either axis: a layout position of 180, a shape offset of 30 and a page origin of 50 give
    // 100.
    reference->SetY(GetLayoutY() - layout.GetY() - pageOrigin_.y);
    const bool behind =
        layout.GetShapeNode().GetShapePosition().GetWrapType() == ShapePositionValue::BEHIND_TEXT;
    info_.AddFloatingShape(inHeaderFooter_, behind, reference);
}

}  // namespace qro_write_ctrl
