/*
 * Saves documents as .doc, opens them again and checks that things which refer to something else
 * are still tied to it: lists and their levels, styles, bookmarks, notes, comments, fields and
 * embedded objects. A test builds its content in the document of session_, mostly through builder_
 * and numbering_, and then calls SaveAndOpen, which fills opened_. After that it looks at the
 * opened document, or reads the saved file itself with DocReader where the bytes matter to other
 * programs, above all the table of field marks.
 */
#include <gtest/gtest.h>

#include <memory>
#include <set>

#include "common/OleData.h"
#include "olefs/MemoryOleSource.h"
#include "olefs/Ole10Native.h"
#include "olefs/StorageEntry.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/read/PositionTable.h"
#include "write/filter/doc/records/Fld.h"
#include "write/filter/doc/write/DocExporter.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/fields/FieldType.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {
namespace {

using qro_text::NumberingFormat;
using qro_text::ParagraphFormat;
using qro_write::Field;
using qro_write::NumberingDef;
using qro_write::NumberingIns;
using qro_write::NumberingManager;
using test_support::TestFilterSession;

// What refers to something else in the document, saved and opened again.
class DocReferences : public testing::Test {
protected:
    // GoogleTest calls this once before the first test of the class, so nothing here may depend on
    // a single test.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // The file is opened in a second session, so that nothing can get from the first document to
    // the second except through the file. An ASSERT only returns from the function it stands in,
    // which has to be void for that.
    void SaveAndOpen() {
        const std::string path = folder_.GetPath("saved.doc");
        DocExporter exporter;
        exporter.Init(&session_, nullptr, path, &session_);
        ASSERT_TRUE(exporter.DoFilter());
        opened_ = std::make_unique<TestFilterSession>(path, folder_.GetPath());
        DocImportFilter filter;
        ASSERT_EQ(opened_->Import(filter), 0);
    }

    // Of the main text.
    std::vector<int> ReadSavedFieldCodes() const {
        // A begin mark keeps the type of its field in the byte that an end mark uses for flags, so
        // only begin marks are collected. They come in the order of the text: the code of an outer
        // field stands before those of the fields in it.
        DocReader reader(folder_.GetPath("saved.doc"), {});
        EXPECT_EQ(reader.ReadDoc(), 0);
        const PositionTable marks(reader.ReadTable(FIB::PLCF_FLD_MOM), Fld::SIZE);
        std::vector<int> codes;
        for (size_t index = 0; index < marks.GetCount(); ++index) {
            Fld mark;
            marks.GetRecord(index).Read(mark);
            if (mark.ch == Fld::BEGIN)
                codes.push_back(mark.grffld);
        }
        return codes;
    }

    // Levels are registered on their own. A definition or an override refers to one by the index
    // returned here.
    int AddLevel(const std::u16string& text, int numberFormat, int start) {
        NumberingFormat level;
        level.SetLevelText(text);
        level.SetNumberFormat(numberFormat);
        level.SetStart(start);
        return numbering_.GetNumberingFormats().Register(level);
    }
    // Registers the definition first, as the instance needs its index, and gives the instance a
    // serial number of its own. The result is the index of the instance, which AddListParagraph
    // takes.
    int AddList(const NumberingDef& definition) {
        return numbering_.GetNumberingInstances().Register(NumberingIns(
            numbering_.GetNumberingDefs().Register(definition), numbering_.IncreaseSerialNumber()));
    }
    // A paragraph reaches its list step by step: its format has the index of a numbering
    // reference, the reference names the instance and the level, and the instance names the
    // definition. GetList and GetDefinition go the same way in the opened document.
    void AddListParagraph(int list, int level = 0) {
        ParagraphFormat format;
        format.SetNumberingRefIndex(builder_.AddNumberingRef(list, level));
        builder_.AddParagraph(u"item", builder_.Add(format));
    }
    // In the opened document, of the list of a paragraph.
    const NumberingIns& GetList(int paragraph) const {
        // The first child of the root is the section and the children of that are the paragraphs,
        // so paragraph counts from 0 in the order in which a test added them.
        const qro_write::Document& document = opened_->document;
        const auto& section = static_cast<const qro_text::CompositeNode&>(
            *opened_->document.GetMainStory()->GetRootNode()->GetChildNode(0));
        const ParagraphFormat& format = *document.GetFormatManager().GetParagraphFormats().Get(
            section.GetChildNode(paragraph)->GetFormatIndex());
        const NumberingManager& numbering = document.GetNumberingManager();
        return *numbering.GetNumberingInstances().Get(
            numbering.GetNumberingRefs().Get(format.GetNumberingRefIndex())->GetInstanceIndex());
    }
    const NumberingDef& GetDefinition(int paragraph) const {
        return *opened_->document.GetNumberingManager().GetNumberingDefs().Get(
            GetList(paragraph).GetDefinitionIndex());
    }
    const NumberingFormat& GetLevel(int index) const {
        return *opened_->document.GetNumberingManager().GetNumberingFormats().Get(index);
    }

    // The order of these members matters: session_ needs paths in folder_, and builder_ and
    // numbering_ refer to the document of session_. They are destroyed in reverse, so the folder
    // goes last, after both sessions.
    test_support::TemporaryFolder folder_;
    TestFilterSession session_{folder_.GetPath("open.txt"), folder_.GetPath()};
    test_support::DocumentBuilder builder_{session_.document};
    NumberingManager& numbering_ = session_.document.GetNumberingManager();
    std::unique_ptr<TestFilterSession> opened_;
};

TEST_F(DocReferences, KeepsLevelsOfLists) {
    // text goes into the definition, and read is what has to come back. A % that no digit follows
    // is plain text, as in 100%. A restartLimit of -1 means that the test sets none.
    const struct {
        std::u16string text;
        std::u16string read;
        int format;
        int suffix;
        int restartLimit;
    } cases[] = {
        {u"%1", u"%1", NumberingFormat::FORMAT_DECIMAL, NumberingFormat::SUFFIX_TAB, -1},
        {u"%1%%2%)", u"%1%%2%)", 2, NumberingFormat::SUFFIX_SPACE, 0},
        {u"100%", u"100%", NumberingFormat::FORMAT_NONE, NumberingFormat::SUFFIX_NOTHING, 1},
        {u"\uF0B7", u"\uF0B7", NumberingFormat::FORMAT_BULLET, NumberingFormat::SUFFIX_TAB, -1},
        // A file has room for nine numbers.
        {u"%1%1%1%1%1%1%1%1%1%1.", u"%1%1%1%1%1%1%1%1%1.", 1, NumberingFormat::SUFFIX_TAB, -1},
    };
    NumberingDef definition;
    // It isn't as simple as it says.
    definition.SetMultiLevelType(NumberingDef::SINGLE_LEVEL);
    definition.SetName(u"legal");
    for (int level = 0; const auto& test : cases) {
        NumberingFormat format;
        format.SetLevelText(test.text);
        format.SetNumberFormat(test.format);
        format.SetSuffix(static_cast<uint8_t>(test.suffix));
        format.SetStart(3);
        if (test.restartLimit >= 0)
            format.SetRestartLimit(test.restartLimit);
        // The cases become the levels 0 to 4, and 5 to 8 stay unset.
        definition.SetLevel(level++, numbering_.GetNumberingFormats().Register(format));
    }
    AddListParagraph(AddList(definition));
    SaveAndOpen();

    const NumberingDef& read = GetDefinition(0);
    EXPECT_EQ(read.GetName(), u"legal");
    for (int level = 0; const auto& test : cases) {
        SCOPED_TRACE(level);
        const NumberingFormat& format = GetLevel(read.GetLevel(level));
        EXPECT_EQ(format.GetLevelText(), test.read);
        EXPECT_EQ(format.GetNumberFormat(), test.format);
        EXPECT_EQ(format.GetSuffix(), test.suffix);
        // A level for which no limit was set comes back with its own index as the limit, such as 4
        // for the last case.
        EXPECT_EQ(format.GetRestartLimit(), test.restartLimit < 0 ? level : test.restartLimit);
        EXPECT_EQ(format.GetStart(), 3);
        ++level;
    }
    // Nothing was set for level 8. It still comes back as a level that can be looked up, with
    // neither a number nor a text.
    EXPECT_EQ(GetLevel(read.GetLevel(8)).GetNumberFormat(), NumberingFormat::FORMAT_NONE);
    EXPECT_EQ(GetLevel(read.GetLevel(8)).GetLevelText(), u"");
}

TEST_F(DocReferences, KeepsWhatListsChange) {
    NumberingDef definition;
    definition.SetMultiLevelType(NumberingDef::HYBRID_MULTILEVEL);
    definition.SetLevel(0, AddLevel(u"%1.", 0, 1));
    const int list = AddList(definition);
    // A copy of the first list: it shares the definition and differs in its serial number and in
    // what it overrides.
    NumberingIns changed = *numbering_.GetNumberingInstances().Get(list);
    changed.SetSerialNumber(numbering_.IncreaseSerialNumber());
    // A start of 0 is a real override and mustn't be taken for none, which reads as std::nullopt.
    // Level 0 gets only a start, level 2 only another level, and level 4 gets both.
    changed.SetStartOverride(0, 0);
    changed.SetLevelOverride(2, AddLevel(u"(%3)", 4, 5));
    changed.SetLevelOverride(4, AddLevel(u"[%5]", 1, 1));
    changed.SetStartOverride(4, 7);
    AddListParagraph(list);
    AddListParagraph(numbering_.GetNumberingInstances().Register(changed));
    SaveAndOpen();

    EXPECT_EQ(GetList(0).GetDefinitionIndex(), GetList(1).GetDefinitionIndex());
    EXPECT_EQ(GetDefinition(0).GetMultiLevelType(), NumberingDef::HYBRID_MULTILEVEL);
    EXPECT_EQ(GetList(0).GetStartOverride(0), std::nullopt);
    const NumberingIns& read = GetList(1);
    EXPECT_EQ(read.GetStartOverride(0), 0);
    // The level that replaces this one starts at 5 by itself. That is a property of the level and
    // mustn't turn into an override of the start.
    EXPECT_EQ(read.GetStartOverride(2), std::nullopt);
    EXPECT_EQ(read.GetStartOverride(4), 7);
    // A new start alone doesn't replace the level.
    EXPECT_EQ(read.GetLevelOverride(0), -1);
    EXPECT_EQ(GetLevel(read.GetLevelOverride(2)).GetLevelText(), u"(%3)");
    EXPECT_EQ(GetLevel(read.GetLevelOverride(2)).GetStart(), 5);
}

// The second list uses the levels of the numbering style, which the first one defines. A list that
// shares a definition stands between them.
TEST_F(DocReferences, KeepsNumberingStyles) {
    NumberingDef plain;
    plain.SetLevel(0, AddLevel(u"-", 23, 1));
    const int plainList = AddList(plain);
    // This list differs from the one before only in its serial number. As both use one definition,
    // the lists and the definitions no longer run in step, and code that took the index of one for
    // the other would find the wrong levels for those that follow.
    NumberingIns copy = *numbering_.GetNumberingInstances().Get(plainList);
    copy.SetSerialNumber(numbering_.IncreaseSerialNumber());
    const int copyList = numbering_.GetNumberingInstances().Register(copy);

    qro_write::StyleManager& styles = session_.document.GetStyleManager();
    // The style and the definition point at each other, so one has to exist first. The style is
    // added without a list, the definition links to it, and then a copy of the style gets the
    // format with the list and replaces it.
    const int style = builder_.AddStyle(qro_write::Style::NUMBERING, u"Articles");
    NumberingDef owner;
    owner.SetMultiLevelType(NumberingDef::MULTILEVEL);
    owner.SetStyleLink(style);
    owner.SetLevel(0, AddLevel(u"Article %1", 1, 1));
    const int ownerList = AddList(owner);
    ParagraphFormat format;
    // The style refers to the list with -1 in place of a level.
    format.SetNumberingRefIndex(builder_.AddNumberingRef(ownerList, -1));
    qro_write::Style changed = *styles.GetStyle(style);
    changed.SetParagraphFormatIndex(builder_.Add(format));
    styles.SetStyle(style, changed);
    // This definition has no levels, only the link to the style. The text that its paragraph shows
    // after opening can come only from the levels of owner.
    NumberingDef user;
    user.SetMultiLevelType(NumberingDef::MULTILEVEL);
    user.SetNumberingStyleLink(style);

    // The order gives the numbers of the paragraphs below: 0 and 1 share plain, 2 has owner and 3
    // has user.
    for (const int list : {plainList, copyList, ownerList, AddList(user)})
        AddListParagraph(list);
    SaveAndOpen();

    for (const int paragraph : {2, 3})
        EXPECT_EQ(GetLevel(GetDefinition(paragraph).GetLevel(0)).GetLevelText(), u"Article %1");
    // The definition that has nothing to do with the style mustn't get a link to it.
    EXPECT_EQ(GetDefinition(0).GetStyleLink(), -1);
    const qro_write::Style* link =
        opened_->document.GetStyleManager().GetStyle(GetDefinition(2).GetStyleLink());
    ASSERT_TRUE(link);
    EXPECT_EQ(link->GetName(), u"Articles");
}

// Programs that rename one of two styles with the same name would add one at each save.
TEST_F(DocReferences, OwnStylesDontRepeatBuiltInOnes) {
    using qro_write::Style;
    qro_text::RunFormat raised;
    raised.SetVertAlign(qro_text::RunFormat::SUPERSCRIPT);
    qro_write::StyleManager& styles = session_.document.GetStyleManager();
    // All character styles get the same raised format, so the own footnote reference looks just
    // like the built-in one.
    const auto add = [&](int type, const char16_t* name, bool isBuiltIn) {
        Style style(type);
        style.SetName(name);
        style.SetBuiltIn(isBuiltIn);
        if (type == Style::CHARACTER)
            style.SetRunFormatIndex(builder_.Add(raised));
        return styles.AddStyle(style);
    };
    for (const char16_t* name : {u"Normal", u"caption", u"Title"})
        add(Style::PARAGRAPH, name, true);
    for (const char16_t* name : {u"footnote reference", u"Strong"})
        add(Style::CHARACTER, name, true);
    // It has the name and the kind of a built-in style and nothing uses it, so it isn't expected
    // back.
    add(Style::PARAGRAPH, u"caption", false);
    add(Style::PARAGRAPH, u"Strong", false);  // of another kind
    add(Style::PARAGRAPH, u"Client", false);
    ParagraphFormat title;
    // This one repeats a built-in paragraph style too, but a paragraph uses it, and it stays.
    title.SetStyleIndex(static_cast<int16_t>(add(Style::PARAGRAPH, u"Title", false)));
    qro_text::RunFormat reference;
    // The run uses its own character style, but that one gives way to the built-in style of the
    // same name and look.
    reference.SetStyleIndex(
        static_cast<int16_t>(add(Style::CHARACTER, u"footnote reference", false)));
    builder_.AddParagraph(u"text", builder_.Add(title), builder_.Add(reference));
    SaveAndOpen();

    const qro_write::StyleManager& read = opened_->document.GetStyleManager();
    std::set<std::u16string> own;
    for (int index = 0; index < read.GetStyleCount(); ++index) {
        if (!read.GetStyle(index)->GetBuiltIn())
            own.insert(read.GetStyle(index)->GetName());
    }
    EXPECT_EQ(own, (std::set<std::u16string>{u"Client", u"Strong", u"Title"}));
    const auto& paragraph = *static_cast<const qro_text::CompositeNode*>(
        opened_->document.GetMainStory()->GetRootNode()->GetChildNode(0, qro_text::NODE_PARAGRAPH));
    const auto& runs = opened_->document.GetFormatManager().GetRunFormats();
    const Style* used =
        read.GetStyle(runs.Get(paragraph.GetChildNode(0)->GetFormatIndex())->GetStyleIndex());
    ASSERT_TRUE(used);
    // No own style has this name any more, as the set above shows, so the run has to point at the
    // built-in one.
    EXPECT_EQ(used->GetName(), u"footnote reference");
}

TEST_F(DocReferences, KeepsBookmarksThatOverlap) {
    builder_.AddParagraph(u"one two three four");
    // The text has 18 characters. first ends at 3, inside middle, and middle begins at 2, inside
    // first, so the two cross without one holding the other. point is empty and lies inside both
    // all and middle.
    const struct {
        std::u16string_view name;
        int start;
        int end;
    } cases[] = {{u"all", 0, 18}, {u"first", 0, 3}, {u"middle", 2, 13}, {u"point", 5, 5}};
    for (const auto& [name, start, end] : cases)
        builder_.AddBookmark(name, start, end);
    SaveAndOpen();

    const auto* bookmarks = opened_->document.GetMainStory()->GetBookmarkManager();
    ASSERT_TRUE(bookmarks);
    // The search by name below would find one of two equal bookmarks, so the count is checked as
    // well.
    EXPECT_EQ(bookmarks->GetBookmarkCount(), 4);
    for (const auto& [name, start, end] : cases) {
        const qro_write::Bookmark* bookmark = bookmarks->Find(name);
        ASSERT_TRUE(bookmark);
        EXPECT_EQ(bookmark->GetRange().GetStart(), start);
        EXPECT_EQ(bookmark->GetRange().GetEnd(), end);
    }
}

TEST_F(DocReferences, KeepsNotes) {
    builder_.BeginParagraph();
    builder_.AddText(u"a");
    builder_.AddFootnote(u"numbered");
    builder_.AddText(u"b");
    // The custom mark isn't part of the note: the reference only says that its mark is ordinary
    // text behind it, here the * that follows.
    builder_.AddFootnote(u"own").GetNoteRefNode()->SetCustomMark(true);
    builder_.AddText(u"*c");
    // Somebody deleted its mark.
    builder_.AddFootnote(u"bare").GetNoteRefNode()->SetCustomMark(true);
    builder_.EndParagraph();
    SaveAndOpen();

    const auto& notes = opened_->document.GetNoteManager().GetFootNotes();
    ASSERT_EQ(notes.size(), 3u);
    // A reference takes one character, so a, note, b, note, * and c put the notes at 1, 3 and 6.
    // The last one claims a mark of its own, but no text follows it in the paragraph, and it comes
    // back as a numbered note.
    for (const auto& [index, position, isCustom, expected] :
         {std::tuple(0u, 1, false, u"numbered\n"),
          {1u, 3, true, u"own\n"},
          {2u, 6, false, u"bare\n"}}) {
        std::u16string text;
        // Sets no limit, so the whole story is read, with the line break that ends its paragraph.
        uint64_t remaining = UINT64_MAX;
        opened_->document.GetStory(notes[index]->GetId())
            ->GetRootNode()
            ->FillContents(text, 0, remaining);
        EXPECT_EQ(text, expected);
        EXPECT_EQ(notes[index]->GetPos(), position);
        EXPECT_EQ(notes[index]->GetNoteRefNode()->GetCustomMark(), isCustom);
    }
}

// The file has comments only in the main text. Other programs would take them for the mark.
TEST_F(DocReferences, KeepsCommentsOfNotesApartFromOwnMarks) {
    builder_.BeginParagraph();
    builder_.AddText(u"a");
    const qro_write::Note& note = builder_.AddFootnote(u"note");
    note.GetNoteRefNode()->SetCustomMark(true);
    builder_.AddText(u"*b");
    builder_.EndParagraph();
    // From here to EndStory the builder writes into the note, so the comment is about the note's
    // text.
    builder_.BeginStory(*session_.document.GetStory(note.GetId()));
    builder_.BeginParagraph();
    builder_.AddText(u"more");
    builder_.AddComment(u"why?", 4);
    builder_.EndParagraph();
    builder_.EndStory();
    SaveAndOpen();

    // The comment can't stay in the note, but it mustn't get lost either.
    EXPECT_EQ(opened_->document.GetCommentManager().GetComments().size(), 1u);
    const auto& notes = opened_->document.GetNoteManager().GetFootNotes();
    ASSERT_EQ(notes.size(), 1u);
    const qro_write::NoteRefNode* mark = notes.front()->GetNoteRefNode();
    ASSERT_TRUE(mark->GetCustomMark());
    std::u16string behind;
    // Only the two characters behind the reference are read. The * has to follow it directly: with
    // the comment in between, the reference would have something else than its mark behind it.
    uint64_t remaining = 2;
    opened_->document.GetMainStory()->GetRootNode()->FillContents(
        behind, notes.front()->GetPos() + 1, remaining);
    EXPECT_EQ(behind, u"*b");
}

// The second comment is about text that ends before that of the first, and begins before it.
TEST_F(DocReferences, KeepsComments) {
    // A whole number of minutes, as the file keeps no seconds and would give back a smaller number
    // for anything else.
    constexpr int64_t DECEMBER = 1'765'000'020'000;
    builder_.BeginParagraph();
    builder_.AddText(u"one two three");
    // The number says how many characters before the comment it is about. The comment stands at
    // position 13, so 5 gives the range from 8 to 13, which is the word three.
    qro_write::Comment& first = builder_.AddComment(u"first", 5);
    first.SetAuthor(u"Zoe");
    first.SetInitials(u"abcdefghijkl");
    first.SetDate(DECEMBER);
    builder_.AddText(u" four");
    // This comment stands at 19, as the first one takes a character too. 17 characters back is 2,
    // so its range starts before that of the first comment and goes on over its end.
    builder_.AddComment(u"second", 17).SetAuthor(u"Adam");
    builder_.AddText(u" five");
    // Without a range the comment belongs to a place and not to a text. After opening, start and
    // end both read as -3.
    builder_.AddComment(u"third", 0).GetRange().RemoveRange();
    builder_.EndParagraph();
    SaveAndOpen();

    const auto& comments = opened_->document.GetCommentManager().GetComments();
    // The initials are cut to nine characters. What a test comment doesn't have comes back as an
    // empty text or as 0.
    const struct {
        int position;
        int start;
        int end;
        std::u16string author;
        std::u16string initials;
        int64_t date;
    } cases[] = {
        {13, 8, 13, u"Zoe", u"abcdefghi", DECEMBER},
        {19, 2, 19, u"Adam", u"", 0},
        {25, -3, -3, u"", u"", 0},
    };
    ASSERT_EQ(comments.size(), std::size(cases));
    for (const auto& test : cases) {
        SCOPED_TRACE(test.position);
        // Looks for the comment by its position, so the order in which the manager holds them
        // doesn't matter.
        const auto found = std::ranges::find(comments, test.position, &qro_write::Comment::GetPos);
        ASSERT_NE(found, comments.end());
        const qro_write::Comment& comment = **found;
        EXPECT_EQ(comment.GetRange().GetStart(), test.start);
        EXPECT_EQ(comment.GetRange().GetEnd(), test.end);
        EXPECT_EQ(comment.GetAuthor(), test.author);
        EXPECT_EQ(comment.GetInitials(), test.initials);
        EXPECT_EQ(comment.GetDate(), test.date);
    }
}

// Other programs know the kind of a field only from the table of its marks.
TEST_F(DocReferences, KeepsEmbeddedObjects) {
    // PK with 3 and 4 is how a zip file begins, which is what workbooks of this kind are. The rest
    // of a real one isn't needed here.
    const std::vector<uint8_t> workbook = {'P', 'K', 3, 4, 5};
    const std::vector<uint8_t> package =
        qro_olefs::MakeOle10NativeFile(qro_olefs::PackOle10Native("notes.txt", workbook));
    qro_text::RunFormat hidden;
    hidden.SetVanish(qro_text::RunFormat::TOGGLE_ON);
    const int format = builder_.Add(hidden);
    builder_.BeginParagraph();
    // All three objects are given the same kind. The first instruction agrees with it, the second
    // names a package, and the third has only a switch behind EMBED.
    for (const auto& [instruction, data] :
         {std::pair(u" EMBED Excel.Sheet.12 ", workbook), std::pair(u" EMBED Package ", package),
          std::pair(u" EMBED   \\* MERGEFORMAT ", workbook)}) {
        auto object = std::make_unique<qro_common::OleData>();
        object->SetKind(qro_common::OLE_PROG_ID::EXCEL_SHEET_12);
        object->SetData(data);
        // release() gives up the object without deleting it, so the field has to be its owner from
        // here on.
        builder_.BeginField(format).SetData(Field::EMBED, object.release());
        builder_.AddText(instruction, format);
        builder_.SeparateField(format);
        builder_.EndField(format);
    }
    builder_.EndParagraph();
    SaveAndOpen();

    const auto& fields = opened_->document.GetMainStory()->GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 3);
    const auto getObject = [&](size_t index) {
        return static_cast<const qro_common::OleData*>(fields[index]->GetData(Field::EMBED));
    };
    // An object that got lost gives empty bytes, so that the comparison fails with a message and
    // no null pointer is followed.
    const auto getData = [&](size_t index) {
        const auto* object = getObject(index);
        return object ? object->GetData() : std::vector<uint8_t>();
    };
    EXPECT_EQ(getData(0), workbook);
    const std::vector<uint8_t> readPackage = getData(1);
    qro_olefs::MemoryOleSource source(readPackage);
    // The package is judged by what it holds and not byte by byte: the extension has to be that of
    // notes.txt.
    EXPECT_EQ(qro_olefs::GetOle10NativeExt(source), "txt");
    // The field names no program, the class of the object does.
    EXPECT_EQ(getData(2), workbook);
    EXPECT_EQ(getObject(2)->GetKind(), qro_common::OLE_PROG_ID::EXCEL_SHEET_12);
    EXPECT_EQ(getObject(2)->GetProgId(), u"Excel.Sheet.12");

    // A workbook isn't a compound file, which would name its class itself.
    DocReader reader(folder_.GetPath("saved.doc"), {});
    ASSERT_EQ(reader.ReadDoc(), 0);
    const auto* storage =
        static_cast<const qro_olefs::StorageEntry*>(reader.GetObjectPool()->FindChild("_1"));
    ASSERT_NE(storage, nullptr);
    EXPECT_NE(storage->classId, qro_olefs::StorageEntry::ClassId());
    EXPECT_NE(storage->FindStream("\1Ole"), nullptr);
}

TEST_F(DocReferences, DescribesFields) {
    builder_.BeginParagraph();
    Field& outer = builder_.BeginField();
    outer.SetFlags(Field::FLAG_LOCKED | Field::FLAG_CODE_SHOWN);
    // The type is found in lower case too: 88 in the table below is the code for a hyperlink.
    builder_.AddText(u" hyperlink \"a\" ");
    builder_.SeparateField();
    builder_.BeginField();
    builder_.AddText(u"PAGE");
    builder_.EndField();
    builder_.EndField();
    // An unknown word gets the code 81, and the field still has both of its marks in the table.
    builder_.BeginField();
    builder_.AddText(u" NONSENSE x");
    builder_.EndField();
    // NBPAGES isn't the name NUMPAGES, so the text alone wouldn't give the type. The type that was
    // told decides, and the mark gets 26 and not the 81 of the unknown field before it.
    builder_.BeginField().SetToldType(qro_write::FieldType::NUMPAGES);
    builder_.AddText(u"NBPAGES");
    builder_.EndField();
    builder_.EndParagraph();
    SaveAndOpen();

    DocReader reader(folder_.GetPath("saved.doc"), {});
    ASSERT_EQ(reader.ReadDoc(), 0);
    const PositionTable marks(reader.ReadTable(FIB::PLCF_FLD_MOM), Fld::SIZE);
    // A mark takes one character: after the begin at 0 come 15 characters of instruction, so the
    // separator stands at 16, and PAGE fills 18 to 21 before its end at 22. The description is the
    // type at a begin and flags at an end: 0x40 for the field inside another, 0x90 for the outer
    // one, which is locked and has a separator, and 0 for those that are nothing of this.
    const struct {
        int position;
        int ch;
        int description;
    } cases[] = {
        {0, Fld::BEGIN, 88},  {16, Fld::SEPARATOR, 0}, {17, Fld::BEGIN, 33},
        {22, Fld::END, 0x40}, {23, Fld::END, 0x90},    {24, Fld::BEGIN, 81},
        {36, Fld::END, 0},    {37, Fld::BEGIN, 26},    {45, Fld::END, 0},
    };
    ASSERT_EQ(marks.GetCount(), std::size(cases));
    for (size_t index = 0; index < std::size(cases); ++index) {
        Fld mark;
        marks.GetRecord(index).Read(mark);
        EXPECT_EQ(marks.GetPosition(index), cases[index].position);
        EXPECT_EQ(mark.ch, cases[index].ch) << index;
        EXPECT_EQ(mark.grffld, cases[index].description) << index;
    }
    // The table has one position more than it has marks, which closes it behind the last one.
    EXPECT_EQ(marks.GetPosition(marks.GetCount()), 48);
}

// Other programs build an index only from entries that are hidden like this.
TEST_F(DocReferences, HidesEntriesOfIndexes) {
    builder_.BeginParagraph();
    builder_.AddText(u"a");
    // An entry with a field inside it. The marks and the text of the inner field have to be hidden
    // together with the rest, or PAGE would stand alone in the visible text.
    builder_.BeginField();
    builder_.AddText(u" XE \"valve");
    builder_.BeginField();
    builder_.AddText(u"PAGE");
    builder_.EndField();
    builder_.AddText(u"\" ");
    builder_.EndField();
    builder_.AddText(u"b");
    // An entry in lower case counts as well. TIME behind it isn't an entry and stays visible.
    builder_.BeginField();
    builder_.AddText(u"tc x");
    builder_.EndField();
    builder_.BeginField();
    builder_.AddText(u"TIME");
    builder_.EndField();
    builder_.EndParagraph();
    SaveAndOpen();

    const std::u16string text = opened_->GetBodyText();
    std::u16string hidden;
    const auto& runs = opened_->document.GetFormatManager().GetRunFormats();
    qro_text::NodeTracer nodes(*opened_->document.GetMainStory()->GetRootNode());
    while (nodes.MoveNext()) {
        // The leaves cover the text piece by piece, so those with the hidden format together give
        // the hidden characters in their order. Other nodes are skipped, as their range would
        // repeat what the leaves below them have.
        const qro_text::Node& node = *nodes.GetNode();
        const qro_text::RunFormat* format =
            node.IsLeaf() ? Find(runs, node.GetFormatIndex()) : nullptr;
        if (format && format->GetFldVanish())
            hidden += text.substr(qro_text::NodeUtils::GetAbsStart(node), node.GetSize());
    }
    EXPECT_EQ(hidden, u"\x13 XE \"valve\x13PAGE\x15\" \x15\x13tc x\x15");

    // They would take entries that the table of fields has, too, for two.
    DocReader reader(folder_.GetPath("saved.doc"), {});
    ASSERT_EQ(reader.ReadDoc(), 0);
    const PositionTable marks(reader.ReadTable(FIB::PLCF_FLD_MOM), Fld::SIZE);
    // These are the begin and the end of TIME. PAGE is left out of the table too, since it stands
    // inside an entry.
    ASSERT_EQ(marks.GetCount(), 2);
    EXPECT_EQ(marks.GetPosition(0), static_cast<int>(text.find(u"\x13TIME")));
}

// Other programs answer a condition themselves, behind the result that the file has.
TEST_F(DocReferences, ConditionsThatNothingCanChangeShowTheirResultOnly) {
    constexpr int CONDITION = 7;
    constexpr int ADD_IN = 81;
    // An IF stays a condition if it compares something that can change, here the bookmark Sex, on
    // either side and even without spaces around the sign. Numbers, words in straight or curly
    // quotes, and bare words that name no bookmark, such as m and Other, stay what they are. Such
    // a field gets the code of an add-in, and its result remains.
    const struct {
        const char16_t* instruction;
        int code;
    } cases[] = {
        {u" IF \"m\" = \"m\" \"Mr\" \"Ms\" ", ADD_IN},
        {u"IF 1 <> 2 \"a\" \"b\" \\* MERGEFORMAT", ADD_IN},
        {u" IF \u201Cm\u201D = \u201Em\u201C \u201EMr\u201C \"\u201CMs\u201D\" ", ADD_IN},
        {u" IF m = m Mr Ms \\* MERGEFORMAT", ADD_IN},
        {u" IF Other = \"m\" \"Mr\" \"Ms\" ", ADD_IN},
        {u" IF Sex = \"m\" \"Mr\" \"Ms\" ", CONDITION},
        {u" IF Sex = \u201Cm\u201D \u201CMr\u201D \u201CMs\u201D ", CONDITION},
        {u" IF \"m\" = Sex \"Mr\" \"Ms\" ", CONDITION},
        {u" IF m=Sex Mr Ms", CONDITION},
    };
    builder_.BeginParagraph();
    for (const auto& test : cases) {
        builder_.BeginField();
        builder_.AddText(test.instruction);
        builder_.SeparateField();
        builder_.AddText(u"Mr");
        builder_.EndField();
    }
    // A field inside the comparison can change as well, so this one stays a condition, although no
    // bookmark is named in it.
    builder_.BeginField();
    builder_.AddText(u"IF ");
    builder_.BeginField();
    builder_.AddText(u"PAGE");
    builder_.EndField();
    builder_.AddText(u" = 1 \"a\" \"b\"");
    builder_.SeparateField();
    builder_.EndField();
    builder_.EndParagraph();
    // The bookmark has to exist by the time of saving, or the four fields that name it would come
    // out like the one with Other.
    builder_.AddBookmark(u"Sex", 0, 1);
    SaveAndOpen();

    std::vector<int> expected;
    for (const auto& test : cases)
        expected.push_back(test.code);
    // The outer field comes first, then 33 for the PAGE inside it.
    expected.insert(expected.end(), {CONDITION, 33});
    EXPECT_EQ(ReadSavedFieldCodes(), expected);
}

// Other programs hide the whole result of an add-in with a link in it, even a bibliography, and
// show the addresses of pictures that stand in one another.
TEST_F(DocReferences, FieldsWithOthersInTheirResultsStayVisible) {
    constexpr int HYPERLINK = 88;
    constexpr int PICTURE = 67;
    constexpr int ADD_IN = 81;
    // Written in place of a field's own type when another field stands in its result. In the cases
    // below this happens to add-ins, to a citation and to a picture around a picture.
    constexpr int SHOWN_WITH_FIELDS = 89;
    // addResult runs between the separator and the end, so the fields that it adds stand in the
    // result of this one.
    const auto addField = [this](const char16_t* instruction, const auto& addResult) {
        builder_.BeginField();
        builder_.AddText(instruction);
        builder_.SeparateField();
        addResult();
        builder_.EndField();
    };
    const auto addText = [this] { builder_.AddText(u"Smith"); };
    const auto addLink = [&] { addField(u" HYPERLINK \\l \"s\" ", addText); };
    const auto addPicture = [&] { addField(u" INCLUDEPICTURE \"a.png\" ", addText); };
    builder_.BeginParagraph();
    addField(u" ADDIN EN.CITE ", addText);
    addField(u" ADDIN EN.CITE ", addLink);
    addField(u" CITATION Smi ", addLink);
    addField(u" INCLUDEPICTURE \"a.png\" ", addPicture);
    // Data that the file can't hold go, as links behind them would be hidden. Others stay.
    for (const char* data : {"AAAA", ""}) {
        builder_.BeginField();
        builder_.AddText(u" ADDIN EN.CITE ");
        // This field stands in the instruction of the outer one, before the separator, and the
        // link further down stands in its result.
        Field& inner = builder_.BeginField();
        builder_.AddText(u" ADDIN EN.CITE.DATA ");
        builder_.EndField();
        // With AAAA the inner field isn't written at all, and the outer one gets the code 89. With
        // no data both stay add-ins with 81, even though a link stands in the result.
        inner.SetAddedData(data);
        builder_.SeparateField();
        addLink();
        builder_.EndField();
    }
    builder_.EndParagraph();
    SaveAndOpen();

    // In the order of the text, each outer field stands before those in it: one code for the
    // add-in with plain text, two for each of the next three fields, two for the add-in with data,
    // whose inner field is gone, and three for the one without.
    const std::vector<int> expected{ADD_IN,    SHOWN_WITH_FIELDS,
                                    HYPERLINK, SHOWN_WITH_FIELDS,
                                    HYPERLINK, SHOWN_WITH_FIELDS,
                                    PICTURE,   SHOWN_WITH_FIELDS,
                                    HYPERLINK, ADD_IN,
                                    ADD_IN,    HYPERLINK};
    EXPECT_EQ(ReadSavedFieldCodes(), expected);
}

// Other programs show only the first word of a button, or what stands in brackets. What somebody
// has typed into a template is text by then.
TEST_F(DocReferences, WordsInThePlaceOfButtonsAreText) {
    // A button stays if its words are a single one or stand in brackets from end to end, or if it
    // names a macro such as Update. With NoMacro, None or DoFieldClick, several words become text.
    // So does a word in quotes, words of which only a part is in brackets, and brackets with a
    // backslash in them.
    const struct {
        std::u16string instruction;
        std::u16string text;
        bool hasSeparator;
        bool isText;
    } cases[] = {
        {u" MACROBUTTON NoMacro ", u"[Click here]", false, false},
        {u" MACROBUTTON NoMacro ", u"Name", true, false},
        {u" MACROBUTTON Update ", u"Click to update", false, false},
        {u" MACROBUTTON NoMacro ", u"Ms Ada Holm", false, true},
        {u"MACROBUTTON  None ", u"Your name", true, true},
        {u" MACROBUTTON NoMacro ", u"[Ms] Ada ", false, true},
        {u" MACROBUTTON DoFieldClick ", u"First aid", false, true},
        {u" MACROBUTTON NoMacro ", u"\"Blue\"", false, true},
        {u" MACROBUTTON NoMacro ", u"\u201CBlue\u201D", false, true},
        {u" MACROBUTTON NoMacro ", u"[A\\B]", false, true},
    };
    std::u16string expected;
    for (const auto& test : cases) {
        builder_.BeginParagraph();
        builder_.AddText(u"To ");
        builder_.BeginField().SetType(qro_write::FieldType::MACROBUTTON);
        builder_.AddText(test.instruction + test.text);
        if (test.hasSeparator)
            builder_.SeparateField();
        builder_.EndField();
        builder_.AddText(u".");
        builder_.EndParagraph();

        // Text keeps its words unchanged, even the space at the end of the sixth case, and loses
        // the marks and the instruction. A button comes back whole, with \x13, \x14 and \x15 for
        // its begin, separator and end.
        expected += u"To ";
        expected += test.isText ? test.text
                                : u"\x13" + test.instruction + test.text +
                                      (test.hasSeparator ? u"\x14\x15" : u"\x15");
        expected += u".\n";
    }
    // They would show neither the mark nor the note.
    builder_.BeginParagraph();
    // The single word Chair would stay a button. The note inside makes it text, and \x02 is the
    // reference to the note, which has to survive.
    builder_.BeginField().SetType(qro_write::FieldType::MACROBUTTON);
    builder_.AddText(u" MACROBUTTON NoMacro Chair");
    builder_.AddFootnote(u"red");
    builder_.EndField();
    builder_.EndParagraph();
    expected += u"Chair\x02\n";

    // Nor a result that somebody has written in.
    builder_.BeginParagraph();
    // The result wins over the words in the instruction, so [Place] is gone. The field begins in
    // one paragraph and ends in the next, and the break between the two has to stay.
    builder_.BeginField().SetType(qro_write::FieldType::MACROBUTTON);
    builder_.AddText(u" MACROBUTTON NoMacro [Place]");
    builder_.SeparateField();
    builder_.AddText(u"Oslo");
    builder_.EndParagraph();
    builder_.BeginParagraph();
    builder_.AddText(u"Norway");
    builder_.EndField();
    builder_.EndParagraph();
    expected += u"Oslo\nNorway\n";

    const auto readText = [](qro_write::Document& document) {
        const qro_text::CompositeNode& root = *document.GetMainStory()->GetRootNode();
        uint64_t length = root.GetSize();
        std::u16string text;
        root.FillContents(text, 0, length);
        return text;
    };
    constexpr std::u16string_view NAME = u"Ada Holm";
    // The name is looked up in the built document here and in expected after saving, as the two
    // positions differ. When the button around it becomes text, its begin mark and the 21
    // characters of its instruction go, so the bookmark has to move 22 characters towards the
    // start to stay on the name.
    const auto name = static_cast<int>(readText(session_.document).find(NAME));
    builder_.AddBookmark(u"name", name, name + static_cast<int>(NAME.size()));
    SaveAndOpen();

    EXPECT_EQ(readText(opened_->document), expected);
    const auto* bookmarks = opened_->document.GetMainStory()->GetBookmarkManager();
    const qro_write::Bookmark* bookmark = bookmarks ? bookmarks->Find(u"name") : nullptr;
    ASSERT_TRUE(bookmark);
    EXPECT_EQ(bookmark->GetRange().GetStart(), static_cast<int>(expected.find(NAME)));
    EXPECT_EQ(bookmark->GetRange().GetEnd(), static_cast<int>(expected.find(NAME) + NAME.size()));
}

}  // namespace
}  // namespace qro_write_filter
