/*
 * Checks that confirming a format dialog writes only the values that differ from those it was
 * opened with, for paragraphs, characters, pages, tables and cells. A test reads a status at the
 * selection, changes a field or none, and hands the whole status back through one of the Confirm
 * overloads. These go through Run, which also checks the history: either a new step that can be
 * reversed, or an untouched document. The selection isn't passed along, so a status has to be
 * confirmed while what it was read from is still selected.
 */
#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/queries/TableStatus.h"
#include "write/ctrl/queries/ViewQueries.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

using namespace qro_write_ctrl;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::SectionProperties;

namespace {

// A dialog shows what it reads at the selection, and gives back all of it with what was changed.
class DialogTest : public testing::Test {
protected:
    // Selects, then refreshes the context by hand, so that the status belongs to this selection.
    // It is returned by value, and a test can change fields in it like a user in the dialog.
    WriteFormatStatus Read(int start, int end) {
        document.Select(start, end);
        FormatContext& context = document.session.GetFormatContext();
        context.Refresh(*document.session.GetDocument(), document.session.GetSelection());
        return context.GetStatus();
    }
    // A change can be undone; confirming without one is no step of the history.
    template <typename... Values>
    bool Run(unsigned int actionId, const Values&... values) {
        // Taken before the action, because only the number of undo steps tells afterwards which of
        // the two checks applies.
        const std::string before = document.Describe();
        const int count = GetUndoCount();
        const bool done = document.Run(actionId, values...);
        if (GetUndoCount() > count)
            document.ExpectReversible(before);
        else
            EXPECT_EQ(document.Describe(), before);
        // The result of the action, not whether something changed: confirming an unchanged
        // paragraph gives true, an unchanged table false.
        return done;
    }
    bool Confirm(const ParagraphFormatStatus& status) {
        return Run(ActionId::CHANGE_PARAGRAPH_FORMAT, &status);
    }
    bool Confirm(const RunFormatStatus& status) {
        return Run(ActionId::CHANGE_RUN_FORMAT, &status);
    }
    // Size, direction and top margin are given by the caller; the other distances come from page,
    // as fields that the user left alone. The action takes lengths as floats.
    bool Confirm(const SectionProperties& page, bool portrait, int width, int height, int top) {
        const auto twips = [](int length) { return static_cast<float>(length); };
        return Run(ActionId::CHANGE_PAGE_INFO, twips(width), twips(height), portrait, twips(top),
                   twips(page.GetLeftMargin()), twips(page.GetBottomMargin()),
                   twips(page.GetRightMargin()), twips(page.GetHeaderDistance()),
                   twips(page.GetFooterDistance()), twips(page.GetGutter()), false);
    }
    bool Confirm(const TableFormatStatus& table) {
        return Run(ActionId::CHANGE_TABLE_PROPERTIES, &table);
    }
    // Either only the cells, or what the table gives to all of them.
    bool Confirm(const CellFormatStatus& cell) {
        // A typed null pointer, since a plain nullptr would be deduced as std::nullptr_t by Run
        // and not as a pointer to a status.
        const TableFormatStatus* table = nullptr;
        return Run(ActionId::CHANGE_CELL_OPTIONS, false, table, &cell);
    }
    bool ConfirmForAllCells(const TableFormatStatus& table) {
        const CellFormatStatus* cell = nullptr;
        return Run(ActionId::CHANGE_TABLE_OPTIONS, true, &table, cell);
    }
    int GetUndoCount() { return document.session.GetUndoManager().GetUndoCount(); }
    const qro_write::Story& GetBody() { return *document.session.GetDocument()->GetMainStory(); }
    // A negative index means that the paragraph has no format of its own, and gives the defaults.
    // The index is looked up at each call, so the result is right after a change too.
    ParagraphFormat GetParagraphFormat(int position) {
        const int format = GetParagraphNode(GetBody(), position)->GetFormatIndex();
        const auto& formats = document.session.GetDocument()->GetFormatManager();
        return format < 0 ? ParagraphFormat() : *formats.GetParagraphFormats().Get(format);
    }
    // The index counts the children of the root node, which must be sections here, as the cast
    // doesn't check it.
    const SectionProperties& GetSection(int index) {
        return *static_cast<const qro_write::SectionNode*>(
                    GetBody().GetRootNode()->GetChildNode(index))
                    ->GetSectionProperties();
    }

    test_support::EditedDocument document;
};

TEST_F(DialogTest, KeepsTheHangingIndentsOfParagraphs) {
    ParagraphFormat hanging;
    hanging.SetLeft(360);
    hanging.SetHanging(360);
    document.builder.AddParagraph(u"plain");
    document.builder.AddParagraph(u"item", document.builder.Add(hanging));
    document.Open();
    // "plain" and its mark take 0 to 5, so "item" starts at 6 and 0 to 11 selects both paragraphs.
    const int item = 6;

    ParagraphFormatStatus status = Read(0, 11).paragraph;
    // The status shows the first paragraph; the 360 of the second is a difference that confirming
    // must not level out.
    EXPECT_EQ(status.left, 0);
    EXPECT_TRUE(Confirm(status));
    EXPECT_EQ(GetUndoCount(), 0);
    status.spacingAfter = 120;
    EXPECT_TRUE(Confirm(status));
    EXPECT_EQ(GetParagraphFormat(item).GetLeft(), 360);
    EXPECT_EQ(GetParagraphFormat(item).GetSpacingAfter(), 120);

    status.left = 500;
    EXPECT_TRUE(Confirm(status));
    EXPECT_EQ(GetParagraphFormat(0).GetLeft(), 500);
    // The second paragraph moves with the first: 360 + 500 = 860. With its hanging indent of 360
    // kept, its first line starts at 860 - 360 = 500, in line with the plain paragraph.
    EXPECT_EQ(GetParagraphFormat(item).GetLeft(), 860);
    EXPECT_EQ(GetParagraphFormat(item).GetHanging(), 360);

    status = Read(0, 11).paragraph;
    status.firstLine = 100;
    EXPECT_TRUE(Confirm(status));
    status = Read(0, 11).paragraph;
    EXPECT_EQ(status.left, 500);
    EXPECT_EQ(status.firstLine, 100);
}

// A paragraph can have its spacing as a length, as automatic or in lines. The dialog hands back
// all its fields, and those not touched must not turn the other two kinds into plain lengths.
TEST_F(DialogTest, KeepsAutomaticSpacingAndThatInLines) {
    ParagraphFormat format;
    format.SetSpacingBefore(100);
    format.SetSpacingBeforeAuto(true);
    format.SetSpacingAfter(100);
    format.SetSpacingAfterLines(50);
    document.builder.AddParagraph(u"from the web", document.builder.Add(format));
    document.Open();

    ParagraphFormatStatus status = Read(3, 3).paragraph;
    status.align = 1;
    EXPECT_TRUE(Confirm(status));
    EXPECT_TRUE(GetParagraphFormat(0).GetSpacingBeforeAuto());
    EXPECT_EQ(GetParagraphFormat(0).GetSpacingAfterLines(), 50);
    status.spacingBefore = 200;
    EXPECT_TRUE(Confirm(status));
    // A length that is typed replaces the automatic spacing, or it would have no effect. The
    // spacing after wasn't touched and stays in lines.
    EXPECT_FALSE(GetParagraphFormat(0).GetSpacingBeforeAuto());
    EXPECT_EQ(GetParagraphFormat(0).GetSpacingBefore(), 200);
    EXPECT_EQ(GetParagraphFormat(0).GetSpacingAfterLines(), 50);
}

// Positions: "15 m" is at 0 to 3, the raised "2" at 4 and its mark at 5. The empty line is only
// its mark at 6, with size 4, and "more" starts at 7.
TEST_F(DialogTest, ChangesOnlyWhatDiffersInCharacters) {
    RunFormat raised;
    raised.SetVertAlign(1);
    RunFormat small;
    small.SetSize(4);
    document.builder.BeginParagraph();
    document.builder.AddText(u"15 m");
    document.builder.AddText(u"2", document.builder.Add(raised));
    document.builder.EndParagraph();
    document.builder.BeginParagraph();
    document.builder.EndParagraph(document.builder.Add(small));
    document.builder.AddParagraph(u"more");
    document.Open();

    // The caret stands between the "m" and the raised "2", two runs with different formats.
    RunFormatStatus status = Read(4, 4).run;
    EXPECT_TRUE(Confirm(status));
    EXPECT_EQ(GetUndoCount(), 0);
    status.bold = 1;
    EXPECT_TRUE(Confirm(status));
    // The "2" is still raised, although bold was set from a caret and has reached both "m" and
    // "2", the text at 3 to 5.
    EXPECT_EQ(Read(4, 5).run.vertAlign, 1);
    EXPECT_EQ(Read(3, 5).run.bold, 1);

    status = Read(0, 11).run;
    status.italic = 1;
    EXPECT_TRUE(Confirm(status));
    // The selection spans several runs, and only italic was changed. The size shown in the dialog
    // must not be written to the mark of the empty line.
    EXPECT_EQ(Read(6, 6).run.fontSize, 4) << "of the empty line";
    EXPECT_EQ(Read(6, 6).run.italic, 1);
}

TEST_F(DialogTest, ChangesOnlyWhatDiffersInPages) {
    SectionProperties upright;
    upright.SetPageWidth(10000);
    upright.SetPageHeight(15000);
    upright.SetTopMargin(1000);
    // A copy of the upright page, turned on its side: width and height are swapped, the top margin
    // is shared and only the left margin differs.
    SectionProperties wide = upright;
    wide.SetPortrait(false);
    wide.SetPageWidth(15000);
    wide.SetPageHeight(10000);
    wide.SetLeftMargin(2000);
    document.builder.SetSectionProperties(upright);
    document.builder.AddParagraph(u"one");
    document.builder.BeginSection(wide);
    document.builder.AddParagraph(u"two");
    document.Open();
    const int end = static_cast<int>(GetBody().GetRootNode()->GetSize());

    document.Select(0, end);
    // A copy, so it keeps the margins the dialog was opened with while the sections change below.
    SectionProperties page = *getActiveSectionProperties(document.session);
    EXPECT_TRUE(Confirm(page, true, 10000, 15000, 1000));
    EXPECT_EQ(GetUndoCount(), 0);
    EXPECT_TRUE(Confirm(page, true, 10000, 15000, 700));
    // Only the top margin differs from what was shown, so both sections get it and the second
    // keeps its size, direction and left margin.
    for (const int index : {0, 1})
        EXPECT_EQ(GetSection(index).GetTopMargin(), 700);
    EXPECT_EQ(GetSection(1).GetPageWidth(), 15000);
    EXPECT_FALSE(GetSection(1).GetPortrait());
    EXPECT_EQ(GetSection(1).GetLeftMargin(), 2000);

    // Other paper lies as each section has it, until the dialog turns it.
    EXPECT_TRUE(Confirm(page, true, 11000, 16000, 700));
    EXPECT_EQ(GetSection(0).GetPageWidth(), 11000);
    // The new paper is 11000 by 16000. The direction wasn't changed, so the second section stays
    // wide and gets the longer side, 16000, as its width.
    EXPECT_EQ(GetSection(1).GetPageWidth(), 16000);
    // Here the direction differs from that of the first section, so both end up wide with 16000.
    EXPECT_TRUE(Confirm(page, false, 16000, 11000, 700));
    EXPECT_EQ(GetSection(0).GetPageWidth(), 16000);
    EXPECT_EQ(GetSection(1).GetPageWidth(), 16000);
    // A page without width is refused, and Run checks that the document stays as it was.
    EXPECT_FALSE(Confirm(page, true, 0, 11000, 700));
}

// What a table or a cell doesn't say itself goes on coming from its style, or from the table.
TEST_F(DialogTest, ChangesOnlyWhatDiffersInTables) {
    qro_write::CellFormat own;
    // The first value is the left margin, as the comparison further down shows: setting left to
    // 200 changes only that one.
    own.SetMargins({50, 10, 80, 0});
    document.builder.BeginTable(-1, {2000, 2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"a");
    document.builder.AddCell(u"b", document.builder.Add(own));
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    const auto& formats = document.session.GetDocument()->GetFormatManager();
    const auto& table = static_cast<const qro_write::TableNode&>(
        *GetBody().GetRootNode()->GetChildNode(0, qro_text::NODE_TABLE, false));
    // Both lambdas look the format up again at every call, as a change can give the node another
    // format index.
    const auto getTable = [&] { return *formats.GetTableFormats().Get(table.GetFormatIndex()); };
    const auto getCell = [&](int position) {
        const int format = GetBody()
                               .GetRootNode()
                               ->GetChildNode(position, qro_text::NODE_CELL, false)
                               ->GetFormatIndex();
        return format < 0 ? qro_write::CellFormat() : *formats.GetCellFormats().Get(format);
    };

    document.Select(0, 0);
    TableFormatStatus status = *getTableFormatStatus(document.session);
    // Unlike paragraphs, an unchanged table is reported as not done.
    EXPECT_FALSE(Confirm(status));
    ConfirmForAllCells(status);
    EXPECT_EQ(GetUndoCount(), 0);
    status.tcMarTop = 40;
    status.indent = 300;
    EXPECT_TRUE(Confirm(status));
    EXPECT_EQ(getTable().GetMargins().GetTop(), 40);
    // The dialog also showed a left margin and an alignment, but the table didn't set them itself.
    // Writing them would cut it off from later changes to its style.
    EXPECT_FALSE(getTable().GetMargins().HasLeft());
    EXPECT_EQ(getTable().GetIndent(), 300);
    EXPECT_FALSE(getTable().HasLogicalAlign());

    // Both cells: one has margins of its own.
    document.Select(0, 5);
    // Set after Select, to make it a selection of cells instead of text.
    document.session.GetSelection().SetType(WriteSelection::TABLE);
    // The change to the table is already in the history, so the count is compared with this and
    // not with 0.
    const int count = GetUndoCount();
    CellFormatStatus cells = *getCellFormatStatus(document.session);
    Confirm(cells);
    EXPECT_EQ(GetUndoCount(), count);
    cells.tcMarLeft = 200;
    EXPECT_TRUE(Confirm(cells));
    EXPECT_EQ(getCell(0).GetMargins().GetLeft(), 200);
    EXPECT_FALSE(getCell(0).GetMargins().HasRight());
    // The margins of the two cells differ, and only left was changed. The second cell goes from
    // 50, 10, 80, 0 to 200, 10, 80, 0, while the first gets a left margin and nothing else.
    EXPECT_EQ(getCell(2).GetMargins(), qro_write::Margins(200, 10, 80, 0));
    EXPECT_FALSE(getCell(2).HasNoWrap());
    cells.cellMarginEnabled = false;
    EXPECT_TRUE(Confirm(cells));
    // Switching the cell's margins off removes them altogether, so that those of the table apply
    // again.
    EXPECT_FALSE(getCell(2).HasMargins());
}

// Several sections may share a page, and just after an edit some pages are missing.
TEST_F(DialogTest, ShowsThePagesOfTheSelectedSection) {
    SectionProperties narrow;
    narrow.SetLeftMargin(500);
    SectionProperties wide = narrow;
    wide.SetLeftMargin(2000);
    // Continuous, so the second section begins on the page of the first. The page alone can't tell
    // which section is selected.
    wide.SetSectionType(SectionProperties::CONTINUOUS);
    document.builder.SetSectionProperties(narrow);
    document.builder.AddParagraph(u"one");
    document.builder.BeginSection(wide);
    document.builder.AddParagraph(u"two");
    document.Open();
    document.Select(1, 1);
    EXPECT_EQ(getActiveSectionProperties(document.session)->GetLeftMargin(), 500);
    document.Select(7, 7);
    EXPECT_EQ(getActiveSectionProperties(document.session)->GetLeftMargin(), 2000);
    EXPECT_TRUE(document.Run(ActionId::REMOVE_SELECTION));
    // With the selection removed, the properties of the first section are given instead of none.
    EXPECT_EQ(getActiveSectionProperties(document.session)->GetLeftMargin(), 500);
}

}  // namespace
