/*
 * Swaps the result of a field, the stretch between its separator and its end mark, for new text or
 * paragraphs. The text form tries the cheapest way first: nothing when the result already matches,
 * then a change of its single run, then a full replacement. With an edit in the context, that last
 * way goes through the paragraph form, which gathers its steps in a unit of its own and undoes
 * them when one fails. Without one, the nodes are changed directly. Offsets count in the story's
 * root node, and the end mark moves with each change, so its position is asked for again.
 */
#include "write/ctrl/fields/EditField.h"

#include <utility>
#include <vector>

#include "ctrl/actions/CompoundEdit.h"
#include "math/ctrl/MathUtils.h"
#include "math/model/NodeUtils.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/PlainText.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/edits/RunTextsEdit.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/ResultComments.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TextStretch.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_write::NodeUtils;
using qro_write::Story;

namespace {

// Whether a format tells the script of its text.
bool tellsScript(const qro_write::FormatManager& formats, int index) {
    // The index must not be negative, as the format is used without a check; ResolveFormat skips
    // runs without a format first.
    const qro_text::RunFormat& format = *formats.GetRunFormats().Get(index);
    return format.GetRunLanguageIndex() >= 0 ||
           (format.GetRunFontsIndex() >= 0 &&
            formats.GetRunFonts().Get(format.GetRunFontsIndex())->GetHint() >= 0);
}

// Both ends have to lie in the same paragraph; then the leaves in between are checked one by one.
// An empty stretch within a paragraph counts as text only.
bool holdsTextOnly(const qro_text::CompositeNode& root, int start, int end) {
    const Node* first = root.GetChildNode(start, qro_text::NODE_PARAGRAPH, false);
    if (!first || first != root.GetChildNode(end, qro_text::NODE_PARAGRAPH, false))
        return false;
    for (int position = start; position < end;) {
        const Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
        if (!leaf || leaf->GetNodeType() != qro_text::NODE_TEXT)
            return false;
        // The leaf may begin before the position, so the step counts from its start: from 12, in a
        // leaf at 10 with size 5, the walk goes on at 15.
        position = NodeUtils::GetAbsStart(*leaf) + static_cast<int>(leaf->GetSize());
    }
    return true;
}

// An empty stretch has no leaf of its own whose format could be compared, so there the text alone
// decides.
bool showsText(const qro_text::CompositeNode& root, int start, int end, const std::u16string& text,
               int runFormat) {
    std::u16string current;
    auto length = static_cast<uint64_t>(end - start);
    root.FillContents(current, static_cast<uint64_t>(start), length);
    return current == text &&
           (start == end ||
            root.GetChildNode(start, qro_text::NODE_NONE)->GetFormatIndex() == runFormat);
}

// Changes a result that is a single run, as most are. False for any other, such as one with tabs or
// line breaks.
bool changeRun(const FieldContext& context, int start, int end, const std::u16string& text,
               int format) {
    // The run has to fill the result exactly: for one from 20 to 25 it starts at 20 and has size
    // 5. Runs into which a bookmark or comment points are left out, since their offsets belong to
    // the old text.
    const Node* run = context.GetStory()->GetRootNode()->GetChildNode(start, qro_text::NODE_NONE);
    if (start == end || text.empty() || text.find_first_of(u"\t\n") != text.npos ||
        run->GetUsage() == Node::USAGE_MATH || NodeUtils::GetAbsStart(*run) != start ||
        static_cast<int>(run->GetSize()) != end - start || context.IsAnchor(*run))
        return false;
    qro_ctrl::CompoundEdit& edit = *context.edit;
    qro_ctrl::UndoableEdit* last = edit.GetEdit(edit.GetEditCount() - 1);
    // Changes that follow each other in the same story share one RunTextsEdit, so updating many
    // fields doesn't add a unit for each. The id is checked before the cast.
    auto* unit =
        last && last->GetId() == EditId::RUN_TEXTS ? static_cast<RunTextsEdit*>(last) : nullptr;
    if (!unit || unit->GetStoryId() != context.GetStory()->GetId()) {
        unit = new RunTextsEdit(context.GetSession(), context.GetStory()->GetId());
        edit.AddEdit(unit);
    }
    unit->Change(start, text, format);
    return true;
}

bool isInOneParagraph(const Story& story, int start, int end) {
    return GetParagraphNode(story, start) == GetParagraphNode(story, end);
}

// The marks of comments on the words of a result, from the last one on. Those in the fields of a
// result belong to these.
std::vector<int> findComments(const Story& story, int start, const qro_write::Field& field) {
    std::vector<int> marks;
    for (int end = field.GetEndPos(); end > start;) {
        // The leaf in front of the end is looked up through its last position, and its start
        // becomes the next end. That start can lie before the result, hence the check against it
        // below.
        const Node& leaf = *GetNode(story, qro_text::NODE_NONE, end - 1, true);
        end = NodeUtils::GetAbsStart(leaf);
        if (leaf.GetNodeType() == qro_text::NODE_COMMENT_REF && end >= start &&
            story.GetFieldManager().FindInnerField(end) == &field)
            marks.push_back(end);
    }
    return marks;
}

// Removes what stands between an offset and the end of a field, but for the comments on it: they
// are about the new result as well.
bool removeUpToEnd(WriteDocumentSession& session, const Story& story, int start,
                   const qro_write::Field& field, qro_ctrl::CompoundEdit& edit) {
    // Works from the back, so that the offsets of marks further ahead stay right. With a result
    // from 10 to 20 and a comment mark at 14, first the 5 positions from 15 go, then the 4 from
    // 10, and the mark is left.
    int end = field.GetEndPos();
    if (isInOneParagraph(story, start, end)) {
        for (const int mark : findComments(story, start, field)) {
            const int length = end - (mark + 1);
            if (length > 0 && !RemoveNodes(session, story.GetId(), mark + 1, length, &edit))
                return false;
            end = mark;
        }
    }
    // Of several paragraphs the first one leaves its mark, which then goes alone.
    const int behind = field.GetEndPos() - end;
    // What is left is measured from the end mark after each pass, without the comments that stay
    // behind it. A pass that removes nothing has to end this with false, or the loop would go on
    // forever.
    for (int length = end - start; length > 0;) {
        if (!RemoveNodes(session, story.GetId(), start, length, &edit))
            return false;
        const int left = field.GetEndPos() - behind - start;
        if (left >= length)
            return false;
        length = left;
    }
    return true;
}

}  // namespace

void EditField::OnActualized(qro_write::Field& previous) {
    constexpr uint8_t KEPT = FLAG_DIFFER | FLAG_ZOMBIE_EMBED | FLAG_RESULT_DIRTY |
                             FLAG_RESULT_EDITED | FLAG_LOCKED | FLAG_CODE_SHOWN;
    // Flags in KEPT come from the previous field, the others stay as this field has them. Were
    // KEPT 0x0F, 0x31 here and 0x42 there would give 0x32.
    SetFlags(static_cast<uint8_t>((GetFlags() & ~KEPT) | (previous.GetFlags() & KEPT)));
    SetToldType(previous.GetToldType());
    SetMergeFormat(previous.GetMergeFormat());
    SetFormData(previous.GetFormData());
    // An embedded object isn't lost when the instruction changes.
    if (void* object = previous.GetData(EMBED)) {
        // The previous field lets go of the object before this one takes it, so that the two don't
        // both own it.
        previous.ClearData(EMBED);
        SetData(EMBED, object);
    }
}

bool EditField::HasResult() const {
    // With the separator at 7, an end at 8 means an empty result, and one at 9 a result of one
    // position.
    return GetSeparatorNode() && GetEndNode() && GetSeparatorPos() + 1 < GetEndPos();
}

void EditField::ResolveFormat(const FieldContext& context, int& paragraphFormat,
                              int& runFormat) const {
    // Looks through the text runs right behind the begin mark, up to the first node of another
    // kind. The first format that tells the script wins, else the first format at all, else -1. Of
    // the formats 4, -1 and 9, where only 9 names a language, it takes 9.
    const auto* paragraph =
        static_cast<const qro_text::CompositeNode*>(GetBeginNode()->GetParent());
    const qro_write::FormatManager& formats = context.GetDocument().GetFormatManager();
    paragraphFormat = paragraph->GetFormatIndex();
    runFormat = -1;
    for (int index = paragraph->GetIndexOfChild(GetBeginNode()) + 1;; ++index) {
        const Node* run = paragraph->GetChildNode(index);
        if (!run || run->GetNodeType() != qro_text::NODE_TEXT)
            return;
        const int format = run->GetFormatIndex();
        if (format < 0)
            continue;
        if (tellsScript(formats, format)) {
            runFormat = format;
            return;
        }
        // Without one, the result at least looks like the start of the instruction.
        if (runFormat < 0)
            runFormat = format;
    }
}

bool EditField::ReplaceResult(const FieldContext& context, const std::u16string& text,
                              int paragraphFormat, int runFormat) const {
    const qro_write::Story* story = context.GetStory();
    if (!story || !GetSeparatorNode() || !GetEndNode())
        return false;
    qro_text::CompositeNode& root = *story->GetRootNode();
    const int start = GetSeparatorPos() + 1;
    const int end = GetEndPos();
    if (end < start)
        return false;
    const bool isText = holdsTextOnly(root, start, end);
    // A result that already looks right counts as replaced, and adds nothing to the edit.
    if (isText && showsText(root, start, end, text, runFormat))
        return true;
    if (isText && context.edit && changeRun(context, start, end, text, runFormat))
        return true;
    std::unique_ptr<qro_text::ParagraphNode> content(
        NodeUtils::CreateParagraphNode(false, runFormat, paragraphFormat));
    qro_text::appendPlainText(*content, text, runFormat);
    if (context.edit)
        return ReplaceResult(context, std::move(content));
    // What is extracted below is deleted for good, so a result with more than text stays when
    // there is no edit.
    if (!isText)
        return false;

    using qro_math_ctrl::MathUtils;
    // This has to come before the extraction, while the nodes are still there. The depth tells
    // whether the new text has to become math text, and is needed again after the insertion.
    const int equationDepth = MathUtils::UpdateMathContainerForDeletion(root, start, end - start);
    if (equationDepth > 0)
        qro_math::NodeUtils::ConvertToMathText(*content);
    qro_text::NodeChangeListeners listeners;
    MakeNodeChangeListener(context.GetDocument(), *story, listeners);
    if (end > start) {
        int depth = 0;
        // Extract hands over the nodes it takes out, and they have to be deleted here.
        delete root.Extract(start, end - start, depth, &listeners);
    }
    if (text.empty())
        return true;
    // A paragraph without its mark becomes part of the one around the place.
    qro_text::ContentNode holder(1, -1);
    holder.AppendChildNode(content.release());
    root.Insert(start, &holder, -1, &listeners);
    MathUtils::UpdateMathContainerForInsertion(root, start, static_cast<int>(text.size()),
                                               equationDepth);
    return true;
}

bool EditField::ReplaceResult(const FieldContext& context,
                              std::unique_ptr<qro_text::CompositeNode> content) const {
    if (!context.GetStory() || !GetSeparatorNode() || !GetEndNode())
        return false;
    WriteDocumentSession& session = context.GetSession();
    // Taken now, because the content is moved away by the insertion but its length is needed
    // afterwards.
    const int length = static_cast<int>(content->GetSize());
    const Story& story = *context.GetStory();
    const int start = GetSeparatorPos() + 1;
    const TextStretch old{start, GetEndPos()};
    const bool isOneLine = isInOneParagraph(story, old.start, old.end);
    const bool isCommented = isOneLine && !findComments(story, old.start, *this).empty();
    const auto insert = [&](qro_ctrl::CompoundEdit* edit) {
        return isOneLine
                   ? insertReplacement(session, context.storyId, old, std::move(content), old, edit)
                   : insertContentsTo(session, context.storyId, start, std::move(content), edit);
    };
    auto units = std::make_unique<qro_ctrl::CompoundEdit>();
    // The new result comes first, so that the old one isn't lost when the place doesn't take it.
    if (length > 0 && !insert(units.get()))
        return false;
    // The insertion has pushed the old result back by the new length: with a start of 10, an old
    // end of 15 and a length of 8, it now lies from 18 to 23.
    const ResultComments comments(context.GetDocument(), story, {start + length, GetEndPos()},
                                  {start, start + length});
    const bool areCommentsKept = isCommented || comments.Move(session, story, *units);
    // Comments that were moved stand behind the new text and must not be removed with the old one.
    // In the commented single paragraph they are still among the old text, where removeUpToEnd
    // spares them.
    const int shown = length + (isCommented ? 0 : comments.GetCount());
    if (!areCommentsKept || !removeUpToEnd(session, story, start + shown, *this, *units)) {
        units->Undo();
        return false;
    }
    // Without an edit in the context the units are dropped here: the change stays but can't be
    // undone.
    if (context.edit && units->GetEditCount() > 0)
        context.edit->AddEdit(units.release());
    return true;
}

}  // namespace qro_write_ctrl
