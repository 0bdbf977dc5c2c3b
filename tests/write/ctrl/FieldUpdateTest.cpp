/*
 * Runs the field commands of the editor on small documents and compares the text between the
 * separator and the end of each field with what is expected. The usual path is to fill the
 * document through its builder, open it, select a range and run an action; two tests call the
 * handler for a finished open instead, which needs no selection. The helpers ask the main story
 * anew on each call, because an update moves positions. Bookmarks and selections are positions in
 * that story, so they must be set while the sizes they count with still hold.
 */
#include <filesystem>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "support/SmallPage.h"
#include "support/TemporaryFolder.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/fields/PropertyResults.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/settings/DocumentSummaryProperties.h"
#include "write/model/styles/NumberingManager.h"

using namespace qro_write_ctrl;
using qro_write::Field;
using test_support::EditedDocument;

namespace {

using Results = std::vector<std::string>;

// The main story is dereferenced without a check, so the document must have one. Fields reached
// through it can still be changed, which tests use to lock one.
const qro_write::Story& GetStory(const EditedDocument& document) {
    return *document.session.GetDocument()->GetMainStory();
}

// Each character, field mark and paragraph end takes one position, so a paragraph "behind" adds 7.
// A size kept from before an update may no longer be right.
int GetSize(const EditedDocument& document) {
    return static_cast<int>(GetStory(document).GetRootNode()->GetSize());
}

// The range is half open: the character at start is read, the one at end is not. The difference is
// cast to an unsigned length, so an end before start would become a huge number.
std::string Read(const EditedDocument& document, int start, int end) {
    std::u16string text;
    auto length = static_cast<uint64_t>(end - start);
    GetStory(document).GetRootNode()->FillContents(text, static_cast<uint64_t>(start), length);
    return qro_base::ToUtf8(text);
}

// The index follows the order of the field manager and is not checked, so it must be below the
// number of fields.
const Field& GetField(const EditedDocument& document, int index) {
    return *GetStory(document).GetFieldManager().GetAllFields()[index];
}

// Begins behind the begin mark and stops before the separator, so blanks around the instruction
// are part of the text.
std::string GetInstruction(const EditedDocument& document, int index) {
    const Field& field = GetField(document, index);
    return Read(document, field.GetBeginPos() + 1, field.GetSeparatorPos());
}

// An empty result still gets its entry, which keeps the indexes in step with the fields. Separator
// and end must both exist; the test with an unfinished field therefore calls this only after that
// field has got its end.
Results GetResults(const EditedDocument& document) {
    Results results;
    for (const Field* field : GetStory(document).GetFieldManager().GetAllFields())
        results.push_back(Read(document, field->GetSeparatorPos() + 1, field->GetEndPos()));
    return results;
}

// Puts the field alone into a paragraph. Three marks and the paragraph end add 4 positions to the
// texts: " PAGEREF last " with "old" takes 14 + 3 + 4 = 21.
void AddField(EditedDocument& document, std::u16string_view instruction,
              std::u16string_view result) {
    document.builder.BeginParagraph();
    document.builder.BeginField();
    document.builder.AddText(instruction);
    document.builder.SeparateField();
    document.builder.AddText(result);
    document.builder.EndField();
    document.builder.EndParagraph();
}

// GoogleTest makes a new fixture object for each test, so no text, title or bookmark passes from
// one test to the next.
class FieldUpdateTest : public testing::Test {
protected:
    void SelectAll() { document.Select(0, GetSize(document)); }

    EditedDocument document;
};

TEST_F(FieldUpdateTest, ShowsWhatHolds) {
    qro_text::ParagraphFormat newPage;
    newPage.SetPageBreakBefore(true);
    document.session.GetDocument()->GetSummaryProperties().SetTitle(u"news");
    // The page break before the very first paragraph must not add a page, since PAGEREF expects 1
    // below.
    document.builder.AddParagraph(u"marked text", document.builder.Add(newPage));
    document.builder.AddBookmark(u"mark", 0, 6);
    // The second text is what the update should leave. Each of these fields starts with "old",
    // which tells a kept result from a new one. Upper turns "marked" into "MARKED", ROMAN turns
    // page 1 into "I", and \p gives "above" because the mark comes before the field.
    const std::vector<std::pair<std::u16string, std::string>> cases = {
        {u" TITLE \\* FirstCap ", "News"},
        {u" REF mark \\h ", "marked"},
        {u" REF mark \\* Upper ", "MARKED"},
        {u" REF mark \\p ", "above"},
        {u" PAGEREF mark ", "1"},
        {u" PAGEREF mark \\* ROMAN ", "I"},
        {u" DOCPROPERTY Title ", "news"},
        {u" INFO title ", "news"},
        // What fails keeps the text.
        {u" REF nowhere ", "old"},
        {u" REF \"two paragraphs\" ", "old"},
        {u" REF mark \\n ", "old"},
        {u" PAGEREF ", "old"},
        {u" NOTEREF mark ", "old"},
        {u" DOCPROPERTY Client ", "old"},
        {u" DOCPROPERTY Words ", "old"},
        {u" PRINTDATE ", "old"},
        {u" NONSENSE ", "old"},
        {u" TITLE \\* Upper \\# 0 ", "old"},
    };
    for (const auto& [instruction, result] : cases)
        AddField(document, instruction, u"old");
    // The first paragraph takes 12 positions with its end, so 0 to 14 reaches 2 positions into the
    // next one. The bookmark is added only now because the first field must already stand there.
    document.builder.AddBookmark(u"two paragraphs", 0, 14);
    AddField(document, u" TITLE ", u"locked");
    // AddField has just put this field last. Without the lock its result would become "news".
    GetStory(document).GetFieldManager().GetAllFields().back()->SetFlag(Field::FLAG_LOCKED, true);
    document.Open();
    SelectAll();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    Results expected;
    for (const auto& [instruction, result] : cases)
        expected.push_back(result);
    expected.push_back("locked");
    EXPECT_EQ(GetResults(document), expected);
    // Nothing changes a second time.
    const std::string before = document.Describe();
    SelectAll();
    // The command reports success though the description stays equal, so true does not mean that
    // the text has changed.
    EXPECT_TRUE(document.Run(ActionId::UPDATE_FIELD));
    EXPECT_EQ(document.Describe(), before);
}

// False has two causes here: a cursor inside "text" touches no field, and the whole document holds
// only a formula. In both cases "12" must stay.
TEST_F(FieldUpdateTest, TellsWhenThereIsNothingToCalculate) {
    document.builder.AddParagraph(u"text");
    AddField(document, u" =SUM(ABOVE) ", u"12");
    document.Open();
    document.Select(2, 2);
    EXPECT_FALSE(document.RunReversibly(ActionId::UPDATE_FIELD));
    SelectAll();
    EXPECT_FALSE(document.RunReversibly(ActionId::UPDATE_FIELD));
    EXPECT_EQ(GetResults(document), Results{"12"});
}

TEST_F(FieldUpdateTest, KeepsTheTabsAndLinesOfMarkedText) {
    qro_text::ParagraphNode& marked = document.builder.BeginParagraph();
    document.builder.AddText(u"one\ttwo");
    qro_write::NodeUtils::AppendLineBreakNode(marked, nullptr, qro_text::NodeValue::CLEAR_NONE, -1);
    document.builder.AddText(u"three");
    document.builder.EndParagraph();
    // "one\ttwo" takes 7 positions, the line break 1 and "three" 5, so 13 ends the mark just
    // before the paragraph end.
    document.builder.AddBookmark(u"mark", 0, 13);
    AddField(document, u" REF mark ", u"old");
    document.Open();
    SelectAll();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    // The expected text is read from the marked range itself, so the test need not know which
    // characters stand for the tab and the line break.
    EXPECT_EQ(GetResults(document), Results({Read(document, 0, 13)}));
    const qro_text::CompositeNode& root = *GetStory(document).GetRootNode();
    // The mark lies before the field, so its positions survive the update, and result + position
    // is the copy of position. Equal text does not prove equal nodes, hence the look at types: 3
    // is the tab, 7 the line break, and 0, 4 and 8 begin the words.
    const int result = GetField(document, 0).GetSeparatorPos() + 1;
    for (const int position : {0, 3, 4, 7, 8}) {
        EXPECT_EQ(root.GetChildNode(result + position, qro_text::NODE_NONE)->GetNodeType(),
                  root.GetChildNode(position, qro_text::NODE_NONE)->GetNodeType())
            << position;
    }
}

// The long result moves the marked text to the next page.
TEST_F(FieldUpdateTest, CountsPagesAfterTheTextHasMoved) {
    // This reference comes first in the text, but its page depends on the title behind it. A page
    // taken before the title is filled in would be out of date.
    AddField(document, u" PAGEREF behind ", u"?");
    AddField(document, u" TITLE ", u"?");
    document.builder.AddParagraph(u"behind");
    // Counted back from the end: 6 letters and the paragraph end make 7, and the range stops
    // before that end.
    document.builder.AddBookmark(u"behind", GetSize(document) - 7, GetSize(document) - 1);
    std::u16string title;
    // 1500 words of 5 characters make 7500, which the test counts on to overflow the first page.
    for (int word = 0; word < 1500; ++word)
        title += u"word ";
    document.session.GetDocument()->GetSummaryProperties().SetTitle(title);
    document.Open();
    SelectAll();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    // The exact page is left open. "1" would be the page before the title grew, and "?" a result
    // that was never replaced.
    EXPECT_NE(GetResults(document)[0], "1");
    EXPECT_NE(GetResults(document)[0], "?");
}

// The numbers are shorter than what stood there, and longer.
TEST_F(FieldUpdateTest, KeepsBookmarksAroundAndInsideOfNumbers) {
    qro_text::ParagraphFormat newPage;
    newPage.SetPageBreakBefore(true);
    const int format = document.builder.Add(newPage);
    AddField(document, u" PAGEREF last ", u"old");
    AddField(document, u" PAGEREF last ", u"?");
    AddField(document, u" PAGEREF last ", u"old");
    // Taken before the pages are added, so that the bookmark "all" covers just the three
    // paragraphs with fields.
    const int end = GetSize(document);
    // The fields stand on page 1 and each of these 11 paragraphs starts a new page, so the last
    // one is on page 12.
    for (int page = 2; page <= 12; ++page)
        document.builder.AddParagraph(u"page", format);
    document.builder.AddBookmark(u"last", GetSize(document) - 5, GetSize(document) - 1);
    // Gives the position of the separator; the result itself begins one further on, hence the
    // offsets from 1 below.
    const auto getResult = [this](int index) {
        return GetField(document, index).GetSeparatorPos();
    };
    document.builder.AddBookmark(u"first", getResult(0) + 1, getResult(0) + 4);
    document.builder.AddBookmark(u"second", getResult(1) + 1, getResult(1) + 2);
    // Covers only the "l" of the third "old", so the number replaces text that has bookmark ends
    // within it.
    document.builder.AddBookmark(u"inside", getResult(2) + 2, getResult(2) + 3);
    document.builder.AddBookmark(u"all", 0, end);
    document.Open();
    SelectAll();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    EXPECT_EQ(GetResults(document), Results({"12", "12", "12"}));
    const auto read = [this](std::u16string_view name) {
        const auto& range = GetStory(document).GetBookmarkManager()->Find(name)->GetRange();
        return Read(document, range.GetStart(), range.GetEnd());
    };
    // A bookmark around a whole result must cover the whole new number, whether that is shorter
    // than the old text, as here, or longer, as for "second".
    EXPECT_EQ(read(u"first"), "12");
    EXPECT_EQ(read(u"second"), "12");
    EXPECT_EQ(read(u"last"), "page");
    // Two results shrink from 3 characters to 2 and one grows from 1 to 2, so the range around
    // them loses 1 position in all.
    EXPECT_EQ(static_cast<int>(read(u"all").size()), end - 1);
}

TEST_F(FieldUpdateTest, FindsPagesInsideOfATable) {
    test_support::DocumentBuilder& builder = document.builder;
    builder.SetSectionProperties(test_support::MakeSmallPage());
    const int lines = builder.Add(test_support::MakeExactLines());
    builder.BeginTable(-1, {2000});
    for (int row = 0; row < 30; ++row) {
        builder.BeginRow();
        builder.BeginCell();
        if (row == 25)
            AddField(document, u" PAGE ", u"?");
        else
            builder.AddParagraph(u"row", lines);
        // Must come before the cell ends, because "row" and its paragraph end are counted back as
        // the last 4 positions.
        if (row == 12)
            builder.AddBookmark(u"row", GetSize(document) - 4, GetSize(document) - 1);
        builder.EndCell();
        builder.EndRow();
    }
    builder.EndTable();
    AddField(document, u" PAGEREF row ", u"?");
    document.Open();
    SelectAll();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    // The field in the table comes first in the text, hence "3" before "2". Rows count from 0. If
    // 10 of them fit on a page, 12 / 10 = 1 full page lies before row 12 and 25 / 10 = 2 before
    // row 25; 9 to 12 rows a page give the same.
    EXPECT_EQ(GetResults(document), (Results{"3", "2"}));
}

TEST_F(FieldUpdateTest, ReplacesResultsOfSeveralParagraphsAndShowsThem) {
    document.builder.AddParagraph(u"marked");
    document.builder.AddBookmark(u"mark", 0, 6);
    document.builder.BeginParagraph();
    document.builder.AddText(u"before ");
    Field& field = document.builder.BeginField();
    document.builder.AddText(u"REF mark");
    document.builder.SeparateField();
    document.builder.AddText(u"one");
    // This paragraph ends inside the field, whose end mark follows only after "three", two
    // paragraphs on. The new result holds no paragraph end, so "before " and " behind" must end up
    // in one paragraph.
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"two");
    document.builder.BeginParagraph();
    document.builder.AddText(u"three");
    document.builder.EndField();
    document.builder.AddText(u" behind");
    document.builder.EndParagraph();
    field.SetFlag(Field::FLAG_CODE_SHOWN, true);
    document.Open();
    const int begin = field.GetBeginPos();
    // Selecting just the begin mark is enough for the command to find the field.
    document.Select(begin, begin + 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    EXPECT_EQ(GetResults(document), Results({"marked"}));
    // Asked for again by index, so that the checks do not lean on the reference from before the
    // update.
    const Field& updated = GetField(document, 0);
    EXPECT_FALSE(updated.HasFlag(Field::FLAG_CODE_SHOWN));
    EXPECT_EQ(Read(document, updated.GetEndPos() + 1, GetSize(document)), " behind\n");
    // The shown instruction is part of what is undone: the step back must bring the flag again,
    // not only the old text.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    EXPECT_TRUE(GetField(document, 0).HasFlag(Field::FLAG_CODE_SHOWN));
}

// The last line of the page goes with the old result of the second field.
TEST_F(FieldUpdateTest, FindsPagesWhileOtherResultsChange) {
    AddField(document, u" PAGE ", u"?");
    AddField(document, u" SECTIONPAGES ", u"?");
    document.builder.BeginParagraph();
    document.builder.BeginField();
    document.builder.AddText(u" TITLE ");
    document.builder.SeparateField();
    // Two paragraph ends lie inside this result, one right behind the separator and one after
    // "old". The title has none, so two paragraphs vanish from the page while PAGE and
    // SECTIONPAGES still have to find their numbers.
    document.builder.EndParagraph();
    document.builder.AddParagraph(u"old");
    document.builder.BeginParagraph();
    document.builder.EndField();
    document.builder.EndParagraph();
    document.session.GetDocument()->GetSummaryProperties().SetTitle(u"new");
    document.Open();
    SelectAll();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    EXPECT_EQ(GetResults(document), Results({"1", "1", "new"}));
}

// The text of the link stays, but its instruction takes no room any more.
TEST_F(FieldUpdateTest, HidesTheInstructionOfALink) {
    AddField(document, u"HYPERLINK \"http://example.com/\"", u"link");
    document.Open();
    SelectAll();
    ASSERT_TRUE(document.Run(ActionId::TOGGLE_FIELD));
    // Asserted, because without a shown instruction the check after the update would pass with
    // nothing done.
    ASSERT_TRUE(GetField(document, 0).HasFlag(Field::FLAG_CODE_SHOWN));
    SelectAll();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    EXPECT_FALSE(GetField(document, 0).HasFlag(Field::FLAG_CODE_SHOWN));
    document.ExpectFreshPages();
}

TEST_F(FieldUpdateTest, RefersToListNumbers) {
    using LevelTexts = std::vector<std::u16string>;
    const std::vector<std::pair<LevelTexts, Results>> cases = {
        {{u"%1.", u"%2.", u"%3."}, {"1.1", "1", "2.1.1", "2.1.1", "1above"}},
        // These numbers hold those of the levels around them.
        {{u"%1.", u"%1.%2.", u"%1.%2.%3."}, {"2.1.1", "2.1.1", "2.1.1", "2.1.1", "2.1.1above"}},
    };
    for (const auto& [levelTexts, results] : cases) {
        // Each case gets its own document, so that lists and fields of the first do not count in
        // the second.
        EditedDocument listed;
        auto& builder = listed.builder;
        auto& numbering = listed.session.GetDocument()->GetNumberingManager();
        qro_write::NumberingDef definition;
        for (size_t level = 0; level < levelTexts.size(); ++level) {
            qro_text::NumberingFormat format;
            format.SetLevelText(levelTexts[level]);
            format.SetStart(1);
            definition.SetLevel(static_cast<int>(level),
                                numbering.GetNumberingFormats().Register(format));
        }
        const int list = numbering.GetNumberingInstances().Register(
            {numbering.GetNumberingDefs().Register(definition), numbering.IncreaseSerialNumber()});
        // The level is counted from 0. The four items added below are numbered 1, 2, 2.1 and 2.1.1
        // when the outer levels are included.
        const auto addItem = [&](int level) {
            qro_text::ParagraphFormat format;
            format.SetNumberingRefIndex(builder.AddNumberingRef(list, level));
            builder.AddParagraph(u"item", builder.Add(format));
        };
        addItem(0);
        addItem(0);
        // Stands behind item 2 and before its sublevels. From there \r leaves out the shared 2 and
        // gives "1.1". In the second case the level text itself holds the outer numbers, so
        // "2.1.1" stays whole.
        AddField(listed, u" REF mark \\r ", u"");
        addItem(1);
        addItem(2);
        // The item 2.1.1 is still the last text, so "item" and its paragraph end are the last 5
        // positions. Adding the fields first would break this count.
        builder.AddBookmark(u"mark", GetSize(listed) - 5, GetSize(listed) - 1);
        for (const char16_t* instruction :
             {u" REF mark \\n ", u" REF mark \\w ", u" REF mark \\r ", u" REF mark \\n \\p"})
            AddField(listed, instruction, u"");
        listed.Open();
        listed.Select(0, GetSize(listed));
        EXPECT_TRUE(listed.RunReversibly(ActionId::UPDATE_FIELD));
        EXPECT_EQ(GetResults(listed), results);
    }
}

TEST_F(FieldUpdateTest, InsertsFieldsWithTheirResults) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"marked");
    document.builder.AddFootnote(u"note");
    document.builder.EndParagraph();
    // 6 letters and the footnote mark make 7. REF is expected to bring only the letters, while
    // NOTEREF needs the note inside the range.
    document.builder.AddBookmark(u"a mark", 0, 7);
    document.builder.AddParagraph(u"text");
    document.session.GetDocument()->GetSummaryProperties().SetCompany(u"Company");
    document.Open();
    const std::u16string name = u"a mark";
    const auto insert = [&](unsigned int action, const auto&... values) {
        // Goes before the last paragraph end, wherever that is by now, so the fields line up in
        // the order of insertion and match the expected results by index.
        document.Select(GetSize(document) - 1, GetSize(document) - 1);
        EXPECT_TRUE(document.RunReversibly(action, values...)) << action;
    };
    insert(ActionId::INSERT_FIELD_REF, int(FieldType::REF), true, 50, false, false, true, false,
           false, false, false, false, name);
    insert(ActionId::INSERT_FIELD_PAGE_REF, int(FieldType::PAGEREF), false, 44, true, false, true,
           name);
    insert(ActionId::INSERT_FIELD_NOTE_REF, int(FieldType::NOTEREF), false, false, false, true,
           name);
    insert(ActionId::INSERT_FIELD_DOC_PROPERTY, int(FieldType::DOCPROPERTY), false,
           convertToPropertyId(u"company"));
    insert(ActionId::INSERT_FIELD_INFO, int(FieldType::INFO), false,
           convertToCategoryId(u"Subject"), 50, std::u16string(u"my subject"));
    // Inserting differs from updating here: an unknown bookmark gives an error text, while
    // UPDATE_FIELD keeps the old result.
    insert(ActionId::INSERT_FIELD_REF, int(FieldType::REF), false, 0, false, false, false, false,
           false, false, false, false, std::u16string(u"nowhere"));
    EXPECT_EQ(GetResults(document), Results({"MARKED", "I", "1 above", "Company", "MY SUBJECT",
                                             "Error! Reference source not found."}));
    // A name with a blank is put in quotes. The 50 comes out as \* Upper in both instructions, and
    // MERGEFORMAT appears only in the one whose second value is true.
    EXPECT_EQ(GetInstruction(document, 0), " REF \"a mark\" \\* Upper \\h \\* MERGEFORMAT ");
    EXPECT_EQ(GetInstruction(document, 4), " INFO  Subject  \"my subject\" \\* Upper ");
    // Nothing counts the words.
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_FIELD_DOC_PROPERTY,
                                        int(FieldType::DOCPROPERTY), false,
                                        convertToPropertyId(u"Words")));
}

TEST_F(FieldUpdateTest, CompletesFieldsOfOpenedDocuments) {
    document.builder.BeginParagraph();
    document.builder.AddText(u"a");
    // No EndField follows, so this field has no end node until the handler below has run.
    Field& broken = document.builder.BeginField();
    document.builder.AddText(u"TITLE");
    document.builder.SeparateField();
    document.builder.AddText(u"result");
    document.builder.EndParagraph();
    AddField(document, u" DATE \\@ yyyy ", u"old");
    AddField(document, u" DATE \\@ yyyy ", u"locked");
    AddField(document, u" AUTHOR ", u"kept");
    GetStory(document).GetFieldManager().GetAllFields()[2]->SetFlag(Field::FLAG_LOCKED, true);
    ASSERT_FALSE(broken.GetEndNode());
    // Completes the open field before its paragraph end, as the result without a line end shows,
    // and renews the unlocked date. The title and the author keep their text, so opening updates
    // less than UPDATE_FIELD does.
    document.session.OnDocumentOpenSuccessed();
    const Results results = GetResults(document);
    EXPECT_EQ(results[0], "result");
    // Fits the years 2000 to 2099, so the test does not depend on the day it runs.
    EXPECT_EQ(results[1].substr(0, 2), "20");
    EXPECT_EQ(results[2], "locked");
    EXPECT_EQ(results[3], "kept");
}

TEST_F(FieldUpdateTest, PicturesComeOnlyFromTheFolderOfTheDocument) {
    const test_support::TemporaryFolder folder;
    const test_support::TemporaryFolder elsewhere;
    const std::string photo = elsewhere.Write("photo.png", "\x89PNG\r\n\x1a\nphoto");
    const std::string own = folder.Write("own.png", "\x89PNG\r\n\x1a\nown");
    // Keeps the last two parts of the path: a/b/photo.png becomes ../b/photo.png. This leads to
    // the photo if both folders lie side by side.
    const std::string upwards = "../" + photo.substr(photo.rfind('/', photo.rfind('/') - 1) + 1);
    const std::pair<std::string, bool> cases[] = {
        {own, true}, {"own.png", true}, {photo, false}, {upwards, false}};
    std::vector<const qro_drawing::Shape*> shapes;
    for (const auto& [name, isShown] : cases) {
        document.builder.BeginParagraph();
        document.builder.BeginField();
        document.builder.AddText(qro_base::ToUtf16(" INCLUDEPICTURE \"" + name + "\" \\d "));
        document.builder.SeparateField();
        shapes.push_back(&document.builder.AddShape(15, 15));
        document.builder.EndField();
        document.builder.EndParagraph();
    }
    // Must be set before the handler runs, because the folder against which picture names are
    // judged comes from this path.
    document.session.SetFilePath(folder.GetPath("letter.docx"));
    document.session.OnDocumentOpenSuccessed();
    // Shapes and cases were filled in the same order, so one index serves both. A negative image
    // index means that no picture was loaded.
    for (size_t i = 0; i < shapes.size(); ++i)
        EXPECT_EQ(shapes[i]->GetImageFormatIndex() >= 0, cases[i].second) << cases[i].first;
}

TEST_F(FieldUpdateTest, EmbeddedObjectsComeAndGoWithTheirFields) {
    const test_support::TemporaryFolder folder;
    const std::string object = folder.GetPath("sheet.XLSX");
    const std::string picture = folder.GetPath("picture.png");
    document.builder.AddParagraph(u"text");
    document.Open();
    document.Select(2, 2);
    const auto embed = [&] {
        return document.RunReversibly(ActionId::INSERT_FIELD_EMBED, int(FieldType::EMBED), false,
                                      object, 0, picture, 1000, 500);
    };
    // Only the object exists so far. The command must fail without its picture and leave the
    // object file in place.
    folder.Write("sheet.XLSX", "data");
    EXPECT_FALSE(embed());
    EXPECT_TRUE(std::filesystem::exists(object));
    folder.Write("picture.png", "\x89PNG\r\n\x1A\n and more");
    EXPECT_TRUE(embed());
    // Success takes both files away, so the caller must not count on them afterwards.
    EXPECT_FALSE(std::filesystem::exists(object) || std::filesystem::exists(picture));
    // The kind follows from the file ending, here in capitals, so case must not matter.
    EXPECT_EQ(GetInstruction(document, 0), " EMBED Excel.Sheet.12 ");

    // Nothing is selected anew: the cut relies on the insertion leaving the object selected.
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    EXPECT_EQ(document.GetText(), "text\n");
}

TEST_F(FieldUpdateTest, EmbeddedFilesOfAnyKindComeBackWithTheirNames) {
    const test_support::TemporaryFolder folder;
    const test_support::TemporaryFolder answers;
    document.builder.AddParagraph(u"text");
    document.Open();
    auto& host =
        static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    const int id = document.session.GetDocumentId();
    for (const std::string name :
         {"notes.txt", "picture.bmp", "text.docx", "template.dotx", "table.csv", "README"}) {
        // Each round inserts at the same place, ahead of the earlier objects, and the host then
        // writes out the one just inserted.
        document.Select(2, 2);
        const std::string object = folder.Write(name, "what " + name + " holds");
        // Needed in each round, because a successful insertion removes the picture too.
        const std::string icon = folder.Write("icon.png", "\x89PNG\r\n\x1A\n and more");
        ASSERT_TRUE(document.RunReversibly(ActionId::INSERT_FIELD_EMBED, int(FieldType::EMBED),
                                           false, object, 0, icon, 1000, 500));
        EXPECT_FALSE(std::filesystem::exists(object));
        const auto extension = host.WriteSelectedOleData(id, answers.GetPath("object"));
        ASSERT_TRUE(extension) << name;
        // The path is passed without an ending, and the file gets the one that is returned: "txt"
        // for notes.txt, "bin" for README, which has no dot.
        EXPECT_EQ(qro_base::ToUtf8(*extension),
                  name == "README" ? "bin" : name.substr(name.find('.') + 1));
        // The source file is gone by now, so equal text shows that the data came out of the
        // document.
        EXPECT_EQ(answers.Read("object." + qro_base::ToUtf8(*extension)),
                  "what " + name + " holds");
    }
}

TEST_F(FieldUpdateTest, PageReferencesFollowTheFormatThatTheyName) {
    constexpr int LOWER_ROMAN = 2;
    qro_write::SectionProperties pages = test_support::MakeSmallPage();
    pages.SetPageNumberFormat(LOWER_ROMAN);
    pages.SetPageNumberStart(4);
    document.builder.SetSectionProperties(pages);
    document.builder.AddParagraph(u"marked");
    document.builder.AddBookmark(u"mark", 0, 6);
    AddField(document, u" PAGEREF mark ", u"?");
    AddField(document, u" PAGEREF mark \\* Arabic ", u"?");
    AddField(document, u" PAGEREF mark \\* ROMAN ", u"?");
    AddField(document, u" PAGEREF mark \\* Upper ", u"?");
    document.Open();
    SelectAll();
    EXPECT_TRUE(document.RunReversibly(ActionId::UPDATE_FIELD));
    // The first page is numbered 4 in small Roman. Without a switch that format holds, and Arabic
    // or ROMAN override it. Upper names no number format and only raises the letters of "iv".
    EXPECT_EQ(GetResults(document), Results({"iv", "4", "IV", "IV"}));
}

}  // namespace
