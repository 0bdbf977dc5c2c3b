/*
 * Checks how hyperlinks are inserted, recognised while typing, changed, followed, removed and
 * located on pages. Links are fields in the text: an instruction with the address or bookmark, and
 * a result that is shown. Most tests build paragraphs, open the document, select a place, run an
 * action and compare the fields as text, along with the caret, bookmarks or comments around them.
 * Because a field's marks and its instruction take positions too, a new link moves everything
 * behind it, so the tests ask the field, the bookmark or the story size again after an insertion.
 * RunReversibly is used where undoing is to be checked as well.
 */
#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "support/FieldTexts.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/editing/references/Hyperlinks.h"
#include "write/ctrl/editing/references/VisitHyperlink.h"
#include "write/ctrl/fields/HyperlinkField.h"
#include "write/ctrl/queries/HyperlinkQueries.h"
#include "write/ctrl/queries/PageHyperlinks.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"

using namespace qro_write_ctrl;
using qro_common::HyperlinkInfo;
using test_support::EditedDocument;

namespace {

using Fields = std::vector<std::string>;

const std::u16string NONE;

class HyperlinkActionsTest : public testing::Test {
protected:
    // Runs before a test adds its text. TypedAddressesBecomeLinks works on documents of its own,
    // which do not go through this.
    HyperlinkActionsTest() { InitializeDocument(*document.session.GetDocument()); }

    qro_write::Story& body() { return *document.session.GetDocument()->GetMainStory(); }
    // An entry is the instruction of a field, a bar and the text it shows, in the order of the
    // document.
    Fields links() { return test_support::DescribeFields(body()); }
    int caret() { return document.session.GetSelection().GetFocusRange()->start; }
    // With keepText the selected text becomes the text of the link and the last argument is
    // ignored; otherwise that argument replaces the selection.
    bool insert(bool keepText, const std::u16string& target, const std::u16string& text) {
        return document.RunReversibly(ActionId::INSERT_HYPERLINK, false, keepText, target, NONE,
                                      text);
    }
    // A paragraph that shows "text".
    void addLink(std::u16string_view instruction) {
        document.builder.BeginParagraph();
        document.builder.BeginField();
        document.builder.AddText(instruction);
        document.builder.SeparateField();
        document.builder.AddText(u"text");
        document.builder.EndField();
        document.builder.EndParagraph();
    }
    // Asks about the current selection, so a test has to place it first.
    HyperlinkInfo describe() {
        HyperlinkInfo info;
        getHyperlinkInfo(document.session, true, info);
        return info;
    }

    EditedDocument document;
};

TEST_F(HyperlinkActionsTest, LinksComeChangeAndGo) {
    document.builder.AddParagraph(u"one two three");
    document.builder.AddParagraph(u"four");
    document.Open();
    const std::u16string address = u"http://a.b/\"c\"\\d";

    // Selects "two". In the instruction its address gets a backslash before each quote and each
    // backslash, because quotes delimit it there; describe() returns it without them.
    document.Select(4, 7);
    EXPECT_TRUE(insert(true, address, u"unused"));
    EXPECT_EQ(links(), Fields({" HYPERLINK \"http://a.b/\\\"c\\\"\\\\d\" |two"}));
    // The end mark of the field is at end, so a caret at end + 1 is right behind the link, and
    // what is typed next does not become part of it.
    const int end = body().GetFieldManager().GetAllFields().front()->GetEndPos();
    EXPECT_EQ(caret(), end + 1);

    // One before the end mark is between the last two letters of "two", and so inside the link.
    document.Select(end - 1, end - 1);
    EXPECT_TRUE(isHyperlink(document.session));
    const HyperlinkInfo info = describe();
    EXPECT_EQ(std::tuple(info.type, info.data, info.text, info.valid, info.inSelection),
              std::tuple(HyperlinkInfo::ADDRESS, address, u"two", true, true));

    // Its text stays, unless another one is given.
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_HYPERLINK, true,
                                       std::u16string(u"mailto:a@b"), NONE,
                                       std::u16string(u"unused")));
    EXPECT_EQ(links(), Fields({" HYPERLINK \"mailto:a@b\" |two"}));
    EXPECT_EQ(describe().data, u"mailto:a@b");
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_HYPERLINK, false,
                                       std::u16string(u"mailto:a@b"), NONE,
                                       std::u16string(u"mail")));
    EXPECT_EQ(links(), Fields({" HYPERLINK \"mailto:a@b\" |mail"}));

    // Only the field goes, its text stays. "mail" now takes 4 to 7, so the caret ends up behind it
    // at 8.
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_HYPERLINK));
    EXPECT_EQ(document.GetText(), "one mail three\nfour\n");
    EXPECT_EQ(caret(), 8);
    EXPECT_FALSE(isHyperlink(document.session));
}

TEST_F(HyperlinkActionsTest, TheMarkOfAParagraphStaysBehindTheLink) {
    document.builder.AddParagraph(u"one");
    document.builder.AddParagraph(u"two");
    document.Open();
    // The selection includes the mark at 3. It must not get into the field, or the paragraph would
    // join the next one.
    document.Select(0, 4);
    EXPECT_EQ(describe().text, u"one");
    EXPECT_TRUE(insert(false, u"http://a.b", u""));
    // A link without a text shows its address.
    EXPECT_EQ(links(), Fields({" HYPERLINK \"http://a.b\" |http://a.b"}));
    // Behind the caret, which follows the link, the first paragraph has just its mark left.
    EXPECT_EQ(body().GetRootNode()->GetChildNode(0, qro_text::NODE_PARAGRAPH)->GetSize(),
              caret() + 1u);
    // Without an address there is nothing to link to, so the action refuses.
    EXPECT_FALSE(insert(false, u"", u"text"));
}

TEST_F(HyperlinkActionsTest, TypedAddressesBecomeLinks) {
    const struct {
        const char16_t* text;
        int position;
        Fields links;
    } cases[] = {
        {u"see www.A.b ", 11, {" HYPERLINK \"http://www.A.b\" |www.A.b"}},
        {u"WWW.a", 5, {" HYPERLINK \"http://WWW.a\" |WWW.a"}},
        {u"www.", 4, {}},
        {u"see wwwx.a", 10, {}},
    };
    for (const auto& [text, position, expected] : cases) {
        EditedDocument edited;
        edited.builder.AddParagraph(text);
        edited.Open();
        const int behind = static_cast<int>(std::u16string_view(text).size());
        edited.Select(behind, behind);
        // With true first, the action takes the position of a typed address; insert() passes false
        // and the parts of a link.
        EXPECT_EQ(edited.RunReversibly(ActionId::INSERT_HYPERLINK, true, position),
                  !expected.empty());
        const qro_write::Story& story = *edited.session.GetDocument()->GetMainStory();
        EXPECT_EQ(test_support::DescribeFields(story), expected);
        // What was typed behind the address stays before the caret.
        EXPECT_EQ(edited.session.GetSelection().GetFocusRange()->start,
                  static_cast<int>(story.GetRootNode()->GetSize()) - 1);
    }
}

// Other programs look for them beside the document otherwise.
TEST_F(HyperlinkActionsTest, WebAddressesWithoutASchemeGetOne) {
    document.builder.AddParagraph(u"one");
    document.Open();
    document.Select(0, 3);
    EXPECT_TRUE(insert(true, u"www.a.b/c", NONE));
    EXPECT_EQ(links(), Fields({" HYPERLINK \"http://www.a.b/c\" |one"}));
    // The caret is expected right behind the link, so one step back it is before the end mark and
    // inside. That lets the calls follow one another.
    const auto update = [this](const char16_t* address) {
        document.Select(caret() - 1, caret() - 1);
        EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_HYPERLINK, true,
                                           std::u16string(address), NONE, NONE));
        return links();
    };
    EXPECT_EQ(update(u"WWW.d.e"), Fields({" HYPERLINK \"http://WWW.d.e\" |one"}));
    EXPECT_EQ(update(u"notes/www.txt"), Fields({" HYPERLINK \"notes/www.txt\" |one"}));

    // What is shown is what was given.
    document.Select(0, static_cast<int>(body().GetRootNode()->GetSize()) - 1);
    EXPECT_TRUE(insert(false, u"www.a.b", u""));
    EXPECT_EQ(links(), Fields({" HYPERLINK \"http://www.a.b\" |www.a.b"}));
}

// References name a party by its bookmark, and reviewers ask about it.
TEST_F(HyperlinkActionsTest, AnotherTextKeepsWhatHangsOnTheOldOne) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"by Berg AS");
    // The comment covers the last 7 characters, "Berg AS", which are 3 to 10 like the bookmark.
    // The reference stays bound to the comment's range, so it shows where each edit has moved it.
    const auto& comment = document.builder.AddComment(u"who?", 7).GetRange();
    document.builder.AddText(u" only");
    document.builder.EndParagraph();
    document.builder.AddBookmark(u"party", 3, 10);
    document.Open();
    const auto expectLink = [&](const std::string& text, const char* mark) {
        EXPECT_EQ(links(), Fields({" HYPERLINK \"http://a.b\" |" + text + mark}));
        const qro_write::Field& link = *body().GetFieldManager().GetAllFields().front();
        const auto party = findBookmark(*document.session.GetDocument(), u"party");
        ASSERT_TRUE(party);
        // The bookmark spans the link from its begin mark to the end of its words, while the
        // comment covers only the words, from behind the separator. A comment mark after the
        // words, given in mark, is part of neither.
        const int start = link.GetSeparatorPos() + 1;
        const int end = start + static_cast<int>(text.size());
        EXPECT_EQ(std::pair(party->start, party->end), std::pair(link.GetBeginPos(), end)) << text;
        EXPECT_EQ(std::pair(comment.GetStart(), comment.GetEnd()), std::pair(start, end)) << text;
    };
    document.Select(3, 10);
    EXPECT_TRUE(insert(false, u"http://a.b", u"Lund"));
    expectLink("Lund", "");

    // A comment on the words of a link has its mark among them.
    const int end = body().GetFieldManager().GetAllFields().front()->GetEndPos();
    // Selects "Lund". The mark of the new comment goes behind it, so end - 2 still lies within the
    // word afterwards.
    document.Select(end - 4, end);
    const std::u16string remark = u"sure?";
    ASSERT_TRUE(document.Run(ActionId::INSERT_COMMENT, remark, remark, remark));
    document.Select(end - 2, end - 2);
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_HYPERLINK, false,
                                       std::u16string(u"http://a.b"), NONE,
                                       std::u16string(u"Lund & Co")));
    expectLink("Lund & Co", "\5");
    // Changing the words of the link has cost neither the first comment nor the second.
    EXPECT_EQ(document.session.GetDocument()->GetCommentManager().GetCommentCount(), 2);
}

TEST_F(HyperlinkActionsTest, LinksLeadToBookmarksAndHeadings) {
    document.builder.AddParagraph(u"one two");
    document.builder.AddParagraph(u"A \"title\"");
    document.builder.AddParagraph(u"A \"title\"");
    document.Open();
    const qro_write::Document& model = *document.session.GetDocument();
    const auto link = [&](const char16_t* name) {
        document.Select(0, 0);
        return document.RunReversibly(ActionId::INSERT_BOOKMARK_HYPERLINK, false,
                                      std::u16string(name), std::u16string(u"x"), false);
    };
    // A bookmark that does not exist is refused, but "_top" needs none beforehand: linking to it
    // leaves a bookmark at 0.
    EXPECT_FALSE(link(u"other"));
    EXPECT_TRUE(link(u"_top"));
    EXPECT_EQ(links(), Fields({" HYPERLINK \\l \"_top\" |x"}));
    EXPECT_EQ(findBookmark(model, u"_top")->start, 0);

    // Each heading has a name of its own, which is found again.
    const int size = static_cast<int>(body().GetRootNode()->GetSize());
    const std::u16string title = u"A \"title\"";
    // Links go before the last mark of the story, behind the starts of both headings. Those
    // positions stay valid, and the newest link is the last in the list.
    const auto linkTitle = [&](int position) {
        const int last = static_cast<int>(body().GetRootNode()->GetSize()) - 1;
        document.Select(last, last);
        EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_TITLE_HYPERLINK, -1, position, false,
                                           title, NONE, false));
        return links().back();
    };
    EXPECT_EQ(linkTitle(size - 20), " HYPERLINK \\l \"_A title\" |A \"title\"");
    // The quotes are left out of the name. The first heading already has "_A title", so the second
    // gets "_1" added. Linking to the first again finds its bookmark and uses the same name.
    EXPECT_EQ(linkTitle(size - 10), " HYPERLINK \\l \"_A title_1\" |A \"title\"");
    EXPECT_EQ(linkTitle(size - 20), " HYPERLINK \\l \"_A title\" |A \"title\"");
    EXPECT_EQ(findBookmark(model, u"_A title_1")->start, size - 10);
}

TEST_F(HyperlinkActionsTest, FollowedLinksLookSo) {
    document.builder.AddParagraph(u"one two");
    document.Open();
    document.Select(0, 3);
    ASSERT_TRUE(insert(true, u"http://a.b", NONE));
    const qro_write::Field& link = *body().GetFieldManager().GetAllFields().front();
    // Goes from the position to its run, from there to the run's format, and reads the style from
    // that; -1 means no style.
    const auto getStyle = [&](int position) {
        const int format =
            body().GetRootNode()->GetChildNode(position, qro_text::NODE_NONE)->GetFormatIndex();
        return document.session.GetDocument()
            ->GetFormatManager()
            .GetRunFormats()
            .Get(format)
            ->GetStyleIndex();
    };
    const qro_write::StyleManager& styles = document.session.GetDocument()->GetStyleManager();
    EXPECT_EQ(getStyle(link.GetEndPos() - 1), getHyperlinkStyleIndex(styles));
    document.Select(link.GetEndPos() - 1, link.GetEndPos() - 1);
    visitHyperlink(document.session);
    EXPECT_EQ(getStyle(link.GetEndPos() - 1), getFollowedHyperlinkStyleIndex(styles));
    // Two behind the end mark is the "t" of "two", past the blank. Following the link must not
    // style text outside it.
    EXPECT_EQ(getStyle(link.GetEndPos() + 2), -1);
    // One step back already removes the link, so following it has left no step of its own to undo.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(document.GetText(), "one two\n");
}

TEST_F(HyperlinkActionsTest, PagesTellWhereTheirLinksAre) {
    std::u16string text;
    for (int word = 0; word < 80; ++word)
        text += u"words ";
    document.builder.AddParagraph(u"start");
    document.builder.AddParagraph(text);
    document.builder.AddParagraph(u"short");
    document.Open();
    // "start" and its mark take 6 positions and a word with its blank another 6. The link thus
    // starts at the second word and stops before the last one, so that it begins and ends within
    // lines.
    document.Select(12, static_cast<int>(text.size()));
    ASSERT_TRUE(insert(true, u"http://a.b", NONE));
    const int last = static_cast<int>(body().GetRootNode()->GetSize()) - 1;
    // Counted from the end, because the link before it has moved this paragraph. The five
    // positions are "short".
    document.Select(last - 5, last);
    ASSERT_TRUE(document.Run(ActionId::INSERT_BOOKMARK_HYPERLINK, true, std::u16string(u"_top"),
                             NONE, false));

    // Pages count from 0.
    const auto found = makePageHyperlinkInfos(document.session, 0, "");
    ASSERT_EQ(found.size(), 2u);
    // The rest of a line, those below it, and the start of the last one.
    ASSERT_EQ(found[0].regions.size(), 3u);
    const auto& [first, middle, end] =
        std::tie(found[0].regions[0], found[0].regions[1], found[0].regions[2]);
    // The first region starts behind a word, the middle one at the margin, and both reach the same
    // right edge. The lines between the first and the last are joined into one region, which makes
    // it higher than a single line.
    EXPECT_GT(first.x, middle.x);
    EXPECT_NEAR(first.x + first.width, middle.x + middle.width, 1);
    EXPECT_GE(middle.y + 1, first.y + first.height);
    EXPECT_GT(middle.height, first.height);
    EXPECT_LT(end.width, middle.width);
    // A link to the top of the document leads to a page, not an address, and is told with the
    // index of that page.
    EXPECT_EQ(std::tuple(found[1].type, found[1].pageIndex, found[1].regions.size()),
              std::tuple(HyperlinkInfo::PAGE, 0, 1u));
    EXPECT_TRUE(makePageHyperlinkInfos(document.session, 1, "").empty());
}

TEST_F(HyperlinkActionsTest, LinksInCellsAreWhereTheyAreSeen) {
    constexpr std::u16string_view LINK = u" HYPERLINK \"http://a.b\" ";
    addLink(LINK);
    document.builder.BeginTable(-1, {3000, 3000});
    document.builder.BeginRow();
    document.builder.AddCell(u"first");
    document.builder.BeginCell();
    addLink(LINK);
    document.builder.EndCell();
    document.builder.EndRow();
    document.builder.EndTable();
    addLink(LINK);
    // The builder wrote the instructions as plain text; the fields have to learn what they say
    // before their links can be found.
    document.session.InformFields();
    document.Open();

    const auto found = makePageHyperlinkInfos(document.session, 0, "");
    ASSERT_EQ(found.size(), 3u);
    for (const PageHyperlinkInfo& link : found)
        ASSERT_EQ(link.regions.size(), 1u);
    const auto& [above, inCell, below] =
        std::tie(found[0].regions[0], found[1].regions[0], found[2].regions[0]);
    // The first column is 3000 wide, so the second cell starts that much further right than the
    // paragraph above. The tolerance of 200 leaves room for the margins of the cell.
    EXPECT_NEAR(inCell.x, above.x + 3000, 200);
    EXPECT_GE(inCell.y, above.y + above.height);
    EXPECT_GE(below.y, inCell.y + inCell.height);
}

// All rows of a table count as the page with the first one.
TEST_F(HyperlinkActionsTest, LinksAreOnThePageThatShowsTheirRow) {
    constexpr int ROWS = 150;
    document.builder.BeginTable(-1, {3000});
    for (int row = 0; row < ROWS; ++row) {
        document.builder.BeginRow();
        document.builder.BeginCell();
        addLink(u" HYPERLINK \"http://a.b\" ");
        document.builder.EndCell();
        document.builder.EndRow();
    }
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.session.InformFields();
    document.Open();

    const int pages = document.session.GetDocumentView()->GetPageCount();
    // With three pages or more there is one in the middle, where the table neither starts nor
    // ends.
    ASSERT_GE(pages, 3);
    size_t count = 0;
    for (int page = 0; page < pages; ++page) {
        const auto found = makePageHyperlinkInfos(document.session, page, "");
        count += found.size();
        EXPECT_GT(found.size(), 0u) << page;
        for (size_t index = 0; index < found.size(); ++index) {
            ASSERT_EQ(found[index].regions.size(), 1u);
            // On a page the links come from top to bottom, each lower than the one before.
            if (index > 0)
                EXPECT_GT(found[index].regions[0].y, found[index - 1].regions[0].y);
        }
    }
    // There is one link in each row, so the sum shows that none is missing and none is told on two
    // pages.
    EXPECT_EQ(count, size_t{ROWS});
}

// They lead to a place without any text.
TEST_F(HyperlinkActionsTest, LinksFollowHeadingsThatAreMoved) {
    document.builder.AddParagraph(u"start");
    document.builder.AddParagraph(u"Title");
    document.builder.AddParagraph(u"Next");
    document.builder.AddParagraph(u"end");
    document.Open();
    document.Select(0, 0);
    // "start" and "Title" take 6 positions each with their marks, so "Next" is at 12. This link
    // goes in at 0 and moves the headings, hence the next one finds "Title" 6 before the bookmark
    // of "Next".
    ASSERT_TRUE(document.Run(ActionId::INSERT_TITLE_HYPERLINK, -1, 12, false,
                             std::u16string(u"Next"), NONE, false));
    document.Select(0, 0);
    ASSERT_TRUE(document.Run(ActionId::INSERT_TITLE_HYPERLINK, -1,
                             findBookmark(*document.session.GetDocument(), u"_Next")->start - 6,
                             false, std::u16string(u"Title"), NONE, false));
    const auto getPlace = [this](const char16_t* name) {
        const auto place = findBookmark(*document.session.GetDocument(), name);
        return place ? document.GetText().substr(static_cast<size_t>(place->start), 5) : "gone";
    };
    const int title = findBookmark(*document.session.GetDocument(), u"_Title")->start;
    // Cuts the heading with its mark. The bookmark of "Next" sits exactly at the end of this range
    // and must stay behind, while the one of "Title" at its start has to travel along.
    document.Select(title, title + 6);
    ASSERT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    const int last = static_cast<int>(body().GetRootNode()->GetSize()) - 1;
    document.Select(last, last);
    const int source = PasteContents::COPIED;
    ASSERT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &source));
    EXPECT_EQ(getPlace(u"_Title"), "Title");
    EXPECT_EQ(getPlace(u"_Next"), "Next\n");
}

TEST_F(HyperlinkActionsTest, LinksStayWithHeadingsThatAreWrittenAnew) {
    document.builder.AddParagraph(u"start");
    document.builder.AddParagraph(u"Title");
    document.builder.AddParagraph(u"end");
    document.Open();
    document.Select(0, 0);
    ASSERT_TRUE(document.Run(ActionId::INSERT_TITLE_HYPERLINK, -1, 6, false,
                             std::u16string(u"Title"), NONE, false));
    const auto find = [this] { return findBookmark(*document.session.GetDocument(), u"_Title"); };
    const int title = find()->start;
    // Replaces start to end, counted from the heading. The selection is what a user would have:
    // the range when deleting, a caret behind it when writing. The bookmark has to stay empty and
    // at the start of the heading after each edit and after undoing.
    const auto write = [&](int start, int end, const std::u16string& text) {
        document.Select(title + (text.empty() ? start : end), title + end);
        const std::string before = document.Describe();
        document.Run(ActionId::REPLACE_TEXT, title + start, title + end, text,
                     static_cast<int>(text.size()), 0, false, true);
        document.ExpectReversible(before);
        ASSERT_TRUE(find()) << start << " to " << end;
        EXPECT_EQ(find()->start, title);
        EXPECT_EQ(find()->end, title);
    };
    write(0, 1, u"");      // "itle"
    write(0, 1, u"My T");  // "My Ttle"
    write(0, 7, u"New");   // all of it
    write(0, 3, u"");      // nothing is left
    write(0, 0, u"Some more");
    EXPECT_EQ(document.GetText().substr(static_cast<size_t>(title)), "Some more\nend\n");

    // Cut without its mark, it still takes the links along.
    document.Select(title, title + 9);
    ASSERT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    EXPECT_FALSE(find());
    // After the cut an empty paragraph and "end" remain: its mark is at title, "end" at title + 1
    // to 3, and title + 4 is the last mark. The text goes in there and brings its bookmark.
    document.Select(title + 4, title + 4);
    const int source = PasteContents::COPIED;
    ASSERT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &source));
    ASSERT_TRUE(find());
    EXPECT_EQ(find()->start, title + 4);

    // This range starts before the heading and reaches two letters into it, so the bookmark lies
    // inside and goes with the text. The edits above began right at the bookmark, which kept it.
    document.Select(title, title + 6);
    ASSERT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
    EXPECT_FALSE(find());
}

// Other programs cut longer ones, or refuse them.
TEST_F(HyperlinkActionsTest, NamesOfHeadingsHave40CharactersAtMost) {
    document.builder.AddParagraph(u"start");
    document.builder.AddParagraph(u"one");
    document.builder.AddParagraph(u"two");
    document.Open();
    // Each link goes in at 0, so the newest is the first in the list. Its name is what stands
    // between the quotes.
    const auto link = [this](int position, const std::u16string& title) {
        document.Select(0, 0);
        EXPECT_TRUE(document.Run(ActionId::INSERT_TITLE_HYPERLINK, -1, position, false, title,
                                 std::u16string(u"x"), false));
        const std::string instruction = links().front();
        const size_t begin = instruction.find('"') + 1;
        return instruction.substr(begin, instruction.rfind('"') - begin);
    };
    const std::u16string title(50, u'a');
    EXPECT_EQ(link(6, title), '_' + std::string(39, 'a'));
    // The first link has moved the text, so 6 is now another place and needs another name. The
    // number counts towards the limit: 1 + 37 + 2 = 40.
    EXPECT_EQ(link(6, title), '_' + std::string(37, 'a') + "_1");
    // Characters of two halves stay whole.
    EXPECT_EQ(link(6, std::u16string(38, u'b') + u"\U0001F600c"), '_' + std::string(38, 'b'));
}

TEST_F(HyperlinkActionsTest, ChangedLinksKeepWhatElseTheyHave) {
    document.builder.AddParagraph(u"start");
    document.builder.AddBookmark(u"place", 0, 0);
    document.builder.BeginParagraph();
    document.builder.BeginField();
    document.builder.AddText(
        u" HYPERLINK \"http://a.b\" \\l \"part\" \\n \\o \"a \\\"tip\\\"\" \\t \"_top\" ");
    document.builder.SeparateField();
    document.builder.AddText(u"text");
    document.builder.EndField();
    document.builder.EndParagraph();
    document.session.InformFields();
    document.Open();
    const auto select = [this] {
        // Two behind the separator is after the first letter shown, so the actions work on this
        // link. It is asked anew each time, because a changed instruction has another length.
        const int inside = body().GetFieldManager().GetAllFields().front()->GetSeparatorPos() + 2;
        document.Select(inside, inside);
    };
    // The tip, the frame and the plain switch survive, and the plain one is written last. The \l
    // switch is not among them: "part" was a place in the old address and goes with it.
    const std::string others = "\\o \"a \\\"tip\\\"\" \\t \"_top\" \\n |";
    select();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_HYPERLINK, true,
                                       std::u16string(u"http://c.d"), NONE, NONE));
    EXPECT_EQ(links(), Fields({" HYPERLINK \"http://c.d\" " + others + "text"}));
    select();
    // With true at the end the action changes the link at the caret instead of adding one. The
    // bookmark takes the place of the address.
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_BOOKMARK_HYPERLINK, false,
                                       std::u16string(u"place"), std::u16string(u"new"), true));
    EXPECT_EQ(links(), Fields({" HYPERLINK \\l \"place\" " + others + "new"}));
}

TEST(HyperlinkFieldTest, KnowsWhatItsInstructionSays) {
    HyperlinkField link;
    // The first list has the arguments, the second the switches with their values. Without an \o
    // switch the address serves as the screen tip.
    link.Inform({u"http://a"}, {{u'l', u"place"}, {u't', u"frame"}});
    EXPECT_EQ(std::tuple(link.GetAddress(), link.GetLocation(), link.GetScreenTip(),
                         link.GetTargetFrame()),
              std::tuple(u"http://a", u"place", u"http://a", u"frame"));
    link.Inform({}, {{u'l', u"place"}, {u'o', u""}});
    EXPECT_EQ(std::tuple(link.GetAddress(), link.GetScreenTip()), std::tuple(u"", u""));

    const struct {
        const char16_t* address;
        const char16_t* location;
        const char16_t* url;
    } cases[] = {
        {u"ftp://a", u"place", u"ftp://a"},
        {u"WWW.a.b", u"", u"http://WWW.a.b"},
        {u"c://www.a", u"", u"http://c://www.a"},
        {u"file.docx", u"place", u"#place"},
        {u"mailto:a@b", u"", u""},
    };
    for (const auto& [address, location, url] : cases)
        EXPECT_EQ(qro_write::HyperlinkTarget::MakeFullUrl(address, location), url);
    EXPECT_TRUE(isUrl(u"mailto:a"));
    EXPECT_FALSE(isUrl(u"https://"));
    EXPECT_FALSE(isUrl(u"Http://a"));
}

TEST_F(HyperlinkActionsTest, PlacesInWebPagesStayInTheirLinks) {
    addLink(u" HYPERLINK \"https://a.b/c.html\" \\l \"part2\" ");
    document.session.InformFields();
    document.Open();
    const int inside = body().GetFieldManager().GetAllFields().front()->GetSeparatorPos() + 2;
    document.Select(inside, inside);
    // The address and the place are told as one, joined by "#". Given back unchanged, they are
    // split again, so the instruction keeps its \l switch. The line break in the new text becomes
    // a single blank, since a link stays in one paragraph.
    EXPECT_EQ(describe().data, u"https://a.b/c.html#part2");
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_HYPERLINK, false, describe().data, NONE,
                                       std::u16string(u"two\r\nlines")));
    EXPECT_EQ(links(), Fields({" HYPERLINK \"https://a.b/c.html\" \\l \"part2\" |two lines"}));
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_HYPERLINK, true,
                                       std::u16string(u"https://d.e"), NONE, NONE));
    // The new address has no "#", so the place from the old page is dropped rather than carried
    // over.
    EXPECT_EQ(links(), Fields({" HYPERLINK \"https://d.e\" |two lines"}));
}

}  // namespace
