/*
 * Feeds small pieces of numbering XML through NumberingFileHandler and checks what ends up in the
 * document's NumberingManager and in the import context. The fixture wraps each piece as
 * word/numbering.xml in a package, and the handler fills one StoryPart that lives as long as the
 * test. Results are looked up from the numId of a list to its instance, on to its definition, and
 * from there to the formats of its levels. A style that a level refers to must be in the context
 * before reading.
 */
#include "write/filter/docx/read/formats/NumberingFileHandler.h"

#include <gtest/gtest.h>

#include "base/xml/XMLSource.h"
#include "support/StoryPart.h"
#include "support/TestPackage.h"
#include "write/model/formats/FormatManager.h"

namespace {

using qro_text::NumberingFormat;
using qro_write::NumberingDef;
using qro_write::NumberingIns;
using test_support::StoryPart;

class NumberingFileHandlerTest : public testing::Test {
protected:
    // The package and the source live only for this call, while the document and the context stay,
    // so a second call in the same test adds to what the first one left.
    void Read(const std::string& content) {
        const test_support::TestPackage package(
            {{"word/numbering.xml", StoryPart::Wrap("w:numbering", content)}});
        qro_xml::XMLSource source(package.Get(), "word/numbering.xml");
        EXPECT_TRUE(qro_write_filter::NumberingFileHandler(package.Get(), source, nullptr,
                                                           part.document, part.context)
                        .Handle());
    }
    // One level of a definition.
    const NumberingFormat& ReadLevel(const std::string& attributes, const std::string& content) {
        Read("<w:abstractNum w:abstractNumId=\"1\"><w:lvl " + attributes + ">" + content +
             "</w:lvl></w:abstractNum>");
        // The level just read is taken to be the last format in the manager, so the content must
        // yield a single level. The reference points into the manager's list; a test that reads
        // again should hold a copy.
        return *numbering.GetNumberingFormats().Get(numbering.GetNumberingFormats().GetSize() - 1);
    }
    const NumberingIns& GetList(int numId) {
        return *numbering.GetNumberingInstances().Get(
            part.context.FindNumberingInstance(numId).value());
    }
    // Null means that the list has no definition, which its instance marks with a negative index.
    // Comparing these pointers tells whether two lists share one definition.
    const NumberingDef* GetDefinition(int numId) {
        const int index = GetList(numId).GetDefinitionIndex();
        return index < 0 ? nullptr : numbering.GetNumberingDefs().Get(index);
    }

    StoryPart part;
    // Refers to a member of part, so part must be declared first.
    qro_write::NumberingManager& numbering = part.document.GetNumberingManager();
};

TEST_F(NumberingFileHandlerTest, ReadsLevels) {
    // Levels name their style by id, which must be known by now. Style 12 comes back as the
    // level's style index, and styleLevels gets the entry from style 12 to level 1, the level's
    // w:ilvl.
    part.context.styleIds.Insert(u"Heading2", 12);
    const NumberingFormat level = ReadLevel(
        "w:tplc=\"AB04120F\" w:tentative=\"1\" w:ilvl=\"1\"",
        "<w:start w:val=\"3\"/><w:numFmt w:val=\"upperRoman\"/><w:lvlRestart w:val=\"0\"/>"
        "<w:pStyle w:val=\"Heading2\"/><w:isLgl/><w:suff w:val=\"space\"/>"
        "<w:lvlText w:val=\"%1.%2.\"/><w:lvlPicBulletId w:val=\"4\"/>"
        "<w:legacy w:legacy=\"1\" w:legacyIndent=\"283\"/><w:lvlJc w:val=\"right\"/>"
        "<w:pPr><w:ind w:left=\"720\"/><w:rPr><w:i/></w:rPr></w:pPr><w:rPr><w:b/></w:rPr>");
    // The top bit of this code is set, so it does not fit a signed 32-bit number.
    EXPECT_EQ(level.GetTemplateCode(), 0xAB04120F);
    EXPECT_TRUE(level.GetTentative());
    EXPECT_EQ(level.GetStart(), 3);
    EXPECT_EQ(level.GetNumberFormat(), 1);
    EXPECT_EQ(level.GetRestartLimit(), 0);
    EXPECT_EQ(level.GetStyleIndex(), 12);
    EXPECT_EQ(part.context.styleLevels, (std::map<int, int>{{12, 1}}));
    EXPECT_TRUE(level.GetLegal());
    EXPECT_EQ(level.GetSuffix(), NumberingFormat::SUFFIX_SPACE);
    EXPECT_EQ(level.GetLevelText(), u"%1.%2.");
    EXPECT_EQ(level.GetPictureBulletId(), 4);
    EXPECT_TRUE(level.GetLegacy().GetLegacy());
    EXPECT_EQ(level.GetLegacy().GetLegacyIndent(), 283);
    EXPECT_EQ(level.GetJustification(), 2);
    const auto& formats = part.document.GetFormatManager();
    // The w:rPr inside w:pPr belongs to the paragraph format, the one after it to the level
    // itself. The level's own run format must not pick up the italic.
    const auto& paragraph = *formats.GetParagraphFormats().Get(level.GetParagraphFormatIndex());
    EXPECT_EQ(paragraph.GetLeft(), 720);
    EXPECT_TRUE(formats.GetRunFormats().Get(paragraph.GetRunIndex())->HasItalic());
    EXPECT_TRUE(formats.GetRunFormats().Get(level.GetRunFormatIndex())->HasBold());
    EXPECT_FALSE(formats.GetRunFormats().Get(level.GetRunFormatIndex())->HasItalic());
}

TEST_F(NumberingFileHandlerTest, FillsInWhatLevelsLeaveOut) {
    const NumberingFormat plain = ReadLevel("w:ilvl=\"2\"", "");
    EXPECT_TRUE(plain.HasRestartLimit());
    // Without w:lvlRestart the limit is the level's own index.
    EXPECT_EQ(plain.GetRestartLimit(), 2);
    EXPECT_EQ(plain.GetJustification(), 3);
    EXPECT_FALSE(plain.HasTemplateCode());

    // An element without a value differs from a missing one: on level 2 an empty w:lvlRestart
    // gives 1 instead of 2, and on level 0 it gives 0.
    const NumberingFormat empty = ReadLevel("w:ilvl=\"2\"", "<w:start/><w:lvlRestart/>");
    EXPECT_EQ(empty.GetStart(), 1);
    EXPECT_EQ(empty.GetRestartLimit(), 1);
    EXPECT_EQ(ReadLevel("w:ilvl=\"0\"", "<w:lvlRestart/>").GetRestartLimit(), 0);
}

TEST_F(NumberingFileHandlerTest, ReadsDefinitionsAndLists) {
    // Lists 1 and 2 share definition 5, and list 2 also overrides two of its levels. List 3 names
    // no definition, and list 4 names 99, which does not exist.
    const std::string bullet = "<w:lvl w:ilvl=\"0\"><w:numFmt w:val=\"bullet\"/></w:lvl>";
    // The attributes that tell which list it is may stand behind others.
    Read(
        "<w:abstractNum w15:restartNumberingAfterBreak=\"0\" w:abstractNumId=\"5\">"
        "<w:nsid w:val=\"FF000001\"/><w:multiLevelType w:val=\"multilevel\"/>"
        "<w:tmpl w:val=\"1A\"/><w:name w:val=\"Outline\"/>" +
        bullet +
        "</w:abstractNum><w:abstractNum w:abstractNumId=\"6\"/>"
        "<w:num w16cid:durableId=\"77\" w:numId=\"1\"><w:abstractNumId w:val=\"5\"/></w:num>"
        "<w:num w:numId=\"2\"><w:abstractNumId w:val=\"5\"/><w:lvlOverride w:ilvl=\"0\">"
        "<w:startOverride w:val=\"4\"/></w:lvlOverride><w:lvlOverride w:ilvl=\"3\">" +
        "<w:lvl w:ilvl=\"3\"><w:start w:val=\"9\"/></w:lvl></w:lvlOverride></w:num>"
        "<w:num w:numId=\"3\"/>"
        "<w:num w:numId=\"4\"><w:abstractNumId w:val=\"99\"/></w:num>");
    const NumberingDef* definition = GetDefinition(1);
    ASSERT_TRUE(definition);
    EXPECT_EQ(definition->GetIdentifier(), 0xFF000001);
    EXPECT_EQ(definition->GetName(), u"Outline");
    EXPECT_EQ(numbering.GetNumberingFormats().Get(definition->GetLevel(0))->GetNumberFormat(),
              NumberingFormat::FORMAT_BULLET);
    EXPECT_EQ(definition->GetLevel(1), -1);
    // The value of w:tmpl is hexadecimal, and the manager finds the definition by it.
    EXPECT_EQ(numbering.GetDefIndexFromTplc(0x1A), GetList(1).GetDefinitionIndex());

    const NumberingIns& list = GetList(2);
    EXPECT_EQ(GetDefinition(2), definition);
    EXPECT_EQ(list.GetSerialNumber(), GetList(1).GetSerialNumber() + 1);
    EXPECT_EQ(list.GetStartOverride(0), 4);
    // Level 0 of list 2 only gets a new start, so no format replaces it. Level 3 brings a whole
    // w:lvl and therefore has a format of its own.
    EXPECT_EQ(list.GetLevelOverride(0), -1);
    EXPECT_EQ(numbering.GetNumberingFormats().Get(list.GetLevelOverride(3))->GetStart(), 9);

    EXPECT_FALSE(GetDefinition(3));
    // List 2 set a start of 4 for this level, which must not carry over.
    EXPECT_FALSE(GetList(3).GetStartOverride(0)) << "from the list before";
    EXPECT_FALSE(GetDefinition(4)) << "not another list's numbers";
}

// Many programs write the same definition for each list, and no "nsid" to tell them apart.
TEST_F(NumberingFileHandlerTest, KeepsEqualDefinitionsApart) {
    Read(
        "<w:abstractNum w:abstractNumId=\"0\"/><w:abstractNum w:abstractNumId=\"1\"/>"
        "<w:abstractNum w:abstractNumId=\"2\"/>"
        "<w:num w:numId=\"1\"><w:abstractNumId w:val=\"0\"/></w:num>"
        "<w:num w:numId=\"2\"><w:abstractNumId w:val=\"1\"/></w:num>"
        "<w:num w:numId=\"3\"><w:abstractNumId w:val=\"2\"/></w:num>"
        "<w:num w:numId=\"4\"><w:abstractNumId w:val=\"2\"/></w:num>");
    EXPECT_NE(GetDefinition(1), GetDefinition(2));
    EXPECT_NE(GetDefinition(2), GetDefinition(3));
    EXPECT_NE(GetDefinition(1), GetDefinition(3));
    EXPECT_EQ(GetDefinition(3), GetDefinition(4)) << "these continue each other";
}

TEST_F(NumberingFileHandlerTest, IgnoresLevelsThatListsDoNotHave) {
    // If a level out of range were read, its w:pStyle would resolve to style 3 and show up in
    // styleLevels.
    part.context.styleIds.Insert(u"s", 3);
    Read(
        "</w:lvl></w:rPr></w:num></w:abstractNum><w:rPr/>"
        "<w:abstractNum w:abstractNumId=\"0\"><w:lvl w:ilvl=\"100\"><w:pStyle w:val=\"s\"/></w:lvl>"
        "<w:lvl w:ilvl=\"-1\"><w:pStyle w:val=\"s\"/></w:lvl></w:abstractNum>"
        "<w:num w:numId=\"1\"><w:abstractNumId w:val=\"0\"/><w:lvlOverride w:ilvl=\"9\">"
        "<w:startOverride w:val=\"4\"/><w:lvl w:ilvl=\"9\"/></w:lvlOverride></w:num>");
    EXPECT_TRUE(part.context.styleLevels.empty());
    EXPECT_EQ(*GetDefinition(1), NumberingDef());
    EXPECT_EQ(GetList(1), NumberingIns(GetList(1).GetDefinitionIndex(), 1));
    // The stray end tag of a w:num at the start must not register a list.
    EXPECT_EQ(numbering.GetNumberingInstances().GetSize(), 1);
}

}  // namespace
