/*
 * Looks a position up on the pages and takes the width of the line found there. The indent of a
 * paragraph's first line is added back, since it has narrowed that line.
 */
#include "write/ctrl/layout/query/LineWidth.h"

#include <algorithm>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"

namespace qro_write_ctrl {

namespace {

bool isUpright(const qro_ctrl::AbstractLayout* layout) {
    return layout->GetType() == qro_ctrl::LayoutType::PARAGRAPH &&
           static_cast<const ParagraphLayout*>(layout)->HasFlag(ParagraphLayout::VERTICAL);
}

}  // namespace

float findLineWidth(PagedSession& session, int storyId, int position) {
    // The path is recorded, though the checks below read the hit chain.
    M2VParam query(session, storyId, position, true);
    session.GetDocumentView()->GetPageFlowLayout()->ModelToView(
        query, std::max(session.GetSelection().GetAdjacentPageIndex(), 0), true);
    ParagraphFormatReader reader(*session.GetDocument(), storyId, false);
    // One upright paragraph around the position is enough, even if the innermost text is
    // horizontal.
    if (!query.IsSuccess() || std::ranges::any_of(query.context.hitChain, isUpright) ||
        !reader.Init(position))
        return 0;
    const LayoutParamContext::Extent& line = query.context.line;
    const bool isFirst = line.start == qro_text::NodeUtils::GetAbsStart(*reader.GetParagraphNode());
    const int indent = isFirst ? reader.GetParagraphResolver().GetFirstLineIndent() : 0;
    return std::max(line.width + static_cast<float>(indent), 0.0f);
}

}  // namespace qro_write_ctrl
