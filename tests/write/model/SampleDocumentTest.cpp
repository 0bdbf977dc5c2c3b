/*
 * Builds the sample document, writes its body as text with the effective formats and compares that
 * with the expected lines, first for the document and then for a copy of it. FormatReport walks
 * down the node tree and keeps a format handler in step, so that the resolvers stand for the node
 * being described. The same report is used for the stories of a note and a comment in the copy.
 */
#include "support/SampleDocument.h"

#include <gtest/gtest.h>

#include "support/NodePath.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"

namespace {

using qro_text::Node;
using qro_write::Document;
using qro_write_filter::WriteFormatResolveHandler;

// One line for each paragraph, with its effective format and that of its runs:
// "left/first line/spacing after #list level: text(size, b for bold, i for italic)...".
class FormatReport {
public:
    explicit FormatReport(Document& document) : document_(document), formats_(document) {}

    // The node has to be pushed before its formats are read and popped after its children, or its
    // formats would stay in force for the nodes that follow. The report grows with each call, so a
    // separate text needs a new FormatReport.
    std::string Describe(const Node& node) {
        formats_.PushNode(&node);
        if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
            DescribeParagraph(static_cast<const qro_text::ParagraphNode&>(node));
        } else if (!node.IsLeaf()) {
            const auto& composite = static_cast<const qro_text::CompositeNode&>(node);
            for (int i = 0; i < composite.GetChildCount(); ++i)
                Describe(*composite.GetChildNode(i));
        }
        formats_.PopNode();
        return report_;
    }

private:
    // "720/-400/0 #1" means a left indent of 720, a first line that begins 400 before it, no
    // spacing after and list level 1. Without a numbering reference the part with # is left out.
    void DescribeParagraph(const qro_text::ParagraphNode& paragraph) {
        const auto& format = formats_.GetParagraphResolver();
        report_ += std::to_string(format.GetLeftIndent(false)) + '/' +
                   std::to_string(format.GetFirstLineIndent()) + '/' +
                   std::to_string(format.GetSpacingAfterValue());
        auto& references = document_.GetNumberingManager().GetNumberingRefs();
        if (const int reference = format.GetNumberingRefIndex(references); reference >= 0)
            report_ += " #" + std::to_string(references.Get(reference)->GetLevel());
        report_ += ':';
        for (int i = 0; i < paragraph.GetChildCount(); ++i)
            DescribeRun(paragraph, *paragraph.GetChildNode(i));
        report_ += '\n';
    }

    // The run is pushed on top of its paragraph, whose formats are still in force. A run that
    // isn't text, such as the paragraph's mark, shows its format alone.
    void DescribeRun(const qro_text::ParagraphNode& paragraph, const Node& run) {
        formats_.PushNode(&run);
        const auto& format = formats_.GetRunResolver();
        report_ += ' ';
        if (run.GetNodeType() == qro_text::NODE_TEXT) {
            // The text belongs to the paragraph, and the run is a stretch of it by start and size.
            // The cast to char is enough for the plain letters of the sample.
            for (uint64_t i = 0; i < run.GetSize(); ++i)
                report_ += static_cast<char>(paragraph.GetText()[run.GetStart() + i]);
        }
        // The cast drops a fraction of the size, so 10 and 10.5 would look alike in the report.
        report_ += '(' + std::to_string(static_cast<int>(format.GetSize())) +
                   (format.IsBold() ? "b" : "") + (format.IsItalic() ? "i)" : ")");
        formats_.PopNode();
    }

    Document& document_;
    WriteFormatResolveHandler formats_;
    std::string report_;
};

std::string DescribeBody(Document& document) {
    return FormatReport(document).Describe(*document.GetMainStory()->GetRootNode());
}

// The last run of each paragraph is its mark.
constexpr const char* BODY = R"(0/0/80: Heading(16b) (16b)
0/0/40: Sub(13b) heading(13) (13b)
0/0/160: Plain, (11) strong(11b) (11)  and commented(11) (11) (11)
360/-360/0 #0: one(11) (11)
720/-400/0 #1: one.one(11) (11)
1000/-400/0 #1: one.two(11) (11)
0/0/0: (7b)
0/0/0: head(9b) (9b)
0/0/0: left(7i) (7i)
0/0/0: odd(9i) (9i)
0/0/0: left(7) (7)
0/0/0: even(9) (9)
0/0/160: inner(11) (11)
0/0/0: below(9b) (9b)
0/0/160: (11)
)";

TEST(SampleDocumentTest, EveryFormatIsResolvedAndSurvivesACopy) {
    auto document = std::make_unique<Document>();
    test_support::BuildSampleDocument(*document);
    EXPECT_EQ(DescribeBody(*document), BODY);

    Document copy(*document, false, true);
    // The original goes away before the copy is described, so a copy that still leaned on its
    // nodes or formats couldn't pass.
    document.reset();
    EXPECT_EQ(DescribeBody(copy), BODY);

    qro_write::Story& body = *copy.GetMainStory();
    // The bookmark ends at 7, behind the seven letters of "Heading" at the start of the body.
    EXPECT_EQ(body.GetBookmarkManager()->Find(u"title")->GetRange().GetEnd(), 7);
    const qro_write::Note* note = copy.GetNoteManager().GetFootNoteFromIndex(0);
    // Notes and comments keep their text in stories of their own, found through their id.
    EXPECT_EQ(FormatReport(copy).Describe(*copy.GetStory(note->GetId())->GetRootNode()),
              "0/0/160: A note.(11) (11)\n");
    const qro_write::Comment* comment = copy.GetCommentManager().GetCommentFromIndex(0);
    // The range has the length of the word "commented", nine characters.
    EXPECT_EQ(comment->GetRange().GetEnd() - comment->GetRange().GetStart(), 9);
    EXPECT_EQ(FormatReport(copy).Describe(*copy.GetStory(comment->GetId())->GetRootNode()),
              "0/0/160: A comment.(11) (11)\n");
}

}  // namespace
