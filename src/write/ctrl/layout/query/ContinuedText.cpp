/*
 * Collects the stretches of text that a page shows of tables continued from an earlier page, first
 * from the columns of its sections, then from its floating tables. The list is in that order, not
 * sorted by position.
 */
#include "write/ctrl/layout/query/ContinuedText.h"

#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/query/ShownCells.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"

namespace qro_write_ctrl {

using qro_ctrl::AbstractLayout;

namespace {

void addText(const CrossTableLayoutRef& part, std::vector<TextStretch>& stretches) {
    for (const ShownCell& cell : FindShownCells(part)) {
        // Repeated cells are left out, so their text isn't counted as continued.
        if (cell.isRepeated)
            continue;
        for (int index = 0; AbstractLayout* child = cell.layout->GetChild(index); ++index) {
            // A nested table adds its own cells in place of one stretch, so its repeated cells are
            // left out too. Any other child at 40 with size 10 gives the stretch from 40 to 50.
            if (const CrossTableLayoutRef* nested = LayoutUtils::GetCrossTableLayoutRef(*child))
                addText(*nested, stretches);
            else
                stretches.push_back({child->GetPos(), child->GetPos() + child->GetSize()});
        }
    }
}

}  // namespace

std::vector<TextStretch> FindContinuedText(const PageLayout& page) {
    std::vector<TextStretch> stretches;
    const auto add = [&stretches](AbstractLayout& layout) {
        const CrossTableLayoutRef* part = LayoutUtils::GetCrossTableLayoutRef(layout);
        if (part && part->IsContinuation())
            addText(*part, stretches);
    };
    for (int section = 0; const AbstractLayout* child = page.GetChild(section); ++section) {
        const auto& columns = static_cast<const SectionLayout&>(*child);
        for (int index = 0; const ColumnLayout* column = columns.GetColumn(index); ++index) {
            for (int block = 0; AbstractLayout* layout = column->GetChild(block); ++block) {
                // Floating layouts are passed over here; floating tables come from the page's own
                // list below.
                if (!LayoutUtils::IsFloatingLayout(*layout))
                    add(*layout);
            }
        }
    }
    for (FloatingTableLayout* table : page.GetFloatingTableLayouts())
        add(*table);
    return stretches;
}

}  // namespace qro_write_ctrl
