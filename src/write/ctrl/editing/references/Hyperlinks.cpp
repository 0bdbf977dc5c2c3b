/*
 * Makes, changes and removes links, which are fields whose result carries the style for links. A
 * new link is either inserted with its text in one piece, or its marks are put around text that
 * stands already. A change takes the marks away and wraps the result anew, unless the shown text
 * must be rebuilt as well. The field object is handed to the story only after its nodes are in,
 * and the updater then learns of it. The changes to the story go into the edit that the caller
 * passes along.
 */
#include "write/ctrl/editing/references/Hyperlinks.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "base/characters/CharacterType.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/RunNodeTracer.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/editing/references/FieldRemoval.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/editing/text/TypedDirection.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/fields/FieldUpdater.h"
#include "write/ctrl/fields/HyperlinkField.h"
#include "write/ctrl/queries/HyperlinkQueries.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::ParagraphNode;
using qro_write::NodeUtils;
using qro_write::Story;

namespace {

// The link leads elsewhere, and keeps the rest.
HyperlinkTarget changeTarget(qro_write::Document& document, int storyId,
                             const qro_write::Field& field, const HyperlinkTarget& wanted) {
    // Such a field takes the wanted target whole. Only beyond this check is it treated as a
    // HyperlinkField.
    if (!field.IsEditable())
        return wanted;
    HyperlinkTarget target = static_cast<const HyperlinkField&>(field).GetTarget();
    // The host knows an address as it was told: with the location in a web page, without it
    // elsewhere.
    qro_common::HyperlinkInfo told;
    describeHyperlink(document, storyId, field, false, told);
    // When the address is the one already stored or told, the stored address and location both
    // stay, and the wanted location isn't looked at. A link with no address, only a location,
    // never counts as the same, so it takes both from the wanted target.
    const bool isSame = !target.address.empty() &&
                        (wanted.address == told.data || wanted.address == target.address);
    if (!isSame) {
        target.address = wanted.address;
        target.location = wanted.location;
    }
    return target;
}

// What a link shows stands in one line.
std::u16string joinLines(std::u16string text) {
    // A carriage return with a line feed loses its first half, so that the pair becomes one space
    // below and not two: "a\r\nb" turns into "a b".
    for (size_t end = text.find(u"\r\n"); end != std::u16string::npos; end = text.find(u"\r\n"))
        text.erase(end, 1);
    std::ranges::replace_if(
        text, [](char16_t c) { return c == u'\r' || c == u'\n'; }, u' ');
    return text;
}

// The nodes of a field on their way into a paragraph of the story.
std::unique_ptr<ParagraphNode> makeHolder(const Node& leaf) {
    return std::unique_ptr<ParagraphNode>(NodeUtils::CreateParagraphNode(
        false, leaf.GetFormatIndex(), leaf.GetParent()->GetFormatIndex()));
}

void registerLink(WriteDocumentSession& session, Story& story,
                  std::unique_ptr<HyperlinkField> link) {
    // The pointer is empty after the move, so the reference is taken first. The story must keep
    // the object, as the updater is told of it afterwards.
    HyperlinkField& listed = *link;
    giveBackField(story, std::move(link));
    FieldUpdater(*session.GetDocument()).Inform(story.GetId(), listed);
}

// A field that begins in one cell and ends in another one can't be saved.
bool isInOnePlace(const Story& story, int start, int end) {
    // The paragraphs may differ, but they need the same parent: a link over two paragraphs of one
    // cell passes.
    const ParagraphNode* first = GetParagraphNode(story, start);
    const ParagraphNode* last = GetParagraphNode(story, end);
    return first && last && first->GetParent() == last->GetParent();
}

// Puts the marks of a link around text that stands already.
bool wrapText(WriteDocumentSession& session, Story& story, int start, int end,
              const HyperlinkTarget& target, qro_ctrl::CompoundEdit* edit) {
    // A node must stand at the end too, so text that reaches to the very end of the story can't be
    // wrapped.
    const Node* first = GetNode(story, qro_text::NODE_NONE, start, true);
    const Node* behind = GetNode(story, qro_text::NODE_NONE, end, true);
    if (!first || !behind || !isInOnePlace(story, start, end))
        return false;
    auto link = std::make_unique<HyperlinkField>();
    auto head = makeHolder(*first);
    auto tail = makeHolder(*behind);
    // Both marks take the format of the first node of the text, while each holder has the
    // paragraph format of the place that it goes to.
    appendFieldBegin(*head, *link, target.MakeInstruction(), first->GetFormatIndex());
    appendFieldEnd(*tail, *link, first->GetFormatIndex());
    // The end comes first, so that the start still names the same place.
    if (!insertContentsTo(session, story.GetId(), end, std::move(tail), edit,
                          BookmarksAtStart::FOLLOW) ||
        !insertContentsTo(session, story.GetId(), start, std::move(head), edit))
        return false;
    registerLink(session, story, std::move(link));
    return true;
}

bool holdsSelection(const WriteDocumentSession& session, int storyId,
                    const qro_write::Field& link) {
    const Range* focus = session.GetSelection().GetFocusRange();
    // The upper end of a selection is exclusive. For a link with its marks at 10 and 30, a
    // selection from 10 to 31 is held, one to 32 isn't.
    return focus && focus->storyId == storyId && link.GetBeginPos() <= focus->GetLow() &&
           focus->GetHigh() <= link.GetEndPos() + 1;
}

}  // namespace

bool isWebAddress(const std::u16string& text) {
    constexpr std::u16string_view START = u"www.";
    return text.size() > START.size() &&
           std::equal(START.begin(), START.end(), text.begin(), [](char16_t expected, char16_t c) {
               return qro_base::CharacterType::ToLowerCase(c) == expected;
           });
}

std::u16string addScheme(const std::u16string& address) {
    // Text that doesn't start like a web address, such as one that has a scheme already, comes
    // back unchanged.
    return isWebAddress(address) ? u"http://" + address : address;
}

bool isInTheHyperlinkField(const qro_write::FieldManager& fields, int position) {
    // Only the innermost field is asked, so a position in another field within the shown text of a
    // link answers false.
    const qro_write::Field* field = fields.FindInnerField(position);
    return field && field->GetType() == FieldType::HYPERLINK;
}

int getHyperlinkStyleIndex(const qro_write::StyleManager& styles) {
    return styles.FindStyleByName(u"Hyperlink", true);
}

int getFollowedHyperlinkStyleIndex(const qro_write::StyleManager& styles) {
    return styles.FindStyleByName(u"FollowedHyperlink", true);
}

int getHyperlinkStyleAppliedRunFormatIndex(const qro_write::FormatManager& formats, int styleIndex,
                                           int runFormatIndex) {
    // A negative style means the look of plain text, and a negative run format means starting from
    // the defaults. With neither there is nothing to make a format from.
    if (styleIndex < 0 && runFormatIndex < 0)
        return -1;
    // The work is done on a copy, since other runs may use the registered format too.
    qro_text::RunFormat format;
    if (runFormatIndex >= 0)
        format = *formats.GetRunFormats().Get(runFormatIndex);
    // This happens both ways: the style decides on the underline of a link, and plain text keeps
    // none from it.
    format.ClearUnderlineIndex();
    if (styleIndex >= 0) {
        format.SetStyleIndex(static_cast<int16_t>(styleIndex));
        // A link has its own colour. That of the word stays, unused, for when it is a link no more.
        format.Unmark(qro_text::RunFormat::COLOR);
    } else {
        format.ClearStyleIndex();
        // A red word that became a link still has its red, only unmarked. Here it counts again. An
        // automatic colour needs no mark.
        if (!format.GetColor().IsAutomatic())
            format.Mark(qro_text::RunFormat::COLOR);
    }
    return formats.GetRunFormats().Register(format);
}

void applyHyperlinkStyleAtResultRange(WriteDocumentSession& session, int storyId, int start,
                                      int end, int styleIndex, qro_ctrl::CompoundEdit* edit) {
    struct Run {
        int start, end, format;
    };
    const qro_write::Document& document = *session.GetDocument();
    // The runs are gathered before the first one changes, so that the tracer never walks over
    // nodes that are being changed.
    std::vector<Run> runs;
    qro_text::RunNodeTracer tracer(*document.GetStory(storyId)->GetRootNode(), start, end);
    while (start < end && tracer.MoveNext()) {
        const Node& run = *tracer.GetNode();
        const int runStart = NodeUtils::GetAbsStart(run);
        // Runs are cut to the range: of a run from 5 to 15, a range from 8 to 12 changes only 8 to
        // 12.
        runs.push_back({std::max(runStart, start),
                        std::min(runStart + static_cast<int>(run.GetSize()), end),
                        getHyperlinkStyleAppliedRunFormatIndex(document.GetFormatManager(),
                                                               styleIndex, run.GetFormatIndex())});
    }
    for (const Run& run : runs)
        ApplyNewRunFormat(session, storyId, run.start, run.end - run.start, run.format, edit);
}

bool insertHyperlinkField(WriteDocumentSession& session, int storyId, int position,
                          const HyperlinkTarget& target, const std::u16string& text, int runFormat,
                          qro_ctrl::CompoundEdit* edit) {
    const qro_write::Document& document = *session.GetDocument();
    Story* story = document.GetStory(storyId);
    // The leaf gives the formats for the holder, so the position must be that of an existing node.
    const Node* leaf = story ? GetNode(*story, qro_text::NODE_NONE, position, true) : nullptr;
    if (!leaf)
        return false;
    auto link = std::make_unique<HyperlinkField>();
    auto content = makeHolder(*leaf);
    appendFieldBegin(*content, *link, target.MakeInstruction(), runFormat);
    // Only the shown text gets the style of links. The marks keep the given run format.
    const int linkFormat = getHyperlinkStyleAppliedRunFormatIndex(
        document.GetFormatManager(), getHyperlinkStyleIndex(document.GetStyleManager()), runFormat);
    qro_write::appendDirectedText(*content, joinLines(text), linkFormat,
                                  document.GetFormatManager(),
                                  findTextSurroundings(session, *story, position));
    appendFieldEnd(*content, *link, runFormat);
    if (!insertContentsTo(session, storyId, position, std::move(content), edit))
        return false;
    // The link is made known only after its nodes are in. When the insertion fails, the pointer
    // frees it.
    registerLink(session, *story, std::move(link));
    return true;
}

bool hasOnlyWords(const Story& story, const Range& range) {
    const int start = range.GetLow();
    // An empty range is no words, and neither is one that cuts through a field.
    return !range.IsEmpty() && isTextOfOneParagraph(*story.GetRootNode(), range) &&
           !story.GetFieldManager().FindInvalidFields(start, range.GetHigh() - start);
}

bool replaceLinkedWords(WriteDocumentSession& session, Range& words, const std::u16string& text,
                        qro_ctrl::CompoundEdit* edit) {
    const qro_write::Document& document = *session.GetDocument();
    const Story& story = *document.GetStory(words.storyId);
    // The new text goes behind marks that hang at the start, so the words may begin later than the
    // caller gave them.
    const TextStretch old{passHangingMarks(*story.GetRootNode(), words.GetLow()), words.GetHigh()};
    // The story and the node are used unchecked, so the words must lie in an existing story.
    // Asking hasOnlyWords first makes sure of plain words.
    const Node& first = *GetNode(story, qro_text::NODE_NONE, old.start, true);
    auto content = makeHolder(first);
    qro_write::appendDirectedText(*content, joinLines(text), first.GetFormatIndex(),
                                  document.GetFormatManager(),
                                  findTextSurroundings(session, story, old.start, old.end));
    const auto length = static_cast<int>(content->GetSize());
    // The new text goes in first and the old letters are removed behind it. With words from 10 to
    // 14 and a text of 6, the letters from 16 to 20 go, and the words then reach from 10 to 16.
    if (!insertReplacement(session, words.storyId, old, std::move(content), old, edit) ||
        !removeLetters(session, words.storyId, old.start + length, old.end + length, edit))
        return false;
    // The caller's range follows the new text, so that a link can be put around it next. On
    // failure it stays as it was.
    words.start = old.start;
    words.end = old.start + length;
    return true;
}

bool insertHyperlinkFieldAtSelection(WriteDocumentSession& session, const Range& range,
                                     const HyperlinkTarget& target, qro_ctrl::CompoundEdit* edit) {
    const qro_write::Document& document = *session.GetDocument();
    Story* story = document.GetStory(range.storyId);
    if (!story)
        return false;
    int start = range.GetLow();
    int end = getHyperlinkEnd(*story->GetRootNode(), range);
    // A field that the range cuts is taken in whole, as marks of two fields may not cross. With 12
    // to 20 selected and a field from 18 to 30, the end becomes 31.
    if (const auto cut = story->GetFieldManager().FindInvalidFields(start, end - start)) {
        for (const qro_write::Field* field : *cut) {
            start = std::min(start, field->GetBeginPos());
            end = std::max(end, field->GetEndPos() + 1);
        }
    }
    if (start >= end || !isInOnePlace(*story, start, end))
        return false;
    // The style goes on while start and end still name the text, because the marks shift it. The
    // marks then take over the styled format of the first node.
    applyHyperlinkStyleAtResultRange(session, story->GetId(), start, end,
                                     getHyperlinkStyleIndex(document.GetStyleManager()), edit);
    return wrapText(session, *story, start, end, target, edit);
}

bool updateHyperlinkField(WriteDocumentSession& session, int storyId, const qro_write::Field& link,
                          const HyperlinkTarget& newTarget, const std::u16string& text,
                          qro_ctrl::CompoundEdit* edit) {
    qro_write::Document& document = *session.GetDocument();
    // The target is worked out from the old link, so this comes before anything is removed.
    const HyperlinkTarget target = changeTarget(document, storyId, link, newTarget);
    Story* story = document.GetStory(storyId);
    const int begin = link.GetBeginPos();
    // With the separator at 20 and the end at 21 nothing is shown, with the end at 22 it is one
    // node.
    const bool hasResult = link.GetSeparatorNode() && link.GetSeparatorPos() + 1 < link.GetEndPos();
    Range words;
    words.storyId = storyId;
    words.start = link.GetSeparatorPos() + 1;
    words.end = link.GetEndPos();
    // Without a result, the range above has no meaning; it isn't looked at then.
    const bool changesWords = hasResult && !text.empty() && hasOnlyWords(*story, words);
    if (changesWords && !replaceLinkedWords(session, words, text, edit))
        return false;
    // A link that shows nothing, or whose result can't be replaced as plain words, is removed
    // whole and inserted again.
    if (!hasResult || (!text.empty() && !changesWords)) {
        const int shown = hasResult ? link.GetSeparatorPos() + 1 : begin;
        // The format is read before the removal. It comes from the first shown node, or from the
        // begin mark when there is none.
        const int runFormat = GetNode(*story, qro_text::NODE_NONE, shown, true)->GetFormatIndex();
        return RemoveNodes(session, storyId, begin, link.GetEndPos() + 1 - begin, edit) &&
               insertHyperlinkField(session, storyId, begin, target,
                                    text.empty() ? target.GetName() : text, runFormat, edit);
    }
    // When only the target changes and the selection lies in the link, the text keeps the look it
    // has. This is asked now because the field is gone after the next step.
    const bool keepsLook = !changesWords && holdsSelection(session, story->GetId(), link);
    int end = 0;
    // From here on the old link may not be used. Its result now reaches from begin to end, where
    // the new marks go.
    if (!removeField(session, storyId, begin, edit, end))
        return false;
    if (!keepsLook)
        applyHyperlinkStyleAtResultRange(session, storyId, begin, end,
                                         getHyperlinkStyleIndex(document.GetStyleManager()), edit);
    return wrapText(session, *story, begin, end, target, edit);
}

bool removeHyperlink(WriteDocumentSession& session, int storyId, int begin,
                     qro_ctrl::CompoundEdit* edit, int& resultEnd) {
    if (!removeField(session, storyId, begin, edit, resultEnd))
        return false;
    // The result has moved up to where the field began, so begin is its start. The style of -1
    // takes the look of a link away.
    applyHyperlinkStyleAtResultRange(session, storyId, begin, resultEnd, -1, edit);
    return true;
}

}  // namespace qro_write_ctrl
