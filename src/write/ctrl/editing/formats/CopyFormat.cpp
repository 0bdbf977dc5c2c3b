#include "write/ctrl/editing/formats/CopyFormat.h"

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/lines/CopiedFormats.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_ctrl {

namespace {

// Whether the selection goes on behind its first paragraph, or holds all text of it.
bool coversParagraph(const qro_text::ParagraphNode& paragraph, const Range& range) {
    const int start = qro_text::NodeUtils::GetAbsStart(paragraph);
    const int end = start + static_cast<int>(paragraph.GetSize());
    return range.GetHigh() > end || (range.GetLow() == start && range.GetHigh() >= end - 1);
}

}  // namespace

bool CopyFormat::Run(const ActionRequest& request) {
    WriteDocumentSession& session = request.session;
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const WriteSelection& selection = session.GetSelection();
    const Range* range = selection.GetFocusRange();
    if (!range || selection.GetAllRanges().size() > 1)
        return false;
    qro_write::Document& document = *session.GetDocument();
    ParagraphFormatReader reader(document, range->storyId, true);
    if (!reader.Init(range->GetLow()) || !reader.GetParagraphNode())
        return false;

    const qro_write::FormatManager& formats = document.GetFormatManager();
    session.SetCopiedRunFormat(
        formats.GetRunFormats().Register(copyRunFormat(reader.GetRunResolver(), document)));
    session.SetCopiedParagraphFormat(-1);
    if (coversParagraph(*reader.GetParagraphNode(), *range)) {
        session.SetCopiedParagraphFormat(formats.GetParagraphFormats().Register(
            copyParagraphFormat(reader.GetParagraphResolver(), document)));
    }
    return true;
}

}  // namespace qro_write_ctrl
