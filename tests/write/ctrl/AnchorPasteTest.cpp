/*
 * Copies a thousand bookmarked text controls and pastes them behind the originals in one go. It
 * checks that the time stays within bounds, that the pasted bookmarks land at the right places,
 * and that the pasted controls get ids of their own.
 */
#include "write/ctrl/editing/clipboard/AnchorPaste.h"

#include <gtest/gtest.h>

#include <ctime>
#include <memory>
#include <set>
#include <string>

#include "base/characters/Utf8.h"
#include "support/EditedDocument.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"

using namespace qro_write_ctrl;
using qro_write::KeptRange;

namespace {

// Long forms and indexes have thousands of places that must go along.
TEST(AnchorPasteTest, PastesThousandsOfControlsAtOnce) {
    constexpr int COUNT = 1000;
    constexpr int LONGEST = 2;  // seconds of this thread, of which it needs a tenth
    test_support::EditedDocument document;
    for (int i = 0; i < COUNT; ++i)
        document.builder.AddParagraph(u"a");
    document.builder.AddParagraph(u"end");
    const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
    for (int i = 0; i < COUNT; ++i) {
        const std::u16string number = qro_base::ToUtf16(std::to_string(i + 1));
        // A paragraph takes two positions, the letter and its end, so bookmark i covers the letter
        // at 2 * i. Its number serves as name and as id.
        document.builder.AddBookmark(u"_" + number, 2 * i, 2 * i + 1);
        auto kept = std::make_shared<KeptRange>();
        kept->kind = KeptRange::TEXT_CONTROL;
        kept->properties.push_back({1, "id", {{"w:val", number}}});
        body.GetBookmarkManager()->Find(u"_" + number)->SetKept(std::move(kept));
    }
    document.Open();
    document.Select(0, 2 * COUNT);
    ASSERT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    document.Select(2 * COUNT, 2 * COUNT);
    const auto getSeconds = [] {
        // Counts the processor time of this thread, so a busy machine doesn't fail the test. Whole
        // seconds are fine enough for the limit.
        timespec time = {};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return time.tv_sec;
    };
    const auto start = getSeconds();
    ASSERT_TRUE(document.Run(ActionId::PASTE_CONTENTS, int(PasteContents::COPIED)));
    EXPECT_LE(getSeconds() - start, LONGEST);

    const auto& bookmarks = body.GetBookmarkManager()->GetBookmarks();
    ASSERT_EQ(bookmarks.size(), 2u * COUNT);
    std::set<std::u16string> ids;
    // The paste goes in at 2000, where the last paragraph began, so the copies continue the same
    // spacing. This also needs the list to be sorted by position.
    for (int i = 0; i < 2 * COUNT; ++i) {
        EXPECT_EQ(bookmarks[i]->GetRange().GetStart(), 2 * i);
        ids.insert(bookmarks[i]->GetKept()->properties.front().attributes.front().second);
    }
    // A set drops duplicates, so a copy that kept its old id would make it smaller than 2000.
    EXPECT_EQ(ids.size(), 2u * COUNT);
}

}  // namespace
