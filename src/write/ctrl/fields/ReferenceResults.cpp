/*
 * Makes the unformatted text of references to a bookmark: the marked text, paragraph numbers,
 * "above" or "below", pages and the numbers of notes. The three functions at the end check the
 * name first, then look up the bookmark, and only then turn to the text, numbering, layout or
 * notes. Offsets count within one story, so a direction is given only when field and bookmark
 * share theirs. Results are appended to the caller's string, and the answer tells whether they
 * hold.
 */
#include "write/ctrl/fields/ReferenceResults.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldError.h"
#include "write/ctrl/layout/ParagraphNumber.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/ctrl/readers/TextReader.h"
#include "write/ctrl/session/AllPages.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

using qro_text::NodeUtils;
using qro_write::Note;

namespace {

// Appends the message and hands the code back, so that callers can leave with one statement.
uint16_t fail(std::u16string& result, uint16_t error) {
    result += makeFieldErrorText(error);
    return error;
}

bool isInStoryOfField(const FieldContext& context, const BookmarkRecord& bookmark) {
    return context.GetStory() == context.GetDocument().GetStory(bookmark.storyId);
}

// The end is exclusive: a bookmark from 10 to 20 holds a field at 10 or 19 but not one at 20. An
// empty bookmark holds none.
bool holdsField(const FieldContext& context, const BookmarkRecord& bookmark) {
    return isInStoryOfField(context, bookmark) && bookmark.start <= context.fieldPosition &&
           context.fieldPosition < bookmark.end;
}

// A bookmark that starts exactly at the field counts as above. Callers must check isInStoryOfField
// first, as offsets of different stories can't be compared.
const char16_t* getDirection(const FieldContext& context, const BookmarkRecord& bookmark) {
    return bookmark.start > context.fieldPosition ? u"below" : u"above";
}

// Appends the marked text of the first paragraph. What a line of text can't show, such as a picture
// or further paragraphs, is an error: an old result may still show it.
uint16_t appendText(const FieldContext& context, const BookmarkRecord& bookmark,
                    std::u16string& result) {
    qro_write::Document& document = context.GetDocument();
    const qro_text::Node* paragraph =
        GetParagraphNode(*document.GetStory(bookmark.storyId), bookmark.start);
    // Without a paragraph the end falls on the start, so nothing is read and the answer is an
    // error.
    const int paragraphEnd =
        paragraph ? NodeUtils::GetAbsStart(*paragraph) + static_cast<int>(paragraph->GetSize())
                  : bookmark.start;
    const int end = std::min(bookmark.end, paragraphEnd);
    // False when the bookmark goes on behind its first paragraph. With a paragraph from 0 to 12
    // and a bookmark from 5 to 20, the text from 5 to 12 is still appended, but the answer is
    // ERROR.
    bool isWhole = end == bookmark.end;
    std::u16string text;
    TextReader reader(document);
    char16_t c = 0;
    int type = qro_text::NODE_NONE;
    // An empty range or a reader that can't start skips the loop altogether.
    for (bool more =
             bookmark.start < end && reader.Init(bookmark.storyId, bookmark.start, end, true);
         more && reader.Read(c, type);) {
        if (type == qro_text::NODE_TEXT || type == qro_text::NODE_TAB)
            text += c;
        else if (type == qro_text::NODE_LINE_BREAK)
            text += u'\n';
        // Only a shape makes the text incomplete; nodes of other kinds that aren't handled above
        // are passed over.
        isWhole = isWhole && type != qro_text::NODE_SHAPE;
    }
    // A blank stands in for missing text, together with ERROR.
    result += text.empty() ? u" " : text;
    return isWhole && !text.empty() ? FieldError::NONE : FieldError::ERROR;
}

// The start is the absolute offset of the paragraph in the bookmark's story.
struct ListedParagraph {
    ParagraphNumber number;
    int start;
};

// The item of a list level to which what follows it belongs.
std::optional<ListedParagraph> findItemAbove(WriteDocumentSession& session, int storyId,
                                             int definition, int level, int position) {
    // Asks from the offset before the position, ahead of the paragraph whose outer items are
    // wanted.
    const qro_text::Node* paragraph = session.GetNumberingContext(storyId)
                                          ->GetNumberingOrderInfo(definition, level)
                                          .GetParagraphNode(position - 1);
    if (!paragraph)
        return std::nullopt;
    const int start = NodeUtils::GetAbsStart(*paragraph);
    const auto number = findParagraphNumber(session, storyId, start);
    // Deeper items count at a level, too, when nothing stands above them.
    if (!number || number->level != level)
        return std::nullopt;
    return ListedParagraph{*number, start};
}

// A paragraph and the list items that it belongs to, from the inside out. Empty without a number.
std::vector<ListedParagraph> findListedParagraphs(const FieldContext& context,
                                                  const BookmarkRecord& bookmark) {
    const qro_text::Node* paragraph =
        GetParagraphNode(*context.GetDocument().GetStory(bookmark.storyId), bookmark.start);
    if (!paragraph)
        return {};
    WriteDocumentSession& session = context.GetSession();
    const int start = NodeUtils::GetAbsStart(*paragraph);
    const auto own = findParagraphNumber(session, bookmark.storyId, start);
    if (!own)
        return {};
    // The paragraph itself comes first, so front() is the innermost item and back() the outermost.
    // makeNumber and joinNumbers rely on this order.
    std::vector<ListedParagraph> found{{*own, start}};
    // A paragraph at level 2 looks for items at level 1 and then 0; a level without one is left
    // out.
    for (int level = own->level - 1; level >= 0; --level) {
        // The definition is that of the item found last, while the search begins at the bookmarked
        // paragraph each time.
        const auto above = findItemAbove(session, bookmark.storyId,
                                         found.back().number.definitionIndex, level, start);
        if (above)
            found.push_back(*above);
    }
    return found;
}

// The numbers from the outermost item in, but for items that begin at or before an offset.
std::u16string joinNumbers(const std::vector<ListedParagraph>& paragraphs, int offset) {
    std::u16string text;
    // Starts above the deepest level, so that the first number isn't held back by its level.
    int shownLevel = qro_write::NumberingDef::LEVEL_COUNT;
    for (const auto& [number, start] : paragraphs) {
        // A number such as 1.2.3 holds those around it already.
        if (number.level < shownLevel && start > offset) {
            // The list runs from the inside out, so each number goes in front. Take "c)" at level
            // 2, "2.1" at level 1 that reaches out to level 0, and "2." at level 0: the text
            // becomes "c)", then "2.1c)", and "2." is skipped because level 0 is shown already.
            text.insert(0, number.text);
            shownLevel = number.outermostLevel;
        }
    }
    return text;
}

std::u16string makeNumber(const FieldContext& context, const BookmarkRecord& bookmark,
                          const ReferenceContent& content) {
    // Lies before every paragraph, so that joinNumbers leaves out none of them.
    constexpr int NOWHERE = -1;
    if (!content.number && !content.fullNumber && !content.relativeNumber)
        return {};
    const std::vector<ListedParagraph> paragraphs = findListedParagraphs(context, bookmark);
    if (paragraphs.empty())
        return {};
    std::u16string text;
    // When several are set, the plain number goes before the full one, and the full one before the
    // relative one.
    if (content.number) {
        text = paragraphs.front().number.text;
    } else {
        // Inside the list, the field shares the items that begin before it.
        const int field = context.fieldPosition;
        // Say the items "1.", "b)" and "i)" begin at 100, 200 and 300. A field at 250 already
        // stands within the first two, so only "i)" is shown. From 50 or 350 the field is outside
        // this stretch, and all three are shown, as they are with fullNumber.
        const bool sharesItems = !content.fullNumber && isInStoryOfField(context, bookmark) &&
                                 paragraphs.back().start < field &&
                                 field < paragraphs.front().start;
        text = joinNumbers(paragraphs, sharesItems ? field : NOWHERE);
    }
    // Takes off one period at most: "1.2." becomes "1.2", and "1)" stays.
    if (text.ends_with(u'.'))
        text.pop_back();
    return text;
}

// The index of the page that shows the start of a bookmark, -1 for none.
int findPage(const FieldContext& context, const BookmarkRecord& bookmark) {
    qro_write::Document& document = context.GetDocument();
    if (document.GetStory(bookmark.storyId) == document.GetMainStory())
        return context.FindPage(bookmark.start);
    // A bookmark outside the main story, such as one in a note, has to be looked up in the layout.
    // That is brought up to date only when the context has an edit; otherwise the pages count as
    // they stand.
    WriteDocumentSession& session = context.GetSession();
    // The results of other fields may have changed what shows the story.
    if (context.edit && !session.GetLayoutChanges().IsEmpty())
        layOutAllPages(session);
    PageFlowLayout* pages = session.GetDocumentView()->GetPageFlowLayout();
    if (!pages)
        return -1;
    M2VParam query(session, bookmark.storyId, bookmark.start, true);
    pages->ModelToView(query, 0, true);
    return query.IsSuccess() ? query.context.pageIndex : -1;
}

// The first note whose mark lies in a bookmark, or right behind it.
const Note* findNote(const FieldContext& context, const BookmarkRecord& bookmark) {
    const qro_write::NoteManager& notes = context.GetDocument().GetNoteManager();
    const qro_text::Node& root = *context.GetDocument().GetStory(bookmark.storyId)->GetRootNode();
    // One more than the bookmark's length, to take in a mark right behind it: from 10 to 12 this
    // searches 10, 11 and 12. An empty bookmark still searches one place.
    const int length = bookmark.end - bookmark.start + 1;
    const Note* first = nullptr;
    for (const auto& found : {notes.FindFootNotes(root, bookmark.start, length),
                              notes.FindEndNotes(root, bookmark.start, length)}) {
        // Compares the notes themselves, not the pointers, to choose between the first footnote
        // and the first endnote. A search may give no list or an empty one.
        if (found && !found->empty() && (!first || *found->front() < *first))
            first = found->front();
    }
    return first;
}

}  // namespace

uint16_t makeRefFieldRawResult(std::u16string& result, const FieldContext& context,
                               const ReferenceContent& content,
                               const std::u16string* bookmarkName) {
    if (!bookmarkName)
        return fail(result, FieldError::NO_BOOKMARK_NAME);
    const auto bookmark = findBookmark(context.GetDocument(), *bookmarkName);
    if (!bookmark)
        return fail(result, FieldError::SOURCE_NOT_FOUND);
    // Tested before the content is chosen, so a field inside its bookmark fails even when it asks
    // only for a number or a position. Its marked text would include the field itself.
    if (holdsField(context, *bookmark)) {
        result += *FieldContext::GetErrorMessage(FieldError::SELF_REFERENCE);
        return FieldError::SELF_REFERENCE;
    }
    if (!content.number && !content.fullNumber && !content.relativeNumber && !content.position)
        return appendText(context, *bookmark, result);
    std::u16string text = makeNumber(context, *bookmark, content);
    // For a bookmark in another story the position is left out. If nothing else was asked for, the
    // text stays empty and the answer is ERROR.
    if (content.position && isInStoryOfField(context, *bookmark))
        text += getDirection(context, *bookmark);
    result += text;
    // A paragraph without a number has none to tell.
    return text.empty() ? FieldError::ERROR : FieldError::NONE;
}

uint16_t makePageRefFieldRawResult(std::u16string& result, const FieldContext& context,
                                   bool relative, const std::u16string* bookmarkName,
                                   int* numberFormat) {
    if (!bookmarkName)
        return fail(result, FieldError::NO_BOOKMARK_NAME);
    const auto bookmark = findBookmark(context.GetDocument(), *bookmarkName);
    if (!bookmark)
        return fail(result, FieldError::BOOKMARK_NOT_DEFINED);
    // Needs no layout, and leaves numberFormat untouched. For a bookmark in another story the page
    // is told instead, behind "on page ".
    if (relative && isInStoryOfField(context, *bookmark)) {
        result += getDirection(context, *bookmark);
        return FieldError::NONE;
    }
    const int page = findPage(context, *bookmark);
    // No message is appended here, unlike for a missing name or bookmark.
    if (page < 0)
        return FieldError::ERROR;
    if (relative)
        result += u"on page ";
    int format = context.GetSectionProperties(page).GetPageNumberFormat();
    // The caller gets the format of the page, and the number itself is then written in decimal.
    // For a page in small Roman numerals whose number in the section is 3 from zero, the text is
    // "iv" without numberFormat and "4" with it.
    if (numberFormat && !relative)
        *numberFormat = std::exchange(format, qro_text::NumberingFormat::FORMAT_DECIMAL);
    NumberingFormatUtils::MakeNumberFormatString(result, format,
                                                 context.GetPageNumberInSection(page) + 1);
    return FieldError::NONE;
}

uint16_t makeNoteRefFieldRawResult(std::u16string& result, const FieldContext& context,
                                   bool relative, const std::u16string* bookmarkName) {
    if (!bookmarkName)
        return fail(result, FieldError::NO_BOOKMARK_NAME);
    const auto bookmark = findBookmark(context.GetDocument(), *bookmarkName);
    const Note* note = bookmark ? findNote(context, *bookmark) : nullptr;
    // A missing bookmark and one without a note give the same error.
    if (!note)
        return fail(result, FieldError::BOOKMARK_NOT_DEFINED);
    // A mark of the user's own has no number.
    if (note->GetNumberText().empty())
        return FieldError::ERROR;
    result += note->GetNumberText();
    if (relative && isInStoryOfField(context, *bookmark))
        result.append(u" ").append(getDirection(context, *bookmark));
    return FieldError::NONE;
}

}  // namespace qro_write_ctrl
