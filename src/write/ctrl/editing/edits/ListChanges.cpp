#include "write/ctrl/editing/edits/ListChanges.h"

#include <algorithm>
#include <optional>

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

namespace {

// A definition that follows a numbering style may take its levels from a changed one.
void addFollowers(const qro_write::NumberingManager& numbering, std::set<int>& definitions) {
    const auto& all = numbering.GetNumberingDefs();
    for (int index = 0; index < all.GetSize(); ++index) {
        if (all.Get(index)->HasNumberingStyleLink())
            definitions.insert(index);
    }
}

// The levels of a list have tab stops of their own. Other text keeps those with which it is drawn.
void forgetTabs(WriteDocumentView& view, const qro_text::ParagraphNode& paragraph) {
    ParagraphTabsCacheManager& tabs = view.GetTabsCacheManager();
    tabs.RemoveDocumentTabsInfo(paragraph.GetFormatIndex());
    for (const qro_text::Node* node = paragraph.GetParent(); node; node = node->GetParent()) {
        if (node->GetNodeType() != qro_text::NODE_TABLE)
            continue;
        const auto& table = static_cast<const qro_write::TableNode&>(*node);
        view.GetTableLayouts().Remove(&table);
        tabs.RemoveTable(table);
    }
}

void forgetTabs(WriteDocumentView& view, const NumberingContext& context, int definition) {
    for (int level = 0; level < qro_write::NumberingDef::LEVEL_COUNT; ++level) {
        const NumberingOrderInfo& items = context.GetNumberingOrderInfo(definition, level);
        for (int index = 0; index < items.GetParagraphNodeCount(); ++index)
            forgetTabs(view, *items.GetParagraphNodeByIndex(index));
    }
}

}  // namespace

void RecountLists(WriteDocumentSession& session, std::set<int> definitions) {
    const qro_write::Document& document = *session.GetDocument();
    addFollowers(document.GetNumberingManager(), definitions);
    for (const auto& [storyId, story] : document.GetStories()) {
        std::optional<TextStretch> changed;
        const NumberingContext& context = *session.GetNumberingContext(storyId);
        for (int definition : definitions) {
            forgetTabs(*session.GetDocumentView(), context, definition);
            const auto stretch = context.FindStretch(definition);
            if (stretch)
                changed = {std::min(changed ? changed->start : stretch->start, stretch->start),
                           std::max(changed ? changed->end : stretch->end, stretch->end)};
        }
        if (!changed)
            continue;
        ParagraphNumberingHandler handler(session);
        handler.Deregister(storyId, changed->start, changed->end - 1);
        handler.Register(storyId, changed->start, changed->end - 1);
        session.GetLayoutChanges().Add(storyId, changed->start, changed->end);
    }
}

}  // namespace qro_write_ctrl
