/*
 * Replaces tabs that aim at the middle or end of a line with ordinary stops at fixed positions.
 * HasLineTabs decides whether a paragraph qualifies, GetLineWidth supplies the width, and
 * MakeLineTabs registers the stops and returns their index.
 */
#include "write/filter/doc/write/LineTabs.h"

#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TabNode.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/resolvers/ParagraphFormatResolver.h"

namespace qro_write_filter {

using qro_text::TabNode;
using qro_write::Tab;
using qro_write::TabValue;

namespace {

const TabNode* GetTab(const qro_text::ParagraphNode& paragraph, int index) {
    const qro_text::Node* node = paragraph.GetChildNode(index);
    return node->GetNodeType() == qro_text::NODE_TAB ? static_cast<const TabNode*>(node) : nullptr;
}

}  // namespace

bool HasLineTabs(const qro_text::ParagraphNode& paragraph) {
    bool found = false;
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const TabNode* tab = GetTab(paragraph, index);
        if (!tab)
            continue;
        // One tab of another kind rules out the whole paragraph, since clearing the inherited
        // stops would move that tab.
        if (tab->GetTarget() != TabNode::LINE_CENTER && tab->GetTarget() != TabNode::LINE_END)
            return false;
        found = true;
    }
    return found;
}

// Expects a paragraph that HasLineTabs accepts, as each tab not aimed at the centre is taken for
// one to the end. A width of 9000 gives stops at 4500 and 9000.
int MakeLineTabs(const qro_text::ParagraphNode& paragraph, const ParagraphFormatResolver& look,
                 int lineWidth, const qro_write::FormatManager& formats) {
    qro_write::Tabs tabs;
    tabs.Reset();
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const TabNode* tab = GetTab(paragraph, index);
        if (!tab)
            continue;
        const auto leader = static_cast<TabValue::LEAD>(tab->GetLeader());
        if (tab->GetTarget() == TabNode::LINE_CENTER)
            tabs.AddTab(Tab(TabValue::CENTER, lineWidth / 2, leader));
        else
            tabs.AddTab(Tab(TabValue::RIGHT, lineWidth, leader));
    }
    // An inherited stop at 2000 would catch a tab meant for 4500, so each inherited position gets
    // a clearing entry.
    qro_write::Tabs cleared;
    cleared.Reset();
    TabsInfo inherited;
    look.ResolveTabs(inherited, false);
    for (const Tab& tab : inherited.GetTabs())
        cleared.AddTab(Tab(TabValue::CLEAR, tab.GetPosition(), TabValue::NONE));
    cleared.FillTabs(tabs, false);
    return formats.GetTabs().Register(tabs);
}

// A page 12000 wide with margins of 1500 each and a gutter of 500 leaves 8500.
int GetLineWidth(const qro_write::SectionProperties& section) {
    return section.GetPageWidth() - section.GetLeftMargin() - section.GetRightMargin() -
           section.GetGutter();
}

}  // namespace qro_write_filter
