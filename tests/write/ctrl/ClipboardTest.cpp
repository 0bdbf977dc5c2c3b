#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "base/environment/Environment.h"
#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/ShapeNode.h"

using namespace qro_write_ctrl;

namespace {

struct Clipboard : test_support::EditedDocument {
    // Two paragraphs, a table with two cells, and a last paragraph.
    void OpenTable() {
        builder.AddParagraph(u"one");
        builder.AddParagraph(u"two");
        builder.BeginTable(-1, {2000, 2000});
        builder.BeginRow();
        builder.AddCell(u"c");
        builder.AddCell(u"d");
        builder.EndRow();
        builder.EndTable();
        builder.AddParagraph(u"end");
        Open();
    }

    bool Copy() { return Run(ActionId::COPY_CONTENTS); }
    bool Paste() {
        const int source = PasteContents::COPIED;
        return RunReversibly(ActionId::PASTE_CONTENTS, &source);
    }
    bool PasteText(const std::u16string& text) {
        const int source = PasteContents::PLAIN_TEXT;
        return RunReversibly(ActionId::PASTE_CONTENTS, &source, text,
                             static_cast<int>(text.size()));
    }
    std::string GetLines() {
        std::string text = GetText();
        std::replace(text.begin(), text.end(), '\n', '|');
        return text;
    }
};

TEST(ClipboardTest, CopiesTextToAnotherPlace) {
    const struct {
        const char* name;
        int start, end;     // what is copied
        int first, second;  // what it replaces
        std::string expected;
    } cases[] = {
        {"a part of a word", 1, 2, 5, 5, "one|tnwo|c|d||end|"},
        {"a paragraph", 0, 4, 4, 4, "one|one|two|c|d||end|"},
        {"parts of two paragraphs", 1, 5, 13, 13, "one|two|c|d||ne|tend|"},
        {"text over itself", 1, 5, 1, 5, "one|two|c|d||end|"},
        {"text into a cell", 1, 5, 8, 8, "one|two|ne|tc|d||end|"},
        {"text of a cell", 8, 9, 0, 3, "c|two|c|d||end|"},
        {"text and a table", 5, 14, 1, 1, "owo|c|d||ene|two|c|d||end|"},
    };
    for (const auto& [name, start, end, first, second, expected] : cases) {
        SCOPED_TRACE(name);
        Clipboard document;
        document.OpenTable();
        document.Select(start, end);
        const std::string before = document.Describe();
        EXPECT_TRUE(document.Copy());
        EXPECT_EQ(document.Describe(), before);
        document.Select(first, second);
        EXPECT_TRUE(document.Paste());
        EXPECT_EQ(document.GetLines(), expected);
    }
}

TEST(ClipboardTest, MovesTextByCutting) {
    Clipboard document;
    document.OpenTable();
    document.Select(1, 1);
    EXPECT_FALSE(document.Run(ActionId::CUT_CONTENTS));
    EXPECT_FALSE(document.Paste());
    document.Select(0, 4);
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    EXPECT_EQ(document.GetLines(), "two|c|d||end|");
    document.Select(9, 9);
    EXPECT_TRUE(document.Paste());
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(document.GetLines(), "two|c|d||one|one|end|");
}

TEST(ClipboardTest, PastesPlainText) {
    Clipboard document;
    document.OpenTable();
    document.Select(1, 2);
    EXPECT_FALSE(document.PasteText(u"\x01\x05\x13\x14\x15"));
    EXPECT_TRUE(
        document.PasteText(u"a\x01"
                           u"b\r\n\ncd"));
    EXPECT_EQ(document.GetLines(), "oab||cde|two|c|d||end|");
    document.Select(0, 0);
    EXPECT_TRUE(document.PasteText(u"x\ty\rz"));
    EXPECT_EQ(document.GetLines(), "x\ty|zoab||cde|two|c|d||end|");
    const auto& story = *document.session.GetDocument()->GetMainStory();
    EXPECT_EQ(GetNode(story, qro_text::NODE_NONE, 1, true)->GetNodeType(), qro_text::NODE_TAB);
}

TEST(ClipboardTest, PastesIntoCells) {
    const struct {
        const char* name;
        int first, last;  // the copied cells
        int from, to;     // the cells that take them; a caret where they are the same
        std::string expected;
    } cases[] = {
        {"a column beside it", 0, 3, 1, 1, "a|a|c||d|d|f||g|h|i||end|"},
        {"a block that reaches out of the table", 0, 4, 8, 8, "a|b|c||d|e|f||g|h|a||end|"},
        {"a row over a block", 0, 1, 3, 8, "a|b|c||a|b|a||a|b|a||end|"},
    };
    for (const auto& [name, first, last, from, to, expected] : cases) {
        SCOPED_TRACE(name);
        Clipboard document;
        document.builder.BeginTable(-1, {1000, 1000, 1000});
        for (const std::u16string_view row : {u"abc", u"def", u"ghi"}) {
            document.builder.BeginRow();
            for (size_t cell = 0; cell < row.size(); ++cell)
                document.builder.AddCell(row.substr(cell, 1));
            document.builder.EndRow();
        }
        document.builder.EndTable();
        document.builder.AddParagraph(u"end");
        document.Open();
        const auto findCell = [&](int index) {
            const int offset = 2 * index + index / 3;
            return static_cast<qro_write::CellNode*>(
                GetNode(*document.session.GetDocument()->GetMainStory(), qro_text::NODE_CELL,
                        offset, false));
        };
        SelectCells(document.session, *findCell(first), *findCell(last));
        EXPECT_TRUE(document.Copy());
        const int caret = 2 * from + from / 3;
        document.Select(caret, caret);
        if (from != to)
            SelectCells(document.session, *findCell(from), *findCell(to));
        EXPECT_TRUE(document.Paste());
        EXPECT_EQ(document.GetLines(), expected);
    }
}

// Each copy has notes, comments, fields and shapes of its own.
TEST(ClipboardTest, CopiesWhatTheTextRefersTo) {
    Clipboard document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"ab");
    document.builder.AddFootnote(u"note");
    document.builder.AddComment(u"comment", 1);
    document.builder.AddTextBox(document.builder.AddShape(500, 500), u"box");
    document.builder.BeginField();
    document.builder.AddText(u"PAGE");
    document.builder.SeparateField();
    document.builder.AddText(u"1");
    document.builder.EndField();
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"end");
    document.builder.AddBookmark(u"mark", 0, 2);
    document.Open();
    const qro_write::Document& model = *document.session.GetDocument();
    const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
    const int length = static_cast<int>(body.GetRootNode()->GetSize()) - 4;
    const size_t stories = model.GetStories().size();

    document.Select(0, length);
    EXPECT_TRUE(document.Copy());
    document.Select(length, length);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(model.GetStories().size(), stories + 3);
    EXPECT_EQ(model.GetNoteManager().GetFootNoteCount(), 2);
    EXPECT_EQ(model.GetCommentManager().GetCommentCount(), 2);
    EXPECT_EQ(body.GetFieldManager().GetAllFields().size(), 2u);
    ASSERT_EQ(body.GetShapeNodeList().size(), 2u);
    EXPECT_NE(body.GetShapeNodeList()[0]->GetShapeId(), body.GetShapeNodeList()[1]->GetShapeId());

    document.Select(0, length);
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    EXPECT_EQ(model.GetStories().size(), stories);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(model.GetStories().size(), stories + 3);
    ASSERT_TRUE(body.GetBookmarkManager());
    EXPECT_TRUE(body.GetBookmarkManager()->Find(u"mark"));
}

TEST(ClipboardTest, LeavesFilesForOtherPrograms) {
    const std::string folder = testing::TempDir() + "clipboard_test/";
    qro_base::Environment::GetInstance()->SetClipboardPath(new std::string(folder));
    Clipboard document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"one");
    document.builder.AddShape(500, 500);
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"two");
    document.Open();
    const std::string textPath = folder + "clipData/clip_text.txt";
    const std::string picturePath = folder + "clipData/clip_image.png";
    const auto read = [](const std::string& path) {
        std::ifstream file(path);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    for (const int end : {7, 3}) {
        document.Select(1, end);
        EXPECT_TRUE(document.Copy());
        EXPECT_EQ(read(textPath), end == 3 ? "ne" : "ne\ntw");
        EXPECT_FALSE(std::filesystem::exists(picturePath));

        document.Select(3, 4);
        document.session.GetSelection().SetType(WriteSelection::SHAPES);
        EXPECT_TRUE(document.Copy());
        EXPECT_EQ(read(picturePath).substr(0, 4), "\x89PNG");
        EXPECT_FALSE(std::filesystem::exists(textPath));
    }
    qro_base::Environment::GetInstance()->SetClipboardPath(nullptr);
    std::filesystem::remove_all(folder);
}

// Each page shows a copy with its own number.
TEST(ClipboardTest, CopiesThePageNumberOfAHeader) {
    Clipboard document;
    qro_write::Document& model = *document.session.GetDocument();
    qro_write::Story& header = document.builder.AddStory(qro_text::NODE_HEADER, u"page ");
    auto& paragraph = static_cast<qro_text::ParagraphNode&>(*header.GetRootNode()->GetChildNode(0));
    insertPageFieldToHeaderFooter(model, header, paragraph, 0, 0);
    qro_write::SectionProperties section;
    section.SetDefaultHeader(header.GetId());
    document.builder.SetSectionProperties(section);
    document.builder.AddParagraph(u"one");
    document.Open();
    const int shown = document.session.GetDocumentView()
                          ->GetPageFlowLayout()
                          ->GetPage(0)
                          ->GetHeaderInfo()
                          ->GetInstanceStoryId();
    ASSERT_NE(shown, header.GetId());
    const int size = static_cast<int>(model.GetStory(shown)->GetRootNode()->GetSize());
    document.Select(0, size - 1, shown);
    EXPECT_TRUE(document.Copy());
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->storyId, shown);
    document.Select(1, 1);
    EXPECT_TRUE(document.Paste());
    const auto& fields = model.GetMainStory()->GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 1u);
    EXPECT_TRUE(fields.front()->GetBeginNode());
}

TEST(ClipboardTest, PutsACopiedShapeBesideTheSelectedOne) {
    Clipboard document;
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    position.SetXOffset(100);
    document.builder.BeginParagraph();
    document.builder.AddText(u"a");
    const int id = document.builder.AddShape(500, 500, &position).GetShapeId();
    document.builder.EndParagraph();
    document.Open();
    document.Select(1, 2);
    document.session.GetSelection().SetType(WriteSelection::SHAPES);
    EXPECT_TRUE(document.Copy());
    EXPECT_TRUE(document.Paste());
    const auto& nodes = document.session.GetDocument()->GetMainStory()->GetShapeNodeList();
    ASSERT_EQ(nodes.size(), 2u);
    EXPECT_NE(nodes[0]->GetShapeId(), id);
    EXPECT_EQ(nodes[0]->GetShapePosition().GetXOffset(), 350);
    EXPECT_EQ(nodes[1]->GetShapePosition().GetXOffset(), 100);
}

}  // namespace
