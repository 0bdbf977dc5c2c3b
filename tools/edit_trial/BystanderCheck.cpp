#include "BystanderCheck.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "ShownDocument.h"
#include "support/DocumentState.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace edit_trial {

using qro_write_ctrl::ActionId;

namespace {

// These are meant for other places than the selection, or for all of the document.
constexpr unsigned int MEANT_ELSEWHERE[] = {
    ActionId::UNDO,
    ActionId::REDO,
    ActionId::REPLACE_ALL,
    ActionId::MODIFY_COMMENT,
    ActionId::DELETE_COMMENT,
    ActionId::REMOVE_FIELD_TOC,
    ActionId::INSERT_SCRIBBLE_SHAPE,
};

// These are meant for headers and footers, which many sections share.
constexpr unsigned int MEANT_FOR_HEADERS[] = {
    ActionId::APPLY_PAGE_NUMBER,    ActionId::CHANGE_HEADER_FOOTER_OPTION,
    ActionId::ENABLE_HEADER_FOOTER, ActionId::INSERT_TEXT_WATER_MARK,
    ActionId::CHANGE_WATER_MARK,
};

// The first item stands for its list, or a caret in any of them.
constexpr unsigned int MEANT_FOR_LISTS[] = {
    ActionId::APPLY_LIST,
    ActionId::INDENT,
    ActionId::OUTDENT,
    ActionId::PROCESS_SPECIAL_KEY,
};

template <size_t COUNT>
bool contains(const unsigned int (&ids)[COUNT], unsigned int actionId) {
    return std::ranges::find(ids, actionId) != std::end(ids);
}

struct Stretch {
    int start;
    int end;
};

// Whoever deletes or updates a part of a field means all of it.
void coverFields(const qro_write::Story& body, Stretch& selected) {
    for (bool grows = true; grows;) {
        grows = false;
        for (const qro_write::Field* field : body.GetFieldManager().GetAllFields()) {
            const int end = field->GetEndPos() + 1;
            if (field->GetBeginPos() > selected.end || end < selected.start ||
                (field->GetBeginPos() >= selected.start && end <= selected.end))
                continue;
            selected = {std::min(selected.start, field->GetBeginPos()),
                        std::max(selected.end, end)};
            grows = true;
        }
    }
}

// A large letter is a paragraph of its own, and comes back to the one behind it.
void coverLargeLetter(const qro_write::Story& body, Stretch& selected) {
    const qro_text::CompositeNode& root = *body.GetRootNode();
    const auto* text = root.GetChildNode(selected.start, qro_text::NODE_PARAGRAPH, false);
    if (text)
        selected.start = std::max(qro_text::NodeUtils::GetAbsStart(*text) - 1, 0);
    const auto* paragraph = root.GetChildNode(selected.end, qro_text::NODE_PARAGRAPH, false);
    if (paragraph)
        selected.end =
            qro_text::NodeUtils::GetAbsStart(*paragraph) + static_cast<int>(paragraph->GetSize());
}

// What is selected of the body; none when the selection is in another text.
std::optional<Stretch> findSelected(qro_write_ctrl::WriteDocumentSession& session) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    std::optional<Stretch> selected;
    for (const auto& [id, ranges] : session.GetSelection().GetAllRanges()) {
        if (session.GetDocument()->GetStory(id) != session.GetDocument()->GetMainStory())
            return std::nullopt;
        for (const auto& range : ranges) {
            // Backspace joins a paragraph with the one before it.
            const int start = range->IsEmpty() ? std::max(range->start - 1, 0) : range->GetLow();
            selected = {std::min(selected ? selected->start : start, start),
                        std::max(selected ? selected->end : 0, range->GetHigh())};
        }
    }
    if (selected)
        coverFields(*session.GetDocument()->GetMainStory(), *selected);
    return selected;
}

// The parts of a text, in its order, of which some were meant.
template <typename Part>
class Parts {
public:
    Parts(const std::vector<Part>& before, const std::vector<Part>& after, const Stretch& meant)
        : before_(before), after_(after), first_(Find(meant.start)), last_(Find(meant.end)) {}

    // Calls back with each part that wasn't meant as it was and as it is. False when some are gone.
    template <typename Compare>
    bool Visit(const Compare& compare) const {
        const auto growth = static_cast<int>(after_.size()) - static_cast<int>(before_.size());
        if (last_ + growth < first_ - 1)
            return false;
        for (int index = 0; index < static_cast<int>(before_.size()); ++index) {
            if (index < first_ || index > last_)
                compare(before_[index], after_[index < first_ ? index : index + growth]);
        }
        return true;
    }

    // Joins a text of those that were meant.
    std::pair<std::string, std::string> Join(std::string Part::*text) const {
        const int growth = static_cast<int>(after_.size()) - static_cast<int>(before_.size());
        std::pair<std::string, std::string> joined;
        for (int index = first_; index <= last_; ++index)
            joined.first += before_[index].*text;
        for (int index = first_; index <= last_ + growth; ++index)
            joined.second += after_[index].*text;
        return joined;
    }

private:
    int Find(int position) const {
        const auto behind = std::ranges::upper_bound(before_, position, {}, &Part::start);
        return static_cast<int>(behind - before_.begin()) - 1;
    }

    const std::vector<Part>& before_;
    const std::vector<Part>& after_;
    int first_;
    int last_;
};

std::string findChangedBlock(const ShownDocument& before, const ShownDocument& after,
                             const Stretch& meant, unsigned int actionId) {
    const Parts parts(before.blocks, after.blocks, meant);
    std::string fault;
    const bool isForList = contains(MEANT_FOR_LISTS, actionId);
    // What is cut takes its comments along, and a new one goes to the last word before the caret.
    const bool changesComments =
        actionId == ActionId::CUT_CONTENTS || actionId == ActionId::INSERT_COMMENT;
    const auto compare = [&fault](const std::string& was, const std::string& is, int position) {
        if (fault.empty() && was != is)
            fault = "also changes the paragraph or table at " + std::to_string(position) + ": " +
                    test_support::FindDifference(was, is);
    };
    if (!parts.Visit([&](const auto& was, const auto& is) {
            if (!isForList || was.numbers.empty())
                compare(was.content, is.content, was.start);
            if (!changesComments)
                compare(was.comments, is.comments, was.start);
        }))
        return "also removes paragraphs";
    // Other items count on when one comes or goes. An empty one may go, too, but only typing,
    // pasting and lists may bring one.
    const auto items = parts.Join(&ShownDocument::Block::items);
    const auto numbers = parts.Join(&ShownDocument::Block::numbers);
    const bool mayBringItems =
        isForList || actionId == ActionId::REPLACE_TEXT || actionId == ActionId::PASTE_CONTENTS;
    if (items.first == items.second && numbers.first.size() <= numbers.second.size() &&
        !mayBringItems)
        parts.Visit(
            [&](const auto& was, const auto& is) { compare(was.numbers, is.numbers, was.start); });
    return fault;
}

std::string findChangedSection(const ShownDocument& before, const ShownDocument& after,
                               const Stretch& meant) {
    std::string fault;
    const bool areThere = Parts(before.sections, after.sections, meant)
                              .Visit([&fault](const auto& was, const auto& is) {
                                  const std::string change = findDifference(was.pages, is.pages);
                                  if (fault.empty() && !change.empty())
                                      fault = "also changes the pages of the section at " +
                                              std::to_string(was.start) + ", " + change;
                              });
    return areThere ? fault : "also removes sections";
}

}  // namespace

bool BystanderCheck::Run(unsigned int actionId, const std::function<bool()>& command) {
    std::optional<Stretch> selected = findSelected(session_);
    if (!selected || contains(MEANT_ELSEWHERE, actionId))
        return command();
    if (actionId == ActionId::CHANGE_PARAGRAPH_DROP_CAP)
        coverLargeLetter(*session_.GetDocument()->GetMainStory(), *selected);
    const ShownDocument before(engine_, session_);
    const bool isDone = command();
    const ShownDocument after(engine_, session_);
    std::string fault = findChangedBlock(before, after, *selected, actionId);
    if (fault.empty() && !contains(MEANT_FOR_HEADERS, actionId))
        fault = findChangedSection(before, after, *selected);
    if (fault_.empty() && !fault.empty())
        fault_ = "command " + std::to_string(actionId) + " at " + std::to_string(selected->start) +
                 " to " + std::to_string(selected->end) + " " + fault;
    return isDone;
}

}  // namespace edit_trial
