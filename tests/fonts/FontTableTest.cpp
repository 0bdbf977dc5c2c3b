/*
 * Checks how FontTable turns faces and bare names into font indexes, and how StyledFontInfoList
 * files the faces of a font by bold and italic. Installed faces are registered with true,
 * descriptions from documents with false, and both meet under the same name. An index once given
 * has to keep its meaning, even when the table is emptied and filled again. The tests build their
 * faces with MakeFace and mostly hand them over to the table.
 */
#include "fonts/FontTable.h"

#include <gtest/gtest.h>

#include "fonts/FontInfo.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "fonts/metrics/FontMetrics.h"

using namespace qro_common;

namespace {

// The caller owns the face until RegisterFontInfo accepts it. Without a path it stands for a
// description that a document gives, not for an installed file.
FontInfo* MakeFace(const std::string& name, std::optional<std::string> style = std::nullopt,
                   std::optional<std::string> path = std::nullopt) {
    auto* face = new FontInfo;
    face->name = face->familyName = name;
    face->styleName = style;
    face->filePath = path;
    return face;
}

TEST(FontTable, FilesFacesByStyle) {
    struct Case {
        const char* name;
        const char* style;
        bool bold;
        bool italic;
    };
    // Style names are compared with their case: "BOLD" is filed as regular, and so is "Heavy".
    // "SemiBold" and "Demibold" share the bold place, "Oblique" takes the italic one.
    const Case cases[] = {
        {"Foo", "Regular", false, false},    {"Foo", "SemiBold", true, false},
        {"Foo", "Demibold", true, false},    {"Foo", "Oblique", false, true},
        {"Foo", "Bold Oblique", true, true}, {"Foo", "Heavy", false, false},
        {"Foo", "BOLD", false, false},       {"Foo", "Light", false, false},
        {"Roboto", "Regular", false, false}, {"Roboto Light", "Light", false, false},
    };
    for (const Case& expected : cases) {
        StyledFontInfoList list(0);
        // The test keeps the face, the list merely points to it.
        const std::unique_ptr<FontInfo> face(MakeFace(expected.name, expected.style));
        EXPECT_TRUE(list.InformFontInfo(*face)) << expected.style;
        EXPECT_EQ(list.GetFontInfo(expected.bold, expected.italic), face.get()) << expected.style;
        // The place is taken now, so even the same face is refused.
        EXPECT_FALSE(list.InformFontInfo(*face));
        // The default is chosen after filing. With a single face it is that face, whatever its
        // style: "Bold Oblique" becomes the default of its list.
        list.ConfirmDefaultFontInfo();
        EXPECT_EQ(list.GetDefaultFontInfo(), face.get());
    }
    StyledFontInfoList list(0);
    const std::unique_ptr<FontInfo> thin(MakeFace("Roboto", "Thin"));
    // The list is empty, so it is the style that is refused: Roboto doesn't take Thin, while Foo
    // took Light above.
    EXPECT_FALSE(list.InformFontInfo(*thin));
}

TEST(FontTable, ResolvesStylesAndRefusesSecondFaces) {
    FontTable table;
    const int font = table.RegisterFontInfo(MakeFace("Foo", "Regular", "/foo.ttf"), true);
    table.RegisterFontInfo(MakeFace("Foo", "Bold", "/foo-bold.ttf"), true);
    // A description without a file adds nothing to an installed face of the same style: the count
    // stays at 2.
    EXPECT_EQ(table.RegisterFontInfo(MakeFace("Foo", "Regular"), false), font);
    EXPECT_EQ(table.GetFontInfoCount(), 2);
    // A second installed face of the same style is kept as number 2 and counted, but the font goes
    // on using the first, as the path "/foo.ttf" below shows.
    EXPECT_EQ(table.RegisterFontInfo(MakeFace("Foo", "Regular", "/other.ttf"), true), font);
    EXPECT_EQ(table.GetFontInfoCount(), 3);
    EXPECT_EQ(table.GetFontInfo(2)->number, 2);

    EXPECT_EQ(*table.GetFontFilePath(font, true, false), "/foo-bold.ttf");
    // There is no bold italic face, so the font falls back to its regular face and not to the bold
    // one.
    EXPECT_EQ(*table.GetFontFilePath(font, true, true), "/foo.ttf");
    // A bare name gets an index but no face. ResolveFontInfo then answers null, unless its last
    // argument asks for a substitute. For an index outside the table even that gives null.
    const int missing = table.RegisterName("Missing");
    EXPECT_EQ(table.GetFontFilePath(missing, false, false), nullptr);
    EXPECT_EQ(table.ResolveFontInfo(missing, false, false, false), nullptr);
    EXPECT_NE(table.ResolveFontInfo(missing, false, false, true), nullptr);
    EXPECT_TRUE(table.GetFont(missing)->notInstalled);
    EXPECT_FALSE(table.GetFont(font)->notInstalled);
    for (const int index : {-1, 99}) {
        EXPECT_EQ(table.GetFont(index), nullptr);
        EXPECT_EQ(table.ResolveFontInfo(index, false, false, true), nullptr);
    }

    // A face without a name is refused with -1 and stays with the caller, hence the unique_ptr.
    const std::unique_ptr<FontInfo> nameless(new FontInfo);
    EXPECT_EQ(table.RegisterFontInfo(nameless.get(), true), -1);
}

TEST(FontTable, FindsFontsByLocalisedNames) {
    FontTable table;
    FontInfo* gulim = MakeFace("Gulim", "Regular", "/gulim.ttc");
    gulim->localisedNames = {{0x409, "Gulim"}, {0x412, "굴림"}};
    gulim->cjk = true;
    const int font = table.RegisterFontInfo(gulim, true);
    EXPECT_EQ(table.GetFontIndex("굴림"), font);
    EXPECT_EQ(table.GetFontIndex("Gulim"), font);
    EXPECT_EQ(table.GetFontIndex("Other"), -1);
    EXPECT_TRUE(table.GetFont(font)->cjk);

    // A document completes what is known of a font only by name.
    const int declared = table.RegisterName("Declared");
    FontInfo* description = MakeFace("Declared");
    description->panose = std::make_unique<Panose>();
    description->signature = std::make_unique<Sig>();
    EXPECT_EQ(table.RegisterFontInfo(description, false), declared);
    EXPECT_TRUE(table.ResolveFontInfo(declared, false, false, true)->IsValid());

    // Every document declares its fonts again.
    const int count = table.GetFontInfoCount();
    // The same description must be recognised each time. Otherwise the table would grow by one
    // entry with each opening of a document.
    for (int opening = 0; opening < 3; ++opening) {
        EXPECT_EQ(table.RegisterName("Declared"), declared);
        description = MakeFace("Declared");
        description->panose = std::make_unique<Panose>();
        description->signature = std::make_unique<Sig>();
        EXPECT_EQ(table.RegisterFontInfo(description, false), declared);
    }
    EXPECT_EQ(table.GetFontInfoCount(), count);
}

TEST(FontTable, KeepsWhatDocumentsSayAnewAboutAFont) {
    FontTable table;
    // Tells whether the table kept the description as a new one, by comparing the count before and
    // after. The index is 0 each time, since F is the only font.
    const auto declare = [&table](auto change) {
        FontInfo* description = MakeFace("F");
        change(*description);
        const int count = table.GetFontInfoCount();
        EXPECT_EQ(table.RegisterFontInfo(description, false), 0);
        return table.GetFontInfoCount() > count;
    };
    using Change = void (*)(FontInfo&);
    // Each entry differs from the others in what it says about F, so a comparison that left out
    // one of these fields would drop a description. An empty alternative name counts as different
    // from none. The lambdas capture nothing, which lets them share one function pointer type.
    const Change changes[] = {
        [](FontInfo&) {},
        [](FontInfo& font) { font.alternativeName = ""; },
        [](FontInfo& font) { font.alternativeName = "A"; },
        [](FontInfo& font) {
            font.familyName.reset();
            font.alternativeName = "F";
        },
        [](FontInfo& font) { font.characterSet = 2; },
        [](FontInfo& font) { font.pitch = FontInfo::PITCH_FIXED; },
        [](FontInfo& font) { font.notTrueType = true; },
        [](FontInfo& font) { font.panose = std::make_unique<Panose>(); },
        [](FontInfo& font) { font.signature = std::make_unique<Sig>(); },
        [](FontInfo& font) {
            font.localisedNames = {{0x412, "G"}};
        },
    };
    // In the first round each description is new, in the second each is already known and the
    // count must stand still.
    for (const bool isNew : {true, false}) {
        for (const Change change : changes)
            EXPECT_EQ(declare(change), isNew) << &change - changes;
    }
}

TEST(FontTable, KnowsSpecialFonts) {
    FontTable table;
    // Symbol fonts are known by their exact names, with case and spaces.
    for (const char* name : {"Symbol", "Wingdings 2", "MT Extra"})
        EXPECT_TRUE(table.GetFont(table.RegisterName(name))->symbol) << name;
    for (const char* name : {"symbol", "Wingdings2", "Symbol MT"})
        EXPECT_FALSE(table.GetFont(table.RegisterName(name))->symbol) << name;

    FontInfo* times = MakeFace("Times New Roman", "Regular");
    // The mark is set on purpose: the table must take it away from Times New Roman.
    times->cjk = true;
    EXPECT_FALSE(table.GetFont(table.RegisterFontInfo(times, true))->cjk);

    // The suffix comes once, and the plain font keeps its names.
    for (const char* family : {"Foo", "Foo ExtraBold"}) {
        // "Foo" gets the suffix from its style, "Foo ExtraBold" has it already and must not become
        // "Foo ExtraBold ExtraBold". Both rounds end at the same name.
        FontInfo* face = MakeFace(family, "ExtraBold", "/foo.ttf");
        face->localisedNames = {{0x409, family}};
        const int font = table.RegisterFontInfo(face, true);
        EXPECT_EQ(table.GetFont(font)->name, "Foo ExtraBold");
        EXPECT_EQ(table.GetFontIndex("Foo ExtraBold"), font);
        EXPECT_TRUE(table.GetFont(font)->extraBold);
    }
    // The localised name "Foo" was given in the first round, yet it must not lead to the extra
    // bold font, or a plain Foo could not be told from it.
    EXPECT_EQ(table.GetFontIndex("Foo"), -1);
}

TEST(FontTable, KeepsFontIndexesWhenItIsFilledAnew) {
    FontTable table;
    table.RegisterFontInfo(MakeFace("Gone", "Regular", "/gone.ttf"), true);
    FontInfo* declared = MakeFace("Declared");
    declared->pitch = FontInfo::PITCH_FIXED;
    table.RegisterFontInfo(declared, false);
    table.RegisterFontInfo(MakeFace("Stays", "Regular", "/stays.ttf"), true);

    // Descriptions have to be taken out before RemoveAll and given back after the installed fonts
    // are in. At this point Gone is 0, Declared 1 and Stays 2.
    auto documentFonts = table.TakeFontsWithoutFile();
    table.RemoveAll();
    table.RegisterFontInfo(MakeFace("New", "Regular", "/new.ttf"), true);
    table.RegisterFontInfo(MakeFace("Stays", "Regular", "/stays.ttf"), true);
    // New comes after the indexes already given and gets 3, although Gone has left 0 without a
    // file. The list follows the new order of registration, so 3 stands before 2.
    EXPECT_EQ(table.GetFontIndexesInListOrder(), (std::vector<int>{3, 2}));
    table.RestoreFontsWithoutFile(std::move(documentFonts));

    const char* names[] = {"Gone", "Declared", "Stays", "New"};
    for (int font = 0; font < 4; ++font) {
        EXPECT_EQ(table.GetFontIndex(names[font]), font);
        EXPECT_EQ(table.GetFont(font)->notInstalled, font < 2);
    }
    // The pitch came from the document alone, so it shows that the description survived being
    // taken out and restored.
    EXPECT_EQ(table.ResolveFontInfo(1, false, false, true)->pitch, FontInfo::PITCH_FIXED);
}

}  // namespace
