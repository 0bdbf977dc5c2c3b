#include "write/model/annotations/KeptRange.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "base/characters/Utf8.h"
#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write {

namespace {

constexpr std::string_view BINDINGS[] = {"dataBinding", "w15:dataBinding"};
constexpr std::string_view PLACEHOLDERS[] = {"showingPlcHdr"};
constexpr std::string_view FILLED_IN[] = {"text", "comboBox", "dropDownList", "date",
                                          "showingPlcHdr"};

bool hasAny(const KeptElements& elements, std::span<const std::string_view> names) {
    return std::ranges::any_of(elements, [&](const KeptElement& element) {
        return std::ranges::find(names, element.name) != names.end();
    });
}

// With all that is in them.
void removeAll(KeptElements& elements, std::span<const std::string_view> names) {
    for (const std::string_view name : names) {
        const auto found = std::ranges::find(elements, name, &KeptElement::name);
        if (found == elements.end())
            continue;
        const int depth = found->depth;
        elements.erase(found, std::find_if(found + 1, elements.end(), [depth](const auto& next) {
                           return next.depth <= depth;
                       }));
    }
}

// The whole paragraphs, if it is a control that stands around some.
size_t hashText(const KeptRange& range, const Story& story, int start, int end) {
    const auto findParagraph = [&](int position) {
        return range.kind == KeptRange::BLOCK_CONTROL
                   ? story.GetRootNode()->GetChildNode(position, qro_text::NODE_PARAGRAPH, false)
                   : nullptr;
    };
    const qro_text::Node* last = findParagraph(std::max(start, end - 1));
    if (const qro_text::Node* first = findParagraph(start))
        start = qro_text::NodeUtils::GetAbsStart(*first);
    if (last)
        end = qro_text::NodeUtils::GetAbsStart(*last) + static_cast<int>(last->GetSize());
    std::u16string text;
    uint64_t remaining = static_cast<uint64_t>(std::max(end - start, 0));
    story.GetRootNode()->FillContents(text, static_cast<uint64_t>(std::max(start, 0)), remaining);
    return std::hash<std::u16string>()(text);
}

// Of a control; null when it has none.
template <typename Range>
auto findId(Range& range) -> decltype(&range.properties.front().attributes.front().second) {
    for (auto& element : range.properties) {
        if (range.IsControl() && element.depth == 1 && element.name == "id" &&
            !element.attributes.empty())
            return &element.attributes.front().second;
    }
    return nullptr;
}

}  // namespace

KeptElements KeptRange::GetPropertiesFor(const Story& story, int start, int end) const {
    KeptElements current = properties;
    if (textHash && *textHash != hashText(*this, story, start, end)) {
        removeAll(current, BINDINGS);
        removeAll(current, PLACEHOLDERS);
    }
    return current;
}

std::u16string makeKeptName() {
    static std::atomic<uint64_t> counter = 0;
    constexpr size_t DIGITS = 20;
    const std::string number = std::to_string(++counter);
    return u"_Kept" + qro_base::ToUtf16(std::string(DIGITS - number.size(), '0') + number);
}

void noteText(KeptRange& range, const Story& story, int start, int end) {
    range.takesTyping = range.kind == KeptRange::PERMISSION || hasAny(range.properties, FILLED_IN);
    if (hasAny(range.properties, BINDINGS) || hasAny(range.properties, PLACEHOLDERS))
        range.textHash = hashText(range, story, start, end);
}

std::shared_ptr<const KeptRange> copyKept(const std::shared_ptr<const KeptRange>& kept,
                                          const Document& document) {
    KeptRange copy = *kept;
    std::u16string* id = findId(copy);
    if (!id)
        return kept;
    std::set<std::u16string> taken;
    for (const auto& [storyId, story] : document.GetStories()) {
        const BookmarkManager* bookmarks = story->GetBookmarkManager();
        for (int index = 0; bookmarks && index < bookmarks->GetBookmarkCount(); ++index) {
            const auto& other = bookmarks->GetBookmark(index)->GetKept();
            if (const std::u16string* otherId = other ? findId(*other) : nullptr)
                taken.insert(*otherId);
        }
    }
    if (!taken.contains(*id))
        return kept;
    for (int number = 1; taken.contains(*id); ++number)
        *id = qro_base::ToUtf16(std::to_string(number));
    return std::make_shared<const KeptRange>(std::move(copy));
}

void removeBindings(const Story& story) {
    const BookmarkManager* bookmarks = story.GetBookmarkManager();
    if (!bookmarks)
        return;
    for (Bookmark* bookmark : bookmarks->GetBookmarks()) {
        if (!bookmark->GetKept() || !hasAny(bookmark->GetKept()->properties, BINDINGS))
            continue;
        auto kept = std::make_shared<KeptRange>(*bookmark->GetKept());
        removeAll(kept->properties, BINDINGS);
        bookmark->SetKept(std::move(kept));
    }
}

}  // namespace qro_write
