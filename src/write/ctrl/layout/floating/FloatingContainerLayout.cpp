/*
 * Keeps the floating objects of a page or cell, and measures, lists and scans them together with
 * the container's children. Shapes go into one of three layers by their wrap type, tables into a
 * fourth; a layer owns its layouts and finds them by model node. A second list, orderedLayouts_,
 * holds bare pointers across the layers, so adding and removing must update both, and on removal
 * the list comes first. The layers are created with the first object that is added; until then the
 * getters return empty spans or null.
 */
#include "write/ctrl/layout/floating/FloatingContainerLayout.h"

#include <algorithm>
#include <unordered_map>

#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;
using qro_write::ShapePositionValue;

namespace {

// Floating objects by what they show, and in the order in which they were added.
template <typename Node, typename Layout>
class Layer {
public:
    Layout* Find(const Node& node) const {
        const auto found = byNode_.find(&node);
        return found != byNode_.end() ? found->second.get() : nullptr;
    }

    // The node must have no entry yet. For a node already in the map, reset would delete the
    // earlier layout while ordered_ kept its pointer, so both methods that add floating layouts
    // remove it first.
    void Add(const Node& node, Layout* layout) {
        byNode_[&node].reset(layout);
        ordered_.push_back(layout);
    }

    void Remove(const Node& node) {
        const auto found = byNode_.find(&node);
        if (found == byNode_.end())
            return;
        // The pointer has to leave ordered_ first, because erasing the map entry deletes the
        // layout.
        std::erase(ordered_, found->second.get());
        byNode_.erase(found);
    }

    const std::vector<Layout*>& GetOrdered() const { return ordered_; }

private:
    std::unordered_map<const Node*, std::unique_ptr<Layout>> byNode_;
    std::vector<Layout*> ordered_;
};

using ShapeLayer = Layer<qro_write::ShapeNode, FloatingShapeLayout>;
using TableLayer = Layer<qro_write::TableNode, FloatingTableLayout>;

// One of the two axes.
struct Axis {
    float GetStart(const AbstractLayout& layout) const {
        return vertical ? layout.GetY() : layout.GetX();
    }
    float GetEnd(const AbstractLayout& layout) const {
        return vertical ? layout.GetY() + layout.GetHeight() : layout.GetX() + layout.GetWidth();
    }

    // True measures y and height, false x and width.
    bool vertical;
};

// What the children cover, without those that float.
float getSpan(const FloatingContainerLayout& container, Axis axis) {
    // The first child sets both ends, so the starting zeros don't count: children from 100 to 400
    // and from 300 to 700 give 600, not 700. Without a child that counts, the span is 0.
    bool isFirst = true;
    float start = 0;
    float end = 0;
    for (int index = 0; index < container.GetChildCount(); ++index) {
        const AbstractLayout& child = *container.GetChild(index);
        if (LayoutUtils::IsFloatingLayout(child))
            continue;
        start = isFirst ? axis.GetStart(child) : std::min(start, axis.GetStart(child));
        end = isFirst ? axis.GetEnd(child) : std::max(end, axis.GetEnd(child));
        isFirst = false;
    }
    return end - start;
}

// Gives the larger of `end` and the furthest edge, so that calls can be nested: a span of 600 and
// a table ending at 900 give 900, and a shape ending at 800 then leaves it at 900.
template <typename Layouts>
float getFurthestEnd(const Layouts& layouts, Axis axis, float end) {
    for (const AbstractLayout* layout : layouts)
        end = std::max(end, axis.GetEnd(*layout));
    return end;
}

}  // namespace

struct FloatingContainerLayout::FloatingObjects {
    ShapeLayer& GetLayer(FloatingLayoutValue::WrapType type) {
        switch (type) {
            case FloatingLayoutValue::WRAP_BEHIND_TEXT:
                return behind;
            case FloatingLayoutValue::WRAP_IN_FRONT_OF_TEXT:
                return front;
            // The remaining wrap types share one layer. GetFloatingShapeLayout makes the same
            // choice from the node's own wrap type, so the two switches have to agree.
            default:
                return content;
        }
    }

    ShapeLayer front;
    ShapeLayer behind;
    ShapeLayer content;  // text wraps around them
    TableLayer tables;
};

FloatingContainerLayout::FloatingContainerLayout(int capacity) : CompositeLayout(capacity) {}

// The base class destructor would come too late for this, since it runs after floatingObjects_ has
// been destroyed.
FloatingContainerLayout::~FloatingContainerLayout() {
    CompositeLayout::RemoveAll();
}

FloatingContainerLayout::FloatingObjects& FloatingContainerLayout::ConfirmFloatingObjects() {
    if (!floatingObjects_)
        floatingObjects_ = std::make_unique<FloatingObjects>();
    return *floatingObjects_;
}

void FloatingContainerLayout::ScanChildren(qro_ctrl::LayoutScanner& scanner) {
    CompositeLayout::ScanChildren(scanner);
    // Each layer is walked through a span on its vector, so a scanner must not add or remove
    // floating objects on the way.
    for (const auto& layer :
         {GetFrontShapeLayouts(), GetBehindShapeLayouts(), GetContentShapeLayouts()}) {
        for (FloatingShapeLayout* layout : layer)
            layout->Scan(scanner);
    }
    for (FloatingTableLayout* layout : GetFloatingTableLayouts())
        layout->Scan(scanner);
}

float FloatingContainerLayout::GetContentHeight() const {
    // Floating objects alone give no height: without children the result is 0, whatever is
    // anchored here.
    if (GetChildCount() == 0)
        return 0;
    constexpr Axis axis{true};
    return getFurthestEnd(GetContentShapeLayouts(), axis,
                          getFurthestEnd(GetFloatingTableLayouts(), axis, getSpan(*this, axis)));
}

float FloatingContainerLayout::GetContentWidth() const {
    if (GetChildCount() == 0)
        return 0;
    constexpr Axis axis{false};
    return getFurthestEnd(GetContentShapeLayouts(), axis,
                          getFurthestEnd(GetFloatingTableLayouts(), axis, getSpan(*this, axis)));
}

// Shapes behind and in front of the text still count when there are no children and
// GetContentHeight gives 0.
float FloatingContainerLayout::GetAlignmentHeight() const {
    constexpr Axis axis{true};
    return getFurthestEnd(GetFrontShapeLayouts(), axis,
                          getFurthestEnd(GetBehindShapeLayouts(), axis, GetContentHeight()));
}

float FloatingContainerLayout::GetAlignmentWidth() const {
    constexpr Axis axis{false};
    return getFurthestEnd(GetFrontShapeLayouts(), axis,
                          getFurthestEnd(GetBehindShapeLayouts(), axis, GetContentWidth()));
}

// Tables come before shapes, and the stable sort in FillContentFloatingLayoutList keeps that order
// where left edges are equal.
void FloatingContainerLayout::FindContentFloatingLayoutList(FloatingLayoutList& list) const {
    const auto tables = GetFloatingTableLayouts();
    list.insert(list.end(), tables.begin(), tables.end());
    const auto shapes = GetContentShapeLayouts();
    list.insert(list.end(), shapes.begin(), shapes.end());
}

void FloatingContainerLayout::FillContentFloatingLayoutList(FloatingLayoutList& list) const {
    FindContentFloatingLayoutList(list);
    std::stable_sort(list.begin(), list.end(), IsFurtherLeft);
}

void FloatingContainerLayout::FillNonContentFloatingShapeLayoutList(
    FloatingLayoutList& list) const {
    // Behind goes in before front, which decides the order of shapes with the same x.
    for (const auto& layer : {GetBehindShapeLayouts(), GetFrontShapeLayouts()})
        list.insert(list.end(), layer.begin(), layer.end());
    std::stable_sort(list.begin(), list.end(), IsFurtherLeft);
}

void FloatingContainerLayout::AddFloatingShapeLayout(qro_write::ShapeNode& node,
                                                     FloatingShapeLayout* layout) {
    // The layer follows the wrap type of the new layout, which must not be null.
    ShapeLayer& layer = ConfirmFloatingObjects().GetLayer(layout->GetWrapType());
    if (const FloatingShapeLayout* previous = layer.Find(node)) {
        // Going on would delete the very layout that is being added.
        if (previous == layout)
            return;
        RemoveOrderedLayoutInfo(*previous);
        layer.Remove(node);
    }
    layer.Add(node, layout);
    AddOrderedLayoutInfo(*layout);
}

void FloatingContainerLayout::AddFloatingTableLayout(qro_write::TableNode& node,
                                                     FloatingTableLayout* layout) {
    if (GetFloatingTableLayout(node) == layout)
        return;
    RemoveFloatingTableLayout(node);
    ConfirmFloatingObjects().tables.Add(node, layout);
    AddOrderedLayoutInfo(*layout);
}

FloatingShapeLayout* FloatingContainerLayout::GetFloatingShapeLayout(
    const qro_write::ShapeNode& node) const {
    if (!floatingObjects_)
        return nullptr;
    switch (node.GetShapePosition().GetWrapType()) {
        case ShapePositionValue::BEHIND_TEXT:
            return floatingObjects_->behind.Find(node);
        case ShapePositionValue::IN_FRONT_OF_TEXT:
            return floatingObjects_->front.Find(node);
        default:
            return floatingObjects_->content.Find(node);
    }
}

FloatingTableLayout* FloatingContainerLayout::GetFloatingTableLayout(
    const qro_write::TableNode& node) const {
    return floatingObjects_ ? floatingObjects_->tables.Find(node) : nullptr;
}

// Floating tables don't count.
bool FloatingContainerLayout::HasFloatingShapeLayout() const {
    return !GetContentShapeLayouts().empty() || !GetFrontShapeLayouts().empty() ||
           !GetBehindShapeLayouts().empty();
}

void FloatingContainerLayout::RemoveFloatingShapeLayout(const qro_write::ShapeNode& node) {
    if (!floatingObjects_)
        return;
    // The node's wrap type isn't asked, so the layout is found even if the wrap has changed since
    // it was added.
    for (ShapeLayer* layer :
         {&floatingObjects_->front, &floatingObjects_->content, &floatingObjects_->behind}) {
        if (const FloatingShapeLayout* layout = layer->Find(node)) {
            RemoveOrderedLayoutInfo(*layout);
            layer->Remove(node);
            return;
        }
    }
}

void FloatingContainerLayout::RemoveFloatingTableLayout(const qro_write::TableNode& node) {
    if (const FloatingTableLayout* layout = GetFloatingTableLayout(node)) {
        RemoveOrderedLayoutInfo(*layout);
        floatingObjects_->tables.Remove(node);
    }
}

void FloatingContainerLayout::RemoveFloatingLayouts() {
    // Emptied whole, and before the layers delete their layouts, so that the list never holds a
    // pointer to a deleted one.
    orderedLayouts_.clear();
    floatingObjects_.reset();
}

// Compares addresses, and does nothing when the layout isn't listed.
void FloatingContainerLayout::RemoveOrderedLayoutInfo(const FloatingLayout& layout) {
    const auto found = std::find(orderedLayouts_.begin(), orderedLayouts_.end(), &layout);
    if (found != orderedLayouts_.end())
        orderedLayouts_.erase(found);
}

// The span looks into the layer's own vector: adding to the layer, removing from it or calling
// RemoveFloatingLayouts invalidates it. The same goes for the three getters below.
std::span<FloatingShapeLayout* const> FloatingContainerLayout::GetFrontShapeLayouts() const {
    if (!floatingObjects_)
        return {};
    return floatingObjects_->front.GetOrdered();
}

std::span<FloatingShapeLayout* const> FloatingContainerLayout::GetBehindShapeLayouts() const {
    if (!floatingObjects_)
        return {};
    return floatingObjects_->behind.GetOrdered();
}

std::span<FloatingShapeLayout* const> FloatingContainerLayout::GetContentShapeLayouts() const {
    if (!floatingObjects_)
        return {};
    return floatingObjects_->content.GetOrdered();
}

std::span<FloatingTableLayout* const> FloatingContainerLayout::GetFloatingTableLayouts() const {
    if (!floatingObjects_)
        return {};
    return floatingObjects_->tables.GetOrdered();
}

}  // namespace qro_write_ctrl
