/*
 * Builds small documents in memory and checks what three readers deliver from them: single
 * characters with their positions, runs with resolved formats, and plain text. Each test fills
 * document_ through builder_, starts a reader with Init and calls Read until it returns false; two
 * helpers collect the characters and write a line break as a slash. The end of a table row takes
 * up a position of its own, though the readers give no character for it, so the numbers in the
 * tests have to count it.
 */
#include <gtest/gtest.h>

#include "support/DocumentBuilder.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/readers/FullTextReader.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/ctrl/readers/TextReader.h"
#include "write/model/Story.h"
#include "write/model/nodes/BinDataNode.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_ctrl {
namespace {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using test_support::DocumentBuilder;

constexpr int BODY = -1;
constexpr int MISSING_STORY = 99;

class StoryReadersTest : public testing::Test {
protected:
    void AddTable(const std::vector<std::vector<std::u16string>>& rows) {
        builder_.BeginTable();
        for (const std::vector<std::u16string>& row : rows) {
            builder_.BeginRow();
            for (const std::u16string& cell : row)
                builder_.AddCell(cell);
            builder_.EndRow();
        }
        builder_.EndTable();
    }

    // Checks on the way that each character comes with its own position.
    std::u16string ReadFullText(int start, int end, bool skipHidden = false) {
        FullTextReader reader(document_, BODY, skipHidden);
        // Init has to succeed even for a start far behind the text: the range from 1000 to 2000 is
        // accepted and then yields no characters.
        EXPECT_TRUE(reader.Init(start, end));
        std::u16string text;
        int pos = 0, nodeType = 0;
        char16_t code = 0;
        while (reader.Read(pos, code, nodeType)) {
            const qro_text::Node* run =
                document_.GetMainStory()->GetRootNode()->GetChildNode(pos, qro_text::NODE_NONE);
            EXPECT_EQ(reader.GetRunNode(), run);
            text += code == u'\n' ? u'/' : code;
        }
        return text;
    }

    std::u16string ReadText(int start, int end) {
        TextReader reader(document_);
        // A refused start is kept apart from an empty result. Unlike the full text reader, this
        // one refuses to start at 1000.
        if (!reader.Init(BODY, start, end, true))
            return u"none";
        std::u16string text;
        for (char16_t code = 0; reader.Read(code);)
            text += code == u'\n' ? u'/' : code;
        return text;
    }

    // The builder is constructed from document_, so the document has to be declared first: members
    // are built in this order and destroyed in reverse.
    qro_write::Document document_;
    DocumentBuilder builder_{document_};
};

TEST_F(StoryReadersTest, FullTextGoesThroughTablesInOrder) {
    builder_.AddParagraph(u"p");       // 0
    AddTable({{u"a", u"b"}, {u"c"}});  // 2: a/b/, the row's end at 6, c/, the row's end at 9
    builder_.BeginTable();             // 10
    builder_.BeginRow();
    builder_.BeginCell();
    AddTable({{u"inner"}});  // 10, with nothing behind it in its cell
    builder_.EndCell();
    builder_.AddCell(u"d");
    builder_.EndRow();
    builder_.EndTable();
    builder_.BeginSection({});
    builder_.AddParagraph(u"q");

    EXPECT_EQ(ReadFullText(0, 1000), u"p/a/b/c/inner/d//q/");
    // The end is exclusive. From 3 to 8 come the break behind a, then b and its break; the row's
    // end at 6 is passed over, and c at 7 is the last.
    EXPECT_EQ(ReadFullText(3, 8), u"/b/c");
    EXPECT_EQ(ReadFullText(6, 8), u"c");    // from the end of a row
    EXPECT_EQ(ReadFullText(16, 18), u"d");  // from the end of the inner one
    EXPECT_EQ(ReadFullText(1000, 2000), u"");
}

TEST_F(StoryReadersTest, FullTextGoesOnBehindHiddenText) {
    RunFormat vanish;
    vanish.SetVanish(RunFormat::TOGGLE_ON);
    const int hidden = builder_.Add(vanish);
    builder_.AddParagraph(u"x", -1, hidden);
    builder_.BeginTable();
    builder_.BeginRow();
    builder_.BeginCell();
    builder_.AddParagraph(u"y", -1, hidden);
    builder_.EndCell();
    builder_.AddCell(u"a");
    builder_.EndRow();
    builder_.EndTable();

    // The breaks behind x and y are left out along with their text. Reading must neither stop at
    // the hidden paragraph nor at the hidden first cell.
    EXPECT_EQ(ReadFullText(0, 1000, true), u"a/");
    EXPECT_EQ(ReadFullText(0, 1000, false), u"x/y/a/");
}

TEST_F(StoryReadersTest, AFullTextReaderCanStartAgain) {
    builder_.AddParagraph(u"ab");
    FullTextReader reader(document_, BODY, false);
    int pos = 0, nodeType = 0;
    char16_t code = 0;
    for (int pass = 0; pass < 2; ++pass) {
        // In the second pass the reader has already run to its end, so Init has to put it back to
        // the first character.
        ASSERT_TRUE(reader.Init(0, 100));
        EXPECT_TRUE(reader.Read(pos, code, nodeType));
        EXPECT_EQ(code, u'a');
        while (reader.Read(pos, code, nodeType)) {
        }
    }
    EXPECT_FALSE(FullTextReader(document_, MISSING_STORY, false).Init(0, 1));
}

TEST_F(StoryReadersTest, ParagraphFormatsComeWithTheirRuns) {
    ParagraphFormat left, right;
    left.SetLeft(100);
    right.SetLeft(200);
    const int a = builder_.Add(left), b = builder_.Add(right);
    RunFormat large;
    large.SetSize(20);
    builder_.BeginParagraph(a);
    builder_.AddText(u"ab");
    builder_.AddText(u"cd", builder_.Add(large));
    builder_.EndParagraph();
    builder_.AddParagraph(u"e", a);
    builder_.BeginTable();
    builder_.BeginRow();
    builder_.BeginCell();
    builder_.AddParagraph(u"f", a);
    builder_.EndCell();
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"g", b);

    struct Run {
        int start;
        int length;
        bool paragraphChanged;
        int left;
        float size;
    };
    // Positions: ab is 0 and 1, cd 2 and 3, the paragraph's end 4, e and its end 5 and 6, f and
    // its end 7 and 8, g and its end 10 and 11. The row's end at 9 belongs to no run. Runs that
    // set no size resolve to 10.
    const Run expected[] = {
        {0, 2, true, 100, 10},   {2, 2, false, 100, 20},
        {4, 1, false, 100, 10},  {5, 1, false, 100, 10},
        {6, 1, false, 100, 10},  {7, 1, true, 100, 10},  // the same format, but in a cell
        {8, 1, false, 100, 10},  {10, 1, true, 200, 10},
        {11, 1, false, 200, 10},
    };
    ParagraphFormatReader reader(document_, BODY, false);
    ASSERT_TRUE(reader.Init(0));
    for (const Run& run : expected) {
        SCOPED_TRACE(run.start);
        int start = 0, length = 0, nodeType = 0;
        bool formatChanged = false, paragraphChanged = false;
        ASSERT_TRUE(reader.CheckState());
        ASSERT_TRUE(reader.Read(start, length, nodeType, formatChanged, paragraphChanged));
        EXPECT_EQ(start, run.start);
        EXPECT_EQ(length, run.length);
        EXPECT_EQ(paragraphChanged, run.paragraphChanged);
        EXPECT_EQ(reader.GetParagraphResolver().GetLeft(), run.left);
        EXPECT_EQ(reader.GetRunResolver().GetSize(), run.size);
    }
    EXPECT_FALSE(reader.CheckState());
    EXPECT_TRUE(reader.GetFormatResolver().Empty());

    // Init resolves the formats at its start before anything is read. Valid starts go from 0 to 11
    // here, as the text is 12 positions long.
    ASSERT_TRUE(reader.Init(10));
    EXPECT_EQ(reader.GetParagraphResolver().GetLeft(), 200);
    EXPECT_FALSE(reader.Init(-1));
    EXPECT_FALSE(reader.Init(12));
    EXPECT_FALSE(ParagraphFormatReader(document_, MISSING_STORY, false).Init(0));
}

TEST_F(StoryReadersTest, PlainTextPassesOverTablesAndBinaryData) {
    RunFormat vanish;
    vanish.SetVanish(RunFormat::TOGGLE_ON);
    builder_.AddParagraph(u"hid", -1, builder_.Add(vanish));         // 0
    AddTable({{u"cell", u"more"}});                                  // 4
    qro_text::ParagraphNode& paragraph = builder_.BeginParagraph();  // 15
    builder_.AddText(u"x");
    qro_write::NodeUtils::AppendBinDataNode(paragraph, *new qro_write::BinDataNode(0, {}), nullptr);
    builder_.AddText(u"y");
    builder_.EndParagraph();
    AddTable({{u"1"}});  // 19
    AddTable({{u"2"}});  // 22
    builder_.AddParagraph(u"z");

    // The table at 4 to 14 is passed over, the binary node at 16 gives no character, and hidden
    // text is kept. The paragraph's end at 18 lies outside the range.
    EXPECT_EQ(ReadText(0, 18), u"hid/xy");
    EXPECT_EQ(ReadText(5, 1000), u"ell/");  // ends with the cell
    EXPECT_EQ(ReadText(1000, 1001), u"none");
    // Two tables in a row end plain reading only.
    EXPECT_EQ(ReadText(17, 1000), u"y/");

    TextReader reader(document_);
    ASSERT_TRUE(reader.Init(BODY, 16, 1000, true));
    std::u16string text;
    int nodeType = 0;
    // Read with a node type also reports the binary node, and it gets past both tables to z, where
    // the form with one argument stopped behind y.
    for (char16_t code = 0; reader.Read(code, nodeType);)
        text += nodeType == qro_text::NODE_BINDATA ? u'#' : code == u'\n' ? u'/' : code;
    EXPECT_EQ(text, u"#y/z/");

    // What failed to start reads nothing, not the rest of the text before.
    ASSERT_TRUE(reader.Init(BODY, 16, 1000, true));
    EXPECT_FALSE(reader.Init(MISSING_STORY, 0, 1, true));
    char16_t code = 0;
    EXPECT_FALSE(reader.Read(code));
}

}  // namespace
}  // namespace qro_write_ctrl
