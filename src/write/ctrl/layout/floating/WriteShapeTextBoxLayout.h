#pragma once

#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "write/ctrl/layout/LayoutTypes.h"

namespace qro_text {
class TextBoxNode;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;
class LayoutContext;

// The text of a shape in a document. Its children are paragraphs and references to tables.
class WriteShapeTextBoxLayout final : public qro_drawing_ctrl::ShapeTextBoxLayout {
public:
    WriteShapeTextBoxLayout(int storyId, qro_text::TextBoxNode& node);
    WriteShapeTextBoxLayout(const WriteShapeTextBoxLayout&) = default;

    WriteShapeTextBoxLayout* Clone() const override { return new WriteShapeTextBoxLayout(*this); }
    float GetContentHeight() const override;
    float GetContentWidth() const override;
    using CompositeLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;

    // Lays out the text from a position on. The anchor is 0 for the top, 1 the centre, 2 the bottom.
    // `limit` ends the text where the box ends.
    LayoutResult Layout(LayoutContext& context, IWriteParagraphReader& reader, int anchor,
                        float width, float height, int startPosition, bool limit);

    // The nearest child behind or before the index that doesn't float; null when there is none.
    qro_ctrl::AbstractLayout* GetNextChild(int index, bool forward) const;

private:
    class Flow;
};

}  // namespace qro_write_ctrl
