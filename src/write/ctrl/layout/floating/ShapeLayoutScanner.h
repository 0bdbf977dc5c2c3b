/*
 * Collects the inline and floating shapes of a page's layout tree in a ShapeLayoutScanInfo, by
 * adding its own handling of pages, floating shapes and shape characters to the walk of the base
 * class.
 */
#pragma once

#include "common/graphics/Point.h"
#include "write/ctrl/layout/floating/WriteLayoutScanner.h"

namespace qro_write_ctrl {

class FloatingShapeLayout;
class ShapeLayoutScanInfo;

// Finds the shapes of a page. Start it at the page's layout.
class ShapeLayoutScanner final : public WriteLayoutScanner {
public:
    ShapeLayoutScanner(ShapeLayoutScanInfo& info, PagedSession& session)
        : WriteLayoutScanner(session), info_(info) {}

    // Leaves out text without shapes.
    bool Check(qro_ctrl::AbstractLayout& layout) override;
    void ScanStarted(qro_ctrl::AbstractLayout& layout) override;
    void ScanEnded(qro_ctrl::AbstractLayout& layout) override;
    void OnCharacterReaded(IWriteParagraphReader& reader, int nodeType,
                           const qro_text_ctrl::CharInfo& info) override;

private:
    void AddInlineShapeLayout(const IWriteParagraphReader& reader);
    void AddFloatingShapeLayout(FloatingShapeLayout& layout);

    // Only referred to, so it must outlive the scanner. A scan adds to what it already holds.
    ShapeLayoutScanInfo& info_;
    // Of the last page met that isn't a header or footer page.
    qro_graphics::Point pageOrigin_;
    bool inHeaderFooter_ = false;
};

}  // namespace qro_write_ctrl
