/*
 * Checks replacing found text, all at once, match by match or as a selected word, along with what
 * has to survive it: formats, fields, comments, bookmarks, table cells and the caret. Replacing
 * matches needs a search first, since FIND fills the find context that REPLACE and REPLACE_ALL
 * work through. The largest test fills two equal documents from a seed, replaces all in one and
 * match by match in the other, and compares both texts. For comments and bookmarks it works out
 * the expected places with a model of its own, made of follow and describePlaces.
 */
#include "write/ctrl/editing/text/ReplaceAll.h"

#include <algorithm>
#include <memory>
#include <random>
#include <set>
#include <utility>

#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "ctrl/actions/EventCodes.h"
#include "platform/NativeMemoryChecker.h"
#include "support/EditedDocument.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/story/FindContext.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"

using namespace qro_write_ctrl;
using qro_ctrl::EventCode;
using test_support::HostEvent;

namespace {

// Words among comments, bookmarks, fields and tables that begin and end anywhere.
void fill(test_support::DocumentBuilder& builder, const qro_write::FieldManager& fields,
          unsigned int seed) {
    // The same seed gives the same document, which is what makes a document and its twin
    // comparable.
    std::mt19937 random(seed);
    const auto pick = [&random](int count) { return static_cast<int>(random() % count); };
    qro_text::RunFormat format;
    format.SetBold(true);
    const int bold = builder.Add(format);
    // Counts the length of the body by hand, so that the bookmarks at the end can be given offsets
    // that exist. Whatever is added below must be counted here too.
    int size = 0;
    const auto addText = [&](std::u16string_view text) {
        builder.AddText(text, pick(3) == 0 ? bold : 0);
        size += static_cast<int>(text.size());
    };
    for (int paragraph = 0; paragraph < 12; ++paragraph) {
        builder.BeginParagraph();
        for (int piece = 0; piece < 12; ++piece) {
            // "ca" and "t" can land next to each other in runs of different formats, so some
            // matches cross the border of a run.
            const std::u16string_view texts[] = {u"cat", u"cat", u"ca", u"t", u" ", u"\t", u"dog"};
            addText(texts[pick(7)]);
            if (pick(12) == 0) {
                addText(u"cat cat");
                // The comment covers the last one to six of the seven characters, so it can begin
                // in the middle of a match. Its mark adds one to the size.
                builder.AddComment(u"a cat", 1 + pick(6));
                ++size;
            } else if (pick(12) == 0) {
                builder.BeginField();
                builder.AddText(u" REF a ");
                builder.SeparateField();
                addText(u"cat");
                builder.EndField();
                // Seven characters of code and the three marks that begin, separate and end the
                // field. The result is counted by addText.
                size += 10;
            }
        }
        builder.EndParagraph();
        ++size;
        if (paragraph % 4 == 0) {
            builder.BeginTable(-1, {2000, 2000});
            builder.BeginRow();
            builder.AddCell(u"cat");
            builder.AddCell(u"a catcat");
            builder.EndRow();
            builder.EndTable();
            // Three and eight characters of text, a mark for each of the two cells and one for the
            // row.
            size += 14;
        }
    }
    // A field goes with all that is in it.
    const auto isInField = [&fields](int offset) {
        const qro_write::Field* field = fields.FindInnerField(offset);
        return field && field->GetBeginPos() < offset;
    };
    for (int count = 0; count < 40; ++count) {
        // Stopping 20 before the end leaves room for the longest bookmark, 11 characters. A length
        // of 0 is possible too and gives a bookmark that is just a place.
        const int start = pick(size - 20);
        const int end = start + pick(12);
        if (!isInField(start) && !isInField(end))
            builder.AddBookmark(u"b" + std::u16string(count, u'i'), start, end);
    }
}

constexpr int NOWHERE = qro_text::NodePosition::NO_POSITION;

// Where a stretch is once one of the words in or around it has another length. It stays with what
// it covers, and is nowhere when nothing is left of that. A place in front of the word stays.
TextStretch follow(TextStretch stretch, const TextStretch& word, int length) {
    const bool isPoint = stretch.start == stretch.end;
    // isPoint adds one to the limit, so a place at the very start of a removed word stays while
    // one further inside it goes. A stretch that starts with the word goes if it ends within it.
    if (length == 0 && stretch.start >= word.start + isPoint && stretch.start < word.end &&
        stretch.end <= word.end)
        return {NOWHERE, NOWHERE};
    if (stretch.start >= word.end)
        stretch.start += length - (word.end - word.start);
    else if (stretch.start > word.start)
        stretch.start = word.start;
    if (stretch.end >= word.end)
        stretch.end += length - (word.end - word.start);
    else if (stretch.end > word.start)
        stretch.end = word.start + length;
    // A place has one offset, and just its start was moved by the rules for a start. Its end would
    // follow other rules, so it is dropped.
    return isPoint ? TextStretch{stretch.start, stretch.start} : stretch;
}

// Of what the document would say with other words of that length.
std::string describePlaces(qro_write::Document& document, const std::vector<Range>& words = {},
                           int length = 0) {
    // A sorted set makes the result independent of the order in which the managers list their
    // entries.
    std::set<std::string> places;
    const auto add = [&](const std::string& name, const qro_text::NodeRange& range, bool leaves) {
        TextStretch now{range.GetStart(), range.GetEnd()};
        // Goes from the last word to the first, because a change of length moves just what is
        // behind it and the offsets of earlier words stay valid. It stops once the place is
        // nowhere, which relies on NOWHERE being negative.
        for (size_t index = words.size(); index-- > 0 && now.start >= 0;)
            now = follow(now, {words[index].GetLow(), words[index].GetHigh()}, length);
        // A bookmark with nothing left is dropped from the list. A comment stays in it, with
        // NOWHERE for both ends.
        if (now.start >= 0 || !leaves)
            places.insert(name + ' ' + std::to_string(now.start) + '-' + std::to_string(now.end));
    };
    for (const auto* bookmark : document.GetMainStory()->GetBookmarkManager()->GetBookmarks())
        add("bookmark " + std::to_string(bookmark->GetName().size()), bookmark->GetRange(), true);
    for (const auto* comment : document.GetCommentManager().GetComments())
        add("comment " + std::to_string(comment->GetId()), comment->GetRange(), false);
    std::string text;
    for (const std::string& place : places)
        text += place + '\n';
    return text;
}

void replaceOne(EditScope& scope, const Range& match, std::u16string_view text) {
    WriteDocumentSession& session = scope.GetSession();
    const int start = match.GetLow();
    // The format is read from the first character of the match, so the new text has to be built
    // before that character is removed.
    std::unique_ptr<qro_text::ParagraphNode> content(qro_text::NodeUtils::CreateParagraphNode(
        text, false,
        GetNode(*session.GetDocument()->GetMainStory(), qro_text::NODE_NONE, start, true)
            ->GetFormatIndex(),
        -1));
    // A failed ASSERT leaves just this helper and not the test that called it, but the test is
    // still marked as failed.
    ASSERT_TRUE(RemoveNodes(session, -1, start, match.GetHigh() - start, &scope.GetEdit()));
    if (!text.empty())
        ASSERT_TRUE(insertContentsTo(session, -1, start, std::move(content), &scope.GetEdit()));
}

class ReplaceAllTest : public testing::Test {
protected:
    // Searches forward from the selection, so a test sets the caret before it calls this.
    void Find(const std::u16string& text) {
        document.Run(ActionId::FIND, text, true, false, int{FindContext::FORWARD});
    }
    int GetRunFormat(int offset) {
        return GetNode(*document.session.GetDocument()->GetMainStory(), qro_text::NODE_NONE, offset,
                       true)
            ->GetFormatIndex();
    }

    test_support::EditedDocument document;
};

TEST_F(ReplaceAllTest, MatchesKeepTheirFormatsAndFieldsBecomeText) {
    qro_text::RunFormat bold;
    bold.SetBold(true);
    const int format = document.builder.Add(bold);
    document.builder.BeginParagraph();
    document.builder.AddText(u"the ");
    document.builder.AddText(u"cat", format);
    document.builder.AddText(u" is ");
    document.builder.BeginField();
    document.builder.AddText(u" REF a ");
    document.builder.SeparateField();
    document.builder.AddText(u"a ca");
    document.builder.EndField();
    document.builder.AddText(u"t, cat");
    document.builder.EndParagraph();
    document.Open();
    // The caret is directly in front of the field: "the cat is " has 11 characters. The one match
    // before it grows by two, which is why 13 is expected in the end.
    document.Select(11, 11);
    Find(u"cat");
    const int total = document.session.GetFindContext()->GetTotal();
    // The word that begins in the field's result and ends behind the field may or may not count,
    // so just the two plain ones are required.
    EXPECT_GE(total, 2);
    document.interface.notifier.Take();
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_ALL, std::u16string(u"tiger")));
    std::string text = document.GetText();
    EXPECT_EQ(text.find("cat"), std::string::npos) << text;
    // "tiger" takes 4 to 8. Its first and last characters must have the format of the word it
    // replaces, and the space at 9 must not.
    EXPECT_EQ(GetRunFormat(4), format);
    EXPECT_EQ(GetRunFormat(8), format);
    EXPECT_NE(GetRunFormat(9), format);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 13);
    // The matches are used up, so without another search there is nothing to replace.
    EXPECT_FALSE(document.Run(ActionId::REPLACE_ALL, std::u16string(u"x")));
}

// All at once is the same as one after the other, and comes back to what it was.
TEST(ReplaceAllPlacesTest, CommentsAndBookmarksStayWithTheirText) {
    for (unsigned int seed = 0; seed < 6; ++seed) {
        // Over six seeds each length comes up twice: nothing, a word shorter than "cat" and one
        // longer than it.
        const std::u16string text = seed % 3 == 0 ? u"" : seed % 3 == 1 ? u"ox" : u"a tiger";
        test_support::EditedDocument document;
        test_support::EditedDocument twin;
        for (test_support::EditedDocument* each : {&document, &twin}) {
            fill(each->builder, each->session.GetDocument()->GetMainStory()->GetFieldManager(),
                 seed);
            each->Open();
            each->Select(0, 0);
            ASSERT_TRUE(each->Run(ActionId::FIND, std::u16string(u"cat"), true, false,
                                  int{FindContext::FORWARD}));
        }
        qro_write::Document& content = *document.session.GetDocument();
        const std::string before = describePlaces(content);

        // These are copies, since the twin is edited below while its matches are still needed.
        // They also hold for the first document, which has the same text at the same offsets.
        std::vector<Range> matches;
        const auto& fields = twin.session.GetDocument()->GetMainStory()->GetFieldManager();
        for (const Range* match : twin.session.GetFindContext()->GetAllFindRanges()) {
            // For a new word, a match that reaches over the edge of a field is first fitted into
            // the field's result. With an empty text the match stays as it was found.
            matches.push_back(*match);
            if (!text.empty())
                fitIntoFieldResult(fields, matches.back());
        }
        // Keeps the test from passing on documents that have hardly a match in them.
        EXPECT_GT(matches.size(), 30u);
        // Has to be worked out before the command runs, because it starts from the places as they
        // are now.
        const std::string expected =
            describePlaces(content, matches, static_cast<int>(text.size()));
        // From the last match to the first, so that the offsets of those still to come stay valid.
        // This needs the matches in the order of the text. Each one gets an edit scope of its own,
        // unlike in the single command below.
        for (size_t index = matches.size(); index-- > 0;) {
            EditScope scope(twin.session, ActionId::REPLACE_ALL);
            replaceOne(scope, matches[index], text);
            scope.Finish(twin.session.GetActionListeners());
        }

        ASSERT_TRUE(document.RunReversibly(ActionId::REPLACE_ALL, text)) << seed;
        const std::string after = describePlaces(content);
        EXPECT_EQ(document.GetText(), twin.GetText()) << seed;
        EXPECT_EQ(after, expected) << seed;
        // One step takes back the replacements in the whole document, and one step brings them
        // back.
        ASSERT_TRUE(document.Run(ActionId::UNDO, 1, true));
        EXPECT_EQ(describePlaces(content), before) << seed;
        ASSERT_TRUE(document.Run(ActionId::REDO, 1, true));
        EXPECT_EQ(describePlaces(content), after) << seed;
    }
}

TEST_F(ReplaceAllTest, OneMatchAfterTheOther) {
    // The result holds the text and the new selection together, so each line below also checks
    // which match is shown next.
    const auto replace = [&](const std::u16string& text, int direction) {
        EXPECT_TRUE(document.Run(ActionId::REPLACE, text, direction));
        const Range& focus = *document.session.GetSelection().GetFocusRange();
        return document.GetText() + std::to_string(focus.start) + "-" + std::to_string(focus.end);
    };
    document.builder.AddParagraph(u"cat cat cat cat");
    document.Open();
    // There was no search yet, so there is no match to replace.
    EXPECT_FALSE(document.Run(ActionId::REPLACE, std::u16string(u"x"), int{FindContext::FORWARD}));
    document.Select(1, 1);
    Find(u"cat");
    // From 1 the search goes to the match at 4. Once that is "tiger", the next one is at 10. The
    // command after it removes that one and goes backwards, over "tiger", to the match at 0.
    EXPECT_EQ(replace(u"tiger", FindContext::FORWARD), "cat tiger cat cat\n10-13");
    EXPECT_EQ(replace(u"", FindContext::BACKWARD), "cat tiger  cat\n0-3");
    // What else was selected meanwhile stays, and the next match is shown.
    document.Select(4, 7);
    // 4 to 7 lies within "tiger" and isn't the current match, so this call just moves on to the
    // match at 11. The next call replaces it, and as none follows, the search goes on from the
    // start of the text.
    EXPECT_EQ(replace(u"x", FindContext::FORWARD), "cat tiger  cat\n11-14");
    EXPECT_EQ(replace(u"x", FindContext::FORWARD), "cat tiger  x\n0-3");
    document.interface.notifier.Take();
    // Just the text is compared here, as no match is left to be selected.
    EXPECT_EQ(replace(u"last", FindContext::FORWARD).substr(0, 13), "last tiger  x");
    const auto events = document.interface.notifier.Take();
    EXPECT_TRUE(std::ranges::any_of(events, [](const HostEvent& event) {
        return event.code == EventCode::REPLACE_RESULT_COUNT && event.b == 0;
    }));
    EXPECT_FALSE(document.Run(ActionId::REPLACE, std::u16string(u"x"), int{FindContext::FORWARD}));
}

// Also when all of a link is replaced, which stays one.
TEST_F(ReplaceAllTest, CommentsInAMatchStay) {
    for (const bool isLink : {false, true}) {
        test_support::EditedDocument edited;
        test_support::DocumentBuilder& builder = edited.builder;
        builder.BeginParagraph();
        if (isLink) {
            builder.BeginField();
            builder.AddText(u" HYPERLINK x ");
            builder.SeparateField();
        }
        builder.AddText(u"two");
        builder.AddComment(u"really?", 3);
        builder.AddText(u" three");
        if (isLink)
            builder.EndField();
        builder.AddText(u", two three");
        builder.EndParagraph();
        edited.Open();
        const std::u16string wanted = u"two three";
        const std::u16string text = u"2 3";
        for (const unsigned int command : {ActionId::REPLACE, ActionId::REPLACE_ALL}) {
            // In front of the last paragraph mark and behind both matches, so the forward search
            // has to begin again at the start of the text. REPLACE then takes the first match, the
            // one with the comment.
            const auto end = static_cast<int>(edited.GetText().size()) - 1;
            edited.Select(end, end);
            edited.Run(ActionId::FIND, wanted, false, false, int{FindContext::FORWARD});
            if (command == ActionId::REPLACE_ALL)
                EXPECT_TRUE(edited.RunReversibly(command, text));
            else
                EXPECT_TRUE(edited.RunReversibly(command, text, int{FindContext::FORWARD}));
            const auto& comments = edited.session.GetDocument()->GetCommentManager().GetComments();
            ASSERT_EQ(comments.size(), 1u);
            const std::string link = "\x13 HYPERLINK x \x14";
            // The comment covered "two" and its mark parted the two words. The new text goes in
            // front of the mark, and the comment covers all three characters of it. In a link, the
            // code and its two marks come before that.
            EXPECT_EQ(comments.front()->GetPos(), 3 + (isLink ? link.size() : 0));
            EXPECT_EQ(comments.front()->GetRange().GetSize(), 3);
            EXPECT_EQ(edited.GetText(),
                      (isLink ? link + "2 3\x05\x15" : "2 3\x05") +
                          (command == ActionId::REPLACE ? ", two three\n" : ", 2 3\n"));
            if (command == ActionId::REPLACE_ALL)
                EXPECT_EQ(edited.session.GetSelection().GetFocusRange()->start,
                          edited.GetText().size() - 1);
            // Puts the old words back, so the second command starts from the same text as the
            // first.
            EXPECT_TRUE(edited.Run(ActionId::UNDO, 1, true));
        }
    }
}

// What a field shows may get other words. What the engine works out stays as it is.
TEST_F(ReplaceAllTest, FieldsStayWhenTheirTextIsReplaced) {
    const auto addField = [this](std::u16string_view code, std::u16string_view result) {
        document.builder.BeginField();
        document.builder.AddText(code);
        document.builder.SeparateField();
        document.builder.AddText(result);
        document.builder.EndField();
    };
    test_support::DocumentBuilder& builder = document.builder;
    const qro_write::Story& footer = builder.AddStory(qro_text::NODE_FOOTER, u"3 pages");
    builder.AddPageNumber(footer);
    qro_write::SectionProperties properties;
    properties.SetDefaultFooter(footer.GetId());
    builder.SetSectionProperties(properties);
    builder.BeginParagraph();
    addField(u" HYPERLINK x ", u"3");
    builder.AddText(u" ");
    addField(u" PAGEREF y ", u"3");
    addField(u" DATE ", u"3 May");
    builder.AddText(u" 3");
    builder.EndParagraph();
    document.Open();
    document.Select(0, 0);
    Find(u"none yet");
    EXPECT_EQ(document.session.GetFindContext()->GetTotal(), 0) << "what pages number anew";
    const std::string text = document.GetText();
    // The last one is replaced first, so the offset of the first still holds. Those are the plain
    // text and the link. The results of PAGEREF and DATE keep their 3.
    const std::string replaced =
        std::string(text).replace(text.rfind('3'), 1, "three").replace(text.find('3'), 1, "three");
    document.Select(0, 0);
    Find(u"3");
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_ALL, std::u16string(u"three")));
    EXPECT_EQ(document.GetText(), replaced);
    EXPECT_EQ(document.GetText(footer.GetId()).substr(0, 11), "three pages");
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));

    // One after the other passes over them, too.
    document.Select(0, 0);
    Find(u"3");
    // Three words can be replaced: the link, the plain text and the one in the footer. The fourth
    // round would show whether the other two fields are reached after all, and its result isn't
    // checked.
    for (int count = 0; count < 4; ++count)
        document.Run(ActionId::REPLACE, std::u16string(u"three"), int{FindContext::FORWARD});
    EXPECT_EQ(document.GetText(), replaced);
    // However many steps were made, the text has to be the first one again, because the offset of
    // the link is taken from it.
    while (document.session.GetUndoManager().CanUndo())
        EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));

    const auto link = static_cast<int>(text.find('3'));
    document.Select(link, link);
    EXPECT_TRUE(document.Run(ActionId::SELECT_WORD));
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_SELECTED_WORD, std::u16string(u"four")));
    EXPECT_EQ(document.GetText(), std::string(text).replace(text.find('3'), 1, "four"));
    // The new word has four characters and ends the selection within the result of the link.
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetHigh(), link + 4);
}

// Where the first search began may be gone with the text that was edited since.
TEST_F(ReplaceAllTest, TheCaretStaysInTheTextAfterAnotherReplacement) {
    document.builder.AddParagraph(u"a banana");
    document.Open();
    document.Select(8, 8);
    Find(u"a");
    // Four matches grow by three characters each, so the caret goes from 8 to 20. After the undo
    // the text has just eight characters and its mark, and an offset of 20 kept from this search
    // would be outside it.
    EXPECT_TRUE(document.Run(ActionId::REPLACE_ALL, std::u16string(u"long")));
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    Find(u"a");
    EXPECT_TRUE(document.Run(ActionId::REPLACE_ALL, std::u16string(u"o")));
    EXPECT_EQ(document.GetText(), "o bonono\n");
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 8);
}

TEST_F(ReplaceAllTest, TheNewWordIsSelected) {
    document.builder.AddParagraph(u"a cat sat");
    document.Open();
    document.Select(2, 5);
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_SELECTED_WORD, std::u16string(u"tiger")));
    EXPECT_EQ(document.GetText(), "a tiger sat\n");
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetLow(), 2);
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetHigh(), 7);
}

TEST_F(ReplaceAllTest, AWholeCellStaysInItsRow) {
    document.builder.BeginTable(-1, {1000, 1000});
    document.builder.BeginRow();
    document.builder.AddCell(u"cat");
    document.builder.AddCell(u"dog");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    // Takes the word and the mark that ends its cell. The mark has to stay, or the cell would run
    // into the next one, so just the word is replaced.
    document.Select(0, 4);
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_SELECTED_WORD, std::u16string(u"tiger")));
    EXPECT_EQ(document.GetText(), "tiger\ndog\n\nend\n");
}

TEST_F(ReplaceAllTest, RowsAreNoPartOfAWord) {
    document.builder.AddParagraph(u"cat");
    document.builder.BeginTable(-1, {1000, 1000});
    // The first paragraph takes 0 to 3. The first row has "a" at 4, "b" at 6 and its own mark at
    // 8. The second has "a" at 9, the empty cell at 11 and its mark at 12.
    for (int row = 0; row < 2; ++row) {
        document.builder.BeginRow();
        document.builder.AddCell(u"a");
        document.builder.AddCell(row == 0 ? u"b" : u"");
        document.builder.EndRow();
    }
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    // Into the second row, up to the end of the first, and all of a cell with the empty one behind.
    for (const auto& [start, end] : {std::pair(1, 10), std::pair(1, 9), std::pair(9, 12)}) {
        document.Select(start, end);
        EXPECT_FALSE(document.RunReversibly(ActionId::REPLACE_SELECTED_WORD, std::u16string(u"x")));
    }
}

TEST_F(ReplaceAllTest, TabsAndLineFeedsAreMoreThanCharacters) {
    document.builder.AddParagraph(u"a beta b");
    document.Open();
    document.Select(0, 0);
    Find(u"beta");
    ASSERT_TRUE(document.RunReversibly(ActionId::REPLACE_ALL, std::u16string(u"A\tB\nC")));
    const qro_write::Story& body = *document.session.GetDocument()->GetMainStory();
    // The new text starts at 2, which puts the tab at 3 and the line break at 5. Both must be
    // nodes of their own type and not characters of a text run.
    EXPECT_EQ(GetNode(body, qro_text::NODE_NONE, 3, true)->GetNodeType(), qro_text::NODE_TAB);
    EXPECT_EQ(GetNode(body, qro_text::NODE_NONE, 5, true)->GetNodeType(),
              qro_text::NODE_LINE_BREAK);
}

// However the host writes it.
TEST_F(ReplaceAllTest, TheEndOfALineIsOneBreak) {
    const std::u16string text = u"A\r\nB";
    document.builder.AddParagraph(u"beta beta beta");
    document.Open();
    document.Select(0, 0);
    Find(u"beta");
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE, text, int{FindContext::FORWARD}));
    const std::string once = document.GetText();
    EXPECT_EQ(once.find('\r'), std::string::npos);
    // Just the length is compared: the dots stand for the break and the paragraph mark. The three
    // characters of "A.B" show that both characters of the line end became one.
    EXPECT_EQ(once.size(), std::string("A.B beta beta.").size());
    document.Select(0, 0);
    Find(u"beta");
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_ALL, text));
    // The first word was replaced before, and this command takes the other two. All three must
    // look alike, whichever command made them.
    EXPECT_EQ(document.GetText(), once.substr(0, 4) + once.substr(0, 4) + once.substr(0, 3) + "\n");
    document.Select(0, 3);
    EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_SELECTED_WORD, text));
    EXPECT_EQ(document.GetText().substr(0, 4), once.substr(0, 4));
    // The end of the selection counts the break once, too. With the text as the host wrote it,
    // this would be 4.
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->GetHigh(), 3);
}

// Half of it couldn't be taken back.
TEST_F(ReplaceAllTest, NothingIsReplacedWithoutMemoryForAll) {
    class SmallMemory : public qro_base::IMemoryChecker {
        // One copy of the long word below takes 100,000 bytes and would be allowed. Twenty of them
        // go over the limit, so the command has to ask for all of them before it changes the
        // first.
        bool CanAlloc(size_t bytes) override { return bytes < 1000000; }
    };
    for (int count = 0; count < 20; ++count)
        document.builder.AddParagraph(u"a cat");
    document.Open();
    document.Select(0, 0);
    Find(u"cat");
    const std::string before = document.GetText();
    document.interface.notifier.Take();
    qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    environment.SetMemoryChecker(new SmallMemory);
    EXPECT_FALSE(document.Run(ActionId::REPLACE_ALL, std::u16string(50000, u'x')));
    const std::vector<HostEvent> events = document.interface.notifier.Take();
    EXPECT_EQ(std::ranges::count(events, EventCode::MEMORY_SHORT, &HostEvent::code), 1);
    EXPECT_EQ(document.GetText(), before);
    // The refused command left the matches in place, so a short word can be used without searching
    // again.
    EXPECT_TRUE(document.Run(ActionId::REPLACE_ALL, std::u16string(u"tiger")));
    // The environment is shared, so the limit would otherwise reach the tests that run after this
    // one. The checks after the limit is set are EXPECT and not ASSERT, so a failed one doesn't
    // skip this line.
    environment.SetMemoryChecker(new qro_ni::NativeMemoryChecker);
}

TEST_F(ReplaceAllTest, HiddenWordsAreNoMatches) {
    qro_text::RunFormat hidden;
    hidden.SetVanish(true);
    document.builder.BeginParagraph();
    document.builder.AddText(u"word ");
    document.builder.AddText(u"word ", document.builder.Add(hidden));
    document.builder.AddText(u"word");
    document.builder.EndParagraph();
    document.Open();
    document.Select(0, 0);
    Find(u"word");
    ASSERT_NE(document.session.GetFindContext(), nullptr);
    // The hidden word is the middle one of three, so the search has to go on past it to find the
    // last.
    EXPECT_EQ(document.session.GetFindContext()->GetTotal(), 2);
}

}  // namespace
