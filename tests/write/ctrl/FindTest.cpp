/*
 * Checks text search at two levels: the matching itself, through TextSearch on the main story, and
 * the find and replace commands as a host runs them. The first tests build a small document and
 * compare ranges of characters. The fixture further down runs commands on an opened document, then
 * reads the selection and the events left in the notifier. Offsets count every character of a
 * story, paragraph marks, field marks and comment marks included. A search remembers where it
 * began, and several tests depend on what has moved the selection or changed the text since then.
 */
#include "write/ctrl/story/FindContext.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "write/ctrl/navigation/FindQueries.h"
#include "write/ctrl/navigation/FindScope.h"
#include "write/ctrl/navigation/TextSearch.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/settings/DocProperties.h"

namespace {

using namespace qro_write_ctrl;
using qro_ctrl::EventCode;
using test_support::EditedDocument;

using Places = std::vector<std::pair<int, int>>;

// Runs one search over the main story alone, without a command or a selection, and gives each
// match as its start and its exclusive end: "ab" in "xaab" is {2, 4}.
Places search(const EditedDocument& document, const std::u16string& text, bool matchCase = false,
              bool wholeWord = false) {
    qro_write::Document& model = *document.session.GetDocument();
    FindInfoItem found;
    TextSearch(model, text, matchCase, wholeWord).Search(*model.GetMainStory(), found);
    Places places;
    for (const auto& range : found.GetRanges())
        places.emplace_back(range->start, range->end);
    return places;
}

TEST(TextSearchTest, FindsTextInParagraphs) {
    EditedDocument document;
    document.builder.AddParagraph(u"xaab aaaa");
    // The paragraph mark before takes offset 9, so this text starts at 10 and its word "cat" at 10
    // + 8 = 18.
    document.builder.AddParagraph(u"Cats, a cat. CAT");
    // After the "a" at 1 comes another "a" instead of "b". The attempt has to begin again at 2,
    // since going on at 3 would miss the match.
    EXPECT_EQ(search(document, u"ab"), (Places{{2, 4}}));
    EXPECT_EQ(search(document, u"aab"), (Places{{1, 4}}));
    // Matches don't overlap, as each is looked for from the end of the one before. The "aaaa" at 5
    // gives {5, 7} and {7, 9}, but not {6, 8}.
    EXPECT_EQ(search(document, u"aa"), (Places{{1, 3}, {5, 7}, {7, 9}}));
    EXPECT_EQ(search(document, u"cat"), (Places{{10, 13}, {18, 21}, {23, 26}}));
    EXPECT_EQ(search(document, u"CAT", true), (Places{{23, 26}}));
    EXPECT_EQ(search(document, u"cat", false, true), (Places{{18, 21}, {23, 26}}));
    EXPECT_EQ(search(document, u""), Places());
    // The text sought is longer than both paragraphs together, which have 27 characters with their
    // marks.
    EXPECT_EQ(search(document, u"aaaa xaab aaaa and much more than there is text"), Places());
}

TEST(TextSearchTest, LettersWithSeveralFormsAreOneUnlessCaseMatters) {
    EditedDocument document;
    document.builder.AddParagraph(u"ΓΕΩΡΓΙΟΣ Γεώργιος γεωργιος");
    document.builder.AddParagraph(u"Isparta ısparta İstanbul istanbul");
    // Capital sigma has two small forms, one of them for the end of a word, and all count as one
    // letter here. The word at 9 to 17 is no match, because its accented omega is another letter.
    EXPECT_EQ(search(document, u"γεωργιος"), (Places{{0, 8}, {18, 26}}));
    EXPECT_EQ(search(document, u"ΓΕΩΡΓΙΟΣ"), (Places{{0, 8}, {18, 26}}));
    EXPECT_EQ(search(document, u"γεωργιος", true), (Places{{18, 26}}));
    EXPECT_EQ(search(document, u"ısparta"), (Places{{27, 34}, {35, 42}}));
    EXPECT_EQ(search(document, u"ısparta", true), (Places{{35, 42}}));
    EXPECT_EQ(search(document, u"İSTANBUL"), (Places{{43, 51}, {52, 60}}));

    // With the accent as a character of its own, and without.
    document.builder.AddParagraph(u"cafe\u0301s Caf\u00E9");
    // Both spellings of the accented letter are equal, so a match can be longer than the text
    // sought: four characters match the five at 61 to 66.
    EXPECT_EQ(search(document, u"caf\u00E9"), (Places{{61, 66}, {68, 72}}));
    EXPECT_EQ(search(document, u"cafe\u0301", true), (Places{{61, 66}}));
    // An e with an accent after it is not a plain e, although the first four characters at 61 are
    // the same as these.
    EXPECT_EQ(search(document, u"cafe"), Places());
}

TEST(TextSearchTest, TakesFieldsAsTheyAreShown) {
    // 0 begin, 1-4 code, 5 separator, 6-9 result, 10 end
    EditedDocument document;
    document.builder.BeginParagraph();
    qro_write::Field& field = document.builder.BeginField();
    document.builder.AddText(u"code");
    document.builder.SeparateField();
    document.builder.AddText(u"seen");
    document.builder.EndField();
    document.builder.EndParagraph();
    document.Open();
    EXPECT_EQ(search(document, u"code"), Places());
    EXPECT_EQ(search(document, u"see"), (Places{{6, 9}}));
    // A match that takes the whole result is widened to the whole field with its marks and code, 0
    // to 11. The partial match above stays within the result.
    EXPECT_EQ(search(document, u"seen"), (Places{{0, 11}}));
    // The flag is set after the document was opened, and the next search already heeds it.
    field.SetFlag(qro_write::Field::FLAG_CODE_SHOWN, true);
    EXPECT_EQ(search(document, u"code"), (Places{{1, 5}}));
}

// "one two three", with a comment on "two", and "six seven eight nine" with a link on "seven
// eight".
void addMarkedText(EditedDocument& document) {
    // In the first paragraph the text up to the comment mark takes 0 to 7, and " three" 8 to 14.
    // The paragraph mark at 14 puts the second paragraph at 15, where the link covers 19 to 48 and
    // " nine" ends at 53.
    document.builder.BeginParagraph();
    document.builder.AddText(u"one two");
    document.builder.AddComment(u"really?", 3);  // its mark is at 7
    document.builder.AddText(u" three");
    document.builder.EndParagraph();
    document.builder.BeginParagraph();
    document.builder.AddText(u"six ");
    document.builder.BeginField();  // at 19
    document.builder.AddText(u" HYPERLINK \"x\" ");
    document.builder.SeparateField();  // at 35
    document.builder.AddText(u"seven eight");
    document.builder.EndField();  // at 47
    document.builder.AddText(u" nine");
    document.builder.EndParagraph();
}

// Marks within a match are passed over in the comparison but counted in its range: "o t" has three
// characters and runs from 6 to 10, over the comment mark at 7. A match that holds all the text of
// the link takes the whole link, so "seven eight nine" starts at 19 and not at 36.
TEST(TextSearchTest, ReadsOverMarks) {
    EditedDocument document;
    addMarkedText(document);
    document.Open();
    const struct {
        std::u16string text;
        Places places;
    } cases[] = {
        {u"two", {{4, 7}}},
        {u"two three", {{4, 14}}},
        {u"o t", {{6, 10}}},
        {u"six seven eight", {{15, 48}}},
        {u"seven eight nine", {{19, 53}}},
        {u"even eig", {{37, 45}}},
        // The rest of the link would go with them when they are replaced.
        {u"six seven", {}},
        {u"eight nine", {}},
        {u"six  HYPER", {}},
    };
    for (const auto& [text, places] : cases)
        EXPECT_EQ(search(document, text), places) << qro_base::ToUtf8(text);
    // A mark bounds a word as a space does. Here the comment mark follows "two", and in the next
    // check the separator of the field precedes "seven".
    EXPECT_EQ(search(document, u"two", false, true), (Places{{4, 7}}));
    EXPECT_EQ(search(document, u"seven", false, true), (Places{{36, 41}}));
}

// What a host does, once, when it hears of an event.
class Reaction : public qro_ctrl::IActionListener {
public:
    Reaction(unsigned int code, std::function<void()> act) : code_(code), act_(std::move(act)) {}

    void OnActionEnded(qro_ctrl::ActionEvent& event) override {
        // The action is taken out of act_ before it is called. If it raises the same event by a
        // command of its own, act_ is already empty and it doesn't run again.
        if (event.GetCode() == code_ && act_)
            std::exchange(act_, nullptr)();
    }

private:
    unsigned int code_;
    std::function<void()> act_;
};

class FindTest : public testing::Test {
protected:
    // Answers the story and the start of what is selected then.
    std::pair<int, int> Find(const std::u16string& text, int direction = FindContext::FORWARD) {
        // Drops the events of earlier steps, so that a report taken afterwards is about this
        // search alone.
        document_.interface.notifier.Take();
        document_.Run(ActionId::FIND, text, false, false, direction);
        // A search without matches leaves the selection alone, and the pair then names the old
        // place.
        const Range& focus = *document_.session.GetSelection().GetFocusRange();
        return {focus.storyId, focus.GetLow()};
    }
    // As the host was told: whether the search was new, and which of how many matches came.
    std::vector<int> TakeReport() {
        // A search is reported as {new, index, total}, with the index counted from 0: {1, 1, 5} is
        // a new search that went to the second of five matches. The order of the numbers is the
        // order of the events.
        std::vector<int> report;
        for (const test_support::HostEvent& event : document_.interface.notifier.Take()) {
            if (event.code == EventCode::FIND_STARTED || event.code == EventCode::FIND_RESULT)
                report.push_back(static_cast<int>(event.a));
            if (event.code == EventCode::FIND_RESULT)
                report.push_back(static_cast<int>(event.b));
        }
        return report;
    }

    EditedDocument document_;
};

TEST_F(FindTest, GoesThroughAllStoriesAndAround) {
    test_support::DocumentBuilder& builder = document_.builder;
    const int header = builder.AddStory(qro_text::NODE_HEADER, u"a word above").GetId();
    qro_write::SectionProperties properties;
    properties.SetDefaultHeader(header);
    builder.SetSectionProperties(properties);
    builder.BeginParagraph();
    builder.AddText(u"word, word");
    const int note = builder.AddFootnote(u"one word").GetId();
    builder.AddText(u" word");
    builder.EndParagraph();
    document_.Open();
    const int body = document_.session.GetDocument()->GetMainStory()->GetId();
    document_.Select(2, 2);

    // The body has matches at 0, 6 and 12, the header and the note one each. From the caret at 2
    // the search goes to 6 and 12, round to 0, and then on to the header and the note. The index
    // tells the place among the matches and not the order of visits, so this first hit is number
    // 1.
    EXPECT_EQ(Find(u"word"), std::pair(body, 6));
    EXPECT_EQ(TakeReport(), (std::vector{1, 1, 5}));
    EXPECT_EQ(Find(u"word"), std::pair(body, 12));
    EXPECT_EQ(TakeReport(), (std::vector{0, 2, 5}));
    EXPECT_EQ(Find(u"word"), std::pair(body, 0));
    EXPECT_EQ(Find(u"word"), std::pair(header, 2));
    EXPECT_FALSE(isAllFindItemVisited(document_.session));
    const auto last = Find(u"word");
    EXPECT_EQ(last.first, note);
    EXPECT_TRUE(isAllFindItemVisited(document_.session));
    EXPECT_TRUE(isInLastFindItem(document_.session));
    // All five have been visited, and the search returns to the match it found first, at 6, rather
    // than to the one at 0.
    EXPECT_EQ(Find(u"word"), std::pair(body, 6)) << "and on from where it began";
    EXPECT_EQ(Find(u"word", FindContext::BACKWARD), std::pair(body, 0));
    EXPECT_TRUE(isInFirstFindItem(document_.session));

    gotoFindStartRange(document_.session, document_.interface.GetActionListeners());
    EXPECT_EQ(document_.session.GetSelection().GetFocusRange()->start, 2);
    EXPECT_EQ(Find(u"nothing"), std::pair(body, 2));
    EXPECT_EQ(TakeReport(), (std::vector{1, 0, 0}));
}

// Nobody has gone to the header or the note: a search led there.
TEST_F(FindTest, GoesOnFromAMatchThroughAllStories) {
    test_support::DocumentBuilder& builder = document_.builder;
    const int header = builder.AddStory(qro_text::NODE_HEADER, u"a draft").GetId();
    builder.AddPageNumber(*document_.session.GetDocument()->GetStory(header));
    qro_write::SectionProperties properties;
    properties.SetDefaultHeader(header);
    builder.SetSectionProperties(properties);
    builder.BeginParagraph();
    builder.AddText(u"tenant");
    builder.AddFootnote(u"a remark");
    const int box = builder.AddTextBox(builder.AddShape(4000, 900), u"a box").GetId();
    builder.EndParagraph();
    document_.Open();
    const int body = document_.session.GetDocument()->GetMainStory()->GetId();
    document_.Select(3, 3);
    for (const char16_t* elsewhere : {u"draft", u"remark", u"box"}) {
        SCOPED_TRACE(qro_base::ToUtf8(elsewhere));
        EXPECT_NE(Find(elsewhere).first, body);
        EXPECT_EQ(TakeReport(), (std::vector{1, 0, 1}));
        // After two searches without a match the selection still stands where the earlier match
        // was. It has to be remembered that a search led there, or "tenant" would be sought in
        // that story alone.
        Find(u"nothing");
        Find(u"nothing at all");
        EXPECT_EQ(Find(u"tenant"), std::pair(body, 0));
    }
    // Whoever taps into a text searches there.
    Find(u"box");
    document_.Select(0, 0, box);
    document_.Run(ActionId::SELECT_WORD);
    Find(u"tenant");
    // The body has the word, yet there are no matches, because the selection made in the box keeps
    // the search in the box.
    EXPECT_EQ(TakeReport(), (std::vector{1, 0, 0}));
}

TEST_F(FindTest, GoesBackThroughAllStories) {
    test_support::DocumentBuilder& builder = document_.builder;
    const int footer = builder.AddStory(qro_text::NODE_FOOTER, u"a word below").GetId();
    qro_write::SectionProperties properties;
    properties.SetDefaultFooter(footer);
    builder.SetSectionProperties(properties);
    builder.AddParagraph(u"word, word");
    document_.Open();
    const int body = document_.session.GetDocument()->GetMainStory()->GetId();
    document_.Select(0, 0);
    const std::pair first(body, 0);
    const std::pair second(body, 6);
    const std::pair below(footer, 2);
    for (const auto& place : {first, second, below})
        EXPECT_EQ(Find(u"word"), place);
    // These steps set out from the footer, where the forward ones ended. Before the first match of
    // the body comes the footer again.
    for (const auto& place : {second, first, below, second})
        EXPECT_EQ(Find(u"word", FindContext::BACKWARD), place);
}

TEST_F(FindTest, FindsTextInNestedTextBoxes) {
    test_support::DocumentBuilder& builder = document_.builder;
    builder.BeginParagraph();
    const qro_write::Story& outer = builder.AddTextBox(builder.AddShape(4000, 2000), u"word");
    builder.EndParagraph();
    // Opens the story of the outer box again and adds a paragraph after its "word". The inner box
    // is in that paragraph.
    builder.BeginStory(outer);
    builder.BeginParagraph();
    const int inner = builder.AddTextBox(builder.AddShape(2000, 1000), u"a word").GetId();
    builder.EndParagraph();
    builder.EndStory();
    document_.Open();
    document_.Select(0, 0);

    EXPECT_EQ(Find(u"word"), std::pair(outer.GetId(), 0));
    EXPECT_EQ(TakeReport(), (std::vector{1, 0, 2}));
    EXPECT_EQ(Find(u"word"), std::pair(inner, 2));
}

TEST_F(FindTest, BeginsAnewWhenSomethingHasChanged) {
    document_.builder.AddParagraph(u"cat cat cat cat");
    document_.Open();
    document_.Select(5, 5);
    // The caret at 5 is inside the second word. That word starts before the caret, so going
    // backward it comes first, then the one at 0, then the last at 12.
    EXPECT_EQ(Find(u"cat", FindContext::BACKWARD).second, 4);
    EXPECT_EQ(Find(u"cat", FindContext::BACKWARD).second, 0);
    EXPECT_EQ(Find(u"cat", FindContext::BACKWARD).second, 12);

    // This selects the word that is already the match, but it isn't a step of the search. The next
    // Find therefore begins anew at the selection and stays at 12, where going on would have led
    // round to 0.
    document_.Run(ActionId::SELECT_WORD);
    EXPECT_EQ(Find(u"cat").second, 12);
    EXPECT_EQ(TakeReport().front(), 1);
    EXPECT_TRUE(isFindInfoChanged(document_.session, u"dog", false, false));
    EXPECT_FALSE(isFindInfoChanged(document_.session, u"cat", false, false));
}

TEST_F(FindTest, LooksAgainForWhatWasNotThere) {
    document_.builder.AddParagraph(u"dog");
    document_.Open();
    document_.Select(0, 0);
    const auto findCat = [this] {
        Find(u"cat");
        return TakeReport();
    };
    EXPECT_EQ(findCat(), (std::vector{1, 0, 0}));
    EXPECT_TRUE(
        document_.Run(ActionId::REPLACE_TEXT, 0, 0, std::u16string(u"cat "), 4, 0, false, false));
    // The search before found nothing, and that result must not be used again for the changed
    // text. The leading 1 shows that the matches were looked for anew, here and after the
    // replacement and the undo.
    EXPECT_EQ(findCat(), (std::vector{1, 0, 1}));
    EXPECT_TRUE(document_.Run(ActionId::REPLACE, std::u16string(u"ox"), int{FindContext::FORWARD}));
    EXPECT_EQ(findCat(), (std::vector{1, 0, 0}));
    EXPECT_TRUE(document_.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(findCat(), (std::vector{1, 0, 1}));
}

// Files keep the headers of pages that aren't special any more.
TEST_F(FindTest, HeadersThatNoPageShowsAreNotSearched) {
    test_support::DocumentBuilder& builder = document_.builder;
    const auto addHeader = [&builder] {
        return builder.AddStory(qro_text::NODE_HEADER, u"word").GetId();
    };
    const int usual = addHeader();
    const int even = addHeader();
    const int first = addHeader();
    qro_write::SectionProperties properties;
    properties.SetDefaultHeader(usual);
    properties.SetEvenHeader(even);
    properties.SetFirstHeader(first);
    builder.SetSectionProperties(properties);
    builder.AddParagraph(u"text");
    // The second section names no headers of its own and so shows those of the first.
    qro_write::SectionProperties titled;
    titled.SetTitlePage(true);
    builder.BeginSection(titled);
    builder.AddParagraph(u"text");
    document_.Open();
    qro_write::Document& document = *document_.session.GetDocument();
    qro_write::Story& body = *document.GetMainStory();
    const auto findHeaders = [&] {
        std::vector<int> headers;
        for (const qro_write::Story* story :
             getFindStories(document, FindContext::SCOPE_HEADERS_FOOTERS, body))
            headers.push_back(story->GetId());
        return headers;
    };
    // The second section shows the first page of the one before it.
    EXPECT_EQ(findHeaders(), (std::vector{usual, first}));
    document.GetDocProperties().SetEvenAndOddHeaders(true);
    EXPECT_EQ(findHeaders(), (std::vector{even, usual, first}));
}

TEST_F(FindTest, KeepsTheOtherMatchesWhenOneIsReplaced) {
    document_.builder.AddParagraph(u"cat cat cat");
    document_.Open();
    document_.Select(5, 5);
    Find(u"cat");
    FindContext& context = *document_.session.GetFindContext();
    const WriteSelection& selection = document_.session.GetSelection();
    // The last one, by a shorter word, then the one in which the search began.
    context.RemoveFindRange(2, FindContext::FORWARD, selection, 8, -2);
    context.RemoveFindRange(1, FindContext::FORWARD, selection, 4, -3);
    // The calls give an index, an offset and a change of length, while the text itself stays as it
    // is. The search began at 5, inside the match at 4 to 7, so the start moves to 4 when that
    // word goes. The change at 8 came after the start and didn't move it.
    EXPECT_EQ(context.GetStartRange().start, 4);
    ASSERT_EQ(context.GetTotal(), 1);
    context.RemoveFindRange(0, FindContext::FORWARD, selection, 0, 1);
    EXPECT_EQ(context.GetTotal(), 0);
    EXPECT_EQ(context.GetFindInfoItem().GetCount(), 0);
}

// A search without matches is kept while the text changes.
TEST_F(FindTest, TheTextWhereItBeganMayHaveGone) {
    document_.builder.AddParagraph(u"some text");
    document_.builder.AddParagraph(u"end");
    document_.Open();
    const auto goToStart = [this] {
        gotoFindStartRange(document_.session, document_.interface.GetActionListeners());
        const Range& focus = *document_.session.GetSelection().GetFocusRange();
        return std::pair(focus.storyId, focus.start);
    };
    const int body = document_.session.GetDocument()->GetMainStory()->GetId();
    document_.Select(11, 12);
    Find(u"nothing");
    document_.Select(4, 13);
    EXPECT_TRUE(document_.Run(ActionId::REMOVE_TEXT));
    const int last = static_cast<int>(document_.GetText().size()) - 1;
    // The search began at 11, within the removed 4 to 13. What is left is "some" and a paragraph
    // mark, so the start becomes 4, the last place in the text.
    EXPECT_EQ(goToStart(), std::pair(body, last));

    resetFindContext(document_.session);
    EXPECT_TRUE(document_.Run(ActionId::INSERT_FOOTNOTE));
    Find(u"nothing");
    // The new footnote takes the selection, so this search began in the note.
    EXPECT_NE(goToStart().first, body);
    EXPECT_TRUE(document_.Run(ActionId::UNDO, 1, true));
    document_.Select(0, 1);
    EXPECT_TRUE(document_.Run(ActionId::REMOVE_TEXT));  // the note can't come back
    // The story that held the start is gone, so the start falls back to the body.
    EXPECT_EQ(goToStart(), std::pair(body, 0));
    // What is replaced last is followed by the start of the search.
    EXPECT_EQ(Find(u"ome"), std::pair(body, 0));
    EXPECT_TRUE(document_.Run(ActionId::REPLACE, std::u16string(u"x"), int{FindContext::FORWARD}));
    EXPECT_EQ(document_.session.GetSelection().GetFocusRange()->storyId, body);
}

// As it may, on the thread that tells of the event. What the command has looked at is gone then.
TEST_F(FindTest, TheHostActsInsideACommand) {
    test_support::DocumentBuilder& builder = document_.builder;
    builder.AddParagraph(u"a cat");
    builder.BeginParagraph();
    const int box = builder.AddTextBox(builder.AddShape(2000, 1000), u"a cat").GetId();
    builder.EndParagraph();
    document_.Open();
    const int end = static_cast<int>(document_.GetText().size()) - 1;
    const auto run = [&](unsigned int code, const std::function<void()>& act, const auto& command) {
        Reaction reaction(code, act);
        document_.session.AddActionListener(&reaction);
        const bool done = command();
        // The listener is a local object and has to leave the session before it goes out of scope.
        document_.session.RemoveActionListener(&reaction);
        return done;
    };

    const std::function<void()> actions[] = {
        [&] { resetFindContext(document_.session); },
        [&] { document_.Run(ActionId::REMOVE_SELECTION); },
    };
    const std::string before = document_.GetText();
    for (const auto& act : actions) {
        for (const bool all : {false, true}) {
            document_.Select(0, 0);
            Find(u"cat");
            // The host drops the search or the selection while the replacement is under way. The
            // command has to notice that, leave the text alone and answer false.
            EXPECT_FALSE(run(EventCode::REPLACE_RESULT, act, [&] {
                return all ? document_.Run(ActionId::REPLACE_ALL, std::u16string(u"dog"))
                           : document_.Run(ActionId::REPLACE, std::u16string(u"dog"),
                                           int{FindContext::FORWARD});
            }));
            EXPECT_EQ(document_.GetText(), before);
        }
    }

    document_.Select(1, 1, box);
    resetFindContext(document_.session);
    const auto removeBox = [&] {
        document_.Select(5, end);
        EXPECT_TRUE(document_.Run(ActionId::REMOVE_TEXT));
    };
    // FIND is run directly below and not through the helper that empties the notifier, so that is
    // done here.
    TakeReport();
    // The box in which the search began is removed between the start event and the result. The
    // body has a "cat" too, but the search was for the box. The host still hears of a result, with
    // no matches.
    EXPECT_FALSE(run(EventCode::FIND_STARTED, removeBox, [&] {
        return document_.Run(ActionId::FIND, std::u16string(u"cat"), false, false,
                             int{FindContext::FORWARD});
    }));
    EXPECT_EQ(TakeReport(), std::vector<int>({1, 0, 0}));
}

}  // namespace
