/*
 * Feeds small pieces of WordprocessingML through a StoryPart and checks the document model that
 * results. The helpers build the markup, ReadBody returns the story, and the tests look at its
 * sections, their properties and the references in its text. Notes and comments are read before
 * the body, because a reference in the body claims a story that has to be there already. Positions
 * count from the start of the story, and a paragraph mark or reference mark takes one just as a
 * letter does, so a change to a fragment shifts the numbers expected behind it.
 */
#include "write/filter/docx/read/story/DocumentFileHandler.h"

#include <gtest/gtest.h>

#include "platform/StartUp.h"
#include "support/StoryPart.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/SectionNode.h"

namespace {

using qro_write::Comment;
using qro_write::Note;
using qro_write::SectionNode;
using qro_write::SectionProperties;
using qro_write::Story;
using test_support::StoryPart;

std::string TextRun(const std::string& text) {
    return "<w:r><w:t>" + text + "</w:t></w:r>";
}

// The text goes in unescaped, and the pPr element is written even when properties is empty. A
// Section passed as properties makes a plain body paragraph the last one of its section.
std::string Paragraph(const std::string& text, const std::string& properties = "") {
    return "<w:p><w:pPr>" + properties + "</w:pPr>" + TextRun(text) + "</w:p>";
}

// The element works in two places: among a paragraph's properties it ends a section there, and
// behind the last paragraph it describes the final section.
std::string Section(const std::string& properties) {
    return "<w:sectPr>" + properties + "</w:sectPr>";
}

// References in here still reach the reader, but they must neither leave a mark in the text nor
// claim their note or comment.
std::string Deleted(const std::string& content) {
    return "<w:del w:id=\"1\">" + content + "</w:del>";
}

// The cast is unchecked: it relies on the children of the root being sections, and index has to be
// below GetChildCount().
const SectionNode& GetSection(const Story& body, int index) {
    return static_cast<const SectionNode&>(*body.GetRootNode()->GetChildNode(index));
}

// "widthxsize" of each section, with 0 for one without properties.
std::string GetSections(const Story& body) {
    std::string found;
    for (int index = 0; index < body.GetRootNode()->GetChildCount(); ++index) {
        const SectionNode& section = GetSection(body, index);
        const SectionProperties* properties = section.GetSectionProperties();
        found += std::to_string(properties ? properties->GetPageWidth() : 0) + "x" +
                 std::to_string(section.GetSize()) + ";";
        const bool last = index == body.GetRootNode()->GetChildCount() - 1;
        // Both sides are bools, so "not equal" asks that each section but the last is complete and
        // the last one isn't. Of two sections, index 0 has to give true against false, and index 1
        // false against true.
        EXPECT_NE(qro_write::NodeUtils::IsSectionComplete(section), last) << "section " << index;
    }
    return found;
}

// Sizes count letters and paragraph marks. In "two", a and b with their marks make 1000x4, and c
// with its mark makes 2000x2. When nothing follows the last break, the final section still holds
// one lone mark, hence 2000x1.
TEST(DocumentFileHandlerTest, DividesTheBodyIntoSections) {
    const std::string narrow = Section("<w:pgSz w:w=\"1000\"/>");
    const std::string wide = Section("<w:pgSz w:w=\"2000\"/>");
    const std::string textBox =
        "<w:p><w:r><w:pict><v:rect id=\"a\" style=\"width:9pt;height:9pt\"><v:textbox>"
        "<w:txbxContent>" +
        Paragraph("box", narrow) + "</w:txbxContent></v:textbox></v:rect></w:pict></w:r></w:p>";
    // Several cases hold properties that must not act where they stand. The 1000 inside
    // sectPrChange is the former state and may not replace 2000, and a break in a text box divides
    // nothing. A break in a table cell waits until the table is over: c accounts for the last 2,
    // so the 5 before it cover the table and paragraph b. A second body continues the section of
    // the first.
    const struct {
        const char* name;
        std::string content;
        const char* expected;
    } cases[] = {
        {"one without properties", Paragraph("a"), "0x2;"},
        {"two", Paragraph("a") + Paragraph("b", narrow) + Paragraph("c") + wide, "1000x4;2000x2;"},
        {"nothing behind the last break", Paragraph("a", narrow) + wide, "1000x2;2000x1;"},
        {"earlier properties",
         Paragraph("a") +
             Section("<w:pgSz w:w=\"2000\"/><w:sectPrChange>" + narrow + "</w:sectPrChange>"),
         "2000x2;"},
        {"shapes have none", textBox + Paragraph("b") + wide, "2000x4;"},
        {"cells don't end one",
         "<w:tbl><w:tr><w:tc>" + Paragraph("a", narrow) + "</w:tc></w:tr></w:tbl>" +
             Paragraph("b") + Paragraph("c") + wide,
         "1000x5;2000x2;"},
        {"several bodies", Paragraph("a") + "</w:body><w:body>" + Paragraph("b") + wide, "2000x4;"},
    };
    for (const auto& [name, content, expected] : cases) {
        // Each case gets its own part, so no sections are left over from the case before, and the
        // story is examined while its part still exists.
        StoryPart part;
        EXPECT_EQ(GetSections(part.ReadBody(content)), expected) << name;
    }
}

TEST(DocumentFileHandlerTest, ReadsThePropertiesOfSections) {
    StoryPart part;
    // Maps relationship ids to story ids. It has to be filled before ReadBody, which resolves the
    // header and footer references through it.
    part.context.headerFooterStories = {{u"rId1", 7}, {u"rId2", 8}, {u"rId3", 9}};
    const Story& body = part.ReadBody(
        Paragraph("a") +
        Section("<w:headerReference w:type=\"default\" r:id=\"rId1\"/>"
                "<w:headerReference w:type=\"even\" r:id=\"rId2\"/>"
                "<w:headerReference w:type=\"odd\" r:id=\"rId3\"/>"
                "<w:footerReference r:id=\"rId2\" w:type=\"first\"/>"
                "<w:footerReference r:id=\"rId3\"/><w:footerReference w:type=\"even\" r:id=\"x\"/>"
                "<w:footnotePr><w:pos w:val=\"beneathText\"/><w:numFmt w:val=\"upperRoman\"/>"
                "<w:numStart w:val=\"3\"/><w:numRestart w:val=\"eachPage\"/></w:footnotePr>"
                "<w:endnotePr><w:numStart w:val=\"2\"/></w:endnotePr>"
                "<w:type w:val=\"oddPage\"/>"
                "<w:pgSz w:w=\"612pt\" w:h=\"15840\" w:orient=\"landscape\" w:code=\"9\"/>"
                "<w:pgMar w:top=\"-1440\" w:right=\"1in\" w:bottom=\"720\" w:left=\"2000\""
                " w:header=\"1\" w:footer=\"2\" w:gutter=\"3\"/>"
                "<w:paperSrc w:first=\"4\" w:other=\"5\"/>"
                "<w:pgBorders w:display=\"notFirstPage\" w:offsetFrom=\"page\">"
                "<w:top w:val=\"single\" w:sz=\"8\"/><w:right w:val=\"single\" w:sz=\"16\"/>"
                "</w:pgBorders>"
                "<w:lnNumType w:countBy=\"5\" w:start=\"2\" w:distance=\"360\""
                " w:restart=\"continuous\"/>"
                "<w:pgNumType w:fmt=\"lowerRoman\" w:start=\"0\" w:chapStyle=\"1\""
                " w:chapSep=\"colon\"/>"
                "<w:cols w:num=\"2\" w:sep=\"1\" w:equalWidth=\"0\"><w:col w:w=\"100\""
                " w:space=\"20\"/><w:col w:w=\"300\"/></w:cols>"
                "<w:noEndnote/><w:vAlign w:val=\"center\"/><w:titlePg w:val=\"1\"/>"
                "<w:textDirection w:val=\"tbRl\"/><w:bidi/><w:rtlGutter w:val=\"0\"/>"
                "<w:docGrid w:type=\"lines\" w:linePitch=\"312\" w:charSpace=\"-4096\"/>"));
    const SectionProperties* found = GetSection(body, 0).GetSectionProperties();
    ASSERT_TRUE(found);
    const SectionProperties& section = *found;
    // Number formats and text flows are compared through the importer's own lookup, so the test
    // doesn't depend on their numeric values.
    const qro_write_filter::DocxValueImporter& words = part.context.valueImporter;

    EXPECT_EQ(section.GetDefaultHeader(), 7);
    EXPECT_EQ(section.GetEvenHeader(), 8);
    // "odd" is no header type, so rId3 is dropped instead of landing in the first or default
    // header. The footer reference without a type, in contrast, counts as the default one.
    EXPECT_EQ(section.GetFirstHeader(), -1);
    EXPECT_EQ(section.GetFirstFooter(), 8);
    EXPECT_EQ(section.GetDefaultFooter(), 9);
    EXPECT_EQ(section.GetEvenFooter(), -1) << "a part that isn't there";
    const qro_write::NoteManager& notes = part.document.GetNoteManager();
    // The section keeps only an index, and the note manager holds the format behind it.
    EXPECT_EQ(*notes.GetNoteFormat(section.GetFootnoteFormat()),
              qro_write::NoteFormat(3, qro_write::NoteFormat::BENEATH_TEXT,
                                    qro_write::NoteFormat::EACH_PAGE,
                                    static_cast<uint8_t>(words.GetNumFormat(u"upperRoman"))));
    EXPECT_EQ(notes.GetNoteFormat(section.GetEndnoteFormat())->GetStart(), 2);
    // The endnote properties give nothing but a start, so the position is the default.
    EXPECT_EQ(notes.GetNoteFormat(section.GetEndnoteFormat())->GetPosition(),
              qro_write::NoteFormat::DOCUMENT_END);

    EXPECT_EQ(section.GetSectionType(), SectionProperties::ODD_PAGE);
    // 612pt times 20 twips is 12240, while the height has no unit and is taken as twips already.
    EXPECT_EQ(section.GetPageWidth(), 12240);
    EXPECT_EQ(section.GetPageHeight(), 15840);
    EXPECT_FALSE(section.GetPortrait());
    EXPECT_EQ(section.GetPaperCode(), 9);
    // A negative top margin keeps its sign, so code that needs the distance has to take the
    // absolute value.
    EXPECT_EQ(section.GetTopMargin(), -1440);
    EXPECT_EQ(section.GetRightMargin(), 1440);
    EXPECT_EQ(section.GetBottomMargin(), 720);
    EXPECT_EQ(section.GetLeftMargin(), 2000);
    EXPECT_EQ(section.GetHeaderDistance(), 1);
    EXPECT_EQ(section.GetFooterDistance(), 2);
    EXPECT_EQ(section.GetGutter(), 3);
    EXPECT_EQ(section.GetFirstPagePaperSource(), 4);
    EXPECT_EQ(section.GetOtherPagesPaperSource(), 5);

    EXPECT_EQ(section.GetPageBorderDisplay(), SectionProperties::ALL_BUT_FIRST_PAGE);
    EXPECT_EQ(section.GetPageBorderOffsetFrom(), SectionProperties::FROM_PAGE_EDGE);
    const qro_write::FormatManager& formats = part.document.GetFormatManager();
    const qro_text::Border& border = *formats.GetBorders().Get(section.GetPageBorder());
    const int right = border.GetBorderIndex(qro_text::BORDER_TYPE::RIGHT);
    // Border sizes are eighths of a point: 16 makes 2pt, which is 40 twips.
    EXPECT_EQ(formats.GetBorderLines().Get(right)->GetWidth(), 40);
    // Sides the file doesn't name have the index -1, which must not be used to look up a line.
    EXPECT_EQ(border.GetBorderIndex(qro_text::BORDER_TYPE::BOTTOM), -1);

    EXPECT_EQ(section.GetLineNumberCountBy(), 5);
    EXPECT_EQ(section.GetLineNumberStart(), 2);
    EXPECT_EQ(section.GetLineNumberDistance(), 360);
    EXPECT_EQ(section.GetLineNumberRestart(), SectionProperties::RESTART_NEVER);
    EXPECT_EQ(section.GetPageNumberFormat(), words.GetNumFormat(u"lowerRoman"));
    EXPECT_EQ(section.GetPageNumberStart(), 0);
    // A start of 0 is a valid page number, so this separate flag tells it apart from no start at
    // all.
    EXPECT_TRUE(section.GetPageNumberStartGiven());
    EXPECT_EQ(section.GetChapterStyle(), 1);
    EXPECT_EQ(section.GetChapterSeparator(), SectionProperties::COLON);

    // The cols element has no space of its own, so 720 is the default. The second column gives
    // none either, but there -1 records that it is absent.
    qro_write::Cols cols(true, false, 720, 2);
    cols.AddCol({100, 20});
    cols.AddCol({300, -1});
    EXPECT_TRUE(section.GetCols() == cols);

    EXPECT_TRUE(section.GetNoEndnote());
    EXPECT_EQ(section.GetVerticalAlignment(), SectionProperties::ALIGN_CENTER);
    EXPECT_TRUE(section.GetTitlePage());
    EXPECT_EQ(section.GetTextDirection(), words.GetTextFlow(u"tbRl"));
    EXPECT_TRUE(section.GetRightToLeft());
    EXPECT_FALSE(section.GetRightToLeftGutter());
    EXPECT_EQ(section.GetGridType(), SectionProperties::GRID_LINES);
    EXPECT_EQ(section.GetGridLinePitch(), 312);
    // charSpace counts in 4096ths of a point, so -4096 takes off one point, or 20 twips, and 180
    // is what remains of 200.
    EXPECT_EQ(section.GetGridCharacterPitch(), 180);
}

// The section's properties sit in the middle of the paragraph's, with bidi before them and jc
// behind, so the reader has to keep the two sets separate. Properties and an end tag that belong
// to no open sectPr follow later and must not disturb the final section.
TEST(DocumentFileHandlerTest, KeepsSectionsApartFromTheirParagraphs) {
    StoryPart part;
    const Story& body = part.ReadBody(
        Paragraph("a", "<w:bidi/>" + Section("<w:pgSz w:w=\"0\"/><w:cols w:num=\"0\"/>") +
                           "<w:jc w:val=\"center\"/>") +
        Paragraph("b") + "<w:pgSz w:w=\"1\"/><w:bidi/></w:sectPr>" +
        Section("<w:cols w:num=\"999\"/>"));
    const SectionProperties& first = *GetSection(body, 0).GetSectionProperties();
    // The bidi stands outside the sectPr, so it goes to the paragraph, whose format is checked
    // below, and not to the section.
    EXPECT_FALSE(first.GetRightToLeft());
    // A width of 0 is unusable and gives way to 11906 twips, the width of A4. In the same way 0
    // columns become 1, and 999 are cut to 255.
    EXPECT_EQ(first.GetPageWidth(), 11906);
    EXPECT_EQ(first.GetCols().GetCount(), 1);
    EXPECT_EQ(GetSection(body, 1).GetSectionProperties()->GetCols().GetCount(), 255);
    const int format = GetSection(body, 0).GetChildNode(0)->GetFormatIndex();
    EXPECT_TRUE(part.document.GetFormatManager().GetParagraphFormats().Get(format)->GetBidi());
}

// Holds one part per test, into which notes, comments and body are read in turn, so that
// references in the body find what was read before.
class DocumentReferences : public testing::Test {
protected:
    // Runs once, before the first test of this suite.
    static void SetUpTestSuite() { qro_ni::StartUp(); }

    // The text begins with the note's own mark, a kindRef element, which is why the expected note
    // texts start with \x02.
    static std::string NoteElement(const std::string& kind, const std::string& attributes,
                                   const std::string& text) {
        return "<w:" + kind + " " + attributes + "><w:p><w:r><w:" + kind + "Ref/></w:r>" +
               TextRun(text) + "</w:p></w:" + kind + ">";
    }
    // The attributes come before the id, so the reader can't rely on the id being first.
    static std::string Reference(const std::string& kind, const std::string& id,
                                 const std::string& attributes = "") {
        return "<w:r><w:" + kind + "Reference " + attributes + " w:id=\"" + id + "\"/></w:r>";
    }
    // The content may close one paragraph and open another, so that a range can span paragraphs.
    static std::string Range(const std::string& id, const std::string& content) {
        return "<w:commentRangeStart w:id=\"" + id + "\"/>" + content +
               "<w:commentRangeEnd w:id=\"" + id + "\"/>";
    }

    std::u16string GetText(int storyId) const {
        return StoryPart::GetText(*part_.document.GetStory(storyId));
    }
    const qro_write::NoteManager& GetNotes() const { return part_.document.GetNoteManager(); }
    const qro_write::CommentManager& GetComments() const {
        return part_.document.GetCommentManager();
    }

    StoryPart part_;
};

// Notes are numbered by where the body first refers to them, not by their order in the footnotes:
// 2, 1 and then 4.
TEST_F(DocumentReferences, TieNotesToTheBody) {
    part_.ReadFootnotes(
        NoteElement("footnote", "w:type=\"separator\" w:id=\"-1\"", "-") +
        NoteElement("footnote", "w:id=\"0\" w:type=\"continuationSeparator\"", "-") +
        NoteElement("footnote", "w:id=\"1\"", "one") +
        NoteElement("footnote", "w:id=\"2\"", "two") +
        NoteElement("footnote", "w:id=\"3\"", "three") + NoteElement("footnote", "", "lost") +
        "<w:footnote w:id=\"4\"/>");
    part_.ReadEndnotes(NoteElement("endnote", "w:id=\"1\"", "end"));
    // Four footnotes and one endnote make 5 stories. The two separators and the footnote without
    // an id get none, while the empty footnote 4 does.
    EXPECT_EQ(part_.document.GetLastStoryId(), 5);
    EXPECT_EQ(part_.context.footnotes.size(), 4u);

    // Positions in this body: note 2 at 0, the letter a at 1, note 1 at 2, the endnote at 3, the
    // repeated note 2 at 4 and the paragraph mark at 5, which puts note 4 at 6. The references to
    // 0, a separator, and to 9, which doesn't exist, leave no mark.
    const Story& body = part_.ReadBody(
        "<w:p>" + Reference("footnote", "2") + TextRun("a") +
        Reference("footnote", "1", "w:customMarkFollows=\"1\"") + Reference("footnote", "0") +
        Reference("footnote", "9") + Reference("endnote", "1") + Reference("footnote", "2") +
        Deleted(Reference("footnote", "3") + Reference("footnote", "4")) + "</w:p><w:p>" +
        Reference("footnote", "4") + "</w:p>");
    // The literal is split because a hex escape takes all hex digits that follow: "\x02a" would be
    // a single character. The same goes for "end" below.
    EXPECT_EQ(StoryPart::GetText(body),
              u"\x02"
              u"a\x02\x02\x02\n\x02\n");

    ASSERT_EQ(GetNotes().GetFootNoteCount(), 3) << "a repeated reference adds none, a deleted one "
                                                   "leaves the note to a later one";
    ASSERT_EQ(GetNotes().GetEndNoteCount(), 1);
    const struct {
        const Note* note;
        int position;
        bool customMark;
        int storyType;
        std::u16string text;
    } expected[] = {
        {GetNotes().GetFootNotes()[0], 0, false, qro_text::NODE_FOOTNOTE_STORY, u"\x02two\n"},
        {GetNotes().GetFootNotes()[1], 2, true, qro_text::NODE_FOOTNOTE_STORY, u"\x02one\n"},
        {GetNotes().GetFootNotes()[2], 6, false, qro_text::NODE_FOOTNOTE_STORY, u"\n"},
        {GetNotes().GetEndNotes()[0], 3, false, qro_text::NODE_ENDNOTE_STORY,
         u"\x02"
         u"end\n"},
    };
    for (const auto& [note, position, customMark, storyType, text] : expected) {
        EXPECT_EQ(note->GetPos(), position);
        EXPECT_EQ(note->GetNoteRefNode()->GetCustomMark(), customMark);
        EXPECT_EQ(part_.document.GetStory(note->GetId())->GetType(), storyType);
        EXPECT_EQ(GetText(note->GetId()), text);
    }
}

TEST_F(DocumentReferences, TieCommentsToTheirRanges) {
    // The annotationRef puts \x05 in front of the comment's text.
    const auto comment = [](const std::string& attributes, const std::string& text) {
        return "<w:comment " + attributes + "><w:p><w:r><w:annotationRef/></w:r>" + TextRun(text) +
               "</w:p></w:comment>";
    };
    part_.ReadComments(comment("w:id=\"0\" w:author=\"An Author\" w:initials=\"AA\""
                               " w:date=\"2013-05-10T10:22:00Z\"",
                               "zero") +
                       comment("w:id=\"1\"", "one") + comment("w:id=\"1\"", "again") +
                       comment("", "lost") + comment("w:id=\"2\"", "two") +
                       comment("w:id=\"3\"", "three") + comment("w:id=\"4\"", "four"));
    // Ids 0 to 4 remain: the second comment with id 1 and the one without an id are dropped.
    EXPECT_EQ(part_.context.comments.size(), 5u);

    // The letters abcd take 0 to 3, the mark of comment 1 is at 4 and the paragraph mark at 5.
    // Then efg begins at 6, its paragraph mark is at 9, h is at 10 and the mark of comment 0 at
    // 11. The repeated reference to 0 leaves a mark of its own but no further comment.
    const Story& body = part_.ReadBody(
        "<w:p>" + TextRun("ab") + Range("1", TextRun("cd")) + Reference("comment", "1") +
        "</w:p><w:p>" + Range("0", TextRun("efg") + "</w:p><w:p>" + TextRun("h")) +
        Reference("comment", "0") + Reference("comment", "0") + Reference("comment", "2") +
        Range("3", TextRun("i")) + Deleted(Reference("comment", "4")) + "</w:p>");
    EXPECT_EQ(StoryPart::GetText(body), u"abcd\x05\nefg\nh\x05\x05\x05i\n");

    ASSERT_EQ(GetComments().GetCommentCount(), 3) << "3 has no reference, that of 4 is deleted";
    const Comment& first = *GetComments().GetCommentFromIndex(0);
    EXPECT_EQ(GetText(first.GetId()), u"\x05one\n") << "the first one of an id counts";
    // The end is exclusive: 2 to 4 covers c and d, and the reference mark sits right behind them.
    EXPECT_EQ(first.GetRange().GetStart(), 2);
    EXPECT_EQ(first.GetRange().GetEnd(), 4);
    EXPECT_EQ(first.GetPos(), 4);

    const Comment& second = *GetComments().GetCommentFromIndex(1);
    EXPECT_EQ(part_.document.GetStory(second.GetId())->GetType(), qro_text::NODE_COMMENT_STORY);
    EXPECT_EQ(second.GetAuthor(), u"An Author");
    EXPECT_EQ(second.GetInitials(), u"AA");
    // Milliseconds since the start of 1970 in UTC, as the Z in the attribute asks; 10:22 adds
    // 37320 seconds to midnight.
    EXPECT_EQ(second.GetDate(), 1368181320000);
    // The range includes the paragraph mark at 9, since it starts in one paragraph and ends in the
    // next.
    EXPECT_EQ(second.GetRange().GetStart(), 6);
    EXPECT_EQ(second.GetRange().GetEnd(), 11);
    EXPECT_EQ(second.GetPos(), 11);

    const Comment& third = *GetComments().GetCommentFromIndex(2);
    EXPECT_EQ(GetText(third.GetId()), u"\x05two\n");
    EXPECT_FALSE(third.GetRange().GetStartNodePos()) << "it has no range";
}

// The text that was read still names its notes and comments, which live as long as the document.
TEST_F(DocumentReferences, SurviveAnEarlyEnd) {
    part_.ReadFootnotes(NoteElement("footnote", "w:id=\"1\"", "one"));
    // The markup breaks off inside an attribute, after comment 2 has begun, and comment 2 still
    // counts among the unclaimed ones below.
    part_.ReadComments(
        "<w:comment w:id=\"1\"><w:p/></w:comment><w:comment w:id=\"2\"><w:p><w:r>"
        "<w:annotationRef/></w:r></w:p><w:p a=\"");
    // Both references stand in a finished paragraph that also ends a section; only the paragraph
    // after it is cut off.
    part_.ReadBody("<w:p><w:pPr>" + Section("") + "</w:pPr>" + Reference("footnote", "1") +
                   Reference("comment", "1") + "</w:p><w:p><w:r><w:t a=\"");
    // Nothing is tied to a body that breaks off, so the managers stay empty and the context keeps
    // the stories as unclaimed.
    EXPECT_EQ(GetNotes().GetFootNoteCount(), 0);
    EXPECT_EQ(GetComments().GetCommentCount(), 0);
    EXPECT_EQ(part_.context.unclaimedNotes.size(), 1u);
    EXPECT_EQ(part_.context.unclaimedComments.size(), 2u);
}

// Whatever a file says, its text has a place on the page.
TEST(DocumentFileHandlerTest, LeavesRoomForTheText) {
    // Each entry alone would leave too little room or go beyond the largest page. Three columns
    // with gaps of 20000 need 40000 twips for the gaps, more than the widest page of 31680.
    for (const char* content :
         {"<w:pgMar w:left=\"-1\"/>", "<w:pgMar w:left=\"40000\" w:right=\"2\"/>",
          "<w:pgMar w:gutter=\"-5\" w:top=\"-40000\" w:header=\"2147483647\"/>",
          "<w:pgMar w:gutter=\"30000\"/>", "<w:pgSz w:w=\"1\" w:h=\"1\"/>",
          "<w:pgSz w:w=\"2147483647\"/>", "<w:cols w:num=\"3\" w:space=\"20000\"/>"}) {
        StoryPart part;
        const Story& body = part.ReadBody(Paragraph("a") + Section(content));
        const SectionProperties& section = *GetSection(body, 0).GetSectionProperties();
        // Side margins are subtracted as they are, but top and bottom may be negative, and without
        // the absolute value a margin of -1440 would add height.
        const int width = section.GetPageWidth() - section.GetLeftMargin() -
                          section.GetRightMargin() - section.GetGutter();
        const int height = section.GetPageHeight() - std::abs(section.GetTopMargin()) -
                           std::abs(section.GetBottomMargin()) - section.GetGutter();
        // Columns have one gap fewer than their count, so a single column subtracts nothing. At
        // least 300 twips, 15pt, must remain for the text.
        EXPECT_GE(width - (section.GetCols().GetCount() - 1) * section.GetCols().GetSpace(), 300)
            << content;
        EXPECT_GE(height, 300) << content;
        EXPECT_LT(section.GetHeaderDistance(), section.GetPageHeight()) << content;
        // 31680 twips are 22 inches.
        EXPECT_LE(section.GetPageWidth(), 31680) << content;
    }
}

}  // namespace
