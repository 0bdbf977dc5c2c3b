/*
 * Builds small documents whose sections carry headers and footers, edits them, and checks that the
 * pages which are left still show what they showed. SectionHeadersDocument turns a list of parts
 * into sections, lays them out and writes the pages as text such as "1[One]p", so a test can
 * compare plain strings. Edits run as actions on the session, at positions found by searching for
 * words. The later tests carry sections to another document through a clipboard folder, which is
 * set before they copy.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "base/environment/Environment.h"
#include "support/EditedDocument.h"
#include "support/TemporaryFolder.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/edits/ShownHeaders.h"
#include "write/ctrl/layout/pages/HeaderFooterChoice.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/session/Relayout.h"
#include "write/model/Story.h"
#include "write/model/nodes/SectionNode.h"

using namespace qro_write_ctrl;
using qro_write::SectionProperties;

namespace {

// Each section has a page with a word. A header is linked to that of the section before, unless it
// is given.
struct Part {
    const char16_t* word;
    // Null and an empty text differ: null gives the section no story, so it shows that of the
    // section before, while u"" would give it an empty header of its own.
    const char16_t* header = nullptr;
    const char16_t* footer = nullptr;
};

struct SectionHeadersDocument : test_support::EditedDocument {
    using EditedDocument::Open;
    // The first part sets the properties of the section that is already there; later parts begin
    // new ones. The first is told by its address, which works because the loop takes the parts by
    // reference and not as copies.
    void Open(const std::vector<Part>& parts) {
        for (const Part& part : parts) {
            SectionProperties section;
            section.SetDefaultHeader(AddStory(qro_text::NODE_HEADER, part.header));
            section.SetDefaultFooter(AddStory(qro_text::NODE_FOOTER, part.footer));
            if (&part == &parts.front())
                builder.SetSectionProperties(section);
            else
                builder.BeginSection(section);
            builder.AddParagraph(part.word);
        }
        EditedDocument::Open();
    }

    // The words on each page between its header and its footer.
    std::vector<std::string> GetPageList() {
        Run(ActionId::LAYOUT, false, 0);
        const PageFlowLayout& pages = *session.GetDocumentView()->GetPageFlowLayout();
        std::vector<std::string> all;
        for (int index = 0; index < pages.GetChildCount(); ++index) {
            const PageLayout& page = *pages.GetPage(index);
            all.push_back(GetWords(page.GetHeaderInfo()) + "[" +
                          Join(GetText().substr(page.GetPos(), page.GetSize())) + "]" +
                          GetWords(page.GetFooterInfo()));
        }
        return all;
    }
    std::string GetPages() {
        std::string all;
        for (const std::string& page : GetPageList())
            all += page + " ";
        return all;
    }

    bool Paste(PasteContents::Source from) {
        const int source = from;
        return RunReversibly(ActionId::PASTE_CONTENTS, &source);
    }
    // The id of what a section shows.
    int GetHeader(int section) {
        return findHeaderFooter(*session.GetDocument(), section,
                                &SectionProperties::GetDefaultHeader);
    }

    int CountSections() {
        return session.GetDocument()->GetMainStory()->GetRootNode()->GetChildCount();
    }

    // An empty word stands for the place before the last mark, so "One\nTwo\n" gives 7. Otherwise
    // the first match counts, so the words of a document have to differ. A missing word gives -1.
    int Find(const std::string& word) {
        return word.empty() ? static_cast<int>(GetText().size()) - 1
                            : static_cast<int>(GetText().find(word));
    }

private:
    int AddStory(int type, const char16_t* text) {
        return text ? builder.AddStory(type, text).GetId() : -1;
    }
    std::string GetWords(const PageLayout::HeaderFooterInfo* info) {
        return info ? Join(GetText(info->GetStoryId())) : "";
    }
    // Takes a copy, so it can erase in place. Without line ends, a page with the paragraphs "a"
    // and "b" reads "ab".
    static std::string Join(std::string lines) {
        std::erase(lines, '\n');
        return lines;
    }
};

// The last three sections show the header and footer of the first through their links, so removing
// the cover would take them away unless they were handed on.
const std::vector<Part> REPORT = {{u"Cover", u"ACME", u"bank"}, {u"Two"}, {u"Three"}, {u"Four"}};
const std::vector<Part> CLEAN_COVER = {
    {u"Cover"}, {u"Two", u"ACME", u"bank"}, {u"Three"}, {u"Four"}};
const std::vector<Part> BOOK = {{u"One", u"1", u"p"}, {u"Two", u"2"}, {u"Three", u"3"}, {u"Four"},
                                {u"Five", u"5"},      {u"Six"}};

// Deletes ranges that hold section breaks. A section that is left may have been linked to one that
// is gone: in BOOK, Four has no header of its own, so when Two and Three go, it must still show 3
// and not fall back to the 1 of One.
TEST(SectionHeadersTest, StayWhenSectionsBeforeThemGo) {
    const struct {
        const char* name;
        const std::vector<Part>& parts;
        std::string from;  // the words at the edges of what goes; none for the document's end
        std::string to;
        int shift;  // of both edges
        // Null deletes the selection, whereas an empty text still goes through REPLACE_TEXT, with
        // nothing to put in.
        const char16_t* typed;
        std::string expected;
    } cases[] = {
        {"a cover", REPORT, "Cover", "Two", 0, nullptr,
         "ACME[Two]bank ACME[Three]bank ACME[Four]bank "},
        {"a cover that is typed over", REPORT, "Cover", "Two", 0, u"X",
         "ACME[X]bank ACME[Two]bank ACME[Three]bank ACME[Four]bank "},
        {"a break behind a clean cover", CLEAN_COVER, "", "Two", 0, u"",
         "ACME[CoverTwo]bank ACME[Three]bank ACME[Four]bank "},
        {"several chapters", BOOK, "Two", "Four", 0, nullptr, "1[One]p 3[Four]p 5[Five]p 5[Six]p "},
        {"parts of chapters", BOOK, "One", "Three", 1, nullptr,
         "1[Ohree]p 3[Four]p 5[Five]p 5[Six]p "},
        {"parts of chapters that are typed over", BOOK, "One", "Three", 1, u"-",
         "1[O-hree]p 3[Four]p 5[Five]p 5[Six]p "},
        {"the start of a chapter", BOOK, "Two", "our", 0, nullptr,
         "1[One]p 3[our]p 5[Five]p 5[Six]p "},
        {"the last chapters", BOOK, "Five", "", -1, nullptr, "1[One]p 2[Two]p 3[Three]p 3[Four]p "},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        SectionHeadersDocument document;
        document.Open(test.parts);
        // For "parts of chapters", One is at 0 and Three at 8, so a shift of 1 removes 1 to 9 and
        // leaves "Ohree". For "the last chapters" the shift of -1 applies to the start alone: 18
        // to 27 goes, which takes the mark of Four and leaves the document's last mark to end it.
        const int end = document.Find(test.to) + (test.to.empty() ? 0 : test.shift);
        const int start = test.from.empty() ? end - 1 : document.Find(test.from) + test.shift;
        document.Select(start, end);
        if (test.typed) {
            const std::u16string text = test.typed;
            const std::string before = document.Describe();
            document.Run(ActionId::REPLACE_TEXT, start, end, text, static_cast<int>(text.size()), 0,
                         false, true);
            document.ExpectReversible(before);
        } else {
            EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
        }
        EXPECT_EQ(document.GetPages(), test.expected);
        document.ExpectFreshPages();
    }
}

// Those of first and even pages, too, even where the section doesn't show them: later ones may.
TEST(SectionHeadersTest, OfEachKindStay) {
    SectionHeadersDocument document;
    SectionProperties cover;
    for (const ShownHeaders::Kind& kind : ShownHeaders::KINDS)
        (cover.*kind.set)(document.builder.AddStory(kind.storyType, u"words").GetId());
    document.builder.SetSectionProperties(cover);
    document.builder.AddParagraph(u"Cover");
    document.builder.BeginSection({});
    document.builder.AddParagraph(u"Two");
    document.Open();
    document.Select(0, document.Find("Two"));
    EXPECT_TRUE(document.RunReversibly(ActionId::REMOVE_TEXT));
    for (const ShownHeaders::Kind& kind : ShownHeaders::KINDS)
        EXPECT_EQ(findHeaderFooter(*document.session.GetDocument(), 0, kind.get),
                  (cover.*kind.get)());
}

// Cuts sections and pastes them elsewhere. The moved pages and those around them must show what
// they did: when Three leaves its spot before Four, Four still shows 3, and when the clean cover
// lands behind Two, it stays without ACME while the next page keeps it.
TEST(SectionHeadersTest, GoWithSectionsThatAreMoved) {
    const struct {
        const char* name;
        const std::vector<Part>& parts;
        std::string from;
        std::string to;
        std::string place;  // none for the document's end
        int shift;          // of the place
        std::string expected;
    } cases[] = {
        {"a chapter", BOOK, "Three", "Four", "Two", 0,
         "1[One]p 3[Three]p 2[Two]p 3[Four]p 5[Five]p 5[Six]p "},
        {"a chapter without a header of its own", BOOK, "Four", "Five", "Six", 0,
         "1[One]p 2[Two]p 3[Three]p 5[Five]p 3[Four]p 5[Six]p "},
        {"chapters to the start", BOOK, "Three", "Five", "One", 0,
         "3[Three]p 3[Four]p 1[One]p 2[Two]p 5[Five]p 5[Six]p "},
        {"a clean cover", CLEAN_COVER, "Cover", "Two", "Three", 0,
         "ACME[Two]bank [Cover] ACME[Three]bank ACME[Four]bank "},
        {"a chapter behind the last word of another one", BOOK, "Five", "Six", "Two", 3,
         "1[One]p 2[Two]p 5[Five]p 3[Three]p 3[Four]p 5[Six]p "},
        {"a chapter into a word", BOOK, "Three", "Four", "Five", 2,
         "1[One]p 2[Two]p 3[Four]p 5[Fi]p 3[Three]p 5[ve]p 5[Six]p "},
        {"a chapter to the end", BOOK, "Two", "Three", "", 0,
         "1[One]p 3[Three]p 3[Four]p 5[Five]p 5[Six]p 2[Two]p "},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        SectionHeadersDocument document;
        document.Open(test.parts);
        document.Select(document.Find(test.from), document.Find(test.to));
        EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
        // Searched for after the cut, since that moves what follows. For "a chapter into a word",
        // Five has gone from 19 to 13, and the shift makes the place 15, so the paste splits the
        // word into Fi and ve, which both show 5.
        const int place = document.Find(test.place) + test.shift;
        document.Select(place, place);
        EXPECT_TRUE(document.Paste(PasteContents::COPIED));
        EXPECT_EQ(document.GetPages(), test.expected);
        document.ExpectFreshPages();
    }
}

// Whole sections with all kinds of headers come and go. Each page that is left shows what it
// showed.
TEST(SectionHeadersTest, StayOnTheirPagesWhateverMoves) {
    for (unsigned int seed = 0; seed < 12; ++seed) {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        std::mt19937 random(seed);
        const auto choose = [&random](int count) {
            return static_cast<int>(random() % static_cast<unsigned int>(count));
        };
        SectionHeadersDocument document;
        test_support::DocumentBuilder& builder = document.builder;
        for (int index = 0; index < 7; ++index) {
            SectionProperties section;
            section.SetTitlePage(choose(3) == 0);
            for (const ShownHeaders::Kind& kind : ShownHeaders::KINDS) {
                // Lowercase letters keep W out of headers and footers, as getStart finds the word
                // of a page by it. The text is drawn even if it is then not used, so a change in
                // the order of these calls changes what a seed builds.
                const std::u16string text =
                    choose(3) == 0 ? u""
                                   : std::u16string{static_cast<char16_t>(u'a' + choose(26)),
                                                    static_cast<char16_t>(u'a' + choose(26))};
                if (choose(3) == 0)
                    (section.*kind.set)(builder.AddStory(kind.storyType, text).GetId());
            }
            if (index == 0)
                builder.SetSectionProperties(section);
            else
                builder.BeginSection(section);
            builder.AddParagraph(u"W" + std::u16string(1, static_cast<char16_t>(u'0' + index)));
        }
        document.Open();
        std::vector<std::string> pages = document.GetPageList();
        ASSERT_EQ(pages.size(), 7u);
        // Takes "W3" out of a text such as "ab[W3]cd" and looks up where it stands now. It refers
        // to the list itself, so its indexes follow the cuts and pastes.
        const auto getStart = [&document, &pages](int page) {
            return document.Find(pages[static_cast<size_t>(page)].substr(
                pages[static_cast<size_t>(page)].find('W'), 2));
        };
        for (int step = 0; step < 6 && pages.size() > 2; ++step) {
            SCOPED_TRACE(testing::Message() << "step " << step);
            const int last = static_cast<int>(pages.size()) - 1;
            // Cuts one or two pages and leaves the last one in place. With 7 pages, last is 6 and
            // from is 0 to 5; from 5 the minimum is 1, so to is 6, which is still a page whose
            // start can be found.
            const int from = choose(last);
            const int to = from + 1 + choose(std::min(last - from, 2));
            document.Select(getStart(from), getStart(to));
            ASSERT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
            const std::vector<std::string> cut(pages.begin() + from, pages.begin() + to);
            pages.erase(pages.begin() + from, pages.begin() + to);
            ASSERT_EQ(document.GetPageList(), pages);
            if (choose(4) == 0)
                continue;
            const int target = choose(static_cast<int>(pages.size()) + 1);
            const bool isEnd = target == static_cast<int>(pages.size());
            const int place = isEnd ? document.Find("") : getStart(target);
            document.Select(place, place);
            ASSERT_TRUE(document.Paste(PasteContents::COPIED));
            pages.insert(pages.begin() + target, cut.begin(), cut.end());
            ASSERT_EQ(document.GetPageList(), pages);
        }
    }
}

// Pages, too: whether they lie on their side, and where their numbers begin.
TEST(SectionHeadersTest, MovedSectionsKeepTheirPages) {
    SectionHeadersDocument document;
    document.builder.SetSectionProperties({});
    document.builder.AddParagraph(u"One");
    SectionProperties wide;
    wide.SetPageWidth(16838);
    wide.SetPageHeight(11906);
    wide.SetPortrait(false);
    wide.SetPageNumberStart(7);
    document.builder.BeginSection(wide);
    document.builder.AddParagraph(u"Two");
    document.builder.BeginSection({});
    document.builder.AddParagraph(u"Three");
    document.Open();
    const auto getSection = [&document](int index) -> const SectionProperties& {
        const auto* body = document.session.GetDocument()->GetMainStory()->GetRootNode();
        return *static_cast<const qro_write::SectionNode*>(body->GetChildNode(index))
                    ->GetSectionProperties();
    };
    // The last one that was copied keeps them even when it was cut off in a paragraph.
    document.Select(0, document.Find("Two") + 2);
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    document.Select(document.Find(""), document.Find(""));
    EXPECT_TRUE(document.Paste(PasteContents::COPIED));
    // The copy was "One\nTw". The section of Tw was cut short, but it now comes last and is still
    // wide.
    EXPECT_FALSE(getSection(document.CountSections() - 1).GetPortrait());
    // Takes the paste back, so the moves below start with three sections and a single Two.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, false));

    const int start = document.Find("Two");
    document.Select(start, document.Find("Three"));
    EXPECT_TRUE(document.RunReversibly(ActionId::CUT_CONTENTS));
    document.Select(0, 0);
    EXPECT_TRUE(document.Paste(PasteContents::COPIED));
    EXPECT_FALSE(getSection(0).GetPortrait());
    EXPECT_EQ(getSection(0).GetPageNumberStart(), 7);
    EXPECT_TRUE(getSection(1).GetPortrait());
    // A part of it takes the pages that it comes to.
    document.Select(1, document.Find("One"));
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    // The copy is "wo\n", with its break but without the T. Three stands at 8, so it goes in at 10
    // and makes the sections "Thwo" and "ree", both upright.
    const int place = document.Find("Three") + 2;
    document.Select(place, place);
    EXPECT_TRUE(document.Paste(PasteContents::COPIED));
    EXPECT_TRUE(getSection(2).GetPortrait());
    EXPECT_TRUE(getSection(3).GetPortrait());
    // A header takes the words of a whole one.
    document.Select(0, document.Find("One"));
    EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
    const int header = getSection(0).GetDefaultHeader();
    document.Select(0, 0, header);
    EXPECT_TRUE(document.Paste(PasteContents::COPIED));
    EXPECT_EQ(document.GetText(header).substr(0, 4), "Two\n");
}

// The folder that the host offers to all documents.
class ClipboardFolder {
public:
    // The path is set on a shared instance, so two of these at a time would get in each other's
    // way. folder_ exists by now, as members are made before the body runs.
    ClipboardFolder() {
        qro_base::Environment::GetInstance()->SetClipboardPath(
            new std::string(folder_.GetPath() + "/"));
    }
    ClipboardFolder(const ClipboardFolder&) = delete;
    ClipboardFolder& operator=(const ClipboardFolder&) = delete;
    // Runs before folder_ is destroyed, so the path doesn't outlive the folder.
    ~ClipboardFolder() { qro_base::Environment::GetInstance()->SetClipboardPath(nullptr); }

private:
    test_support::TemporaryFolder folder_;
};

// A new document takes over the last one, too, though no break ends it.
TEST(SectionHeadersTest, StandOnTheLastPageOfANewDocument) {
    const ClipboardFolder folder;
    SectionHeadersDocument source;
    source.Open(BOOK);
    // Adding 1 takes in the last mark at 27, so the copy is the whole text of 28 characters. Six
    // has no break behind it, yet its page must arrive with the 5 that it gets from Five.
    source.Select(0, source.Find("") + 1);
    EXPECT_TRUE(source.Run(ActionId::COPY_CONTENTS));
    SectionHeadersDocument target;
    target.Open({{u""}});
    target.Select(0, 0);
    EXPECT_TRUE(target.Paste(PasteContents::HTML_FILE));
    EXPECT_EQ(target.GetPages(), source.GetPages());
    target.ExpectFreshPages();
}

// Before anything is written there, all first pages are covers without a header.
TEST(SectionHeadersTest, OfCoversAreNotThoseOfOtherPages) {
    SectionHeadersDocument document;
    document.builder.SetSectionProperties({});
    document.builder.AddParagraph(u"Letter");
    SectionProperties report;
    report.SetTitlePage(true);
    document.builder.BeginSection(report);
    document.builder.AddParagraph(u"Cover");
    qro_text::ParagraphFormat newPage;
    newPage.SetPageBreakBefore(true);
    document.builder.AddParagraph(u"Two", document.builder.Add(newPage));
    addDummyHeaderFooterIfNeeded(document.session);
    document.Open();
    document.Select(0, 0);
    document.Run(ActionId::LAYOUT, false, 0);
    // The page decides which header is meant, so its index has to be set before the header is
    // opened. The header is left again at the end, so that the next call can choose another page.
    const auto write = [&document](int page, const std::u16string& text) {
        document.session.GetSelection().SetAdjacentPageIndex(page);
        EXPECT_TRUE(document.Run(ActionId::ENABLE_HEADER_FOOTER, true, true));
        EXPECT_TRUE(document.Run(ActionId::REPLACE_TEXT, 0, 0, text, static_cast<int>(text.size()),
                                 0, false, true, false));
        EXPECT_TRUE(document.Run(ActionId::ENABLE_HEADER_FOOTER, false, true));
    };
    // Two shows the default header, which its section shares with that of Letter, so ACME appears
    // on both pages and the cover stays empty.
    write(2, u"ACME");
    EXPECT_EQ(document.GetPages(), "ACME[Letter] [Cover] ACME[Two] ");
    write(1, u"Title");
    EXPECT_EQ(document.GetPages(), "ACME[Letter] Title[Cover] ACME[Two] ");
}

// A clean cover that takes the place of a letter can still be given a header.
TEST(SectionHeadersTest, CanBeWrittenOnPastedCovers) {
    const ClipboardFolder folder;
    SectionHeadersDocument source;
    SectionProperties cover;
    cover.SetTitlePage(true);
    source.builder.SetSectionProperties(cover);
    source.builder.AddParagraph(u"Cover");
    source.builder.BeginSection({});
    source.builder.AddParagraph(u"Two");
    source.Open();
    source.Select(0, source.Find("") + 1);
    EXPECT_TRUE(source.Run(ActionId::COPY_CONTENTS));
    SectionHeadersDocument target;
    target.Open({{u"Letter", u"ACME"}});
    target.Select(0, target.Find("") + 1);
    EXPECT_TRUE(target.Paste(PasteContents::HTML_FILE));
    EXPECT_EQ(target.GetPages(), "[Cover] [Two] ");
    EXPECT_TRUE(target.Run(ActionId::ENABLE_HEADER_FOOTER, true, true));
}

TEST(SectionHeadersTest, GoToAnotherDocument) {
    const ClipboardFolder folder;
    SectionHeadersDocument source;
    source.Open(BOOK);
    const int header = source.GetHeader(0);
    // Puts a shape into the header of One, to see whether it comes along. In the text it is the
    // character \x1, hence "1\x1[One]"; the escape ends there because a bracket is no hex digit.
    source.builder.AddBoxedPageNumber(*source.session.GetDocument()->GetStory(header), u"box");
    const auto copy = [&source](const std::string& from, const std::string& to) {
        source.Select(source.Find(from), source.Find(to));
        EXPECT_TRUE(source.Run(ActionId::COPY_CONTENTS));
    };
    for (const bool hasLetterhead : {false, true}) {
        SCOPED_TRACE(hasLetterhead);
        // Copied anew in each round, as the copies further down replace it.
        copy("One", "Five");
        SectionHeadersDocument target;
        if (hasLetterhead)
            target.Open({{u"Letter", u"ACME"}, {u"end"}});
        else
            target.Open({{u""}});
        // In the second round the chapters go in before "end", whose page must still show ACME
        // although a page with a 3 now precedes it.
        const int place = hasLetterhead ? target.Find("end") : 0;
        target.Select(place, place);
        EXPECT_TRUE(target.Paste(PasteContents::HTML_FILE));
        const std::string pages = target.GetPages();
        EXPECT_EQ(pages, hasLetterhead
                             ? "ACME[Letter] 1\x1[One]p 2[Two]p 3[Three]p 3[Four]p ACME[end] "
                             : "1\x1[One]p 2[Two]p 3[Three]p 3[Four]p ");
        target.ExpectFreshPages();
        // One that several sections share is one there, too.
        const int first = hasLetterhead ? 1 : 0;
        EXPECT_EQ(target.GetHeader(first + 2), target.GetHeader(first + 3));
        EXPECT_EQ(target.session.GetDocument()
                      ->GetStory(target.GetHeader(first))
                      ->GetShapeNodeList()
                      .size(),
                  1u);

        // A part of a chapter takes the pages that it comes to, even with the break.
        const int sections = target.CountSections();
        source.Select(source.Find("Two") + 1, source.Find("Three"));
        EXPECT_TRUE(source.Run(ActionId::COPY_CONTENTS));
        // The copy "wo\n" goes in behind the T, which makes "Two" and "wo". That is one more
        // section, and both halves share the header of Two.
        const int middle = target.Find("Two") + 1;
        target.Select(middle, middle);
        EXPECT_TRUE(target.Paste(PasteContents::HTML_FILE));
        EXPECT_EQ(target.CountSections(), sections + 1);
        EXPECT_EQ(target.GetHeader(first + 1), target.GetHeader(first + 2));
        EXPECT_TRUE(target.Run(ActionId::UNDO, 1, false));

        // So does one that begins behind the last words of another.
        source.Select(source.Find("Three") - 1, source.Find("Three") + 3);
        EXPECT_TRUE(source.Run(ActionId::COPY_CONTENTS));
        // The copy is "\nThr", and middle + 2 is right behind Two; the undo has made middle valid
        // again. Thr is just a part of Three, so it shows the 2 of its new place and not 3.
        target.Select(middle + 2, middle + 2);
        EXPECT_TRUE(target.Paste(PasteContents::HTML_FILE));
        EXPECT_NE(target.GetPages().find(" 2[Two]p 2[Thr]p 3[Three]p "), std::string::npos);
        EXPECT_TRUE(target.Run(ActionId::UNDO, 1, false));

        // A chapter without a header finds none.
        SectionHeadersDocument plain;
        plain.Open({{u"Plain"}, {u"end"}});
        plain.Select(0, plain.Find("end"));
        EXPECT_TRUE(plain.Run(ActionId::COPY_CONTENTS));
        const int start = target.Find("One");
        target.Select(start, start);
        EXPECT_TRUE(target.Paste(PasteContents::HTML_FILE));
        // What stands before the header of One: "ACME[Letter] " or nothing. Plain goes in right
        // there and must not pick up ACME or 1 from its neighbours.
        const std::string letter = pages.substr(0, pages.find('1'));
        EXPECT_EQ(target.GetPages(), letter + "[Plain] " + pages.substr(letter.size()));
    }
}

}  // namespace
