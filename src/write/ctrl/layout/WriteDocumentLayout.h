#pragma once

#include "ctrl/CompositeLayout.h"

namespace qro_write_ctrl {

// The root of a view's layouts. Its size is that of the document, its only child the page flow.
class WriteDocumentLayout : public qro_ctrl::CompositeLayout {
public:
    WriteDocumentLayout() : CompositeLayout(1) {}

    WriteDocumentLayout* Clone() const override { return new WriteDocumentLayout(*this); }

    unsigned char GetType() const override { return qro_ctrl::LayoutType::DOCUMENT; }
    const char* GetName() const override { return "WriteDocumentLayout"; }

protected:
    WriteDocumentLayout(const WriteDocumentLayout&) = default;
};

}  // namespace qro_write_ctrl
