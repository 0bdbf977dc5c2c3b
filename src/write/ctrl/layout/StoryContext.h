#pragma once

#include <memory>
#include <vector>

#include "common/graphics/Point.h"
#include "write/ctrl/layout/ContextStack.h"
#include "write/ctrl/layout/PassContext.h"

namespace qro_drawing_ctrl {
class LayoutContext;
}
namespace qro_write_filter {
class WriteFormatResolveHandler;
}

namespace qro_write_ctrl {

class NumberingContext;

// The story being laid out, and the place that the pass has reached in it and on the page.
class StoryContext : public PassContext {
public:
    ~StoryContext() override;

    // Knows the format of the node that was pushed last.
    qro_write_filter::WriteFormatResolveHandler& GetFormatResolver() const {
        return *formatResolver_;
    }
    // For the formats of list numbers.
    qro_write_filter::WriteFormatResolveHandler& GetNumberingFormatResolver();
    // For the layouts of shapes.
    qro_drawing_ctrl::LayoutContext& GetShapeLayoutContext() const { return *shapeLayoutContext_; }
    // The drawing with the shapes of the story; null when there is none.
    qro_write::DrawingContainer* GetDrawingContainer() const;

    // Makes a story current: its length and its list numbers. A negative id is the main story.
    class StoryScope {
    public:
        StoryScope(StoryContext& context, int storyId);
        StoryScope(const StoryScope&) = delete;
        StoryScope& operator=(const StoryScope&) = delete;
        ~StoryScope();

    private:
        StoryContext& context_;
    };
    [[nodiscard]] StoryScope PushStoryId(int storyId) { return StoryScope(*this, storyId); }
    // Of the innermost story, -1 for the main one.
    int GetStoryId() const { return storyIds_.empty() ? -1 : storyIds_.back(); }
    // Null when none is current, or the document has lost it.
    qro_write::Story* GetStory() const;
    int storyLength = 0;
    NumberingContext* numberingContext = nullptr;

    ContextStack<qro_text::CompositeNode*> rootNodes;  // of stories, the innermost last
    // The absolute position of layouts. PushOrigin takes one relative to the innermost.
    ContextStack<qro_graphics::Point> origins;
    [[nodiscard]] ContextStack<qro_graphics::Point>::Scope PushOrigin(float x, float y) {
        return origins.Push(origins.Top() + qro_graphics::Point(x, y));
    }

protected:
    StoryContext(PagedSession& session, Mode mode);

private:
    void SelectStory();

    std::vector<int> storyIds_;
    std::unique_ptr<qro_write_filter::WriteFormatResolveHandler> formatResolver_;
    std::unique_ptr<qro_write_filter::WriteFormatResolveHandler> numberingFormatResolver_;
    std::unique_ptr<qro_drawing_ctrl::LayoutContext> shapeLayoutContext_;
};

}  // namespace qro_write_ctrl
