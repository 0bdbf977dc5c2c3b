/*
 * Imports small RTF documents and checks what they leave in the model: fields, notes, tracked
 * deletions, bookmarks, comments, pictures and embedded objects. A test hands an RTF fragment to
 * the fixture, which writes it to a file, imports it into a new session and looks for broken nodes
 * in the stories. The test then turns parts of the document into short strings and compares those
 * with literals. A table of cases may reuse one fixture, since an import replaces the session of
 * the one before. Pointers and references into a document must therefore not be kept across
 * imports.
 */
#include <gtest/gtest.h>

#include "base/characters/Utf8.h"
#include "base/io/ByteWriter.h"
#include "common/OleData.h"
#include "common/graphics/ImageFormat.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/ImageManager.h"
#include "olefs/BufferOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/StreamEntry.h"
#include "platform/StartUp.h"
#include "support/DocumentState.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/CompositeNode.h"
#include "write/filter/rtf/RTFImportFilter.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace {

using qro_drawing::ShapeValue;
using qro_text::RunFormat;
using qro_write::Story;
using test_support::TestFilterSession;

// Four pixels wide and two high.
constexpr std::string_view PICTURE =
    "89504e470d0a1a0a0000000d49484452000000040000000208000000005ac322bf\n"
    "0000000b49444154789c6360800100000a00017f80745e0000000049454e44ae426082";

// The casts matter where char is signed: a byte such as 0xD0 would be negative, and its shift
// would give an index outside the digits. As unsigned it gives 13 and 0, hence "d0".
std::string ToHexadecimal(std::string_view data) {
    constexpr char DIGITS[] = "0123456789abcdef";
    std::string text;
    for (const char byte : data) {
        text += DIGITS[static_cast<unsigned char>(byte) >> 4];
        text += DIGITS[static_cast<unsigned char>(byte) & 15];
    }
    return text;
}

// The accessors dereference the session, so a test has to import something before it calls them.
// The describing methods build on GetText, so a change to its marks changes the expected strings
// of nearly the whole suite.
class RTFAnnotations : public testing::Test {
protected:
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Adds the outer group itself, so a body normally has balanced braces. The checks are EXPECTs:
    // after a failed one the test goes on with whatever was imported, and the message shows the
    // body. A case that is meant to fail passes the status it expects, and its stories must still
    // be well formed.
    void Open(std::string_view body, int status = qro_filter::IFilterListener::SUCCESS) {
        const std::string file = "{\\rtf1 " + std::string(body) + "}";
        session_ = std::make_unique<TestFilterSession>(folder_.Write("a.rtf", file));
        qro_write_filter::RTFImportFilter filter;
        EXPECT_EQ(session_->Import(filter), status) << body;
        for (const auto& [id, story] : GetDocument().GetStories())
            EXPECT_EQ(test_support::FindBrokenNode(*story), "") << body;
    }

    qro_write::Document& GetDocument() { return session_->document; }
    Story& GetBody() { return *GetDocument().GetMainStory(); }

    // Paragraphs end with a slash. Fields stand in brackets, their results behind a bar; ^ is a
    // note's number, @ the mark of a comment and # a shape.
    static std::string GetText(const Story& story, int start = 0, int end = INT32_MAX) {
        // The end must not lie before the start, because a negative difference would become a huge
        // unsigned length. With the default end the length reaches far past the story, and the
        // call relies on FillContents stopping where the text does.
        std::u16string units;
        auto length = static_cast<uint64_t>(end - start);
        story.GetRootNode()->FillContents(units, static_cast<uint64_t>(start), length);
        // Both strings run in parallel: the unit at index 3, \x02, becomes the mark at index 3, ^.
        // A new placeholder needs its mark at the same position. Paragraph and line ends both
        // become a slash, so expected strings can't tell them apart.
        constexpr std::u16string_view PLACEHOLDERS = u"\r\n\x01\x02\x05\x13\x14\x15\u2610\u2612";
        constexpr std::string_view MARKS = "//#^@[|]ox";
        std::string text;
        for (const char16_t unit : units) {
            const size_t index = PLACEHOLDERS.find(unit);
            // What is not found has the index npos, which is larger than the size, and is cut to
            // its low byte. U+05D0 thus shows up as \xD0 and a no-break space as \xA0 in the
            // expected strings.
            text += index < MARKS.size() ? MARKS[index] : static_cast<char>(unit);
        }
        return text;
    }
    std::string GetText() { return GetText(GetBody()); }

    // What ranges of the story are about.
    static std::string GetText(const Story& story, const qro_text::NodeRange& range) {
        // A negative start stands for a missing range and gives a dash, which keeps it distinct
        // from a range that is there but empty.
        const int start = range.GetStart();
        return start < 0 ? "-" : GetText(story, start, range.GetEnd());
    }

    // Its kind, whether it has a mark of its own, and its text.
    std::string DescribeNotes() {
        // Footnotes come first and endnotes after them, whatever their order in the text. A
        // footnote n with its own mark gives "foot* n/ ", with a blank at the end that the
        // expected strings need as well.
        std::string text;
        const auto describe = [&](const qro_write::Note& note) {
            text += note.GetNoteType() == qro_write::Note::FOOTNOTE ? "foot" : "end";
            text += note.GetNoteRefNode()->GetCustomMark() ? "* " : " ";
            text += GetText(*GetDocument().GetStory(note.GetId())) + ' ';
        };
        for (const auto* note : GetDocument().GetNoteManager().GetFootNotes())
            describe(*note);
        for (const auto* note : GetDocument().GetNoteManager().GetEndNotes())
            describe(*note);
        return text;
    }

    // Its type and size, and its picture's kind.
    std::string DescribeShape(const qro_write::ShapeNode& node) {
        // The shape must exist, as the result of FindShape is dereferenced unchecked. The image
        // may be missing: without a format or an image the kind is written as -1, as for an object
        // that has no picture.
        const auto& drawings = GetDocument().GetDrawingGroupContainer();
        const qro_drawing::Shape& shape = *drawings.FindShape(node.GetShapeId());
        const auto* format = qro_common::Find(drawings.GetFormatManager().GetImageFormats(),
                                              shape.GetImageFormatIndex());
        const auto* image =
            format ? drawings.GetImageManager().GetImage(format->GetImageIndex()) : nullptr;
        const auto& bounds = shape.GetBounds();
        return std::to_string(shape.AsAutoShape()->GetShapeType()) + ' ' +
               std::to_string(std::lround(bounds.width)) + 'x' +
               std::to_string(std::lround(bounds.height)) + ' ' +
               std::to_string(image ? image->GetKind() : -1) + ';';
    }
    std::string DescribeShapes() {
        std::string text;
        for (const qro_write::ShapeNode* node : GetBody().GetShapeNodeList())
            text += DescribeShape(*node);
        return text;
    }

    // Declared before the session and so destroyed after it: the folder is still there while the
    // session goes.
    test_support::TemporaryFolder folder_;
    std::unique_ptr<TestFilterSession> session_;
};

// Nested fields show as nested brackets: "[IF [A|1]|x[B|]]/" has one field in the instruction and
// another in the result. The bar is there even when a field has no result, as in B.
TEST_F(RTFAnnotations, buildsFields) {
    struct Case {
        std::string_view body;
        std::string_view text;
    };
    // In the form fields \ffres25 gives way to \ffdefres1, while another \ffres wins over it.
    // Entries count from zero: \ffres25 with \ffdefres1 chooses the second one, blue, and \ffres0
    // with the same default chooses red.
    constexpr Case CASES[] = {
        {"a {\\field{\\*\\fldinst{\\b PA}{GE }{\\*\\datafield 0a0b}}{\\fldrslt{\\i 7}}} b",
         "a [PAGE |7] b/"},
        {"{\\field{\\*\\fldinst IF {\\field{\\*\\fldinst A}{\\fldrslt 1}}}{\\fldrslt "
         "x{\\field{\\*\\fldinst B}}}}",
         "[IF [A|1]|x[B|]]/"},
        {"{\\pntext 1.}{\\field{\\*\\fldinst A}{\\fldrslt b\\par c}}d", "1.[A|b/c]d/"},
        // The state of a check box is its result.
        {"{\\field{\\*\\fldinst{ FORMCHECKBOX }}{\\fldrslt{}}}", "[ FORMCHECKBOX |o]/"},
        {"{\\field{\\*\\fldinst FORMCHECKBOX {\\*\\formfield{\\fftype1\\ffres25{\\*\\ffname "
         "a}\\ffdefres1}}}}",
         "[FORMCHECKBOX |x]/"},
        {"{\\field{\\*\\fldinst FORMDROPDOWN {\\*\\formfield{\\fftype2\\ffres25\\fftypetxt0"
         "\\ffhaslistbox{\\*\\ffname a}\\ffdefres1{\\*\\ffl red}{\\*\\ffl b\\'6cue}}}}{\\fldrslt}}",
         "[FORMDROPDOWN |blue]/"},
        {"{\\field{\\*\\fldinst FORMDROPDOWN {\\*\\formfield{\\ffres0\\ffdefres1{\\*\\ffl red}"
         "{\\*\\ffl blue}}}}{\\fldrslt}}",
         "[FORMDROPDOWN |red]/"},
        // Readers write the character themselves.
        {"{\\field{\\*\\fldinst SYMBOL 65 \\\\f \"A\"}{\\fldrslt\\b}}", "[SYMBOL 65 \\f \"A\"|A]/"},
        {"{\\field{\\*\\fldinst SYMBOL 65}{\\fldrslt b}}", "[SYMBOL 65|b]/"},
        {"{\\field{\\*\\fldinst EQ \\\\o(\\\\s\\\\up 9(a),b)}{\\fldrslt{}}}",
         "[EQ \\o(\\s\\up 9(a),b)|b]/"},
        // What has no field is text, but an instruction is none.
        {"{\\field{\\fldrslt a}}{\\fldrslt b}{\\*\\fldinst c}d", "abd/"},
        {"{\\field{\\*\\fldinst A}{\\fldrslt b{\\footnote{\\*\\fldinst c}{\\fldrslt d}}}}",
         "[A|^b]/"},
    };
    for (const Case& c : CASES) {
        Open(c.body);
        EXPECT_EQ(GetText(), c.text) << c.body;
    }
    // Two fields in one document show that the lock stays with the field whose group holds
    // \fldlock and doesn't pass to the next one.
    Open("{\\field\\fldlock{\\*\\fldinst A}}{\\field{\\*\\fldinst B}}");
    const auto& fields = GetBody().GetFieldManager().GetAllFields();
    // Has to stop the test when it fails, since the lines below index the list.
    ASSERT_EQ(fields.size(), 2u);
    EXPECT_TRUE(fields[0]->HasFlag(qro_write::Field::FLAG_LOCKED));
    EXPECT_FALSE(fields[1]->HasFlag(qro_write::Field::FLAG_LOCKED));

    // Copies need what else may be chosen.
    Open(
        "{\\field{\\*\\fldinst FORMDROPDOWN {\\*\\formfield{\\ffres1{\\*\\ffl red}{\\*\\ffl "
        "blue}}}}}");
    // The result is the index of the chosen entry, kept as text: \ffres1 means blue. Red stays in
    // the list although it isn't shown.
    const qro_write::FormData list = {{0, "ddList", {}},
                                      {1, "result", {{"val", u"1"}}},
                                      {1, "listEntry", {{"val", u"red"}}},
                                      {1, "listEntry", {{"val", u"blue"}}}};
    EXPECT_EQ(GetBody().GetFieldManager().GetAllFields()[0]->GetFormData(), list);
}

// The first expectation is the body with ^ where a note is anchored, the second the notes
// themselves. In "foot* * n/ " the first star says that the note has its own mark, and the second
// is text of the note.
TEST_F(RTFAnnotations, buildsNotes) {
    struct Case {
        std::string_view body;
        std::string_view text;
        std::string_view notes;
    };
    // The anchor goes in front of a custom mark but behind a blank before it: "{\super  d" becomes
    // " ^d". A note inside a note or a header is dropped with its text, so c and e appear in
    // neither string.
    constexpr Case CASES[] = {
        {"a{\\super\\chftn}{\\*\\footnote\\chftn\\~n\\par m} b", "a^ b/", "foot ^\xA0n/m/ "},
        {"a{\\super\\chftn{\\footnote\\ftnalt\\pard{\\super\\chftn} n}} b", "a^ b/", "end ^ n/ "},
        // The number stands only in the note, or nowhere: then the text has the mark.
        {"a{\\footnote n{\\chftn}}", "a^/", "foot n^/ "},
        {"a{\\super *{\\footnote * n}} b", "a^* b/", "foot* * n/ "},
        // Marks that stand beside each other, and one behind a blank.
        {"a{\\super *{\\footnote n}}{\\super (b){\\footnote m}} c{\\super  d{\\footnote o}}",
         "a^*^(b) c ^d/", "foot* n/ foot* m/ foot* o/ "},
        {"\\trowd\\cellx900\\intbl a{\\footnote\\chftn\\pard n\\par}b\\cell\\row\\pard c",
         "a^b//c/", "foot ^n/ "},
        // Notes have none, and neither have headers.
        {"a{\\footnote\\chftn b{\\footnote c}}{\\header d{\\footnote e}}", "a^/", "foot ^b/ "},
    };
    for (const Case& c : CASES) {
        Open(c.body);
        EXPECT_EQ(GetText(), c.text) << c.body;
        EXPECT_EQ(DescribeNotes(), c.notes) << c.body;
    }
}

// Files count on the formats around a note, but only for a number in front of all other words.
TEST_F(RTFAnnotations, raisesTheNumbersOfNotes) {
    // The note sits in a superscript group. A number right at its start takes over that format
    // even though \pard\plain follows; once \pard\plain comes first, the format is gone and the
    // number is on the baseline or has what is set after it, such as \sub.
    struct Case {
        std::string_view note;
        int align;
    };
    constexpr Case CASES[] = {
        {"\\chftn\\pard\\plain n", RunFormat::SUPERSCRIPT},
        {"\\ftnalt\\chftn\\pard\\plain n", RunFormat::SUPERSCRIPT},
        {"\\pard\\plain\\chftn n", RunFormat::BASELINE},
        {"\\pard\\plain{\\sub\\chftn} n", RunFormat::SUBSCRIPT},
    };
    for (const Case& c : CASES) {
        Open("a{\\super\\chftn{\\*\\footnote " + std::string(c.note) + "}}");
        const auto& notes = GetDocument().GetNoteManager();
        // The case with \ftnalt makes an endnote, so the list of footnotes is empty there and the
        // other one is used.
        const int id = (notes.GetFootNotes().empty() ? notes.GetEndNotes() : notes.GetFootNotes())
                           .front()
                           ->GetId();
        const auto& root = *GetDocument().GetStory(id)->GetRootNode();
        const auto& paragraph = static_cast<const qro_text::CompositeNode&>(*root.GetChildNode(0));
        // The first child of the paragraph is the number and the second the words behind it. A
        // number without a run format of its own is compared as 0.
        const auto* format = qro_common::Find(GetDocument().GetFormatManager().GetRunFormats(),
                                              paragraph.GetChildNode(0)->GetFormatIndex());
        EXPECT_EQ(format ? format->GetVertAlign() : 0, c.align) << c.note;
        // The words must have no run format: the raised position must not spread from the number
        // to them.
        EXPECT_EQ(paragraph.GetChildNode(1)->GetFormatIndex(), -1) << c.note;
    }
}

// With changes tracked. What was moved stands only where it came to.
TEST_F(RTFAnnotations, leavesOutDeletedText) {
    // The position of \deleted within a group counts. "{\loch\deleted a}" keeps its a, while
    // "{\deleted \loch c}" loses its c. \deleted0 and \plain both end a deletion, which is why c
    // and e survive in "anewce/".
    struct Case {
        std::string_view body;
        std::string_view text;
    };
    // In "a/2.cd/f/" the paragraph of b vanishes with its number 1., c and d join and the number
    // 3. between them goes, and e takes 4. along. In "a/bc////f///" the mark behind a stays
    // because a table follows. The four slashes behind bc are the end of c's paragraph, the cell,
    // the row and the empty paragraph that keeps the two tables apart.
    constexpr Case CASES[] = {
        {"Price: {\\deleted 500 }{\\revised 700 }Euro.\\par", "Price: 700 Euro./"},
        {"{\\mvf old }a{\\mvto new}{\\deleted b\\deleted0 c}{\\deleted d\\plain e}", "anewce/"},
        {"a{\\deleted\\tab\\line\\page\\-\\chpgn\\u8364 ?{\\pict 00}{\\super\\chftn{\\footnote "
         "b}}{\\shp{\\*\\shpinst{\\shptxt c}}}{\\*\\atnid A}{\\*\\annotation d}"
         "{\\object{\\*\\objdata 00}{\\result e}}}{\\*\\annotation f}",
         "a@/"},
        // Living text whose paragraph mark was deleted, and deleted text, as some programs write
        // it.
        {"{\\loch\\deleted\\revauthdel1 a}{\\rtlch\\ab \\ltrch\\loch\\b\\dbch\\ab\\deleted b}"
         "{\\deleted \\loch c}\\loch{\\deleted d}{\\b\\deleted e}\\par",
         "ab/"},
        {"{\\ltrch \\rtlch\\ab\\deleted\\revauthdel1 a}{\\deleted \\ltrch \\rtlch\\ab b}"
         "{\\revised\\revdttm1 \\rtlch\\alang1081 \\ltrch\\loch\\cf1\\lang9\\deleted \\u1488 ?}"
         "{\\rtlch\\fcs1 \\ab\\af0 \\ltrch\\fcs0 \\b\\deleted c\\ab\\deleted0 x}\\par",
         "a\xD0x/"},
        // Of text in complex scripts, these programs may say the same in both cases. It stays where
        // the mark can be what was deleted.
        {"{\\u1488 ?}{\\deleted \\u1489 ?}{\\revised\\revdttm1 \\deleted \\u1490 ?}\\par"
         "{\\deleted \\u1491 ?\\u1 ?}\\par{\\deleted \\u1492 ?}{\\loch a}\\par"
         "{\\deleted {\\field{\\*\\fldinst A}{\\fldrslt \\u1493 ?}}}b\\par"
         "{\\deleted {\\field{\\*\\fldinst A}{\\fldrslt \\u1494 ?}}}\\par"
         "{\\deleted \\u1495 ?\\par}{\\rtlch\\fcs0 \\deleted \\u1496 ?}\\par"
         "{\\deleted \\rtlch\\ab \\ltrch\\loch\\b \\u1497 ?}\\par",
         "\xD0\xD2/\xD3/a/b/"},
        // A field, whether the words stand around it or in it.
        {"a{\\deleted{\\field{\\*\\fldinst PAGE}{\\fldrslt 1}}}"
         "{\\field{\\*\\fldinst{\\deleted IF {\\field{\\*\\fldinst B}}}}{\\fldrslt{\\deleted 2}}}"
         "{\\field{\\*\\fldinst{\\deleted A}{\\field{\\*\\fldinst B}}}{\\fldrslt 3}}",
         "a[[B|]|3]/"},
        // A paragraph without other text goes, and one without its mark goes on.
        {"a\\par{\\pntext 1.}{\\deleted b\\par}{\\pntext 2.}c{\\deleted\\par}{\\pntext 3.}d\\par"
         "{\\pntext 4.}{\\deleted e}\\par f",
         "a/2.cd/f/"},
        // But no text gets into a table this way, and two tables don't become one.
        {"a{\\deleted\\par}\\trowd\\cellx900\\pard\\intbl b{\\deleted\\par}c\\par{\\deleted "
         "d}\\cell\\row"
         "\\pard{\\deleted e}\\par\\trowd\\cellx900\\pard\\intbl f\\cell\\row\\pard{\\deleted "
         "g\\par}",
         "a/bc////f///"},
    };
    for (const Case& c : CASES) {
        Open(c.body);
        EXPECT_EQ(GetText(), c.text) << c.body;
        // Looks beyond the text: a deleted note, picture, shape or object must not leave a story
        // or a drawing behind that nothing in the text refers to.
        EXPECT_EQ(DescribeNotes() + DescribeShapes(), "") << c.body;
    }
}

// The ranges of a and b overlap, so a stack of open bookmarks wouldn't do. A bookmark needs both
// ends in one story: c starts in the body and ends in the footnote, and d has no start, so both
// are dropped.
TEST_F(RTFAnnotations, pairsBookmarksByTheirNames) {
    Open(
        "{\\*\\bkmkstart a}one {\\*\\bkmkstart\\bkmkcolf1\\bkmkcoll2 b\\'e9}two{\\*\\bkmkend "
        "a}\\par "
        "three{\\*\\bkmkend b\\'e9}{\\*\\bkmkstart c}{\\*\\bkmkend d} four"
        "{\\footnote x{\\*\\bkmkstart e}y{\\*\\bkmkend e}{\\*\\bkmkend c}}");
    std::string text;
    for (const auto& [id, story] : GetDocument().GetStories()) {
        // A story may have no bookmark manager at all.
        if (!story->GetBookmarkManager())
            continue;
        for (const auto* bookmark : story->GetBookmarkManager()->GetBookmarks()) {
            text += qro_base::ToUtf8(bookmark->GetName()) +
                    std::to_string(bookmark->GetFirstColumn()) +
                    std::to_string(bookmark->GetLastColumn()) + ' ' +
                    GetText(*story, bookmark->GetRange()) + ';';
        }
    }
    // The escape takes exactly four digits, so the 12 behind it are the columns 1 and 2. Bookmarks
    // without columns have -1 for both.
    EXPECT_EQ(text, "a-1-1 one two;b\u00e912 two/three;e-1-1 y;");
}

// The number in \atnref leads to the range between \atrfstart and \atrfend. Ranges may overlap and
// cross paragraphs. The last comment has no number, hence no range, but it still gets its mark in
// the body.
TEST_F(RTFAnnotations, pairsCommentsByTheirNumbers) {
    Open(
        "{\\*\\atrfstart 7}one {\\*\\atrfstart 8}two{\\*\\atrfend 7}{\\*\\atnid A}{\\*\\atnauthor "
        "Ann}\\chatn{\\*\\annotation{\\*\\atnref 7}{\\*\\atndate 9}x\\par y}\\par "
        "three{\\*\\atrfend "
        "8}{\\*\\atnauthor B\\'e9a}{\\*\\annotation{\\*\\atnref 8}z}"
        "{\\*\\annotation w}");
    EXPECT_EQ(GetText(), "one two@/three@@/");
    std::string text;
    for (const auto* comment : GetDocument().GetCommentManager().GetComments()) {
        text += qro_base::ToUtf8(comment->GetInitials() + u'|' + comment->GetAuthor()) + ' ' +
                GetText(GetBody(), comment->GetRange()) + ' ' +
                GetText(*GetDocument().GetStory(comment->GetId())) + ';';
    }
    // Initials and author belong to the next comment alone: the second has no initials, and the
    // third has neither. The story of a comment starts with @ where its group has \atnref, as for
    // x and z but not for w.
    EXPECT_EQ(text, "A|Ann one two @x/y/;|B\u00e9a two@/three @z/;| - w/;");
}

// A comment made inside a note moves to the body and its mark stands behind that of the note,
// custom mark included: "^*@". The range it had in the note is lost, hence the dash, but its
// author and text are kept.
TEST_F(RTFAnnotations, putsCommentsOnNotesBehindTheirMarks) {
    struct Case {
        std::string_view body;
        std::string_view text;
        std::string_view notes;
        std::string_view comments;
    };
    // Two comments in one note give two marks in their order, "^@@". A comment inside another
    // comment is dropped, as y is in the last case.
    constexpr Case CASES[] = {
        {"a{\\super\\chftn}{\\footnote\\chftn{\\*\\atrfstart 1}n{\\*\\atrfend 1}{\\*\\atnauthor "
         "Ann}\\chatn{\\*\\annotation{\\*\\atnref 1}x} m{\\*\\annotation y}} b",
         "a^@@ b/", "foot ^n m/ ", "|Ann - @x/;| - y/;"},
        // The note keeps its own mark, also with another one beside it, and as an endnote.
        {"a{\\super *{\\footnote n{\\*\\annotation x}}}{\\super **{\\footnote m}} b", "a^*@^** b/",
         "foot* n/ foot* m/ ", "| - x/;"},
        {"a{\\footnote\\ftnalt\\chftn n{\\*\\annotation x{\\*\\annotation y}}}", "a^@/", "end ^n/ ",
         "| - x/;"},
    };
    for (const Case& c : CASES) {
        Open(c.body);
        EXPECT_EQ(GetText(), c.text) << c.body;
        EXPECT_EQ(DescribeNotes(), c.notes) << c.body;
        std::string text;
        for (const auto* comment : GetDocument().GetCommentManager().GetComments()) {
            text += qro_base::ToUtf8(comment->GetInitials() + u'|' + comment->GetAuthor()) + ' ' +
                    GetText(GetBody(), comment->GetRange()) + ' ' +
                    GetText(*GetDocument().GetStory(comment->GetId())) + ';';
        }
        EXPECT_EQ(text, c.comments) << c.body;
    }
}

// The picture's data goes between the two halves of a case. The string has a line break among its
// hexadecimal digits, which the import must skip.
TEST_F(RTFAnnotations, readsPictures) {
    struct Case {
        std::string_view before;
        std::string_view after;
        std::string_view shapes;
    };
    // Cropping comes before scaling: 400 less 100 and 200 leaves 100, and half of it is 50. A
    // scale of 0 is ignored, so a height of 50 stays 50. Four by two pixels become 60x30, 15 for a
    // pixel. Of the absurd sizes the width is capped at 32767, and the negative height is replaced
    // by 30. A picture used as a list label makes no shape.
    constexpr Case CASES[] = {
        {"{\\pict\\pngblip\\picwgoal1440\\pichgoal720 ", "}", "75 1440x720 5;"},
        // Only one of the two versions, also as the result of a field.
        {"{\\field{\\*\\fldinst A}{\\fldrslt{\\*\\shppict{\\pict{\\*\\picprop\\shplid1{\\sp{\\sn "
         "fLine}{\\sv 0}}}\\picwgoal100\\pichgoal50\\picscalex200\\picscaley0 ",
         "}}{\\nonshppict{\\pict 00}}}}", "75 200x50 5;"},
        // Equations are shown by the picture that stands in for them.
        {"{\\*\\mmath{\\mr x}}{\\*\\mmathPict{\\pict\\picwgoal90\\pichgoal40 ", "}}",
         "75 90x40 5;"},
        {"{\\pict\\picw4\\pich2 ", "}", "75 60x30 5;"},
        {"{\\pict\\picwgoal400\\pichgoal200\\piccropl100\\piccropr200\\picscalex50 ", "}",
         "75 50x200 5;"},
        {"{\\pict\\picwgoal10\\pichgoal10\\bin ", "}", "75 10x10 5;"},
        {"{\\listtext{\\pict ", "}}", ""},
        {"{\\pict\\picwgoal2000000000\\pichgoal-5\\picscalex2000000000 ", "}", "75 32767x30 5;"},
    };
    for (const Case& c : CASES) {
        Open(std::string(c.before) + std::string(PICTURE) + std::string(c.after));
        EXPECT_EQ(DescribeShapes(), c.shapes) << c.before;
    }
    // A bitmap that lacks the header of its file.
    Open("{\\pict\\dibitmap0 28000000010000000100000001001800" + std::string(48, '0') +
         "ffffff00}");
    // No size is given beside the data, so it has to come from the bitmap itself.
    EXPECT_EQ(DescribeShapes(), "75 15x15 1;");
    // Raw data may hold braces, and be shorter than it says.
    Open("{\\pict\\picwgoal9\\pichgoal9\\bin8 \x89PNG}}{{}x");
    // The eight bytes are \x89PNG and the four braces behind it. The next brace closes the
    // picture, and x is text again. Were the braces in the data parsed, the groups would no longer
    // match.
    EXPECT_EQ(DescribeShapes(), "75 9x9 5;");
    EXPECT_EQ(GetText(), "#x/");
    // The count runs past the end of the file and swallows the closing braces too. The import
    // reports bad content but keeps the picture with what data there was.
    Open("{\\pict\\picwgoal9\\pichgoal9\\bin2000000000 \x89PNG",
         qro_filter::IFilterListener::BAD_CONTENT);
    EXPECT_EQ(DescribeShapes(), "75 9x9 5;");
}

// The object behind the header that other programs write in front of it.
std::string MakeObject(std::string_view data, uint32_t kind = 2) {
    // The explicit length keeps the terminating zero, which belongs to the name in the header: 5
    // is written in front of it, not 4. Without it the view would end at the zero.
    constexpr std::string_view NAME("Pack\0", 5);
    qro_base::ByteWriter out;
    for (const uint32_t number : {0x501u, kind, static_cast<uint32_t>(NAME.size())})
        out.WriteUInt32(number);
    const auto write = [&](std::string_view bytes) {
        out.WriteBytes({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    };
    write(NAME);
    for (const uint32_t number : {0u, 0u, static_cast<uint32_t>(data.size())})
        out.WriteUInt32(number);
    write(data);
    const std::vector<uint8_t> bytes = out.TakeBytes();
    return ToHexadecimal({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

// Covers four objects: one whose data is already a compound file, one with plain data and no
// picture, a link, and one with broken data. The first two become fields with a shape as their
// result. Of the link just its result c remains, and of the last nothing.
TEST_F(RTFAnnotations, keepsEmbeddedObjects) {
    const std::string picture = "{\\pict\\picwgoal100\\pichgoal50 " + std::string(PICTURE) + "}";
    // Starts with the signature of a compound file, though what follows is no such file. That
    // beginning is enough for the data to be kept as it is.
    constexpr std::string_view FILE = "\xD0\xCF\x11\xE0\xA1\xB1\x1A\xE1 and so on";
    Open("a {\\object\\objemb{\\*\\objclass Excel.Sheet.8}{\\*\\objdata " + MakeObject(FILE) +
         "}{\\result " + picture +
         "}} b {\\object\\objw300\\objh200{\\*\\objclass Pack}{\\*\\objdata " +
         MakeObject("hello") + "}}{\\object\\objlink{\\*\\objdata " + MakeObject("", 1) +
         "}{\\result c}}{\\object{\\*\\objdata 0}}");
    EXPECT_EQ(GetText(), "a [ EMBED Excel.Sheet.8 |#] b [ EMBED Pack |#]c/");
    // The first size comes from the result's picture. The second object has no result, so \objw
    // and \objh give its size, and its shape has no image.
    EXPECT_EQ(DescribeShapes(), "75 100x50 5;75 300x200 -1;");

    const auto& fields = GetBody().GetFieldManager().GetAllFields();
    ASSERT_EQ(fields.size(), 2u);
    std::vector<const qro_common::OleData*> objects;
    for (const qro_write::Field* field : fields) {
        EXPECT_TRUE(field->HasFlag(qro_write::Field::FLAG_ZOMBIE_EMBED));
        objects.push_back(
            static_cast<const qro_common::OleData*>(field->GetData(qro_write::Field::EMBED)));
        // Fields and shapes are expected in the same order, so the object just added and the shape
        // at its index belong together. The shared shape id ties the data to the drawing.
        const qro_write::ShapeNode& node = *GetBody().GetShapeNodeList()[objects.size() - 1];
        EXPECT_EQ(objects.back()->GetShapeId(), node.GetShapeId());
        EXPECT_TRUE(
            GetDocument().GetDrawingGroupContainer().FindShape(node.GetShapeId())->GetOleObject());
    }
    // The header that MakeObject wrote must be gone, and the bytes behind it unchanged.
    EXPECT_EQ(std::string(objects[0]->GetData().begin(), objects[0]->GetData().end()), FILE);

    // Data without a file of its own gets one.
    qro_olefs::BufferOleSource source(objects[1]->GetData());
    // Gets the address of the source, which is declared first and so outlives it.
    qro_olefs::OleFileSystem file(&source);
    ASSERT_TRUE(file.isValid);
    const std::unique_ptr<qro_olefs::OleInputStream> stream(
        file.root->FindStream("\x01Ole10Native")->CreateInputStream(file));
    // One byte more than the nine expected, so that a stream that is too long is noticed.
    char bytes[10] = {};
    EXPECT_EQ(stream->Read(bytes, sizeof bytes), 9u);
    // The stream holds the length of the data in four bytes, lowest first, and then the data: 4
    // and 5 make 9. The zeros in the literal call for an explicit length.
    EXPECT_EQ(std::string_view(bytes, 9), std::string_view("\5\0\0\0hello", 9));
}

}  // namespace
