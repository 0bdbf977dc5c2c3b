/*
 * Checks how the body of a header part becomes a story: its text, nodes, fields, deletions and
 * alternate contents, also when tags don't match or the input breaks off. Most tests pass a table
 * of cases to ExpectTexts, which reads each into a new StoryPart and compares the flat text. Where
 * that text can't tell nodes apart, tests go through GetParagraph to the nodes or through the
 * story to its fields. In flat text \x13, \x14 and \x15 stand for the begin, separator and end of
 * a field, and a paragraph ends with \n. The last test leaves XML aside and works on the filter
 * context and the objects it owns.
 */
#include "write/filter/docx/read/story/ContentFileHandler.h"

#include <gtest/gtest.h>

#include "common/OleData.h"
#include "support/StoryPart.h"
#include "support/TestFonts.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TabNode.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/SymbolNode.h"

namespace {

using qro_text::ParagraphNode;
using qro_write::Field;
using qro_write::Story;
using test_support::StoryPart;

// One row of a table: the name shows up in failures, content is the XML inside the header, and
// text is the flat text expected from it.
struct TextCase {
    const char* name;
    std::string content;
    std::u16string text;
};

// The text goes into the XML as it is, so markup characters in it must be escaped by the caller.
std::string TextRun(const std::string& text) {
    return "<w:r><w:t>" + text + "</w:t></w:r>";
}

// Puts the mark into a run of its own, so a case can place the marks of one field in different
// containers, such as separate deletions.
std::string FieldMark(const std::string& type) {
    return "<w:r><w:fldChar w:fldCharType=\"" + type + "\"/></w:r>";
}

std::string Instruction(const std::string& text) {
    return "<w:r><w:instrText>" + text + "</w:instrText></w:r>";
}

// A story that is missing ends the whole table, because ASSERT_TRUE returns from this function; a
// wrong text lets the next cases run.
void ExpectTexts(const std::vector<TextCase>& cases) {
    for (const TextCase& test : cases) {
        SCOPED_TRACE(test.name);
        StoryPart part;
        const Story* story = part.ReadHeader(test.content);
        ASSERT_TRUE(story);
        EXPECT_EQ(StoryPart::GetText(*story), test.text);
    }
}

// The cast is unchecked, so the index must be that of a paragraph among the children of the root.
const ParagraphNode& GetParagraph(const Story& story, int index = 0) {
    return static_cast<const ParagraphNode&>(*story.GetRootNode()->GetChildNode(index));
}

// The result includes the paragraph break, which is the last child of a finished paragraph.
std::vector<int> GetChildTypes(const ParagraphNode& paragraph) {
    std::vector<int> types;
    for (int i = 0; i < paragraph.GetChildCount(); ++i)
        types.push_back(paragraph.GetChildNode(i)->GetNodeType());
    return types;
}

TEST(ContentFileHandlerTest, ReadsTheContentOfRuns) {
    // A soft hyphen becomes U+00AC whether it comes as an element or as U+00AD within text, while
    // w:noBreakHyphen becomes U+2011. Breaks of different kinds share \v here. An unknown element
    // such as w:foo is transparent: its runs count as if it weren't there. Characters count just
    // inside w:t, so x, y and z vanish.
    ExpectTexts({
        {"empty paragraph", "<w:p/>", u"\n"},
        {"tab", "<w:p><w:r><w:t>ab</w:t><w:tab/><w:t>c</w:t></w:r></w:p>", u"ab\tc\n"},
        {"breaks", "<w:p><w:r><w:br/><w:cr/><w:br w:type=\"page\"/></w:r></w:p>", u"\v\v\v\n"},
        {"hyphens", "<w:p><w:r><w:noBreakHyphen/><w:softHyphen/></w:r></w:p>", u"\u2011\u00AC\n"},
        {"hyphens in text", "<w:p><w:r><w:t>a\u00ADb\u00AD</w:t></w:r></w:p>", u"a\u00ACb\u00AC\n"},
        {"blanks stay", "<w:p><w:r><w:t xml:space=\"preserve\"> a &amp; b </w:t></w:r></w:p>",
         u" a & b \n"},
        {"unknown elements around runs",
         "<w:p><w:ins w:id=\"1\">" + TextRun("a") + "</w:ins><w:foo>" + TextRun("b") +
             "</w:foo></w:p>",
         u"ab\n"},
        {"text between elements counts for nothing", "<w:p>x<w:r>y<w:t>a</w:t>z</w:r></w:p>",
         u"a\n"},
    });
}

TEST(ContentFileHandlerTest, KeepsTheKindsOfBreaksAndSymbols) {
    test_support::StartTestFonts();
    StoryPart part;
    const Story* story = part.ReadHeader(
        "<w:p><w:r><w:br w:clear=\"all\"/><w:br w:type=\"column\"/><w:br w:type=\"page\"/>"
        "<w:sym w:char=\"F0E0\" w:font=\"Wingdings\"/></w:r></w:p>");
    ASSERT_TRUE(story);
    const ParagraphNode& paragraph = GetParagraph(*story);
    // The flat text has \v for breaks of each kind, so the node types have to show that the kind
    // was kept.
    EXPECT_EQ(GetChildTypes(paragraph),
              (std::vector<int>{qro_text::NODE_LINE_BREAK, qro_text::NODE_COLUMN_BREAK,
                                qro_text::NODE_PAGE_BREAK, qro_text::NODE_SYMBOL,
                                qro_text::NODE_PARAGRAPH_BREAK}));
    const auto& symbol = static_cast<const qro_write::SymbolNode&>(*paragraph.GetChildNode(3));
    EXPECT_EQ(symbol.GetCharacter(), 0xF0E0);
    EXPECT_EQ(symbol.GetFormatIndex(), -1) << "a run without properties has no format";
    // The font named by w:sym is kept through an index of the symbol itself, apart from the run's
    // format, which is -1 here. The same font serves both as the ASCII and as the complex script
    // font.
    const auto* fonts = part.document.GetFormatManager().GetRunFonts().Get(symbol.GetFontIndex());
    EXPECT_EQ(part.document.GetFonts().at(fonts->GetAscii()), "Wingdings");
    EXPECT_EQ(fonts->GetCs(), fonts->GetAscii());
}

TEST(ContentFileHandlerTest, ReadsOneOfAlternateContents) {
    // The "." after the alternatives shows that reading goes on once they end, whichever was
    // taken.
    const auto alternates = [](const std::string& choices) {
        return "<w:p><mc:AlternateContent>" + choices + "<mc:Fallback><w:foo/>" + TextRun("old") +
               "</mc:Fallback></mc:AlternateContent>" + TextRun(".") + "</w:p>";
    };
    // A choice is taken if the extensions it requires are all understood: "wps w16se" falls back
    // to "old" although wps alone would do. The first such choice wins, and later ones are skipped
    // with the fallback. Taking the inner fallback must not open the outer one, which gives "b."
    // and not "bold.". Likewise the end of a nested w:moveFrom must not end the skipping, or y
    // would appear.
    ExpectTexts({
        {"understood",
         alternates("<mc:Choice Requires=\"wps w14\">" + TextRun("new") + "</mc:Choice>"),
         u"new.\n"},
        {"not understood",
         alternates("<mc:Choice Requires=\"w16se\">" + TextRun("new") + "</mc:Choice>"), u"old.\n"},
        {"one of two extensions",
         alternates("<mc:Choice Requires=\"wps w16se\">" + TextRun("new") + "</mc:Choice>"),
         u"old.\n"},
        {"first of two",
         alternates("<mc:Choice Requires=\"wps\">" + TextRun("a") + "</mc:Choice>" +
                    "<mc:Choice Requires=\"wpg\">" + TextRun("b") + "</mc:Choice>"),
         u"a.\n"},
        {"inside one that is read",
         alternates("<mc:Choice Requires=\"wps\"><mc:AlternateContent><mc:Choice Requires=\"x\">" +
                    TextRun("a") + "</mc:Choice><mc:Fallback>" + TextRun("b") +
                    "</mc:Fallback></mc:AlternateContent></mc:Choice>"),
         u"b.\n"},
        {"skipped with all that is in it",
         "<w:p><w:moveFrom><w:moveFrom>" + TextRun("x") + "</w:moveFrom>" + TextRun("y") +
             "</w:moveFrom>" + TextRun("a") + "</w:p>",
         u"a\n"},
    });
}

TEST(ContentFileHandlerTest, TellsElementsApartByTheirNamespaces) {
    const std::string word = "http://schemas.openxmlformats.org/wordprocessingml/2006/main";
    const std::string strict = "http://purl.oclc.org/ooxml/wordprocessingml/main";
    const std::string math = "http://schemas.openxmlformats.org/officeDocument/2006/math";
    const std::string shapes = "http://schemas.microsoft.com/office/word/2010/wordprocessingShape";
    // The prefix is declared on the choice itself, so its own declarations have to be in force
    // before Requires is resolved.
    const auto choice = [](const std::string& prefix, const std::string& uri) {
        return "<w:p><mc:AlternateContent><mc:Choice xmlns:" + prefix + "=\"" + uri +
               "\" Requires=\"" + prefix + "\">" + TextRun("new") + "</mc:Choice><mc:Fallback>" +
               TextRun("old") + "</mc:Fallback></mc:AlternateContent></w:p>";
    };
    // Names count by the namespace their prefix is bound to. The default namespace changes inside
    // oMath, so r and t are a math run there and text runs again after it. An x:del of an unknown
    // namespace deletes nothing, so "a" stays, but x:r and x:t aren't a run and "b" is lost. The
    // usual prefix w still works when bound to an unknown namespace.
    ExpectTexts({
        {"a prefix that begins like that of equations",
         "<main:p xmlns:main=\"" + word +
             "\"><main:r><main:t>a</main:t><main:tab/></main:r></main:p>",
         u"a\t\n"},
        {"no prefix, and another vocabulary in between",
         "<p xmlns=\"" + strict + "\"><r><t>a</t></r><oMath xmlns=\"" + math +
             "\"><r><t>x</t></r></oMath><r><t>b</t><tab/></r></p>",
         u"a\1xb\t\n"},
        {"known names in an unknown namespace",
         "<w:p><x:del xmlns:x=\"urn:x\">" + TextRun("a") + "<x:r><x:t>b</x:t></x:r></x:del></w:p>",
         u"a\n"},
        {"a choice with a prefix of its own", choice("s", shapes), u"new\n"},
        {"a choice that isn't understood", choice("s", "urn:x"), u"old\n"},
        {"a namespace of a draft", "<w:p xmlns:w=\"urn:draft\">" + TextRun("a") + "</w:p>", u"a\n"},
    });
}

TEST(ContentFileHandlerTest, SurvivesTagsThatDoNotMatch) {
    // End tags without a start have no effect, and runs, tabs or field marks outside a paragraph
    // leave no text. A w:p that starts while another is open finishes that one first, giving
    // "a\nb\n". Whatever follows the end of w:hdr is ignored.
    ExpectTexts({
        {"ends without a start",
         "</w:r></w:p></w:del></w:fldSimple><w:p>" + TextRun("a") + "</w:p></w:p></w:dir>", u"a\n"},
        {"runs outside paragraphs",
         TextRun("x") + "<w:r><w:tab/><w:br/><w:sym w:char=\"41\"/><w:softHyphen/></w:r>" +
             FieldMark("begin") + FieldMark("end") + "<w:p>" + TextRun("a") + "</w:p>",
         u"a\n"},
        {"paragraph without its end", "<w:p>" + TextRun("a") + "<w:p>" + TextRun("b") + "</w:p>",
         u"a\nb\n"},
        {"content after the part",
         "<w:p>" + TextRun("a") + "</w:p></w:hdr><w:p>" + TextRun("x") + "</w:p>", u"a\n"},
    });
}

TEST(ContentFileHandlerTest, LeavesTrackedDeletionsOut) {
    const auto deleted = [](const std::string& content) {
        return "<w:del w:id=\"1\">" + content + "</w:del>";
    };
    // An empty w:del in the run properties of the paragraph marks its break as deleted, which
    // joins the paragraph to the next one.
    const std::string deletedMark = "<w:pPr><w:rPr>" + deleted("") + "</w:rPr></w:pPr>";
    // A table of this one cell reads "b\n\n", one break more than the paragraph in the cell.
    const std::string table =
        "<w:tbl><w:tr><w:tc><w:p>" + TextRun("b") + "</w:p></w:tc></w:tr></w:tbl>";
    // A deleted break joins paragraphs across bookmarks and content controls, but stays where no
    // paragraph follows directly: at the end, as in "c\n", or after text before a table. An empty
    // paragraph before a table goes altogether, unless it parts two tables or holds a bookmark. A
    // field that begins inside deletions goes with its marks; one that begins outside keeps its
    // separator and end even if these were deleted, so it stays complete. Some literals are split
    // because a hex escape takes in all hex digits after it: "\x1412" would be one character.
    ExpectTexts({
        {"between equal runs",
         "<w:p>" + TextRun("a") + deleted(TextRun("x") + TextRun("y")) + TextRun("b") +
             deleted("<w:r><w:tab/></w:r>") + "</w:p>",
         u"ab\n"},
        {"nested",
         "<w:p>" + TextRun("a") + deleted(TextRun("x") + deleted(TextRun("y")) + TextRun("z")) +
             "</w:p>",
         u"a\n"},
        {"all of a paragraph", "<w:p>" + deleted(TextRun("x")) + "</w:p>", u"\n"},
        {"marks of paragraphs",
         "<w:p>" + deletedMark + deleted(TextRun("x")) + "</w:p><w:p>" + deletedMark +
             TextRun("a") + "</w:p><w:p>" + TextRun("b") + "</w:p><w:p>" + deletedMark +
             TextRun("c") + "</w:p>",
         u"ab\nc\n"},
        {"marks before other marks and containers",
         "<w:p>" + deletedMark + TextRun("a") +
             "</w:p><w:bookmarkStart w:id=\"1\" w:name=\"m\"/><w:sdt><w:sdtPr><w:tag w:val=\"t\"/>"
             "</w:sdtPr><w:sdtContent><w:p>" +
             deletedMark + TextRun("b") +
             "</w:p></w:sdtContent></w:sdt><w:bookmarkEnd w:id=\"1\"/><w:p>" + TextRun("c") +
             "</w:p>",
         u"abc\n"},
        {"a mark that has moved away",
         "<w:p><w:pPr><w:rPr><w:moveFrom w:id=\"1\"/></w:rPr></w:pPr><w:moveFrom w:id=\"2\">" +
             TextRun("x") + "</w:moveFrom></w:p><w:moveFromRangeEnd w:id=\"3\"/><w:p>" +
             TextRun("a") + "</w:p>",
         u"a\n"},
        {"the mark before a table",
         "<w:p>" + deletedMark + TextRun("a") + "</w:p><w:tbl><w:tr><w:tc><w:p>" + TextRun("b") +
             "</w:p></w:tc></w:tr></w:tbl><w:p/>",
         u"a\nb\n\n\n"},
        {"whole paragraphs before a table, of which one parts it from another",
         "<w:p>" + deletedMark + deleted(TextRun("x")) + "</w:p>" + table + "<w:p>" + deletedMark +
             "</w:p>" + table + "<w:p/>",
         u"b\n\n\nb\n\n\n"},
        {"a whole paragraph before a table that holds a bookmark",
         "<w:p>" + deletedMark +
             "<w:bookmarkStart w:id=\"1\" w:name=\"m\"/><w:bookmarkEnd w:id=\"1\"/></w:p>" + table +
             "<w:p/>",
         u"\nb\n\n\n"},
        {"a field whose marks stand in deletions of their own",
         "<w:p>" + FieldMark("begin") + Instruction("TOC") + FieldMark("separate") + TextRun("1") +
             deleted(FieldMark("begin")) + deleted(Instruction("PAGEREF")) +
             deleted(FieldMark("separate")) + deleted(TextRun("9") + FieldMark("end")) +
             TextRun("2") + FieldMark("end") + "</w:p>",
         u"\x13TOC\x14"
         u"12\x15\n"},
        {"marks of a field around the deletion stay",
         "<w:p>" + FieldMark("begin") + Instruction("A") +
             deleted(TextRun("x") + FieldMark("separate") + TextRun("y") + FieldMark("end") +
                     TextRun("z")) +
             "</w:p>",
         u"\x13"
         u"A\x14\x15\n"},
        {"a simple field",
         "<w:p>" + deleted("<w:fldSimple w:instr=\"PAGE\">" + TextRun("1") + "</w:fldSimple>") +
             TextRun("a") + "</w:p>",
         u"a\n"},
    });
}

TEST(ContentFileHandlerTest, KeepsFieldsWithTheirMarks) {
    StoryPart part;
    // The inner PAGE field sits in the instruction of the IF field and has no separator. The
    // separate and end marks after the outer end belong to no open field and must leave nothing
    // behind.
    const Story* story = part.ReadHeader(
        "<w:p><w:r><w:fldChar w:fldCharType=\"begin\" w:dirty=\"true\" w:fldLock=\"1\"/></w:r>" +
        Instruction("IF ") + FieldMark("begin") + Instruction("PAGE") + FieldMark("end") +
        FieldMark("separate") + TextRun("3") + FieldMark("end") + FieldMark("separate") +
        FieldMark("end") + "<w:fldSimple w:instr=\"DATE\" w:fldLock=\"1\">" + TextRun("d") +
        "</w:fldSimple></w:p>");
    ASSERT_TRUE(story);
    EXPECT_EQ(StoryPart::GetText(*story),
              u"\x13IF \x13PAGE\x15\x14"
              u"3\x15\x13"
              u"DATE\x14"
              u"d\x15\n");

    const auto& fields = story->GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 3u);
    // Positions count characters of the flat text, marks included. The outer field begins at 0,
    // "IF " takes 1 to 3, the inner one runs from 4 to 9, then come the separator at 10, "3" at 11
    // and the end at 12. A field without a separator reports -1. The order is that of the begin
    // marks, so the outer field comes before the inner one.
    const struct {
        int begin, separator, end;
    } expected[] = {{0, 10, 12}, {4, -1, 9}, {13, 18, 20}};
    for (size_t i = 0; i < 3; ++i) {
        EXPECT_EQ(fields[i]->GetBeginPos(), expected[i].begin);
        EXPECT_EQ(fields[i]->GetSeparatorPos(), expected[i].separator);
        EXPECT_EQ(fields[i]->GetEndPos(), expected[i].end);
    }
    EXPECT_TRUE(fields[0]->HasFlag(Field::FLAG_RESULT_DIRTY));
    EXPECT_TRUE(fields[0]->HasFlag(Field::FLAG_LOCKED));
    EXPECT_FALSE(fields[1]->HasFlag(Field::FLAG_LOCKED));
    EXPECT_TRUE(fields[2]->HasFlag(Field::FLAG_LOCKED));
}

// What stands in the data of a form field is its result.
TEST(ContentFileHandlerTest, ShowsTheStateOfForms) {
    // Makes a whole paragraph, whereas makeBox returns just runs. Entries count from 0, so red is
    // 0 and blue is 1; the states stand before the entries.
    const auto makeList = [](const std::string& states, const std::string& result) {
        return "<w:p><w:r><w:fldChar w:fldCharType=\"begin\"><w:ffData><w:ddList>" + states +
               "<w:listEntry w:val=\"red\"/><w:listEntry w:val=\"blue\"/></w:ddList></w:ffData>"
               "</w:fldChar></w:r>" +
               FieldMark("separate") + result + FieldMark("end") + "</w:p>";
    };
    // The result may carry its own separator or leave it out; the end mark is added here in both
    // cases.
    const auto makeBox = [](const std::string& states, const std::string& result) {
        return "<w:r><w:fldChar w:fldCharType=\"begin\"><w:ffData><w:checkBox><w:sizeAuto/>" +
               states + "</w:checkBox></w:ffData></w:fldChar></w:r>" + Instruction("FORMCHECKBOX") +
               result + FieldMark("end");
    };
    const std::string text =
        "<w:fldChar w:fldCharType=\"begin\"><w:ffData><w:textInput>"
        "<w:default w:val=\"1\"/></w:textInput></w:ffData></w:fldChar>";
    // The state fills in just when the field has no result of its own: "x" wins over the box and
    // the list. A w:checked without a value means checked and outweighs the default of 0, as
    // w:result outweighs w:default in a list. An index past the end, 2 of two entries, falls back
    // to the first, red. Where the separator is missing it is supplied before the state. A text
    // input gets neither separator nor result, so its default of 1 doesn't show.
    ExpectTexts({
        {"unchecked",
         "<w:p>" + makeBox("<w:default w:val=\"0\"/>", FieldMark("separate")) + "</w:p>",
         u"\x13"
         u"FORMCHECKBOX\x14☐\x15\n"},
        {"checked since", "<w:p>" + makeBox("<w:default w:val=\"0\"/><w:checked/>", "") + "</w:p>",
         u"\x13"
         u"FORMCHECKBOX\x14☒\x15\n"},
        {"with a result", "<w:p>" + makeBox("", FieldMark("separate") + TextRun("x")) + "</w:p>",
         u"\x13"
         u"FORMCHECKBOX\x14x\x15\n"},
        {"chosen", makeList("<w:result w:val=\"1\"/><w:default w:val=\"0\"/>", ""),
         u"\x13\x14"
         u"blue\x15\n"},
        {"chosen at first", makeList("<w:default w:val=\"1\"/>", ""),
         u"\x13\x14"
         u"blue\x15\n"},
        {"not chosen", makeList("", ""), u"\x13\x14red\x15\n"},
        {"not there", makeList("<w:result w:val=\"2\"/>", ""), u"\x13\x14red\x15\n"},
        {"with text", makeList("", TextRun("x")), u"\x13\x14x\x15\n"},
        {"another form field", "<w:p><w:r>" + text + "</w:r>" + FieldMark("end") + "</w:p>",
         u"\x13\x15\n"},
    });
}

TEST(ContentFileHandlerTest, KeepsTabsToTheEdgesOfTheLine) {
    using qro_text::TabNode;
    StoryPart part;
    const Story* story = part.ReadHeader(
        "<w:p><w:r><w:ptab w:alignment=\"center\" w:relativeTo=\"margin\" w:leader=\"dot\"/>"
        "<w:ptab w:alignment=\"right\" w:relativeTo=\"margin\" w:leader=\"none\"/></w:r></w:p>");
    ASSERT_TRUE(story);
    // Both w:ptab elements become tab nodes, whose target holds the place in the line: center
    // gives LINE_CENTER and right gives LINE_END.
    const auto& center = static_cast<const TabNode&>(*GetParagraph(*story).GetChildNode(0));
    const auto& right = static_cast<const TabNode&>(*GetParagraph(*story).GetChildNode(1));
    EXPECT_EQ(center.GetTarget(), TabNode::LINE_CENTER);
    EXPECT_EQ(center.GetLeader(), qro_write::TabValue::DOT);
    EXPECT_EQ(right.GetTarget(), TabNode::LINE_END);
}

// A part that ends in the middle leaves nothing that points to its unfinished paragraph.
TEST(ContentFileHandlerTest, EndsEarlyWithoutLoss) {
    StoryPart part;
    // The request has to be there before reading starts. The paragraph under way is still
    // finished, so the story holds "a" and its field, and the second paragraph is not read.
    part.GetSession().SetFilterStatus(qro_filter::DocumentSession::FILTER_STOP_REQUESTED);
    const Story* story = part.ReadHeader("<w:p>" + TextRun("a") + FieldMark("begin") +
                                         "</w:p><w:p>" + TextRun("b") + "</w:p>");
    ASSERT_TRUE(story);
    EXPECT_EQ(StoryPart::GetText(*story), u"a\x13\n");
    EXPECT_EQ(story->GetFieldManager().GetAllFields().size(), 1u);

    // Here the XML itself breaks off inside an attribute. The second paragraph holds the end of
    // the first field and the begin of another.
    StoryPart cut;
    story = cut.ReadHeader("<w:p>" + TextRun("a") + FieldMark("begin") + "</w:p><w:p>" +
                           FieldMark("end") + FieldMark("begin") + "<w:r><w:t a=\"");
    ASSERT_TRUE(story);
    // The field begun in the unfinished paragraph must be gone, leaving the one from the first
    // paragraph.
    ASSERT_EQ(story->GetFieldManager().GetAllFields().size(), 1u);
    // The end mark of the remaining field went with the unfinished paragraph, so the field must
    // have let go of it; otherwise it would point to a node that no longer exists.
    EXPECT_FALSE(story->GetFieldManager().GetAllFields()[0]->GetEndNode());
}

TEST(DocxFilterContextTest, GivesWhatNobodyClaimsToTheDocument) {
    StoryPart part;
    auto& context = part.context;
    // The vector owns the notes while the map holds plain pointers by id. These stay valid when
    // the vector grows, since moving a unique_ptr doesn't move the note.
    for (int id = 1; id <= 2; ++id) {
        context.unclaimedNotes.push_back(
            std::make_unique<qro_write::Note>(id, qro_write::Note::FOOTNOTE));
        context.footnotes[id == 1 ? u"1" : u"2"] = context.unclaimedNotes.back().get();
    }
    // Claim hands over ownership and takes the note out of the unclaimed ones; the note itself
    // stays where it is in memory, so it can be passed to Claim again below.
    const std::unique_ptr<qro_write::Note> claimed = context.Claim(*context.footnotes[u"1"]);
    ASSERT_TRUE(claimed);
    EXPECT_EQ(claimed->GetId(), 1);
    EXPECT_FALSE(context.Claim(*claimed)) << "a second reference has nothing to claim";
    EXPECT_EQ(context.unclaimedNotes.size(), 1u);

    // Unknown ids are no error: a story gives -1, a numbering instance gives null.
    EXPECT_EQ(context.FindHeaderFooterStory(u"rId1"), -1);
    EXPECT_FALSE(context.FindNumberingInstance(0));
    EXPECT_TRUE(part.GetSession().GetData(qro_write_filter::DocxFilterContext::CHART_IMPORTER));

    auto object = std::make_unique<qro_common::OleData>();
    object->SetData({1, 2});
    context.embeddedObjects[u"embeddings/a.bin"] = std::move(object);
    // Unlike a note, an embedded object can be asked for repeatedly. The first call leaves it in
    // the context, so the second finds the same bytes, and an unknown path gives null.
    const auto first = context.CopyEmbeddedObject(u"embeddings/a.bin");
    const auto second = context.CopyEmbeddedObject(u"embeddings/a.bin");
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->GetData(), second->GetData());
    EXPECT_FALSE(context.CopyEmbeddedObject(u"embeddings/b.bin"));
}

}  // namespace
