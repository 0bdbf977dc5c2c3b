/*
 * Exchanges the properties of a section with the stored ones, so one Swap serves both undo and
 * redo.
 */
#include "write/ctrl/editing/edits/SectionPropertiesEdit.h"

#include <utility>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

void SectionPropertiesEdit::Swap() {
    auto* section = static_cast<qro_write::SectionNode*>(
        GetNode(*GetStory(), qro_text::NODE_SECTION, offset_, true));
    if (!section)
        return;
    // A section without a record gets a fresh one, so that there is something to swap with. Only
    // the contents change hands; an existing record keeps its address.
    if (!section->GetSectionProperties())
        section->SetSectionProperties(new qro_write::SectionProperties);
    std::swap(*section->GetSectionProperties(), other_);
    const int start = qro_text::NodeUtils::GetAbsStart(*section);
    GetSession().GetLayoutChanges().Add(GetStoryId(), start,
                                        start + static_cast<int>(section->GetSize()));
}

}  // namespace qro_write_ctrl
