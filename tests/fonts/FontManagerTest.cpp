/*
 * Tests the font manager as a whole, from finding font files to measuring, substituting and
 * outlining characters. The HostFonts tests share the one global manager over the installed fonts,
 * so names registered by one test may still be known in the next. The FontManagerTest cases give
 * every test its own font folder and cache, change the files and start further managers on them,
 * which can learn of earlier ones through the disk alone. There, Initialize(false) accepts just a
 * usable cache, Initialize(true) may build one, and Update takes in changed fonts while the
 * manager runs.
 */
#include "fonts/FontManager.h"

#include <chrono>
#include <filesystem>

#include <gtest/gtest.h>

#include "fonts/Font.h"
#include "fonts/FontInfo.h"
#include "fonts/metrics/FontMetrics.h"
#include "platform/host/HostFontInfoFileExtracter.h"
#include "platform/host/HostFontManager.h"
#include "support/TemporaryFolder.h"
#include "support/TestFonts.h"
#include "support/TestPath.h"

using namespace qro_common;

namespace {

namespace fs = std::filesystem;

constexpr char SANS[] = "/usr/share/fonts/truetype/liberation/LiberationSans-Regular.ttf";
constexpr char SANS_BOLD[] = "/usr/share/fonts/truetype/liberation/LiberationSans-Bold.ttf";
constexpr char SANS_BOLD_ITALIC[] =
    "/usr/share/fonts/truetype/liberation/LiberationSans-BoldItalic.ttf";
constexpr char DEJAVU[] = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";
constexpr char CALADEA[] = "/usr/share/fonts/truetype/crosextra/Caladea-Regular.ttf";
constexpr unsigned int GRINNING_FACE = 0x1F600;  // only in DejaVu

// Advance of 'A' in units, divided by the 2048 units of the em: about 0.667 plain and 0.722 bold.
// As unknown fonts are measured in Liberation Sans, these widths also reveal that a font was
// replaced.
constexpr float SANS_A = 1366 / 2048.0f;
constexpr float SANS_BOLD_A = 1479 / 2048.0f;

// A manager over a font folder of its own.
class FontManagerTest : public testing::Test {
protected:
    // The folder has to exist before a test copies fonts into it or sets its time.
    FontManagerTest() { fs::create_directory(fonts_); }

    // Each manager gets its own extracter on the same storage, so two managers share the cache
    // files but nothing in memory.
    std::unique_ptr<FontManager> MakeManager() {
        return std::make_unique<qro_host::HostFontManager>(
            new qro_host::HostFontInfoFileExtracter(folder_.GetPath() + "/"),
            std::vector<std::string>{fonts_});
    }

    // Changes the folder's time, which counts in seconds.
    void Touch() {
        // Steps of two seconds give each change a different time, however fast the test runs.
        // Setting it by hand is needed because overwriting a file in place needn't change its
        // folder's time.
        time_ += std::chrono::seconds(2);
        fs::last_write_time(fonts_, time_);
    }
    void Install(const std::string& file) {
        fs::copy(file, fonts_, fs::copy_options::overwrite_existing);
        Touch();
    }
    void Write(const std::string& name, const std::string& bytes) {
        folder_.Write("fonts/" + name, bytes);
        Touch();
    }

    // Register also accepts unknown names and gives them an index, so asking for the width of a
    // missing font adds it to the manager.
    static float WidthOfA(FontManager& manager, const std::string& font, bool bold = false) {
        return manager.GetCharAdvanceRatio(manager.Register(font), 'A', bold, false);
    }

    // The order matters: fonts_ is made from folder_.
    test_support::TemporaryFolder folder_;
    std::string fonts_ = folder_.GetPath("fonts");
    fs::file_time_type time_ = fs::file_time_type::clock::now();
};

std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Gives every glyph the same advance, and the file another size.
std::string WithAdvances(std::string font, char highByte) {
    // The first match is the entry in the table directory, with the table's offset at byte 8 and
    // its length at byte 12.
    const size_t entry = font.find("hmtx");
    const auto number = [&](size_t position) {
        size_t value = 0;
        // Big-endian; the cast keeps bytes above 127 from being extended with their sign.
        for (size_t i = 0; i < 4; ++i)
            value = value << 8 | static_cast<unsigned char>(font[position + i]);
        return value;
    };
    const size_t start = number(entry + 8);
    // An entry is a two-byte advance and a two-byte side bearing, and just the advance is
    // replaced. A high byte of 4 makes it 0x0400 = 1024 units, half of a 2048 em.
    for (size_t i = start; i + 4 <= start + number(entry + 12); i += 4) {
        font[i] = highByte;
        font[i + 1] = 0;
    }
    return font + '\0';
}

TEST(HostFonts, MeasureWithTheFontFiles) {
    test_support::StartTestFonts();
    FontManager& manager = *FontManager::instance;
    struct Case {
        const char* font;
        bool bold;
        float width;
        const char* file;
    };
    // Calibri, Times New Roman and Consolas aren't installed and are measured in their
    // substitutes. A name that nobody knows falls back to Liberation Sans, in bold too.
    const Case cases[] = {
        {"Liberation Sans", false, SANS_A, "LiberationSans-Regular.ttf"},
        {"Liberation Sans", true, SANS_BOLD_A, "LiberationSans-Bold.ttf"},
        {"Calibri", false, 1185 / 2048.0f, "Carlito-Regular.ttf"},
        {"Times New Roman", false, 1479 / 2048.0f, "LiberationSerif-Regular.ttf"},
        {"Consolas", false, 1229 / 2048.0f, "LiberationMono-Regular.ttf"},
        {"Nobody has this font", false, SANS_A, "LiberationSans-Regular.ttf"},
        {"Nobody has this font", true, SANS_BOLD_A, "LiberationSans-Bold.ttf"},
    };
    for (const Case& expected : cases) {
        const int font = manager.Register(expected.font);
        // The second round must repeat the answer, even if the first has left something cached.
        for (int time = 0; time < 2; ++time)
            EXPECT_FLOAT_EQ(manager.GetCharAdvanceRatio(font, 'A', expected.bold, false),
                            expected.width)
                << expected.font;
        const std::string* path = manager.ResolveFontFilePath(font, expected.bold, false);
        ASSERT_TRUE(path);
        EXPECT_EQ(fs::path(*path).filename(), expected.file);
        EXPECT_GT(manager.ResolveFontMetrics(font)->ascent, 0);
    }
    const int missing = manager.Register("Nobody has this font");
    EXPECT_EQ(manager.Register("Nobody has this font"), missing);
    // The Get method tells that the font itself has no file, whereas the Resolve method used above
    // goes on to the substitute.
    EXPECT_EQ(manager.GetFontFilePath(missing, false, false), nullptr);
    // GetFontIndex, unlike Register, doesn't add an unknown name.
    EXPECT_EQ(manager.GetFontIndex("Nor this one"), -1);
    // Index -1 and characters outside Unicode still get a usable width, so callers needn't check
    // for them.
    EXPECT_FLOAT_EQ(manager.GetCharAdvanceRatio(-1, 'A', false, false), SANS_A);
    EXPECT_GT(manager.GetCharAdvanceRatio(missing, 0xFFFFFFFF, false, false), 0);
    // The font isn't installed, so its name is all that can tell.
    EXPECT_TRUE(manager.IsFontBold(manager.Register("Foo ExtraBold")));
}

TEST(HostFonts, FindFontsThatShowACharacter) {
    test_support::StartTestFonts();
    FontManager& manager = *FontManager::instance;
    // The first two fields go in. The others are what comes out: the return value, then the font
    // and the character that replace the ones passed in.
    struct Case {
        const char* font;
        unsigned int character;
        bool substituted;
        const char* shownIn;
        unsigned int shown;
    };
    // An installed font keeps a character it has. Otherwise a font that shows it is chosen, and
    // the requested font matters: the same 0x4E00 leads to a serif face from 宋体 and to a sans one
    // from Calibri. Where no font helps, as for 0x10FFFF, a space in Liberation Sans is shown.
    const Case cases[] = {
        {"Liberation Sans", 'A', false, "Liberation Sans", 'A'},
        {"Calibri", 'A', true, "Carlito", 'A'},
        {"DejaVu Sans", 0x5D0, false, "DejaVu Sans", 0x5D0},
        {"Calibri", 0x5D0, true, "Noto Sans Hebrew", 0x5D0},
        {"Nobody has this font", 0x2018, true, "Liberation Sans", 0x2018},
        {"宋体", 0x4E00, true, "Noto Serif CJK SC", 0x4E00},
        {"Calibri", 0x4E00, true, "Noto Sans CJK JP", 0x4E00},
        {"Calibri", 0xAC00, true, "Noto Sans CJK KR", 0xAC00},
        {"Calibri", 0xF8E5, true, "Liberation Sans", ' '},
        {"Calibri", 0x10FFFF, true, "Liberation Sans", ' '},
    };
    for (const Case& expected : cases) {
        for (int time = 0; time < 2; ++time) {
            // Both variables are overwritten by the call, so they must be set anew in each round.
            int font = manager.Register(expected.font);
            unsigned int character = expected.character;
            EXPECT_EQ(manager.ConfirmVisibleChar(font, character, false, false),
                      expected.substituted);
            EXPECT_EQ(*manager.GetFontName(font), expected.shownIn) << expected.character;
            EXPECT_EQ(character, expected.shown);
        }
    }
    const int calibri = manager.Register("Calibri");
    // The bit for Arabic in the Unicode ranges of the OS/2 table. With -1 instead, the answer is
    // the ordinary substitute.
    constexpr int ARABIC = 13;
    EXPECT_EQ(manager.ResolveSystemFontInfo(calibri, ARABIC, false, false)->name,
              "Noto Sans Arabic");
    EXPECT_EQ(manager.ResolveSystemFontInfo(calibri, -1, false, false)->name, "Carlito");
    EXPECT_EQ(manager.GetFontIndexForPDF(calibri, 0x5D0, false, false),
              manager.GetFontIndex("Noto Sans Hebrew"));
}

// A bold or italic face may lack what the plain one has.
TEST(HostFonts, MeasureInThePlainFaceWhatAStyleLacks) {
    test_support::StartTestFonts();
    FontManager& manager = *FontManager::instance;
    const int font = manager.GetFontIndex("DejaVu Sans Mono");
    // The plain face has this character, but the bold italic one doesn't, so its width has to come
    // from the plain face.
    constexpr unsigned int BOX = 0x2610;
    EXPECT_FALSE(manager.LacksStyledChar(font, BOX, false, false));
    EXPECT_FALSE(manager.LacksStyledChar(font, 'A', true, true));
    EXPECT_TRUE(manager.LacksStyledChar(font, BOX, true, true));
    EXPECT_EQ(manager.GetCharAdvanceRatio(font, BOX, true, true),
              manager.GetCharAdvanceRatio(font, BOX, false, false));
}

TEST(HostFonts, OutlineGlyphs) {
    test_support::StartTestFonts();
    FontManager& manager = *FontManager::instance;
    const int font = manager.GetFontIndex("Liberation Sans");
    const FontInfo* sans = manager.GetFontInfo(font, false, false);
    TestPath path;
    float x = 10.7f;
    float y = 20.2f;
    ASSERT_EQ(manager.OutlineToPath(sans, 'H', x, y, &path), 0);
    // The position moves on by the advance of 'H' in unscaled font units, 1479, and keeps its
    // fraction; y stays as it is.
    EXPECT_FLOAT_EQ(x, 10.7f + 1479);
    EXPECT_FLOAT_EQ(y, 20.2f);
    const qro_graphics::Rect bounds = path.GetBounds();
    // The outline itself starts from a whole number, 20 and not 20.2. As y grows downwards, the
    // top of the letter lies 1409 units above that, at -1389.
    EXPECT_FLOAT_EQ(bounds.y + bounds.height, 20);
    EXPECT_FLOAT_EQ(bounds.y, 20 - 1409);

    // A glyph number the font doesn't have and a null description are both answered with -1.
    EXPECT_EQ(manager.GlyphOutlineToPath(sans, 0xFFFFFF, x, y, &path), -1);
    EXPECT_EQ(manager.OutlineToPath(nullptr, 'H', x, y, &path), -1);
}

TEST_F(FontManagerTest, StartsFromTheCacheAlone) {
    Install(SANS);
    Install(DEJAVU);
    // Each line uses a new manager: without a cache the fonts count as modified and
    // Initialize(false) fails, then Initialize(true) builds the cache for the managers that
    // follow.
    EXPECT_TRUE(MakeManager()->IsModified());
    EXPECT_FALSE(MakeManager()->Initialize(false));
    ASSERT_TRUE(MakeManager()->Initialize(true));

    // The fonts are unreadable now, but their folder doesn't show it.
    const std::string table = folder_.Read("FInfo/Ftable");
    // Cut to 10 bytes, the files can't supply a width any more, so right answers must come from
    // the cache. Their folder gets its old time back, or the cache would be taken as out of date.
    for (const auto& font : fs::directory_iterator(fonts_))
        fs::resize_file(font.path(), 10);
    fs::last_write_time(fonts_, time_);
    // The second start shows that the first has left the cache usable.
    for (int start = 0; start < 2; ++start) {
        const auto manager = MakeManager();
        EXPECT_FALSE(manager->IsModified());
        ASSERT_TRUE(manager->Initialize(false));
        EXPECT_FLOAT_EQ(WidthOfA(*manager, "Liberation Sans"), SANS_A);
        int font = manager->GetFontIndex("Liberation Sans");
        unsigned int character = GRINNING_FACE;
        // Even the search for a substitute must work without opening a font file.
        EXPECT_TRUE(manager->ConfirmVisibleChar(font, character, false, false));
        EXPECT_EQ(*manager->GetFontName(font), "DejaVu Sans");
    }
    EXPECT_EQ(folder_.Read("FInfo/Ftable"), table);
}

TEST_F(FontManagerTest, KeepsFontIndexesOverAnUpdate) {
    Install(SANS);
    Install(SANS_BOLD);
    const auto manager = MakeManager();
    ASSERT_TRUE(manager->Initialize(true));
    // Both names get an index while neither font is installed, so both are measured as Liberation
    // Sans.
    const int missing = manager->Register("Missing");
    const int caladea = manager->Register("Caladea");
    const int sans = manager->GetFontIndex("Liberation Sans");
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "Caladea"), SANS_A);

    fs::remove(fs::path(fonts_) / "LiberationSans-Bold.ttf");
    Install(CALADEA);
    Install(DEJAVU);
    EXPECT_TRUE(manager->IsModified());
    // Indexes handed out earlier must survive this, as callers may keep them. Caladea turns from a
    // missing font into an installed one under its old index.
    ASSERT_TRUE(manager->Update());
    EXPECT_EQ(manager->GetFontIndex("Missing"), missing);
    EXPECT_EQ(manager->GetFontIndex("Caladea"), caladea);
    EXPECT_EQ(manager->GetFontIndex("Liberation Sans"), sans);
    EXPECT_TRUE(manager->GetFont(missing)->notInstalled);
    EXPECT_FALSE(manager->GetFont(caladea)->notInstalled);
    EXPECT_NE(WidthOfA(*manager, "Caladea"), SANS_A);
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "Missing"), SANS_A);
    // The bold file is gone, so a request for bold leads to the plain one.
    EXPECT_TRUE(manager->GetFontFilePath(sans, true, false)->ends_with("-Regular.ttf"));

    // The cache numbers the fonts in its own way.
    const auto next = MakeManager();
    ASSERT_TRUE(next->Initialize(false));
    // Makes sure that the numbering really differs; otherwise the loop below couldn't show that
    // font numbers from the cache are translated into the manager's own.
    EXPECT_NE(next->GetFontIndex("Caladea"), caladea);
    for (FontManager* each : {manager.get(), next.get()}) {
        int font = each->GetFontIndex("Liberation Sans");
        unsigned int character = GRINNING_FACE;
        EXPECT_TRUE(each->ConfirmVisibleChar(font, character, false, false));
        EXPECT_EQ(*each->GetFontName(font), "DejaVu Sans");
    }
}

TEST_F(FontManagerTest, FindsFontsHoweverTheirNamesAreWritten) {
    Install(SANS);
    Install(CALADEA);
    const auto manager = MakeManager();
    ASSERT_TRUE(manager->Initialize(true));
    const float width = WidthOfA(*manager, "Caladea");
    // If both fonts had the same 'A', the comparisons below would also pass for a font that wasn't
    // found.
    ASSERT_NE(width, SANS_A);
    // Neither case nor a script suffix such as CE, Cyr or Greek may hide the installed font.
    for (const char* name : {"caladea", "CALADEA", "Caladea CE", "caladea Cyr", "Caladea Greek"}) {
        EXPECT_FLOAT_EQ(WidthOfA(*manager, name), width) << name;
    }
    auto* description = new FontInfo;
    description->name = "CalaDea";
    // A whole description with yet another spelling must find the same font, and still do so after
    // an update.
    const int declared = manager->Register(description);
    EXPECT_FLOAT_EQ(manager->GetCharAdvanceRatio(declared, 'A', false, false), width);
    ASSERT_TRUE(manager->Update());
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "caladea"), width);
    // A name that merely begins like an installed one is a different font.
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "Caladeas"), SANS_A);
}

TEST_F(FontManagerTest, FollowsChangedFontFiles) {
    const std::string original = ReadFile(SANS);
    Write("sans.ttf", original);
    const auto manager = MakeManager();
    ASSERT_TRUE(manager->Initialize(true));
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "Liberation Sans"), SANS_A);
    // The name stays the same and the widths change: 1024 of 2048 units is 0.5.
    Write("sans.ttf", WithAdvances(original, 4));
    ASSERT_TRUE(manager->Update());
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "Liberation Sans"), 0.5f);
    // Going back to the first content must bring back the first widths, not those of the file in
    // between.
    Write("sans.ttf", original);
    ASSERT_TRUE(manager->Update());
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "Liberation Sans"), SANS_A);
}

TEST_F(FontManagerTest, MendsDamagedCaches) {
    Install(SANS);
    ASSERT_TRUE(MakeManager()->Initialize(true));
    const std::string data = folder_.Read("FInfo/Fdata/0");
    // Covers an empty file, two cuts inside it and a loss of the last byte alone.
    for (const size_t length : {size_t(0), size_t(100), data.size() / 2, data.size() - 1}) {
        folder_.Write("FInfo/Fdata/0", data.substr(0, length));
        const auto manager = MakeManager();
        // The table is intact, so the start succeeds. Asking for a width then gives the right
        // value, and the data file is afterwards the same as before the damage.
        ASSERT_TRUE(manager->Initialize(false));
        EXPECT_FLOAT_EQ(WidthOfA(*manager, "Liberation Sans"), SANS_A);
        EXPECT_EQ(folder_.Read("FInfo/Fdata/0"), data);
    }
    // Damage to these files makes a start from the cache fail. A full start builds them anew,
    // which the last check proves with another manager.
    for (const char* file : {"FInfo/Ftable", "FInfo/fi"}) {
        fs::resize_file(folder_.GetPath(file), 200);
        EXPECT_FALSE(MakeManager()->Initialize(false)) << file;
        EXPECT_TRUE(MakeManager()->Initialize(true)) << file;
        EXPECT_TRUE(MakeManager()->Initialize(false)) << file;
    }
}

TEST_F(FontManagerTest, TellsExtraBoldFacesFromTheirFamily) {
    // "Bold Italic", once as UTF-16 and once as it is.
    std::string font = ReadFile(SANS_BOLD_ITALIC);
    // Width 1 gives plain bytes, and width 2 puts a zero byte before each letter, which is UTF-16
    // in big-endian order.
    for (const int width : {1, 2}) {
        std::string from, to;
        for (const char c : std::string("Bold Italic"))
            from += std::string(width - 1, '\0') + c;
        // Two spaces pad the new name to the 11 letters of the old one, so that lengths and
        // offsets in the font stay valid.
        for (const char c : std::string("ExtraBold  "))
            to += std::string(width - 1, '\0') + c;
        for (size_t at = font.find(from); at != std::string::npos; at = font.find(from, at))
            font.replace(at, to.size(), to);
    }
    Write("A.ttf", font);
    Install(SANS);
    const auto manager = MakeManager();
    // The first round scans with no cache there; the later ones follow a touched folder and must
    // come to the same result.
    for (int scan = 0; scan < 3; ++scan) {
        ASSERT_TRUE(manager->Update());
        std::vector<const char*> names;
        manager->GetLocaleSystemFontNames(names);
        // Copied into strings because comparing the pointers would compare addresses. The extra
        // bold face is listed as a family of its own.
        EXPECT_EQ(std::vector<std::string>(names.begin(), names.end()),
                  (std::vector<std::string>{"Liberation Sans ExtraBold", "Liberation Sans"}));
        EXPECT_FALSE(manager->IsFontBold(manager->GetFontIndex("Liberation Sans ExtraBold")));
        // Skips the 37 characters of the directory, which leaves the file name. The plain family
        // mustn't be served by the extra bold file.
        EXPECT_TRUE(
            manager->GetFontFilePath("Liberation Sans", false, false)->ends_with(SANS + 37));
        Touch();
    }
    // Two fonts, two data files: repeated scans leave no others behind.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder_.GetPath("FInfo/Fdata")), {}), 2);
}

TEST_F(FontManagerTest, NarrowsSomeBoldKoreanFonts) {
    Install(SANS);
    Install(SANS_BOLD);
    const auto manager = MakeManager();
    ASSERT_TRUE(manager->Initialize(true));
    manager->Register("굴림");
    ASSERT_TRUE(manager->Update());
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "굴림"), SANS_A);
    // The font isn't installed, so the bold face of Liberation Sans measures it, less a correction
    // that depends on the character: 'A' loses 20 of 1479 units and 'i' 10 of 569.
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "굴림", true), (1479 - 20) / 2048.0f);
    const int font = manager->GetFontIndex("굴림");
    EXPECT_FLOAT_EQ(manager->GetCharAdvanceRatio(font, 'i', true, false), (569 - 10) / 2048.0f);
}

TEST_F(FontManagerTest, AnswersWithoutAnyFont) {
    const auto manager = MakeManager();
    // Before Initialize, and also with an empty folder after it, a character is taken to be half
    // an em wide.
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "Foo"), 0.5f);
    ASSERT_TRUE(manager->Initialize(true));
    EXPECT_FLOAT_EQ(WidthOfA(*manager, "Foo"), 0.5f);
    int font = manager->Register("Foo");
    // Metrics are made up when no font can supply them, so callers still get an em to divide by; a
    // file path can't be made up and is null.
    EXPECT_EQ(manager->ResolveFontMetrics(font)->unitsPerEm, 1000);
    EXPECT_EQ(manager->ResolveFontFilePath(font, false, false), nullptr);
    unsigned int character = 'A';
    // With no font to change to, the call reports no substitution.
    EXPECT_FALSE(manager->ConfirmVisibleChar(font, character, false, false));
    EXPECT_EQ(manager->GetLocaleFontName(-1), "");
}

}  // namespace
