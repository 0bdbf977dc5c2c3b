/*
 * Checks how the import filter turns style sheets and list tables into the styles and lists of the
 * document, and what the text looks like in the end. Open adds a style to an empty document and
 * then imports the RTF over it, so that the filter has to deal with a style of the same name.
 * Describe walks the body with a format resolver and writes down the formats that result from
 * styles and direct formatting together. DescribeList does the same for the levels of one list.
 * Most tests compare these reports as strings.
 */
#include <gtest/gtest.h>

#include "fonts/FontManager.h"
#include "platform/StartUp.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/rtf/RTFImportFilter.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace {

using qro_filter::IFilterListener;
using qro_text::Node;
using qro_write::Style;
using qro_write_filter::WriteFormatResolveHandler;
using test_support::TestFilterSession;

// Open has to come first, since every report reads the session that it makes.
class RTFStyles : public testing::Test {
protected:
    static void SetUpTestSuite() { qro_ni::StartUp(); }

    // The document has a style already, as every new one does.
    void Open(const std::string& rtf, bool hasDefaultStyle = false) {
        session_ = std::make_unique<TestFilterSession>(folder_.Write("styles.rtf", rtf));
        // Must happen before the import, because the filter is meant to find this style when it
        // reads the style sheet.
        AddInstalledStyle(hasDefaultStyle);
        qro_write_filter::RTFImportFilter filter;
        EXPECT_EQ(session_->Import(filter), IFilterListener::SUCCESS);
    }

    // A line for each paragraph: "style left/first line/before/after: text(size, b for bold)...".
    std::string Describe() {
        // The resolver works on a stack of nodes, so each report starts with a new one and pushes
        // its way down from the root.
        WriteFormatResolveHandler formats(session_->document);
        std::string report;
        Describe(formats, *session_->document.GetMainStory()->GetRootNode(), report);
        return report;
    }

    // The number format, start and text of each level that a list uses.
    std::string DescribeList(int list, int levels) {
        // Takes the number of a list instance, as GetKeptLists gives it. The instance refers to a
        // definition, and that refers to a format for each level.
        const auto& numbering = session_->document.GetNumberingManager();
        const auto& instance = *numbering.GetNumberingInstances().Get(list);
        const auto& definition = *numbering.GetNumberingDefs().Get(instance.GetDefinitionIndex());
        std::string report;
        for (int level = 0; level < levels; ++level) {
            // An instance may replace a whole level or just its start. A negative number means
            // that the level of the definition holds.
            const int replaced = instance.GetLevelOverride(level);
            const auto& format = *numbering.GetNumberingFormats().Get(
                replaced >= 0 ? replaced : definition.GetLevel(level));
            // A start given by the instance goes before that of the format: level 0 of the second
            // list below starts at 9, although its definition says 3.
            report += std::to_string(format.GetNumberFormat()) + " from " +
                      std::to_string(instance.GetStartOverride(level).value_or(format.GetStart()));
            report += ": " + ToPlain(format.GetLevelText());
            if (format.HasTemplateCode())
                report += " (template " + std::to_string(format.GetTemplateCode()) + ")";
            if (const std::string* font = FindFont(format.GetRunFormatIndex()))
                report += " in " + *font;
            report += "\n";
        }
        return report;
    }

    std::unique_ptr<TestFilterSession> session_;

private:
    // Null for a format without one.
    const std::string* FindFont(int runFormat) {
        const auto& formats = session_->document.GetFormatManager();
        // A run format may be missing, or be there without fonts. Either gives -1 here and so no
        // name.
        const int fonts =
            runFormat >= 0 ? formats.GetRunFormats().Get(runFormat)->GetRunFontsIndex() : -1;
        return fonts >= 0
                   ? qro_common::FontManager::instance->GetFontName(
                         formats.GetRunFonts().Get(fonts)->GetFont(qro_text::RunFonts::ASCII))
                   : nullptr;
    }

    void AddInstalledStyle(bool isDefault) {
        qro_text::RunFormat run;
        // No expected line has text of this size, so it would show at once if the file's own
        // heading 1 didn't replace these settings.
        run.SetSize(99);
        Style style(Style::PARAGRAPH);
        style.SetName(u"heading 1");
        style.SetStyleId(u"Heading1");
        style.SetBuiltIn(true);
        style.SetInstalled(true);
        style.SetDefault(isDefault);
        auto& formats = session_->document.GetFormatManager().GetRunFormats();
        // The style holds just the number of its run format, so the format has to be registered
        // before the style is added.
        style.SetRunFormatIndex(formats.Register(run));
        session_->document.GetStyleManager().AddStyle(style);
    }

    static std::string ToPlain(std::u16string_view text) {
        std::string plain;
        // Anything beyond ASCII becomes a question mark, bullets included, so the reports can't
        // tell one bullet from another.
        for (const char16_t unit : text)
            plain += unit < 0x80 ? static_cast<char>(unit) : '?';
        return plain;
    }

    void Describe(WriteFormatResolveHandler& formats, const Node& node, std::string& report) {
        // What the resolvers answer depends on the nodes pushed so far, from the root down to this
        // one. Each push needs its pop, or the siblings that follow would be resolved inside this
        // node.
        formats.PushNode(&node);
        if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
            const auto& paragraph = static_cast<const qro_text::ParagraphNode&>(node);
            const auto& format = formats.GetParagraphResolver();
            const auto& direct = session_->document.GetFormatManager().GetParagraphFormats();
            // Negative for a paragraph without direct formatting. An empty format then stands in,
            // so that the style is looked up in the same way.
            const int index = paragraph.GetFormatIndex();
            const Style* style =
                session_->document.GetStyleManager().GetStyle(formats.GetParagraphStyleIndex(
                    index >= 0 ? *direct.Get(index) : qro_text::ParagraphFormat()));
            report += (style ? ToPlain(style->GetName()) : "none") + " " +
                      std::to_string(format.GetLeftIndent(false)) + "/" +
                      std::to_string(format.GetFirstLineIndent()) + "/" +
                      std::to_string(format.GetSpacingBeforeValue()) + "/" +
                      std::to_string(format.GetSpacingAfterValue()) + ":";
            for (int i = 0; i < paragraph.GetChildCount(); ++i)
                DescribeRun(formats, paragraph, *paragraph.GetChildNode(i), report);
            report += "\n";
        } else if (!node.IsLeaf()) {
            const auto& composite = static_cast<const qro_text::CompositeNode&>(node);
            for (int i = 0; i < composite.GetChildCount(); ++i)
                Describe(formats, *composite.GetChildNode(i), report);
        }
        formats.PopNode();
    }

    void DescribeRun(WriteFormatResolveHandler& formats, const qro_text::ParagraphNode& paragraph,
                     const Node& run, std::string& report) {
        // The end of the paragraph is a child like the runs, but has no text to report.
        if (run.GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK)
            return;
        formats.PushNode(&run);
        const auto& format = formats.GetRunResolver();
        std::u16string text;
        // The runs hold no text themselves, just a start and a size within the text of their
        // paragraph.
        for (uint64_t place = 0; place < run.GetSize(); ++place)
            text += paragraph.GetText()[run.GetStart() + place];
        // Sizes are in points here, so \fs22 reads 11. The closing bracket comes with the last
        // flag, as in (11i) or (10bi).
        report += " " + ToPlain(text) + "(" + std::to_string(static_cast<int>(format.GetSize())) +
                  (format.IsBold() ? "b" : "") + (format.IsItalic() ? "i)" : ")");
        formats.PopNode();
    }

    test_support::TemporaryFolder folder_;
};

TEST_F(RTFStyles, textLooksAsTheFileSaysWhateverItsStyles) {
    // The style sheet has a base that doesn't exist, \sbasedon99, and two styles that are based on
    // each other, A and B. Neither may stop the import or trap the resolver.
    Open(R"({\rtf1{\stylesheet{\sa160\fs22 Normal;}{\s1\sb240\b\fs32\sbasedon0\snext0 heading 1;}
{\*\cs10\additive\i\sbasedon99 Mine;}{\s2\li500\sa80\fs32\b\sbasedon1\snext2 Later}{\s3\sbasedon4 A;}
{\s4\sbasedon3 B;}}
\pard\plain\sa160\fs22 Body {\cs10\i in mine}{\cs10  plain}\par
\pard\plain\s1\sb240\b\fs32 Same\par
\pard\plain\s1\b\fs32 Closer {\b0 thin}\par
\pard\plain\s2\li500\sa80\fs32\b Late\par
\pard\plain\s3 Round\par
\pard\plain Bare})");
    // Formatting that the text doesn't repeat has to be cancelled against its style: Closer leaves
    // out \sb240 and gets 0, the second run in Mine leaves out \i and isn't italic, and Bare gets
    // the 12 points of \plain, not the 11 of Normal. Each run begins with a space of the report,
    // so the text of " plain" follows two.
    EXPECT_EQ(Describe(),
              "Normal 0/0/0/160: Body (11) in mine(11i)  plain(11)\n"
              "heading 1 0/0/240/0: Same(16b)\n"
              "heading 1 0/0/0/0: Closer (16b) thin(16)\n"
              "Later 500/0/0/80: Late(16b)\n"
              "A 0/0/0/0: Round(12)\n"
              "Normal 0/0/0/0: Bare(12)\n");

    const auto& styles = session_->document.GetStyleManager();
    const Style& heading = *styles.GetStyle(styles.FindStyleByName(u"heading 1", true));
    // The file's heading 1 takes over the style that was there, with its identifier, and the style
    // no longer counts as just installed.
    EXPECT_EQ(heading.GetStyleId(), u"Heading1");
    EXPECT_FALSE(heading.GetInstalled());
    EXPECT_EQ(styles.GetStyle(heading.GetBasedOnStyleIndex())->GetName(), u"Normal");
    EXPECT_EQ(heading.GetNextStyleIndex(), heading.GetBasedOnStyleIndex());
    const Style& later = *styles.GetStyle(styles.FindStyleByName(u"Later", false));
    EXPECT_EQ(styles.GetStyle(later.GetBasedOnStyleIndex()), &heading);
    // It has only what its base style doesn't say.
    const auto& formats = session_->document.GetFormatManager();
    const auto& format = *formats.GetParagraphFormats().Get(later.GetParagraphFormatIndex());
    // Bold and size are the same in heading 1, so nothing is left for a run format.
    EXPECT_EQ(later.GetRunFormatIndex(), -1);
    EXPECT_EQ(format.GetLeft(), 500);
    // Later says nothing about the space before, while its base has 240. It needs a 0 of its own,
    // or it would inherit that.
    EXPECT_TRUE(format.HasSpacingBefore());
}

TEST_F(RTFStyles, textTakesFromItsStyleWhatTheFileLeavesOut) {
    // Here the text names a style and leaves its formatting out. The first style is based on one
    // that comes later in the table, so bases can't be looked up until all styles are read.
    Open(
        R"({\rtf1{\stylesheet{\s0\fs20 Normal;}{\s1\i\sbasedon2 heading 2;}{\s2\b\sbasedon0 heading 1;}
{\s3\fs30\sbasedon2 Own;}}
\pard\plain\s1 Both {\i0 thin}\par
\pard\s2 One\par
\pard After\par
\pard\plain\s3 Size\par
\pard\plain\s1\fs40 Large})");
    // Both is 10 points from Normal, bold from heading 1 and italic from heading 2. \i0 and \fs40
    // change just what they name. Own gives a size but no \b, and its text isn't bold although its
    // base is. After names no style and gets 12 points, not the 10 of Normal.
    EXPECT_EQ(Describe(),
              "heading 2 0/0/0/0: Both (10bi) thin(10b)\n"
              "heading 1 0/0/0/0: One(10b)\n"
              "Normal 0/0/0/0: After(12)\n"
              "Own 0/0/0/0: Size(15)\n"
              "heading 2 0/0/0/0: Large(20bi)\n");
}

TEST_F(RTFStyles, headingsHaveTheLevelsThatTheirNamesTell) {
    Open(R"({\rtf1{\stylesheet{\s0 Normal;}{\s1\sbasedon0 Heading 1;}{\s2\sbasedon1 heading 2;}
{\s3\outlinelevel4\sbasedon0 heading 3;}{\s4\sbasedon0 Body Text;}}
\pard\plain\s1 One\par\pard\plain\s2 Two\par\pard\plain\s3\outlinelevel4 Five\par
\pard\plain\s4 None\par})");
    WriteFormatResolveHandler formats(session_->document);
    qro_text::CompositeNode& body = *session_->document.GetMainStory()->GetRootNode();
    std::vector<int> levels;
    // Places in the text, not counts of paragraphs: One and its end take 4 units, Two as many and
    // Five takes 5, which makes 4, 8 and 13.
    for (const int position : {0, 4, 8, 13}) {
        const Node* paragraph = body.GetChildNode(position, qro_text::NODE_PARAGRAPH);
        formats.PushNode(paragraph);
        levels.push_back(formats.GetParagraphResolver().GetOutlineLevel());
        formats.PopNode();
    }
    // Levels count from 0, so heading 1 gives 0. The \outlinelevel4 of heading 3 goes before the 2
    // that its name would give, and 9 stands for body text.
    EXPECT_EQ(levels, std::vector<int>({0, 1, 4, 9}));
}

TEST_F(RTFStyles, theDefaultStyleMayHaveAnyNumber) {
    // The style that was there is the default one, and the file defines it again as number 5 with
    // no style 0. Bare therefore has heading 1, but neither its size nor its space, since the text
    // doesn't ask for them.
    Open(R"({\rtf1{\stylesheet{\s5\sa100\fs30 heading 1;}}
\pard\plain Bare\par\pard\plain\s5\sa100\fs30 Styled})",
         true);
    EXPECT_EQ(Describe(), "heading 1 0/0/0/0: Bare(12)\nheading 1 0/0/0/100: Styled(15)\n");
}

TEST_F(RTFStyles, listsKeepTheirLevelsAndRestart) {
    // Level texts begin with their length, and a byte below that stands for the number of a level:
    // \'0a announces ten characters, which are Chapter, a space, \'00 and a full stop, and the
    // result is Chapter %1. with a placeholder. The second override gives level 0 just a new start
    // and replaces the whole of level 1. The third names a list that doesn't exist.
    Open(R"({\rtf1{\*\listtable{\list\listtemplateid7
{\listlevel\levelnfc0\leveljc0\levelfollow0\levelstartat3{\leveltext\leveltemplateid77\'0aChapter \'00.;}{\levelnumbers\'09;}\fi-360\li720}
{\listlevel\levelnfc4\levelstartat1{\leveltext\'04\'00.\'01);}{\levelnumbers\'01\'03;}\li1440}
{\listlevel\levelnfc23\levelstartat1{\leveltext\'01\u8226 ?;}{\levelnumbers;}\li2160}{\listname ;}\listid-5}}
{\*\listoverridetable{\listoverride\listid-5\listoverridecount0\ls1}
{\listoverride\listid-5\listoverridecount2{\lfolevel\listoverridestartat\levelstartat9}
{\lfolevel\listoverridestartat\listoverrideformat{\listlevel\levelnfc1\levelstartat5{\leveltext\'01\'01;}{\levelnumbers\'01;}}}\ls2}
{\listoverride\listid77\ls3}}
{\listtext 3.\tab}\pard\ls1\fi-360\li720 Listed\par
{\pntext\b (a)\tab}\pard\ls3 Unknown\par
{\listtext *}\par
{\listtext 4.\tab}\ls1{\listtext 5.\tab}\ls1\pard Plain})");
    const auto& numbering = session_->document.GetNumberingManager();
    // Two and not three, as \ls3 leads to no list. The test has to end here if the count is wrong,
    // because the lines below index into the lists.
    ASSERT_EQ(numbering.GetKeptLists().size(), 2u);
    EXPECT_EQ(DescribeList(numbering.GetKeptLists()[0], 3),
              "0 from 3: Chapter %1. (template 77)\n4 from 1: %1.%2)\n23 from 1: ?\n");
    EXPECT_EQ(DescribeList(numbering.GetKeptLists()[1], 2),
              "0 from 9: Chapter %1. (template 77)\n1 from 5: %2\n");
    // What readers without lists would show is text only where there is no list.
    EXPECT_EQ(session_->GetBodyText(), u"Listed\n(a)\tUnknown\n*\nPlain\n");
    // Just the first two paragraphs are compared. The style that was there is not the default one
    // and the file has no style sheet, so no style applies. The kept (a) is bold, as \b in its
    // group says, and Unknown behind the group is not.
    EXPECT_TRUE(
        Describe().starts_with("none 720/-360/0/0: Listed(12)\n"
                               "none 0/0/0/0: (a)(12b) \t(12b) Unknown(12)\n"))
        << Describe();
}

TEST_F(RTFStyles, bulletsFindFontsThatTheFileLeavesOut) {
    Open(R"({\rtf1{\fonttbl{\f0 First;}}{\*\listtable{\list
{\listlevel\levelnfc23{\leveltext\'01\u61623 ?;}{\levelnumbers;}\f7}
{\listlevel\levelnfc23{\leveltext\'01\u61607 ?;}{\levelnumbers;}\f8}
{\listlevel\levelnfc23{\leveltext\'01o;}{\levelnumbers;}\f9}
{\listlevel\levelnfc23{\leveltext\'01\u61623 ?;}{\levelnumbers;}\f0}\listid1}}
{\*\listoverridetable{\listoverride\listid1\ls1}}\pard\ls1 Listed})");
    // Fonts 7, 8 and 9 aren't in the font table. The character tells the font for the first two,
    // while the plain o gives no hint and gets none. The last level has the same character as the
    // first, but its font exists and so is kept. Levels without \levelstartat start at 0.
    EXPECT_EQ(DescribeList(session_->document.GetNumberingManager().GetKeptLists().at(0), 4),
              "23 from 0: ? in Symbol\n23 from 0: ? in Wingdings\n23 from 0: o\n"
              "23 from 0: ? in First\n");
}

}  // namespace
