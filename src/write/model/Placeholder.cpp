#include "write/model/Placeholder.h"

#include "write/model/Story.h"
#include "write/model/nodes/FooterNode.h"
#include "write/model/nodes/HeaderNode.h"

namespace qro_write {

bool isPlaceholder(const Story& story) {
    const qro_text::CompositeNode* root = story.GetRootNode();
    if (root->GetSize() > 1)
        return false;
    switch (story.GetType()) {
        case qro_text::NODE_HEADER:
            return static_cast<const HeaderNode*>(root)->GetDummy();
        case qro_text::NODE_FOOTER:
            return static_cast<const FooterNode*>(root)->GetDummy();
        default:
            return false;
    }
}

}  // namespace qro_write
