/*
 * Changes the numbering of single paragraphs and works out formats for text that is put beside
 * list items or headings. Formats are changed as copies and registered, which yields an index. The
 * Find functions stop there and return that index, while SetNumbering, RemoveNumbering and
 * LeaveHeading also apply it to the paragraph through the edit of the scope.
 */
#include "write/ctrl/editing/lists/ListEditing.h"

#include <optional>

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/ParagraphFormatMerge.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::ParagraphFormat;

namespace {

// Hands out a copy, so changing it does not touch the registered format. A negative index gives a
// default format.
ParagraphFormat getFormat(const qro_write::Document& document, int index) {
    return index >= 0 ? *document.GetFormatManager().GetParagraphFormats().Get(index)
                      : ParagraphFormat();
}

// What a paragraph in no list refers to. A list that comes from its style has to be refused.
int getNoNumber(const qro_write::Document& document, const ListParagraph& paragraph) {
    return paragraph.isListedByStyle ? document.GetNumberingManager().GetNumberingRefs().Register(
                                           qro_write::NumberingRef(-1, -1, true))
                                     : -1;
}

// A paragraph in no list keeps its index, which may be -1 if it has no format of its own.
int getUnnumberedFormat(const qro_write::Document& document, const ListParagraph& paragraph) {
    const int index = paragraph.node->GetFormatIndex();
    if (paragraph.reference < 0)
        return index;
    ParagraphFormat format = getFormat(document, index);
    format.SetNumberingRefIndex(getNoNumber(document, paragraph));
    return document.GetFormatManager().GetParagraphFormats().Register(format);
}

// Looks with an empty range at the position and takes the first paragraph found there, or nothing.
std::optional<ListParagraph> findParagraph(const qro_write::Document& document,
                                           const qro_write::Story& story, int position) {
    const Range caret(story.GetId(), position, position, Range::FORWARD, Range::FORWARD, -1, -1);
    const std::vector<ListParagraph> paragraphs = CollectListParagraphs(document, {caret});
    return paragraphs.empty() ? std::nullopt : std::optional(paragraphs.front());
}

void setFormat(EditScope& scope, const ListParagraph& paragraph, const ParagraphFormat& format) {
    WriteDocumentSession& session = scope.GetSession();
    auto& formats = session.GetDocument()->GetFormatManager().GetParagraphFormats();
    ApplyNewFormat(session, *paragraph.node, formats.Register(format), &scope.GetEdit());
}

}  // namespace

// With resetIndents false only the reference changes, and indents set on the paragraph stay.
void SetNumbering(EditScope& scope, const ListParagraph& paragraph, int reference,
                  bool resetIndents) {
    ParagraphFormat format =
        getFormat(*scope.GetSession().GetDocument(), paragraph.node->GetFormatIndex());
    format.SetNumberingRefIndex(reference);
    if (resetIndents) {
        // The indent can be set in several ways: by direction, by physical side, in characters,
        // and as first line or hanging. All of them are cleared, as one left behind would still
        // count against the indents of the level.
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

// Does nothing for a paragraph in no list, so callers need not test for it.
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
    // This is the indent of the list level, not one that the paragraph sets itself.
    const int indent = GetLeftIndent(getFormat(document, levelFormat), paragraph.isRightToLeft);
    // A level at 1600 leaves the text at 800. At 800 or less nothing would remain, so the left
    // indent of the paragraph is not touched.
    if (indent > NUMBER_WIDTH)
        format.SetLeft(indent - NUMBER_WIDTH);
    format.SetNumberingRefIndex(getNoNumber(document, paragraph));
    setFormat(scope, paragraph, format);
}

// Returns -1 if no paragraph is found. The document's text is not changed; at most a format is
// registered.
int FindUnnumberedFormat(const qro_write::Document& document, const qro_write::Story& story,
                         int position) {
    const std::optional<ListParagraph> paragraph = findParagraph(document, story, position);
    return paragraph ? getUnnumberedFormat(document, *paragraph) : -1;
}

int FindTextFormat(const qro_write::Document& document, const qro_write::Story& story,
                   int position) {
    const std::optional<ListParagraph> paragraph = findParagraph(document, story, position);
    const int index = paragraph ? getUnnumberedFormat(document, *paragraph) : -1;
    // A missing paragraph has given -1 above, so the first test also guards the access to
    // paragraph in the second.
    if (index < 0 || !paragraph->isHeading)
        return index;
    ParagraphFormat format = getFormat(document, index);
    const qro_write::Style* heading = document.GetStyleManager().GetStyle(format.GetStyleIndex());
    // Without a following style the result is still out of the list but keeps the heading style.
    if (!heading || !heading->HasNextStyleIndex())
        return index;
    format.SetStyleIndex(heading->GetNextStyleIndex());
    // An outline level set on the paragraph itself would outlast the change of style, so it goes
    // too.
    format.ClearOutlineLevel();
    return document.GetFormatManager().GetParagraphFormats().Register(format);
}

// Also takes the heading out of its list, because FindTextFormat starts from the unnumbered
// format. It does not test whether the paragraph is empty; that is up to the caller. A paragraph
// that is no heading is left alone.
void LeaveHeading(EditScope& scope, const qro_write::Story& story, int position) {
    WriteDocumentSession& session = scope.GetSession();
    const std::optional<ListParagraph> paragraph =
        findParagraph(*session.GetDocument(), story, position);
    if (paragraph && paragraph->isHeading)
        ApplyNewFormat(session, *paragraph->node,
                       FindTextFormat(*session.GetDocument(), story, position), &scope.GetEdit());
}

}  // namespace qro_write_ctrl
