/*
 * Reads small WordprocessingML bodies with equations as headers and checks the stories that come
 * out. The tests build their XML from MathRun and Root, let StoryPart read it, then compare flat
 * text or look at nodes through GetParagraph and GetChild. In the flat text a container shows as
 * \1 before its content and has no sign for its end. Containers and their content are siblings in
 * the paragraph's list of children, so plain indices reach both.
 */
#include <gtest/gtest.h>

#include "math/model/MathContainerNode.h"
#include "math/model/MathRunFormat.h"
#include "math/model/MathTextNode.h"
#include "support/StoryPart.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/formats/FormatManager.h"

namespace {

using qro_math::MathContainerNode;
using qro_math::MathTextNode;
using qro_text::ParagraphNode;
using test_support::StoryPart;

std::string MathRun(const std::string& text) {
    return "<m:r><m:t>" + text + "</m:t></m:r>";
}

std::string Root(const std::string& radicand) {
    return "<m:rad><m:e>" + radicand + "</m:e></m:rad>";
}

// The cast to a reference throws std::bad_cast if the child is of another type, so a wrong index
// ends the test instead of reading a foreign node.
template <typename Node = MathContainerNode>
const Node& GetChild(const ParagraphNode& paragraph, int index) {
    return dynamic_cast<const Node&>(*paragraph.GetChildNode(index));
}

const ParagraphNode& GetParagraph(const qro_write::Story& story, int index = 0) {
    return static_cast<const ParagraphNode&>(*story.GetRootNode()->GetChildNode(index));
}

TEST(ContentEquationsTest, EquationsKeepTheirPlaceInTheText) {
    // Root(MathRun("x")) in an equation reads \1\1\1x: one mark for m:oMath, one for m:rad, one
    // for m:e. An equation outside a paragraph gets a paragraph of its own, hence the \n after it.
    // Late end tags of a root cut off by its paragraph or its deletion must not close what
    // follows, so y and z still arrive in their equations.
    const struct {
        const char* name;
        std::string content;
        std::u16string text;
    } cases[] = {
        {"between words",
         "<w:p><w:r><w:t>a</w:t></w:r><m:oMath>" + MathRun("x") +
             "</m:oMath>"
             "<w:r><w:t>b</w:t></w:r></w:p>",
         u"a\1xb\n"},
        {"where a paragraph could stand",
         "<w:p/><m:oMathPara><m:oMath>" + MathRun("x") + "</m:oMath><m:oMath>" + MathRun("y") +
             "</m:oMath></m:oMathPara><m:oMath>" + MathRun("z") + "</m:oMath><w:p/>",
         u"\n\1\1x\1y\n\1z\n\n"},
        {"a paragraph that ends too early",
         "<w:p><m:oMath>" + Root(MathRun("x") + "</w:p><w:p><w:r><w:t>a</w:t></w:r>") +
             "</m:oMath><m:oMath>" + MathRun("y") + "</m:oMath></w:p>",
         u"\1\1\1x\na\1y\n"},
        {"deletions",
         "<w:p><m:oMath>" + Root(MathRun("x") + "<w:del>" + Root(MathRun("y")) + "</w:del>") +
             MathRun("z") + "</m:oMath></w:p>",
         u"\1\1\1xz\n"},
        {"a deletion that ends too early",
         "<w:p><m:oMath><w:del><m:rad><m:e>" + MathRun("x") + "</w:del></m:e></m:rad>" +
             MathRun("z") + "</m:oMath></w:p>",
         u"\1z\n"},
    };
    for (const auto& [name, content, text] : cases) {
        StoryPart part;
        const qro_write::Story* story = part.ReadHeader(content);
        ASSERT_TRUE(story) << name;
        EXPECT_EQ(StoryPart::GetText(*story), text) << name;
    }
}

TEST(ContentEquationsTest, SignsAndRunsHaveTheirOwnFormats) {
    StoryPart part;
    const qro_write::Story* story = part.ReadHeader(
        "<w:p><m:oMath><m:rad><m:radPr><m:ctrlPr><w:rPr><w:b/></w:rPr></m:ctrlPr></m:radPr>"
        "<m:e><m:r><m:rPr><m:sty m:val='b'/></m:rPr><w:rPr><w:i/></w:rPr><m:t>x</m:t></m:r></m:e>"
        "</m:rad><m:rad><m:radPr/><m:e>" +
        MathRun("y") + "</m:e></m:rad></m:oMath></w:p>");
    ASSERT_TRUE(story);
    const ParagraphNode& paragraph = GetParagraph(*story);
    qro_write::FormatManager& formats = part.document.GetFormatManager();
    const auto& runFormats = formats.GetRunFormats();
    // The children are 0 equation, 1 root, 2 argument, 3 x, 4 root, 5 argument, 6 y. The bold of
    // m:ctrlPr belongs to the sign of the first root.
    EXPECT_TRUE(runFormats.Get(GetChild(paragraph, 1).GetFormatIndex())->GetBold());
    const auto& x = GetChild<MathTextNode>(paragraph, 3);
    EXPECT_TRUE(runFormats.Get(x.GetFormatIndex())->GetItalic());
    EXPECT_TRUE(formats.GetMathRunFormats().Get(x.GetMathRunFormatIndex())->HasStyle());
    // Empty or absent properties leave the index at -1 rather than at an entry with default
    // values.
    EXPECT_EQ(GetChild(paragraph, 4).GetFormatIndex(), -1);
    EXPECT_EQ(GetChild<MathTextNode>(paragraph, 6).GetMathRunFormatIndex(), -1);
}

TEST(ContentEquationsTest, TextBoxesInEquationsHaveEquationsOfTheirOwn) {
    StoryPart part;
    const qro_write::Story* story = part.ReadHeader(
        "<w:p><m:oMath>" +
        Root("<m:r><w:pict><v:shape style='width:9pt;height:9pt'><v:textbox><w:txbxContent><w:p>"
             "<m:oMath>" +
             MathRun("inner") +
             "</m:oMath></w:p></w:txbxContent></v:textbox></v:shape>"
             "</w:pict><m:t>outer</m:t></m:r>") +
        "</m:oMath></w:p>");
    ASSERT_TRUE(story);
    const ParagraphNode& paragraph = GetParagraph(*story);
    // The root, its argument, the shape and the text.
    EXPECT_EQ(GetChild(paragraph, 0).GetSpan(), 8);
    // The last child is the paragraph break, so the text of the equation is the one before it.
    EXPECT_EQ(GetChild<MathTextNode>(paragraph, paragraph.GetChildCount() - 2).GetSize(), 5u);
    const qro_write::Story* box = nullptr;
    // The last id is itself valid, and an id may have no story, hence the test for null.
    for (int id = 0; id <= part.document.GetLastStoryId(); ++id) {
        const qro_write::Story* other = part.document.GetStory(id);
        if (other && other->GetType() == qro_text::NODE_TEXTBOX)
            box = other;
    }
    ASSERT_TRUE(box);
    EXPECT_EQ(StoryPart::GetText(*box), u"\1inner\n");
    // A span leaves out the container's own mark: 5 for "inner" here, and 1 + 1 + 1 + 5 = 8 for
    // the outer equation.
    EXPECT_EQ(GetChild(GetParagraph(*box), 0).GetSpan(), 5);
}

}  // namespace
