/*
 * Inserts tables of contents into edited documents, updates and removes them, and checks their
 * entries, page numbers and bookmarks. A test builds its text, opens the document, selects a place
 * and then runs actions there; the entries are read back from the nodes between the field's
 * separator and its end. Other tests look at the headings that can be found in a document and at
 * how the switches of the field are read. Levels count from 0 in the insert action and in the list
 * of titles, but from 1 in the field's text.
 */
#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "support/FieldTexts.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/fields/TOCField.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/ContentsQueries.h"
#include "write/ctrl/readers/VisitParagraphs.h"
#include "write/ctrl/styles/DocumentDefaults.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write_ctrl;
using test_support::EditedDocument;

namespace {

class ContentsTest : public testing::Test {
protected:
    // The document is prepared before a test adds text, as heading() looks up its styles there.
    ContentsTest() { InitializeDocument(*document.session.GetDocument()); }

    qro_write::Story& body() { return *document.session.GetDocument()->GetMainStory(); }
    int size() { return static_cast<int>(body().GetRootNode()->GetSize()); }

    // Gives the index of a paragraph format for the builder, not that of the style: the style's
    // index is stored in a new format, where it has to fit in 16 bits.
    int heading(int level) {
        const std::u16string name = u"heading " + qro_base::ToUtf16(std::to_string(level));
        qro_text::ParagraphFormat format;
        format.SetStyleIndex(static_cast<int16_t>(
            document.session.GetDocument()->GetStyleManager().FindStyleByName(name, true)));
        return document.builder.Add(format);
    }
    void addPage() {
        qro_text::ParagraphFormat format;
        format.SetPageBreakBefore(true);
        document.builder.AddParagraph(u"a new page", document.builder.Add(format));
    }

    // deepestLevel counts from 0: 2 asks for levels 1 to 3 and writes the range "1-3", while with
    // 8 the switch is written without a range.
    bool insert(int deepestLevel, bool showPages = true, bool alignPages = true) {
        return document.RunReversibly(ActionId::INSERT_FIELD_TOC, int(FieldType::TOC), false,
                                      showPages, alignPages, deepestLevel, false, 1);
    }

    // The lines of the first table, as the reader sees them, with the styles of their paragraphs.
    std::vector<std::string> lines() {
        // Goes from leaf to leaf through the field's result, adding the size of each to the
        // position. At the begin mark of a nested field it jumps behind that field's separator, so
        // instructions are left out and results are read. Text gathers in line up to a paragraph
        // break, which is taken off and replaced by the style: "First", a tab, "1" and the break
        // give "First\t1 (toc 1)".
        std::vector<std::string> found;
        // The pointer is used unchecked, so a test may call this only while the body has a table.
        const qro_write::Field* contents = getTOC(document.session, false);
        const qro_text::CompositeNode& root = *body().GetRootNode();
        std::string line;
        for (int position = contents->GetSeparatorPos() + 1; position < contents->GetEndPos();) {
            const qro_text::Node& leaf = *root.GetChildNode(position, qro_text::NODE_NONE);
            const auto* mark =
                leaf.GetNodeType() == qro_text::NODE_BEGIN_FIELD ? findField(position) : nullptr;
            if (mark) {
                position = mark->GetSeparatorPos() + 1;
                continue;
            }
            std::u16string text;
            uint64_t length = leaf.GetSize();
            // An end mark adds no text, but its size still has to be counted below, or the walk
            // would not get past it.
            if (leaf.GetNodeType() != qro_text::NODE_END_FIELD)
                root.FillContents(text, static_cast<uint64_t>(position), length);
            position += static_cast<int>(leaf.GetSize());
            line += qro_base::ToUtf8(text);
            if (leaf.GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK) {
                line.pop_back();
                found.push_back(std::exchange(line, {}) + getStyle(*leaf.GetParent()));
            }
        }
        // The field may end before its last paragraph does. What was gathered there has no break,
        // so it is listed without a style.
        if (!line.empty())
            found.push_back(line);
        return found;
    }
    // Gives null when no field of the body begins at this position; lines() then reads the leaf
    // like any other.
    const qro_write::Field* findField(int begin) {
        for (const qro_write::Field* field : body().GetFieldManager().GetAllFields()) {
            if (field->GetBeginPos() == begin)
                return field;
        }
        return nullptr;
    }
    std::string getStyle(const qro_text::Node& paragraph) {
        const qro_write::Document& model = *document.session.GetDocument();
        // A negative index means that there is no format, or no style in it. The line then stays
        // without an addition.
        const int format = paragraph.GetFormatIndex();
        const int style =
            format >= 0
                ? model.GetFormatManager().GetParagraphFormats().Get(format)->GetStyleIndex()
                : -1;
        if (style < 0)
            return {};
        return " (" + qro_base::ToUtf8(model.GetStyleManager().GetStyle(style)->GetName()) + ")";
    }

    EditedDocument document;
};

using Lines = std::vector<std::string>;

TEST_F(ContentsTest, ListsHeadingsWithTheirPages) {
    // Spaces around a heading are dropped, a heading of blanks gets no entry, and level 4 lies
    // below the deepest one asked for. Text in a box is listed with the page on which the box
    // stands, here the second.
    document.builder.AddParagraph(u"  First ", heading(1));
    document.builder.AddParagraph(u"text");
    addPage();
    document.builder.AddParagraph(u"Second", heading(2));
    document.builder.AddParagraph(u" \t", heading(1));
    document.builder.AddParagraph(u"Deep", heading(4));
    document.builder.BeginParagraph();
    auto& box = document.builder.AddTextBox(document.builder.AddShape(3000, 1000), u"In a box");
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"last");
    // The builder has already made the paragraph in the box, so its heading style is set
    // afterwards.
    box.GetRootNode()->GetChildNode(0)->SetFormatIndex(heading(1));
    document.Open();
    EXPECT_TRUE(isTOCEntryExist(document.session));
    EXPECT_FALSE(isTOCExist(document.session, false));

    // In front of a heading, whose bookmark stays with it.
    document.Select(0, 0);
    ASSERT_TRUE(insert(2));
    EXPECT_EQ(lines(), Lines({"First\t1 (toc 1)", "Second\t2 (toc 2)", "In a box\t2 (toc 1)"}));
    const qro_write::Field& contents = *getTOC(document.session, false);
    // The first 20 characters hold the instruction, the bar in front of the result and the begin
    // mark of a nested field in the first entry.
    EXPECT_EQ(test_support::DescribeFields(body()).front().substr(0, 20),
              " TOC \\o \"1-3\" \\h |\x13 ");
    // The caret lands right behind the table, where the first heading now begins.
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, contents.GetEndPos() + 1);
    const qro_write::Bookmark& first = *body().GetBookmarkManager()->GetBookmark(0);
    EXPECT_EQ(first.GetRange().GetStart(), contents.GetEndPos() + 1);

    document.Select(size() - 1, size() - 1);
    TOCInfo info;
    EXPECT_FALSE(getCurrentTOCInfo(document.session, info));
    // The position of the end mark still belongs to the table, while the end of the body doesn't.
    document.Select(contents.GetEndPos(), contents.GetEndPos());
    EXPECT_TRUE(getCurrentTOCInfo(document.session, info));
    EXPECT_EQ(std::tuple(info.maxLevel, info.showPageNumbers), std::tuple(3, true));

    // An update has to use the bookmarks that the headings already have. If it made new ones, the
    // count would grow each time.
    const int bookmarks = body().GetBookmarkManager()->GetBookmarkCount();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    EXPECT_EQ(lines(), Lines({"First\t1 (toc 1)", "Second\t2 (toc 2)", "In a box\t2 (toc 1)"}));
    EXPECT_EQ(body().GetBookmarkManager()->GetBookmarkCount(), bookmarks);

    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_FIELD_TOC, false));
    EXPECT_EQ(document.GetText().substr(0, 14), "  First \ntext\n");
}

TEST_F(ContentsTest, WordsOfHeadingsStayApartWhereTheirLinesBreak) {
    // Tabs and line breaks become single spaces, and those at the beginning are dropped. "Chapter
    // 2 " already ends with a space, so the break behind it adds no second one. "Sec" and "ond"
    // are added separately with no break between them, so they stay one word.
    document.builder.AddParagraph(u"\t1\tFirst words", heading(1));
    qro_text::ParagraphNode& title = document.builder.BeginParagraph(heading(1));
    document.builder.AddText(u"Chapter 2 ");
    qro_write::NodeUtils::AppendLineBreakNode(title, nullptr, qro_text::NodeValue::CLEAR_NONE, 0);
    document.builder.AddText(u"Sec");
    document.builder.AddText(u"ond");
    qro_write::NodeUtils::AppendLineBreakNode(title, nullptr, qro_text::NodeValue::CLEAR_NONE, 0);
    document.builder.AddText(u"words");
    document.builder.EndParagraph();
    document.Open();
    document.Select(0, 0);
    ASSERT_TRUE(insert(0, false));
    EXPECT_EQ(lines(), Lines({"1 First words (toc 1)", "Chapter 2 Second words (toc 1)"}));
}

// A comment goes with its entry, whether the heading is still the same one or only named so.
TEST_F(ContentsTest, CommentsOnEntriesStay) {
    for (const char16_t* name : {u"One", u"Two"})
        document.builder.AddParagraph(name, heading(1));
    document.builder.AddParagraph(u"last");
    document.Open();
    document.Select(0, 0);
    ASSERT_TRUE(insert(2));
    // The table stands in front of the headings, so the first "Two" in the text is the entry.
    const int entry = static_cast<int>(document.GetText().find("Two"));
    document.Select(entry, entry + 3);
    const std::u16string remark = u"too long";
    ASSERT_TRUE(document.Run(ActionId::INSERT_COMMENT, remark, remark, remark));
    // The field is looked up anew for each update, because its end moves when entries are added or
    // grow.
    const auto update = [this] {
        const int inside = getTOC(document.session, false)->GetEndPos();
        document.Select(inside, inside);
        return document.RunReversibly(ActionId::UPDATE_FIELD);
    };
    // Types behind the last place where the words occur, which is in the headings and not in the
    // table. The range to replace is empty, so nothing is removed.
    const auto type = [this](const std::string& behind, const std::u16string& text) {
        const int caret = static_cast<int>(document.GetText().rfind(behind) + behind.size());
        document.Select(caret, caret);
        return document.Run(ActionId::REPLACE_TEXT, caret, caret, text,
                            static_cast<int>(text.size()), 0, false, true);
    };
    // The break is typed at the beginning of "Two", which makes an empty paragraph for "New" in
    // front of it. "Two" becomes the third entry with its words unchanged, and the comment, seen
    // as \5, has to follow it there.
    ASSERT_TRUE(type("One\n", u"\n"));
    ASSERT_TRUE(type("One\n", u"New"));
    ASSERT_TRUE(update());
    EXPECT_EQ(lines(), Lines({"One\t1 (toc 1)", "New\t1 (toc 1)", "Two\t1\5 (toc 1)"}));
    // Now the words of the heading change, so the old entry can't be matched by its text.
    ASSERT_TRUE(type("Two", u" and more"));
    ASSERT_TRUE(update());
    EXPECT_EQ(lines().back(), "Two and more\t1\5 (toc 1)");
}

TEST_F(ContentsTest, ATableMovesTheHeadingsBehindIt) {
    for (int count = 0; count < 60; ++count)
        document.builder.AddParagraph(u"Heading", heading(1));
    document.Open();
    document.Select(0, 0);
    ASSERT_TRUE(insert(8));
    const Lines found = lines();
    ASSERT_EQ(found.size(), 60u);
    // The sixty entries push the headings to later pages, so the numbers must be those that hold
    // once the table is there. The expected one comes from the layout itself, whose page index
    // starts at 0.
    const int first = body().GetBookmarkManager()->GetBookmark(0)->GetRange().GetStart();
    const int page = GetPageLayoutIndex(document.session, body().GetId(), first) + 1;
    EXPECT_GT(page, 1);
    EXPECT_EQ(found.front(), "Heading\t" + std::to_string(page) + " (toc 1)");
}

TEST_F(ContentsTest, TextIsPartedAndJoinedAgain) {
    document.builder.AddParagraph(u"before behind");
    document.builder.AddParagraph(u"Title", heading(1));
    document.Open();
    // The selected space gives way to the table and doesn't come back when the table is removed,
    // hence "beforebehind" below. The table begins behind "before", so the first of its two lines
    // is only the rest of that paragraph.
    document.Select(6, 7);
    ASSERT_TRUE(insert(0, false, false));
    // The entries begin in a paragraph of their own.
    ASSERT_EQ(lines().size(), 2u);
    EXPECT_EQ(lines().back(), "Title (toc 1)");
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_FIELD_TOC, false));
    EXPECT_EQ(document.GetText(), "beforebehind\nTitle\n");
    EXPECT_TRUE(document.Run(ActionId::REMOVE_FIELD_TOC, false));  // nothing to do
}

TEST_F(ContentsTest, WithoutHeadingsThereIsAMessage) {
    document.builder.AddParagraph(u"text");
    const int header = document.builder.AddStory(qro_text::NODE_HEADER, u"header").GetId();
    document.Open();
    EXPECT_FALSE(isTOCEntryExist(document.session));
    document.Select(0, 0);
    // Inserting succeeds without headings too, and the message takes the place of the entries. In
    // a header the same action is refused.
    ASSERT_TRUE(insert(8));
    EXPECT_EQ(test_support::DescribeFields(body()),
              Lines({" TOC \\o \\h |No table of contents entries found."}));
    document.Select(0, 0, header);
    EXPECT_FALSE(insert(8));
}

TEST_F(ContentsTest, HeadingsAreOfferedAsTargets) {
    document.builder.AddParagraph(u"One", heading(1));
    document.builder.AddParagraph(u"text");
    document.builder.AddParagraph(u"Nine", heading(9));
    const int header = document.builder.AddStory(qro_text::NODE_HEADER, u"Top").GetId();
    document.session.GetDocument()
        ->GetStory(header)
        ->GetRootNode()
        ->GetChildNode(0)
        ->SetFormatIndex(heading(2));
    document.Open();
    std::vector<std::tuple<int, int, int, std::u16string>> found;
    // Levels start at 0, and positions start anew in each story. "One" and "text" take 4 and 5
    // positions with their breaks, so "Nine" begins at 9. The title in the header comes after
    // those of the body.
    for (const TitleParagraphInfo& title : makeTitleParagraphInfos(document.session))
        found.emplace_back(title.storyId, title.pos, title.level, title.text);
    using Titles = decltype(found);
    EXPECT_EQ(found, Titles({{body().GetId(), 0, 0, u"One"},
                             {body().GetId(), 9, 8, u"Nine"},
                             {header, 0, 1, u"Top"}}));
}

// Some programs begin the names of these styles with a capital letter, and write only some of them.
TEST(HeadingStylesTest, AreFoundHoweverTheirNamesBegin) {
    test_support::EditedDocument document;
    const auto addParagraph = [&document](std::u16string_view text, int style) {
        qro_text::ParagraphFormat format;
        format.SetStyleIndex(static_cast<int16_t>(style));
        document.builder.AddParagraph(text, document.builder.Add(format));
    };
    document.builder.AddParagraph(u"text");
    document.builder.AddStyle(qro_write::Style::PARAGRAPH, u"heading 1");  // ours, which isn't used
    // The style "heading 1" above has no paragraph, and a paragraph in "Heading 1" must still
    // count as level 0. "heading" has no number and gives no title, so two of the three are found.
    for (const char16_t* name : {u"Heading 1", u"heading 3", u"heading"})
        addParagraph(name, document.builder.AddStyle(qro_write::Style::PARAGRAPH, name));
    document.Open();
    const auto titles = makeTitleParagraphInfos(document.session);
    ASSERT_EQ(titles.size(), 2u);
    EXPECT_EQ(std::tie(titles[0].text, titles[0].level), std::tuple(u"Heading 1", 0));
    EXPECT_EQ(std::tie(titles[1].text, titles[1].level), std::tuple(u"heading 3", 2));
}

TEST(TOCFieldTest, ReadsLevels) {
    // A single number is both ends of the range, and an empty text is valid and gives 0 and 0. A
    // range that runs backwards or reaches 10 is refused, but both numbers are set all the same.
    const struct {
        const char16_t* text;
        bool valid;
        int from;
        int to;
    } cases[] = {{u"1-3", true, 1, 3},
                 {u" 2", true, 2, 2},
                 {u"", true, 0, 0},
                 {u"5-3", false, 5, 3},
                 {u"1-10", false, 1, 10}};
    for (const auto& [text, valid, from, to] : cases) {
        // -1 is not among the expected values, so a number that was never set would be noticed.
        int first = -1;
        int last = -1;
        EXPECT_EQ(parseTOCLevel(text, first, last), valid);
        EXPECT_EQ(std::tuple(first, last), std::tuple(from, to));
    }
    TOCField field;
    // The levels without page numbers are kept from 0, so "3-4" becomes 2 and 3, while "2-4" stays
    // 2 and 4. Since a separator is given, page numbers are not aligned at the right.
    field.Inform({}, {{u'o', u"2-4"}, {u'n', u"3-4"}, {u'p', u"-"}, {u'b', u"part"}});
    const TOCInfo& info = field.GetInfo();
    EXPECT_EQ(std::tuple(info.minLevel, info.maxLevel, info.noPageNumberFirstLevel,
                         info.noPageNumberLastLevel, info.separatorChar, info.rightAlignPageNumbers,
                         info.bookmarkName),
              std::tuple(2, 4, 2, 3, u'-', false, u"part"));
}

TEST_F(ContentsTest, EntriesRunAsTheirHeadings) {
    qro_write::Document& model = *document.session.GetDocument();
    // This is a copy, so the direction set below applies to one paragraph and not to the format of
    // other headings.
    qro_text::ParagraphFormat format =
        *model.GetFormatManager().GetParagraphFormats().Get(heading(1));
    format.SetBidi(true);
    document.builder.AddParagraph(u"");
    document.builder.AddParagraph(u"פרק", document.builder.Add(format));
    document.builder.AddParagraph(u"Chapter", heading(1));
    document.Open();
    document.Select(0, 0);
    EXPECT_TRUE(insert(1));
    const qro_write::Field& contents = *getTOC(document.session, false);
    std::string directions;
    visitParagraphs(model, body().GetId(), contents.GetSeparatorPos() + 1, contents.GetEndPos(),
                    [&](ParagraphFormatReader& reader, const qro_text::ParagraphNode&) {
                        // The letters say which way a line runs: 'l' to the left, as for the
                        // Hebrew heading, and 'r' to the right. Its entry comes first, so "lr" is
                        // expected.
                        directions += reader.GetParagraphResolver().IsBidi() ? 'l' : 'r';
                        return directions.size() == 2;
                    });
    EXPECT_EQ(directions, "lr");
}

}  // namespace
