/*
 * Sets several threads on one document and checks that it comes out as if they had taken turns.
 * Change and ChangeEnds are the edits; the hooks of ChangeEnds let a second thread start at a
 * chosen point of a command. The tests of TurnsThreadsTest have threads of the host meet on an
 * opened document, while those of EditingThreadsTest mostly have them meet the background layout,
 * which several start again by removing the pages. Repeating threads stop at an atomic flag or a
 * failed command, and are joined before results are checked.
 */
#include <atomic>
#include <chrono>
#include <functional>
#include <map>
#include <mutex>
#include <random>
#include <thread>

#include <gtest/gtest.h>

#include "base/zip/ZipEntry.h"
#include "base/zip/ZipFile.h"
#include "drawing/model/AutoShape.h"
#include "openxml/OpenXMLImportUtils.h"
#include "support/DrawnPages.h"
#include "support/EditedDocument.h"
#include "support/RecordingCanvas.h"
#include "support/SampleDocument.h"
#include "support/TemporaryFolder.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/fields/PageFields.h"
#include "write/ctrl/render/BitmapBuilder.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/model/Story.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/ShapePosition.h"

using namespace qro_write_ctrl;
using qro_write_filter::WriteExportFilterFactory;

namespace {

// Types a word, or deletes what stands at the place.
class Change : public EditAction<int, bool> {
public:
    using EditAction::EditAction;
    static constexpr unsigned int ID = 999002;

    // Inserts the five characters of "word ", or removes 40 from start. The caller has to choose
    // places with 40 characters behind them.
    bool Edit(EditScope& scope, int start, bool typed) override {
        WriteDocumentSession& session = scope.GetSession();
        if (!typed)
            return RemoveNodes(session, -1, start, 40, &scope.GetEdit());
        std::unique_ptr<qro_text::CompositeNode> text(
            qro_text::NodeUtils::CreateParagraphNode(u"word ", false, 0, -1));
        return insertContentsTo(session, -1, start, std::move(text), &scope.GetEdit());
    }
};

// Types a word at both ends of the text. Others may act before it begins, and between the two.
class ChangeEnds : public EditAction<> {
public:
    using EditAction::EditAction;
    static constexpr unsigned int ID = 999003;

    // Runs before the edit begins, which makes it the moment for another thread to try to get in
    // first. True lets the edit go on.
    bool CanEdit(const WriteDocumentSession&) override {
        before();
        return true;
    }
    bool Edit(EditScope& scope) override {
        // The selection with which the command was let in must still be there, even if another
        // thread has asked to remove it since.
        EXPECT_TRUE(scope.GetOldSelection().GetFocusRange());
        type(scope, 0);
        // The document is half changed here: the first word is in, the second isn't.
        between();
        const qro_write::Story& body = *scope.GetSession().GetDocument()->GetMainStory();
        // The size is read after the first word went in and so counts its four letters. One less
        // is the place before the last paragraph's end, still inside the text.
        type(scope, static_cast<int>(body.GetRootNode()->GetSize()) - 1);
        return true;
    }

    // Static, as the tests can't reach the command object that the handler makes. The fixture's
    // destructor resets both hooks, because the lambdas of a test refer to locals that are gone by
    // then.
    static inline std::function<void()> before = [] {};
    static inline std::function<void()> between = [] {};

private:
    static void type(EditScope& scope, int place) {
        std::unique_ptr<qro_text::CompositeNode> text(
            qro_text::NodeUtils::CreateParagraphNode(u"word", false, 0, -1));
        insertContentsTo(scope.GetSession(), -1, place, std::move(text), &scope.GetEdit());
    }
};

// What a second thread of the host does while a command runs on the first.
class SecondThread {
public:
    // Waits for the work to end, so tests keep the object in an inner block and check results
    // behind it. Joining in Start would hang, since the work may be waiting for the very command
    // that called Start. A thread that was never started can't be joined, and the exception would
    // end the program here.
    ~SecondThread() { thread_.join(); }
    // Gives it time to do harm.
    void Start(std::function<void()> work) {
        // Assigning to a thread that is still joinable ends the program, so an object can be
        // started once.
        thread_ = std::thread(std::move(work));
        // The caller sleeps in the middle of its command. Otherwise the command could be over
        // before the new thread runs, and the test would pass without the two having met.
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
    }

private:
    std::thread thread_;
};

class TurnsThreadsTest : public testing::Test {
protected:
    TurnsThreadsTest() {
        static_cast<WriteActionHandler&>(
            *document.interface.GetActionContext(0)->GetActionHandler())
            .Register<ChangeEnds>(ChangeEnds::ID);
        document.session.SetStoragePath(folder.GetPath());
        // A paragraph has 50 characters and its end, so the body has 200 * 51 = 10200. The places
        // up to about 5000 that the tests choose lie well inside.
        for (int index = 0; index < 200; ++index)
            document.builder.AddParagraph(u"Some text that somebody writes and somebody reads.");
        document.Open();
        // ChangeEnds expects a selection when it begins, and one test has the other thread remove
        // it.
        document.Select(3, 3);
    }
    ~TurnsThreadsTest() override {
        ChangeEnds::before = ChangeEnds::between = [] {};
    }

    test_support::EditedDocument document;
    const test_support::TemporaryFolder folder;
};

// What a command has looked at still stands when it begins.
TEST_F(TurnsThreadsTest, CommandsComeOneAfterTheOther) {
    {
        // REMOVE_SELECTION starts while ChangeEnds is being let in and has to wait until that is
        // done. The edit therefore still finds the selection, and the end of the block joins the
        // other thread before the last check finds it gone.
        SecondThread other;
        ChangeEnds::before = [&] {
            other.Start([&] { EXPECT_TRUE(document.Run(ActionId::REMOVE_SELECTION)); });
        };
        EXPECT_TRUE(document.Run(ChangeEnds::ID));
    }
    EXPECT_FALSE(document.session.GetSelection().GetFocusRange());
}

TEST_F(TurnsThreadsTest, FilesHoldAllOfAnEditOrNothing) {
    const std::string path = folder.GetPath("saved.txt");
    const int format = WriteExportFilterFactory::TEXT;
    {
        SecondThread other;
        // The save is asked for between the two words. The lambda refers to path and format, which
        // outlive the block that joins the thread.
        ChangeEnds::between = [&] {
            other.Start([&] { EXPECT_TRUE(document.Run(ActionId::SAVE, path, format)); });
        };
        EXPECT_TRUE(document.Run(ChangeEnds::ID));
    }
    // The export goes on in a worker after SAVE has returned, so joining the thread doesn't mean
    // that the file is finished.
    document.session.WaitForWorkers(WriteDocumentSession::EXPORT);
    const std::string text = folder.Read("saved.txt");
    // The text has over 10200 characters, so this rules out a file that is empty or cut off early.
    EXPECT_GT(text.size(), 5000u);
    EXPECT_EQ(text.find("word") == 0, text.rfind("word") > 5000) << text;
}

// One thread of the host edits, the others select, search, save, and ask what toolbars show.
TEST_F(TurnsThreadsTest, ManyThreadsCommandOneDocument) {
    auto& word =
        static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    const int id = document.session.GetDocumentId();
    std::atomic<bool> ended = false;
    std::vector<std::thread> others;
    // Starts a thread that repeats the work until ended is set. The work is captured by value,
    // since the parameter may be gone while the thread still runs. Each thread has its own
    // generator, because std::mt19937 can't be shared without a lock.
    const auto repeat = [&](const std::function<void(std::mt19937&)>& work) {
        others.emplace_back([&ended, work] {
            std::mt19937 random(2);
            while (!ended)
                work(random);
        });
    };
    // Moves the caret as a tap on the screen does, in two calls between which another thread may
    // act. The caller passes the generator of its own thread.
    const auto tap = [&](std::mt19937& random) {
        document.interface.InformPosition(0, id, 100, static_cast<float>(random() % 500), false,
                                          false, false);
        document.interface.SelectPosition(0, id);
    };
    // Contends with the editing loop for the selection, so a command there may find none, or
    // another range than the one just set.
    repeat([&](std::mt19937& random) {
        word.RemoveSelection(id);
        tap(random);
        word.SetRange(id, 10, static_cast<int>(random() % 5000));
    });
    repeat([&](std::mt19937& random) {
        // The two letters have no terminating zero, so the string is built with its length. "so"
        // is as long as the text searched for.
        const char16_t letters[] = {static_cast<char16_t>(u'a' + random() % 26),
                                    static_cast<char16_t>(u'a' + random() % 26)};
        word.Find(id, std::u16string(letters, 2), false, false, 0);
        word.Replace(id, u"so", 0);
    });
    repeat([&](std::mt19937&) {
        document.interface.GetUndoCount(0, id);
        // The list and its strings belong to the caller: unique_ptr frees the vector, the loop
        // frees the strings. The list can be null, which the loop's condition allows for.
        const std::unique_ptr<std::vector<std::pair<int, const std::u16string*>>> steps(
            document.interface.GetUndoableActionEditList(0, id));
        for (size_t step = 0; steps && step < steps->size(); ++step)
            delete (*steps)[step].second;
        word.GetClipContents(id);
        word.GetSelectedText(id);
        std::vector<const char*> fonts;
        document.interface.GetFontNames(0, id, 1, fonts);
        document.interface.GetZoom(0, id);
    });
    repeat([&](std::mt19937& random) {
        // random() % 4 gives 0 to 3, so the zoom goes from 1.0 to 1.3 in steps of 0.1.
        document.interface.ChangeZoom(0, id, 1 + static_cast<float>(random() % 4) / 10);
        word.Layout(id, true, 0);
        document.interface.Save(0, id, folder.GetPath("saved.txt").c_str(),
                                WriteExportFilterFactory::TEXT);
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    });
    std::mt19937 random(1);
    int done = 0;
    // A command may fail because another thread has changed the selection, so successes are
    // counted rather than steps. The limit of 20000 keeps the loop from running for ever if they
    // fail to come.
    for (int step = 0; step < 20000 && done < 150; ++step) {
        const int start = static_cast<int>(random() % 5000);
        tap(random);
        word.SetRange(id, start, start + 9);
        switch (random() % 4) {
            case 0:
                done += document.interface.Undo(0, id, 2, true);
                break;
            case 1:
                done += document.interface.ChangeBold(0, id, step % 2 == 0);
                break;
            case 2:
                done += document.interface.CopyContents(0, id);
                break;
            default:
                // Nine characters give way to the eight of "new text". With at most 150 successes
                // the body stays far longer than 5008, the last place that a range can reach.
                done += word.ReplaceText(id, start, start + 9, u"new text", 0, false, true);
        }
    }
    // Set before the joins, because the threads loop until they see it. Once they are joined, no
    // other thread of the host commands the document and its pages can be compared with a fresh
    // layout.
    ended = true;
    for (std::thread& other : others)
        other.join();
    EXPECT_EQ(done, 150);
    document.ExpectFreshPages();
}

// Dialogs and toolbars show formats and styles of the document while others write in it.
TEST_F(TurnsThreadsTest, StylesAreShownWhileTheDocumentChanges) {
    auto& word =
        static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    const int id = document.session.GetDocumentId();
    std::atomic<bool> ended = false;
    std::thread toolbar([&] {
        // Flips shown in each round, so that the display of the selection goes on and off while
        // the main thread edits and draws.
        for (bool shown = false; !ended; shown = !shown) {
            RecordingCanvas canvas;
            EXPECT_TRUE(word.DrawPreviewTable(id, u"Table Grid", 2, 2, canvas, 100, 100));
            EXPECT_TRUE(word.RefreshFormatStatus(id));
            document.interface.SetDisplaySelection(0, id, shown);
        }
    });
    const int text = PasteContents::PLAIN_TEXT;
    for (int step = 0; step < 100; ++step) {
        // Places run from 0 to 1980 in steps of 20. A step adds a note and the six letters of
        // "pasted" to the body, so the next place lies behind both.
        document.Select(step * 20, step * 20);
        EXPECT_TRUE(document.Run(ActionId::INSERT_FOOTNOTE));
        // Selected again, because inserting the note may leave the caret elsewhere and the paste
        // is meant for the same place in the body.
        document.Select(step * 20, step * 20);
        EXPECT_TRUE(document.Run(ActionId::PASTE_CONTENTS, &text, std::u16string(u"pasted"), 6));
        RecordingCanvas canvas;
        document.interface.Draw(0, id, canvas, 0, 0, 300, 400, 300, 400);
    }
    ended = true;
    toolbar.join();
}

// The screen is drawn and scrolled while the user types, and the background layout goes on between.
TEST(EditingThreadsTest, PagesAreDrawnWhileTheyChange) {
    test_support::EditedDocument document;
    static_cast<WriteActionHandler&>(*document.interface.GetActionContext(0)->GetActionHandler())
        .Register<Change>(Change::ID);
    // 60 * 401 = 24060 characters. Places stay below 15000 and 16 of the steps remove 40
    // characters each, 640 in all, so there is enough text behind each place.
    for (int index = 0; index < 60; ++index)
        document.builder.AddParagraph(std::u16string(400, u'a' + index % 26));
    document.Open();

    std::atomic<bool> ended = false;
    std::thread screen([&] {
        // Goes through pages 0 to 7 again and again. The result isn't checked, as a page may not
        // be there while the text changes.
        for (int page = 0; !ended; page = (page + 1) % 8) {
            RecordingCanvas canvas;
            document.Run(ActionId::DRAW_PAGE, static_cast<qro_renderer::Canvas*>(&canvas), page, 2,
                         600.0f, 800.0f);
        }
    });
    std::mt19937 random(1);
    for (int step = 0; step < 60; ++step) {
        const int place = static_cast<int>(random() % 15000);
        // Steps 4, 9, 14 and so on undo. Of the others, multiples of three such as 0, 3 and 6
        // delete, and the rest type.
        if (step % 5 == 4)
            document.Run(ActionId::UNDO, 2, true);
        else
            EXPECT_TRUE(document.Run(Change::ID, place, step % 3 != 0));
    }
    ended = true;
    screen.join();
    document.ExpectFreshPages();
}

// The parts of a saved package, without the one that tells when it was saved.
std::map<std::string, std::vector<uint8_t>> ReadParts(const std::string& path) {
    qro_base::ZipFile package(path.c_str(), true);
    // Sorted by name, so that two packages compare equal whatever the order of their entries.
    std::map<std::string, std::vector<uint8_t>> parts;
    for (const qro_base::ZipEntry* entry : package.GetEntries()) {
        if (entry->GetName() != "docProps/core.xml")
            parts[entry->GetName()] =
                qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(package, entry->GetName());
    }
    return parts;
}

// A document with many pages, each with a copy of the header, as it stands after opening.
class LongDocument : public test_support::EditedDocument {
public:
    // Stops before the layout: the view has its size, but pages are first asked for in
    // StartLayout. That lets a test catch the layout at work.
    explicit LongDocument(int chapterCount) {
        session.SetStoragePath(folder.GetPath());
        test_support::AddChapters(builder, chapterCount);
        session.OnDocumentOpenSuccessed();
        session.GetDocumentView()->SetSize(600, 800);
    }
    // Returns once the first page exists, while the layout may still be making the others. Without
    // the wait a test could act before the layout has begun.
    void StartLayout() {
        EXPECT_TRUE(Run(ActionId::LAYOUT, true, 0));
        while (session.GetDocumentView()->GetPageCount() == 0)
            std::this_thread::yield();
    }
    // The file is written by a worker and may not be complete on return. Wait for EXPORT before
    // reading it, or close the document, which waits for the save.
    void Save(const std::string& name, int format) {
        EXPECT_TRUE(Run(ActionId::SAVE, folder.GetPath(name), format));
    }

    const test_support::TemporaryFolder folder;
};

// The copies come and go with the pages. A save must neither meet nor write them.
TEST(EditingThreadsTest, SavesWhilePagesAreMade) {
    LongDocument document(60);
    // Waits once after asking for three files, so the exports can run beside the layout and the
    // edits of the next round can't meet them.
    const auto save = [&](const std::string& name) {
        document.Save(name + ".docx", WriteExportFilterFactory::DOCX);
        document.Save(name + ".txt", WriteExportFilterFactory::TEXT);
        document.Save(name + ".pdf", WriteExportFilterFactory::PDF);
        document.session.WaitForWorkers(WriteDocumentSession::EXPORT);
    };
    // The rounds write the same files, so the checks below read those of the last. The others give
    // a clash more chances to show.
    for (int round = 0; round < 5; ++round) {
        test_support::RemovePages(document.session);
        document.StartLayout();
        save("meanwhile");
    }
    // With the layout over, the files saved next have nothing going on beside them and serve as
    // the measure for the ones before.
    document.session.WaitForWorkers(WriteDocumentSession::LAYOUT);
    save("after");
    EXPECT_EQ(document.folder.Read("meanwhile.pdf").substr(0, 5), "%PDF-");
    EXPECT_EQ(document.folder.Read("meanwhile.txt"), document.folder.Read("after.txt"));
    const auto parts = ReadParts(document.folder.GetPath("after.docx"));
    // Makes sure that there is something to compare, since two empty maps would be equal too.
    EXPECT_GT(parts.size(), 10u);
    EXPECT_TRUE(ReadParts(document.folder.GetPath("meanwhile.docx")) == parts);
}

// A save measures shapes, whose size may refer to a page that it doesn't know.
TEST(EditingThreadsTest, MeasuresShapesWhilePagesAreMade) {
    test_support::EditedDocument document;
    std::u16string text;
    for (int word = 0; word < 200; ++word)
        text += u"word ";
    // With a relative width, 0.5 is a share of the page's width and not a length; 300 remains a
    // plain height. These bounds replace the 200 by 300 with which the shapes are added.
    qro_write::WriteShapeBounds halfPage({0, 0, 0.5f, 300});
    halfPage.SetWidthRelative(true);
    halfPage.SetWidthRelation(qro_write::AnchorValue::PAGE);
    document.builder.BeginParagraph();
    qro_drawing::Shape* shapes[] = {&document.builder.AddShape(200, 300),
                                    &document.builder.AddShape(200, 300)};
    for (qro_drawing::Shape* shape : shapes) {
        shape->SetClientBounds(halfPage.Clone());
        document.builder.AddTextBox(*shape, text);
    }
    document.builder.EndParagraph();
    document.session.OnDocumentOpenSuccessed();
    const ShapeLayoutCache& layouts = document.session.GetDocumentView()->GetShapeLayouts();
    for (int round = 0; round < 20; ++round) {
        test_support::RemovePages(document.session);
        EXPECT_TRUE(document.Run(ActionId::LAYOUT, true, 0));
        // Both come to the second one now.
        while (!layouts.Find(shapes[0]))
            std::this_thread::yield();
        // Measures the second shape on this thread while the layout is about to reach it. What
        // comes out here must not end up among the view's layouts.
        BitmapBuilder().GetLayoutExtent(document.session, shapes[1], -1);
        document.session.WaitForWorkers(WriteDocumentSession::LAYOUT);
        // Half of a page that is 11906 wide. Another width would mean that the measuring had got
        // into the layout of the page.
        ASSERT_FLOAT_EQ(layouts.Find(shapes[1])->GetWidth(), 5953);
    }
}

// A pass may replace the copy of a header that its page shows, just before an edit begins.
TEST(EditingThreadsTest, TypesIntoHeadersWhilePagesAreMade) {
    test_support::EditedDocument document;
    qro_write::Story& header = document.builder.AddStory(qro_text::NODE_HEADER, u"page");
    auto& paragraph = static_cast<qro_text::ParagraphNode&>(*header.GetRootNode()->GetChildNode(0));
    insertPageFieldToHeaderFooter(*document.session.GetDocument(), header, paragraph, 0, 0);
    qro_write::SectionProperties section;
    section.SetDefaultHeader(header.GetId());
    document.builder.SetSectionProperties(section);
    document.builder.AddParagraph(u"text");
    document.Open();
    document.Select(0, 0, header.GetId());
    // Typed first so that the caret is in the page's copy of the header before the threads meet.
    EXPECT_TRUE(
        document.Run(ActionId::REPLACE_TEXT, 0, 0, std::u16string(u"x"), 1, 0, false, true, false));
    // Until pass.unlock() no layout pass can run, and the typing below can't get through either.
    // If the hold came after the thread's start, the typing might be over before the pages are
    // removed.
    auto pass = document.session.GetLayoutThread().Hold();
    std::thread typing([&document] {
        document.Run(ActionId::REPLACE_TEXT, 0, 0, std::u16string(u"y"), 1, 0, false, true, false);
    });
    // The command is known as a CHANGE worker before it edits, so from here on it is under way but
    // still waiting.
    while (!document.session.HasWorker(WriteDocumentSession::CHANGE))
        std::this_thread::yield();
    // Removes the page and the copy that held the caret. The command must still find the header
    // itself, where "y" goes to place 0 before the "x".
    test_support::RemovePages(document.session);
    pass.unlock();
    typing.join();
    EXPECT_EQ(document.GetText(header.GetId()).substr(0, 6), "yxpage");
}

// The host shows pictures of shapes that the layout is just placing on their page.
TEST(EditingThreadsTest, DrawsShapesWhilePagesAreMade) {
    test_support::EditedDocument document;
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    std::vector<const qro_drawing::Shape*> shapes;
    // So many shapes, each in its own paragraph, keep the layout busy while the first ones are
    // being drawn.
    for (int index = 0; index < 300; ++index) {
        document.builder.BeginParagraph();
        shapes.push_back(&document.builder.AddShape(200, 300, &position));
        document.builder.EndParagraph();
    }
    document.session.OnDocumentOpenSuccessed();
    auto& word =
        static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    EXPECT_TRUE(document.Run(ActionId::LAYOUT, true, 0));
    // Draws a shape as soon as the view knows its layout, when the page around it may not be
    // finished.
    for (const qro_drawing::Shape* shape : shapes) {
        while (!document.session.GetDocumentView()->GetShapeLayouts().Find(shape))
            std::this_thread::yield();
        RecordingCanvas canvas;
        EXPECT_TRUE(word.DrawShape(document.session.GetDocumentId(), canvas, shape->GetShapeId(), 2,
                                   100, 100));
    }
}

// The host pauses the layout for a moment of its own, in which it draws.
TEST(EditingThreadsTest, DrawsWhileTheLayoutOfAShapeIsPaused) {
    test_support::EditedDocument document;
    std::u16string text;
    // 20000 words are 100000 characters, far more than the first box holds. The rest flows into
    // the linked second one, which is 100000 high, so the layout of the shapes takes long enough
    // to be paused within.
    for (int word = 0; word < 20000; ++word)
        text += u"word ";
    document.builder.BeginParagraph();
    qro_drawing::Shape& first = document.builder.AddShape(3000, 3000);
    qro_drawing::Shape& second = document.builder.AddShape(3000, 100000);
    document.builder.EndParagraph();
    document.builder.AddTextBox(first, text);
    // Linked boxes show one text: both have the same text format index, and each names the other.
    second.SetTextFormatIndex(first.GetTextFormatIndex());
    first.SetNextLinkedTextBox(second.GetShapeId());
    second.SetPreviousLinkedTextBox(first.GetShapeId());
    document.session.OnDocumentOpenSuccessed();

    std::recursive_mutex& pages = document.session.GetLayoutTreeMutex();
    for (int round = 0; round < 5; ++round) {
        test_support::RemovePages(document.session);
        EXPECT_TRUE(document.Run(ActionId::LAYOUT, true, 0));
        // Spins until the layout holds the mutex or has ended. A lock that succeeds is given back
        // at once. The status is asked first, so that no lock is taken, and left behind, when the
        // layout is over.
        while (document.session.GetLayoutStatus() == LAYOUT_PROCESSING && pages.try_lock())
            pages.unlock();
        document.session.PauseBackgroundJob();
        { const std::lock_guard drawing(pages); }  // for ever, if the pause begins in the shape
        // The guard above is gone by now. Held any longer, it would block the layout that the next
        // line waits for.
        document.session.ResumeBackgroundJob();
        document.session.WaitForWorkers(WriteDocumentSession::LAYOUT);
    }
}

// Closing ends the layout, but lets a save write all of the document.
TEST(EditingThreadsTest, ClosesWhilePagesAreMadeAndSaved) {
    // Made outside the loop, so that the delays vary between rounds; inside, each round would
    // sleep equally long. The fixed seed repeats them from run to run.
    std::mt19937 random(1);
    for (int round = 0; round < 20; ++round) {
        LongDocument document(10);
        document.StartLayout();
        document.Save("last.docx", WriteExportFilterFactory::DOCX);
        // Draws until DRAW_PAGE fails, which closing brings about. Joining before Close would
        // therefore wait for ever.
        std::thread screen([&] {
            RecordingCanvas canvas;
            while (document.Run(ActionId::DRAW_PAGE, static_cast<qro_renderer::Canvas*>(&canvas), 0,
                                2, 600.0f, 800.0f)) {
            }
        });
        // Up to 9999 microseconds, so that closing meets the layout and the save at different
        // stages.
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 10000));
        document.interface.Close(0, document.session.GetDocumentId());
        screen.join();
        // There is no wait for EXPORT here on purpose: by now Close must have let the save finish,
        // or parts would be missing.
        EXPECT_GT(ReadParts(document.folder.GetPath("last.docx")).size(), 10u);
    }
}

}  // namespace
