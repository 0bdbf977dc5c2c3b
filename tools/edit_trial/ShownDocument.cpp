/*
 * Turns a laid out document into text that can be compared before and after an edit. The
 * constructor has the pages laid out, takes the lock on the layout, and then walks twice: over the
 * sections of the body for their blocks, and over the pages for the headers, footers and paper of
 * each section. The second walk adds to sections that the first one made, so their order can't be
 * swapped. What may move without a real change is taken out of the text on the way.
 */
#include "ShownDocument.h"

#include <mutex>
#include <regex>

#include "base/characters/Utf8.h"
#include "support/DocumentContent.h"
#include "support/DocumentState.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/layout/ParagraphNumber.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace edit_trial {

using qro_text::CompositeNode;
using qro_text::NodeUtils;
using qro_write_ctrl::PageLayout;
using qro_write_ctrl::WriteDocumentSession;

namespace {

constexpr int MAIN_STORY = -1;

// Page numbers follow the pages, and nobody sees a bookmark. The mark of a comment may move while
// words that it is on stay, and takes the comment's own text along.
std::string leaveOutMoving(const std::string& content) {
    // Only the first alternative fills $1, so "{PAGE|12}" becomes "{PAGE|" while the other matches
    // vanish altogether. Any instruction with PAGE in it matches, such as NUMPAGES. The last
    // alternative uses the indentation of the line about the comment to take along the lines below
    // that are indented by at least two more spaces.
    static const std::regex MOVING(
        "(\\{[^{}|]*(?:PAGE|SECTION)[^{}|]*\\|)[^{}]*\\}| *bookmark [^\n]*\n|\\[comment\\]|"
        "( *)comment of [^\n]*(?:\n\\2  [^\n]*)*\n");
    return std::regex_replace(content, MOVING, "$1");
}

// Adds the list numbers of the paragraphs from the start of the block to the end given, also of
// those in the cells of a table. The caller holds the lock on the layout.
void readNumbers(WriteDocumentSession& session, int end, ShownDocument::Block& block) {
    const CompositeNode& body = *session.GetDocument()->GetMainStory()->GetRootNode();
    for (int position = block.start; position < end;) {
        const auto* paragraph = static_cast<const qro_text::ParagraphNode*>(
            body.GetChildNode(position, qro_text::NODE_PARAGRAPH, false));
        if (!paragraph) {
            // Some positions belong to no paragraph, such as the mark at the end of a table row;
            // they are passed one by one.
            ++position;
            continue;
        }
        if (const auto number =
                qro_write_ctrl::findParagraphNumber(session, MAIN_STORY, position)) {
            block.numbers += qro_base::ToUtf8(number->text) + " ";
            // A size of 1 is the paragraph mark alone. An empty list paragraph thus adds to the
            // numbers but not to the items.
            if (paragraph->GetSize() > 1)
                block.items += std::to_string(number->level) + " ";
        }
        // Jumps behind the paragraph: one that starts at 10 with a size of 15 leads on to 25.
        position = NodeUtils::GetAbsStart(*paragraph) + static_cast<int>(paragraph->GetSize());
    }
}

int countComments(WriteDocumentSession& session, int start, int end) {
    const qro_write::Document& document = *session.GetDocument();
    int count = 0;
    // Adds 1 for each comment on the main text that overlaps the block. Ends are exclusive: a
    // comment from 5 to 8 counts for a block from 0 to 6, but not for one that starts at 8. One
    // that spans two blocks counts in both.
    for (const auto* comment : document.GetCommentManager().GetComments())
        count += comment->GetCommentedRoot() == document.GetStory(MAIN_STORY)->GetRootNode() &&
                 comment->GetRange().GetStart() < end && comment->GetRange().GetEnd() > start;
    return count;
}

std::string describe(WriteDocumentSession& session, const char* name,
                     const PageLayout::HeaderFooterInfo* info) {
    qro_write::Document& document = *session.GetDocument();
    // A page may have no header or footer, and then the story stays null and the answer is empty.
    const qro_write::Story* story = info ? document.GetStory(info->GetInstanceStoryId()) : nullptr;
    // One without words looks like none.
    return story && story->GetRootNode()->GetSize() > 1
               ? name + leaveOutMoving(test_support::DescribeContent(document, *story))
               : "";
}

std::string findKind(WriteDocumentSession& session, const PageLayout& page,
                     const qro_write::SectionNode& section) {
    // Comes before the test for even pages, as a first page of its own kind wins over both others.
    // It must also begin exactly where the section does; later pages of the section don't count.
    if (page.GetSectionProperties()->GetTitlePage() &&
        page.GetStartPosition() == NodeUtils::GetAbsStart(section))
        return "first page";
    // Without the document's setting for even and odd headers, page 2 is a plain "page" like page
    // 3.
    const bool isEven =
        session.GetDocument()->GetDocProperties().GetEvenAndOddHeaders() && !page.IsOddPage();
    return isEven ? "even page" : "page";
}

}  // namespace

ShownDocument::ShownDocument(qro_ctrl::NativeInterface& engine, WriteDocumentSession& session) {
    constexpr int WORD_PROCESSOR = 0;
    // Done before the lock is taken, and needed so that the pages and numbers read below fit the
    // present text.
    engine.Run(WORD_PROCESSOR, qro_write_ctrl::ActionId::LAYOUT,
               static_cast<int>(session.GetDocumentId()), false, 0);
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const CompositeNode& body = *session.GetDocument()->GetMainStory()->GetRootNode();
    const std::vector<std::string> contents = test_support::DescribeBlocks(*session.GetDocument());
    for (int index = 0; index < body.GetChildCount(); ++index) {
        const auto& section = static_cast<const CompositeNode&>(*body.GetChildNode(index));
        sections.push_back({section.GetStart(), {}});
        for (int child = 0; child < section.GetChildCount(); ++child) {
            const qro_text::Node& node = *section.GetChildNode(child);
            const int start = NodeUtils::GetAbsStart(node);
            const int end = start + static_cast<int>(node.GetSize());
            // The number of blocks so far is the index of the next description. This holds only
            // while this walk meets the blocks in the same order as DescribeBlocks and skips none.
            Block block{start, leaveOutMoving(contents[blocks.size()]), {}, {}, {}};
            block.comments = std::to_string(countComments(session, start, end)) + " comments";
            readNumbers(session, end, block);
            blocks.push_back(std::move(block));
        }
    }
    const qro_write_ctrl::PageFlowLayout& flow = *session.GetDocumentView()->GetPageFlowLayout();
    for (int index = 0; index < flow.GetChildCount(); ++index) {
        const PageLayout& page = *flow.GetPage(index);
        // A page belongs to the section in which it starts. A section that begins and ends in the
        // middle of a page gets no pages at all.
        const int section = body.GetChildIndex(page.GetStartPosition());
        if (section < 0 || !page.GetSectionProperties())
            continue;
        const auto& node = static_cast<const qro_write::SectionNode&>(*body.GetChildNode(section));
        // Emplace keeps the first page of each kind. If pages 3 and 5 of a section are both a
        // plain "page", only page 3 is kept.
        sections[section].pages.emplace(
            findKind(session, page, node),
            std::to_string(page.GetWidth()) + " x " + std::to_string(page.GetHeight()) +
                ", numbered from " +
                std::to_string(page.GetSectionProperties()->GetPageNumberStart()) + "\n" +
                describe(session, "header\n", page.GetHeaderInfo()) +
                describe(session, "footer\n", page.GetFooterInfo()));
    }
}

std::string findDifference(const ShownDocument::Pages& before, const ShownDocument::Pages& after) {
    for (const auto& [kind, look] : before) {
        const auto found = after.find(kind);
        // A kind that only one side has is no difference, as an edit can change how many pages
        // there are. An emptied map therefore matches anything, which the section commands use
        // where either look is right.
        if (found != after.end() && found->second != look)
            return kind + ": " + test_support::FindDifference(look, found->second);
    }
    return "";
}

}  // namespace edit_trial
