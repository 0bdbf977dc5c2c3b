/*
 * Works out which text direction a page gives its cells, and takes from cells a direction that
 * only repeats it. Both rest on GetDirection, which reduces a section's direction to a vertical
 * one or LR_TB. letCellsFollowPage looks at the styles of the document first and then walks down
 * through the tables of the section, registering changed cell formats in the document's pool.
 */
#include "write/model/nodes/CellDirection.h"

#include "common/Storage.h"
#include "text/nodes/NodeUtils.h"
#include "write/model/Document.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::TextDirectionValue;

namespace {

TextDirectionValue::DIRECTION GetDirection(const SectionNode& section) {
    const SectionProperties* properties = section.GetSectionProperties();
    const auto direction = static_cast<TextDirectionValue::DIRECTION>(
        properties ? properties->GetTextDirection() : TextDirectionValue::LR_TB);
    return TextDirectionValue::IsVertical(direction) ? direction : TextDirectionValue::LR_TB;
}

// Programs tell cells one of these on a page that has the other.
int WithoutRotation(int direction) {
    // Both sides of the comparison in FollowPage go through here, so a TB_RL cell also matches a
    // TB_RL_V page, and the other way round.
    return direction == TextDirectionValue::TB_RL_V ? TextDirectionValue::TB_RL : direction;
}

void FollowPage(CompositeNode& parent, int direction, const FormatManager& formats) {
    for (int index = 0; index < parent.GetChildCount(); ++index) {
        Node& child = *parent.GetChildNode(index);
        const int type = child.GetNodeType();
        if (type == qro_text::NODE_CELL) {
            const CellFormat* format =
                qro_common::Find(formats.GetCellFormats(), child.GetFormatIndex());
            if (format && format->HasTextFlow() &&
                WithoutRotation(format->GetTextFlow()) == direction) {
                // The change is made on a copy that is registered anew, so other cells with the
                // old index keep their direction.
                CellFormat without = *format;
                without.ClearTextFlow();
                child.SetFormatIndex(formats.GetCellFormats().Register(without));
            }
        }
        // Cells are entered too, since they may hold further tables.
        if (type == qro_text::NODE_TABLE || type == qro_text::NODE_ROW ||
            type == qro_text::NODE_CELL)
            FollowPage(static_cast<CompositeNode&>(child), direction, formats);
    }
}

}  // namespace

TextDirectionValue::DIRECTION getDirectionOfPage(const CellNode& cell) {
    const CompositeNode* section =
        qro_text::NodeUtils::GetParentMatchedType(qro_text::NODE_SECTION, &cell);
    return section ? GetDirection(static_cast<const SectionNode&>(*section))
                   : TextDirectionValue::LR_TB;
}

bool hasStyleWithCellDirection(const Document& document) {
    // Serves both pools, as the entries of each name a cell format by index. Empty places are
    // skipped.
    const auto hasDirection = [&](const auto& pool) {
        for (int index = 0; index < pool.GetSize(); ++index) {
            const auto* part = pool.Get(index);
            const CellFormat* format =
                part ? qro_common::Find(document.GetFormatManager().GetCellFormats(),
                                        part->GetCellFormatIndex())
                     : nullptr;
            if (format && format->HasTextFlow())
                return true;
        }
        return false;
    };
    const StyleManager& styles = document.GetStyleManager();
    return hasDirection(styles.GetStyles()) || hasDirection(styles.GetTableStyleOverrides());
}

void letCellsFollowPage(SectionNode& section, const Document& document) {
    // A single style with a direction leaves all cells of the section as they are, even those of
    // tables that don't use it.
    if (!hasStyleWithCellDirection(document))
        FollowPage(section, WithoutRotation(GetDirection(section)), document.GetFormatManager());
}

}  // namespace qro_write
