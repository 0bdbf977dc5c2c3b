#pragma once

#include <vector>

#include "common/graphics/Point.h"

namespace qro_ctrl {

class AbstractLayout;

// Goes through a layout tree, parents before their children, and knows where on the page each
// layout lies. Subclasses that override ScanStarted and ScanEnded call them here too.
class LayoutScanner {
public:
    virtual ~LayoutScanner() = default;

    // Whether to enter the layout; without it the children are left out, too.
    virtual bool Check(AbstractLayout& /*layout*/) { return true; }
    virtual void ScanStarted(AbstractLayout& layout);
    virtual void ScanEnded(AbstractLayout& layout);

    // The layout that was entered last, null outside a scan.
    AbstractLayout* GetTopLayout() const;
    // Its absolute position, 0 outside a scan. Subclasses may correct it.
    float GetLayoutX() const;
    void SetLayoutX(float x);
    float GetLayoutY() const;
    void SetLayoutY(float y);

private:
    struct Entry {
        AbstractLayout* layout;
        qro_graphics::Point position;
    };

    std::vector<Entry> entries_;
};

}  // namespace qro_ctrl
