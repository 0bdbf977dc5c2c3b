/*
 * Stacks the formats that decide how a shape looks. PushShape looks up the indexes that a shape
 * and its style give, appends the formats found to the resolver of their kind, and then tells each
 * resolver how many it got. PopShape relies on those counts to take off just that shape's formats,
 * so pushes and pops must pair up, the last pushed being popped first.
 */
#include "drawing/ctrl/format/FormatResolveHandler.h"

#include "common/colors/ThemeManager.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/Shape.h"

namespace qro_drawing_ctrl {

namespace {

// Resolver is deduced as the concrete class because Append isn't virtual: a line format has to
// reach LineFormatResolver::Append, which also stacks its fill. An index other than -1 is
// dereferenced straight from the pool, so it must name a format there.
template <typename Pool, typename Resolver>
bool Append(const Pool& pool, int index, Resolver& resolver) {
    if (index == -1)
        return false;
    resolver.Append(*pool.Get(index));
    return true;
}

}  // namespace

bool FormatResolveHandler::AppendFillFormat(int index) {
    return Append(formats_.GetFillFormats(), index, fill_);
}

bool FormatResolveHandler::AppendLineFormat(int index) {
    return Append(formats_.GetLineFormats(), index, line_);
}

bool FormatResolveHandler::AppendOuterShadowFormat(int index) {
    return Append(formats_.GetOuterShadowFormats(), index, outerShadow_);
}

bool FormatResolveHandler::AppendInnerShadowFormat(int index) {
    return Append(formats_.GetInnerShadowFormats(), index, innerShadow_);
}

bool FormatResolveHandler::AppendReflectionFormat(int index) {
    return Append(formats_.GetReflectionFormats(), index, reflection_);
}

bool FormatResolveHandler::AppendGlowFormat(int index) {
    return Append(formats_.GetGlowFormats(), index, glow_);
}

bool FormatResolveHandler::AppendSoftEdgeFormat(int index) {
    return Append(formats_.GetSoftEdgeFormats(), index, softEdge_);
}

bool FormatResolveHandler::AppendScene3dFormat(int index) {
    return Append(formats_.GetScene3dFormats(), index, scene3d_);
}

bool FormatResolveHandler::AppendSp3dFormat(int index) {
    return Append(formats_.GetSp3dFormats(), index, sp3d_);
}

bool FormatResolveHandler::AppendTextFormat(int index) {
    return Append(formats_.GetTextFormats(), index, text_);
}

void FormatResolveHandler::PushShape(const qro_drawing::Shape& shape) {
    size_t fills = 0;
    size_t lines = 0;
    const qro_drawing::ShapeStyle* style = shape.GetShapeStyle();
    const qro_common::FormatScheme* scheme = themes_.GetFormatScheme();
    if (style && scheme) {
        // The theme's formats go in first, as the latest appended is asked first: the shape's own,
        // added below, then win over them.
        fills += AppendFillFormat(scheme->GetFillStyle(style->GetFillReference()));
        lines += AppendLineFormat(scheme->GetLineStyle(style->GetLineReference()));
    }
    fills += AppendFillFormat(shape.GetFillFormatIndex());
    lines += AppendLineFormat(shape.GetLineFormatIndex());
    // With a fill from the theme and one of its own, fills is 2 and PopShape takes off both. A
    // count of 0 is pushed as well, since PopFormats removes a count each time.
    fill_.PushFormatCount(fills);
    line_.PushFormatCount(lines);

    outerShadow_.PushFormatCount(AppendOuterShadowFormat(shape.GetOuterShadowFormatIndex()));
    innerShadow_.PushFormatCount(AppendInnerShadowFormat(shape.GetInnerShadowFormatIndex()));
    reflection_.PushFormatCount(AppendReflectionFormat(shape.GetReflectionFormatIndex()));
    glow_.PushFormatCount(AppendGlowFormat(shape.GetGlowFormatIndex()));
    softEdge_.PushFormatCount(AppendSoftEdgeFormat(shape.GetSoftEdgeFormatIndex()));
    scene3d_.PushFormatCount(AppendScene3dFormat(shape.GetScene3dFormatIndex()));
    sp3d_.PushFormatCount(AppendSp3dFormat(shape.GetSp3dFormatIndex()));
    text_.PushFormatCount(AppendTextFormat(shape.GetTextFormatIndex()));
}

void FormatResolveHandler::PopShape() {
    fill_.PopFormats();
    line_.PopFormats();
    outerShadow_.PopFormats();
    innerShadow_.PopFormats();
    reflection_.PopFormats();
    glow_.PopFormats();
    softEdge_.PopFormats();
    scene3d_.PopFormats();
    sp3d_.PopFormats();
    text_.PopFormats();
}

}  // namespace qro_drawing_ctrl
