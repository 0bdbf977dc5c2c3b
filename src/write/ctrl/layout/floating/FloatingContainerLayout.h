#pragma once

#include <memory>
#include <span>
#include <vector>

#include "common/graphics/Point.h"
#include "ctrl/layout/CompositeLayout.h"
#include "text/formats/TextDirectionValue.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class FloatingFrameLayout;
class FloatingLayout;
class FloatingShapeLayout;
class FloatingTableLayout;
class V2MParam;

// A page or a cell: it owns the floating objects that are anchored in it. Its columns list floating
// tables and frames among their children, too, but never own them.
class FloatingContainerLayout : public qro_ctrl::CompositeLayout {
public:
    using FloatingLayoutList = std::vector<FloatingLayout*>;

    explicit FloatingContainerLayout(int capacity);
    // Deletes the children before the floating objects that they may still refer to.
    ~FloatingContainerLayout() override;

    FloatingContainerLayout* Clone() const override { return nullptr; }
    void ScanChildren(qro_ctrl::LayoutScanner& scanner) override;
    using CompositeLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& param) override;
    // Asks the floating objects alone.
    void ModelToView(qro_ctrl::M2VParam& param) override;
    void ViewToModel(qro_ctrl::V2MParam& param) override;
    float GetContentHeight() const override;
    virtual float GetContentWidth() const;
    // With the shapes that lie behind and in front of the text.
    float GetAlignmentHeight() const;
    float GetAlignmentWidth() const;

    // Appends what text wraps around.
    virtual void FindContentFloatingLayoutList(FloatingLayoutList& list) const;
    // The same, sorting the whole list by x.
    void FillContentFloatingLayoutList(FloatingLayoutList& list) const;
    // Appends the shapes behind and in front of the text, and sorts likewise.
    void FillNonContentFloatingShapeLayoutList(FloatingLayoutList& list) const;

    // Take ownership. A layout that the node had before is deleted.
    virtual void AddFloatingShapeLayout(qro_write::ShapeNode& node, FloatingShapeLayout* layout);
    virtual void AddFloatingTableLayout(qro_write::TableNode& node, FloatingTableLayout* layout);
    // Null when the node has none.
    FloatingShapeLayout* GetFloatingShapeLayout(const qro_write::ShapeNode& node) const;
    FloatingTableLayout* GetFloatingTableLayout(const qro_write::TableNode& node) const;
    bool HasFloatingShapeLayout() const;

    // Delete. During a pass, the caller first takes the layout out of the line splitter's and the
    // context's lists: see LayoutUtils::ForgetFloatingLayout.
    void RemoveFloatingShapeLayout(const qro_write::ShapeNode& node);
    void RemoveFloatingTableLayout(const qro_write::TableNode& node);
    void RemoveFloatingLayouts();

    // In the order in which they were added, by layer.
    std::span<FloatingShapeLayout* const> GetFrontShapeLayouts() const;
    std::span<FloatingShapeLayout* const> GetBehindShapeLayouts() const;
    std::span<FloatingShapeLayout* const> GetContentShapeLayouts() const;
    std::span<FloatingTableLayout* const> GetFloatingTableLayouts() const;
    // All of them, with the frames of a page.
    const FloatingLayoutList& GetOrderedLayouts() const { return orderedLayouts_; }

    // Text frames, by the position of their first character. Only pages have any.
    virtual void SetFloatingFramelayout(int /*position*/, FloatingFrameLayout* /*layout*/) {}
    virtual FloatingFrameLayout* GetFloatingFrameLayout(int /*position*/) const { return nullptr; }
    virtual void RemoveFloatingFrameLayout(int /*position*/) {}

    // Whether the object is held inside the container at an edge.
    virtual bool IsLeftLimit(const FloatingLayout& layout) const = 0;
    virtual bool IsRightLimit(const FloatingLayout& layout) const = 0;
    virtual bool IsTopLimit(const FloatingLayout& layout) const = 0;
    virtual bool IsBottomLimit(const FloatingLayout& layout) const = 0;

    qro_text::TextDirectionValue::DIRECTION GetTextDirection() const { return textDirection_; }
    void SetTextDirection(qro_text::TextDirectionValue::DIRECTION direction) {
        textDirection_ = direction;
    }

    // By how much the content of a cell was moved to align it.
    const qro_graphics::Point& GetAlignmentShift() const { return alignmentShift_; }
    void SetAlignmentShift(const qro_graphics::Point& shift) { alignmentShift_ = shift; }

protected:
    void AddOrderedLayoutInfo(FloatingLayout& layout) { orderedLayouts_.push_back(&layout); }
    void RemoveOrderedLayoutInfo(const FloatingLayout& layout);
    // Looks for the text at a point of the container.
    virtual void AskText(V2MParam& query);

private:
    struct FloatingObjects;

    FloatingObjects& ConfirmFloatingObjects();

    std::unique_ptr<FloatingObjects> floatingObjects_;  // null until there is one
    FloatingLayoutList orderedLayouts_;
    qro_graphics::Point alignmentShift_;
    qro_text::TextDirectionValue::DIRECTION textDirection_ = qro_text::TextDirectionValue::LR_TB;
};

}  // namespace qro_write_ctrl
