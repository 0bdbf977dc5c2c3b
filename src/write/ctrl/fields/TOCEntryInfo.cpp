/*
 * Collects the headings that a table of contents lists, or only tells whether there is one. Both
 * run through visitAllHeadings, which goes over a range of the body and then over text boxes until
 * the visitor answers true: the collector answers false to see them all, the test answers true at
 * once. findLevel decides which paragraphs are headings. For each entry the text is read and
 * trimmed first, and the paragraph's number is added after that.
 */
#include "write/ctrl/fields/TOCEntryInfo.h"

#include <optional>
#include <set>
#include <utility>

#include "drawing/model/AutoShape.h"
#include "text/TextUtils.h"
#include "text/formats/NumberingFormat.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/ParagraphNumber.h"
#include "write/ctrl/readers/FullTextReader.h"
#include "write/ctrl/readers/VisitParagraphs.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/SymbolNode.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::ParagraphNode;

namespace {

std::optional<int> findLevel(const qro_write::Document& document,
                             const qro_write_filter::ParagraphFormatResolver& paragraph,
                             const TOCLevels& levels) {
    const auto isListed = [&levels](int level) {
        return level >= levels.first && level <= levels.last;
    };
    // The paragraph's own level goes first, but only when it is in the range. With levels 0 to 2,
    // a paragraph at level 4 falls through to its style.
    if (levels.useOutlineLevels && isListed(paragraph.GetOutlineLevel()))
        return paragraph.GetOutlineLevel();
    const int index = paragraph.GetStyleIndex();
    // A level that is given for a style holds as it is, without a check against the range.
    if (const auto further = levels.styles.find(index); further != levels.styles.end())
        return further->second;
    // Must come before the lookup below, since a style without a paragraph format has a negative
    // index.
    const qro_write::Style* style = document.GetStyleManager().GetStyle(index);
    if (!style || style->GetParagraphFormatIndex() < 0)
        return std::nullopt;
    const int level = document.GetFormatManager()
                          .GetParagraphFormats()
                          .Get(style->GetParagraphFormatIndex())
                          ->GetOutlineLevel();
    return isListed(level) ? std::optional(level) : std::nullopt;
}

// Shows the headings in a range of a story to a function, until that answers true.
template <typename Visit>
bool visitHeadings(qro_write::Document& document, int storyId, int start, int end,
                   const TOCLevels& levels, const Visit& visit) {
    return visitParagraphs(document, storyId, start, end,
                           [&](ParagraphFormatReader& reader, const ParagraphNode& paragraph) {
                               const auto level =
                                   findLevel(document, reader.GetParagraphResolver(), levels);
                               // A paragraph that is no heading answers false, so the walk goes
                               // on.
                               return level && visit(storyId, reader, paragraph, *level);
                           });
}

// The same for the body, and then for the text boxes that are anchored in it.
template <typename Visit>
bool visitAllHeadings(WriteDocumentSession& session, int start, int end, const TOCLevels& levels,
                      const Visit& visit) {
    qro_write::Document& document = *session.GetDocument();
    const qro_write::Story& body = *document.GetMainStory();
    if (visitHeadings(document, body.GetId(), start, end, levels, visit))
        return true;
    std::set<int> storyIds;  // linked boxes share their text
    for (const qro_write::ShapeNode* anchor : body.GetShapeNodeList()) {
        // Each step from the anchor to the story passes null on, so shapes without a text box or
        // story are skipped. The cast relies on the test for an auto shape.
        const qro_drawing::Shape* shape =
            qro_text::NodeUtils::GetAbsStart(*anchor) < end
                ? GetDrawingContainer(document, body.GetId())->FindShape(anchor->GetShapeId())
                : nullptr;
        const auto* textBox =
            shape && shape->AsAutoShape()
                ? static_cast<const qro_write::WriteTextBox*>(shape->GetClientTextbox())
                : nullptr;
        const qro_write::Story* story = textBox && textBox->GetStoryId() >= 0
                                            ? document.GetStory(textBox->GetStoryId())
                                            : nullptr;
        // The second part of insert's answer is true only the first time, so a shared story is
        // read once. It is read from 0 to its own size, because start and end are offsets in the
        // body.
        if (story && storyIds.insert(story->GetId()).second &&
            visitHeadings(document, story->GetId(), 0,
                          static_cast<int>(story->GetRootNode()->GetSize()), levels, visit))
            return true;
    }
    return false;
}

// Characters that only a font of symbols knows are left out.
char16_t getSymbol(const qro_text::Node& run) {
    const char16_t c = static_cast<const qro_write::SymbolNode&>(run).GetCharacter();
    // U+E000 to U+F8FF is the private use area of Unicode, where a code has no agreed character.
    // The null character tells readHeadingText to drop it.
    return c >= 0xE000 && c < 0xF900 ? u'\0' : c;
}

bool partsWords(int nodeType) {
    return nodeType == qro_text::NODE_TAB || nodeType == qro_text::NODE_LINE_BREAK ||
           nodeType == qro_text::NODE_PAGE_BREAK || nodeType == qro_text::NODE_COLUMN_BREAK;
}

std::u16string trim(const std::u16string& text) {
    constexpr char16_t BLANKS[] = u"\t\n\v ";
    const size_t start = text.find_first_not_of(BLANKS);
    // Text of blanks alone gives an empty string, by which findTOCEntryInfo recognizes a heading
    // without text.
    return start == std::u16string::npos
               ? std::u16string()
               : text.substr(start, text.find_last_not_of(BLANKS) + 1 - start);
}

// Fills in the number of an entry whose story, start and trimmed text are set already. Without a
// number the entry stays as it is.
void readNumber(WriteDocumentSession& session, TOCEntryInfo& entry) {
    enum SUFFIX : int { SPACE = 1, TAB = 2 };
    const auto number = findParagraphNumber(session, entry.storyId, entry.start);
    if (!number)
        return;
    for (const char16_t c : number->text) {
        if (!qro_text_ctrl::TextUtils::IsNonVisualCharacter(c))
            entry.numberText += c;
    }
    // A number made only of invisible characters counts as none, so neither a tab nor a run format
    // is taken over.
    if (entry.numberText.empty())
        return;
    const qro_text::NumberingFormat& level =
        *session.GetDocument()->GetNumberingManager().GetNumberingFormats().Get(
            number->formatIndex);
    entry.tabAfterNumber = level.GetSuffix() == TAB;
    entry.numberRunFormat = level.GetRunFormatIndex();
    // The blank between number and text becomes part of the text. Trimming after this point would
    // remove it again.
    if (level.GetSuffix() == SPACE)
        entry.text.insert(0, 1, u' ');
}

}  // namespace

std::u16string readHeadingText(qro_write::Document& document, int storyId,
                               const ParagraphNode& paragraph) {
    const int start = qro_text::NodeUtils::GetAbsStart(paragraph);
    FullTextReader reader(document, storyId, true);
    reader.SetForceFieldResult(true);
    std::u16string heading;
    int position = 0;
    char16_t c = 0;
    int type = 0;
    for (bool more = reader.Init(start, start + static_cast<int>(paragraph.GetSize()));
         more && reader.Read(position, c, type);) {
        if (type == qro_text::NODE_SYMBOL)
            c = getSymbol(*reader.GetRunNode());
        // Tabs and breaks become a single blank, and none at the start: "A", tab, line break, "B"
        // gives "A B". Blanks typed at either end stay, so the caller trims them.
        if ((type == qro_text::NODE_TEXT || type == qro_text::NODE_SYMBOL) && c != u'\0')
            heading += c;
        else if (partsWords(type) && !heading.empty() && heading.back() != u' ')
            heading += u' ';
    }
    return heading;
}

std::vector<TOCEntryInfo> findTOCEntryInfo(WriteDocumentSession& session, int start, int end,
                                           const TOCLevels& levels) {
    std::vector<TOCEntryInfo> entries;
    visitAllHeadings(
        session, start, end, levels,
        [&](int storyId, ParagraphFormatReader& reader, const ParagraphNode& paragraph, int level) {
            TOCEntryInfo entry;
            entry.level = level;
            entry.rightToLeft = reader.GetParagraphResolver().IsBidi();
            entry.storyId = storyId;
            entry.start = qro_text::NodeUtils::GetAbsStart(paragraph);
            entry.length = static_cast<int>(paragraph.GetSize());
            // Has to come before readNumber, which may put a blank in front of the text.
            entry.text = trim(readHeadingText(*session.GetDocument(), storyId, paragraph));
            // Headings without text get no entry, even when they have a number.
            if (!entry.text.empty()) {
                readNumber(session, entry);
                entries.push_back(std::move(entry));
            }
            return false;
        });
    return entries;
}

// The first paragraph with a listed level ends the walk. Its text isn't read, so a heading without
// text counts here, too.
bool isTOCEntryInfo(WriteDocumentSession& session, int start, int end, const TOCLevels& levels) {
    return visitAllHeadings(
        session, start, end, levels,
        [](int, const ParagraphFormatReader&, const ParagraphNode&, int) { return true; });
}

}  // namespace qro_write_ctrl
