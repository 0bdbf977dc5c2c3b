/*
 * Puts a page number at the end of a header or footer, and tells whether such a story holds
 * anything else. Both rest on readContents, which finds out whether a top-level node has words, a
 * number or both. addPageNumber reads all nodes first and gives up before any change if one has
 * both. Then it sees to it that the last paragraph has no words, takes out the old numbers, and
 * puts the new field at the start of that paragraph.
 */
#include "write/ctrl/editing/pages/PageNumberParagraph.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/SelectedText.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/fields/PageField.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;
using qro_text::ParagraphNode;
using qro_write::Document;
using qro_write::Story;

namespace {

// What a paragraph or a table at the top of a story holds.
struct Contents {
    // Anything but page numbers, spaces, tabs and paragraph marks, so a shape counts too.
    bool hasWords = false;
    bool hasNumber = false;
};

int getSize(const Node& node) {
    return static_cast<int>(node.GetSize());
}

// The stretches are half open: a field from 3 to 9 gives {3, 10}. A field that lacks its begin or
// end node is passed over.
std::vector<TextStretch> findPageFields(const Story& story) {
    std::vector<TextStretch> found;
    for (const qro_write::Field* field : story.GetFieldManager().GetAllFields()) {
        if (field->GetType() == FieldType::PAGE && field->GetBeginNode() && field->GetEndNode())
            found.push_back({field->GetBeginPos(), field->GetEndPos() + 1});
    }
    return found;
}

// The anchor must be a shape node, as it is cast without a test. If its shape isn't found, there
// are no texts to search and the answer is false.
bool showsNumber(const Document& document, const Node& anchor) {
    const qro_drawing::Shape* shape = document.GetDrawingGroupContainer().FindShape(
        static_cast<const qro_write::ShapeNode&>(anchor).GetShapeId());
    std::vector<Range> texts;
    if (shape)
        AppendTextBoxes(document, *shape, texts);
    return std::ranges::any_of(texts, [&document](const Range& text) {
        return !findPageFields(*document.GetStory(text.storyId)).empty();
    });
}

bool isBlank(const ParagraphNode& paragraph, const Node& run) {
    if (run.GetNodeType() == qro_text::NODE_TAB ||
        run.GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK)
        return true;
    if (run.GetNodeType() != qro_text::NODE_TEXT)
        return false;
    // The offsets of a run count from the start of the paragraph, as its text does. Only U+0020 is
    // blank here, so a no-break space counts as words.
    for (int offset = run.GetStart(); offset < run.GetStart() + getSize(run); ++offset) {
        if (paragraph.GetText()[offset] != u' ')
            return false;
    }
    return true;
}

Contents readContents(const Document& document, const Story& story, const Node& node) {
    const std::vector<TextStretch> numbers = findPageFields(story);
    const int start = NodeUtils::GetAbsStart(node);
    Contents contents;
    if (node.GetNodeType() != qro_text::NODE_PARAGRAPH) {
        // A table counts as words even when its cells are empty, so it is never taken out. With a
        // number inside it has both, and addPageNumber leaves the story as it is.
        contents.hasWords = true;
        contents.hasNumber = std::ranges::any_of(numbers, [&](const TextStretch& number) {
            return number.start >= start && number.start < start + getSize(node);
        });
        return contents;
    }
    const auto& paragraph = static_cast<const ParagraphNode&>(node);
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const Node& run = *paragraph.GetChildNode(index);
        const int position = start + run.GetStart();
        const bool isNumber = std::ranges::any_of(numbers, [position](const TextStretch& number) {
            return number.start <= position && position < number.end;
        });
        // Runs within a page field count as number and not as words. A shape outside one counts as
        // words even if its text box has the number, so its paragraph then has both.
        contents.hasNumber |=
            isNumber || (run.GetNodeType() == qro_text::NODE_SHAPE && showsNumber(document, run));
        contents.hasWords |= !isNumber && !isBlank(paragraph, run);
    }
    return contents;
}

bool isParagraph(const Node& node) {
    return node.GetNodeType() == qro_text::NODE_PARAGRAPH;
}

// Takes out a paragraph, or only its text where a table needs its mark.
bool removeParagraph(EditScope& scope, const Story& story, int index) {
    const CompositeNode& root = *story.GetRootNode();
    const Node& paragraph = *root.GetChildNode(index);
    const bool isNeeded =
        index + 1 == root.GetChildCount() || !isParagraph(*root.GetChildNode(index + 1));
    // isNeeded counts as 1 here and spares the mark. A last paragraph of size 4 loses 3 positions;
    // an empty one loses none, which is success without an edit.
    const int length = getSize(paragraph) - isNeeded;
    return length == 0 || RemoveNodes(scope.GetSession(), story.GetId(),
                                      NodeUtils::GetAbsStart(paragraph), length, &scope.GetEdit());
}

// The last paragraph gets an empty one behind it that looks the same.
bool appendParagraph(EditScope& scope, const Story& story) {
    const CompositeNode& root = *story.GetRootNode();
    const Node& last = *root.GetChildNode(root.GetChildCount() - 1);
    // The new paragraph goes in before the last mark of the story, so its own mark ends the old
    // text, and the old mark is left to the empty paragraph. That is why it copies the format of
    // this mark.
    const Node& mark = *root.GetChildNode(getSize(root) - 1, qro_text::NODE_NONE);
    auto content = std::make_unique<qro_text::ContentNode>(1, -1);
    content->AppendChildNode(
        NodeUtils::CreateParagraphNode(true, mark.GetFormatIndex(), last.GetFormatIndex()));
    return insertContentsTo(scope.GetSession(), story.GetId(), getSize(root) - 1,
                            std::move(content), &scope.GetEdit(), BookmarksAtStart::FOLLOW);
}

}  // namespace

// The first node with words settles it. False means only numbers or blanks, so a story with
// nothing in it gives false too.
bool saysMoreThanPageNumbers(const Document& document, const Story& story) {
    const CompositeNode& root = *story.GetRootNode();
    for (int index = 0; index < root.GetChildCount(); ++index) {
        if (readContents(document, story, *root.GetChildNode(index)).hasWords)
            return true;
    }
    return false;
}

// Answers where the last paragraph begins, with the number at its start. That is 0 if the story
// has just one paragraph, and 0 is also the answer where a step fails.
int addPageNumber(EditScope& scope, const Story& story, int logicalAlign,
                  std::u16string_view instruction) {
    WriteDocumentSession& session = scope.GetSession();
    const Document& document = *session.GetDocument();
    const CompositeNode& root = *story.GetRootNode();
    std::vector<Contents> parts;
    for (int index = 0; index < root.GetChildCount(); ++index)
        parts.push_back(readContents(document, story, *root.GetChildNode(index)));
    const auto hasBoth = [](const Contents& part) { return part.hasWords && part.hasNumber; };
    if (std::ranges::any_of(parts, hasBoth))
        return 0;

    // The story must have at least one node, or there is no last part. The empty paragraph goes
    // behind the others, so the indexes in `parts` still hold.
    if (parts.back().hasWords && !appendParagraph(scope, story))
        return 0;
    // Goes from back to front, so that taking one out doesn't move those still to come. With two
    // paragraphs that hold only numbers, the last is emptied but keeps its mark, the first goes
    // altogether, and one empty paragraph is left.
    for (int index = static_cast<int>(parts.size()) - 1; index >= 0; --index) {
        if (parts[static_cast<size_t>(index)].hasNumber && !removeParagraph(scope, story, index))
            return 0;
    }

    auto& formats = document.GetFormatManager().GetParagraphFormats();
    Node& last = *root.GetChildNode(root.GetChildCount() - 1);
    // Starts from an empty format and takes over only style and run format, so whatever else the
    // old one set is dropped along with its alignment.
    qro_text::ParagraphFormat format;
    if (last.GetFormatIndex() >= 0) {
        const qro_text::ParagraphFormat& old = *formats.Get(last.GetFormatIndex());
        format.SetStyleIndex(old.GetStyleIndex());
        format.SetRunIndex(old.GetRunIndex());
    }
    format.SetLogicalAlign(static_cast<uint8_t>(logicalAlign));
    ApplyNewFormat(session, last, formats.Register(format), &scope.GetEdit());

    // The field goes in front of what the last paragraph still has, which is its mark and perhaps
    // some blanks.
    const int position = NodeUtils::GetAbsStart(last);
    std::unique_ptr<ParagraphNode> number(
        NodeUtils::CreateParagraphNode(false, -1, last.GetFormatIndex()));
    // The nodes are made from the field while this pointer still owns it. The story gets it only
    // once they are in place; if inserting fails, the field is deleted with the pointer.
    auto field = std::make_unique<PageField>();
    appendField(*number, *field, instruction, {}, -1);
    if (!insertContentsTo(session, story.GetId(), position, std::move(number), &scope.GetEdit()))
        return 0;
    giveBackField(*document.GetStory(story.GetId()), std::move(field));
    return position;
}

}  // namespace qro_write_ctrl
