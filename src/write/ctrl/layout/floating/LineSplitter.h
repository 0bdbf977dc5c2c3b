#pragma once

#include <memory>
#include <vector>

#include "base/NonCopyable.h"
#include "common/graphics/Rect.h"
#include "write/ctrl/layout/LayoutTypes.h"

namespace qro_ctrl {
class AbstractLayout;
}

namespace qro_write_ctrl {

struct AnchorInfo;
class FloatingLayout;

// Cuts lines into the pieces that floating objects leave free. It knows the objects of the
// container being laid out; nested containers put their own list on top.
class LineSplitter : public qro_base::NonCopyable {
public:
    // Sorted by x. Objects that are placed during layout are added at the end.
    using FloatingLayoutList = std::vector<FloatingLayout*>;

    // Keeps a list on top of the splitter for its life. Without a splitter it does nothing; without
    // a list, lines aren't split.
    class ListScope {
    public:
        ListScope(LineSplitter* splitter, std::unique_ptr<FloatingLayoutList> list);
        ListScope(const ListScope&) = delete;
        ListScope& operator=(const ListScope&) = delete;
        ~ListScope();

    private:
        LineSplitter* splitter_;
    };

    // Null when the topmost container has none.
    FloatingLayoutList* TopFloatingLayoutList() const {
        return lists_.empty() ? nullptr : lists_.back().get();
    }
    // Whoever deletes a floating layout during a pass takes it out of all lists first.
    void RemoveFloatingLayout(const FloatingLayout& layout);

    // Whether the layout touches a floating object of the topmost list.
    bool IsIntersects(const qro_ctrl::AbstractLayout& layout) const;

    // Where the text of a strip ends, with the objects beside it: at least at its own bottom.
    float GetLowestEdge(float left, float right, float bottom) const;

    // Below the top, the first place in a strip where something of this height touches no object.
    float FindGap(float left, float right, float top, float height) const;
    // The height of the highest gap between the objects in a strip.
    float GetHighestGap(float left, float right, float top, float bottom) const;

    // What the objects and the space around them leave of a strip, without the shorter pieces above
    // and below it.
    qro_graphics::Rect FindLongestGap(const qro_graphics::Rect& strip) const;

    // The free pieces of a line, in the container's coordinates: null for an unaffected line, none
    // when no piece is wide enough. `moveDown` is then set to how far the line has to move, if that
    // helps. With `probe` the first object beside the line answers.
    std::unique_ptr<std::vector<qro_graphics::Rect>> SplitVertically(float minWidth, float left,
                                                                     float top, float right,
                                                                     float bottom,
                                                                     AnchorInfo& anchor, bool probe,
                                                                     float& moveDown);

    // Off while the paragraphs of a text frame are laid out.
    bool splitEnabled = true;
    // A cell is being laid out, which starts again when a floating object turns up above its text.
    bool inCell = false;

private:
    void AddVerticallySplittedLineBlock(std::vector<qro_graphics::Rect>& blocks,
                                        const qro_graphics::Rect& block,
                                        FloatingLayoutValue::WrapText wrapText);

    std::vector<std::unique_ptr<FloatingLayoutList>> lists_;
    // The side on which the object passed last allows text.
    FloatingLayoutValue::WrapText previousWrapText_ = FloatingLayoutValue::TEXT_NONE;
};

}  // namespace qro_write_ctrl
