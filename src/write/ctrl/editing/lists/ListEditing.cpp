#include "write/ctrl/editing/lists/ListEditing.h"

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/ParagraphFormatMerge.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;

namespace {

ParagraphFormat getFormat(const qro_write::Document& document, int index) {
    return index >= 0 ? *document.GetFormatManager().GetParagraphFormats().Get(index)
                      : ParagraphFormat();
}

void setFormat(EditScope& scope, const ListParagraph& paragraph, const ParagraphFormat& format) {
    WriteDocumentSession& session = scope.GetSession();
    auto& formats = session.GetDocument()->GetFormatManager().GetParagraphFormats();
    ApplyNewFormat(session, *paragraph.node, formats.Register(format), &scope.GetEdit());
}

}  // namespace

void SetNumbering(EditScope& scope, const ListParagraph& paragraph, int reference,
                  bool resetIndents) {
    ParagraphFormat format =
        getFormat(*scope.GetSession().GetDocument(), paragraph.node->GetFormatIndex());
    format.SetNumberingRefIndex(reference);
    if (resetIndents) {
        format.ClearLeft();
        if (paragraph.isRightToLeft)
            format.ClearPhysicalRight();
        else
            format.ClearPhysicalLeft();
        format.ClearLeftChars();
        format.ClearFirstLine();
        format.ClearFirstLineChars();
        format.ClearHanging();
        format.ClearHangingChars();
    }
    setFormat(scope, paragraph, format);
}

void RemoveNumbering(EditScope& scope, const ListParagraph& paragraph) {
    constexpr int NUMBER_WIDTH = 800;
    if (paragraph.reference < 0)
        return;
    const qro_write::Document& document = *scope.GetSession().GetDocument();
    const qro_write::NumberingManager& numbering = document.GetNumberingManager();
    ParagraphFormat format = getFormat(document, paragraph.node->GetFormatIndex());
    const int level = qro_write::GetNumberingLevelIndex(paragraph.reference, document);
    const int levelFormat =
        level >= 0 ? numbering.GetNumberingFormats().Get(level)->GetParagraphFormatIndex() : -1;
    const int indent = GetLeftIndent(getFormat(document, levelFormat), paragraph.isRightToLeft);
    if (indent > NUMBER_WIDTH)
        format.SetLeft(indent - NUMBER_WIDTH);
    const qro_write::NumberingRef none(-1, -1, true);
    format.SetNumberingRefIndex(
        paragraph.isListedByStyle ? numbering.GetNumberingRefs().Register(none) : -1);
    setFormat(scope, paragraph, format);
}

}  // namespace qro_write_ctrl
