/*
 * Checks the tree of nodes that holds a text: what Append makes around a node, what may join, what
 * a copy owns, and how tables and other content are spliced into a section. Expected trees are
 * outlines of type numbers, where 0 is a body, 9 a section, 10 a table, 11 a row, 12 a cell, 13 a
 * paragraph and 32 a row break. Positions count characters from the start of the body, and the end
 * of a paragraph and a row break take one each.
 */
#include <gtest/gtest.h>

#include "support/StoryNodes.h"
#include "write/model/annotations/Note.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/BinDataNode.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteNode.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

using namespace qro_text;
using namespace qro_write;
using test_support::FindInconsistency;
using test_support::GetLeafText;
using test_support::MakeParagraph;

namespace {

using NodeUtils = qro_write::NodeUtils;

// The node types of a subtree, children in brackets.
std::string Outline(const Node& node) {
    std::string outline = std::to_string(node.GetNodeType());
    // A paragraph counts as an end although it can hold nodes, so the outlines don't depend on
    // what is inside it.
    if (node.IsLeaf() || node.GetNodeType() == NODE_PARAGRAPH)
        return outline;
    const auto& composite = static_cast<const CompositeNode&>(node);
    outline += '(';
    for (int i = 0; i < composite.GetChildCount(); ++i)
        outline += (i ? " " : "") + Outline(*composite.GetChildNode(i));
    return outline + ')';
}

// A table of one cell that holds the text.
TableNode* MakeTable(std::u16string_view text) {
    // The table is given only a paragraph, and Append makes the row and cell, which is why child 0
    // is a row afterwards. The row break comes last, behind the cell. For the text T the table
    // takes three characters: T, the paragraph's end and the row break.
    auto* table = new TableNode(4, -1, nullptr, nullptr);
    table->Append(MakeParagraph(text, true), nullptr);
    NodeUtils::AppendRowBreakNode(static_cast<RowNode&>(*table->GetChildNode(0)), -1);
    return table;
}

// A row appended to an empty body gets a section and a table around it, and the next cell goes
// into that same row: 0(9(10(11(12())))). A row can't stand directly in a row, so a cell and a
// table are made in between: 11(12(10(11()))).
TEST(WriteNodesTest, AppendingMakesWhatANodeNeedsAroundIt) {
    const struct {
        std::function<CompositeNode*()> parent;
        std::vector<std::function<Node*()>> nodes;
        std::string expected;
    } cases[] = {
        {[] { return new BodyNode(3, -1); },
         {[] { return MakeParagraph(u"a", true); }, [] { return MakeTable(u"b"); },
          [] { return MakeTable(u"c"); }, [] { return MakeParagraph(u"d", true); }},
         "0(9(13 10(11(12(13) 32)) 10(11(12(13) 32)) 13))"},
        {[] { return new BodyNode(3, -1); },
         {[] { return new RowNode(4, -1, -1); }, [] { return new CellNode(4, -1); }},
         "0(9(10(11(12()))))"},
        {[] { return new SectionNode(16, 0); },
         {[] { return MakeParagraph(u"a", true); }, [] { return new CellNode(4, -1); }},
         "9(13 10(11(12())))"},
        {[] { return new TableNode(4, -1, nullptr, nullptr); },
         {[] { return MakeParagraph(u"a", true); }},
         "10(11(12(13)))"},
        {[] { return new RowNode(4, -1, -1); },
         {[] { return new RowNode(4, -1, -1); }},
         "11(12(10(11())))"},
    };
    for (const auto& test : cases) {
        const std::unique_ptr<CompositeNode> parent(test.parent());
        for (const auto& make : test.nodes)
            EXPECT_TRUE(parent->Append(make(), nullptr));
        EXPECT_EQ(Outline(*parent), test.expected);
        EXPECT_EQ(FindInconsistency(*parent), "");
    }

    BodyNode body(3, -1);
    // The body refuses a bare leaf and doesn't take it, so the unique_ptr still owns it and
    // deletes it.
    const std::unique_ptr<Node> leaf(new BinDataNode(-1, {}));
    EXPECT_FALSE(body.Append(leaf.get(), nullptr));
}

// Tables join when neither has a position or when both have equal ones. The clone holds a position
// of its own, so values are compared and not pointers.
TEST(WriteNodesTest, OnlyUnfinishedSectionsAndLikeTablesJoin) {
    TableNode inText(4, -1, nullptr, nullptr);
    TableNode alsoInText(4, -1, nullptr, nullptr);
    TableNode floating(4, -1, new TablePosition, nullptr);
    const std::unique_ptr<TableNode> sameFloating(floating.Clone());
    TableNode elsewhere(4, -1, new TablePosition, nullptr);
    elsewhere.GetTablePosition()->SetX(100);
    EXPECT_TRUE(inText.CanJoin(&alsoInText));
    EXPECT_FALSE(inText.CanJoin(&floating));
    EXPECT_FALSE(floating.CanJoin(&inText));
    EXPECT_TRUE(floating.CanJoin(sameFloating.get()));
    EXPECT_FALSE(floating.CanJoin(&elsewhere));
    EXPECT_FALSE(inText.CanJoin(nullptr));

    // A section is asked without a partner, because only its own end counts: whole paragraphs
    // leave it open, and a section break in its last paragraph closes it.
    SectionNode section(16, 0);
    EXPECT_TRUE(section.CanJoin(nullptr));
    section.Append(MakeParagraph(u"a", true), nullptr);
    EXPECT_TRUE(section.CanJoin(nullptr));
    ParagraphNode* last = MakeParagraph(u"b", false);
    section.Append(last, nullptr);
    NodeUtils::AppendSectionBreakNode(*last, nullptr, 0);
    EXPECT_FALSE(section.CanJoin(nullptr));
    EXPECT_FALSE(CellNode(4, -1).CanJoin(section.GetChildNode(0)));
}

// The original is deleted before anything is read, so a copy that shared its properties, position,
// grid or data would read freed memory.
TEST(WriteNodesTest, CopiesOwnTheirParts) {
    auto table = std::make_unique<TableNode>(4, 7, new TablePosition,
                                             new TableGrid(std::vector<float>{100, 200}));
    table->Append(MakeParagraph(u"cell", true), nullptr);
    SectionProperties properties;
    properties.SetPageWidth(5000);
    auto section = std::make_unique<SectionNode>(&properties, 16, 0);
    section->Append(table.release(), nullptr);
    section->Append(MakeParagraph(u"text", false), nullptr);
    NodeUtils::AppendBinDataNode(static_cast<ParagraphNode&>(*section->GetChildNode(1)),
                                 *new BinDataNode(0, {1, 2, 3}), nullptr);

    const std::unique_ptr<SectionNode> copy(section->Clone());
    // Create keeps the properties but takes no children along, where Clone copies both.
    const std::unique_ptr<SectionNode> empty(section->Create());
    section.reset();
    EXPECT_EQ(copy->GetSectionProperties()->GetPageWidth(), 5000);
    EXPECT_EQ(empty->GetSectionProperties()->GetPageWidth(), 5000);
    EXPECT_EQ(empty->GetChildCount(), 0);
    const auto& copiedTable = static_cast<const TableNode&>(*copy->GetChildNode(0));
    EXPECT_EQ(copiedTable.GetFormatIndex(), 7);
    EXPECT_TRUE(copiedTable.GetTablePosition());
    EXPECT_EQ(copiedTable.GetTableGrid()->GetWidth(1), 200);
    // The data stands at 9: the table takes 5 characters, as it has no row break here, and the
    // text 4.
    const Node* data = copy->GetChildNode(9, NODE_BINDATA);
    ASSERT_TRUE(data);
    EXPECT_EQ(static_cast<const BinDataNode*>(data)->GetData(), (std::vector<uint8_t>{1, 2, 3}));
}

TEST(WriteNodesTest, NotesDecideTheTypesOfTheirNodes) {
    EXPECT_EQ(NoteNode(Note::FOOTNOTE, 4, 0).GetNodeType(), NODE_FOOTNOTE_STORY);
    EXPECT_EQ(NoteNode(Note::ENDNOTE, 4, 0).GetNodeType(), NODE_ENDNOTE_STORY);
    Note footnote(1, Note::FOOTNOTE);
    Note endnote(2, Note::ENDNOTE);
    Note other(3, 3);
    // The reference takes its type from the note it has at the moment, so SetNote changes it. Kind
    // 3 is neither footnote nor endnote and gives NODE_NONE.
    NoteRefNode reference(0, &footnote, false);
    EXPECT_EQ(reference.GetNodeType(), NODE_FOOTNOTE_REF);
    reference.SetNote(&endnote);
    EXPECT_EQ(reference.GetNodeType(), NODE_ENDNOTE_REF);
    reference.SetNote(&other);
    EXPECT_EQ(reference.GetNodeType(), NODE_NONE);
    EXPECT_STREQ(NodeUtils::GetNodeName(NODE_ENDNOTE_REF), "NODE_ENDNOTE_REF");
    EXPECT_STREQ(NodeUtils::GetNodeName(NODE_SOFT_HYPHEN), "NODE_NONE");
    EXPECT_STREQ(NodeUtils::GetNodeName(NODE_RUN_MATH_PHANT + 1), "NODE_NONE");
}

TEST(WriteNodesTest, RowBreaksGiveLineFeeds) {
    BodyNode body(3, -1);
    body.Append(MakeTable(u"cell"), nullptr);
    body.Append(MakeParagraph(u"text", true), nullptr);
    std::u16string text;
    // The 11 characters are the cell's text and end at 0 to 4, the row break at 5, and the last
    // paragraph at 6 to 10. FillContents counts remaining down by what it adds.
    uint64_t remaining = body.GetSize();
    body.FillContents(text, 0, remaining);
    EXPECT_EQ(text, u"cell\n\ntext\n");
    EXPECT_EQ(remaining, 0u);
    text.clear();
    remaining = 2;
    body.FillContents(text, 5, remaining);
    EXPECT_EQ(text, u"\nt");
}

// Each test gets a fresh body, whose first section takes 17 characters, both paragraph ends
// included. The body owns section_, so the pointer holds only while a splice leaves that section
// in place.
class SpliceTest : public testing::Test {
protected:
    SpliceTest() {
        body_.Append(MakeParagraph(u"before", true), nullptr);
        body_.Append(MakeParagraph(u"012345678", true), nullptr);
        section_ = static_cast<SectionNode*>(body_.GetChildNode(0));
        auto* next = new SectionNode(4, 0);
        body_.Append(next, nullptr);
        next->Append(MakeParagraph(u"after", true), nullptr);
    }

    // Child 1 is the one to be spliced, so the position must lie in it. The content isn't deleted
    // here; the splice has to take it over.
    void InsertContent(std::vector<Node*> nodes, int position) {
        auto* content = new ContentNode(2, -1);
        for (Node* node : nodes)
            content->Append(node, nullptr);
        NodeUtils::InsertContentIntoParent(*section_, content, 1, position, nullptr);
    }

    // The text is that of the whole body, the outline that of the first section, so a splice that
    // spills into the second still shows in the text.
    void Expect(const std::u16string& text, const std::string& outline) const {
        EXPECT_EQ(GetLeafText(body_), text);
        EXPECT_EQ(Outline(*section_), outline);
        EXPECT_EQ(FindInconsistency(body_), "");
    }

    static constexpr int START = 7;  // of the second paragraph

    BodyNode body_{3, -1};
    SectionNode* section_;
};

TEST_F(SpliceTest, ATableGoesBeforeAParagraphOrCutsIt) {
    NodeUtils::InsertTableIntoParent(*section_, MakeTable(u"T"), 1, START);
    Expect(u"before\nT\n\n012345678\nafter\n", "9(13 10(11(12(13) 32)) 13)");
    // The first table moved the paragraph to child 2 and its start to 10, so position 13 lies
    // behind 012.
    NodeUtils::InsertTableIntoParent(*section_, MakeTable(u"U"), 2, START + 3 + 3);
    Expect(u"before\nT\n\n012\nU\n\n345678\nafter\n",
           "9(13 10(11(12(13) 32)) 13 10(11(12(13) 32)) 13)");
    // The front part gets an end of its own and takes 4 characters; the rest keeps the old end and
    // takes 7. Together that is one more than the 10 before.
    EXPECT_EQ(section_->GetChildNode(2)->GetSize(), 4u);
    EXPECT_EQ(section_->GetChildNode(4)->GetSize(), 7u);
}

// 0123 can't run on into a table, so it is closed as a paragraph. The last node has no end and
// flows into 45678.
TEST_F(SpliceTest, ContentThatBeginsWithATableCutsTheParagraph) {
    InsertContent({MakeTable(u"T"), MakeParagraph(u"whole", true), MakeParagraph(u"part", false)},
                  START + 4);
    Expect(u"before\n0123\nT\n\nwhole\npart45678\nafter\n", "9(13 13 10(11(12(13) 32)) 13 13)");
}

// Here no end is added: the one of the whole paragraph closes 01234, and the unfinished one goes
// on with 5678.
TEST_F(SpliceTest, ParagraphsContinueTheTextAroundThem) {
    InsertContent({MakeParagraph(u"whole", true), MakeParagraph(u"part", false)}, START + 5);
    Expect(u"before\n01234whole\npart5678\nafter\n", "9(13 13 13)");
    InsertContent({MakeTable(u"T")}, START);
    Expect(u"before\nT\n\n01234whole\npart5678\nafter\n", "9(13 10(11(12(13) 32)) 13 13)");
}

TEST_F(SpliceTest, FindsTablesAndSections) {
    auto* outer = MakeTable(u"outer");
    section_->Append(outer, nullptr);
    auto* cell = static_cast<CellNode*>(outer->GetChildNode(0, NODE_CELL));
    auto* inner = MakeTable(u"inner");
    cell->Append(inner, nullptr);
    // The outer table starts at 17 and the inner one at 23, behind the cell's first paragraph of 6
    // characters.
    const int outerStart = NodeUtils::GetAbsStart(*outer);
    const int innerStart = NodeUtils::GetAbsStart(*inner);
    EXPECT_EQ(NodeUtils::GetTableNode(body_, innerStart, 0), inner);
    EXPECT_EQ(NodeUtils::GetTableNode(body_, innerStart, 3), inner);
    // The third argument is a length. These 8 characters begin outside the inner table, so the
    // outer one, which holds them all, is found. Below, touching its first character is enough.
    EXPECT_EQ(NodeUtils::GetTableNode(body_, outerStart, innerStart - outerStart + 2), outer);
    EXPECT_EQ(NodeUtils::GetTableNode(body_, 0, outerStart + 1), outer);
    EXPECT_EQ(NodeUtils::GetTableNode(body_, 0, 5), nullptr);
    EXPECT_EQ(NodeUtils::GetTableDepth(inner->GetChildNode(0)), 2);
    // The section's start is found by going up from the node, so the inner table at 23 gives 0. A
    // section given itself counts as its own.
    EXPECT_EQ(NodeUtils::GetSectionStart(inner), 0);
    EXPECT_EQ(NodeUtils::GetSectionStart(body_.GetChildNode(1)),
              static_cast<int>(section_->GetSize()));
    EXPECT_EQ(NodeUtils::GetSectionStart(nullptr), 0);
}

}  // namespace
