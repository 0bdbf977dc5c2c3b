#include "write/ctrl/layout/floating/FloatingLayout.h"

#include "ctrl/layout/LayoutScanner.h"

namespace qro_write_ctrl {

void FloatingLayout::Scan(qro_ctrl::LayoutScanner& scanner) {
    if (!scanner.Check(*this))
        return;
    scanner.ScanStarted(*this);
    ScanChildren(scanner);
    scanner.ScanEnded(*this);
}

}  // namespace qro_write_ctrl
