/*
 * Gives layouts without children their scan, and supplies the default tests by story position and
 * by point with which a composite chooses a child.
 */
#include "ctrl/layout/AbstractLayout.h"

#include "ctrl/layout/LayoutScanner.h"
#include "ctrl/layout/M2VParam.h"
#include "ctrl/layout/V2MParam.h"

namespace qro_ctrl {

void AbstractLayout::Scan(LayoutScanner& scanner) {
    if (!scanner.Check(*this))
        return;
    scanner.ScanStarted(*this);
    scanner.ScanEnded(*this);
}

bool AbstractLayout::Contains(M2VParam& param) {
    // Offset 10 without forward binding looks for character 9, which a layout at 5 with size 5
    // shows; with forward binding it doesn't.
    int offset = param.GetOffset();
    if (offset >= 1 && !param.IsForward())
        --offset;
    const int start = GetPos();
    return offset >= start && offset - start < GetSize();
}

bool AbstractLayout::Contains(V2MParam& param) {
    const qro_graphics::Point& point = param.point;
    return point.x >= bounds_.x && point.x < bounds_.x + bounds_.width && point.y >= bounds_.y &&
           point.y < bounds_.y + bounds_.height;
}

}  // namespace qro_ctrl
