/*
 * Holds the format handler and the text box builder for a layout run and deletes them with itself.
 */
#include "drawing/ctrl/layout/LayoutContext.h"

#include "drawing/ctrl/format/FormatResolveHandler.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayoutBuilder.h"

namespace qro_drawing_ctrl {

LayoutContext::LayoutContext() = default;
LayoutContext::~LayoutContext() = default;

void LayoutContext::SetFormatResolveHandler(FormatResolveHandler* formats) {
    // Resetting to the pointer already held would delete the object and keep its address.
    if (formats != formats_.get())
        formats_.reset(formats);
}

void LayoutContext::SetTextBoxLayoutBuilder(ShapeTextBoxLayoutBuilder* builder) {
    if (builder != textBoxBuilder_.get())
        textBoxBuilder_.reset(builder);
}

}  // namespace qro_drawing_ctrl
