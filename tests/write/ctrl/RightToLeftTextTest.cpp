/*
 * Edits short texts that mix Hebrew, Latin words and numbers, and checks in which direction the
 * pieces end up running. A test fills a document through its builder, opens it, and then types,
 * pastes, replaces or undoes through the session. Results are read in two ways: from the layout,
 * which gives the place of a character on the page, and from the format of the run at an offset,
 * written as 'l' for a run marked right to left and 'r' for the rest. What goes into the builder
 * has to be there before Open, and the clipboard path is set globally for the duration of a test.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>

#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "support/EditedDocument.h"
#include "support/TemporaryFolder.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/readers/VisitParagraphs.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Tabs.h"

// Hebrew text that comes into a document in any way, as its readers expect it.

using namespace qro_write_ctrl;

namespace {

// The helpers take the document as an argument, so one test can open a fresh one per case. The
// fixture itself holds the folder that the clipboard path points to.
class RightToLeftTextTest : public testing::Test {
protected:
    using Document = test_support::EditedDocument;

    // The folder is a member and so exists before this body runs. The slash at the end makes the
    // path a prefix to which file names can be appended.
    RightToLeftTextTest() {
        qro_base::Environment::GetInstance()->SetClipboardPath(
            new std::string(folder_.GetPath() + "/"));
    }
    // The environment is a single instance that outlives the test, so the path is taken back here.
    // That happens before the folder goes, since members are destroyed after this body.
    ~RightToLeftTextTest() override {
        qro_base::Environment::GetInstance()->SetClipboardPath(nullptr);
    }

    // Start and end are the same position, so nothing is replaced and the text goes in at the
    // caret. Since the caret is read anew from the selection at each call, letters typed one after
    // another follow each other only because the command moves the selection along. There has to
    // be a focus range, as it is dereferenced unchecked.
    static bool Type(Document& document, const std::u16string& text) {
        const int caret = document.session.GetSelection().GetFocusRange()->start;
        return document.Run(ActionId::REPLACE_TEXT, caret, caret, text,
                            static_cast<int>(text.size()), 0, false, true);
    }
    static bool Paste(Document& document, const std::u16string& text) {
        const int source = PasteContents::PLAIN_TEXT;
        return document.RunReversibly(ActionId::PASTE_CONTENTS, &source, text,
                                      static_cast<int>(text.size()));
    }
    // Page contents come in through a file below the clipboard path instead of through an
    // argument, which is why this helper needs the folder and isn't static.
    bool PastePage(Document& document, const std::string& page) const {
        const int source = PasteContents::HTML_FILE;
        std::filesystem::create_directories(folder_.GetPath("clipData"));
        // The stream is a temporary that closes at the end of this statement, so the page is
        // completely written before the paste command runs.
        std::ofstream(folder_.GetPath("clipData/clip_html.html")) << page;
        return document.RunReversibly(ActionId::PASTE_CONTENTS, &source);
    }

    // The words of the first paragraph from left to right, by the place between their first two
    // characters. Words in between that are shorter aren't looked for.
    static std::string GetShownWords(Document& document) {
        const std::u16string text = qro_base::ToUtf16(document.GetText());
        // Keyed by the horizontal place, the map sorts the words from left to right by itself. Two
        // words at the same place would overwrite each other, so this suits text that stands on
        // one line.
        std::map<float, std::u16string> words;
        size_t start = 0;
        while (start < text.size()) {
            // Without a further blank or line end, the search gives npos, which the minimum turns
            // into the length of the text. The last word is then still handled and the loop ends.
            const size_t end = std::min(text.find_first_of(u" \n", start), text.size());
            // A word of one character has no place between two of its own characters. For "ab c",
            // start 0 and end 2 are asked about, while start 3 and end 4 are skipped.
            if (end > start + 1) {
                // At the edge of a word, where directions may change, a position can belong to
                // either side. One character further in, it lies clearly inside the word.
                M2VParam query(document.session, -1, static_cast<int>(start) + 1, true);
                document.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0,
                                                                                     true);
                EXPECT_TRUE(query.IsSuccess());
                words[query.caretRect.x] = text.substr(start, end - start);
            }
            start = end + 1;
        }
        std::u16string shown;
        // A blank follows the last word too, so expected texts end with one.
        for (const auto& [x, word] : words)
            shown += word + u' ';
        return qro_base::ToUtf8(shown);
    }

    const test_support::TemporaryFolder folder_;
};

TEST_F(RightToLeftTextTest, WordsStandInTheirOrder) {
    // The number stands between Hebrew words, so it has to keep its place in the sentence when
    // that is read from the right: the word after it appears on its left.
    const std::u16string text = u"שלום 2024 עולם טוב";
    const struct {
        const char* name;
        std::u16string file;
        std::function<bool(Document&)> make;
    } cases[] = {
        {"in a file that doesn't mark it", text, [](Document&) { return true; }},
        {"typed", u"",
         [&](Document& document) {
             // The braces make a string of one letter, so the text arrives as 18 separate
             // commands, and the direction has to be right without knowing what comes next.
             return std::ranges::all_of(
                 text, [&document](char16_t letter) { return Type(document, {letter}); });
         }},
        {"pasted", u"", [&](Document& document) { return Paste(document, text); }},
        {"pasted from a page", u"",
         [&](Document& document) {
             // The bold part is the first ten characters, up to and including the blank behind
             // 2024. The change of tags thus falls between the number and the next word, which
             // must not upset their order.
             return PastePage(document, "<meta charset=utf-8><b>" +
                                            qro_base::ToUtf8(text.substr(0, 10)) + "</b>" +
                                            qro_base::ToUtf8(text.substr(10)));
         }},
        {"replaced", u"cat",
         [&](Document& document) {
             document.Run(ActionId::FIND, std::u16string(u"cat"), true, false, 0);
             return document.RunReversibly(ActionId::REPLACE_ALL, text);
         }},
    };
    for (const auto& [name, file, make] : cases) {
        SCOPED_TRACE(name);
        Document document;
        document.builder.AddParagraph(file);
        document.Open();
        EXPECT_TRUE(make(document));
        EXPECT_EQ(GetShownWords(document), "טוב עולם 2024 שלום ");
    }
}

// A blank on the wrong side of its word joins that with the next one.
TEST_F(RightToLeftTextTest, BlanksStandBetweenTheirWords) {
    // Blanks and punctuation between words of the same direction go with those, and otherwise with
    // the paragraph. In "ab (cd אב)" in a paragraph from the right, "ab" and "cd" give "rr" each,
    // but the blank and the bracket between them give "ll". That is because the brackets hold a
    // Hebrew word, whereas "(Pro)" behind "iPhone 15" stays "r" throughout.
    const struct {
        std::u16string text;
        bool rightToLeft;
        std::string expected;  // which letters run to the left
    } cases[] = {
        {u"the שלום, or peace", false, "rrrrllllrrrrrrrrrr"},
        {u"שלום iPhone שלי", true, "lllllrrrrrrllll"},
        {u"שלום עולם (2) טוב", false, "lllllllllllllllll"},
        {u"אני ב-Word.", true, "llllllrrrrl"},
        {u"iPhone 15 (Pro) שלי", true, "rrrrrrrrrrrrrrrllll"},
        {u"(אולם B)", false, "rllllrrr"},
        {u"אב (גד B) הו", false, "llrrllrrrrll"},
        {u"ab (cd אב)", true, "rrllrrllll"},
    };
    for (const bool isPasted : {false, true}) {
        for (const auto& [text, rightToLeft, expected] : cases) {
            SCOPED_TRACE(qro_base::ToUtf8(text) + (isPasted ? " pasted" : " typed"));
            Document document;
            qro_text::ParagraphFormat format;
            format.SetBidi(rightToLeft);
            document.builder.AddParagraph(u"", document.builder.Add(format));
            document.Open();
            // The caret gets its format context before the first letter, since the empty paragraph
            // already has a direction that the typing must take into account.
            document.session.GetFormatContext().Refresh(*document.session.GetDocument(),
                                                        document.session.GetSelection());
            const std::string before = document.Describe();
            if (isPasted) {
                EXPECT_TRUE(Paste(document, text));
            } else {
                for (const char16_t letter : text)
                    EXPECT_TRUE(Type(document, {letter}));
                const std::string after = document.Describe();
                // Typing may also change the marks of earlier letters, so the number of steps is
                // taken from the undo manager and not from the length of the text. Undoing them in
                // one command has to restore the empty paragraph, and redoing them the same
                // description as before.
                const int steps = document.session.GetUndoManager().GetUndoCount();
                EXPECT_TRUE(document.Run(ActionId::UNDO, steps, true));
                EXPECT_EQ(document.Describe(), before);
                EXPECT_TRUE(document.Run(ActionId::REDO, steps, true));
                EXPECT_EQ(document.Describe(), after);
            }
            std::string directions;
            // The paragraph mark behind the text is left out, so there is one letter in the result
            // for each character.
            for (int offset = 0; offset < static_cast<int>(text.size()); ++offset) {
                const int run = GetNode(*document.session.GetDocument()->GetMainStory(),
                                        qro_text::NODE_NONE, offset, true)
                                    ->GetFormatIndex();
                const auto& formats =
                    document.session.GetDocument()->GetFormatManager().GetRunFormats();
                // A negative index means a run without a format of its own. It can't be looked up,
                // and counts as running from the left.
                directions += run >= 0 && formats.Get(run)->GetRtl() ? 'l' : 'r';
            }
            EXPECT_EQ(directions, expected);
        }
    }
}

// Some programs mark a run as a whole, also the Latin words in it.
TEST_F(RightToLeftTextTest, LettersFollowTheWordThatTheyComeInto) {
    for (const bool rightToLeft : {false, true}) {
        SCOPED_TRACE(rightToLeft);
        Document document;
        qro_text::RunFormat marked;
        marked.SetRtl(true);
        qro_text::ParagraphFormat format;
        format.SetBidi(rightToLeft);
        document.builder.AddParagraph(u"טוב industrial", document.builder.Add(format),
                                      document.builder.Add(marked));
        document.Open();
        // The carets hit the beginning, the inside and the end of the word, and each allows for
        // the letters already added. The word starts at 4; after one "x", 7 lies between "n" and
        // "d"; after two, the text has 16 characters and 16 is its end.
        for (const int caret : {4, 7, 16}) {
            document.Select(caret, caret);
            document.session.GetFormatContext().Refresh(*document.session.GetDocument(),
                                                        document.session.GetSelection());
            EXPECT_TRUE(Type(document, u"x"));
        }
        EXPECT_EQ(document.GetText(), "טוב xinxdustrialx\n");
        const auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
        // The word now has 13 letters, at offsets 4 to 16. The new ones must share the mark of the
        // old ones, although they are Latin, or the word would fall into pieces that are shown in
        // the wrong order.
        for (int offset = 4; offset < 17; ++offset) {
            const int run = GetNode(*document.session.GetDocument()->GetMainStory(),
                                    qro_text::NODE_NONE, offset, true)
                                ->GetFormatIndex();
            EXPECT_TRUE(formats.Get(run)->GetRtl()) << offset;
        }
    }
}

// A word touches the number behind it until the blank comes.
TEST_F(RightToLeftTextTest, WordsInFrontOfNumbersStandInTheirOrder) {
    // The added text ends with a blank, so while its last word is typed it is joined to the
    // number, as in "Service5551". Only the final letter separates the two, and what was decided
    // before has to hold or be put right then.
    const struct {
        std::u16string text;
        bool rightToLeft;
        int caret;
        std::u16string added;
        std::string expected;
    } cases[] = {
        {u"שלום 5551 טוב", true, 5, u"Siemens AG Service ", "טוב Siemens AG Service 5551 שלום "},
        {u"price 2024 now", false, 6, u"שלום עולם טוב ", "price 2024 טוב עולם שלום now "},
    };
    for (const auto& [text, rightToLeft, caret, added, expected] : cases) {
        SCOPED_TRACE(expected);
        Document document;
        qro_text::ParagraphFormat format;
        format.SetBidi(rightToLeft);
        document.builder.AddParagraph(u"", document.builder.Add(format));
        document.Open();
        for (const char16_t letter : text)
            EXPECT_TRUE(Type(document, {letter}));
        document.Select(caret, caret);
        document.session.GetFormatContext().Refresh(*document.session.GetDocument(),
                                                    document.session.GetSelection());
        for (const char16_t letter : added)
            EXPECT_TRUE(Type(document, {letter}));
        // In the second case the number follows Hebrew words and so stands on their left, although
        // the paragraph runs from the left: "price", then 2024, then the three words from right to
        // left, then "now".
        EXPECT_EQ(GetShownWords(document), expected);
        // The blank in front of the number runs from the left, and so stands beside it.
        const int blank = caret + static_cast<int>(added.size()) - 1;
        const int run = GetNode(*document.session.GetDocument()->GetMainStory(),
                                qro_text::NODE_NONE, blank, true)
                            ->GetFormatIndex();
        const auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
        EXPECT_FALSE(run >= 0 && formats.Get(run)->GetRtl());
    }
}

// Numbers, blanks and brackets were marked as the words wanted that stood there before.
TEST_F(RightToLeftTextTest, WhatFollowsAChangedWordStandsAsIfTypedAtOnce) {
    // The text is how the paragraph must read in the end. At first, the part of it given by start
    // and size is replaced by the old text. With 13, 2 and "מילה", the paragraph starts as "iPhone
    // מילה Pro" and the word then gives way to "15". An empty old text means that something is
    // only inserted, and a size of 0 that something is only removed.
    const struct {
        std::u16string text;
        bool rightToLeft;
        size_t start;  // of the word that comes last
        size_t size;
        std::u16string old;  // what stands there at first
    } cases[] = {
        {u"קניתי iPhone 15 Pro (256 GB) היום", true, 6, 7, u""},
        {u"קניתי iPhone 15 Pro (256 GB) היום", true, 13, 6, u"מילה"},
        {u"קניתי iPhone 15 Pro (256 GB) היום", true, 13, 2, u"מילה"},
        {u"Dear Mr. Smith (CEO), see שלום", true, 0, 15, u""},
        {u"Ordered 25 × צעצוע (גדול), price 12", false, 0, 7, u"מילה"},
        {u"The ratio 31 [see 4.2.1] – תוצאות טובות", true, 0, 18, u""},
        {u"We meet on 24 12 2026 (Thursday)", false, 11, 0, u"יום "},
        {u"עם John Smith (Siemens AG) במשרד", true, 14, 0, u"מילה "},
        {u"עם John Smith (Siemens AG) במשרד", true, 23, 0, u"מילה "},
        {u"קניתי iPhone 15 Pro (256 GB) היום", true, 20, 4, u"מילה"},
        {u"Rooms 12 - 14, קומה 3, building", false, 9, 1, u"מילה"},
    };
    const auto write = [](Document& document, const std::u16string& text, bool isPasted) {
        document.session.GetFormatContext().Refresh(*document.session.GetDocument(),
                                                    document.session.GetSelection());
        if (isPasted)
            return Paste(document, text);
        return std::ranges::all_of(
            text, [&document](char16_t letter) { return Type(document, {letter}); });
    };
    for (const auto& [text, rightToLeft, start, size, old] : cases) {
        std::string expected;
        // Way 0 writes the final text in one go and has to come first, as its result is what the
        // others are compared with. Way 1 deletes and types, way 2 cuts and pastes, and way 3
        // replaces the old text with the new in a single command.
        for (const int way : {0, 1, 2, 3}) {
            SCOPED_TRACE(qro_base::ToUtf8(text) + (way == 2   ? " with the clipboard"
                                                   : way == 3 ? " corrected by the keyboard"
                                                              : ""));
            const bool isAtOnce = way == 0;
            const bool usesClipboard = way == 2;
            // A correction needs something to replace and something to put there. Where either is
            // empty, way 3 takes the same path as way 1.
            const bool isCorrected = way == 3 && !old.empty() && size > 0;
            Document document;
            qro_text::ParagraphFormat format;
            format.SetBidi(rightToLeft);
            document.builder.AddParagraph(u"", document.builder.Add(format));
            document.Open();
            std::u16string first = text;
            if (!isAtOnce)
                first.replace(start, size, old);
            EXPECT_TRUE(write(document, first, false));
            const std::string before = document.Describe();
            // Counted after the first text is written, so that the undo further down takes back
            // the change alone and arrives at the description taken just before.
            const int steps = document.session.GetUndoManager().GetUndoCount();
            const auto place = static_cast<int>(start);
            const int end = place + static_cast<int>(old.size());
            // Cutting works on the selection and gets no range, and typing reads its caret from
            // there, so the old text is selected whichever way follows. Without an old text, this
            // merely puts the caret at the start.
            if (!isAtOnce)
                document.Select(place, end);
            if (isCorrected) {
                EXPECT_TRUE(document.Run(ActionId::REPLACE_TEXT, place, end,
                                         text.substr(start, size), static_cast<int>(size), 0, false,
                                         true));
            } else if (!isAtOnce && !old.empty()) {
                if (usesClipboard)
                    document.Run(ActionId::CUT_CONTENTS);
                else
                    document.Run(ActionId::REPLACE_TEXT, place, end, std::u16string(), 0, 0, false,
                                 true);
            }
            // A correction has already brought in the new text, and with a size of 0 there is none
            // to add.
            if (!isAtOnce && !isCorrected && size > 0)
                EXPECT_TRUE(write(document, text.substr(start, size), usesClipboard));
            EXPECT_EQ(document.GetText(), qro_base::ToUtf8(text) + "\n");
            // The order on the page is compared and not the marks, since different marks may lead
            // to the same picture.
            const std::string shown = GetShownWords(document);
            if (isAtOnce)
                expected = shown;
            EXPECT_EQ(shown, expected);
            const int added = document.session.GetUndoManager().GetUndoCount() - steps;
            // Nothing is changed after the first text in way 0, so there is no step to undo.
            if (added > 0)
                EXPECT_TRUE(document.Run(ActionId::UNDO, added, true));
            EXPECT_EQ(document.Describe(), before);
        }
    }
}

// Other programs mark numbers from the left, or a text as a whole.
TEST_F(RightToLeftTextTest, CorrectionsKeepTheMarksBesideThem) {
    // The new word must be as long as the old one, as its size also gives the end of the range and
    // the marks are compared by offset. Numbers stay "r" together with the signs beside them: 12
    // in the date becomes 45 without a change of marks. A Latin word replaced as a whole turns to
    // "r" even in a text marked "l" throughout, while its neighbours keep their marks.
    const struct {
        std::u16string text;
        std::string marks;  // which letters run to the left
        size_t start;       // of the word that is corrected
        std::u16string word;
        std::string expected;
    } cases[] = {
        {u"ב-12.3.2026 טוב", "llrrrrrrrrrllll", 2, u"45", "llrrrrrrrrrllll"},
        {u"טוב 12:30", "llllrrrrr", 4, u"08", "llllrrrrr"},
        {u"טוב $45 או", "llllrrrlll", 5, u"60", "llllrrrlll"},
        {u"טוב 45% או", "llllrrrlll", 4, u"60", "llllrrrlll"},
        {u"טוב Ali Khan או", "lllllllllllllll", 8, u"Omer", "llllllllrrrrlll"},
        {u"טוב Ali Khan או", "lllllllllllllll", 4, u"Eve", "llllrrrllllllll"},
    };
    for (const auto& [text, marks, start, word, expected] : cases) {
        SCOPED_TRACE(qro_base::ToUtf8(text));
        Document document;
        qro_text::ParagraphFormat format;
        format.SetBidi(true);
        qro_text::RunFormat marked;
        marked.SetRtl(true);
        const int leftward = document.builder.Add(marked);
        document.builder.BeginParagraph(document.builder.Add(format));
        // Characters are added one at a time so that the marks can change at any offset. The index
        // -1 stands for text without a format, which reads back as "r".
        for (size_t index = 0; index < text.size(); ++index)
            document.builder.AddText(text.substr(index, 1), marks[index] == 'l' ? leftward : -1);
        document.builder.EndParagraph();
        document.Open();
        const auto place = static_cast<int>(start);
        const auto size = static_cast<int>(word.size());
        EXPECT_TRUE(document.RunReversibly(ActionId::REPLACE_TEXT, place, place + size, word, size,
                                           0, false, true));
        std::string directions;
        const auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
        for (int offset = 0; offset < static_cast<int>(text.size()); ++offset) {
            const int run = GetNode(*document.session.GetDocument()->GetMainStory(),
                                    qro_text::NODE_NONE, offset, true)
                                ->GetFormatIndex();
            directions += run >= 0 && formats.Get(run)->GetRtl() ? 'l' : 'r';
        }
        EXPECT_EQ(directions, expected);
    }
}

// Many programs mark nothing. A date of which only half is marked would show its end first.
TEST_F(RightToLeftTextTest, NumbersGoOnAsTheyBegan) {
    for (const bool rightToLeft : {false, true}) {
        SCOPED_TRACE(rightToLeft);
        Document document;
        qro_text::ParagraphFormat format;
        format.SetBidi(rightToLeft);
        document.builder.AddParagraph(u"טוב 13 טוב", document.builder.Add(format));
        document.Open();
        // Offset 6 is right behind 13, before the blank, so the typing continues the number.
        document.Select(6, 6);
        document.session.GetFormatContext().Refresh(*document.session.GetDocument(),
                                                    document.session.GetSelection());
        // A view leaves out the null character at the end of the literal, which a loop over the
        // bare array would type as well.
        for (const char16_t letter : std::u16string_view(u".4.2027%"))
            EXPECT_TRUE(Type(document, {letter}));
        EXPECT_EQ(document.GetText(), "טוב 13.4.2027% טוב\n");
        const auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
        // The number fills offsets 4 to 13 once the eight characters are in. Old and new ones
        // alike must stay unmarked, also where the paragraph runs from the right.
        for (int offset = 4; offset < 14; ++offset) {
            const int run = GetNode(*document.session.GetDocument()->GetMainStory(),
                                    qro_text::NODE_NONE, offset, true)
                                ->GetFormatIndex();
            EXPECT_FALSE(run >= 0 && formats.Get(run)->GetRtl()) << offset;
        }
    }
}

TEST_F(RightToLeftTextTest, PunctuationBetweenWordsGoesWithThem) {
    Document document;
    qro_text::ParagraphFormat format;
    format.SetBidi(true);
    document.builder.AddParagraph(u"Word Excel", document.builder.Add(format));
    document.Open();
    // The comma comes between "Word" and the blank. With Latin words on both sides it has to run
    // from the left, although the paragraph doesn't; at the end of a paragraph, as behind "ב-Word"
    // above, the dot follows the paragraph instead.
    document.Select(4, 4);
    document.session.GetFormatContext().Refresh(*document.session.GetDocument(),
                                                document.session.GetSelection());
    EXPECT_TRUE(Type(document, u","));
    EXPECT_EQ(document.GetText(), "Word, Excel\n");
    const int run =
        GetNode(*document.session.GetDocument()->GetMainStory(), qro_text::NODE_NONE, 4, true)
            ->GetFormatIndex();
    const auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
    EXPECT_FALSE(run >= 0 && formats.Get(run)->GetRtl());
}

// Each paragraph of a story: whether it runs from right to left, and is centred.
std::string describeParagraphs(test_support::EditedDocument& document, int storyId) {
    // The result has one group per paragraph, each closed by a blank, so it shows their number
    // too: "lc lc lc " is three centred paragraphs from the right.
    std::string looks;
    qro_write::Document& model = *document.session.GetDocument();
    const auto size = static_cast<int>(model.GetStory(storyId)->GetRootNode()->GetSize());
    visitParagraphs(
        model, storyId, 0, size,
        [&looks](ParagraphFormatReader& reader, const qro_text::ParagraphNode&) {
            const auto& format = reader.GetParagraphResolver();
            looks += format.IsBidi() ? 'l' : 'r';
            looks += format.GetAlign(format.IsBidi()) == qro_common::JCValue::CENTER ? "c " : " ";
            // Returning false lets the visit go on to the next paragraph.
            return false;
        });
    return looks;
}

TEST_F(RightToLeftTextTest, WhatIsAddedRunsAsTheTextThere) {
    for (const bool rightToLeft : {true, false}) {
        SCOPED_TRACE(rightToLeft);
        Document document;
        qro_text::ParagraphFormat format;
        format.SetBidi(rightToLeft);
        format.SetLogicalAlign(qro_common::JCValue::CENTER);
        document.builder.AddParagraph(u"טוב", document.builder.Add(format));
        document.Open();
        document.Select(3, 3);
        // Two line breaks make three paragraphs out of one, the first of which still begins with
        // the old word. The new ones have to take over both direction and centring.
        EXPECT_TRUE(Paste(document, u"א\nב\nג"));
        const int body = document.session.GetDocument()->GetMainStory()->GetId();
        EXPECT_EQ(describeParagraphs(document, body), rightToLeft ? "lc lc lc " : "rc rc rc ");
        EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_FOOTNOTE));
        // Inserting a footnote moves the selection into it, which is how its story is found. The
        // note takes the direction of the paragraph but not its centring, hence no "c" below.
        const int note = document.session.GetSelection().GetFocusRange()->storyId;
        EXPECT_NE(note, body);
        EXPECT_EQ(describeParagraphs(document, note), rightToLeft ? "l " : "r ");
    }
}

TEST_F(RightToLeftTextTest, PunctuationBetweenTagsGoesWithTheWords) {
    Document document;
    document.builder.AddParagraph(u"");
    document.Open();
    EXPECT_TRUE(PastePage(document,
                          "<meta charset=utf-8><p dir=rtl><b>Windows,</b> <i>Word</i> "
                          "טוב</p>"));
    const auto& formats = document.session.GetDocument()->GetFormatManager().GetRunFormats();
    const std::string directions = [&] {
        std::string found;
        // These are the "W" of "Windows", its comma, the blank between the tags, the "W" of "Word"
        // and the first Hebrew letter. The comma and blank lie between Latin words in different
        // tags, and must still join them in a paragraph from the right.
        for (const int offset : {0, 7, 8, 9, 14}) {
            const int run = GetNode(*document.session.GetDocument()->GetMainStory(),
                                    qro_text::NODE_NONE, offset, true)
                                ->GetFormatIndex();
            found += run >= 0 && formats.Get(run)->GetRtl() ? 'l' : 'r';
        }
        return found;
    }();
    EXPECT_EQ(directions, "rrrrl");
}

// Dates and years are written like this.
TEST_F(RightToLeftTextTest, LinesEndBehindAHyphen) {
    constexpr std::u16string_view TEXT = u"זה משפט ארוך על השנה שבה קרה הדבר ב-1234";
    constexpr int COUNT = 30;
    constexpr int STEP = 100;
    constexpr float LOWER = 100;  // than fonts of one line make a caret stand
    Document document;
    qro_text::RunFormat run;
    run.SetRtl(true);
    for (int index = 0; index < COUNT; ++index) {
        qro_text::ParagraphFormat format;
        format.SetBidi(true);
        // The indent grows from 6000 to 8900, so the lines get narrower step by step and, in some
        // of the paragraphs, the end of the line comes between the hyphen and the number. This
        // avoids relying on exact font widths.
        format.SetLeft(6000 + index * STEP);
        document.builder.AddParagraph(TEXT, document.builder.Add(format),
                                      document.builder.Add(run));
    }
    document.Open();
    const auto findLine = [&document](int position) {
        M2VParam query(document.session, -1, position, true);
        document.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0, true);
        return query.caretRect.y;
    };
    const auto hyphen = static_cast<int>(TEXT.find(u'-'));
    int endCount = 0;
    for (int index = 0; index < COUNT; ++index) {
        SCOPED_TRACE(index);
        // A paragraph takes up its text and one more position for its mark. With 40 characters and
        // the hyphen at 35, the one in paragraph 2 is at 2 * 41 + 35 = 117.
        const int place = index * (static_cast<int>(TEXT.size()) + 1) + hyphen;
        // The hyphen must stay on the line of the letter in front of it.
        EXPECT_NEAR(findLine(place), findLine(place - 1), LOWER);
        // Two positions on lies between the first two digits, which belongs clearly to the line of
        // the number. Right behind the hyphen, the caret could stand on either line.
        endCount += findLine(place + 2) > findLine(place) + LOWER;
    }
    // If no paragraph broke there, the checks in the loop would pass without having tested a
    // break.
    EXPECT_GT(endCount, 0);
}

// As in contents tables: numbers and words of other scripts are texts of their own.
TEST_F(RightToLeftTextTest, TabsAlignTextInAnyDirection) {
    using qro_write::TabValue;
    constexpr int STOP = 6000;
    constexpr float ROUNDING = 2;
    // With a right tab, the end of the text behind it meets the stop, so the positions given are
    // the ends: "פרק", the tab and "12" make 6.
    const struct {
        std::u16string text;
        bool rightToLeft;
        TabValue::ALIGN alignment;
        int atStop;  // the position that the stop aligns
    } cases[] = {
        {u"פרק\t12", true, TabValue::RIGHT, 6},
        {u"פרק\tעמוד 12", true, TabValue::RIGHT, 11},
        {u"Name\tשלום", false, TabValue::RIGHT, 9},
    };
    for (const auto& [text, rightToLeft, alignment, atStop] : cases) {
        SCOPED_TRACE(qro_base::ToUtf8(text));
        Document document;
        qro_write::Tabs tabs;
        tabs.AddTab({alignment, STOP, TabValue::DOT});
        qro_text::ParagraphFormat format;
        format.SetBidi(rightToLeft);
        // The format holds only an index, so the tabs have to be registered with the document
        // first.
        format.SetTabsIndex(
            document.session.GetDocument()->GetFormatManager().GetTabs().Register(tabs));
        document.builder.AddParagraph(text, document.builder.Add(format));
        document.Open();
        const auto findX = [&document](int position) {
            M2VParam query(document.session, -1, position, true);
            document.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0, true);
            return query.caretRect.x;
        };
        // In a paragraph from the right, the text starts at the right edge and the stop lies at a
        // smaller x. The absolute distance from the start fits both directions.
        EXPECT_NEAR(std::abs(findX(atStop) - findX(0)), STOP, ROUNDING);
    }
}

}  // namespace
