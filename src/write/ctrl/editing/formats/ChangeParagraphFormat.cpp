/*
 * Applies the paragraph settings of a dialog to the selection. The status is first reduced to what
 * differs from the formats at the selection; then fitChanges adapts the rest to each paragraph,
 * according to how that one looks, before it becomes a format. A value that is mixed counts as
 * undecided and changes nothing.
 */
#include "write/ctrl/editing/formats/ChangeParagraphFormat.h"

#include "text/formats/ParagraphFormat.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/formats/FormatModifier.h"
#include "write/ctrl/editing/formats/TextFormatStatus.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

namespace {

// Fills a value that the dialog left open with the one that the paragraph shows.
void decide(int& value, int undecided, int own) {
    if (value == undecided)
        value = own;
}

// What the changes mean for a paragraph that looks like this. What it shows already stays as the
// paragraph has it: in characters or lines, or automatic.
ParagraphFormatStatus fitChanges(ParagraphFormatStatus changes, const ParagraphFormatStatus& own) {
    constexpr int MIXED = FormatStatusValue::MIXED;
    constexpr int MIXED_INDENT = FormatStatusValue::MIXED_INDENT;
    constexpr int MIXED_LENGTH = FormatStatusValue::MIXED_LENGTH;
    // Left and first line indent go together: with a new first line of 360 and a left indent of
    // 720 left open, both 720 and 360 are written.
    decide(changes.left, MIXED_INDENT, own.left);
    decide(changes.firstLine, MIXED_LENGTH, own.firstLine);
    if (changes.bidi != MIXED && changes.bidi != own.bidi) {
        // Those of old documents would change sides with the text.
        decide(changes.align, MIXED, own.align);
        decide(changes.right, MIXED_INDENT, own.right);
    } else if (changes.left == own.left && changes.firstLine == own.firstLine) {
        // Both are what the paragraph shows already, so they are opened again and its own way of
        // writing them stays.
        changes.left = MIXED_INDENT;
        changes.firstLine = MIXED_LENGTH;
    }
    // Writing the same number would replace an automatic spacing, or one in lines, with a fixed
    // one.
    if (changes.spacingBefore == own.spacingBefore)
        changes.spacingBefore = MIXED;
    if (changes.spacingAfter == own.spacingAfter)
        changes.spacingAfter = MIXED;
    return changes;
}

}  // namespace

bool ChangeParagraphFormat::Edit(EditScope& scope, const ParagraphFormatStatus* status) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    ParagraphFormatStatus changes = *status;
    FormatContext& context = session.GetFormatContext();
    // Has to come before GetStatus, so that the comparison uses the selection as it is now.
    context.RefreshFormatStatus(document, session.GetSelection());
    KeepChanges(changes, context.GetStatus().paragraph);
    // The format is made anew for each paragraph, because the same changes can mean something else
    // for the next one.
    return FormatModifier(scope).ModifyParagraphs([&](auto& resolver) {
        qro_text::ParagraphFormat format;
        FormatContext::ApplyToParagraphFormat(
            document, fitChanges(changes, ReadParagraphLook(resolver)), format);
        return format;
    });
}

}  // namespace qro_write_ctrl
