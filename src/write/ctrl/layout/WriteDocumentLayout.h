#pragma once

#include "ctrl/layout/CompositeLayout.h"

namespace qro_write_ctrl {

// The root of a view's layouts. Its only child is the page flow.
class WriteDocumentLayout final : public qro_ctrl::CompositeLayout {
public:
    WriteDocumentLayout() : CompositeLayout(1) {}

    WriteDocumentLayout* Clone() const override { return nullptr; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::DOCUMENT; }
    const char* GetName() const override { return "WriteDocumentLayout"; }
};

}  // namespace qro_write_ctrl
