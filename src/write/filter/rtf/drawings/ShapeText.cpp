#include "write/filter/rtf/drawings/ShapeText.h"

#include "text/nodes/NodeType.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/drawings/RTFShape.h"
#include "write/filter/rtf/story/RTFStory.h"
#include "write/model/Story.h"

namespace qro_write_filter {

std::unique_ptr<Destination> ShapeText::Make(RTFContext& context, const ControlWord&) {
    // Only files made to cost time nest deeper than this.
    constexpr size_t MAX_NESTING = 50;
    RTFShape* const shape = ShapeOwner::FindShape(context);
    // Text that no shape can take joins the text around it.
    if (!shape || shape->IsGroup() || shape->HasText() || context.GetStoryDepth() > MAX_NESTING)
        return std::make_unique<StoryDestination>(context);
    return std::make_unique<ShapeText>(context, *shape);
}

ShapeText::ShapeText(RTFContext& context, RTFShape& shape) : StoryDestination(context) {
    qro_write::Story& story = StoryBuilder::AddStory(context.GetDocument(), qro_text::NODE_TEXTBOX,
                                                     &context.GetStory().builder.GetStory());
    shape.SetText(story);
    context.OpenStory(story);
}

void ShapeText::OnEnd() {
    GetContext().CloseStory();
}

}  // namespace qro_write_filter
