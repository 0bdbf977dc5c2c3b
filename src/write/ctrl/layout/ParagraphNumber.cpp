/*
 * Finds the list number of the paragraph at a position, with the list, level and level format
 * behind it. The reader resolves the paragraph's format, which leads to the numbering reference,
 * then to the format of its level, and last to a temporary numbering node whose contents are the
 * number's text. Without a reference or a format there is no result, while a missing node only
 * leaves the text empty.
 */
#include "write/ctrl/layout/ParagraphNumber.h"

#include <algorithm>
#include <memory>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/NumberingNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

namespace {

// A level text holds "%1" in the place of the first level's number.
int findOutermostLevel(std::u16string_view levelText) {
    // Without a placeholder the result stays LEVEL_COUNT, and findParagraphNumber then lowers it
    // to the paragraph's own level.
    int outermost = qro_write::NumberingDef::LEVEL_COUNT;
    for (size_t index = 0; index + 1 < levelText.size(); ++index) {
        // The digits count from 1 and levels from 0: "%2.%3" gives levels 1 and 2, so 1 is the
        // outermost.
        const int level = levelText[index + 1] - u'1';
        if (levelText[index] == u'%' && qro_write::NumberingDef::IsLevel(level))
            outermost = std::min(outermost, level);
    }
    return outermost;
}

}  // namespace

std::optional<ParagraphNumber> findParagraphNumber(PagedSession& session, int storyId,
                                                   int position) {
    qro_write::Document& document = *session.GetDocument();
    const qro_write::NumberingManager& numbering = document.GetNumberingManager();
    ParagraphFormatReader reader(document, storyId, false);
    if (!reader.Init(position))
        return std::nullopt;
    const int reference =
        reader.GetParagraphResolver().GetNumberingRefIndex(numbering.GetNumberingRefs());
    // The check keeps a negative reference out of the lookup, and the one test of the format below
    // then covers both cases.
    const int format = reference >= 0 ? qro_write::GetNumberingLevelIndex(reference, document) : -1;
    if (format < 0)
        return std::nullopt;
    const qro_write::NumberingRef& record = *numbering.GetNumberingRefs().Get(reference);
    ParagraphNumber number{
        numbering.GetNumberingInstances().Get(record.GetInstanceIndex())->GetDefinitionIndex(),
        std::max(record.GetLevel(), 0),
        format,
        findOutermostLevel(numbering.GetNumberingFormats().Get(format)->GetLevelText()),
        {}};
    number.outermostLevel = std::min(number.outermostLevel, number.level);
    const std::unique_ptr<qro_text::NumberingNode> node(NumberingFormatUtils::CreateNumberingNode(
        document, *session.GetNumberingContext(storyId), reference, format,
        qro_text::NodeUtils::GetAbsStart(*reader.GetParagraphNode()), -1, -1));
    if (node) {
        uint64_t length = node->GetSize();
        node->FillContents(number.text, 0, length);
    }
    return number;
}

}  // namespace qro_write_ctrl
