#include "write/ctrl/editing/references/Comments.h"

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

std::unique_ptr<qro_write::Story> makeCommentStory(qro_write::Document& document, int id,
                                                   std::u16string_view text) {
    auto story = std::make_unique<qro_write::Story>(id, qro_text::NODE_COMMENT_STORY);
    story->SetOwnerStory(document.GetMainStory());
    story->GetRootNode()->Append(qro_text::NodeUtils::CreateParagraphNode(text, true, 0, -1),
                                 nullptr);
    return story;
}

}  // namespace qro_write_ctrl
