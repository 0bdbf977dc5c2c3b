/*
 * Lays out documents whose headers and footers hold page number fields, and checks the copies of
 * such a story that the pages show. A story with fields like PAGE gets an instance for a page,
 * which is a story of its own in the document with that page's results; a story without numbers is
 * shown under its own id. The fixture builds stories and pages, and the tests then run a layout or
 * call the instance functions directly and compare results, story counts and offsets. Fields and
 * section properties have to be in place before the layout runs.
 */
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"

#include <chrono>
#include <limits>
#include <string>
#include <thread>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "support/EditedDocument.h"
#include "support/TestLayout.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextBoxNode.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SeparateFieldNode.h"
#include "write/model/nodes/ShapeNode.h"

using namespace qro_write_ctrl;
using qro_drawing::Shape;
using qro_write::NodeUtils;
using qro_write::SectionProperties;
using qro_write::Story;
using test_support::TestLayout;

namespace {

using Texts = std::vector<std::u16string>;

class HeaderFooterTest : public testing::Test {
protected:
    HeaderFooterTest() {
        // The format is added once and kept by its index, and a paragraph with it starts a new
        // page. The break of the very first paragraph leaves no empty page before it: 3 + 2 such
        // paragraphs make five pages in the first test.
        qro_text::ParagraphFormat format;
        format.SetPageBreakBefore(true);
        newPage_ = layout_.builder.Add(format);
    }

    // A story with an empty paragraph.
    Story& AddStory(int type) { return layout_.builder.AddStory(type, u""); }

    static qro_text::ParagraphNode& GetParagraph(const Story& story) {
        return static_cast<qro_text::ParagraphNode&>(*story.GetRootNode()->GetChildNode(0));
    }

    // Puts a field in front of what the story has.
    void AddField(Story& story, std::u16string_view instruction, bool hasResult = true) {
        // Built by hand as begin, instruction, separator, "?", end and paragraph break. The begin,
        // separator and end nodes are given the same Field, which is told of them in turn. Without
        // hasResult there is no separator, and the end follows the instruction directly.
        auto* field = new qro_write::Field;
        auto* begin = new qro_write::BeginFieldNode(0, field);
        auto* end = new qro_write::EndFieldNode(0, field);
        field->SetBeginNode(begin);
        field->SetEndNode(end);
        auto* paragraph = new qro_text::ParagraphNode(10, 4, -1);
        NodeUtils::AppendBeginFieldNode(*paragraph, *begin, nullptr);
        NodeUtils::AppendTextNode(*paragraph, instruction, nullptr, 0);
        if (hasResult) {
            auto* separator = new qro_write::SeparateFieldNode(0, field);
            field->SetSeparatorNode(separator);
            NodeUtils::AppendSeparateFieldNode(*paragraph, *separator, nullptr);
            NodeUtils::AppendTextNode(*paragraph, u"?", nullptr, 0);
        }
        NodeUtils::AppendEndFieldNode(*paragraph, *end, nullptr);
        NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, 0);
        // Index 0 puts the paragraph first, so fields added one after the other stand in reverse
        // order. Adding NUMPAGES and then PAGE gives PAGE, NUMPAGES, and the results the tests
        // expect follow that order.
        story.GetRootNode()->InsertChildNode(paragraph, 0);
        story.GetFieldManager().Add(field);
        story.GetFieldManager().UpdateFields();
    }

    void AddPages(int count) {
        for (int page = 0; page < count; ++page)
            layout_.builder.AddParagraph(u"text", newPage_);
    }

    // The results of a story's fields.
    static Texts GetResults(const Story& story) {
        Texts results;
        for (const qro_write::Field* field : story.GetFieldManager().GetAllFields()) {
            std::u16string& text = results.emplace_back();
            // Needs a field with a separator. With the separator at 20 and the end at 22 the
            // length is 1, read from 21. A field without one has -1 there, and the text from
            // offset 0 up to its end would be read instead.
            auto length = static_cast<uint64_t>(field->GetEndPos() - field->GetSeparatorPos() - 1);
            story.GetRootNode()->FillContents(text, field->GetSeparatorPos() + 1, length);
        }
        return results;
    }

    // The id of the story the page really shows: the footer's own where it is shared, otherwise
    // that of the page's copy. Pages count from 0, so PAGE shows 1 on page 0.
    int GetFooterId(int page) const {
        return layout_.GetPage(page).GetFooterInfo()->GetInstanceStoryId();
    }
    // Instances are kept beside the other stories of the document, so a copy is found by its id
    // like them, and GetStoryCount() counts copies too.
    const Story& GetFooter(int page) const { return *GetDocument().GetStory(GetFooterId(page)); }
    qro_write::Document& GetDocument() const { return *layout_.session.GetDocument(); }
    size_t GetStoryCount() const { return GetDocument().GetStories().size(); }

    TestLayout layout_;
    int newPage_ = -1;
};

}  // namespace

TEST_F(HeaderFooterTest, ShowsTheNumbersOfEachPage) {
    // Added from back to front, so a page shows PAGE, NUMPAGES, SECTIONPAGES. Page 2 is the last
    // of the first section: iii, 5, 3. Page 4 is the second one of the other section: v, 5, 2, as
    // PAGE counts on while SECTIONPAGES counts its own section.
    Story& footer = AddStory(qro_text::NODE_FOOTER);
    AddField(footer, u" SECTIONPAGES ");
    AddField(footer, u" NUMPAGES ");
    AddField(footer, u" PAGE \\* roman ");
    SectionProperties properties;
    properties.SetDefaultFooter(footer.GetId());
    layout_.builder.SetSectionProperties(properties);
    AddPages(3);
    layout_.builder.BeginSection(properties);
    AddPages(2);
    const size_t storyCount = GetStoryCount();

    // The document is laid out twice, with two budgets, and must show the same both times. Page 0
    // has to show 5 for NUMPAGES, although that count isn't known before the last page is made.
    for (const int budget : {-1, 1}) {
        layout_.session.GetDocumentView()->SetPageFlowLayout(nullptr);
        EXPECT_EQ(GetStoryCount(), storyCount);  // instances go with their pages
        layout_.session.GetHeaderFooterInstanceManager()->RemoveAllHeaderFooterPageStatus();
        // A call may return before the last page is done, so it is repeated until it answers
        // RESULT_END.
        while (layout_.Layout(budget) != RESULT_END) {
        }
        ASSERT_EQ(layout_.GetPageCount(), 5);
        EXPECT_EQ(GetResults(GetFooter(0)), (Texts{u"i", u"5", u"3"}));
        EXPECT_EQ(GetResults(GetFooter(2)), (Texts{u"iii", u"5", u"3"}));
        EXPECT_EQ(GetResults(GetFooter(4)), (Texts{u"v", u"5", u"2"}));
        // One copy for each of the five pages. A copy that was replaced during the layout must not
        // stay behind in the document.
        EXPECT_EQ(GetStoryCount(), storyCount + 5);
        EXPECT_EQ(getOriginalStoryId(layout_.session, GetFooterId(3)), footer.GetId());
        EXPECT_TRUE(GetFooter(3).GetCopiedInstance());
    }
}

// Many programs write page numbers so, and leave the result to whoever opens the file.
TEST_F(HeaderFooterTest, ShowsNumbersThatCameWithoutAResult) {
    Story& footer = AddStory(qro_text::NODE_FOOTER);
    AddField(footer, u"NUMPAGES", false);
    AddField(footer, u"PAGE", false);
    SectionProperties properties;
    properties.SetDefaultFooter(footer.GetId());
    layout_.builder.SetSectionProperties(properties);
    AddPages(2);
    layout_.Layout();
    EXPECT_EQ(GetResults(GetFooter(0)), (Texts{u"1", u"2"}));
    EXPECT_EQ(GetResults(GetFooter(1)), (Texts{u"2", u"2"}));

    // The document stays as it came, and the caret finds its place there.
    const qro_write::Field& field = *footer.GetFieldManager().GetAllFields().front();
    const qro_write::Field& shown = *GetFooter(1).GetFieldManager().GetAllFields().front();
    // The original still has no separator, for which -1 stands. The copy has gained a separator
    // and one digit, so the end of its first field lies two places further; that end and the place
    // behind it must both lead back.
    EXPECT_EQ(field.GetSeparatorPos(), -1);
    EXPECT_EQ(translateInstanceOffset(GetFooter(1), footer, shown.GetEndPos()), field.GetEndPos());
    EXPECT_EQ(translateInstanceOffset(GetFooter(1), footer, shown.GetEndPos() + 1),
              field.GetEndPos() + 1);
    // The copy is longer than the footer, so a shift added to the largest int would overflow. It
    // has to come through unchanged.
    constexpr int ENDLESS = std::numeric_limits<int>::max();
    EXPECT_EQ(translateInstanceOffset(footer, GetFooter(1), ENDLESS), ENDLESS);
}

TEST_F(HeaderFooterTest, SharesAStoryWithoutNumbers) {
    const Story& footer = layout_.builder.AddStory(qro_text::NODE_FOOTER, u"Draft");
    SectionProperties properties;
    properties.SetDefaultFooter(footer.GetId());
    layout_.builder.SetSectionProperties(properties);
    AddPages(3);
    layout_.Layout();
    EXPECT_EQ(GetFooterId(0), footer.GetId());
    EXPECT_EQ(GetFooterId(2), footer.GetId());
}

// The shape with the number stands in a group, behind another number that gets longer.
TEST_F(HeaderFooterTest, CopiesTextBoxesWithPageNumbers) {
    Story& footer = AddStory(qro_text::NODE_FOOTER);
    Story& textBox = AddStory(qro_text::NODE_TEXTBOX);
    AddField(textBox, u" PAGE ");
    qro_write::DrawingContainer& container =
        *GetDocument().GetDrawingGroupContainer().GetDrawingContainer(
            qro_write::DrawingGroupContainer::HEADER_FOOTER);
    // Only the group goes into the container, which then counts one shape. The child with the text
    // box must still be found by its id through the group.
    auto* child = container.Create(qro_drawing::ShapeValue::RECT, true, false);
    child->SetClientTextbox(new qro_write::WriteTextBox(textBox.GetId()));
    auto* group = new qro_drawing::GroupShape;
    group->SetShapeId(container.IncreaseLastShapeId());
    group->AddChild(child);
    container.AddShape(group, nullptr);
    auto* paragraph = new qro_text::ParagraphNode(2, 2, -1);
    footer.AddShapeNode(
        *NodeUtils::AppendShapeNode(*paragraph, nullptr, 0, group->GetShapeId(), nullptr), true);
    NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, 0);
    footer.GetRootNode()->InsertChildNode(paragraph, 0);
    // Stands in front of the shape's paragraph and has no result, so the copy gains a separator
    // and a digit there, and its shape lies at a later offset than the footer's.
    AddField(footer, u" PAGE ", false);
    const size_t storyCount = GetStoryCount();

    std::vector<const Story*> instances;
    for (const int page : {0, 1}) {
        bool copied = false;
        const Story* instance =
            updateHeaderFooterPageFields(layout_.session, footer.GetId(), page, copied);
        EXPECT_TRUE(copied);
        instances.push_back(instance);
        // No layout runs in this test, so the link from the instance to its footer is entered by
        // hand.
        layout_.session.GetHeaderFooterInstanceManager()->InsertHeaderFooterStoryIdInfo(
            instance->GetId(), footer.GetId());
    }
    // The footer's group and one copied group for each of the two instances; children aren't
    // counted.
    EXPECT_EQ(container.GetSize(), 3);
    EXPECT_EQ(container.FindShape(child->GetShapeId()), child);
    const auto* copy = static_cast<const qro_drawing::GroupShape*>(
        container.FindShape(instances[0]->GetShapeNodeList().front()->GetShapeId()));
    ASSERT_NE(copy, nullptr);
    ASSERT_NE(copy, group);
    const auto* copiedBox =
        static_cast<const qro_write::WriteTextBox*>(copy->GetChild(0)->GetClientTextbox());
    // The text is copied with the shape: the new box has its own story, which shows 1 for page 0,
    // is owned by the instance and points to the instance's shape node.
    const Story& copiedText = *GetDocument().GetStory(copiedBox->GetStoryId());
    EXPECT_EQ(GetResults(copiedText), (Texts{u"1"}));
    EXPECT_EQ(copiedText.GetOwnerStory(), instances[0]);
    EXPECT_EQ(static_cast<qro_text::TextBoxNode*>(copiedText.GetRootNode())->GetShapeNode(),
              instances[0]->GetShapeNodeList().front());

    // The caret in a copied text box keeps its instance in view.
    const int firstId = instances[0]->GetId();
    // While the caret is elsewhere, an instance is viewed as its footer. With the focus in its
    // copied box it keeps its own id, and the other instance still answers the footer's.
    EXPECT_EQ(getViewStoryId(layout_.session, firstId), footer.GetId());
    auto* range = new Range;
    range->storyId = copiedText.GetId();
    layout_.session.GetSelection().AddRange(range, true);
    EXPECT_EQ(getViewStoryId(layout_.session, firstId), firstId);
    EXPECT_EQ(getViewStoryId(layout_.session, instances[1]->GetId()), footer.GetId());

    for (const Story* instance : instances)
        deleteHeaderFooterInstance(layout_.session, instance->GetId());
    // An instance takes its text box story and its shape along when it goes: two stories each, and
    // of three shapes only the footer's group is left.
    EXPECT_EQ(GetStoryCount(), storyCount);
    EXPECT_EQ(container.GetSize(), 1);
}

// The copy with the caret is replaced when the last page is laid out.
TEST_F(HeaderFooterTest, KeepsTheCaretWhenThePageCountChanges) {
    test_support::EditedDocument document;
    Story& footer = document.builder.AddStory(qro_text::NODE_FOOTER, u"Draft");
    AddField(footer, u" NUMPAGES ");
    SectionProperties properties;
    properties.SetDefaultFooter(footer.GetId());
    document.builder.SetSectionProperties(properties);
    qro_text::ParagraphFormat newPage;
    newPage.SetPageBreakBefore(true);
    const int format = document.builder.Add(newPage);
    for (int page = 0; page < 60; ++page)
        document.builder.AddParagraph(u"text", format);
    document.Open();

    // The last offset is that of the closing paragraph break, so the caret stands right behind
    // "Draft" and typed letters join the word.
    const int end = static_cast<int>(footer.GetRootNode()->GetSize()) - 1;
    document.Select(end, end, footer.GetId());
    for (const std::u16string letter : {u"a", u"b", u"c"}) {
        // Copied and read anew for each letter, since the layout after the last one may have put
        // the caret into another story.
        const Range caret = *document.session.GetSelection().GetFocusRange();
        ASSERT_TRUE(document.Run(ActionId::REPLACE_TEXT, caret.start, caret.end, letter, 1,
                                 +TypedBreak::PARAGRAPH, false, true));
        while (document.session.GetLayoutThread().GetStatus() == LAYOUT_PROCESSING)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        const Range* focus = document.session.GetSelection().GetFocusRange();
        // A range alone isn't enough: its story must still be in the document, which a range left
        // on a replaced copy would fail.
        ASSERT_TRUE(focus && document.session.GetDocument()->GetStory(focus->storyId));
    }
    EXPECT_NE(document.GetText(footer.GetId()).find("Draftabc"), std::string::npos);
}

// What was selected or remembered in a header holds, however many digits a page's number has.
TEST_F(HeaderFooterTest, LeavesTheOriginalAsItIs) {
    Story& header = layout_.builder.AddStory(qro_text::NODE_HEADER, u"Draft");
    AddField(header, u" NUMPAGES ");
    AddField(header, u" PAGE \\* roman ");
    SectionProperties properties;
    properties.SetDefaultHeader(header.GetId());
    layout_.builder.SetSectionProperties(properties);
    AddPages(10);
    const int size = static_cast<int>(header.GetRootNode()->GetSize());
    layout_.Layout();
    EXPECT_EQ(static_cast<int>(header.GetRootNode()->GetSize()), size);
    EXPECT_EQ(GetResults(header), (Texts{u"?", u"?"}));

    constexpr int PAGE = 7;
    const int instanceId = layout_.GetPage(PAGE).GetHeaderInfo()->GetInstanceStoryId();
    const Story& instance = *GetDocument().GetStory(instanceId);
    EXPECT_EQ(GetResults(instance), (Texts{u"viii", u"10"}));
    // "Draft" stands behind both fields, "viii" in the first one.
    const int last = static_cast<int>(instance.GetRootNode()->GetSize()) - 1;
    const int result = instance.GetFieldManager().GetAllFields()[0]->GetSeparatorPos() + 1;
    // The results are "viii" and "10" against two question marks, so the copy is 3 + 1 = 4 longer,
    // and offsets behind both fields differ by 4. Offset 3 within "viii" has no counterpart in the
    // single "?" and is held to 1, the end of that result.
    const std::pair<int, int> offsets[] = {
        {0, 0}, {last, size - 1}, {last - 4, size - 5}, {result + 3, result + 1}};
    for (const auto& [shown, original] : offsets) {
        auto* range = new Range;
        range->storyId = instanceId;
        range->start = range->end = shown;
        WriteSelection selection;
        selection.AddRange(range, true);
        selection.SetAdjacentPageIndex(PAGE);
        adjustHeaderFooterInstanceToOriginalStoryId(layout_.session, selection);
        EXPECT_EQ(selection.GetFocusRange()->storyId, header.GetId());
        EXPECT_EQ(selection.GetFocusRange()->start, original) << shown;
    }

    const auto findCaret = [&](int storyId, int offset) {
        M2VParam query(layout_.session, storyId, offset, true);
        layout_.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, PAGE, true);
        EXPECT_TRUE(query.IsSuccess());
        return query.caretRect.x;
    };
    // Both offsets stand before the "a" of "Draft". Asked about the header, the page must answer
    // with the place in the copy it shows.
    EXPECT_EQ(findCaret(header.GetId(), size - 4), findCaret(instanceId, last - 3));
}
