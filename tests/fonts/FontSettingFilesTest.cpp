/*
 * Writes small setting files into a temporary folder and checks which font indexes the readers
 * make of them. The fixture fills a FontTable in a fixed order, so the expected numbers can be
 * read from the names: F3 is 3, Missing is 10. The last test needs no table and checks font file
 * names and the language code of the interface.
 */
#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "fonts/FontInfo.h"
#include "fonts/FontTable.h"
#include "fonts/files/DefaultFontsReader.h"
#include "fonts/files/FontChainReader.h"
#include "fonts/files/FontSettings.h"
#include "fonts/files/ScriptDefaultFontsReader.h"
#include "support/TemporaryFolder.h"

using namespace qro_common;

namespace {

// A table with the installed fonts F0 to F9 and the missing font Missing, index 10.
class FontSettingFilesTest : public testing::Test {
protected:
    // Indexes follow the order of registration, so a font added here shifts the numbers expected
    // below. The faces are handed to the table and not deleted here.
    FontSettingFilesTest() {
        for (int i = 0; i < 10; ++i) {
            auto* face = new FontInfo;
            face->name = "F" + std::to_string(i);
            face->filePath = "/font.ttf";
            table_.RegisterFontInfo(face, true);
        }
        table_.RegisterName("Missing");
        std::filesystem::create_directory(folder_.GetPath("FInfo"));
    }

    FontTable table_;
    test_support::TemporaryFolder folder_;
    // Built from folder_, so it has to be declared after it.
    std::string storage_ = folder_.GetPath() + "/";
};

TEST_F(FontSettingFilesTest, ReadsDefaultFonts) {
    using Indexes = std::vector<int>;
    const DefaultFontsReader reader(storage_);
    EXPECT_FALSE(reader.Read(table_));
    // At most five fonts are kept, so F5 drops out of the first case, and a leading empty line
    // costs F4 its place. A trailing space makes "F1 " an unknown name. An empty file gives an
    // empty list, a missing file gives no list.
    const std::pair<const char*, Indexes> cases[] = {
        {"F0\n\nF1\n\nF2\n\nF3\n\nF4\n\nF5\n", {0, 1, 2, 3, 4}},
        {"\nF0\n\nF1\n\nF2\n\nF3\n\nF4\n", {0, 1, 2, 3}},
        {"Missing\r\n#F5\r\nF1\r\nF2\r\n \t\r\n\r\nF3", {1, 3}},
        {"F1 \n", {}},
        {"", {}},
    };
    for (const auto& [text, indexes] : cases) {
        folder_.Write("FInfo/df", text);
        EXPECT_EQ(reader.Read(table_), indexes) << text;
    }
}

TEST_F(FontSettingFilesTest, ReadsScriptDefaults) {
    const std::string path = folder_.Write("sf",
                                           "F0\n11\nMissing\nF1\nF2\n\n# 20\n59\r\nF3\r\n12\nF4\n"
                                           "200\n68\nF5\n999999999999999999999\n120\nF6");
    // Script 11 gets F1: Missing isn't installed, and F2 comes after a font was found. 200 lies
    // outside the 128 entries, and 12 and 120 stay at -1 although installed fonts follow them.
    const std::vector<int> defaults = ScriptDefaultFontsReader(path).Read(table_);
    std::vector<int> expected(128, -1);
    expected[0] = 0;
    expected[11] = 1;
    expected[59] = 3;
    expected[68] = 5;
    EXPECT_EQ(defaults, expected);
    EXPECT_EQ(ScriptDefaultFontsReader(folder_.GetPath("none")).Read(table_),
              std::vector<int>(128, -1));
}

TEST_F(FontSettingFilesTest, ReadsFontChains) {
    folder_.Write("FInfo/fc",
                  "New\n# comment\nF1\nMissing\n\nF2\n\nNew\nF3\n\nF4\nF5\r\n \t\nF6\nF7\n");
    FontChainReader::Chains chains;
    FontChainReader(storage_).Read(table_, chains);
    // New isn't in the table, so it is added as 11, and its second chain with F3 is ignored. F2
    // has nothing to fall back on and gets no chain. The carriage return stays part of "F5\r",
    // which makes it a new font, 12.
    EXPECT_EQ(chains, (FontChainReader::Chains{{11, {1, 10}}, {4, {12}}}));
    EXPECT_EQ(table_.GetFont(11)->name, "New");
    EXPECT_EQ(table_.GetFont(12)->name, "F5\r");
}

TEST(FontSettings, KnowsFontFilesAndLanguages) {
    for (const char* path : {"a.ttf", "a.TTC", "a.otf.bak"})
        EXPECT_TRUE(isFontFile(path)) << path;
    for (const char* path : {"a.Ttf", "a.woff", "ttf"})
        EXPECT_FALSE(isFontFile(path)) << path;

    // The environment is shared by the whole process, so the locale is put back for the tests that
    // follow.
    qro_base::Environment& environment = *qro_base::Environment::GetInstance();
    const qro_base::Locale before = environment.GetUILocale();
    EXPECT_EQ(getUILangCode(), 1033u);
    environment.SetUILocale(qro_base::Locale("xx", "YY"));
    EXPECT_EQ(getUILangCode(), 0u);
    environment.SetUILocale(before);
}

}  // namespace
