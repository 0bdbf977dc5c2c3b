#include <gtest/gtest.h>

#include <sys/resource.h>

#include <algorithm>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>
#include <sstream>

#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "common/OleData.h"
#include "common/colors/ThemeManager.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ImageManager.h"
#include "support/DocumentState.h"
#include "support/EditedDocument.h"
#include "support/StoryNodes.h"
#include "support/TemporaryFolder.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/WriteActionContext.h"
#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/editing/shapes/ShapeSelection.h"
#include "write/ctrl/fields/PageFields.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/queries/EditingAbilities.h"
#include "write/ctrl/readers/ParagraphFormatReader.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/WriteImportFilterFactory.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/Style.h"

using namespace qro_write_ctrl;

namespace {

struct Clipboard : test_support::EditedDocument {
    using EditedDocument::EditedDocument;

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
    bool PasteFromFile() {
        const int source = PasteContents::HTML_FILE;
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
        {"text over what was selected backwards", 0, 3, 7, 4, "one|one|c|d||end|"},
        {"text over itself", 1, 5, 1, 5, "one|two|c|d||end|"},
        {"text into a cell", 1, 5, 8, 8, "one|two|ne|tc|d||end|"},
        {"text of a cell", 8, 9, 0, 3, "c|two|c|d||end|"},
        {"text up to the end of a cell", 5, 10, 0, 3, "c|two|c|d||end|"},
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

// It looks like what is typed there: in many documents, all text is formatted by hand.
TEST(ClipboardTest, PastedPlainTextLooksLikeTheTextAroundIt) {
    using qro_text::RunFormat;
    Clipboard document;
    RunFormat large;
    large.SetSize(20);
    RunFormat bold = large;
    bold.SetBold(RunFormat::TOGGLE_ON);
    document.builder.BeginParagraph();
    document.builder.AddText(u"ab", document.builder.Add(large));
    document.builder.AddText(u"cd", document.builder.Add(bold));
    document.builder.EndParagraph();
    document.Open();
    const auto& story = *document.session.GetDocument()->GetMainStory();
    const auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
    const auto getFormat = [&](int position) {
        const int format = GetNode(story, qro_text::NODE_NONE, position, true)->GetFormatIndex();
        return format < 0 ? RunFormat() : *formats.Get(format);
    };
    const auto select = [&](int start, int end) {
        document.Select(start, end);
        document.session.GetFormatContext().Refresh(*document.session.GetDocument(),
                                                    document.session.GetSelection());
    };
    select(2, 2);
    EXPECT_TRUE(document.PasteText(u"x\ny"));
    EXPECT_EQ(document.GetLines(), "abx|ycd|");
    for (const int position : {2, 3, 4})
        EXPECT_EQ(getFormat(position), large) << position;
    // Over words, it looks like the first of them.
    select(5, 7);
    EXPECT_TRUE(document.PasteText(u"z"));
    EXPECT_EQ(getFormat(5), bold);
}

TEST(ClipboardTest, PastesIntoCells) {
    const struct {
        const char* name;
        int first, last;  // the copied cells
        int from, to;     // the cells that take them; a caret where they are the same
        std::string expected;
    } cases[] = {
        {"a column beside it", 0, 3, 1, 1, "a|a|c||d|d|f||g|h|i||end|"},
        {"a block up to the last cell", 0, 4, 4, 4, "a|b|c||d|a|b||g|d|e||end|"},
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

// Whoever has cut them has no other copy.
TEST(ClipboardTest, CellsTakeSectionsAsParagraphs) {
    Clipboard document;
    document.builder.BeginTable(-1, {2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"c");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"one");
    document.builder.BeginSection({});
    document.builder.AddParagraph(u"two");
    document.Open();
    const std::string lines = document.GetLines();
    const auto countSections = [&] {
        return document.session.GetDocument()->GetMainStory()->GetRootNode()->GetChildCount();
    };
    ASSERT_EQ(countSections(), 2);
    document.Select(0, static_cast<int>(lines.size()));
    EXPECT_TRUE(document.Copy());
    document.Select(0, 0);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(document.GetLines(), lines + lines);
    EXPECT_EQ(countSections(), 2);
}

TEST(ClipboardTest, KeepsCellsThatFindNoPlace) {
    using qro_write::CellFormat;
    const struct {
        const char* name;
        std::vector<std::u16string_view> copied;  // rows; a space is an empty cell
        int caret;
        std::string expected;  // of the rows "ab", "cd" and "ef", whose "d" covers "f"
    } cases[] = {
        {"rows behind the last one", {u"R", u"F"}, 10, "a|b||c|d||e|f||"},
        {"a row that is too long", {u"R9F"}, 0, "a|b||c|d||e|f||"},
        {"a cell that a merged one covers", {u"R9", u"F4"}, 5, "a|b||c|d||e|f||"},
        {"empty cells behind the last ones", {u"R  ", u"   "}, 10, "a|b||c|d||R|f||"},
        {"cells that all fit", {u"R9", u"F4"}, 0, "R|9||F|4||e|f||"},
    };
    for (const auto& [name, copied, caret, expected] : cases) {
        SCOPED_TRACE(name);
        Clipboard document;
        const auto addRow = [&](std::u16string_view row, int merge) {
            document.builder.BeginRow();
            for (size_t cell = 0; cell < row.size(); ++cell) {
                CellFormat format;
                format.SetVMerge(cell == 1 ? merge : CellFormat::MERGE_NONE);
                document.builder.AddCell(row[cell] == u' ' ? u"" : row.substr(cell, 1),
                                         document.builder.Add(format));
            }
            document.builder.EndRow();
        };
        document.builder.BeginTable(-1, {1000, 1000});
        addRow(u"ab", CellFormat::MERGE_NONE);
        addRow(u"cd", CellFormat::MERGE_RESTART);
        addRow(u"ef", CellFormat::MERGE_CONTINUE);
        document.builder.EndTable();
        document.builder.AddParagraph(u"-");
        document.builder.BeginTable(-1, std::vector<float>(copied[0].size(), 1000));
        for (const std::u16string_view row : copied)
            addRow(row, CellFormat::MERGE_NONE);
        const std::u16string_view rest = u"xyz";
        addRow(rest.substr(0, copied[0].size()), CellFormat::MERGE_NONE);
        document.builder.EndTable();
        document.builder.AddParagraph(u"end");
        document.Open();
        const auto findCell = [&](int offset) {
            return static_cast<qro_write::CellNode*>(
                GetNode(*document.session.GetDocument()->GetMainStory(), qro_text::NODE_CELL,
                        offset, false));
        };
        constexpr int COPIED = 17;
        const int end = static_cast<int>(document.GetLines().find('x')) - 2;
        SelectCells(document.session, *findCell(COPIED), *findCell(end));
        ASSERT_TRUE(document.Run(ActionId::CUT_CONTENTS));
        const std::string before = document.GetLines();
        document.Select(caret, caret);
        const bool isPasted = document.Paste();
        EXPECT_EQ(isPasted, before.substr(0, expected.size()) != expected);
        EXPECT_EQ(document.GetLines(), expected + before.substr(expected.size()));
        document.Select(15, 15);
        EXPECT_TRUE(document.Paste()) << "there is still a place for them elsewhere";
        EXPECT_NE(document.GetLines().find("R|", 15), std::string::npos);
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

// Discussions stay together wherever they stand. A second copy is a discussion of its own.
TEST(ClipboardTest, CopiesCommentsWithTheirAnswers) {
    Clipboard document;
    test_support::DocumentBuilder& builder = document.builder;
    const auto addDiscussion = [&builder](const std::u16string& id) {
        builder.AddText(u"abcd");
        builder.AddComment(u"question", 2).SetThread({id, {}, true});
        builder.AddComment(u"answer", 2).SetThread({id + u"1", id, false});
    };
    builder.BeginParagraph();
    addDiscussion(u"000000A");
    const int note = builder.AddFootnote(u"note").GetId();
    const qro_write::Story& box = builder.AddTextBox(builder.AddShape(500, 500), u"box");
    builder.EndParagraph();
    for (const auto& [story, id] :
         {std::pair(document.session.GetDocument()->GetStory(note), u"000000B"),
          std::pair(document.session.GetDocument()->GetStory(box.GetId()), u"000000C")}) {
        builder.BeginStory(*story);
        builder.BeginParagraph();
        addDiscussion(id);
        builder.EndParagraph();
        builder.EndStory();
    }
    builder.AddParagraph(u"end");
    document.Open();
    // Each comment with the text that it is on, and whether its question is on the same.
    const auto describe = [&document] {
        std::multiset<std::string> discussions;
        const qro_write::Document& model = *document.session.GetDocument();
        const auto& comments = model.GetCommentManager().GetComments();
        for (const qro_write::Comment* comment : comments) {
            const qro_write::Comment::Thread& thread = comment->GetThread();
            const auto parents = std::ranges::count_if(comments, [&](const auto* other) {
                return !thread.parentId.empty() && other->GetThread().id == thread.parentId &&
                       other->GetCommentedRoot() == comment->GetCommentedRoot();
            });
            discussions.insert(
                std::to_string(model.GetStory(*comment->GetCommentedRoot())->GetType()) + " " +
                document.GetText(comment->GetId()) + std::to_string(parents) +
                (thread.isResolved ? " done " : " open ") +
                std::to_string(comment->GetRange().GetSize()));
        }
        return discussions;
    };
    const std::multiset<std::string> before = describe();
    EXPECT_EQ(before.size(), 6u);
    EXPECT_EQ(before.count("0 answer\n1 open 2"), 1u);
    const int length = static_cast<int>(document.GetText().size()) - 4;
    document.Select(0, length);
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    EXPECT_TRUE(describe().empty());
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(describe(), before);
    EXPECT_TRUE(document.Paste());
    std::multiset<std::string> twice = before;
    twice.insert(before.begin(), before.end());
    EXPECT_EQ(describe(), twice);
}

// The copy of a box must not lead to the notes of the first one: these may be gone by then.
TEST(ClipboardTest, CopiesTextBoxesWithTheirNotes) {
    Clipboard document;
    document.builder.BeginParagraph();
    const qro_write::Story& box =
        document.builder.AddTextBox(document.builder.AddShape(500, 500), u"box");
    document.builder.EndParagraph();
    document.builder.BeginStory(box);
    document.builder.BeginParagraph();
    document.builder.AddText(u"ab");
    document.builder.AddFootnote(u"note");
    document.builder.EndParagraph();
    document.builder.EndStory();
    document.builder.AddParagraph(u"end");
    document.Open();
    qro_write::Document& model = *document.session.GetDocument();
    const auto getNoteTexts = [&] {
        std::string texts;
        for (const qro_write::Note* note : model.GetNoteManager().GetFootNotes())
            texts += document.GetText(note->GetId());
        return texts;
    };

    document.Select(0, 1);
    EXPECT_TRUE(document.Copy());
    document.Select(2, 2);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(getNoteTexts(), "note\nnote\n");
    document.Select(0, 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    EXPECT_EQ(getNoteTexts(), "note\n");
    document.Select(0, 0);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(getNoteTexts(), "note\nnote\n");
    for (const qro_write::Note* note : model.GetNoteManager().GetFootNotes()) {
        ASSERT_EQ(note->GetNoteRefNode()->GetNote(), note);
        const qro_write::Story* place =
            model.GetStory(*qro_text::NodeUtils::GetRootNode(*note->GetNoteRefNode()));
        ASSERT_TRUE(place);
        EXPECT_NE(place, &box);
        EXPECT_EQ(place->GetType(), qro_text::NODE_TEXTBOX);
    }
}

// The folder that the host offers to all documents.
class ClipboardFolder {
public:
    ClipboardFolder() {
        qro_base::Environment::GetInstance()->SetClipboardPath(
            new std::string(folder_.GetPath() + "/"));
    }
    ClipboardFolder(const ClipboardFolder&) = delete;
    ClipboardFolder& operator=(const ClipboardFolder&) = delete;
    ~ClipboardFolder() { qro_base::Environment::GetInstance()->SetClipboardPath(nullptr); }

    std::string GetPath(const std::string& name) const {
        return folder_.GetPath("clipData/" + name);
    }
    // What is left is what other programs read.
    void RemoveDocument() const {
        for (const auto& file : std::filesystem::directory_iterator(GetPath(""))) {
            if (file.path().extension() == ".docx")
                std::filesystem::remove(file.path());
        }
    }

private:
    test_support::TemporaryFolder folder_;
};

// Files can't grow for a while.
class FullDisk {
public:
    FullDisk() : oldHandler_(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &limit_);
        const rlimit none{0, limit_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &limit_);
        std::signal(SIGXFSZ, oldHandler_);
    }

private:
    rlimit limit_{};
    void (*oldHandler_)(int);
};

TEST(ClipboardTest, LeavesFilesForOtherPrograms) {
    const ClipboardFolder folder;
    Clipboard document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"one");
    document.builder.AddShape(500, 500);
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"two");
    document.Open();
    const std::string textPath = folder.GetPath("clip_text.txt");
    const std::string picturePath = folder.GetPath("clip_image.png");
    const std::string oldPicture = folder.GetPath("clip_html_html_image1.png");
    const auto read = [](const std::string& path) {
        std::ifstream file(path);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    for (const int end : {7, 3}) {
        std::filesystem::create_directories(folder.GetPath(""));
        std::ofstream(oldPicture) << "old";
        document.Select(1, end);
        EXPECT_TRUE(document.Copy());
        EXPECT_EQ(read(textPath), end == 3 ? "ne" : "ne\r\ntw");
        EXPECT_FALSE(std::filesystem::exists(picturePath));
        // The shape is in the first copy only.
        EXPECT_EQ(read(oldPicture).substr(0, 4), end == 3 ? "" : "\x89PNG");
        const std::string lines = document.GetLines();
        EXPECT_TRUE(document.PasteFromFile());
        EXPECT_EQ(document.GetLines(), lines);

        document.Select(3, 4);
        document.session.GetSelection().SetType(WriteSelection::SHAPES);
        EXPECT_TRUE(document.Copy());
        EXPECT_EQ(read(picturePath).substr(0, 4), "\x89PNG");
        EXPECT_FALSE(std::filesystem::exists(textPath));
    }
}

// DOCX in the place of HTML, so that files hold all that a format can carry.
class FormattedFiles final : public WriteActionContext {
public:
    using WriteActionContext::WriteActionContext;

    qro_filter::IExportFilterFactory* GetExportFilterFactory() override { return &exports_; }
    qro_filter::IImportFilterFactory* GetImportFilterFactory() override { return &imports_; }

    static qro_ctrl::ActionContext* Make(qro_ctrl::NativeInterface& owner) {
        return new FormattedFiles(owner);
    }

private:
    struct Exports final : qro_filter::IExportFilterFactory {
        qro_filter::ExportFilter* Create(int format) override {
            return formats.Create(format == HTML ? DOCX : format);
        }
        qro_write_filter::WriteExportFilterFactory formats;
    };
    struct Imports final : qro_filter::IImportFilterFactory {
        qro_filter::ImportFilter* Create(const std::string& path, int type) override {
            return types.Create(path, type == HTML ? DOCX : type);
        }
        qro_write_filter::WriteImportFilterFactory types;
    };

    Exports exports_;
    Imports imports_;
};

// Each run with its effective formats.
std::string describeLooks(Clipboard& document) {
    ParagraphFormatReader reader(*document.session.GetDocument(), -1, false);
    std::ostringstream looks;
    int start = 0;
    int length = 0;
    int type = 0;
    bool changed = false;
    bool moved = false;
    const std::string text = document.GetText();
    if (!reader.Init(0))
        return "";
    do {
        while (reader.Read(start, length, type, changed, moved)) {
            if (type != qro_text::NODE_TEXT)
                continue;
            const auto& run = reader.GetRunResolver();
            const auto& paragraph = reader.GetParagraphResolver();
            looks << text.substr(start, length) << " " << run.GetSize()
                  << (run.IsBold() ? " bold" : "") << (run.IsItalic() ? " italic" : "") << ", "
                  << paragraph.GetLeftIndent(false) << " " << paragraph.GetSpacingBeforeValue()
                  << "\n";
        }
    } while (reader.CheckState());
    return looks.str();
}

// The documents have styles of the same names, but with other sizes and indents.
void addStyledText(test_support::DocumentBuilder& builder, float size, int indent) {
    using qro_text::RunFormat;
    using qro_write::Style;
    RunFormat large;
    large.SetSize(size);
    RunFormat bold;
    bold.SetBold(RunFormat::TOGGLE_ON);
    RunFormat italic;
    italic.SetItalic(RunFormat::TOGGLE_ON);
    qro_text::ParagraphFormat indented;
    indented.SetLeft(indent);
    qro_text::ParagraphFormat spaced;
    spaced.SetSpacingBefore(static_cast<uint16_t>(indent / 2));
    const int text =
        builder.AddStyle(Style::PARAGRAPH, u"text", -1, {.run = large, .paragraph = indented});
    const int title =
        builder.AddStyle(Style::PARAGRAPH, u"title", text, {.run = bold, .paragraph = spaced});
    const int strong = builder.AddStyle(Style::CHARACTER, u"strong", -1, {.run = bold});
    const int grid =
        builder.AddStyle(Style::TABLE, u"grid", -1, {.run = large, .paragraph = spaced});

    qro_text::ParagraphFormat heading;
    heading.SetStyleIndex(title);
    RunFormat emphasis = italic;
    emphasis.SetStyleIndex(strong);
    qro_write::TableFormat table;
    table.SetStyleIndex(grid);
    builder.BeginParagraph(builder.Add(heading));
    builder.AddText(u"ab", builder.Add(RunFormat()));
    builder.AddText(u"cd", builder.Add(emphasis));
    builder.EndParagraph();
    builder.BeginTable(builder.Add(table), {2000});
    builder.BeginRow();
    builder.AddCell(u"cell");
    builder.EndRow();
    builder.EndTable();
    builder.BeginParagraph();
    builder.AddText(u"plain", builder.Add(RunFormat()));
    builder.AddFootnote(u"note");
    builder.AddTextBox(builder.AddShape(500, 500), u"box");
    builder.EndParagraph();
}

// What refers to styles there looks as it did here.
TEST(ClipboardTest, KeepsLooksInAnotherDocument) {
    const ClipboardFolder folder;
    Clipboard source(FormattedFiles::Make);
    addStyledText(source.builder, 14, 300);
    source.Open();
    Clipboard target(FormattedFiles::Make);
    addStyledText(target.builder, 30, 800);
    target.Open();
    const std::string looks = describeLooks(source);
    EXPECT_EQ(looks, "ab 14 bold, 300 150\ncd 14 italic, 300 150\ncell 14, 0 150\nplain 10, 0 0\n");
    const std::string targetLooks = describeLooks(target);

    source.session.SetStoragePath(folder.GetPath("storage"));
    const std::string before = source.Describe();
    source.Select(0, static_cast<int>(source.GetText().size()));
    EXPECT_TRUE(source.Copy());
    source.Select(0, 0);
    EXPECT_EQ(source.Describe(), before);
    target.Select(0, 0);
    EXPECT_TRUE(target.PasteFromFile());
    EXPECT_EQ(describeLooks(target), looks + targetLooks);

    qro_write::Document& model = *target.session.GetDocument();
    EXPECT_EQ(model.GetNoteManager().GetFootNoteCount(), 2);
    const auto& anchors = model.GetMainStory()->GetShapeNodeList();
    ASSERT_EQ(anchors.size(), 2u);
    const qro_drawing::Shape* shape = getAnchoredShape(model, *anchors.front());
    ASSERT_TRUE(shape && shape->GetClientTextbox());
    EXPECT_EQ(target.GetText(
                  static_cast<qro_write::WriteTextBox*>(shape->GetClientTextbox())->GetStoryId()),
              "box\n");
}

// What has a format but no font looks like the text around it, whose font the theme may give, the
// style of usual paragraphs, or that of a heading.
TEST(ClipboardTest, TakesTheUsualFontOfAnotherDocument) {
    constexpr int SOURCE_FONT = 1;
    constexpr int TARGET_FONT = 2;
    constexpr int STYLE_FONT = 3;
    constexpr int HEADING_FONT = 4;
    const ClipboardFolder folder;
    qro_text::RunFonts fromTheme(-1, -1, -1, -1, qro_text::RunFonts::HINT_DEFAULT, 0);
    fromTheme.SetThemeFont(qro_text::RunFonts::ASCII, qro_text::RunFonts::THEME_LATIN, false);
    fromTheme.SetThemeFont(qro_text::RunFonts::H_ANSI, qro_text::RunFonts::THEME_LATIN, false);
    qro_text::RunFormat bold;
    bold.SetBold(qro_text::RunFormat::TOGGLE_ON);
    const auto open = [&](Clipboard& document, int font, int paragraph) {
        qro_write::Document& model = *document.session.GetDocument();
        qro_common::FontScheme::Fonts fonts;
        fonts.latin = font;
        model.GetThemeManager().PutTheme(
            u"theme",
            new qro_common::Theme(new qro_common::ColorScheme(u"", {}),
                                  new qro_common::FontScheme(u"", fonts, fonts), nullptr));
        model.GetThemeManager().SetTheme(u"theme");
        qro_text::RunFormat usual;
        usual.SetRunFontsIndex(model.GetFormatManager().GetRunFonts().Register(fromTheme));
        model.SetDefaultRunFormatIndex(document.builder.Add(usual));
        document.builder.BeginParagraph(paragraph);
        document.builder.AddText(u"sum", document.builder.Add(bold));
        document.builder.EndParagraph();
        document.Open();
        document.session.SetStoragePath(folder.GetPath("storage"));
    };
    Clipboard source;
    open(source, SOURCE_FONT, -1);
    source.Select(0, 3);
    ASSERT_TRUE(source.Copy());
    for (const int expected : {TARGET_FONT, STYLE_FONT, HEADING_FONT}) {
        Clipboard target;
        auto& fonts = target.session.GetDocument()->GetFormatManager().GetRunFonts();
        const auto addStyle = [&](const char16_t* name, int font) {
            qro_text::RunFormat look;
            look.SetRunFontsIndex(fonts.Register({font, font, -1, -1, -1, 0}));
            return target.builder.AddStyle(qro_write::Style::PARAGRAPH, name, -1, {.run = look});
        };
        if (expected != TARGET_FONT)
            target.builder.SetDefaultStyle(target.builder.AddStyle(
                qro_write::Style::PARAGRAPH, u"Normal", addStyle(u"Base", STYLE_FONT)));
        qro_text::ParagraphFormat heading;
        if (expected == HEADING_FONT)
            heading.SetStyleIndex(addStyle(u"Heading", HEADING_FONT));
        open(target, TARGET_FONT, target.builder.Add(heading));
        target.Select(0, 0);
        EXPECT_TRUE(target.PasteFromFile());
        ASSERT_EQ(target.GetLines(), "sumsum|");
        ParagraphFormatReader reader(*target.session.GetDocument(), -1, false);
        int start = 0;
        int length = 0;
        int type = 0;
        bool changed = false;
        bool moved = false;
        ASSERT_TRUE(reader.Init(0) && reader.Read(start, length, type, changed, moved));
        EXPECT_EQ(fonts.Get(reader.GetRunResolver().GetFontIndex(fonts))->GetAscii(), expected);
    }
}

TEST(ClipboardTest, TablesKeepWhatIsReadOutOfThem) {
    const ClipboardFolder folder;
    Clipboard source;
    source.session.SetStoragePath(folder.GetPath("storage"));
    qro_write::TableFormat format;
    format.SetCaption(u"Prices");
    format.SetDescription(u"by year");
    source.builder.BeginTable(source.builder.Add(format), {2000});
    source.builder.BeginRow();
    source.builder.AddCell(u"c");
    source.builder.EndRow();
    source.builder.EndTable();
    source.builder.AddParagraph(u"end");
    source.Open();
    source.Select(0, static_cast<int>(source.GetText().size()));
    ASSERT_TRUE(source.Copy());
    Clipboard target;
    target.builder.AddParagraph(u"end");
    target.Open();
    target.Select(0, 0);
    EXPECT_TRUE(target.PasteFromFile());
    const qro_write::Document& model = *target.session.GetDocument();
    const qro_text::Node* table =
        GetNode(*target.session.GetDocument()->GetMainStory(), qro_text::NODE_TABLE, 0, false);
    ASSERT_TRUE(table);
    const qro_write::TableFormat& pasted =
        *model.GetFormatManager().GetTableFormats().Get(table->GetFormatIndex());
    EXPECT_EQ(pasted.GetCaption(), u"Prices");
    EXPECT_EQ(pasted.GetDescription(), u"by year");
}

// Pages of the web keep less, but all that shows.
TEST(ClipboardTest, KeepsLooksOnItsWayThroughAPage) {
    const ClipboardFolder folder;
    Clipboard source;
    // The body of a document from a file may not be its first story.
    qro_write::Document& copied = *source.session.GetDocument();
    const auto first = copied.TakeStory(copied.GetMainStory()->GetId());
    test_support::DocumentBuilder builder(copied);
    addStyledText(builder, 14, 300);
    source.Open();
    Clipboard target;
    addStyledText(target.builder, 30, 800);
    target.Open();
    const std::string targetLooks = describeLooks(target);
    source.Select(0, static_cast<int>(source.GetText().size()));
    EXPECT_TRUE(source.Copy());
    folder.RemoveDocument();
    target.Select(0, 0);
    EXPECT_TRUE(target.PasteFromFile());
    EXPECT_EQ(describeLooks(target), describeLooks(source) + targetLooks);
    qro_write::Document& model = *target.session.GetDocument();
    const auto& anchors = model.GetMainStory()->GetShapeNodeList();
    ASSERT_EQ(anchors.size(), 2u);
    const qro_drawing::Shape* shape = getAnchoredShape(model, *anchors.front());
    EXPECT_TRUE(shape && shape->GetImageFormatIndex() >= 0);

    // Words stay in the line that they are pasted into.
    Clipboard line;
    line.builder.AddParagraph(u"one two");
    line.Open();
    source.Select(1, 3);
    EXPECT_TRUE(source.Copy());
    folder.RemoveDocument();
    line.Select(4, 4);
    EXPECT_TRUE(line.PasteFromFile());
    EXPECT_EQ(line.GetLines(), "one bctwo|");
    EXPECT_EQ(describeLooks(line), "one  10, 0 0\nb 14 bold, 0 0\nc 14 italic, 0 0\ntwo 10, 0 0\n");
}

// What a page can't say reaches other documents, too, unless another program has copied since.
TEST(ClipboardTest, TakesAllToAnotherDocument) {
    const ClipboardFolder folder;
    Clipboard source;
    source.session.SetStoragePath(folder.GetPath("storage"));
    qro_text::ParagraphFormat numbered;
    numbered.SetNumberingRefIndex(source.builder.AddNumberingRef(source.builder.AddList({{}}), 0));
    source.builder.BeginParagraph(source.builder.Add(numbered));
    source.builder.AddText(u"one");
    source.builder.AddFootnote(u"note");
    source.builder.EndParagraph();
    source.Open();
    source.Select(0, static_cast<int>(source.GetText().size()));
    EXPECT_TRUE(source.Copy());

    Clipboard target;
    target.builder.AddParagraph(u"end");
    target.Open();
    target.Select(0, 0);
    EXPECT_TRUE(target.PasteFromFile());
    const qro_write::Document& document = *target.session.GetDocument();
    EXPECT_EQ(document.GetNoteManager().GetFootNoteCount(), 1);
    const auto findLevel = [&] {
        const auto* paragraph = GetParagraphNode(*target.session.GetDocument()->GetMainStory(), 0);
        const auto* format =
            document.GetFormatManager().GetParagraphFormats().Get(paragraph->GetFormatIndex());
        return GetNumberingLevelIndex(format->GetNumberingRefIndex(), document);
    };
    EXPECT_GE(findLevel(), 0);

    std::ofstream(folder.GetPath("clip_html.html")) << "<p>two</p>";
    target.Select(0, 0);
    EXPECT_TRUE(target.PasteFromFile());
    EXPECT_EQ(target.GetLines().substr(0, 4), "two|");
}

// Cells fill those of another document, too. A whole table stays one.
TEST(ClipboardTest, FillsTheCellsOfAnotherDocument) {
    const ClipboardFolder folder;
    Clipboard source;
    source.session.SetStoragePath(folder.GetPath("storage"));
    source.OpenTable();
    const auto findCell = [](Clipboard& document, int offset) {
        return static_cast<qro_write::CellNode*>(GetNode(
            *document.session.GetDocument()->GetMainStory(), qro_text::NODE_CELL, offset, false));
    };
    constexpr int TABLE = 8;
    SelectCells(source.session, *findCell(source, TABLE), *findCell(source, TABLE + 2));
    ASSERT_TRUE(source.Copy());

    Clipboard target;
    target.builder.BeginTable(-1, {1000, 1000});
    for (const std::u16string_view row : {u"xy", u"vw"}) {
        target.builder.BeginRow();
        target.builder.AddCell(row.substr(0, 1));
        target.builder.AddCell(row.substr(1));
        target.builder.EndRow();
    }
    target.builder.EndTable();
    target.builder.AddParagraph(u"end");
    target.Open();
    target.Select(0, 0);
    EXPECT_TRUE(target.PasteFromFile());
    EXPECT_EQ(target.GetLines(), "c|d||v|w||end|");
    SelectCells(target.session, *findCell(target, 0), *findCell(target, 7));
    EXPECT_TRUE(target.PasteFromFile());
    EXPECT_EQ(target.GetLines(), "c|d||c|d||end|");

    source.Select(TABLE, TABLE + 5);
    source.session.GetSelection().SetType(WriteSelection::TABLE);
    ASSERT_TRUE(source.Copy());
    target.Select(0, 0);
    EXPECT_TRUE(target.PasteFromFile());
    EXPECT_EQ(target.GetLines(), "c|d||c|d||c|d||end|");
}

// Letterheads are tables, and nobody wants to see that.
TEST(ClipboardTest, TablesKeepTheLinesThatTheyHave) {
    const ClipboardFolder folder;
    const auto countLines = [](Clipboard& document) {
        const qro_write::Document& model = *document.session.GetDocument();
        int count = 0;
        qro_text::NodeTracer nodes(*document.session.GetDocument()->GetMainStory()->GetRootNode());
        while (nodes.MoveNext() && nodes.GetNode()->GetNodeType() != qro_text::NODE_TABLE) {
        }
        const qro_write::TableFormat format =
            *model.GetFormatManager().GetTableFormats().Get(nodes.GetNode()->GetFormatIndex());
        EXPECT_FALSE(format.HasStyleIndex() && format.GetStyleIndex() >= 0);
        if (format.GetBorderIndex() < 0)
            return 0;
        const auto& border = *model.GetFormatManager().GetBorders().Get(format.GetBorderIndex());
        for (int side = 0; side < qro_text::Border::SIDE_COUNT; ++side)
            count += border.GetBorderIndex(static_cast<qro_text::BORDER_TYPE::Enum>(side)) >= 0;
        return count;
    };
    {
        Clipboard source;
        source.OpenTable();
        source.session.SetStoragePath(folder.GetPath("storage"));
        source.Select(8, 13);
        ASSERT_TRUE(source.Copy());
    }
    for (const auto& [page, lines] : {std::pair("", 0),
                                      {"<table><tr><td>a</table>", 0},
                                      {"<table border=1><tr><td>a</table>", 6}}) {
        SCOPED_TRACE(page);
        if (*page)
            std::ofstream(folder.GetPath("clip_html.html")) << page;
        Clipboard target;
        target.builder.AddParagraph(u"end");
        target.Open();
        target.Select(0, 0);
        EXPECT_TRUE(target.PasteFromFile());
        EXPECT_EQ(countLines(target), lines);
    }
}

// Cut words must not vanish with a full disk, nor what was copied before.
TEST(ClipboardTest, KeepsAllWhenTheClipboardCantBeWritten) {
    const ClipboardFolder folder;
    Clipboard document;
    document.OpenTable();
    document.session.SetStoragePath(folder.GetPath("storage"));
    document.Select(0, 3);
    EXPECT_TRUE(document.Copy());
    {
        const FullDisk disk;
        document.Select(4, 7);
        EXPECT_FALSE(document.RunReversibly(ActionId::CUT_CONTENTS));
    }
    EXPECT_EQ(document.GetLines(), "one|two|c|d||end|");
    document.Select(4, 4);
    EXPECT_TRUE(document.PasteFromFile());
    EXPECT_EQ(document.GetLines(), "one|onetwo|c|d||end|");
}

// The picture beside it is small, for programs that show what was copied.
TEST(ClipboardTest, TakesShapesToAnotherDocument) {
    const ClipboardFolder folder;
    Clipboard source;
    source.session.SetStoragePath(folder.GetPath("storage"));
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    source.builder.BeginParagraph();
    source.builder.AddTextBox(source.builder.AddShape(9000, 3000, &position), u"first");
    source.builder.AddShape(4000, 3000, &position);
    source.builder.EndParagraph();
    source.Open();
    const auto& anchors = source.session.GetDocument()->GetMainStory()->GetShapeNodeList();
    for (const size_t count : {1, 2}) {
        selectShapes(source.session, {anchors.begin(), anchors.begin() + count});
        EXPECT_TRUE(source.Copy());
        Clipboard target;
        target.builder.AddParagraph(u"end");
        target.Open();
        target.Select(3, 3);
        EXPECT_TRUE(target.PasteFromFile());
        qro_write::Document& model = *target.session.GetDocument();
        const auto& copies = model.GetMainStory()->GetShapeNodeList();
        ASSERT_EQ(copies.size(), count);
        EXPECT_EQ(getSelectedAnchors(target.session).size(), count);
        const qro_drawing::Shape* shape = getAnchoredShape(model, *copies.front());
        EXPECT_NEAR(shape->GetBounds().width, 9000, 1);
        const auto* box = static_cast<const qro_write::WriteTextBox*>(shape->GetClientTextbox());
        ASSERT_TRUE(box);
        EXPECT_EQ(target.GetText(box->GetStoryId()), "first\n");
    }
}

// References to what wasn't copied, or to a name that means something else there, become text.
TEST(ClipboardTest, ReferencesLeadWhereTheyLed) {
    const ClipboardFolder folder;
    Clipboard source;
    source.session.SetStoragePath(folder.GetPath("storage"));
    source.builder.AddParagraph(u"1 2 3");
    source.builder.BeginParagraph();
    for (const std::u16string_view name : {u"copied", u"taken", u"missing"}) {
        source.builder.BeginField();
        source.builder.AddText(u" REF " + std::u16string(name) + u" ");
        source.builder.SeparateField();
        source.builder.AddText(u"x");
        source.builder.EndField();
    }
    source.builder.EndParagraph();
    source.builder.AddBookmark(u"copied", 0, 1);
    source.builder.AddBookmark(u"taken", 2, 3);
    source.Open();
    source.Select(0, static_cast<int>(source.GetText().size()));
    EXPECT_TRUE(source.Copy());
    Clipboard target;
    target.builder.AddParagraph(u"end");
    target.builder.AddBookmark(u"taken", 0, 1);
    target.Open();
    target.Select(3, 3);
    EXPECT_TRUE(target.PasteFromFile());
    EXPECT_EQ(target.session.GetDocument()->GetMainStory()->GetFieldManager().GetAllFields().size(),
              1u);
    EXPECT_NE(target.GetText().find("xx"), std::string::npos);
}

// Other programs can't open files with comments in notes; nothing else takes notes than the body.
TEST(ClipboardTest, NotesTakeNoCommentsAndNoNotes) {
    Clipboard document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"ab");
    document.builder.AddComment(u"remark", 2);
    const int note = document.builder.AddFootnote(u"note").GetId();
    document.builder.EndParagraph();
    document.Open();
    const qro_write::Document& model = *document.session.GetDocument();
    document.Select(0, 3);
    EXPECT_TRUE(document.Copy());
    document.Select(0, 0, note);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(document.GetText(note), "abnote\n");
    EXPECT_EQ(model.GetCommentManager().GetCommentCount(), 1);
    document.Select(0, 4);
    EXPECT_TRUE(document.Copy());
    document.Select(0, 0, note);
    EXPECT_FALSE(document.Paste());
    EXPECT_EQ(document.GetText(note), "abnote\n");
}

TEST(ClipboardTest, PastesWhatOtherProgramsHaveCopied) {
    const ClipboardFolder folder;
    std::filesystem::create_directories(folder.GetPath(""));
    const struct {
        std::string_view page;
        std::string expected;
    } cases[] = {
        {"<meta charset='utf-8'><span style='color: red'>new</span>", "one newtwo|"},
        {"<html>\n<body>\n<!--StartFragment--><p>a</p>\n<p>b</p><!--EndFragment-->\n</body>\n"
         "</html>",
         "one a|b|two|"},
        {"<table><tr><td>a<td>b</table>c", "one |a|b||ctwo|"},
        {"<br>", "one |two|"},
        // Nothing to paste.
        {"", ""},
        {"<html><body><!-- a --> \n</body></html>", ""},
    };
    for (const auto& [page, expected] : cases) {
        SCOPED_TRACE(page);
        std::ofstream(folder.GetPath("clip_html.html")) << page;
        Clipboard document;
        document.builder.AddParagraph(u"one two");
        document.Open();
        document.Select(4, 4);
        if (expected.empty()) {
            const int source = PasteContents::HTML_FILE;
            EXPECT_FALSE(document.Run(ActionId::PASTE_CONTENTS, &source));
            EXPECT_EQ(document.GetLines(), "one two|");
        } else {
            EXPECT_TRUE(document.PasteFromFile());
            EXPECT_EQ(document.GetLines(), expected);
        }
    }
}

TEST(ClipboardTest, PastesOnlyPicturesOfTheClipboard) {
    const ClipboardFolder folder;
    std::filesystem::create_directories(folder.GetPath(""));
    const test_support::TemporaryFolder elsewhere;
    constexpr std::string_view PICTURE = "\x89PNG\r\n\x1a\n and more";
    const std::string photo = elsewhere.Write("photo.png", PICTURE);
    const std::string copied = folder.GetPath("copied.png");
    std::ofstream(copied) << PICTURE;
    for (const auto& [address, pictureCount] :
         {std::pair{photo, 0}, {"file://" + photo, 0}, {copied, 1}, {"copied.png", 1}}) {
        std::ofstream(folder.GetPath("clip_html.html"))
            << "<p>a<img src='" << address << "' width=1 height=1>b</p>";
        Clipboard document;
        document.builder.AddParagraph(u"one");
        document.Open();
        document.Select(0, 0);
        EXPECT_TRUE(document.PasteFromFile());
        const auto& drawings = document.session.GetDocument()->GetDrawingGroupContainer();
        EXPECT_EQ(drawings.GetImageManager().GetImageCount(), pictureCount) << address;
    }
}

// The height of each row of the tables, and whether it is repeated.
std::string describeRows(Clipboard& document) {
    qro_write::Document& model = *document.session.GetDocument();
    std::ostringstream rows;
    qro_text::NodeTracer nodes(*model.GetMainStory()->GetRootNode());
    while (nodes.MoveNext()) {
        const int index = nodes.GetNode()->GetFormatIndex();
        if (nodes.GetNode()->GetNodeType() != qro_text::NODE_ROW)
            continue;
        const qro_write::RowFormat format =
            index < 0 ? qro_write::RowFormat()
                      : *model.GetFormatManager().GetRowFormats().Get(index);
        rows << (format.GetHeight() ? format.GetHeight()->GetValue() : 0)
             << (format.GetHeader() ? " repeated|" : "|");
    }
    return rows.str();
}

// The text size of each row's mark.
std::string describeRowMarks(Clipboard& document) {
    qro_write::Document& model = *document.session.GetDocument();
    std::ostringstream marks;
    qro_text::NodeTracer nodes(*model.GetMainStory()->GetRootNode());
    while (nodes.MoveNext()) {
        if (nodes.GetNode()->GetNodeType() != qro_text::NODE_ROW)
            continue;
        const auto& row = static_cast<const qro_text::CompositeNode&>(*nodes.GetNode());
        const int mark = row.GetChildNode(row.GetChildCount() - 1)->GetFormatIndex();
        marks << model.GetFormatManager().GetRunFormats().Get(mark)->GetSize() << "|";
    }
    return marks.str();
}

// Rows of different heights, of which the first is repeated on each page.
void addFormattedRows(Clipboard& document) {
    test_support::DocumentBuilder& builder = document.builder;
    builder.BeginTable(-1, {1000, 1000});
    for (const int number : {1, 2, 3}) {
        qro_write::RowFormat format;
        format.SetHeight({qro_write::RowHeight::AT_LEAST, 400 * number});
        if (number == 1)
            format.SetHeader(true);
        qro_text::RunFormat mark;
        mark.SetSize(static_cast<float>(10 * number));
        qro_write::RowNode& row = builder.BeginRow(builder.Add(format));
        builder.AddCell(u"a");
        builder.AddCell(u"b");
        builder.EndRow();
        row.GetChildNode(row.GetChildCount() - 1)->SetFormatIndex(builder.Add(mark));
    }
    builder.EndTable();
    builder.AddParagraph(u"end");
}

TEST(ClipboardTest, CopiedRowsKeepTheirOwnFormats) {
    const ClipboardFolder folder;
    const std::string all = "400 repeated|800|1200|";
    const struct {
        const char* name;
        int first, last;  // offsets in the copied cells
        std::string expected;
        std::string marks;
    } cases[] = {
        {"all rows", 0, 12, all, "10|20|30|"},
        {"the first rows", 0, 7, "400 repeated|800|", "10|20|"},
        {"a column of the last rows", 7, 12, "800|1200|", "20|30|"},
    };
    for (const auto& [name, first, last, expected, marks] : cases) {
        SCOPED_TRACE(name);
        Clipboard document(FormattedFiles::Make);
        addFormattedRows(document);
        document.Open();
        ASSERT_EQ(describeRows(document), all);
        document.session.SetStoragePath(folder.GetPath("storage"));
        const auto findCell = [&](int offset) {
            return static_cast<qro_write::CellNode*>(
                GetNode(*document.session.GetDocument()->GetMainStory(), qro_text::NODE_CELL,
                        offset, false));
        };
        SelectCells(document.session, *findCell(first), *findCell(last));
        EXPECT_TRUE(document.Copy());
        const int end = static_cast<int>(document.GetText().size()) - 1;
        document.Select(end, end);
        EXPECT_TRUE(document.Paste());
        EXPECT_EQ(describeRows(document), all + expected);
        EXPECT_EQ(describeRowMarks(document), "10|20|30|" + marks);

        Clipboard other(FormattedFiles::Make);
        other.builder.AddParagraph(u"other");
        other.Open();
        other.Select(0, 0);
        EXPECT_TRUE(other.PasteFromFile());
        EXPECT_EQ(describeRows(other), expected);
    }
}

// As a keyboard selects them.
TEST(ClipboardTest, TextOfSomeCellsIsCopiedAsCells) {
    Clipboard document;
    document.builder.BeginTable(-1, {1000, 1000, 1000});
    document.builder.BeginRow();
    for (const std::u16string_view text : {u"a", u"b", u"c"})
        document.builder.AddCell(text);
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    document.Select(0, 4);
    ASSERT_TRUE(document.Copy());
    document.Select(2, 2);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(document.GetLines(), "a|a|b||end|");
    document.Select(7, 7);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(document.GetLines(), "a|a|b|||a|b||end|");
}

// Keyboards set ranges without asking what is selected.
TEST(ClipboardTest, CopiesTheTextThatWasSetWhileAShapeWasSelected) {
    Clipboard document;
    document.OpenTable();
    const int length = static_cast<int>(document.GetText().size());
    const auto copy = [&](int start, int end, WriteSelection::Type type) {
        document.Select(start, end);
        document.session.GetSelection().SetType(type);
        return document.Copy()
                   ? test_support::GetLeafText(*document.session.GetClipContents()->GetContent())
                   : u"nothing";
    };
    for (int start = 0; start < length; ++start) {
        for (int end = start + 1; end <= length; ++end) {
            EXPECT_EQ(copy(start, end, WriteSelection::SHAPES),
                      copy(start, end, WriteSelection::TEXT))
                << start << " " << end;
        }
    }
}

TEST(ClipboardTest, WhatIsPastedBetweenTablesKeepsThemApart) {
    Clipboard document;
    for (const std::u16string_view text : {u"between", u"end"}) {
        document.builder.BeginTable(-1, {2000});
        document.builder.BeginRow();
        document.builder.AddCell(u"a");
        document.builder.EndRow();
        document.builder.EndTable();
        document.builder.AddParagraph(text);
    }
    document.Open();
    // From the end of a row on.
    document.Select(2, 11);
    ASSERT_TRUE(document.PasteText(u"new"));
    EXPECT_EQ(document.GetLines(), "a||new|a||end|");
}

// The cell that began the merge isn't among them.
TEST(ClipboardTest, CopiedRowsBeginTheirOwnMerges) {
    Clipboard document;
    const auto merge = [&document](int kind) {
        qro_write::CellFormat format;
        format.SetVMerge(kind);
        return document.builder.Add(format);
    };
    document.builder.BeginTable(-1, {2000, 2000});
    for (const int kind :
         {qro_write::CellFormat::MERGE_RESTART, qro_write::CellFormat::MERGE_CONTINUE,
          qro_write::CellFormat::MERGE_CONTINUE}) {
        document.builder.BeginRow();
        document.builder.AddCell(u"", merge(kind));
        document.builder.AddCell(u"b");
        document.builder.EndRow();
    }
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    document.Select(4, 12);
    ASSERT_TRUE(document.Copy());
    document.Select(13, 13);
    ASSERT_TRUE(document.Paste());
    EXPECT_EQ(document.GetLines(), "|b|||b|||b||e||b|||b||nd|");
    const auto& body = *document.session.GetDocument()->GetMainStory();
    const qro_text::Node* table = GetNode(body, qro_text::NODE_TABLE, 15, false);
    ASSERT_TRUE(table);
    EXPECT_EQ(test_support::FindTableFault(*document.session.GetDocument(),
                                           static_cast<const qro_write::TableNode&>(*table)),
              "");
}

// The number in front of a note's text belongs to the note, wherever the text goes.
TEST(ClipboardTest, CopiedNotesLeaveTheirNumberBehind) {
    Clipboard document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"text");
    qro_write::Note& note = document.builder.AddFootnote(u"");
    document.builder.EndParagraph();
    const auto& text = *document.session.GetDocument()->GetStory(note.GetId());
    document.builder.BeginStory(text);
    qro_write::NodeUtils::AppendFootnoteRefNode(document.builder.BeginParagraph(), nullptr, 0,
                                                &note, false);
    document.builder.AddText(u"noted");
    document.builder.EndParagraph();
    document.builder.EndStory();
    document.Open();
    document.Select(1, 7, note.GetId());
    ASSERT_TRUE(document.Copy());
    document.Select(0, 0);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(document.GetLines().substr(0, 9), "notedtext");

    document.Select(1, 7, note.GetId());
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(test_support::GetLeafText(*text.GetRootNode()),
              u"\n\x02"
              u"noted\n");
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(test_support::GetLeafText(*text.GetRootNode()),
              u"\n\x02"
              u"notednoted\n");
}

// No file could keep them there.
TEST(ClipboardTest, LeavesCommentsOutOfOtherComments) {
    Clipboard document;
    document.builder.BeginParagraph();
    document.builder.AddText(u"text");
    const int comment = document.builder.AddComment(u"comment", 4).GetId();
    document.builder.EndParagraph();
    document.Open();
    const qro_write::Document& model = *document.session.GetDocument();
    document.Select(0, 5);
    ASSERT_TRUE(document.Copy());
    document.Select(0, 0, comment);
    EXPECT_TRUE(document.Paste());
    EXPECT_EQ(test_support::GetLeafText(*model.GetStory(comment)->GetRootNode()), u"textcomment\n");
    EXPECT_EQ(model.GetCommentManager().GetCommentCount(), 1);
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

// The object must still know its picture, or no file would hold it.
TEST(ClipboardTest, KeepsTheDataOfEmbeddedObjects) {
    using qro_write::Field;
    Clipboard document;
    document.builder.BeginParagraph();
    Field& field = document.builder.BeginField();
    document.builder.AddText(u" EMBED Word.Document.12 ");
    document.builder.SeparateField();
    const int id = document.builder.AddShape(500, 500).GetShapeId();
    document.builder.EndField();
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    document.builder.AddShape(500, 500, &position);
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"end");
    auto object = std::make_unique<qro_common::OleData>();
    object->SetShapeId(id);
    object->SetData({1, 2, 3});
    field.SetType(qro_write::FieldType::EMBED);
    field.SetData(Field::EMBED, object.release());
    document.Open();

    const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
    selectShapes(document.session, body.GetShapeNodeList());
    EXPECT_FALSE(canGroupShapes(document.session));
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_SHAPE_GROUPING));

    selectShapes(document.session, {body.FindShapeNode(id)});
    EXPECT_TRUE(document.Run(ActionId::CUT_CONTENTS));
    const int end = static_cast<int>(body.GetRootNode()->GetSize()) - 1;
    document.Select(end, end);
    EXPECT_TRUE(document.Paste());
    ASSERT_EQ(body.GetFieldManager().GetAllFields().size(), 1u);
    const Field& pasted = *body.GetFieldManager().GetAllFields().front();
    const auto* data = static_cast<const qro_common::OleData*>(pasted.GetData(Field::EMBED));
    ASSERT_TRUE(data);
    const qro_write::ShapeNode* anchor = body.FindShapeNode(data->GetShapeId());
    ASSERT_TRUE(anchor);
    EXPECT_GT(qro_text::NodeUtils::GetAbsStart(*anchor), pasted.GetSeparatorPos());
    EXPECT_LT(qro_text::NodeUtils::GetAbsStart(*anchor), pasted.GetEndPos());
}

TEST(ClipboardTest, TextBehindPastedLinesKeepsTheFormatOfItsParagraph) {
    const struct {
        int position;
        std::vector<int> alignments;
    } cases[] = {{0, {1, 1, 1, 0}}, {7, {1, 1, 1, 0}}, {12, {1, 1, 1, 0}}};
    for (const auto& [position, alignments] : cases) {
        Clipboard document;
        qro_text::ParagraphFormat centred;
        centred.SetLogicalAlign(1);
        document.builder.AddParagraph(u"Heading here", document.builder.Add(centred));
        document.builder.AddParagraph(u"text");
        document.Open();
        document.Select(position, position);
        ASSERT_TRUE(document.PasteText(u"one\ntwo\nthree"));
        const auto& formats = document.session.GetDocument()->GetFormatManager();
        const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
        std::vector<int> found;
        for (int offset = 0; offset < static_cast<int>(body.GetRootNode()->GetSize());) {
            const qro_text::Node& paragraph = *GetParagraphNode(body, offset);
            const int format = paragraph.GetFormatIndex();
            found.push_back(
                format < 0 ? 0 : formats.GetParagraphFormats().Get(format)->GetLogicalAlign());
            offset += static_cast<int>(paragraph.GetSize());
        }
        // The line that the user sees last holds the text that stood behind the caret.
        ASSERT_EQ(found.size(), 4u);
        EXPECT_EQ(found[2], 1) << position;
        EXPECT_EQ(found[3], 0) << position;
    }
}

TEST(ClipboardTest, WhatHangsOnWordsIsOnThePastedLines) {
    for (const char16_t* text : {u"one\ntwo", u"one\n\ntwo\n"}) {
        const std::u16string lines = text;
        Clipboard document;
        document.builder.BeginParagraph();
        document.builder.AddText(u"pay a deposit");
        const auto& comment = document.builder.AddComment(u"how much?", 7).GetRange();
        document.builder.AddText(u" first");
        document.builder.EndParagraph();
        document.builder.AddBookmark(u"sum", 6, 13);
        document.Open();
        document.Select(6, 13);
        ASSERT_TRUE(document.PasteText(lines));
        const int end = 6 + static_cast<int>(lines.size());
        EXPECT_EQ(document.GetText(), "pay a " + qro_base::ToUtf8(lines) + "\5 first\n");
        EXPECT_EQ(std::pair(comment.GetStart(), comment.GetEnd()), std::pair(6, end));
        const auto sum = findBookmark(*document.session.GetDocument(), u"sum");
        ASSERT_TRUE(sum);
        EXPECT_EQ(std::pair(sum->start, sum->end), std::pair(6, end));
    }
}

}  // namespace
