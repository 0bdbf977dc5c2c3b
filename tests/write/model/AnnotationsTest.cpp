/*
 * Tests how bookmarks and comments are kept in order, looked up by name, id, index or range, and
 * moved along when text is typed or taken out. The tests share the layout of one body with 60
 * letters and a paragraph break, so positions 0 to 60 are taken before anything is added. Ranges
 * are built from that body's nodes and handed to the managers, and edits pass the listeners along,
 * through which the managers learn of the change.
 */
#include <gtest/gtest.h>

#include "support/StoryNodes.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/NodeUtils.h"

using namespace qro_write;
using qro_text::NodeRange;
using test_support::MakeParagraph;

namespace {

class AnnotationsTest : public testing::Test {
protected:
    AnnotationsTest() { body_.Append(MakeParagraph(std::u16string(60, u'x'), true), nullptr); }

    NodeRange Range(int start, int end) {
        NodeRange range;
        qro_write::NodeUtils::MakeNodeRange(body_, start, end, range);
        return range;
    }

    // The manager takes the bookmark over. The returned pointer is for comparing, and a test
    // deletes a bookmark only after clearing it from the manager.
    Bookmark* AddBookmark(std::u16string_view name, int start, int end) {
        auto* bookmark = new Bookmark(name);
        bookmark->SetRange(Range(start, end));
        bookmarks_.AddBookmark(bookmark);
        return bookmark;
    }

    Comment* AddComment(int id, int start, int end) {
        auto* comment = new Comment(id);
        comment->SetRange(Range(start, end));
        comments_.AddComment(comment);
        return comment;
    }

    // The paragraph is made without a break, so typing doesn't split the one it goes into. Without
    // the listeners the ranges would not follow the text. The whole tree is checked after each
    // insertion.
    void Type(int position, std::u16string_view text) {
        qro_text::ContentNode content(1, -1);
        content.Append(MakeParagraph(text, false), nullptr);
        ASSERT_TRUE(body_.Insert(position, &content, -1, &listeners_));
        EXPECT_EQ(test_support::FindInconsistency(body_), "");
    }

    // Declared first and so destroyed last, since the ranges kept by the managers refer to its
    // nodes.
    BodyNode body_{3, -1};
    BookmarkManager bookmarks_;
    CommentManager comments_;
    qro_text::NodeChangeListeners listeners_{&bookmarks_, &comments_};
};

// A name belongs to one bookmark: the second "Mark" takes the place of the first, at index 1, and
// adding the same object again changes nothing. The name "mark" differs in case and is kept apart.
TEST_F(AnnotationsTest, BookmarksAreFoundByName) {
    Bookmark* late = AddBookmark(u"late", 30, 40);
    AddBookmark(u"Mark", 20, 25);
    Bookmark* lower = AddBookmark(u"mark", 5, 9);
    Bookmark* mark = AddBookmark(u"Mark", 5, 7);
    bookmarks_.AddBookmark(mark);
    ASSERT_EQ(bookmarks_.GetBookmarks(), (std::vector<Bookmark*>{late, mark, lower}));
    // Until this call the list has the order of adding; from here on it goes by position, with
    // mark at 5 to 7, lower at 5 to 9 and late at 30 to 40.
    bookmarks_.UpdateBookmarks();
    EXPECT_EQ(bookmarks_.GetBookmark(0), mark);
    EXPECT_EQ(bookmarks_.GetBookmark(1), lower);
    EXPECT_EQ(bookmarks_.GetBookmark(2), late);
    EXPECT_EQ(bookmarks_.GetBookmark(3), nullptr);
    EXPECT_EQ(bookmarks_.GetBookmark(-1), nullptr);
    EXPECT_EQ(bookmarks_.Find(u"Mark"), mark);
    EXPECT_EQ(bookmarks_.Find(u"MARK"), nullptr);
    // Both ends have to match: 5 to 8 finds neither the bookmark ending at 7 nor the one ending at
    // 9.
    EXPECT_EQ(bookmarks_.FindWithRange(Range(5, 9)), lower);
    EXPECT_EQ(bookmarks_.FindWithRange(Range(5, 8)), nullptr);

    // Clearing goes by name and not by object, and the second call finds nothing more to remove.
    // The cleared bookmark isn't destroyed, so the test has to delete mark itself.
    const Bookmark sameName(u"Mark");
    bookmarks_.ClearBookmark(&sameName);
    bookmarks_.ClearBookmark(&sameName);
    delete mark;
    EXPECT_EQ(bookmarks_.GetBookmarkCount(), 2);
    EXPECT_EQ(bookmarks_.Find(u"late"), late);
}

TEST_F(AnnotationsTest, SearchesLeaveOutWhatTheFlagsSay) {
    const struct {
        int start, end;
        bool enclosing, contained, partial;  // which flag leaves it out
    } cases[] = {
        {5, 25, true, false, false},  {5, 15, false, false, true},  {15, 25, false, false, true},
        {12, 18, false, true, false}, {10, 20, false, true, false}, {20, 25, true, true, true},
        {0, 10, true, true, true},
    };
    // Seen from 10 to 20, the bookmark at 5 to 25 encloses the range, 12 to 18 and the equal 10 to
    // 20 are contained in it, and 5 to 15 overlaps it in part. Those that only meet it at an edge,
    // 0 to 10 and 20 to 25, are found with none of the flags; their rows say so by having all
    // three set.
    const NodeRange range = Range(10, 20);
    for (const auto& test : cases) {
        // New managers for each case make sure that a hit can only be that case's own.
        BookmarkManager bookmarks;
        CommentManager comments;
        auto* bookmark = new Bookmark(u"a");
        bookmark->SetRange(Range(test.start, test.end));
        bookmarks.AddBookmark(bookmark);
        auto* comment = new Comment(1);
        comment->SetRange(Range(test.start, test.end));
        comments.AddComment(comment);

        const bool touches = !(test.enclosing && test.contained);
        const auto expect = [&](bool found, bool enclosing, bool contained, bool partial) {
            EXPECT_EQ(bookmarks.Find(range, enclosing, contained, partial) != nullptr, found)
                << test.start << " to " << test.end;
            EXPECT_EQ(comments.FindComments(range, enclosing, contained, partial) != nullptr, found)
                << test.start << " to " << test.end;
        };
        // For 5 to 15 the first three searches find something, and only the last, which leaves out
        // partial overlaps, returns null.
        expect(touches, false, false, false);
        expect(!test.enclosing, true, false, false);
        expect(!test.contained, false, true, false);
        expect(!test.partial, false, false, true);
    }

    // A caret bookmark doesn't lie at a caret, a caret comment does.
    AddBookmark(u"caret", 10, 10);
    AddComment(2, 10, 10);
    EXPECT_EQ(bookmarks_.Find(Range(10, 10), false, false, false), nullptr);
    EXPECT_NE(comments_.FindComments(Range(10, 10), false, false, false), nullptr);
}

TEST_F(AnnotationsTest, RangesKeepToTheirText) {
    const Bookmark* bookmark = AddBookmark(u"a", 10, 20);
    const Comment* comment = AddComment(1, 15, 20);
    const auto expect = [&](int start, int end, int commentStart, int commentEnd) {
        EXPECT_EQ(bookmark->GetRange().GetStart(), start);
        EXPECT_EQ(bookmark->GetRange().GetEnd(), end);
        EXPECT_EQ(comment->GetRange().GetStart(), commentStart);
        EXPECT_EQ(comment->GetRange().GetEnd(), commentEnd);
    };
    // Text ahead of a range moves it, text inside widens it, and text typed exactly at its end
    // stays out. So "abc" shifts both by 3 and the letters d at 23 change nothing. "ef" at 15 lies
    // inside the bookmark, whose end goes from 23 to 25, but ahead of the comment, which moves
    // from 18 to 20.
    Type(0, u"abc");
    expect(13, 23, 18, 23);
    // The run is cut exactly at the end of both, and its halves join what is typed between them.
    for (int i = 0; i < 3; ++i)
        Type(23, u"d");
    expect(13, 23, 18, 23);
    Type(15, u"ef");
    expect(13, 25, 20, 25);
    // The text behind them meets theirs.
    int depth = 0;
    // The three letters d, typed at 23, were pushed to 25 by "ef". The extracted nodes belong to
    // the caller, who deletes them.
    delete body_.Extract(25, 3, depth, &listeners_);
    expect(13, 25, 20, 25);
}

TEST_F(AnnotationsTest, CommentsWithoutARangeStandAtTheirMark) {
    auto* paragraph = MakeParagraph(u"", false);
    body_.Append(paragraph, nullptr);
    auto* marked = new Comment(7);
    marked->SetReferenceNode(
        qro_write::NodeUtils::AppendCommentRefNode(*paragraph, nullptr, 0, marked));
    qro_write::NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, 0);
    comments_.AddComment(marked);
    // The first paragraph takes 0 to 60, so the mark in the second, otherwise empty one stands at
    // 61. With no range set, the comment takes its position from the mark.
    const int mark = marked->GetPos();
    ASSERT_EQ(mark, 61);

    Comment* first = AddComment(5, 3, 7);
    Comment* later = AddComment(9, 3, 20);
    comments_.AddComment(later);
    // With neither range nor mark its position is -1, which sorts it to the front.
    auto* unplaced = new Comment(1);
    comments_.AddComment(unplaced);
    comments_.UpdateComments();
    EXPECT_EQ(comments_.GetComments(), (std::vector<Comment*>{unplaced, first, later, marked}));
    EXPECT_EQ(unplaced->GetPos(), -1);

    // Intersects counts the end position, so 50 to 61 reaches the mark. FindComments takes a start
    // and a length and leaves the end out: 12 from 50 still covers 61, while 11 stops just short
    // of it. Another body finds nothing at the same positions.
    EXPECT_EQ(*comments_.Intersects(Range(50, mark)), std::vector<Comment*>{marked});
    EXPECT_FALSE(comments_.IsIntersects(Range(20, 30)));
    EXPECT_EQ(*comments_.FindComments(body_, 50, 12), std::vector<Comment*>{marked});
    EXPECT_EQ(comments_.FindComments(body_, 50, 11), nullptr);
    EXPECT_EQ(comments_.FindComments(BodyNode(1, -1), 50, 12), nullptr);
    // Comments are compared by id, so a temporary one with the id 9 finds later.
    EXPECT_EQ(comments_.GetCommentIndex(Comment(9)), 2);
    EXPECT_EQ(comments_.GetCommentIndex(Comment(8)), -1);
    EXPECT_EQ(comments_.GetCommentFromIndex(4), nullptr);
    EXPECT_EQ(comments_.GetCommentFromIndex(-1), nullptr);

    // Cleared comments belong to the test again. The last call puts later back, so the manager
    // ends with unplaced, marked and later, while first stays out and has to be deleted here.
    comments_.ClearComments({first, later});
    comments_.AddComment(later);
    comments_.ClearComment(later);
    comments_.AddComment(later);
    delete first;
    EXPECT_EQ(comments_.GetCommentCount(), 3);
}

}  // namespace
