/*
 * Checks how the words and numbers in DOCX attributes become values of the model. Word tables are
 * looked up directly on an importer, while indents go through a list of attributes that a lambda
 * builds by hand, and the theme font helper gets bare strings. The last test skips parsing as
 * well: it fills the maps of the import context itself and runs the pass that joins styles to
 * their lists. No test leaves state behind for another.
 */
#include "write/filter/docx/read/DocxImportUtils.h"

#include <gtest/gtest.h>

#include "base/xml/XMLHandler.h"
#include "support/StoryPart.h"
#include "text/formats/ParagraphFormat.h"
#include "write/filter/docx/names/DocxConstants.h"
#include "write/filter/docx/read/DocxValueImporter.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace {

using qro_text::ParagraphFormat;
using qro_write_filter::DocxConstants;
using qro_write_filter::DocxImportUtils;
using qro_write_filter::DocxValueImporter;

// One word of each table, and those in which tables differ or that a slip would shift.
TEST(DocxValueImporter, KnowsTheWordsOfTheFormat) {
    using Getter = int (DocxValueImporter::*)(const std::u16string&) const;
    // The getters are member pointers, so one loop can ask different tables. "text" is 0 as a
    // horizontal anchor but 11 as a vertical one, which shows a mixed-up table. A capitalised,
    // empty or unknown word gives 0, which is also the value of "start" and "none", so a caller
    // can't tell a miss from these.
    const struct {
        Getter getter;
        const char16_t* word;
        int value;
    } cases[] = {
        {&DocxValueImporter::GetJc, u"start", 0},
        {&DocxValueImporter::GetJc, u"mediumKashida", 3},
        {&DocxValueImporter::GetJc, u"Right", 0},
        {&DocxValueImporter::GetVerticalJc, u"both", 3},
        {&DocxValueImporter::GetLineSpacingRule, u"atLeast", 1},
        {&DocxValueImporter::GetTextFlow, u"tbRlV", 4},
        {&DocxValueImporter::GetHAnchor, u"text", 0},
        {&DocxValueImporter::GetVAnchor, u"text", 11},
        {&DocxValueImporter::GetTabAlign, u"end", 2},
        {&DocxValueImporter::GetBrType, u"page", 22},
        {&DocxValueImporter::GetFieldType, u"separate", 30},
        {&DocxValueImporter::GetBorderValue, u"none", 0},
        {&DocxValueImporter::GetBorderValue, u"single", 1},
        {&DocxValueImporter::GetBorderValue, u"nil", 190},
        {&DocxValueImporter::GetBorderValue, u"threeDEmboss", 22},
        {&DocxValueImporter::GetBorderValue, u"heartBalloon", 104},
        {&DocxValueImporter::GetBorderValue, u"woodwork", 185},
        {&DocxValueImporter::GetBorderValue, u"nils", 190},
        {&DocxValueImporter::GetShd, u"pct37", 37},
        {&DocxValueImporter::GetShd, u"nil", 113},
        {&DocxValueImporter::GetNumFormat, u"iroha", 13},
        {&DocxValueImporter::GetNumFormat, u"iraoha", 13},
        {&DocxValueImporter::GetNumFormat, u"koreanDigital", 41},
        {&DocxValueImporter::GetNumFormat, u"none", 60},
        {&DocxValueImporter::GetRelFrom, u"topMargin", 9},
        {&DocxValueImporter::GetDrawingMLUnderlineMap, u"heavy", 4},
        {&DocxValueImporter::GetDrawingMLTextAlignMap, u"justLow", 3},
        {&DocxValueImporter::GetJc, u"", 0},
        {&DocxValueImporter::GetBorderValue, u"unknown", 0},
    };
    const DocxValueImporter importer;
    for (const auto& [getter, word, value] : cases)
        EXPECT_EQ((importer.*getter)(word), value) << testing::PrintToString(word);
}

// The indent helper finds attributes by the ids registered in a handler. Nothing is parsed here,
// so the callbacks stay empty.
class Handler : public qro_xml::XMLHandler {
public:
    void StartDocument() override {}
    void EndDocument() override {}
    void StartTag(std::u16string&, std::u16string&, qro_xml::XMLAttributes&) override {}
    void EndTag(std::u16string&, std::u16string&) override {}
    void Text(std::u16string&) override {}
};

TEST(DocxImportUtils, ReadsIndents) {
    const DocxConstants constants;
    Handler handler;
    // Only these names are known to the handler. "right" is left out on purpose for the last
    // check, where its value must be ignored.
    for (const int id :
         {DocxConstants::ATTR_LEFT, DocxConstants::ATTR_START, DocxConstants::ATTR_END,
          DocxConstants::ATTR_LEFT_CHARS, DocxConstants::ATTR_FIRST_LINE,
          DocxConstants::ATTR_HANGING, DocxConstants::ATTR_HANGING_CHARS})
        handler.PutAttrId(constants.GetAttr(static_cast<unsigned short>(id)), id);

    // The list holds pointers into the vector, so the vector gets its full size first; growing it
    // in the loop would leave earlier pointers dangling.
    const auto read = [&](std::vector<std::pair<std::u16string, std::u16string>> values) {
        std::vector<qro_xml::XMLAttribute> attributes(values.size());
        qro_xml::XMLAttributes list;
        for (size_t i = 0; i < values.size(); ++i) {
            attributes[i].localName = values[i].first;
            attributes[i].value = values[i].second;
            list.push_back(&attributes[i]);
        }
        ParagraphFormat format;
        DocxImportUtils::SetParagraphIndent(format, handler, list);
        return format;
    };
    EXPECT_EQ(read({{u"left", u"-720"}}).GetLeft(), -720);
    // Values below -31680 are raised to that limit.
    EXPECT_EQ(read({{u"left", u"-40000"}}).GetLeft(), -31680);
    // Units are converted to twentieths of a point: one inch is 72 * 20 = 1440.
    EXPECT_EQ(read({{u"left", u"1in"}}).GetLeft(), 1440);
    EXPECT_EQ(read({{u"left", u"100"}, {u"start", u"200"}}).GetLeft(), 200);
    EXPECT_EQ(read({{u"end", u"360"}}).GetRight(), 360);
    // The value for an indent that isn't set.
    EXPECT_EQ(read({{u"left", u"31680"}}).GetLeft(), 180);
    // What 31680 falls back to depends on the attribute: 90 for the two character counts, 180 for
    // left and hanging, 0 for the first line.
    EXPECT_EQ(read({{u"leftChars", u"31680"}}).GetLeftChars(), 90);
    EXPECT_EQ(read({{u"hanging", u"31680"}}).GetHanging(), 180);
    EXPECT_EQ(read({{u"hangingChars", u"31680"}}).GetHangingChars(), 90);
    EXPECT_EQ(read({{u"firstLine", u"31680"}}).GetFirstLine(), 0);
    // Not registered.
    EXPECT_FALSE(read({{u"right", u"100"}}).HasRight());
}

TEST(DocxImportUtils, TakesThemeFontsApart) {
    // The first part of the name gives the flag, the rest the script: 1 for Bidi, 2 for EastAsia
    // and 0 for HAnsi. An empty name gives false and 0.
    const struct {
        std::u16string name;
        bool major;
        int script;
    } cases[] = {{u"majorBidi", true, 1},
                 {u"minorEastAsia", false, 2},
                 {u"majorHAnsi", true, 0},
                 {u"", false, 0}};
    for (const auto& [name, major, script] : cases) {
        // Both results start with wrong values, so a helper that leaves one untouched fails.
        bool foundMajor = !major;
        int foundScript = -1;
        DocxImportUtils::HandleRunFontTheme(name, foundMajor, foundScript);
        EXPECT_EQ(foundMajor, major);
        EXPECT_EQ(foundScript, script);
    }
}

TEST(DocxImportUtils, GivesStylesTheirLists) {
    test_support::StoryPart part;
    qro_write::StyleManager& styles = part.document.GetStyleManager();
    auto& formats = part.document.GetFormatManager().GetParagraphFormats();
    ParagraphFormat centered;
    centered.SetLogicalAlign(1);
    std::vector<int> indices;
    for (const char16_t* name : {u"plain", u"first", u"second", u"removed", u"unknown"}) {
        qro_write::Style style(qro_write::Style::PARAGRAPH);
        style.SetName(name);
        // Only "first" gets a format of its own; its alignment must survive when the list is
        // added.
        if (indices.size() == 1)
            style.SetParagraphFormatIndex(formats.Register(centered));
        indices.push_back(styles.AddStyle(style));
    }
    // Instance 7 belongs to list 3. The styles ask for 7, for 0, which takes them out of lists,
    // and for 8, which has no instance; 9999 is no style at all and must do no harm.
    part.context.numberingInstances = {{7, 3}};
    part.context.styleNumberings = {
        {indices[1], 7}, {indices[2], 7}, {indices[3], 0}, {indices[4], 8}, {9999, 7}};
    part.context.styleLevels = {{indices[1], 2}};
    DocxImportUtils::UpdateStyleNumberingFormat(part.document, part.context);

    // Follows a style to its paragraph format and from there to the reference. It can't be used
    // for "plain", whose format index stays -1.
    const auto getReference = [&](int style) {
        const ParagraphFormat& format =
            *formats.Get(styles.GetStyle(indices[style])->GetParagraphFormatIndex());
        return *part.document.GetNumberingManager().GetNumberingRefs().Get(
            format.GetNumberingRefIndex());
    };
    EXPECT_EQ(styles.GetStyle(indices[0])->GetParagraphFormatIndex(), -1);
    EXPECT_EQ(getReference(1), qro_write::NumberingRef(3, 2));
    EXPECT_EQ(
        formats.Get(styles.GetStyle(indices[1])->GetParagraphFormatIndex())->GetLogicalAlign(), 1);
    EXPECT_EQ(getReference(2), qro_write::NumberingRef(3, 0));
    // Both have no list, but the flag tells a style that was taken out of its list from one whose
    // instance is unknown.
    EXPECT_EQ(getReference(3), qro_write::NumberingRef(-1, 0, true));
    EXPECT_EQ(getReference(4), qro_write::NumberingRef(-1, 0));
}

}  // namespace
