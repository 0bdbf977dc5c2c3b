/*
 * Runs edits on an opened document and checks what they leave in the undo history, the selection,
 * the pages and the host's events. A test fills the document through its builder, opens it, stores
 * a lambda in TestEdit::edit and runs TestEdit::ID; the handler then calls the lambda with an
 * EditScope, and its result decides whether the changes stay. The lambdas pass scope.GetEdit() to
 * the editing functions, so that their changes can be taken back. Some tests run ordinary actions
 * such as REMOVE_TEXT instead. Many compare the pages with those of a fresh layout.
 */
#include "write/ctrl/editing/edits/EditScope.h"

#include <functional>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "common/JCValue.h"
#include "ctrl/actions/EventCodes.h"
#include "platform/NativeMemoryChecker.h"
#include "support/EditedDocument.h"
#include "support/RandomEditor.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/fields/PageFields.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/styles/NumberingManager.h"

using namespace qro_write_ctrl;
using test_support::EditedDocument;
using test_support::HostEvent;

namespace {

// A command that does what the test says.
class TestEdit : public EditAction<> {
public:
    using EditAction::EditAction;
    // The handler finds commands by this number, so it has to differ from the ids of the other
    // actions.
    static constexpr unsigned int ID = 999001;
    // Static, because the handler makes the command object and a test can't reach it. Many lambdas
    // capture locals by reference and are of no use once their test has ended, so a test stores
    // its own before it runs the command.
    static inline std::function<bool(EditScope&)> edit;

    // An empty function would throw std::bad_function_call here. With true the changes stay, with
    // false they are taken back together with the selection.
    bool Edit(EditScope& scope) override { return edit(scope); }
};

// Refuses memory whatever the size asked for, so that the layout behaves as on a full device. The
// override can be private because it is called through the base class.
class FullMemory : public qro_base::IMemoryChecker {
    bool CanAlloc(size_t /*bytes*/) override { return false; }
};

class EditScopeTest : public testing::Test {
protected:
    // The context returns a more general handler, hence the cast to the one that has Register.
    // Without the registration, Run would find no command under the id.
    EditScopeTest() {
        static_cast<WriteActionHandler&>(
            *document.interface.GetActionContext(0)->GetActionHandler())
            .Register<TestEdit>(TestEdit::ID);
    }

    // Puts text into the form that insertContentsTo takes, and hands over its ownership. With
    // closed false the letters join the paragraph at the place; with true they come as a paragraph
    // of their own.
    static std::unique_ptr<qro_text::CompositeNode> MakeText(std::u16string_view text,
                                                             bool closed = false) {
        return std::unique_ptr<qro_text::CompositeNode>(
            qro_text::NodeUtils::CreateParagraphNode(text, closed, 0, -1));
    }

    EditedDocument document;
};

// Two changes and a new caret make one undo step. Undo has to select 4 to 7 again, as before the
// command, and a second undo has to find nothing.
TEST_F(EditScopeTest, RecordsAChangeWithItsSelection) {
    document.builder.AddParagraph(u"one two");
    document.Open();
    document.Select(4, 7);
    // Drops the events of opening and selecting, so that the one awaited below comes from the
    // command.
    document.interface.notifier.Take();
    TestEdit::edit = [&](EditScope& scope) {
        // Takes "two", places 4 to 6, out of "one two"; the "2" then goes to place 4, the end of
        // "one ". The order matters: had the "2" been inserted first, the removal would have met
        // "2tw".
        EXPECT_TRUE(RemoveNodes(scope.GetSession(), -1, 4, 3, &scope.GetEdit()));
        EXPECT_TRUE(insertContentsTo(scope.GetSession(), -1, 4, MakeText(u"2"), &scope.GetEdit()));
        // The selection that the command leaves behind: 5 is the place after the "2". The old
        // range must have been kept before this line runs, or undo couldn't return to it.
        document.Select(5, 5);
        scope.NotifyLater(qro_ctrl::EventCode::TABLE_CHANGED, 3, 4);
        return true;
    };
    EXPECT_TRUE(document.RunReversibly(TestEdit::ID));
    EXPECT_EQ(document.GetText(), "one 2\n");
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, 5);
    EXPECT_EQ(document.session.GetUndoManager().GetUndoCount(), 1);
    EXPECT_TRUE(document.interface.notifier.WaitFor(qro_ctrl::EventCode::TABLE_CHANGED,
                                                    document.session.GetDocumentId()));

    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 4);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, 7);
    EXPECT_FALSE(document.Run(ActionId::UNDO, 1, true));
}

// The command has already removed "one " and moved the selection when it returns false. Text,
// caret and undo history must then look as if it had never run.
TEST_F(EditScopeTest, TakesBackWhatACommandGivesUp) {
    document.builder.AddParagraph(u"one two");
    document.Open();
    document.Select(2, 2);
    const std::string before = document.Describe();
    TestEdit::edit = [&](EditScope& scope) {
        EXPECT_TRUE(RemoveNodes(scope.GetSession(), -1, 0, 4, &scope.GetEdit()));
        document.Select(0, 1);
        return false;
    };
    EXPECT_FALSE(document.Run(TestEdit::ID));
    EXPECT_EQ(document.Describe(), before);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end, 2);
    EXPECT_FALSE(document.session.GetUndoManager().CanUndo());
}

// The caret stands in the copy that a page shows, behind the page's number.
TEST_F(EditScopeTest, EditsAHeaderThroughItsPage) {
    // The story holds "page", the number and " end". Pages show copies of it with the number
    // filled in. An edit has to go to the story, because the copies are made from it.
    qro_write::Story& header = document.builder.AddStory(qro_text::NODE_HEADER, u"page");
    auto& paragraph = static_cast<qro_text::ParagraphNode&>(*header.GetRootNode()->GetChildNode(0));
    insertPageFieldToHeaderFooter(*document.session.GetDocument(), header, paragraph, 0, 0);
    qro_text::NodeUtils::AppendTextNode(paragraph, u" end", nullptr, 0);
    qro_write::SectionProperties section;
    section.SetDefaultHeader(header.GetId());
    document.builder.SetSectionProperties(section);
    // Long paragraphs, to get enough pages for a number with two digits. The ASSERT_GT below stops
    // the test if there are too few.
    for (int page = 0; page < 12; ++page)
        document.builder.AddParagraph(std::u16string(4000, u'x'));
    document.Open();
    // Asked again after the edit, since a new layout of the page replaces its copy and the old id
    // may be gone.
    const auto getInstance = [this](int page) {
        return document.session.GetDocumentView()
            ->GetPageFlowLayout()
            ->GetPage(page)
            ->GetHeaderInfo()
            ->GetInstanceStoryId();
    };
    // Indexes start at 0, so index 9 shows "10". The length of the number shifts what stands
    // behind it, so a place in the copy needn't be the same place in the story.
    constexpr int PAGE = 9;  // whose number has two digits
    ASSERT_GT(document.session.GetDocumentView()->GetPageCount(), PAGE);
    const int place = static_cast<int>(document.GetText(getInstance(PAGE)).find(" end"));
    document.Select(place, place, getInstance(PAGE));
    // Several pages show the same header, so the selection also has to know on which of them the
    // caret is.
    document.session.GetSelection().SetAdjacentPageIndex(PAGE);
    TestEdit::edit = [&](EditScope& scope) {
        // Within the command the selection refers to the story: the caret's story and place have
        // been turned from those of the copy into those of the header. Inserting at the place in
        // the copy could miss the gap before " end".
        const Range focus = *scope.GetSession().GetSelection().GetFocusRange();
        EXPECT_EQ(focus.storyId, header.GetId());
        return insertContentsTo(scope.GetSession(), focus.storyId, focus.start, MakeText(u" new"),
                                &scope.GetEdit());
    };
    EXPECT_TRUE(document.Run(TestEdit::ID));
    const std::string text = document.GetText(getInstance(PAGE));
    EXPECT_NE(text.find("10"), text.npos);
    EXPECT_NE(text.find(" new end"), text.npos);
    // After the command the caret is in the page's copy again. Its place is the old one, because
    // the new text went in behind it.
    const Range& focus = *document.session.GetSelection().GetFocusRange();
    EXPECT_EQ(focus.storyId, getInstance(PAGE));
    EXPECT_EQ(focus.start, place);
}

// Only the lines that differ are drawn again while the paragraph keeps its size.
TEST_F(EditScopeTest, TellsWhichLinesHaveChanged) {
    // The first piece has 19 characters and the loop adds it six more times, which gives 133. Four
    // of these make a paragraph of 532, so that place 500 is on a later line than place 2.
    std::u16string line = u"some words of text ";
    for (int index = 0; index < 6; ++index)
        line += line.substr(0, 19);
    document.builder.AddParagraph(line + line + line + line);
    document.builder.AddParagraph(u"next");
    document.Open();
    // Types at a place and returns what the view wants drawn again. An empty rectangle means that
    // the change can't be confined to lines, as the closed paragraph at the end must show. The
    // inner lambda copies its values, since it stays in TestEdit::edit after this one has
    // returned.
    const auto type = [&](int place, std::u16string_view text, bool closed) {
        TestEdit::edit = [=](EditScope& scope) {
            return insertContentsTo(scope.GetSession(), -1, place, MakeText(text, closed),
                                    &scope.GetEdit());
        };
        document.Select(place, place);
        EXPECT_TRUE(document.Run(TestEdit::ID));
        return document.session.GetDocumentView()->GetModifiedRectangle();
    };
    const qro_graphics::Rect first = type(2, u"i", false);
    const qro_graphics::Rect late = type(500, u"i", false);
    EXPECT_GT(first.height, 0);
    EXPECT_GT(late.y, first.y);
    EXPECT_LT(late.height, first.height + late.y - first.y);
    // A new paragraph moves all that follows.
    EXPECT_EQ(type(200, u"i", true), qro_graphics::Rect());
}

// The layout of a table stays when text before it goes.
TEST_F(EditScopeTest, CellsStayJustifiedBehindTheirTab) {
    document.builder.AddParagraph(u"some text before the table");
    qro_text::ParagraphFormat justified;
    justified.SetLogicalAlign(qro_common::JCValue::BOTH);
    // The cell is narrow enough to break the text. The last line of a justified paragraph isn't
    // stretched, so a text of one line would show nothing.
    document.builder.BeginTable(-1, {3000});
    document.builder.BeginRow();
    document.builder.BeginCell();
    document.builder.AddParagraph(u"1\tsome words that fill more than a line of the cell",
                                  document.builder.Add(justified));
    document.builder.EndCell();
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    // Places 0 to 19 are "some text before the". What is left is " table", so the table still has
    // a paragraph before it.
    document.Select(0, 20);
    EXPECT_TRUE(document.Run(ActionId::REMOVE_TEXT));
    document.ExpectFreshPages();
}

// A picture that moves with its letter also stands beside lines of other paragraphs.
TEST_F(EditScopeTest, MovedPicturesAreNoChangeOfLines) {
    // Its offset of 2000 from the top of the paragraph puts the shape down beside the long
    // paragraph that follows. Moving it sideways therefore changes the lines of a paragraph that
    // wasn't edited.
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    position.SetHorizontalRelativeFrom(qro_write::AnchorValue::CHARACTER);
    position.SetVerticalRelativeFrom(qro_write::AnchorValue::PARAGRAPH);
    position.SetYOffset(2000);
    document.builder.BeginParagraph();
    document.builder.AddText(u"word");
    document.builder.AddShape(1000, 1000, &position);
    document.builder.EndParagraph();
    document.builder.AddParagraph(std::u16string(4000, u'x'));
    document.Open();
    // Place 4 is between "word" and the shape, place 0 in front of both. Either insertion moves
    // the letter at which the shape hangs.
    for (const int place : {4, 0}) {
        TestEdit::edit = [=](EditScope& scope) {
            return insertContentsTo(scope.GetSession(), -1, place, MakeText(u"more", false),
                                    &scope.GetEdit());
        };
        document.Select(place, place);
        EXPECT_TRUE(document.Run(TestEdit::ID));
        EXPECT_EQ(document.session.GetDocumentView()->GetModifiedRectangle(), qro_graphics::Rect());
    }
}

// The foot of the page is drawn again with the text whose note is another now.
TEST_F(EditScopeTest, OtherNotesAreNoChangeOfLines) {
    // "a" is at 0, the first note at 1, "b" at 2 and the second note at 3. Copying 1 to 2 and
    // pasting over 3 to 4 puts a copy of the note "one" where "two" was.
    document.builder.BeginParagraph();
    document.builder.AddText(u"a");
    document.builder.AddFootnote(u"one");
    document.builder.AddText(u"b");
    document.builder.AddFootnote(u"two");
    document.builder.EndParagraph();
    document.Open();
    document.Select(1, 2);
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    document.Select(3, 4);
    const int source = PasteContents::COPIED;
    EXPECT_TRUE(document.Run(ActionId::PASTE_CONTENTS, &source));
    const WriteDocumentView& view = *document.session.GetDocumentView();
    // The line has a note at the same place as before. Drawing just that line again would leave
    // the old note's text at the foot of the page, so the view must name no lines, neither here
    // nor after the undo.
    EXPECT_EQ(view.GetModifiedRectangle(), qro_graphics::Rect());
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_EQ(view.GetModifiedRectangle(), qro_graphics::Rect());
}

// The visible pages follow. The host hears why the others don't.
TEST_F(EditScopeTest, KeepsToTheVisiblePagesWithoutMemory) {
    document.builder.AddParagraph(u"some text");
    // Runs a removal and returns the codes of the events that it caused. The first Take clears
    // earlier events, which would otherwise be counted too.
    const auto edit = [&](int start, int length) {
        TestEdit::edit = [=](EditScope& scope) {
            return RemoveNodes(scope.GetSession(), -1, start, length, &scope.GetEdit());
        };
        document.interface.notifier.Take();
        EXPECT_TRUE(document.Run(TestEdit::ID));
        std::vector<int> codes;
        for (const HostEvent& event : document.interface.notifier.Take())
            codes.push_back(event.code);
        return codes;
    };
    for (int page = 0; page < 12; ++page)
        document.builder.AddParagraph(std::u16string(4000, u'x'));
    document.Open();
    // The match is at place 5. The first edit removes the five characters before it, after which a
    // kept match would point to the wrong letters.
    EXPECT_TRUE(document.Run(ActionId::FIND, std::u16string(u"text"), false, false, 0));
    ASSERT_TRUE(document.session.GetFindContext());

    using qro_ctrl::EventCode;
    // The environment is shared by the whole process. The native checker is put back at the end,
    // or later tests would run without memory.
    qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    environment.SetMemoryChecker(new FullMemory);
    EXPECT_THAT(edit(0, 5),
                testing::AllOf(testing::Contains(EventCode::MEMORY_SHORT),
                               testing::Not(testing::Contains(EventCode::CONTENT_LAID_OUT))));
    EXPECT_LT(document.session.GetDocumentView()->GetPageCount(), 12);
    // Its match has moved.
    EXPECT_FALSE(document.session.GetFindContext());

    // Another document that goes makes room for them.
    const int pageCount = document.session.GetDocumentView()->GetPageCount();
    // Memory must be there again before the other document closes, since closing is what makes
    // this one's layout go on.
    environment.SetMemoryChecker(new qro_ni::NativeMemoryChecker);
    const unsigned int other = qro_ctrl::ActionContext::NextDocumentId();
    document.interface.GetActionContext(0)->AddDocumentSession(other, "", new qro_write::Document);
    document.interface.Close(0, static_cast<int>(other));
    // The layout goes on in the background, so the pages are counted once its end has been
    // reported.
    EXPECT_TRUE(document.interface.notifier.WaitFor(
        EventCode::LAYOUT_ENDED, static_cast<int>(document.session.GetDocumentId())));
    EXPECT_GT(document.session.GetDocumentView()->GetPageCount(), pageCount);
    environment.SetMemoryChecker(new FullMemory);
    // The body had 10 + 12 * 4001 = 48022 characters, 48017 after the first edit. Taking 48002
    // from place 5 leaves 15: "text" and nine x, each with its paragraph end. So little text can
    // be laid out to its end without memory.
    EXPECT_THAT(edit(5, 12 * 4001 - 10),
                testing::IsSupersetOf({EventCode::MEMORY_SHORT, EventCode::CONTENT_LAID_OUT}));
    environment.SetMemoryChecker(new qro_ni::NativeMemoryChecker);
}

// Its page makes a new copy whenever it is laid out, also in the background.
TEST_F(EditScopeTest, TheCaretStaysInAHeaderWhoseCopyGoes) {
    qro_write::Story& header = document.builder.AddStory(qro_text::NODE_HEADER, u"page");
    auto& paragraph = static_cast<qro_text::ParagraphNode&>(*header.GetRootNode()->GetChildNode(0));
    insertPageFieldToHeaderFooter(*document.session.GetDocument(), header, paragraph, 0, 0);
    qro_write::SectionProperties section;
    section.SetDefaultHeader(header.GetId());
    document.builder.SetSectionProperties(section);
    document.builder.AddParagraph(u"text");
    document.Open();
    // Reads the caret anew at each call, because both the typing and the layout can move it to
    // another place or story.
    const auto type = [this](const std::u16string& text) {
        const Range caret = *document.session.GetSelection().GetFocusRange();
        return document.Run(ActionId::REPLACE_TEXT, caret.start, caret.end, text, 1, 0, false, true,
                            false);
    };
    // The caret is set in the story itself, but after the first typing it must be in the page's
    // copy. Otherwise the test wouldn't cover a copy that goes.
    document.Select(2, 2, header.GetId());
    ASSERT_TRUE(type(u"1"));
    ASSERT_NE(document.session.GetSelection().GetFocusRange()->storyId, header.GetId());
    document.ExpectFreshPages();
    EXPECT_TRUE(type(u"2"));
    // "1" went to place 2, between "pa" and "ge", and "2" must follow it. A caret lost with its
    // copy would put the "2" elsewhere.
    EXPECT_EQ(document.GetText(header.GetId()).substr(0, 6), "pa12ge");
}

// Headers, notes and text boxes are stories outside the main text, yet an edit in one must reach
// the page that shows it. Nine are tried: the header, and a note and a box for each of four
// paragraphs.
TEST_F(EditScopeTest, TextBesideTheBodyReachesItsPages) {
    using qro_write::SectionProperties;
    SectionProperties section;
    section.SetDefaultHeader(document.builder.AddStory(qro_text::NODE_HEADER, u"header").GetId());
    document.builder.SetSectionProperties(section);
    std::vector<int> stories{section.GetDefaultHeader()};
    for (int page = 0; page < 4; ++page) {
        document.builder.BeginParagraph();
        document.builder.AddText(std::u16string(3000, u'x'));
        stories.push_back(document.builder.AddFootnote(u"note").GetId());
        stories.push_back(
            document.builder.AddTextBox(document.builder.AddShape(3000, 1000), u"boxed").GetId());
        document.builder.EndParagraph();
    }
    document.Open();
    for (int story : stories) {
        SCOPED_TRACE(testing::Message() << "story " << story);
        TestEdit::edit = [&](EditScope& scope) {
            // Place 1 is behind the first letter of the story, which is why the check looks for
            // "new" at 1.
            document.Select(1, 1, story);
            return insertContentsTo(scope.GetSession(), story, 1, MakeText(u"new"),
                                    &scope.GetEdit());
        };
        EXPECT_TRUE(document.RunReversibly(TestEdit::ID));
        EXPECT_EQ(document.GetText(story).substr(1, 3), "new");
    }
}

// Text that isn't laid out again is drawn with the same tab stops.
TEST_F(EditScopeTest, TabStopsOutlastEditsElsewhere) {
    qro_write::Tabs tabs;
    tabs.AddTab({qro_write::TabValue::LEFT, 3000, qro_write::TabValue::NONE});
    qro_text::ParagraphFormat tabbed;
    // A paragraph format holds just the index of its tab stops, so they have to be registered with
    // the document first.
    tabbed.SetTabsIndex(
        document.session.GetDocument()->GetFormatManager().GetTabs().Register(tabs));
    const int format = document.builder.Add(tabbed);
    document.builder.AddParagraph(u"a\tb", format);
    document.builder.BeginTable(-1, {5000});
    for (std::u16string_view text : {u"first", u"c\td"}) {
        document.builder.BeginRow();
        document.builder.BeginCell();
        document.builder.AddParagraph(text, format);
        document.builder.EndCell();
        document.builder.EndRow();
    }
    document.builder.EndTable();
    for (int page = 0; page < 3; ++page)
        document.builder.AddParagraph(std::u16string(4000, u'x'));
    const int list = document.builder.AddList({{}});
    qro_text::ParagraphFormat item;
    item.SetNumberingRefIndex(document.builder.AddNumberingRef(list, 0));
    document.builder.AddParagraph(u"item", document.builder.Add(item));
    document.Open();

    TestEdit::edit = [](EditScope& scope) {
        // "a", the tab, "b" and the paragraph end take places 0 to 3, so typing at 5 leaves the
        // first paragraph alone.
        return insertContentsTo(scope.GetSession(), -1, 5, MakeText(u"new"), &scope.GetEdit());
    };
    EXPECT_TRUE(document.RunReversibly(TestEdit::ID));
    TestEdit::edit = [list](EditScope& scope) {
        const auto& lists =
            scope.GetSession().GetDocument()->GetNumberingManager().GetNumberingInstances();
        // Gives the list the numbering that it already has. No text changes, and the tabs far
        // before the item must look as they did.
        ApplyNewNumberingIns(scope.GetSession(), list, *lists.Get(list), &scope.GetEdit());
        return true;
    };
    EXPECT_TRUE(document.RunReversibly(TestEdit::ID));
}

// Whatever is cut, typed, moved or formatted, wherever: the pages are those of a fresh layout, and
// the way back to the beginning shows each of them again.
TEST_F(EditScopeTest, PagesFollowRandomEdits) {
    test_support::RandomEditor editor(document.session, document.builder, 7, 15);
    document.Open();
    TestEdit::edit = [&](EditScope& scope) {
        // A negative start means that there is no edit to keep. The command then gives up, and the
        // loop below tries again without counting it.
        const int start = editor.Edit(scope.GetEdit());
        if (start >= 0)
            document.Select(start, start);
        return start >= 0;
    };
    // Entry n describes the document after n edits, entry 0 as it was opened. Twelve entries
    // therefore mean eleven edits to undo.
    std::vector<std::string> states{document.Describe()};
    while (states.size() < 12 && !HasFailure()) {
        if (document.RunReversibly(TestEdit::ID))
            states.push_back(document.Describe());
    }
    while (states.size() > 1 && !HasFailure()) {
        // Drops the description of the present state, so that back() is what the undo has to lead
        // to. The loop ends at the opened document.
        states.pop_back();
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, false));
        EXPECT_EQ(document.Describe(), states.back());
    }
}

}  // namespace
