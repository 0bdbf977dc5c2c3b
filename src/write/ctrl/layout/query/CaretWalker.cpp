/*
 * Finds the next, previous, first or last caret place by asking the page layouts for one line at a
 * time. LoadLine turns a position into a laid-out line, records its bounds and fills stops_; the
 * Move methods pick a stop from it and go on to the neighbouring line when it has none that fits.
 * Each loaded line replaces the stops, bounds, direction and page of the one before. Only a Move
 * method that returns true sets caret_, which Answer then hands over together with the page.
 */
#include "write/ctrl/layout/query/CaretWalker.h"

#include <algorithm>
#include <limits>

#include "ctrl/layout/TextLayout.h"
#include "text/TextUtils.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/query/NavigationParam.h"
#include "write/ctrl/layout/query/V2MParam.h"
#include "write/ctrl/story/WholeCharacters.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;
using qro_text::NodeUtils;

namespace {

// Of linked text boxes, the one that shows the character is asked, not the one that is edited.
constexpr int ANY_TEXT_BOX = std::numeric_limits<int>::max();

Range makeRange(const qro_write::Story& story, int position) {
    return {story.GetId(), position, position, Range::FORWARD, Range::FORWARD, ANY_TEXT_BOX, -1};
}

}  // namespace

CaretWalker::CaretWalker(PagedSession& session, const qro_write::Story& story, int page)
    : session_(session),
      story_(story),
      pages_(session.GetDocumentView()->GetPageFlowLayout()),
      page_(page) {}

bool CaretWalker::MoveForward(int position, bool extend) {
    for (bool found = LoadLineFrom(position); found; found = LoadLineFrom(lineEnd_)) {
        const auto stop = FindStop(position);
        if (stop == stops_.end())
            continue;
        // The stop found is the character the caret stands before, so moving forward means the
        // stop after it: with characters 5, 6 and 7 and position 5, the caret goes to 6.
        const auto next = stop + 1;
        if (next != stops_.end()) {
            // Where the direction of the text changes, the caret stays at the end of what it has
            // passed.
            const bool staysBehind = next->opensPiece && next->position == next->character;
            return Stand(next->position, staysBehind ? Range::BACKWARD : Range::FORWARD);
        }
        // The character was the last of its line. When extending, the caret stays on this line
        // behind it, hence the backward bias; otherwise it goes to the first stop of a later line,
        // and fails if there is none.
        return extend ? Stand(textEnd_, Range::BACKWARD) : MoveToStart(lineEnd_);
    }
    return false;
}

bool CaretWalker::MoveBackward(int position) {
    for (bool found = LoadLineBefore(position); found; found = LoadLineBefore(lineStart_)) {
        // Even if all stops lie before the position, the one before end() is the right answer,
        // because LoadLineBefore never succeeds with an empty list.
        const auto stop = FindStop(position);
        if (stop != stops_.begin())
            return Stand((stop - 1)->position, Range::FORWARD);
    }
    return false;
}

bool CaretWalker::MoveToStart(int position) {
    for (bool found = LoadLineFrom(position); found; found = LoadLineFrom(lineEnd_)) {
        const auto stop = FindStop(position);
        if (stop != stops_.end())
            return Stand(stop->position, Range::FORWARD);
    }
    return false;
}

bool CaretWalker::MoveToEnd() {
    // The size of the story lies behind its last character, so the step back from there ends at
    // the last stop.
    return MoveBackward(static_cast<int>(story_.GetRootNode()->GetSize()));
}

bool CaretWalker::Stand(int position, Range::Bias bias) {
    caret_ = {story_.GetId(), position, position, bias, bias, -1, -1};
    // The direction is that of the line loaded last, so a line has to be loaded before the caret
    // is placed.
    caret_.textDirection = direction_;
    return true;
}

void CaretWalker::Answer(NavigationParam& query) const {
    query.SetResult(caret_, page_);
}

std::vector<CaretWalker::Stop>::const_iterator CaretWalker::FindStop(int position) const {
    // A position between two stops gives the later one: with characters 4 and 7, position 5 finds
    // 7. Behind the last stop the answer is end().
    return std::find_if(stops_.begin(), stops_.end(),
                        [position](const Stop& stop) { return stop.character >= position; });
}

// What isn't shown, such as hidden text or the end of a row, is left out node by node.
bool CaretWalker::LoadLineFrom(int position) {
    const qro_text::CompositeNode& root = *story_.GetRootNode();
    const int size = static_cast<int>(root.GetSize());
    while (position < size) {
        if (LoadLine(position)) {
            if (!stops_.empty())
                return true;
            // A line without stops is passed as a whole. LoadLine sets lineEnd_ to at least
            // position + 1, so the loop gets on.
            position = lineEnd_;
            continue;
        }
        const qro_text::Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
        const int end =
            leaf ? NodeUtils::GetAbsStart(*leaf) + static_cast<int>(leaf->GetSize()) : 0;
        // Skips the rest of the leaf, but at least one position, so that a missing or empty leaf
        // can't stall the loop. From 12, a leaf at 10 with size 5 leads to 15.
        position = std::max(end, position + 1);
    }
    return false;
}

bool CaretWalker::LoadLineBefore(int position) {
    const qro_text::CompositeNode& root = *story_.GetRootNode();
    position = std::min(position, static_cast<int>(root.GetSize()));
    while (position > 0) {
        // The position is exclusive here: the line wanted is the one that shows the character
        // before it.
        if (LoadLine(position - 1)) {
            if (!stops_.empty())
                return true;
            position = lineStart_;
            continue;
        }
        const qro_text::Node* leaf = root.GetChildNode(position - 1, qro_text::NODE_NONE);
        position = std::min(leaf ? NodeUtils::GetAbsStart(*leaf) : 0, position - 1);
    }
    return false;
}

bool CaretWalker::LoadLine(int position) {
    if (!pages_)
        return false;
    M2VParam query(session_, makeRange(story_, position), false);
    pages_->ModelToView(query, page_, true);
    if (query.context.hitChain.empty()) {
        query.Clear();
        pages_->ModelToView(query, page_, false);
    }
    const auto& chain = query.context.hitChain;
    // The line block has to be the last but one in the chain. Any other chain counts as a position
    // that no line shows.
    if (chain.size() < 2 || chain[chain.size() - 2]->GetType() != LayoutType::LINE_BLOCK)
        return false;
    const auto& line = static_cast<const WriteLineBlockLayout&>(*chain[chain.size() - 2]);
    const qro_write::Story* shown =
        query.context.GetDocument().GetStory(*NodeUtils::GetRootNode(*line.GetNode()));
    if (!shown || !query.IsShownBy(story_.GetId(), shown->GetId()))
        return false;
    // Later queries start from this page, AddStops relies on it, and Answer reports it.
    page_ = query.context.pageIndex;
    for (const qro_ctrl::AbstractLayout* layout : chain) {
        if (layout->GetType() == LayoutType::PARAGRAPH)
            direction_ = static_cast<const ParagraphLayout*>(layout)->GetDirection();
    }

    // The line may belong to another story, so its bounds are translated. Widening them to include
    // the position guarantees progress in both directions: for 12, the start is at most 12 and the
    // end at least 13.
    lineStart_ = std::min(query.ToAskedStory(line.GetPos()), position);
    lineEnd_ = std::max(query.ToAskedStory(line.GetPos() + line.GetSize()), position + 1);
    // No character has been passed yet, and -1 keeps skipped items at the start of the line from
    // extending the text.
    textEnd_ = -1;
    stops_.clear();
    for (int index = line.GetNumberingItemCount(); auto* item = line.GetChild(index); ++index)
        AddStops(*shown, *item);
    // Translated only after all items are in, since AddStops compares positions of the shown
    // story.
    if (shown != &story_)
        TranslateStops(query);
    return true;
}

// A page's copy of a header has a number of its own, which may be longer: of its characters only
// those stay that have a place in the header.
void CaretWalker::TranslateStops(const M2VParam& query) {
    for (Stop& stop : stops_) {
        stop.character = query.ToAskedStory(stop.character);
        stop.position = query.ToAskedStory(stop.position);
    }
    textEnd_ = query.ToAskedStory(textEnd_);
    const auto isSame = [](const Stop& a, const Stop& b) { return a.position == b.position; };
    // Stops that now share a position are neighbours, and the first of them stays.
    stops_.erase(std::unique(stops_.begin(), stops_.end(), isSame), stops_.end());
}

void CaretWalker::AddStops(const qro_write::Story& shown,
                           qro_text_ctrl::LineBlockItemLayout& item) {
    const int start = item.GetPos();
    // A formula is passed in one step: at 20 with size 8 it gives a single stop, and the text ends
    // at 28.
    if (item.GetType() == LayoutType::WRITE_MATH) {
        AddStop(start, item.GetSize(), !stops_.empty());
        return;
    }
    M2VParam query(session_, makeRange(shown, start), false);
    pages_->ModelToView(query, page_, true);
    bool opensPiece = !stops_.empty();
    for (const LayoutParamContext::LineBlockItem& character : query.context.GetLineBlockItems()) {
        const int length = qro_text_ctrl::TextUtils::GetCharSize(character.character);
        // A skipped item gets no stop, but moves the end of the text if it follows directly. After
        // a character at 7 with length 1, an item of length 1 at 8 moves the end to 9, and a next
        // character at 12 still has its caret place at 9.
        if (V2MParam::IsSkipItem(character)) {
            if (character.pos == textEnd_)
                textEnd_ += length;
        } else if ((item.IsCS() && !character.clusterStart) ||
                   findCharacterStart(*shown.GetRootNode(), character.pos) < character.pos) {
            // The caret can't stand inside a cluster or a whole character, so this part only moves
            // the end of the text.
            textEnd_ = character.pos + length;
        } else {
            AddStop(character.pos, length, opensPiece);
            opensPiece = false;
        }
    }
}

// Hidden text before a character belongs behind the caret.
void CaretWalker::AddStop(int character, int length, bool opensPiece) {
    stops_.push_back({character, stops_.empty() ? character : textEnd_, opensPiece});
    textEnd_ = character + length;
}

}  // namespace qro_write_ctrl
