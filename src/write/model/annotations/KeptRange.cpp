/*
 * Decides which kept properties of a range still fit once its text may have been edited. Right
 * after reading, noteText stores a hash of the text where properties depend on it.
 * GetPropertiesFor later hashes the same stretch again and, on a difference, changes a copy:
 * bindings and placeholders go, and choices are made to follow the text. The stored properties
 * stay as they were read, so an edit that is taken back brings them all back. Both sides read
 * through getText, which must go on cutting the stretch in the same way for both.
 */
#include "write/model/annotations/KeptRange.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <functional>
#include <iterator>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

namespace qro_write {

namespace {

// Names are compared whole, prefix included, so each spelling needs its own entry.
constexpr std::string_view BINDINGS[] = {"dataBinding", "w15:dataBinding"};
constexpr std::string_view PLACEHOLDERS[] = {"showingPlcHdr"};
constexpr std::string_view FILLED_IN[] = {"text", "comboBox", "dropDownList", "date",
                                          "showingPlcHdr"};
// Say in their properties what was chosen.
constexpr std::string_view CHOICES[] = {"comboBox", "dropDownList", "date", "w14:checkbox"};
// These are names of attributes, while the lists above name elements.
constexpr std::string_view CHOSEN_VALUES[] = {"lastValue", "fullDate"};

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
        // The list is flat, and what is inside an element follows it with a greater depth. With
        // depths 1, 2, 3, 1 and a match on the first, three elements go and the last one stays.
        elements.erase(found, std::find_if(found + 1, elements.end(), [depth](const auto& next) {
                           return next.depth <= depth;
                       }));
    }
}

// The character that a check box has for a state.
char16_t findBox(const KeptElements& elements, std::string_view state, char16_t usual) {
    const auto found = std::ranges::find(elements, state, &KeptElement::name);
    if (found == elements.end())
        return usual;
    // The attribute holds the code of the character in hexadecimal: "2612" gives U+2612. Without
    // the element or the attribute, the usual box counts.
    const auto value = std::ranges::find(found->attributes, "w14:val",
                                         &std::pair<std::string, std::u16string>::first);
    return value != found->attributes.end()
               ? static_cast<char16_t>(qro_base::ReadHexadecimal(value->second))
               : usual;
}

// Programs go by the properties when they read what a form says.
void chooseAgain(KeptElements& elements, std::u16string_view text) {
    // The old choice goes from all elements, whatever the new text is, since it was made for a
    // text that is no longer there.
    for (KeptElement& element : elements) {
        std::erase_if(element.attributes, [](const auto& attribute) {
            return std::ranges::find(CHOSEN_VALUES, attribute.first) != std::end(CHOSEN_VALUES);
        });
    }
    const auto checked = std::ranges::find(elements, "w14:checked", &KeptElement::name);
    // The end of its paragraph may belong to it.
    text = text.substr(0, text.find_last_not_of(u"\r\n") + 1);
    // Only a single character can be a box, so a box with a line end behind it has been cut to
    // one. A text of nothing but line ends becomes empty, as npos + 1 is 0, and leaves the state
    // alone.
    if (checked == elements.end() || text.size() != 1)
        return;
    const char16_t box = text.front();
    // A character that is neither box leaves the state as it was read.
    if (box == findBox(elements, "w14:checkedState", CHECK_BOXES[1]))
        checked->attributes = {{"w14:val", u"1"}};
    else if (box == findBox(elements, "w14:uncheckedState", CHECK_BOXES[0]))
        checked->attributes = {{"w14:val", u"0"}};
}

// The whole paragraphs, if it is a control that stands around some.
std::u16string getText(const KeptRange& range, const Story& story, int start, int end) {
    const auto findParagraph = [&](int position) {
        return range.kind == KeptRange::BLOCK_CONTROL
                   ? story.GetRootNode()->GetChildNode(position, qro_text::NODE_PARAGRAPH, false)
                   : nullptr;
    };
    // The end is exclusive, so for 10 to 20 the last paragraph is looked up at 19. An empty range
    // at 10 looks at 10, not at the position before it.
    const qro_text::Node* last = findParagraph(std::max(start, end - 1));
    if (const qro_text::Node* first = findParagraph(start))
        start = qro_text::NodeUtils::GetAbsStart(*first);
    if (last)
        end = qro_text::NodeUtils::GetAbsStart(*last) + static_cast<int>(last->GetSize());
    std::u16string text;
    // Both numbers are kept from being negative before they become unsigned: -1 would turn into a
    // huge count or offset.
    uint64_t remaining = static_cast<uint64_t>(std::max(end - start, 0));
    story.GetRootNode()->FillContents(text, static_cast<uint64_t>(std::max(start, 0)), remaining);
    return text;
}

}  // namespace

KeptElements KeptRange::GetPropertiesFor(const Story& story, int start, int end) const {
    KeptElements current = properties;
    if (!textHash)
        return current;
    const std::u16string text = getText(*this, story, start, end);
    // std::hash need only give equal results within one run of the program, so the hash must not
    // be written to a file.
    if (*textHash != std::hash<std::u16string>()(text)) {
        removeAll(current, BINDINGS);
        removeAll(current, PLACEHOLDERS);
        chooseAgain(current, text);
    }
    return current;
}

std::u16string makeKeptName() {
    static std::atomic<uint64_t> counter = 0;
    // The largest 64-bit number has 20 digits, so the subtraction below can't go under zero. The
    // zeros make names sort as their numbers do: without them, "_Kept10" would come before
    // "_Kept2".
    constexpr size_t DIGITS = 20;
    const std::string number = std::to_string(++counter);
    return u"_Kept" + qro_base::ToUtf16(std::string(DIGITS - number.size(), '0') + number);
}

void noteText(KeptRange& range, const Story& story, int start, int end) {
    // Kind and properties must be set before this is called: they decide here about typing and the
    // hash, and the kind also tells getText which stretch to read.
    range.takesTyping = range.kind == KeptRange::PERMISSION || hasAny(range.properties, FILLED_IN);
    // Without a hash GetPropertiesFor returns the properties unchanged, so the names that it acts
    // on have to be among those asked for here.
    if (hasAny(range.properties, BINDINGS) || hasAny(range.properties, PLACEHOLDERS) ||
        hasAny(range.properties, CHOICES))
        range.textHash = std::hash<std::u16string>()(getText(range, story, start, end));
}

void removeBindings(const Story& story) {
    const BookmarkManager* bookmarks = story.GetBookmarkManager();
    if (!bookmarks)
        return;
    for (Bookmark* bookmark : bookmarks->GetBookmarks()) {
        if (!bookmark->GetKept() || !hasAny(bookmark->GetKept()->properties, BINDINGS))
            continue;
        // The bookmark gets a changed copy, so whoever else holds the old range still sees its
        // bindings. The hash is copied along, so placeholders and choices go on following the
        // text.
        auto kept = std::make_shared<KeptRange>(*bookmark->GetKept());
        removeAll(kept->properties, BINDINGS);
        bookmark->SetKept(std::move(kept));
    }
}

}  // namespace qro_write
