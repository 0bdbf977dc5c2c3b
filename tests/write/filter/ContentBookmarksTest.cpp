/*
 * Reads headers made of short XML and checks what bookmarks, hyperlinks and ruby leave in the
 * story. Bookmarks become ranges of offsets kept beside the text, while hyperlinks and ruby become
 * fields inside it: \x13 opens a field, \x14 parts its instruction from its result and \x15 closes
 * it. StoryPart reads the XML together with its relationships and gives back the text with these
 * marks.
 */
#include <gtest/gtest.h>

#include "support/StoryPart.h"
#include "support/TestFonts.h"
#include "write/filter/docx/read/story/ContentFileHandler.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/FieldManager.h"

namespace {

using qro_write::Bookmark;
using qro_write::Story;
using test_support::StoryPart;

// The text goes into the XML as it is, so markup characters have to be escaped by the caller.
std::string TextRun(const std::string& text) {
    return "<w:r><w:t>" + text + "</w:t></w:r>";
}

std::string Start(const std::string& id, const std::string& attributes = "w:name=\"a\"") {
    return "<w:bookmarkStart w:id=\"" + id + "\" " + attributes + "/>";
}

std::string End(const std::string& id) {
    return "<w:bookmarkEnd w:id=\"" + id + "\"/>";
}

// "name start-end" of every bookmark, in their order.
std::string GetBookmarks(const Story& story) {
    std::string found;
    if (!story.GetBookmarkManager())
        return found;
    for (const Bookmark* bookmark : story.GetBookmarkManager()->GetBookmarks()) {
        const std::u16string& name = bookmark->GetName();
        found += std::string(name.begin(), name.end()) + " " +
                 std::to_string(bookmark->GetRange().GetStart()) + "-" +
                 std::to_string(bookmark->GetRange().GetEnd()) + ";";
    }
    return found;
}

TEST(ContentBookmarksTest, MarkWhatStandsBetweenTheirEnds) {
    const std::string xyz = TextRun("xyz");
    // Each paragraph mark takes one offset: "xyz" and its mark fill 0 to 3, so behind the "a" of
    // the next paragraph the start is at 5 and the end at 8. A position behind the last paragraph
    // falls back to before its mark, 3 instead of 4. Deleted text takes no room. The end of a row
    // counts as one more: the mark of the first paragraph, "xyz", the mark in the cell and the end
    // of the row make 6.
    const struct {
        const char* name;
        std::string content;
        const char* expected;
    } cases[] = {
        {"inside a paragraph",
         "<w:p>" + xyz + "</w:p><w:p>" + TextRun("a") + Start("0") + xyz + End("0") + TextRun("b") +
             "</w:p>",
         "a 5-8;"},
        {"empty", "<w:p>" + xyz + Start("0") + End("0") + xyz + "</w:p>", "a 3-3;"},
        {"over paragraphs",
         Start("0") + "<w:p>" + xyz + "</w:p>" + End("0") + "<w:p>" + xyz + "</w:p>", "a 0-4;"},
        {"behind the last paragraph", "<w:p>" + Start("0") + xyz + "</w:p>" + End("0"), "a 0-3;"},
        {"all of it there", "<w:p>" + xyz + "</w:p>" + Start("0") + End("0"), "a 3-3;"},
        {"end before the start", "<w:p>" + End("0") + xyz + Start("0") + "</w:p>", ""},
        {"the first start and the last end count",
         "<w:p>" + Start("0") + xyz + End("0") + Start("0", "w:name=\"b\"") + xyz + End("0") +
             "</w:p>",
         "a 0-6;"},
        {"no name, no id",
         "<w:p>" + Start("0", "") + Start("-1") + "<w:bookmarkStart w:name=\"a\"/>" + xyz +
             End("0") + End("-1") + "<w:bookmarkEnd/></w:p>",
         ""},
        {"in a tracked deletion",
         "<w:p>" + xyz + "<w:del>" + xyz + Start("0") + xyz + "</w:del>" + TextRun("b") + End("0") +
             "</w:p>",
         "a 3-4;"},
        {"end between the rows of a table",
         "<w:p>" + Start("0") + "</w:p><w:tbl><w:tr><w:tc><w:p>" + xyz + "</w:p></w:tc></w:tr>" +
             End("0") + "<w:tr><w:tc><w:p/></w:tc></w:tr></w:tbl><w:p/>",
         "a 0-6;"},
        {"end before the first row", "<w:p>" + Start("0") + "</w:p><w:tbl>" + End("0") + "</w:tbl>",
         ""},
        {"end outside of stories", "<w:p>" + Start("0") + "</w:p></w:hdr>" + End("0"), ""},
    };
    // An empty string is expected where no bookmark survives, as when its end comes first, before
    // the first row of a table, or after the header has been closed.
    for (const auto& [name, content, expected] : cases) {
        StoryPart part;
        const Story* story = part.ReadHeader(content);
        ASSERT_TRUE(story) << name;
        EXPECT_EQ(GetBookmarks(*story), expected) << name;
    }
}

TEST(ContentBookmarksTest, CoverColumnsOfTables) {
    const auto columns = [](const std::string& name) {
        return "w:name=\"" + name + "\" w:colFirst=\"1\" w:colLast=\"3\"";
    };
    StoryPart part;
    // The start behind "z" is at 4 but moves to 3, where its cell begins; the cell and row ends
    // bring the end to 8. In a plain paragraph the columns move nothing, and "outside" stays at 9.
    const Story* story = part.ReadHeader(
        "<w:tbl><w:tr><w:tc><w:p>" + TextRun("xy") + "</w:p></w:tc><w:tc><w:p>" + TextRun("z") +
        Start("0", columns("cells")) + TextRun("xy") + "</w:p></w:tc></w:tr></w:tbl><w:p>" +
        End("0") + TextRun("x") + Start("1", columns("outside")) + End("1") + "</w:p>");
    ASSERT_TRUE(story);
    EXPECT_EQ(GetBookmarks(*story), "cells 3-8;outside 9-9;") << "the first starts with its cell";
    const Bookmark* bookmark = story->GetBookmarkManager()->GetBookmark(0);
    EXPECT_EQ(bookmark->GetFirstColumn(), 1);
    EXPECT_EQ(bookmark->GetLastColumn(), 3);
}

TEST(ContentBookmarksTest, HyperlinksBecomeFields) {
    // The switches follow the order of the attributes, with quotes and backslashes in their values
    // escaped by a backslash, so a path comes out with each backslash doubled. An id without a
    // relationship leaves the instruction empty but still makes a field.
    const struct {
        const char* attributes;
        std::u16string instruction;
    } cases[] = {
        {"r:id=\"rId1\" w:history=\"1\"", u"\"http://example.org/\" "},
        {"w:anchor=\"top\"", u"\\l \"top\" "},
        {"r:id=\"rId2\" w:tooltip=\"tip\" w:tgtFrame=\"_blank\"",
         u"\"C:\\\\a\\\\b.txt\" \\o \"tip\" \\t \"_blank\" "},
        {"w:tooltip=\"a &quot;b&quot; \\\" w:anchor=\"top\"",
         u"\\o \"a \\\"b\\\" \\\\\" \\l \"top\" "},
        {"r:id=\"rId9\"", u""},
    };
    for (const auto& [attributes, instruction] : cases) {
        StoryPart part;
        // The second closing tag has no opening one; it must not close anything more, or the text
        // and the field count would differ.
        const Story* story = part.ReadHeader(
            "<w:p>" + TextRun("a") + "<w:hyperlink " + attributes + ">" + TextRun("link") +
                "</w:hyperlink></w:hyperlink>" + TextRun("b") + "</w:p>",
            {{"word/_rels/header1.xml.rels",
              "<Relationships><Relationship Id=\"rId1\" Target=\"http://example.org/\" "
              "TargetMode=\"External\"/><Relationship Id=\"rId2\" Target=\"C:\\a\\b.txt\" "
              "TargetMode=\"External\"/></Relationships>"}});
        ASSERT_TRUE(story);
        // The literals are split because a b right behind \x15 would be read as another hex digit.
        EXPECT_EQ(StoryPart::GetText(*story),
                  u"a\x13 HYPERLINK " + instruction + u"\x14link\x15" + u"b\n");
        EXPECT_EQ(story->GetFieldManager().GetAllFields().size(), 1u);
    }
}

TEST(ContentBookmarksTest, RubyBecomesAFieldThatShowsItsBase) {
    test_support::StartTestFonts();
    // The line breaks between the elements must not reach the text. A raise of -5 half points
    // becomes -2 in the instruction, cut towards zero.
    const auto ruby = [](const std::string& align) {
        return "<w:p><w:r><w:ruby><w:rubyPr><w:rubyAlign w:val=\"" + align +
               "\"/><w:hps w:val=\"10\"/><w:hpsRaise w:val=\"-5\"/></w:rubyPr>\n<w:rt>\n"
               "<w:r><w:rPr><w:rFonts w:ascii=\"Ruby Font\"/></w:rPr><w:t>r</w:t></w:r>\n</w:rt>"
               "<w:rubyBase>\n" +
               TextRun("b") + TextRun("c") + "</w:rubyBase></w:ruby><w:tab/></w:r></w:p>";
    };
    // Each alignment has its own jc number, and those other than center add a switch behind \o as
    // well.
    const struct {
        const char* align;
        std::u16string head;
    } cases[] = {
        {"center", u" EQ \\*jc0 \\* \"Font:Ruby Font\" \\* hps10 \\o("},
        {"distributeSpace", u"EQ \\*jc2 \\* \"Font:Ruby Font\" \\* hps10 \\o\\ad("},
        {"left", u"EQ \\*jc3 \\* \"Font:Ruby Font\" \\* hps10 \\o\\al("},
        {"rightVertical", u"EQ \\*jc5 \\* \"Font:Ruby Font\" \\* hps10 \\o\\ar("},
    };
    for (const auto& [align, head] : cases) {
        StoryPart part;
        const Story* story = part.ReadHeader(ruby(align));
        ASSERT_TRUE(story) << align;
        // The font comes from the run of the ruby text. The base shows twice, in the instruction
        // and as the result, and the tab of the same run follows behind the field.
        EXPECT_EQ(StoryPart::GetText(*story), u"\x13" + head +
                                                  u"\\s\\up -2(r),bc)\x14"
                                                  u"bc\x15\t\n")
            << align;
    }
    StoryPart part;
    const Story* story = part.ReadHeader("<w:p><w:del><w:r><w:ruby><w:rt>" + TextRun("r") +
                                         "</w:rt></w:ruby></w:r></w:del></w:p>");
    ASSERT_TRUE(story);
    EXPECT_EQ(StoryPart::GetText(*story), u"\n");
}

}  // namespace
