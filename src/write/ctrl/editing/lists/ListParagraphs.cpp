#include "write/ctrl/editing/lists/ListParagraphs.h"

#include <algorithm>

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/formats/ParagraphWalk.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;
using qro_text::ParagraphNode;
using qro_write_filter::ParagraphFormatResolver;
using References = qro_common::Storage<qro_write::NumberingRef>;

namespace {

bool isEmpty(const ParagraphNode& paragraph) {
    return paragraph.GetSize() <= 1;
}

// The uppermost format is the paragraph's own.
bool isListedByStyle(const ParagraphFormatResolver& formats, const References& references) {
    const auto all = formats.GetFormats();
    for (auto format = all.rbegin() + !all.empty(); format != all.rend(); ++format) {
        if (*format && (*format)->HasNumberingRefIndex())
            return !references.Get((*format)->GetNumberingRefIndex())->GetRemoved();
    }
    return false;
}

}  // namespace

std::vector<ListParagraph> CollectListParagraphs(const qro_write::Document& document,
                                                 const std::vector<Range>& ranges) {
    References& references = document.GetNumberingManager().GetNumberingRefs();
    std::vector<ListParagraph> paragraphs;
    const auto add = [&](ParagraphNode& node, int start,
                         qro_write_filter::WriteFormatResolveHandler& resolver) {
        const ParagraphFormatResolver& formats = resolver.GetParagraphResolver();
        const bool leadsCell =
            node.GetParent()->GetNodeType() == qro_text::NODE_CELL && node.GetStart() == 0;
        const bool isHidden =
            CheckContinueCell(*node.GetParent(), document.GetFormatManager().GetCellFormats());
        ListParagraph paragraph;
        paragraph.node = &node;
        paragraph.start = start;
        paragraph.reference = formats.GetNumberingRefIndex(references);
        paragraph.isRightToLeft = formats.IsBidi();
        paragraph.leftIndent = formats.GetLeftIndent(paragraph.isRightToLeft);
        paragraph.isNumberable = !isHidden && (!isEmpty(node) || leadsCell);
        paragraph.isListedByStyle = isListedByStyle(formats, references);
        paragraph.isIndentedInCharacters = formats.Exists(ParagraphFormat::LEFT_CHARS);
        paragraph.isHeading = formats.GetOutlineLevel() < ParagraphFormat::BODY_TEXT_LEVEL;
        paragraphs.push_back(paragraph);
    };
    for (const Range& range : ranges) {
        if (const qro_write::Story* story = document.GetStory(range.storyId))
            WalkParagraphs(document, *story, range.GetLow(), range.GetHigh(), add);
    }
    return paragraphs;
}

int FindListBefore(const qro_write::Document& document, const qro_write::Story& story,
                   int position) {
    References& references = document.GetNumberingManager().GetNumberingRefs();
    int found = -1;
    const auto read = [&](ParagraphNode&, int,
                          qro_write_filter::WriteFormatResolveHandler& resolver) {
        found = resolver.GetParagraphResolver().GetNumberingRefIndex(references);
    };
    while (--position >= 0) {
        const ParagraphNode* paragraph = GetParagraphNode(story, position);
        if (!paragraph)
            continue;
        position = qro_text::NodeUtils::GetAbsStart(*paragraph);
        WalkParagraphs(document, story, position, position, read);
        if (found >= 0 || !isEmpty(*paragraph))
            return found;
    }
    return -1;
}

}  // namespace qro_write_ctrl
