/*
 * Links the selection to a heading by way of a bookmark at the heading's position. findName gives
 * either the name of a bookmark that already marks this very place or a free one, so Edit creates
 * a bookmark just in the second case. The link then refers to that name, in a new field or in the
 * selected one.
 */
#include "write/ctrl/editing/references/InsertTitleHyperlink.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "text/TextUtils.h"
#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/ctrl/editing/references/HyperlinkPlacement.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// The start of a name, up to a length in which other programs take names.
std::u16string cutName(const std::u16string& name, size_t ending) {
    constexpr size_t LONGEST = 40;
    // Leaves room for the ending: with "_1" a base of 45 characters is cut to 38, and the whole
    // name has 40.
    size_t length = std::min(name.size(), LONGEST - ending);
    // If the first unit cut off is the second half of a surrogate pair, its first half goes too,
    // so no broken character stays at the end.
    if (length < name.size() && qro_text_ctrl::TextUtils::IsLowSurrogate(name[length]))
        --length;
    return name.substr(0, length);
}

// A name for a place: that of a bookmark that stands there already, or one that is free.
std::u16string findName(const qro_write::Document& document, int storyId, int position,
                        const std::u16string& title) {
    std::u16string base = u"_" + title;
    // They would end the argument of the link.
    std::erase_if(base, [](char16_t c) { return c == u'"' || c == u'\\'; });
    std::u16string name = cutName(base, 0);
    // Tries "_Title", then "_Title_1", "_Title_2" and so on. A taken name will do if its bookmark
    // is empty and stands at exactly this position, so linking twice to one heading reuses it. The
    // number is added to the base and not to the last try, so endings don't pile up.
    for (int number = 1;; ++number) {
        const auto taken = findBookmark(document, name);
        if (!taken ||
            (taken->storyId == storyId && taken->start == position && taken->end == position))
            return name;
        const std::u16string ending = u'_' + qro_base::ToUtf16(std::to_string(number));
        name = cutName(base, ending.size()) + ending;
    }
}

}  // namespace

// Edit uses the story without a check of its own, so a story id that isn't found must be refused
// here.
bool InsertTitleHyperlink::CanEdit(const WriteDocumentSession& session, int storyId, int position,
                                   bool /*keepText*/, const std::u16string& /*title*/,
                                   const std::u16string& /*text*/, bool /*updateExisting*/) {
    const qro_write::Story* story =
        const_cast<WriteDocumentSession&>(session).GetDocument()->GetStory(storyId);
    return session.GetSelection().GetType() == WriteSelection::TEXT && story && position >= 0 &&
           position < static_cast<int>(story->GetRootNode()->GetSize());
}

bool InsertTitleHyperlink::Edit(EditScope& scope, int storyId, int position, bool keepText,
                                const std::u16string& title, const std::u16string& text,
                                bool updateExisting) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    // From here on the id that the story itself gives is used, because findName compares it with
    // the ids in bookmarks.
    storyId = document.GetStory(storyId)->GetId();
    const std::u16string name = findName(document, storyId, position, title);
    if (!findBookmark(document, name))
        insertBookmark(session, {storyId, -1, -1, position, position, name}, &scope.GetEdit());
    const HyperlinkRequest request = {{.location = name}, keepText, text.empty() ? title : text};
    return updateExisting ? changeSelectedHyperlink(scope, request)
                          : placeHyperlink(scope, request);
}

}  // namespace qro_write_ctrl
