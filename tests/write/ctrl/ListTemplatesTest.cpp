/*
 * Turns template codes into numbering levels and definitions and checks the result field by field.
 * The fixture fills a document's NumberingManager with the default gallery; CreateLvl then adds a
 * level for a code and returns its index among the numbering formats. A level refers to its indent
 * and font by index too, so the tests follow those into the document's FormatManager. A code made
 * during a test has to be registered with a sample level before it can be found.
 */
#include <gtest/gtest.h>

#include "fonts/FontManager.h"
#include "support/TestFonts.h"
#include "text/formats/NumberingFormat.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace {

using qro_text::NumberingFormat;
using qro_write::NumberingDef;
using qro_write_ctrl::NumberingFormatUtils;

class ListTemplates : public testing::Test {
protected:
    ListTemplates() {
        test_support::StartTestFonts();
        NumberingFormatUtils::RegistDefaultNumbering(numbering);
    }

    const NumberingFormat& GetLevel(int index) const {
        return *numbering.GetNumberingFormats().Get(index);
    }
    // Left edge and first line, where a negative first line hangs: {800, -400} puts the first line
    // at 400 and the others at 800.
    std::pair<int, int> GetIndent(const NumberingFormat& level) const {
        const auto* format =
            document.GetFormatManager().GetParagraphFormats().Get(level.GetParagraphFormatIndex());
        return {format->GetLeft(), format->GetFirstLine()};
    }
    int CreateLevel(int level, unsigned int tplc, const std::string* text = nullptr,
                    const std::string* font = nullptr) {
        return NumberingFormatUtils::CreateLvl(document, static_cast<signed char>(level), tplc,
                                               text, font, 0, false, false);
    }

    qro_write::Document document;
    qro_write::NumberingManager& numbering = document.GetNumberingManager();
};

TEST_F(ListTemplates, FillTheGalleries) {
    std::vector<unsigned int> bullets, numbers, definitions;
    numbering.GetBulletedLevelTplcs(bullets);
    numbering.GetNumberedLevelTplcs(numbers);
    numbering.GetDefTplcs(definitions);
    EXPECT_EQ(bullets, (std::vector<unsigned int>{0, 0x0409006C, 0x0409006E, 0x04090075, 0x04090076,
                                                  0x040900A1, 0x040900B2, 0x040900D8, 0x040900FC}));
    EXPECT_EQ(numbers, (std::vector<unsigned int>{0, 0x0409000F, 0x04090013, 0x04090019, 0x0409001B,
                                                  0x3E7ED196, 0x4392858C, 0x6F36D066, 0xFFFFFFFB,
                                                  0xFFFFFFFC, 0xFFFFFFFD, 0xFFFFFFFE, 0xFFFFFFFF}));
    EXPECT_EQ(definitions, (std::vector<unsigned int>{0, 0xF0000000, 0xF0000001, 0xF0000002}));
}

TEST_F(ListTemplates, MakeLevels) {
    using Indent = std::pair<int, int>;
    // Each level adds 400 to a left edge of 800, so level 3 stands at 800 + 3 * 400 = 2000 and
    // level 8 at 4000; only 0xFFFFFFFC and 0xFFFFFFFB have 709 instead. Placeholders count from
    // one, so level 8 reads %9., and these two codes name all levels down to their own.
    const struct {
        unsigned int tplc;
        int level;
        int numberFormat;
        std::u16string_view text;
        int suffix;
        Indent indent;
    } cases[] = {
        {0, 0, 60, u"", 2, {800, -400}},
        {0x0409000F, 0, 0, u"%1.", 2, {800, -400}},
        {0x04090013, 8, 1, u"%9.", 2, {4000, -400}},
        {0x3E7ED196, 3, 4, u"%4)", 2, {2000, -400}},
        {0xFFFFFFFE, 1, 24, u"(%2)", 2, {1200, -400}},
        {0xFFFFFFFF, 0, 18, u"%1", 2, {800, -400}},
        {0xFFFFFFFC, 2, 0, u"%1-%2-%3", 2, {709, -709}},
        {0xFFFFFFFB, 2, 0, u"%1. %2. %3.", 2, {709, -709}},
        {0x040900D8, 0, 23, u"\uF0D8", 2, {800, -400}},
        {0xFFFE0009, 0, 0, u"", 2, {800, -400}},
        {0xFFFF0009, 0, 23, u"", 2, {800, -400}},
    };
    for (const auto& expected : cases) {
        const NumberingFormat& level = GetLevel(CreateLevel(expected.level, expected.tplc));
        EXPECT_EQ(level.GetNumberFormat(), expected.numberFormat) << std::hex << expected.tplc;
        EXPECT_EQ(level.GetLevelText(), expected.text) << std::hex << expected.tplc;
        EXPECT_EQ(level.GetSuffix(), expected.suffix);
        EXPECT_EQ(level.GetStart(), 1);
        EXPECT_EQ(level.GetTemplateCode(), expected.tplc);
        EXPECT_EQ(GetIndent(level), expected.indent);
        // Only number format 23 brings a run format, even with the empty text of 0xFFFF0009;
        // otherwise the index is negative.
        EXPECT_EQ(level.GetRunFormatIndex() >= 0, expected.numberFormat == 23);
    }
    const int model = CreateLevel(5, 0x0409000F);
    // The new level is level 0, which by itself would stand at 800. Its 2800 is that of the model,
    // 800 + 5 * 400, so the indent comes from the level passed in.
    const NumberingFormat& like = GetLevel(NumberingFormatUtils::CreateLvl(
        document, 0, 0x0409006C, nullptr, nullptr, GetLevel(model)));
    EXPECT_EQ(GetIndent(like), Indent(2800, -400));
}

TEST_F(ListTemplates, RememberWhatUsersDefine) {
    const std::string text = "★", font(300, 'F');
    const unsigned int tplc = NumberingFormatUtils::CreateTplc(NumberingFormatUtils::NEW_BULLET);
    // The unknown kind 5 yields 0 and must not use up a code, or the next bullet wouldn't be tplc
    // + 1.
    EXPECT_EQ(NumberingFormatUtils::CreateTplc(5), 0u);
    EXPECT_EQ(NumberingFormatUtils::CreateTplc(NumberingFormatUtils::NEW_BULLET), tplc + 1);
    // The code was made but not registered yet, so both searches answer 0, the value for none.
    EXPECT_EQ(NumberingFormatUtils::FindTplc(document, &text, &font), 0u);
    EXPECT_EQ(NumberingFormatUtils::FindTplc(document, &text, nullptr), 0u);

    numbering.RegistBulletedLevelTplc(tplc, CreateLevel(0, tplc, &text, &font));
    EXPECT_EQ(NumberingFormatUtils::FindTplc(document, &text, &font), tplc);
    // No text is passed here: star and font come from the level registered above, although that
    // one was made for level 0.
    const NumberingFormat& level = GetLevel(CreateLevel(1, tplc));
    EXPECT_EQ(level.GetLevelText(), u"★");
    const auto& formats = document.GetFormatManager();
    const auto* run = formats.GetRunFormats().Get(level.GetRunFormatIndex());
    EXPECT_EQ(formats.GetRunFonts().Get(run->GetRunFontsIndex())->GetAscii(),
              qro_common::FontManager::instance->GetFontIndex(font));

    const unsigned int number = NumberingFormatUtils::CreateTplc(NumberingFormatUtils::NEW_NUMBER);
    // The sample is a level 0, yet a level 2 made from its code reads %3., so the placeholder
    // follows the level asked for.
    numbering.RegistNumberedLevelTplc(number, CreateLevel(0, 0x0409001B));
    EXPECT_EQ(GetLevel(CreateLevel(2, number)).GetLevelText(), u"%3.");
    EXPECT_EQ(GetLevel(CreateLevel(2, number)).GetNumberFormat(), 2);
}

TEST_F(ListTemplates, MakeDefinitions) {
    // Ends each level with a bar and writes - for a level that isn't set, to keep it apart from
    // one whose text is empty. Thus %4)|||||| is level 3 followed by five empty levels.
    const auto getTexts = [this](const NumberingDef& definition) {
        std::u16string texts;
        for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
            const int index = definition.GetLevel(level);
            texts += (index < 0 ? u"-" : GetLevel(index).GetLevelText()) + u"|";
        }
        return texts;
    };
    NumberingDef numbers, bullets, mixed, outline, unknown;
    NumberingFormatUtils::CreateDefaultDef(document, numbers, false, 100);
    EXPECT_EQ(getTexts(numbers), u"%1.|%2.|%3.|%4.|%5.|%6.|%7.|%8.|%9.|");
    EXPECT_EQ(GetLevel(numbers.GetLevel(5)).GetNumberFormat(), 2);
    // Level 1 would stand at 1200, and the 100 passed to CreateDefaultDef moves it to 1300.
    EXPECT_EQ(GetIndent(GetLevel(numbers.GetLevel(1))), std::pair(1300, -400));
    EXPECT_EQ(numbers.GetMultiLevelType(), NumberingDef::HYBRID_MULTILEVEL);
    EXPECT_FALSE(numbers.HasTemplateCode());
    NumberingFormatUtils::CreateDefaultDef(document, bullets, true, 0);
    EXPECT_EQ(getTexts(bullets).substr(0, 8), u"\uF06C|\uF06E|\uF075|\uF06C|");
    EXPECT_NE(numbers.GetIdentifier(), bullets.GetIdentifier());

    NumberingFormatUtils::CreateMultiLevelDef(document, mixed, 0xF0000001);
    EXPECT_EQ(getTexts(mixed), u"%1.|%2.|%3.|%4)||||||");
    EXPECT_EQ(GetIndent(GetLevel(mixed.GetLevel(8))), std::pair(3825, -425));
    NumberingFormatUtils::CreateMultiLevelDef(document, outline, 0xF0000000);
    EXPECT_EQ(getTexts(outline).substr(0, 9), u"%1|%1-%2|");
    // The gallery has no definition 7. The code is kept all the same, but none of the levels is
    // set.
    NumberingFormatUtils::CreateMultiLevelDef(document, unknown, 7);
    EXPECT_EQ(getTexts(unknown), u"-|-|-|-|-|-|-|-|-|");
    EXPECT_EQ(unknown.GetTemplateCode(), 7u);
}

}  // namespace
