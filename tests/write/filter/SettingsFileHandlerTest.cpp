/*
 * Feeds short pieces of WordprocessingML settings to SettingsFileHandler and compares what ends up
 * in the document model with fixed values. The fixture's Read puts a piece into the root element,
 * runs the handler on it and hands back the document's properties; note formats, theme languages
 * and equation settings are then looked up in the objects that keep them. A test that reads more
 * than once does so into the same document, so its later checks also show that a value left out
 * doesn't linger from the read before.
 */
#include "write/filter/docx/read/SettingsFileHandler.h"

#include <gtest/gtest.h>

#include "base/io/MemoryInputStream.h"
#include "base/xml/XMLSource.h"
#include "common/colors/ThemeManager.h"
#include "math/model/MathProperties.h"
#include "support/StoryPart.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/settings/DocProperties.h"

namespace {

using qro_common::RunLanguage;
using qro_write::DocProperties;
using qro_write::NoteFormat;
using test_support::StoryPart;

class SettingsFileHandlerTest : public testing::Test {
protected:
    // Returns a reference into part.document, not a copy, so another call changes what an earlier
    // result shows. A failed Handle is reported by EXPECT_TRUE because the ASSERT macros can't
    // stand in a function that returns a value.
    const DocProperties& Read(const std::string& content) {
        const std::string text = StoryPart::Wrap("w:settings", content);
        qro_xml::XMLSource source(new qro_base::MemoryInputStream(text.data(), text.size()));
        EXPECT_TRUE(
            qro_write_filter::SettingsFileHandler(source, part.document, part.context).Handle());
        return part.document.GetDocProperties();
    }

    StoryPart part;
    // Refers to the document inside part, so it has to be declared after part. It shows the state
    // after the latest Read.
    const qro_math::MathProperties& math = part.document.GetMathProperties();
};

TEST_F(SettingsFileHandlerTest, ReadsValues) {
    const DocProperties& properties = Read(R"(
        <w:writeProtection w:cryptProviderType="rsaFull" w:cryptAlgorithmSid="14"
            w:cryptSpinCount="100000" w:hash="9oN7nWkCAyEZ=" w:salt="fajf+A=="/>
        <w:view w:val="masterPages"/>
        <w:zoom w:percent="120" w:val="bestFit"/>
        <w:activeWritingStyle w:lang="en-US" w:vendorID="64" w:nlCheck="1" w:appName="MSWord"/>
        <w:proofState w:spelling="clean" w:grammar="dirty"/>
        <w:attachedTemplate r:id="rId1"/>
        <w:documentType w:val="eMail"/>
        <w:revisionView w:insDel="0"/>
        <w:documentProtection w:edit="readOnly"/>
        <w:defaultTabStop w:val="36pt"/>
        <w:hyphenationZone w:val="425.5"/>
        <w:consecutiveHyphenLimit w:val="none"/>
        <w:characterSpacingControl w:val="compressPunctuation"/>
        <w:noLineBreaksAfter w:lang="ko-KR" w:val="([{"/>
        <w:bordersDontSurroundHeader/>
        <w:defaultTableStyle w:val="TableGrid"/>
        <w:docVars><w:docVar w:name="a" w:val="b"/><w:summaryLength w:val="7"/></w:docVars>)");
    EXPECT_EQ(properties.GetWriteProtectionProviderType(), u"rsaFull");
    EXPECT_EQ(properties.GetWriteProtectionAlgorithmId(), 14);
    EXPECT_EQ(properties.GetWriteProtectionSpinCount(), 100000);
    EXPECT_EQ(properties.GetWriteProtectionHash(), u"9oN7nWkCAyEZ=");
    EXPECT_EQ(properties.GetWriteProtectionSalt(), u"fajf+A==");
    EXPECT_EQ(properties.GetView(), DocProperties::VIEW_MASTER_PAGES);
    EXPECT_EQ(properties.GetZoomType(), DocProperties::ZOOM_BEST_FIT);
    EXPECT_EQ(properties.GetZoomPercent(), 120);
    EXPECT_EQ(properties.GetWritingStyleVendor(), 64);
    EXPECT_TRUE(properties.GetWritingStyleLanguageCheck());
    EXPECT_EQ(properties.GetWritingStyleApplication(), u"MSWord");
    EXPECT_FALSE(properties.GetSpellingDirty());
    EXPECT_TRUE(properties.GetGrammarDirty());
    // The relationship id is kept as it is written, not the target behind it.
    EXPECT_EQ(properties.GetAttachedTemplate(), u"rId1");
    EXPECT_EQ(properties.GetDocumentType(), DocProperties::TYPE_EMAIL);
    // w:insDel turns off its own switch only. Markup isn't named in the element and stays on.
    EXPECT_FALSE(properties.GetRevisionViewInsertionsAndDeletions());
    EXPECT_TRUE(properties.GetRevisionViewMarkup());
    // 36pt has a unit and becomes twips: 36 * 20 = 720. The bare 425.5 is taken as twips and loses
    // its fraction.
    EXPECT_EQ(properties.GetDefaultTabStop(), 720);
    EXPECT_EQ(properties.GetHyphenationZone(), 425);
    // The word none is not a number and ends up as 0.
    EXPECT_EQ(properties.GetConsecutiveHyphenLimit(), 0);
    EXPECT_EQ(properties.GetCharacterSpacingControl(), DocProperties::COMPRESS_PUNCTUATION);
    EXPECT_EQ(properties.GetNoLineBreaksAfter(), u"([{");
    EXPECT_TRUE(properties.GetBordersDoNotSurroundHeader());
    EXPECT_EQ(properties.GetDefaultTableStyle(), u"TableGrid");
    // w:summaryLength stands inside w:docVars here and not directly under the root, so its 7 must
    // not be taken.
    EXPECT_EQ(properties.GetSummaryLength(), 0);
}

TEST_F(SettingsFileHandlerTest, ReadsSwitches) {
    // An element without w:val counts as on. GetNoSystemFonts and GetPunctuationKerning say the
    // opposite of their elements, so there a switch that is on gives false. Values are matched by
    // case: TRUE doesn't turn hyphenation on.
    const struct {
        const char* content;
        bool (DocProperties::*get)() const;
        bool value;
    } cases[] = {
        {"<w:autoHyphenation/>", &DocProperties::GetAutoHyphenation, true},
        {"<w:autoHyphenation w:val='on'/>", &DocProperties::GetAutoHyphenation, true},
        {"<w:autoHyphenation w:val='TRUE'/>", &DocProperties::GetAutoHyphenation, false},
        {"<w:evenAndOddHeaders/>", &DocProperties::GetEvenAndOddHeaders, true},
        {"<w:evenAndOddHeaders w:val='0'/>", &DocProperties::GetEvenAndOddHeaders, false},
        {"<w:embedSystemFonts/>", &DocProperties::GetNoSystemFonts, false},
        {"<w:embedSystemFonts w:val='0'/>", &DocProperties::GetNoSystemFonts, true},
        {"<w:noPunctuationKerning/>", &DocProperties::GetPunctuationKerning, false},
        {"<w:noPunctuationKerning w:val='0'/>", &DocProperties::GetPunctuationKerning, true},
        {"<w:removePersonalInformation/>", &DocProperties::GetRemovePersonalInformation, true},
        // Saving such a document must not take the names off its comments.
        {"", &DocProperties::GetRemovePersonalInformation, false},
    };
    // The cases share one document, so their order matters: the empty one at the end follows a
    // read that turned its switch on, and passes only if that value is taken back.
    for (const auto& [content, get, value] : cases)
        EXPECT_EQ((Read(content).*get)(), value) << content;
}

TEST_F(SettingsFileHandlerTest, ReadsNoteFormats) {
    // Without w:footnotePr there is no format to point to, which is -1.
    EXPECT_EQ(Read("").GetFootnoteFormat(), -1);
    const DocProperties& properties = Read(R"(
        <w:footnotePr><w:numFmt w:val="lowerRoman"/><w:footnote w:id="-1"/></w:footnotePr>
        <w:endnotePr><w:pos w:val="sectEnd"/><w:numStart w:val="5"/><w:numRestart w:val="eachSect"/>
        </w:endnotePr>)");
    const qro_write::NoteManager& notes = part.document.GetNoteManager();
    const NoteFormat* footnotes = notes.GetNoteFormat(properties.GetFootnoteFormat());
    const NoteFormat* endnotes = notes.GetNoteFormat(properties.GetEndnoteFormat());
    ASSERT_TRUE(footnotes && endnotes);
    // The arguments are start, place, restart and number format. Footnotes name only lowerRoman,
    // which is 2, and get the usual values for the rest; the w:footnote inside is no setting.
    // Endnotes name the first three and get 2 without asking for it.
    EXPECT_TRUE(*footnotes == NoteFormat(1, NoteFormat::PAGE_BOTTOM, NoteFormat::CONTINUOUS, 2));
    EXPECT_TRUE(*endnotes == NoteFormat(5, NoteFormat::SECTION_END, NoteFormat::EACH_SECTION, 2));
}

TEST_F(SettingsFileHandlerTest, ReadsThemeFontLanguages) {
    const auto read = [this](const std::string& attributes) {
        Read("<w:themeFontLang " + attributes + "/>");
        return part.document.GetThemeManager().GetThemeFontLanguages();
    };
    // The order is w:val, w:bidi, w:eastAsia. What is left out gets a default: 1025 for w:bidi
    // here, and 1142 for w:val in the next line, where en-US of this read must be gone.
    EXPECT_TRUE(read("w:val='en-US' w:eastAsia='ko-KR'") == RunLanguage(1033, 1025, 1042));
    EXPECT_TRUE(read("w:eastAsia='ja-JP' w:bidi='he-IL'") == RunLanguage(1142, 1037, 1041));
}

TEST_F(SettingsFileHandlerTest, CompletesTheDrawingGrid) {
    const auto read = [this](const std::string& spacing) {
        return Read("<w:drawingGridHorizontalSpacing w:val='" + spacing + "'/>")
            .GetDrawingGridVerticalSpacing();
    };
    // The vertical spacing is never given. It stays 0 while the horizontal one is at most 20, and
    // becomes 180 from 21 on.
    EXPECT_EQ(read("20"), 0);
    EXPECT_EQ(read("21"), 180);
}

TEST_F(SettingsFileHandlerTest, ReadsCompatibilityOptions) {
    const auto* options = Read(R"(<w:compat><w:doNotExpandShiftReturn w:val="0"/>
        <w:compatSetting w:name="compatibilityMode" w:val="15"/></w:compat><w:useFELayout/>)")
                              .GetCompatibilityProperties();
    ASSERT_TRUE(options);
    EXPECT_FALSE(options->GetDoNotExpandShiftReturn());
    // w:useFELayout counts although it stands after w:compat and not in it.
    EXPECT_TRUE(options->GetUseFELayout());
    EXPECT_FALSE(options->GetNoLeading());

    // The piece closes the root itself, so the option comes after the end of the settings and must
    // not be read. The one set by the read above is gone too.
    options = Read("</w:settings><w:useFELayout/></w:settings>").GetCompatibilityProperties();
    ASSERT_TRUE(options);
    EXPECT_FALSE(options->GetUseFELayout());
}

TEST_F(SettingsFileHandlerTest, ReadsEquationSettings) {
    Read(R"(<m:mathPr><m:mathFont m:val="Asana Math"/><m:brkBin m:val="after"/>
        <m:brkBinSub m:val="+-"/><m:smallFrac m:val="off"/><m:dispDef m:val="0"/>
        <m:lMargin m:val="0"/><m:rMargin/><m:defJc m:val="left"/><m:wrapIndent m:val="720"/>
        <m:intLim m:val="undOvr"/><m:naryLim m:val="subSup"/><m:wrapRight/></m:mathPr>)");
    EXPECT_EQ(math.mathFont, u"Asana Math");
    EXPECT_EQ(math.binaryBreak, 1);
    EXPECT_EQ(math.binarySubtractionBreak, 2);
    EXPECT_FALSE(math.smallFraction);
    EXPECT_FALSE(math.displayDefault);
    EXPECT_EQ(math.leftMargin, 0);
    // w:rMargin without a value falls back to 1440, while the 0 written for the left margin is
    // kept as a real value.
    EXPECT_EQ(math.rightMargin, 1440);
    EXPECT_EQ(math.defaultJustification, 2);
    EXPECT_EQ(math.wrapIndent, 720);
    EXPECT_EQ(math.integralLimitLocation, 0);
    EXPECT_EQ(math.naryLimitLocation, 1);
    EXPECT_TRUE(math.wrapRight);

    // Elements without a value bring back the defaults, in place of the font and the limit
    // location that the first read has set.
    Read("<m:mathPr><m:mathFont/><m:intLim/></m:mathPr>");
    EXPECT_EQ(math.mathFont, u"Cambria Math");
    EXPECT_EQ(math.integralLimitLocation, 1);
}

}  // namespace
