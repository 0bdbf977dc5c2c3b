/*
 * Checks how paragraph readers walk a story's characters forwards and backwards, and how they
 * treat fields, hidden text, tables, empty nodes and positions out of range. Tests build a small
 * document with the shared builder, point a reader at a position with Init and read until it
 * refuses. A refusal means a stop at a table or at the end, which GetState tells apart. Readers
 * push formats into one resolver that the whole fixture shares, so they have to leave it empty:
 * CheckState does that at a stop, and Clear after a reading that is broken off.
 */
#include <gtest/gtest.h>

#include "support/DocumentBuilder.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextNode.h"
#include "write/ctrl/readers/ReverseParagraphReader.h"
#include "write/ctrl/readers/VisibleParagraphReader.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {
namespace {

using qro_text::RunFormat;
using qro_text_ctrl::CharInfo;
using qro_write::Field;
using State = qro_text_ctrl::IParagraphReader::State;
using test_support::DocumentBuilder;

// A field's marks are { | } and a paragraph's end is /.
char16_t ToPrintable(uint32_t code) {
    switch (code) {
        case 19:
            return u'{';
        case 20:
            return u'|';
        case 21:
            return u'}';
        case 10:
            return u'/';
        default:
            return static_cast<char16_t>(code);
    }
}

// Reads until Read returns false and doesn't look at the reason. The caller has to check the state
// and let the reader release its formats, since neither happens here.
std::u16string ReadAll(IWriteParagraphReader& reader) {
    std::u16string text;
    CharInfo info;
    int nodeType = 0;
    bool formatChanged = false;
    while (reader.Read(info, nodeType, formatChanged))
        text += ToPrintable(info.code);
    return text;
}

class ParagraphReadersTest : public testing::Test {
protected:
    qro_text::CompositeNode& GetRoot() { return *document_.GetMainStory()->GetRootNode(); }
    int GetEnd() { return static_cast<int>(GetRoot().GetSize()); }

    std::u16string ReadForward(bool skipHidden = false, bool forceFieldResult = false) {
        VisibleParagraphReader reader(resolver_, skipHidden);
        reader.SetForceFieldResult(forceFieldResult);
        reader.Init(GetRoot(), GetRoot(), 0);
        return Finish(reader);
    }
    std::u16string ReadBackward(bool skipHidden = false) {
        ReverseParagraphReader reader(resolver_, skipHidden);
        // The last character is at the size minus 1, and a backward reading begins with it.
        reader.Init(GetRoot(), GetRoot(), GetEnd() - 1);
        return Finish(reader);
    }
    // For readings that should reach the end of the story. The resolver is checked after
    // CheckState, which has to pop what the last paragraph left pushed.
    std::u16string Finish(IWriteParagraphReader& reader) {
        const std::u16string text = ReadAll(reader);
        EXPECT_EQ(reader.GetState(), State::STATE_END);
        reader.CheckState();
        EXPECT_TRUE(resolver_.Empty());
        return text;
    }

    int AddHiddenFormat() {
        RunFormat hidden;
        hidden.SetVanish(RunFormat::TOGGLE_ON);
        return builder_.Add(hidden);
    }
    // One row, whose end and text may each be hidden.
    void AddTable(std::u16string_view text, bool hidesEnd = false, bool hidesText = false) {
        qro_write::RowFormat format;
        format.SetHidden(1);
        builder_.BeginTable();
        builder_.BeginRow(hidesEnd ? builder_.Add(format) : -1);
        builder_.BeginCell();
        const int run = hidesText ? AddHiddenFormat() : 0;
        builder_.BeginParagraph();
        builder_.AddText(text, run);
        // The mark gets the run format of the text, so that hidden text leaves no visible
        // paragraph end in the cell.
        builder_.EndParagraph(run);
        builder_.EndCell();
        builder_.EndRow();
        builder_.EndTable();
    }

    // Comes first because the builder and the resolver are constructed from it: members are built
    // in this order and destroyed in reverse.
    qro_write::Document document_;
    DocumentBuilder builder_{document_};
    qro_write_filter::WriteFormatResolveHandler resolver_{document_};
};

// Positions run from 0 to 5. The format changes at the first character and at 'd', where the size
// goes from 10 to 20; the last mark has the format of 'd' and so reports no change.
TEST_F(ParagraphReadersTest, ReadsCharactersWithTheirRunsAndFormats) {
    RunFormat large;
    large.SetSize(20);
    const int largeFormat = builder_.Add(large);
    builder_.AddParagraph(u"ab");
    builder_.BeginParagraph();
    builder_.AddText(u"c");
    builder_.AddText(u"d", largeFormat);
    builder_.EndParagraph(largeFormat);

    struct Expected {
        char16_t code;
        int nodeType;
        bool formatChanged;
        float size;
    };
    const Expected expected[] = {
        {u'a', qro_text::NODE_TEXT, true, 10},
        {u'b', qro_text::NODE_TEXT, false, 10},
        {u'\n', qro_text::NODE_PARAGRAPH_BREAK, false, 10},
        {u'c', qro_text::NODE_TEXT, false, 10},  // in the next paragraph, but of the same format
        {u'd', qro_text::NODE_TEXT, true, 20},
        {u'\n', qro_text::NODE_PARAGRAPH_BREAK, false, 20},
    };
    VisibleParagraphReader reader(resolver_, false);
    ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), 0));
    int pos = 0;
    for (const Expected& character : expected) {
        SCOPED_TRACE(pos);
        CharInfo info;
        int nodeType = 0;
        bool formatChanged = false;
        ASSERT_TRUE(reader.Read(info, nodeType, formatChanged));
        EXPECT_EQ(info.code, character.code);
        // info.pos is the character's own position and GetPos the next one: for 'b' they are 1 and
        // 2.
        EXPECT_EQ(info.pos, pos++);
        EXPECT_EQ(nodeType, character.nodeType);
        EXPECT_EQ(formatChanged, character.formatChanged);
        EXPECT_EQ(resolver_.GetRunResolver().GetSize(), character.size);
        EXPECT_EQ(reader.GetPos(), pos);
    }
    // After the last character GetPos is still 6, one behind it. CheckState then finds the end,
    // and the position becomes -1.
    EXPECT_EQ(reader.CheckState(), State::STATE_END);
    EXPECT_EQ(reader.GetPos(), -1);
    EXPECT_TRUE(resolver_.Empty());
}

// The whole text is a{co{x}|res}b/, with one field inside the code of the other.
TEST_F(ParagraphReadersTest, FieldsShowTheirResultOrTheirCode) {
    builder_.BeginParagraph();
    builder_.AddText(u"a");
    Field& field = builder_.BeginField();
    builder_.AddText(u"co");
    Field& inner = builder_.BeginField();
    builder_.AddText(u"x");
    builder_.EndField();
    builder_.SeparateField();
    builder_.AddText(u"res");
    builder_.EndField();
    builder_.AddText(u"b");
    builder_.EndParagraph();

    EXPECT_EQ(ReadForward(), u"aresb/");
    // The readings aren't mirror images: backwards the end mark of the field comes along, forwards
    // no mark does.
    EXPECT_EQ(ReadBackward(), u"/b}sera");

    field.SetFlag(Field::FLAG_CODE_SHOWN, true);
    // The inner field has no result and its code isn't shown, so nothing of it appears between co
    // and the separator.
    EXPECT_EQ(ReadForward(), u"a{co|b/");
    // Forcing the result overrules the flag for this reader and leaves the field as it was.
    EXPECT_EQ(ReadForward(false, true), u"aresb/");

    inner.SetFlag(Field::FLAG_CODE_SHOWN, true);
    EXPECT_EQ(ReadForward(), u"a{co{x}|b/");
    EXPECT_EQ(ReadBackward(), u"/bx{oca");
}

// Reading may start at a mark or in a part that isn't shown. With the result shown, position 0
// leads forwards to 4, the r of re, and position 6 leads backwards to 5. With the code shown, 6
// leads backwards over the result and the separator to 2, the o of co.
TEST_F(ParagraphReadersTest, PositionsInsideAFieldLeadToWhatIsShown) {
    builder_.BeginParagraph();
    Field& field = builder_.BeginField();  // 0
    builder_.AddText(u"co");               // 1
    builder_.SeparateField();              // 3
    builder_.AddText(u"re");               // 4
    builder_.EndField();                   // 6
    builder_.EndParagraph();               // 7

    // Takes temporaries, so each case has a fresh reader. Clear is needed because the reader stops
    // after one character, in the middle of things, and the next case shares the resolver. -1
    // means that nothing could be read.
    const auto getNext = [this](IWriteParagraphReader&& reader, int pos) {
        CharInfo info;
        int nodeType = 0;
        bool formatChanged = false;
        reader.Init(GetRoot(), GetRoot(), pos);
        const bool read = reader.Read(info, nodeType, formatChanged);
        reader.Clear();
        return read ? info.pos : -1;
    };
    struct Case {
        bool codeShown;
        int pos;
        int forward;
        int backward;
    };
    for (const Case& c : {
             Case{false, 0, 4, -1},
             {false, 3, 4, -1},
             {false, 6, 7, 5},
             {true, 0, 0, -1},
             {true, 3, 3, 3},
             {true, 6, 7, 2},
         }) {
        SCOPED_TRACE(testing::Message() << c.codeShown << " " << c.pos);
        field.SetFlag(Field::FLAG_CODE_SHOWN, c.codeShown);
        EXPECT_EQ(getNext(VisibleParagraphReader(resolver_, false), c.pos), c.forward);
        EXPECT_EQ(getNext(ReverseParagraphReader(resolver_, false), c.pos), c.backward);
    }
}

// As damaged files have them.
TEST_F(ParagraphReadersTest, BrokenFieldsHideNoText) {
    builder_.BeginParagraph();
    builder_.AddText(u"a");
    // The field gets no end in this paragraph, so its text has to be read as plain text, without
    // the mark.
    Field& field = builder_.BeginField();
    builder_.AddText(u"b");
    builder_.EndParagraph();
    EXPECT_EQ(ReadForward(), u"ab/");

    builder_.BeginTable();
    builder_.BeginRow();
    builder_.BeginCell();
    builder_.BeginParagraph();
    // The separator and the end of the same field land in a table cell, away from its start in the
    // main text.
    builder_.SeparateField();
    builder_.AddText(u"c");
    builder_.EndField();
    builder_.EndParagraph();
    builder_.EndCell();
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"d");

    VisibleParagraphReader reader(resolver_, false);
    reader.Init(GetRoot(), GetRoot(), 0);
    // The field must not pull the reader into the cell, where its other marks are: it stops in
    // front of the table.
    EXPECT_EQ(ReadAll(reader), u"ab/");
    EXPECT_EQ(reader.GetState(), State::STATE_TABLE);

    // The marks in the wrong order.
    field.SetSeparatorNode(GetRoot().GetChildNode(0, qro_text::NODE_NONE));
    // The short Init keeps the root and the container of the Init before.
    reader.Init(0);
    EXPECT_EQ(ReadAll(reader), u"ab/");
    reader.Clear();
}

TEST_F(ParagraphReadersTest, HiddenTextIsSkippedWhenAsked) {
    const int hidden = AddHiddenFormat();
    builder_.BeginParagraph();
    builder_.AddText(u"a");
    builder_.AddText(u"xyz", hidden);
    builder_.EndParagraph();
    // The paragraph's mark is hidden with its text, so the paragraph drops out whole and leaves no
    // end behind.
    builder_.AddParagraph(u"whole", -1, hidden);
    builder_.AddParagraph(u"b");

    EXPECT_EQ(ReadForward(true), u"a/b/");
    EXPECT_EQ(ReadForward(false), u"axyz/whole/b/");
    EXPECT_EQ(ReadBackward(true), u"/b/a");

    VisibleParagraphReader reader(resolver_, true);
    // Position 2 is the y of xyz. Init moves on to the next visible character, the mark at 4.
    EXPECT_TRUE(reader.Init(GetRoot(), GetRoot(), 2));
    EXPECT_EQ(reader.GetPos(), 4);
    reader.Clear();
}

TEST_F(ParagraphReadersTest, EmptyRunsAndParagraphsAreSkipped) {
    qro_text::ParagraphNode& paragraph = builder_.AddParagraph(u"a");
    // A run of length 0 behind the text. A reader has to pass it without taking it for the end.
    paragraph.InsertChildNode(new qro_text::TextNode(0, 0), 1);
    // Begun but not ended, this paragraph and the last one hold no characters, not even a mark.
    builder_.BeginParagraph();
    builder_.AddParagraph(u"b");
    builder_.BeginParagraph();
    EXPECT_EQ(ReadForward(), u"a/b/");
    EXPECT_EQ(ReadBackward(), u"/b/a");
}

// Readers stop in front of a table and leave it to the caller, who may read its cells or go on
// behind it. The table whose row end and text are both hidden is passed over, even with skipHidden
// off; a hidden row end alone isn't enough.
TEST_F(ParagraphReadersTest, StopsAtVisibleTablesOnly) {
    builder_.AddParagraph(u"a");
    AddTable(u"hidden", true, true);
    builder_.AddParagraph(u"b");
    AddTable(u"cell", true);  // other programs hide such ends unasked
    builder_.AddParagraph(u"c");

    VisibleParagraphReader reader(resolver_, false);
    ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), 0));
    EXPECT_EQ(ReadAll(reader), u"a/b/");
    EXPECT_EQ(reader.CheckState(), State::STATE_TABLE);
    EXPECT_TRUE(resolver_.Empty());
    qro_write::TableNode& table = *reader.GetTableNode();
    const int tableStart = reader.GetPos();
    // a/ takes 2 positions, the hidden table 8 (hidden/ and one more) and b/ 2, so the second
    // table starts at 12.
    EXPECT_EQ(tableStart, 12);

    // Into its cell, which ends by itself.
    auto& cell = static_cast<qro_text::CompositeNode&>(*table.GetChildNode(0, qro_text::NODE_CELL));
    // The position still counts from the story's start, though reading is confined to the cell.
    ASSERT_TRUE(reader.Init(GetRoot(), cell, tableStart));
    EXPECT_EQ(ReadAll(reader), u"cell/");
    EXPECT_TRUE(reader.IsEnd());

    // The reader doesn't step over a visible table, so the caller adds its size.
    const int behind = tableStart + static_cast<int>(table.GetSize());
    ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), behind));
    EXPECT_EQ(ReadAll(reader), u"c/");
    reader.Clear();

    ReverseParagraphReader backward(resolver_, false);
    ASSERT_TRUE(backward.Init(GetRoot(), GetRoot(), GetEnd() - 1));
    EXPECT_EQ(ReadAll(backward), u"/c");
    EXPECT_EQ(backward.GetState(), State::STATE_TABLE);
    // From the mark of b the reader passes the hidden table backwards as well and gets to the
    // start.
    ASSERT_TRUE(backward.Init(tableStart - 1));
    EXPECT_EQ(ReadAll(backward), u"/b/a");
    backward.Clear();

    // Asked for by position, a table is one even when it is hidden. Nothing may stay pushed below
    // what the caller pushes for it.
    ASSERT_TRUE(reader.Init(0));
    // Position 3 is in the hidden table, which covers 2 to 9. This Init has to take back what
    // Init(0) pushed.
    ASSERT_TRUE(reader.Init(3));
    EXPECT_EQ(reader.GetState(), State::STATE_TABLE);
    EXPECT_FALSE(reader.IsTableVisible(*reader.GetTableNode()));
    EXPECT_TRUE(resolver_.Empty());
}

TEST_F(ParagraphReadersTest, RunsAlternateWithCheckState) {
    RunFormat large;
    large.SetSize(20);
    builder_.BeginParagraph();
    builder_.AddText(u"abc");
    builder_.AddText(u"de", builder_.Add(large));
    builder_.EndParagraph();

    using Runs = std::vector<std::pair<int, int>>;
    const auto readRuns = [this](IWriteParagraphReader&& reader, int pos) {
        Runs runs;
        reader.Init(GetRoot(), GetRoot(), pos);
        // CheckState comes before each run and ends the loop with a state other than
        // STATE_PARAGRAPH. No Clear follows, so it also has to leave the resolver empty.
        while (reader.CheckState() == State::STATE_PARAGRAPH) {
            int start = 0, length = 0, nodeType = 0;
            bool formatChanged = false;
            if (!reader.ReadRun(start, length, nodeType, formatChanged))
                break;
            runs.emplace_back(start, length);
        }
        return runs;
    };
    // From the middle of a run the whole run comes.
    EXPECT_EQ(readRuns(VisibleParagraphReader(resolver_, false), 1),
              (Runs{{0, 3}, {3, 2}, {5, 1}}));
    // Runs come last to first, but start is still the lowest position of a run: de is at 3 with
    // length 2.
    EXPECT_EQ(readRuns(ReverseParagraphReader(resolver_, false), 4), (Runs{{3, 2}, {0, 3}}));
    EXPECT_TRUE(resolver_.Empty());
}

TEST_F(ParagraphReadersTest, PositionsOutsideTheTextAreRefused) {
    builder_.AddParagraph(u"a");
    VisibleParagraphReader reader(resolver_, false);
    ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), 1));
    // A negative position is refused without a change, so the reader stays in its paragraph. The
    // position behind the last character, here 2, is refused too, but it ends the reading and
    // empties the resolver.
    EXPECT_FALSE(reader.Init(-1));
    EXPECT_EQ(reader.GetState(), State::STATE_PARAGRAPH);
    EXPECT_FALSE(reader.Init(GetEnd()));
    EXPECT_EQ(reader.GetState(), State::STATE_END);
    EXPECT_EQ(ReadAll(reader), u"");
    EXPECT_TRUE(resolver_.Empty());
}

}  // namespace
}  // namespace qro_write_ctrl
