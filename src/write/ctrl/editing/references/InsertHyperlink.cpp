/*
 * Turns text into links in two ways: from an address that ends at a given position of the text, or
 * from an address that comes as an argument. InsertHyperlink picks the way and passes the call on.
 * For typed text the address is searched backwards from the position, once to see whether the
 * action can run and again to carry it out, as the arguments hold just the position. Both ways
 * complete the address with addScheme before it goes into the link.
 */
#include "write/ctrl/editing/references/InsertHyperlink.h"

#include <algorithm>

#include "text/TextUtils.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/references/HyperlinkPlacement.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

namespace {

// The characters before a position of a paragraph, back to a blank or to the mark of something.
std::u16string readWordBefore(const qro_text::ParagraphNode& paragraph, int offset) {
    // Bounds the walk in a paragraph with a long run of text without blanks.
    constexpr int LONGEST = 2048;
    std::u16string word;
    // For "go abc" and offset 6 it collects c, b and a, stops at the blank at index 2, and the
    // reversal below gives "abc". A blank is left out, while a non-visual character is still taken
    // into the word before the loop ends.
    for (int index = offset - 1; index >= std::max(offset - LONGEST, 0); --index) {
        const char16_t c = paragraph.GetText()[index];
        if (c == u' ' || c == u'\t')
            break;
        word += c;
        if (qro_text_ctrl::TextUtils::IsNonVisualCharacter(c))
            break;
    }
    std::reverse(word.begin(), word.end());
    return word;
}

// The address that ends at a position; empty when something else stands there.
std::u16string findTypedAddress(const WriteDocumentSession& session, int position) {
    const Range* focus = session.GetSelection().GetFocusRange();
    const qro_write::Story* story =
        focus ? const_cast<WriteDocumentSession&>(session).GetDocument()->GetStory(focus->storyId)
              : nullptr;
    const int size = story ? static_cast<int>(story->GetRootNode()->GetSize()) : 0;
    // The character before the position is the last one of the address, so there must be one, and
    // it mustn't belong to a link already: links aren't nested.
    if (position <= 0 || position >= size ||
        isInTheHyperlinkField(story->GetFieldManager(), position - 1))
        return {};
    // What ends at the mark of its paragraph is looked up from inside.
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(*story, position - 1);
    if (!paragraph)
        return {};
    const std::u16string word =
        readWordBefore(*paragraph, position - qro_text::NodeUtils::GetAbsStart(*paragraph));
    return isWebAddress(word) ? word : std::u16string();
}

}  // namespace

bool LinkTypedAddress::CanEdit(const WriteDocumentSession& session, bool /*typed*/, int position) {
    return session.GetSelection().GetType() == WriteSelection::TEXT &&
           !findTypedAddress(session, position).empty();
}

bool LinkTypedAddress::Edit(EditScope& scope, bool /*typed*/, int position) {
    WriteDocumentSession& session = scope.GetSession();
    const std::u16string word = findTypedAddress(session, position);
    Range range = *session.GetSelection().GetFocusRange();
    // A blank that was typed behind the address stays before the caret.
    const int distance = std::max(range.GetLow() - position, 0);
    range.start = position - static_cast<int>(word.size());
    range.end = position;
    if (word.empty() || !insertHyperlinkFieldAtSelection(
                            session, range, {.address = addScheme(word)}, &scope.GetEdit()))
        return false;
    const qro_write::Story& story = *session.GetDocument()->GetStory(range.storyId);
    // The field's characters have shifted the text, so the caret is counted from the end of the
    // new field and not from the old position.
    session.GetSelection().SetCaret(range.storyId,
                                    findFieldAt(story, range.start)->GetEndPos() + 1 + distance);
    return true;
}

bool InsertGivenHyperlink::CanEdit(const WriteDocumentSession& session, bool /*typed*/,
                                   bool /*keepText*/, const std::u16string& target,
                                   const std::u16string& /*tip*/, const std::u16string& /*text*/) {
    return session.GetSelection().GetType() == WriteSelection::TEXT && !target.empty();
}

bool InsertGivenHyperlink::Edit(EditScope& scope, bool /*typed*/, bool keepText,
                                const std::u16string& target, const std::u16string& /*tip*/,
                                const std::u16string& text) {
    // Without a text the link shows the address as it was given, not the one with the scheme
    // added.
    return placeHyperlink(scope,
                          {{.address = addScheme(target)}, keepText, text.empty() ? target : text});
}

bool InsertHyperlink::DoAction(qro_ctrl::ActionContext& context, qro_common::Params* params,
                               qro_ctrl::ActionListeners& listeners) {
    // Both actions read their own arguments from the same params, so the order of arguments
    // differs behind the first one.
    return params->IsBool(1) ? typed_.DoAction(context, params, listeners)
                             : given_.DoAction(context, params, listeners);
}

}  // namespace qro_write_ctrl
