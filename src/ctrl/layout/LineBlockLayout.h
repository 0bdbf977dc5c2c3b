#pragma once

#include <cstdint>

#include "ctrl/layout/CompositeLayout.h"
#include "ctrl/layout/LineBlockItemLayout.h"
#include "text/formats/TextDirectionValue.h"

namespace qro_text {
class ParagraphNode;
}  // namespace qro_text

namespace qro_text_ctrl {

// A line of a paragraph, or the part of one between two floating objects. Its children are
// LineBlockItemLayouts, added in logical order.
class LineBlockLayout : public qro_ctrl::CompositeLayout {
public:
    explicit LineBlockLayout(qro_text::ParagraphNode& paragraph);
    ~LineBlockLayout() override;

    qro_text::Node* GetNode() const override;
    LineBlockItemLayout* GetChild(int index) const override;
    void RemoveAll() override;
    // Deletes the nodes that were made for this line.
    void RemoveOwnedModels();

    // Without `whole` the excluded width, that of trailing white space, is left out.
    float GetContentWidth(bool whole) const;

    // Put the items in the order in which they are seen, for a paragraph that reads from left to
    // right or from right to left. Only the place of the items along the line changes.
    void AlignChildrenForLTR(qro_text::TextDirectionValue::DIRECTION direction);
    void AlignChildrenForRTL(qro_text::TextDirectionValue::DIRECTION direction);

    // The greatest of the items.
    float GetAscent() const { return ascent_; }
    void SetAscent(float ascent) { ascent_ = ascent; }
    float GetDescent() const { return descent_; }
    void SetDescent(float descent) { descent_ = descent; }
    // The length of the line that the items take.
    float GetUsedExtent() const { return usedExtent_; }
    void SetUsedExtent(float extent) { usedExtent_ = extent; }
    float GetExcludedWidth() const { return excludedWidth_; }
    void SetExcludedWidth(float width) { excludedWidth_ = width; }
    // How many places may be widened to justify the line, and from which position on (-1 for all).
    int GetAlignCount() const { return alignCount_; }
    void SetAlignCount(int count) { alignCount_ = count; }
    int GetAlignStart() const;
    void SetAlignStart(int position);
    // The strip that selections fill, relative to the block.
    float GetSelectionBandOffset() const { return selectionBandOffset_; }
    float GetSelectionBandThickness() const { return selectionBandThickness_; }
    void SetSelectionBand(float offset, float thickness) {
        selectionBandOffset_ = offset;
        selectionBandThickness_ = thickness;
    }

    // Bit 0 tells that the line owns nodes of its items; the others belong to the subclass.
    static constexpr uint8_t OWNS_MODELS = 1;
    uint8_t GetFlags() const { return flags_; }
    void SetFlags(uint8_t flags) { flags_ = flags; }

protected:
    // The copy gets its own copies of the nodes that the original owns.
    LineBlockLayout(const LineBlockLayout& other);

private:
    void CloneOwnedModels();

    qro_text::ParagraphNode& paragraph_;
    float ascent_ = 0;
    float descent_ = 0;
    uint8_t flags_ = 0;
    float usedExtent_ = 0;
    float excludedWidth_ = 0;
    int alignCount_ = 0;
    int alignStart_ = -1;  // in the paragraph, since text before it may come and go
    float selectionBandOffset_ = 0;
    float selectionBandThickness_ = 0;
};

}  // namespace qro_text_ctrl
