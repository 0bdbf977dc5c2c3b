/*
 * Keeps the paragraphs of a story in step with tables, list numbers, waiting fields and tracked
 * deletions while the text comes in. BeginContent settles what is pending before anything enters a
 * paragraph, and EndParagraph and EndSection go through it as well before the builder ends
 * anything. PassDeletedMark decides whether a mark ends its paragraph at all, so it has its say
 * before EndParagraph.
 */
#include "write/filter/rtf/story/RTFStory.h"

#include <utility>

#include "text/nodes/ParagraphNode.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/annotations/FieldDestination.h"
#include "write/filter/rtf/story/SectionWords.h"

namespace qro_write_filter {

bool RTFStory::IsParagraphEmpty() {
    return !builder.IsParagraphOpen() || builder.GetParagraph().GetSize() == 0;
}

void RTFStory::BeginContent(RTFContext& context) {
    DropDoubtfulText();
    if (const auto old = std::exchange(oldParagraph_, std::nullopt))
        Continue(*old, context);
    // This has to follow Continue, which throws the new number away if the text goes on in a
    // paragraph that has begun already.
    listText.Release(context);
    for (FieldDestination* field : std::exchange(waitingFields, {}))
        field->Begin();
}

void RTFStory::Continue(const OldParagraph& old, RTFContext& context) {
    // At the same depth the open paragraph is simply left open, so the new text joins it.
    // Otherwise it ends now, at its own depth and with the formats it had when its mark was
    // deleted.
    if (old.tableDepth == tables.FindDepth(*context.GetState().paragraph)) {
        // A paragraph has only one number.
        listText = {};
        return;
    }
    // No text goes into a table this way, or out of one.
    tables.MakePlace(old.tableDepth, context);
    builder.EndParagraph(old.format, old.markFormat);
}

void RTFStory::EndParagraph(int tableDepth, RTFContext& context) {
    BeginContent(context);
    const TextState& state = context.GetState();
    tables.MakePlace(tableDepth, context);
    builder.EndParagraph(context.GetFormats().GetParagraphFormat(state),
                         context.GetFormats().GetRunFormat(state));
    hasDeletedText_ = false;
}

void RTFStory::EndSection(RTFContext& context) {
    BeginContent(context);
    // A copy, so that the change to the page break below stays out of the state that later
    // paragraphs use.
    TextState state = context.GetState();
    // Nobody wants a page for the end of a section alone.
    if (IsParagraphEmpty())
        state.paragraph.Change().pageBreakBefore = false;
    tables.EndTables(context);
    builder.EndSection(MakeSectionProperties(context),
                       context.GetFormats().GetParagraphFormat(state),
                       context.GetFormats().GetRunFormat(state));
    hasDeletedText_ = false;
}

bool RTFStory::PassDeleted(RTFContext& context) {
    const bool isDeleted = context.GetState().characters->IsGone();
    hasDeletedText_ = hasDeletedText_ || isDeleted;
    return isDeleted;
}

void RTFStory::AddDoubtfulText(std::u16string_view text, int runFormat) {
    doubtfulText_ += text;
    doubtfulFormat_ = runFormat;
}

bool RTFStory::PassDeletedMark(int tableDepth, RTFContext& context) {
    const bool isDeleted = PassDeleted(context);
    // The text is taken out before BeginContent runs, which would clear it. With a deleted mark it
    // is dropped for good.
    if (const std::u16string text = std::exchange(doubtfulText_, {}); !text.empty() && !isDeleted) {
        BeginContent(context);
        builder.AppendText(text, doubtfulFormat_);
    }
    // Behind a table, a paragraph with a mark keeps it apart from the next one.
    const bool isBehindTable = tables.GetDepth() > tableDepth;
    // Nothing but deleted text stood here, so the paragraph vanishes with its number. A mark that
    // is still there behind a deeper table is kept, though.
    if (IsParagraphEmpty() && hasDeletedText_ && (isDeleted || !isBehindTable)) {
        hasDeletedText_ = false;
        listText = {};
        return true;
    }
    if (isDeleted) {
        const TextState& state = context.GetState();
        // The formats are noted now because the state may have changed by the time BeginContent
        // needs them.
        oldParagraph_ = {tableDepth, context.GetFormats().GetParagraphFormat(state),
                         context.GetFormats().GetRunFormat(state)};
    }
    return isDeleted;
}

}  // namespace qro_write_filter
