/*
 * Runs the plain text import and export filters on files in a temporary folder and compares the
 * results with literal strings. Open writes bytes, imports them and hands out the session that
 * holds the document; Save exports such a session and returns the bytes of the new file. Tests of
 * fields, symbols and equations append a hand-built paragraph to the document of an empty text, so
 * what they expect starts with the line end of its empty first paragraph.
 */
#include <sys/stat.h>
#include <utime.h>

#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "fonts/FontManager.h"
#include "math/model/MathEqArrNode.h"
#include "math/model/MathPlainNodes.h"
#include "platform/StartUp.h"
#include "support/EquationWriter.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeTracer.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/text/TextExportFilter.h"
#include "write/filter/text/TextImportFilter.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SeparateFieldNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace {

using qro_filter::IFilterListener;
using qro_text::ParagraphNode;
using qro_write::NodeUtils;
using qro_write_filter::TextExportFilter;
using qro_write_filter::TextImportFilter;
using test_support::TemporaryFolder;
using test_support::TestFilterSession;

class TextFilters : public testing::Test {
protected:
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Reads the bytes as a document.
    std::unique_ptr<TestFilterSession> Open(const std::string& bytes,
                                            const std::string& encoding = "UTF-8") {
        auto session = std::make_unique<TestFilterSession>(folder_.Write("text.txt", bytes));
        TextImportFilter filter;
        EXPECT_EQ(session->Import(filter, {}, encoding), IFilterListener::SUCCESS);
        EXPECT_TRUE(session->completed);
        return session;
    }

    std::string Save(TestFilterSession& session) {
        TextExportFilter filter;
        // The list may still hold the result of the import. Emptied, it shows just what this save
        // reports, so the check below also fails when the filter reports its end twice.
        session.ends.clear();
        filter.Init(&session, nullptr, folder_.GetPath("saved.txt"), &session);
        EXPECT_TRUE(filter.DoFilter());
        EXPECT_EQ(session.ends, std::vector<int>{IFilterListener::SUCCESS});
        return folder_.Read("saved.txt");
    }

    TemporaryFolder folder_;
};

TEST_F(TextFilters, EveryLineIsAParagraph) {
    // GetBodyText shows the end of a paragraph as \n. In a\r\r\nb\r the first \r ends a, \r\n ends
    // an empty line and the last \r ends b without opening another paragraph. A text without
    // characters still gives one paragraph. The marks FF FE and FE FF vanish when the encoding is
    // the matching UTF-16, but with UTF-8 the bytes EF BB BF stay in the text as U+FEFF.
    const struct {
        std::string bytes;
        std::string encoding;
        std::u16string text;
    } cases[] = {
        {"", "UTF-8", u"\n"},
        {"abc\n", "UTF-8", u"abc\n"},
        {"a\r\nb", "UTF-8", u"a\nb\n"},
        {"a\r\r\nb\r", "UTF-8", u"a\n\nb\n"},
        {"a\n\nb", "UTF-8", u"a\n\nb\n"},
        {"\r", "UTF-8", u"\n"},
        {"x\t\ty", "UTF-8", u"x\t\ty\n"},
        {std::string("\xFF\xFE\x61\0", 4), "utf-16le", u"a\n"},
        {"\xFE\xFF", "UTF-16BE", u"\n"},
        {std::string("\0\x61", 2), "", u"a\n"},
        {"\xEF\xBB\xBF"
         "a",
         "UTF-8",
         u"\xFEFF"
         u"a\n"},
        {"\xF0\x9F\x98\x80", "UTF-8", u"\U0001F600\n"},
        // A hyphen that shows only where a line breaks has a node of its own.
        {"a\xC2\xAD"
         "b",
         "UTF-8", u"a\u00ACb\n"},
    };
    for (const auto& [bytes, encoding, text] : cases)
        EXPECT_EQ(Open(bytes, encoding)->GetBodyText(), text) << testing::PrintToString(bytes);
}

TEST_F(TextFilters, CutsLongLinesBetweenCharacters) {
    constexpr size_t LIMIT = TextImportFilter::MAXIMUM_PARAGRAPH_LENGTH;
    const std::u16string full(LIMIT, u'a');
    // The end of a full line is told apart from a cut.
    EXPECT_EQ(Open(std::string(LIMIT, 'a') + "\nb")->GetBodyText(), full + u"\n\nb\n");
    // A cut leaves no empty paragraph between its pieces, unlike the line end after a full line
    // above. Save needs this difference to join the pieces again.
    EXPECT_EQ(Open(std::string(LIMIT + 3, 'a'))->GetBodyText(), full + u"\naaa\n");
    // The limit counts UTF-16 units, and the smiley takes two, so the line has LIMIT + 1. A cut at
    // the limit would part the two halves; the paragraph ends one unit early instead, with the
    // LIMIT - 1 letters of full.substr(1).
    EXPECT_EQ(Open(std::string(LIMIT - 1, 'a') + "\xF0\x9F\x98\x80")->GetBodyText(),
              full.substr(1) + u"\n\U0001F600\n");
}

TEST_F(TextFilters, CutsRunsByScriptAndDirection) {
    // Latin, Hebrew with a digit and a smiley inside, a tab, Arabic.
    const auto session = Open("ab \u05D0\u05D11\U0001F600\u05D2\t\u0627");
    auto& formats = session->document.GetFormatManager().GetRunFormats();
    std::string runs;
    qro_text::NodeTracer nodes(*session->document.GetMainStory()->GetRootNode());
    while (nodes.MoveNext()) {
        const qro_text::Node& node = *nodes.GetNode();
        if (node.GetNodeType() == qro_text::NODE_TAB)
            runs += "tab ";
        if (node.GetNodeType() != qro_text::NODE_TEXT)
            continue;
        const qro_text::RunFormat& format = *formats.Get(node.GetFormatIndex());
        runs += std::to_string(node.GetSize()) + (format.GetCs() ? "c" : "") +
                (format.GetRtl() ? "r " : " ");
    }
    EXPECT_EQ(runs, "3 6cr tab 1cr ");
}

TEST_F(TextFilters, GivesTheDocumentItsDefaultsAndTime) {
    const std::string path = folder_.Write("old.txt", "a");
    const utimbuf times = {0, 1000000020};  // 2001-09-09 01:47:00
    utime(path.c_str(), &times);
    qro_base::Environment::GetInstance()->SetUILocale({"ar", "EG"});
    TestFilterSession session(path);
    TextImportFilter filter;
    EXPECT_EQ(session.Import(filter, {}, "UTF-8"), IFilterListener::SUCCESS);
    // The environment is shared by the whole process, so later tests would see the Arabic locale.
    // It is put back before the checks because a failing ASSERT leaves the test early.
    qro_base::Environment::GetInstance()->SetUILocale({"en", "US"});

    EXPECT_EQ(session.steps, (std::vector<int>{1, 2, 3}));
    // One side is in milliseconds and the other in seconds, so both are brought to whole minutes:
    // 1000000020 / 60 is exactly 16666667.
    EXPECT_EQ(session.document.GetSummaryProperties().GetLastSaved() / 60000, 1000000020 / 60);
    const qro_text::ParagraphFormat& format =
        *session.document.GetFormatManager().GetParagraphFormats().Get(
            session.document.GetDefaultParagraphFormatIndex());
    EXPECT_TRUE(format.GetBidi());
    EXPECT_EQ(format.GetLogicalAlign(), 3);
    const auto* options = session.document.GetDocProperties().GetCompatibilityProperties();
    ASSERT_TRUE(options);
    EXPECT_TRUE(options->GetDoNotExpandShiftReturn()) << "short lines would be pulled apart";
    const qro_text::RunFormat& run = *session.document.GetFormatManager().GetRunFormats().Get(
        session.document.GetDefaultRunFormatIndex());
    EXPECT_TRUE(run.GetColor().IsAutomatic()) << "it must be seen on dark shading";
}

TEST_F(TextFilters, EndsOnceWhenStoppedOrUnreadable) {
    TestFilterSession missing(folder_.GetPath("missing.txt"));
    TextImportFilter missingFilter;
    EXPECT_EQ(missing.Import(missingFilter), IFilterListener::BAD_CONTENT);

    std::string lines;
    for (int i = 0; i < 100; ++i)
        lines += "line\n";
    // A complete import reports the steps 1, 2 and 3, as the test before this one shows, so a stop
    // is tried at each of them.
    for (const int step : {1, 2, 3}) {
        TestFilterSession session(folder_.Write("lines.txt", lines));
        session.stopAt = step;
        TextImportFilter filter;
        EXPECT_EQ(session.Import(filter, {}, "UTF-8"), IFilterListener::STOPPED);
        EXPECT_FALSE(session.completed);
    }
}

TEST_F(TextFilters, SavesWhatItOpens) {
    // Save puts \r\n between paragraphs and nothing after the last, so these texts do the same. A
    // lone \n would open as the same paragraphs but come back as \r\n.
    for (const std::string text :
         {"", "a", "a\r\nb", "a\r\n\r\n\tb", "\u00E9 \u05D0 \U0001F600", "Donau\u00ADdampf"})
        EXPECT_EQ(Save(*Open(text)), text);
    // Line ends inside data would break it.
    const std::string full(TextImportFilter::MAXIMUM_PARAGRAPH_LENGTH, 'a');
    // Save has to join what the import cut. A full line, \r\n and b open as a full paragraph, an
    // empty one and b; no line end is written after the full one, so a single \r\n remains. The
    // last text begins with a paragraph one unit short of the maximum, which still has to be
    // recognized as cut before the smiley. EXPECT_TRUE keeps the long strings out of a failure
    // message.
    for (const std::string& data :
         {full + full + "aaa", full, full + full, full.substr(1) + "\U0001F600 and more"})
        EXPECT_TRUE(Save(*Open(data + "\r\nb")) == data + "\r\nb") << data.size();
}

TEST_F(TextFilters, SavesBreaksAndTheResultsOfFields) {
    const auto session = Open("");
    auto* paragraph = NodeUtils::CreateParagraphNode(false, -1, -1);
    // The nodes of a field are tied together by a pointer to the same Field, so both fields must
    // live until Save has run.
    qro_write::Field outer;
    qro_write::Field inner;
    const auto begin = [&](qro_write::Field& field) {
        NodeUtils::AppendBeginFieldNode(*paragraph, *new qro_write::BeginFieldNode(-1, &field),
                                        nullptr);
    };
    const auto separate = [&](qro_write::Field& field) {
        NodeUtils::AppendSeparateFieldNode(*paragraph,
                                           *new qro_write::SeparateFieldNode(-1, &field), nullptr);
    };
    const auto end = [&](qro_write::Field& field) {
        NodeUtils::AppendEndFieldNode(*paragraph, *new qro_write::EndFieldNode(-1, &field),
                                      nullptr);
    };
    const auto text = [&](std::u16string_view characters) {
        NodeUtils::AppendTextNode(*paragraph, characters, nullptr, -1);
    };
    text(u"1");
    // The instruction of the outer field reaches from here to separate(outer). Nothing in it is
    // saved, neither its line break nor the 7, although that is the result of the inner field.
    begin(outer);
    text(u"IF ");
    NodeUtils::AppendLineBreakNode(*paragraph, nullptr, {}, -1);
    begin(inner);
    text(u"PAGE");
    separate(inner);
    text(u"7");
    end(inner);
    separate(outer);
    text(u"2");
    NodeUtils::AppendLineBreakNode(*paragraph, nullptr, {}, -1);
    text(u"3");
    end(outer);
    text(u"4");
    NodeUtils::AppendPageBreakNode(*paragraph, nullptr, -1, true);
    text(u"5");
    NodeUtils::AppendColumnBreakNode(*paragraph, nullptr, -1);
    text(u"6");
    NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, -1);
    session->document.GetMainStory()->GetRootNode()->Append(paragraph, nullptr);
    EXPECT_EQ(Save(*session), "\r\n12\r\n34\r\n5\r\n6");
}

// People write into the prompts of templates, which are buttons.
TEST_F(TextFilters, SavesWordsTypedOverPrompts) {
    const auto session = Open("");
    auto* paragraph = NodeUtils::CreateParagraphNode(false, -1, -1);
    qro_write::Field button;
    // This field has no separate node, so its visible words lie in the instruction. The type makes
    // the filter skip just the field name and the macro name: of " MACROBUTTON NoMacro Ms" the
    // word Ms stays, followed by the tab and Holm.
    button.SetType(qro_write::FieldType::MACROBUTTON);
    auto* begin = new qro_write::BeginFieldNode(-1, &button);
    auto* end = new qro_write::EndFieldNode(-1, &button);
    button.SetBeginNode(begin);
    button.SetEndNode(end);
    NodeUtils::AppendTextNode(*paragraph, u"Dear ", nullptr, -1);
    NodeUtils::AppendBeginFieldNode(*paragraph, *begin, nullptr);
    NodeUtils::AppendTextNode(*paragraph, u" MACROBUTTON NoMacro Ms", nullptr, -1);
    NodeUtils::AppendTabNode(*paragraph, nullptr, -1);
    NodeUtils::AppendTextNode(*paragraph, u"Holm", nullptr, -1);
    NodeUtils::AppendEndFieldNode(*paragraph, *end, nullptr);
    NodeUtils::AppendTextNode(*paragraph, u",", nullptr, -1);
    NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, -1);
    session->document.GetMainStory()->GetRootNode()->Append(paragraph, nullptr);
    EXPECT_EQ(Save(*session), "\r\nDear Ms\tHolm,");
}

TEST_F(TextFilters, SavesSymbolsAsAnyFontShowsThem) {
    const auto session = Open("");
    auto& formats = session->document.GetFormatManager();
    const int font = qro_common::FontManager::instance->Register("Wingdings");
    // The result is an index into the table of run fonts, not a font index. The symbol nodes and
    // the run format below both refer to this entry.
    const int fonts = formats.GetRunFonts().Register({font, font, font, font, 0, 0});
    qro_text::RunFormat format;
    format.SetRunFontsIndex(fonts);
    auto* paragraph = NodeUtils::CreateParagraphNode(false, -1, -1);
    // F0FC and FC mean the same sign, once with the offset F000, and both are saved as U+2713. The
    // symbol 0 leaves nothing in the file.
    for (const char16_t symbol : {0xF0FC, 0xFC, 0})
        NodeUtils::AppendSymbolNode(*paragraph, fonts, symbol, -1, nullptr);
    // Ordinary text in this font is mapped as well: U+F0E0 becomes the arrow U+2192, while the
    // space stays a space.
    NodeUtils::AppendTextNode(*paragraph, u" \uF0E0", nullptr,
                              formats.GetRunFormats().Register(format));
    NodeUtils::AppendSymbolNode(*paragraph, -1, u'\u2022', -1, nullptr);
    NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, -1);
    session->document.GetMainStory()->GetRootNode()->Append(paragraph, nullptr);
    EXPECT_EQ(Save(*session), "\r\n\u2713\u2713 \u2192\u2022");
}

TEST_F(TextFilters, SavesTheTextOfEquationsWithoutTheSignsOfEmptyArguments) {
    const auto session = Open("");
    auto* paragraph = NodeUtils::CreateParagraphNode(false, -1, -1);
    test_support::EquationWriter equation(*paragraph);
    equation.Begin<qro_math::MathNode>();
    // The argument is flagged as empty, so the sign U+2B1A inside it only holds the place of
    // missing content and is not saved.
    equation.Begin<qro_math::MathENode>().SetIsEmpty(true);
    equation.AddText(u"\u2B1A");
    equation.End();
    // One run with the sign.
    equation.AddText(u"+ 1");
    equation.End();
    NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, -1);
    session->document.GetMainStory()->GetRootNode()->Append(paragraph, nullptr);
    EXPECT_EQ(Save(*session), "\r\n+ 1");
}

TEST_F(TextFilters, SavesNoAlignmentMarksOfEquations) {
    const auto session = Open("");
    auto* paragraph = NodeUtils::CreateParagraphNode(false, -1, -1);
    test_support::EquationWriter equation(*paragraph);
    equation.Begin<qro_math::MathNode>();
    // Outside the equation array & is an ordinary character and is kept. Inside its arguments it
    // is an alignment mark and is dropped, so "x&=1 " is saved as "x=1 ".
    equation.AddText(u"a&b ");
    equation.Begin<qro_math::MathEqArrNode>();
    equation.Add<qro_math::MathENode>(u"x&=1 ");
    equation.Add<qro_math::MathENode>(u"y&=2");
    equation.End();
    equation.End();
    NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, -1);
    session->document.GetMainStory()->GetRootNode()->Append(paragraph, nullptr);
    EXPECT_EQ(Save(*session), "\r\na&b x=1 y=2");
}

TEST_F(TextFilters, FailedSaveLeavesTheOldFile) {
    const auto session = Open("new");
    const std::string path = folder_.Write("old.txt", "old");
    // The first round fails because of this request, the second because the target's folder
    // doesn't exist. The status is reset at the end of the loop so that the second failure comes
    // from the path alone.
    session->SetFilterStatus(qro_filter::DocumentSession::FILTER_STOP_REQUESTED);
    for (const std::string& target : {path, folder_.GetPath("missing/new.txt")}) {
        TextExportFilter filter;
        session->ends.clear();
        filter.Init(session.get(), nullptr, target, session.get());
        EXPECT_FALSE(filter.DoFilter());
        EXPECT_EQ(session->ends, std::vector<int>{IFilterListener::BAD_CONTENT});
        session->SetFilterStatus(qro_filter::DocumentSession::FILTER_NONE);
    }
    // The filter must not empty or replace the target before the new content is complete.
    EXPECT_EQ(folder_.Read("old.txt"), "old");
}

}  // namespace
