/*
 * Removes, inserts and rearranges the nodes of a story and compares descriptions of the document
 * from before and after. Positions are leaf offsets: a letter, a paragraph mark, a row break or a
 * section break takes one, while cells, rows and tables take none of their own. The editing
 * functions change the document at once and collect what undo needs in the ActionEdit they are
 * given, which may be null. A refused edit has to leave the document as it was. Random edits cover
 * long histories, and a small fixed story covers single spans and places.
 */
#include "write/ctrl/editing/edits/RangeEditing.h"

#include <functional>

#include <gtest/gtest.h>

#include "ctrl/actions/ActionEdit.h"
#include "support/DocumentState.h"
#include "support/RandomEditor.h"
#include "support/StoryNodes.h"
#include "text/nodes/ContentNode.h"
#include "write/ctrl/editing/edits/ArrangeCellsEdit.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"

using namespace qro_write_ctrl;
using namespace test_support;
using qro_text::CompositeNode;
using qro_text::Node;

namespace {

// Lists count as they would in the document when it is opened.
void ExpectFreshLists(WriteDocumentSession& session, const std::string& state) {
    // The counts that the edits kept up to date are dropped for all stories and built anew, and
    // the description must not change by that. A failed assertion leaves only this function, so
    // the caller wraps the call in ASSERT_NO_FATAL_FAILURE.
    for (const auto& [id, story] : session.GetDocument()->GetStories())
        session.RemoveNumberingContext(id);
    session.LoadNumbering();
    ASSERT_EQ(FindDifference(DescribeDocument(session), state), "");
}

// Edits are undone to the beginning and redone to the end: each step gives the very document that
// was there.
TEST(RangeEditingTest, UndoGivesTheSameDocumentBack) {
    for (unsigned int seed = 0; seed < 40; ++seed) {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        TestLayout layout;
        RandomEditor editor(layout.session, layout.builder, seed, 25);
        layout.session.LoadNumbering();
        std::vector<std::unique_ptr<qro_ctrl::ActionEdit>> edits;
        // One longer than edits: states[i] is the document before edit i and states[i + 1] the one
        // after it, so 25 edits make 26 states.
        std::vector<std::string> states{DescribeDocument(layout.session)};
        while (edits.size() < 25) {
            auto edit = std::make_unique<qro_ctrl::ActionEdit>(1, nullptr);
            // A negative result means that the edit was refused. Such a try isn't counted, so the
            // loop goes on until 25 edits are done.
            const bool done = editor.Edit(*edit) >= 0;
            const std::string state = DescribeDocument(layout.session);
            if (!done) {
                ASSERT_EQ(FindDifference(states.back(), state), "") << "a refused edit";
                continue;
            }
            ASSERT_EQ(FindBrokenNode(*layout.session.GetDocument()->GetMainStory()), "")
                << edits.size();
            ASSERT_NO_FATAL_FAILURE(ExpectFreshLists(layout.session, state));
            edits.push_back(std::move(edit));
            states.push_back(state);
        }
        for (int round = 0; round < 2; ++round) {
            // The index is unsigned, so it is tested before it is decremented: the body sees 24
            // down to 0, and the loop still ends.
            for (size_t step = edits.size(); step-- > 0;) {
                edits[step]->Undo();
                ASSERT_EQ(FindDifference(states[step], DescribeDocument(layout.session)), "")
                    << "undo " << step << " in round " << round;
            }
            for (size_t step = 0; step < edits.size(); ++step) {
                edits[step]->Redo();
                ASSERT_EQ(FindDifference(states[step + 1], DescribeDocument(layout.session)), "")
                    << "redo " << step << " in round " << round;
            }
        }
        // The newest edit goes first; the vector by itself promises no order for destroying its
        // elements.
        while (!edits.empty())
            edits.pop_back();
    }
}

// Sections, tables that touch, cells with several paragraphs: everything that joins when the text
// between goes.
class SmallStory {
public:
    // Offsets: ab and its mark 0 to 2; the first table 3 to 9, with cells at 3 and 6 and the row
    // break at 9; the second table 10 to 13; fg 14 to 16; the section break 17; the third table 18
    // to 21; i 22 and 23; jk 24 to 26. That makes 27 positions, and the tests below rely on these
    // numbers.
    SmallStory() {
        builder_.AddParagraph(u"ab", MakeFormat(100));
        AddTable(200, {u"c", u"d"});
        AddTable(300, {u"e"});
        builder_.AddParagraph(u"fg", MakeFormat(400));
        qro_write::SectionProperties next;
        next.SetPageWidth(5000);
        builder_.BeginSection(next);
        AddTable(500, {u"h"});
        builder_.AddParagraph(u"i", MakeFormat(600));
        builder_.AddParagraph(u"jk", MakeFormat(700));
        const int last = GetSize() - 1;
        builder_.AddBookmark(u"all", 0, last);
        // Nine bookmarks start at 0 to 24, each start % 4 long: the one at 9 reaches to 10, from
        // one table into the next, and the one at 15 to 18, over the section break. Some, as at
        // 12, are empty.
        for (int start = 0; start < last; start += 3)
            builder_.AddBookmark(std::u16string(u"at ") + static_cast<char16_t>(u'A' + start),
                                 start, start + start % 4);
    }

    WriteDocumentSession& GetSession() { return layout_.session; }
    const qro_write::Story& GetStory() { return *layout_.session.GetDocument()->GetMainStory(); }
    int GetSize() { return static_cast<int>(GetStory().GetRootNode()->GetSize()); }
    std::u16string GetText() { return GetLeafText(*GetStory().GetRootNode()); }
    int GetFormat(int offset) {
        return GetStory()
            .GetRootNode()
            ->GetChildNode(offset, qro_text::NODE_PARAGRAPH)
            ->GetFormatIndex();
    }
    int MakeFormat(int indent) {
        qro_text::ParagraphFormat format;
        format.SetLeft(indent);
        return builder_.Add(format);
    }

    // Undoes an edit and redoes it, and leaves the document as it was.
    void ExpectReversible(const std::string& before, qro_ctrl::ActionEdit& edit) {
        // The edit must already be done and be the latest change, with before described ahead of
        // it. The second undo tests what redo made and brings back the state from which the
        // calling loops go on.
        EXPECT_EQ(FindBrokenNode(GetStory()), "");
        const std::string after = DescribeDocument(layout_.session);
        edit.Undo();
        EXPECT_EQ(FindDifference(before, DescribeDocument(layout_.session)), "");
        edit.Redo();
        EXPECT_EQ(FindDifference(after, DescribeDocument(layout_.session)), "");
        edit.Undo();
        EXPECT_EQ(FindDifference(before, DescribeDocument(layout_.session)), "");
    }

private:
    // The empty paragraph behind the text gives each cell two marks, so the last paragraph of a
    // cell can go while the cell stays.
    void AddTable(float width, const std::vector<std::u16string>& cells) {
        builder_.BeginTable(-1, {width});
        builder_.BeginRow();
        for (const std::u16string& text : cells) {
            builder_.BeginCell();
            builder_.AddParagraph(text);
            builder_.AddParagraph(u"");
            builder_.EndCell();
        }
        builder_.EndRow();
        builder_.EndTable();
    }

    TestLayout layout_;
    DocumentBuilder& builder_ = layout_.builder;
};

TEST(RangeEditingTest, EverySpanComesBackWhole) {
    SmallStory story;
    const std::string before = DescribeDocument(story.GetSession());
    int removed = 0;
    for (int start = 0; start < story.GetSize(); ++start) {
        for (int length = 1; length <= story.GetSize() - start; ++length) {
            SCOPED_TRACE(testing::Message() << start << " and " << length << " on");
            qro_ctrl::ActionEdit edit(1, nullptr);
            if (RemoveNodes(story.GetSession(), -1, start, length, &edit)) {
                story.ExpectReversible(before, edit);
                ++removed;
            } else {
                EXPECT_EQ(FindDifference(before, DescribeDocument(story.GetSession())), "");
            }
            // A failure may leave the story changed, and the spans that follow would then be
            // compared with the wrong start.
            ASSERT_FALSE(testing::Test::HasFailure());
        }
    }
    // Keeps the test from passing when nearly all of the 378 spans (27 * 28 / 2) are refused.
    EXPECT_GT(removed, 100);
}

TEST(RangeEditingTest, RemovesWhatLeavesAStory) {
    // With KEEPS_MARK the span goes, but one paragraph mark stays in its place. Removing 1 to 9
    // leaves the letter a in front of the table at 10, so a mark has to end that paragraph.
    enum Outcome { REFUSED, REMOVED, KEEPS_MARK };
    const struct {
        int start, length;
        Outcome outcome;
    } cases[] = {
        {1, 1, REMOVED},      // a letter
        {2, 1, REFUSED},      // a mark in front of a table
        {0, 3, REMOVED},      // a paragraph
        {4, 1, REMOVED},      // a mark in a cell
        {5, 1, REMOVED},      // the last paragraph of a cell
        {3, 3, REMOVED},      // a cell
        {4, 3, REFUSED},      // from one cell into the next
        {3, 6, REFUSED},      // all cells without their row
        {3, 7, REMOVED},      // a table
        {1, 9, KEEPS_MARK},   // half a paragraph and a table
        {15, 2, KEEPS_MARK},  // the end of a paragraph
        {17, 1, REMOVED},     // a section break
        {22, 3, REMOVED},     // from a paragraph's start into the next one
        {23, 1, REMOVED},     // a mark between paragraphs
        {25, 2, REFUSED},     // the end of the story
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << test.start << " and " << test.length << " on");
        SmallStory story;
        std::u16string text = story.GetText();
        if (test.outcome != REFUSED)
            text.replace(test.start, test.length, test.outcome == KEEPS_MARK ? u"\n" : u"");
        EXPECT_EQ(RemoveNodes(story.GetSession(), -1, test.start, test.length, nullptr),
                  test.outcome != REFUSED);
        EXPECT_EQ(story.GetText(), text);
    }
}

TEST(RangeEditingTest, JoinedParagraphsLookLikeTheFirst) {
    SmallStory story;
    const int first = story.GetFormat(22);
    const int second = story.GetFormat(24);
    ASSERT_NE(first, second);
    // Without the mark at 23, i and jk form one paragraph from 22 to 25, so 24 is now the k, under
    // the format of i.
    EXPECT_TRUE(RemoveNodes(story.GetSession(), -1, 23, 1, nullptr));
    EXPECT_EQ(story.GetFormat(24), first);

    SmallStory other;
    // Here the whole first paragraph goes together with the j, so the k that is left keeps its own
    // format. An index from one story holds in the other because both are built in the same way.
    EXPECT_TRUE(RemoveNodes(other.GetSession(), -1, 22, 3, nullptr));
    EXPECT_EQ(other.GetFormat(22), second);
}

// Content of every kind, wherever a caret can stand.
TEST(RangeEditingTest, InsertsWhatThePlaceTakes) {
    SmallStory story;
    const int format = story.MakeFormat(900);
    const auto makeParagraph = [format](std::u16string_view text, bool closed) {
        return qro_text::NodeUtils::CreateParagraphNode(text, closed, 0, format);
    };
    const auto makeTable = [&] {
        auto* table = new qro_write::TableNode(1, -1, nullptr, nullptr);
        auto* row = new qro_write::RowNode(2, -1, -1);
        auto* cell = new qro_write::CellNode(1, -1);
        cell->AppendChildNode(makeParagraph(u"X", true));
        row->AppendChildNode(cell);
        qro_write::NodeUtils::AppendRowBreakNode(*row, -1);
        table->AppendChildNode(row);
        return table;
    };
    // The paragraph is left open because the section break ends it. A null first gives a section
    // with that paragraph alone.
    const auto makeSection = [&](CompositeNode* first) {
        auto* section = new qro_write::SectionNode(2, -1);
        if (first)
            section->AppendChildNode(first);
        auto* paragraph = makeParagraph(u"X", false);
        qro_write::NodeUtils::AppendSectionBreakNode(*paragraph, nullptr, 0);
        section->AppendChildNode(paragraph);
        auto* content = new qro_text::ContentNode(1, -1);
        content->AppendChildNode(section);
        return content;
    };
    const std::function<CompositeNode*()> contents[] = {
        [&] { return makeParagraph(u"X", false); },
        [&] { return makeParagraph(u"X", true); },
        [&] {
            auto* content = new qro_text::ContentNode(2, -1);
            content->AppendChildNode(makeParagraph(u"X", true));
            content->AppendChildNode(makeParagraph(u"Y", false));
            return content;
        },
        [&] { return makeSection(nullptr); },
        makeTable,
        [&] { return makeSection(makeTable()); },
    };
    const std::string before = DescribeDocument(story.GetSession());
    for (const auto& makeContent : contents) {
        int inserted = 0;
        for (int start = 0; start <= story.GetSize(); ++start) {
            SCOPED_TRACE(testing::Message() << &makeContent - contents << " at " << start);
            std::unique_ptr<CompositeNode> content(makeContent());
            // Both texts are read before the insertion, which takes the content over and changes
            // the story.
            const std::u16string text = GetLeafText(*content);
            std::u16string expected = story.GetText();
            qro_ctrl::ActionEdit edit(1, nullptr);
            if (insertContentsTo(story.GetSession(), -1, start, std::move(content), &edit)) {
                EXPECT_EQ(story.GetText(), expected.insert(start, text));
                story.ExpectReversible(before, edit);
                ++inserted;
            }
            EXPECT_EQ(FindDifference(before, DescribeDocument(story.GetSession())), "");
            ASSERT_FALSE(testing::Test::HasFailure());
        }
        EXPECT_GT(inserted, 4);
    }
}

// Damaged files have the next box of a chain in the very text that flows into it.
TEST(RangeEditingTest, TextLeavesWithTheBoxesInIt) {
    TestLayout layout;
    DocumentBuilder& builder = layout.builder;
    builder.BeginParagraph();
    qro_drawing::AutoShape& first = builder.AddShape(3000, 600);
    const int textId = builder.AddTextBox(first, u"text").GetId();
    builder.EndParagraph();
    builder.AddParagraph(u"last");
    builder.BeginStory(*layout.session.GetDocument()->GetStory(textId));
    builder.BeginParagraph();
    qro_drawing::AutoShape& next = builder.AddShape(2000, 300);
    builder.EndParagraph();
    builder.EndStory();
    first.SetNextLinkedTextBox(next.GetShapeId());
    next.SetPreviousLinkedTextBox(first.GetShapeId());

    const std::string before = DescribeDocument(layout.session);
    qro_ctrl::ActionEdit edit(1, nullptr);
    // The first shape stands at offset 0, so removing this one position has to take along its text
    // story and the shape inside that story.
    ASSERT_TRUE(RemoveNodes(layout.session, -1, 0, 1, &edit));
    EXPECT_EQ(layout.session.GetDocument()->GetStory(textId), nullptr);
    EXPECT_EQ(layout.session.GetDocument()->GetDrawingGroupContainer().FindShape(next.GetShapeId()),
              nullptr);
    edit.Undo();
    EXPECT_EQ(FindDifference(before, DescribeDocument(layout.session)), "");
}

TEST(RangeEditingTest, RowsComeAndCellsMerge) {
    SmallStory story;
    const std::string before = DescribeDocument(story.GetSession());
    const auto getNode = [&story](int offset, int type) {
        return static_cast<CompositeNode*>(
            story.GetStory().GetRootNode()->GetChildNode(offset, type));
    };
    qro_ctrl::ActionEdit edit(1, nullptr);
    CompositeNode& table = *getNode(3, qro_text::NODE_TABLE);
    std::unique_ptr<CompositeNode> rows(table.Clone());
    // The clone serves to carry rows: its child goes into the table behind row 0, which makes two
    // rows.
    EXPECT_TRUE(InsertChildrenTo(story.GetSession(), table, 1, std::move(rows), &edit));
    EXPECT_EQ(table.GetChildCount(), 2);
    // The first cell leaves its text to the second.
    CompositeNode& source = *getNode(3, qro_text::NODE_CELL);
    CompositeNode& target = *getNode(6, qro_text::NODE_CELL);
    std::vector<Node*> text = getCellContent(target);
    for (Node* paragraph : getCellContent(source))
        text.push_back(paragraph);
    // Row 0 gets a single cell, the target, with d and then c as its content. The source isn't
    // listed and so leaves the row.
    const CellArrangement merged{{{target.GetParent(), {{&target, text}}}}};
    // The new row and the merged cells share one edit, so a single undo has to bring back the
    // state before both.
    edit.AddEdit(new ArrangeCellsEdit(story.GetSession(), table, 0, 1, merged, target));
    // The row still takes 7 positions, as a cell has none of its own: d, its mark and the empty
    // paragraph, the same for c, and the row break.
    EXPECT_EQ(story.GetText().substr(3, 7), u"d\n\nc\n\n\n");
    story.ExpectReversible(before, edit);
}

}  // namespace
