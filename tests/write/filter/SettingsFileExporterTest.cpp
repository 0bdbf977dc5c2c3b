/*
 * Reads the settings part of a DOCX file into a document, exports it again and compares the XML.
 * Copy() does the round trip: SettingsFileHandler fills the document of a StoryPart,
 * SettingsFileExporter writes from that document, and the children of the root element are
 * returned. The result has the form of the input, so it can be compared directly or passed to
 * Copy() once more. The StoryPart belongs to the caller, who can prepare its document beforehand
 * and inspect it afterwards.
 */
#include "write/filter/docx/write/SettingsFileExporter.h"

#include <gtest/gtest.h>

#include "base/io/MemoryInputStream.h"
#include "base/io/MemoryOutputStream.h"
#include "base/xml/XMLSource.h"
#include "base/xml/XMLWriter.h"
#include "openxml/EncryptedOpenXMLManager.h"
#include "support/StoryPart.h"
#include "support/TestFilterSession.h"
#include "write/filter/docx/read/SettingsFileHandler.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/model/annotations/Note.h"
#include "write/model/settings/DocProperties.h"

namespace {

using test_support::StoryPart;

// Reads settings and writes them again.
std::string Copy(const std::string& content, StoryPart& part) {
    const std::string text = StoryPart::Wrap("w:settings", content);
    qro_xml::XMLSource source(new qro_base::MemoryInputStream(text.data(), text.size()));
    qro_write_filter::SettingsFileHandler(source, part.document, part.context).Handle();

    test_support::TestFilterSession session("");
    qro_write_filter::DocxExportContext context(session, nullptr);
    // Gives the export one footnote and one endnote. The lists hold pointers to this object, so it
    // must stay alive until ExportPart() is done.
    const qro_write::Note note(1, qro_write::Note::FOOTNOTE);
    context.footnotes = {&note};
    context.endnotes = {&note};
    // The stream writes into this buffer of 65536 bytes, so larger settings need a larger one.
    std::string written(1 << 16, '\0');
    qro_base::MemoryOutputStream out(written.data(), static_cast<unsigned int>(written.size()));
    qro_xml::XMLWriter xml(out);
    qro_write_filter::SettingsFileExporter(part.document, context, xml).ExportPart();
    // Cuts off the unused zero bytes behind the output; Tell() has the right length only after the
    // export.
    written.resize(out.Tell());
    // Looks for the ">" behind the tag name, and not for a fixed length, because the root's start
    // tag may carry attributes. The + 1 moves to the first child.
    const size_t begin = written.find('>', written.find("<w:settings")) + 1;
    return written.substr(begin, written.rfind("</w:settings>") - begin);
}

TEST(SettingsFileExporter, WritesWhatItsReaderUnderstands) {
    // The comparison is exact, so elements and attributes must stand in the order and spelling the
    // exporter uses: "1" in one place, "false" in another. A new setting belongs where the
    // exporter writes it. The values include escaped characters (A&amp;B and &lt;), an empty
    // variable and a grid distance of 0, which must not be dropped as if they were missing.
    const std::string settings =
        R"(<w:writeProtection w:recommended="1" w:cryptProviderType="rsaAES" w:hash="a=="/>)"
        R"(<w:view w:val="masterPages"/><w:zoom w:val="bestFit" w:percent="120"/>)"
        "<w:doNotDisplayPageBoundaries/><w:embedSystemFonts/><w:mirrorMargins/>"
        "<w:bordersDoNotSurroundHeader/><w:hideGrammaticalErrors/>"
        R"(<w:proofState w:spelling="clean" w:grammar="dirty"/><w:documentType w:val="eMail"/>)"
        R"(<w:revisionView w:insDel="false"/><w:trackRevisions/>)"
        R"(<w:documentProtection w:edit="forms" w:enforcement="1" w:hash="a=="/>)"
        R"(<w:defaultTabStop w:val="851"/>)"
        R"(<w:hyphenationZone w:val="425"/><w:defaultTableStyle w:val="A&amp;B"/>)"
        R"(<w:displayHorizontalDrawingGridEvery w:val="0"/>)"
        R"(<w:displayVerticalDrawingGridEvery w:val="2"/><w:doNotUseMarginsForDrawingGridOrigin/>)"
        R"(<w:drawingGridVerticalOrigin w:val="1800"/><w:noPunctuationKerning/>)"
        R"(<w:characterSpacingControl w:val="compressPunctuation"/>)"
        R"(<w:noLineBreaksAfter w:lang="ko-KR" w:val="([{"/><w:saveInvalidXml/>)"
        R"(<w:footnotePr><w:pos w:val="beneathText"/><w:numFmt w:val="chicago"/>)"
        R"(<w:numStart w:val="3"/><w:numRestart w:val="eachPage"/>)"
        R"(<w:footnote w:id="-1"/><w:footnote w:id="0"/></w:footnotePr>)"
        R"(<w:endnotePr><w:pos w:val="sectEnd"/><w:numFmt w:val="decimal"/>)"
        R"(<w:endnote w:id="-1"/><w:endnote w:id="0"/></w:endnotePr>)"
        R"(<w:compat><w:spaceForUL/><w:useFELayout/>)"
        R"(<w:compatSetting w:name="compatibilityMode" )"
        R"(w:uri="http://schemas.microsoft.com/office/word" w:val="14"/>)"
        R"(<w:compatSetting w:name="overrideTableStyleFontSizeAndJustification" )"
        R"(w:uri="http://schemas.microsoft.com/office/word" w:val="1"/>)"
        R"(<w:compatSetting w:name="enableOpenTypeFeatures" )"
        R"(w:uri="http://schemas.microsoft.com/office/word" w:val="1"/>)"
        R"(<w:compatSetting w:name="doNotFlipMirrorIndents" )"
        R"(w:uri="http://schemas.microsoft.com/office/word" w:val="1"/></w:compat>)"
        R"(<w:docVars><w:docVar w:name="a" w:val="&lt;"/><w:docVar w:name="b" w:val=""/>)"
        "</w:docVars>"
        R"(<m:mathPr><m:mathFont m:val="Font"/><m:brkBin m:val="repeat"/><m:brkBinSub m:val="+-"/>)"
        R"(<m:smallFrac m:val="1"/><m:dispDef m:val="0"/><m:lMargin m:val="1"/>)"
        R"(<m:rMargin m:val="2"/><m:defJc m:val="right"/><m:preSp m:val="3"/><m:postSp m:val="4"/>)"
        R"(<m:interSp m:val="5"/><m:intraSp m:val="6"/><m:wrapIndent m:val="7"/>)"
        R"(<m:intLim m:val="undOvr"/><m:naryLim m:val="subSup"/></m:mathPr>)"
        R"(<w:themeFontLang w:val="x-none" w:eastAsia="ja-JP"/>)"
        R"(<w:clrSchemeMapping w:bg1="dark1" w:t1="light1"/><w:decimalSymbol w:val=","/>)";
    StoryPart part;
    EXPECT_EQ(Copy(settings, part), settings);
}

// Other programs would take the styles of a template of their own.
TEST(SettingsFileExporter, AsksForNoStylesOfATemplate) {
    StoryPart part;
    EXPECT_EQ(Copy("<w:linkStyles/>", part).find("linkStyles"), std::string::npos);
    // The flag did reach the model, so it is the exporter that leaves the element out and not the
    // reader that lost it.
    EXPECT_TRUE(part.document.GetDocProperties().GetLinkStyles());
}

TEST(SettingsFileExporter, WritesAnyZoom) {
    StoryPart part;
    // The percentage does not fit into 32 bits. The test asks just for a zoom element in the
    // output and leaves its value open.
    EXPECT_NE(Copy(R"(<w:zoom w:percent="99999999999"/>)", part).find("w:zoom"), std::string::npos);
}

TEST(SettingsFileExporter, HashesTheWriteProtectionPassword) {
    StoryPart first;
    // Set before Copy() reads the old settings into the same document, so reading them must not
    // discard the password.
    first.document.GetDocProperties().SetWriteProtectionPassword(u"secret");
    StoryPart second;
    const std::string old = R"(<w:writeProtection w:recommended="1" w:hash="a=="/>)";
    // The inner call replaces the old hash with one made from the password. The outer call reads
    // that output into a second document, which was not given the password, and writes it again.
    const std::string written = Copy(Copy(old, first), second);
    EXPECT_EQ(written.find("secret"), std::string::npos);
    EXPECT_EQ(written.find("a=="), std::string::npos);
    // The recommendation from the old settings survives although the hash beside it is replaced.
    EXPECT_NE(written.find(R"(<w:writeProtection w:recommended="1" )"), std::string::npos);
    const qro_write::DocProperties& properties = second.document.GetDocProperties();
    // Checks the password against the algorithm, spin count, salt and hash that the second
    // document read from the XML, which shows that the written values are complete and belong
    // together.
    EXPECT_TRUE(qro_filter_import_openxml::EncryptedOpenXMLManager::CompareWritePassword(
        u"secret", properties.GetWriteProtectionAlgorithmId(),
        properties.GetWriteProtectionSpinCount(), properties.GetWriteProtectionSalt(),
        properties.GetWriteProtectionHash()));
}

}  // namespace
