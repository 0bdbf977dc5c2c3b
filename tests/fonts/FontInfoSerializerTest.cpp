/*
 * Writes the font cache into a temporary folder and reads it back, to show that it keeps its
 * content and refuses damaged files. The table of descriptions has a checksum in a file beside it,
 * while widths and kerning go to one file per font, named by its number. The fonts of last resort
 * are stored separately. Tests cause damage by rewriting these files between two calls, and where
 * a fresh serializer or record does the reading, nothing can come from memory.
 */
#include "fonts/files/FontInfoSerializer.h"

#include <filesystem>

#include <gtest/gtest.h>

#include "fonts/DefaultFontInfo.h"
#include "fonts/FontInfo.h"
#include "fonts/FontTable.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "fonts/metrics/CharMetricsInfo.h"
#include "fonts/metrics/FontMetrics.h"
#include "fonts/metrics/KerningInfo.h"
#include "support/TemporaryFolder.h"

using namespace qro_common;

namespace {

constexpr char TABLE[] = "FInfo/Ftable";

class FontInfoSerializerTest : public testing::Test {
protected:
    // Read fills the list with raw pointers that the caller must free, so they move into
    // unique_ptrs at once. After a failed read the result is empty.
    std::vector<std::unique_ptr<FontInfo>> ReadTable(FontInfoSerializer& serializer) {
        std::vector<FontInfo*> list;
        serializer.Read(list);
        return {list.begin(), list.end()};
    }

    // Must be declared before storage_, whose initialiser asks it for the path.
    test_support::TemporaryFolder folder_;
    std::string storage_ = folder_.GetPath() + "/";
};

TEST_F(FontInfoSerializerTest, KeepsDescriptions) {
    FontInfo full;
    full.faceIndex = 3;
    full.fileSize = 1234567;
    full.name = "Gulim";
    full.familyName = "Gulim Family";
    full.styleName = "Regular";
    full.notTrueType = full.verticalMetrics = full.cjk = true;
    full.panose = std::make_unique<Panose>();
    // The values touch the limits of their fields: 255 in a byte, the top bit of 32-bit words and
    // a negative descent.
    full.panose->digits = {2, 11, 6, 4, 2, 2, 2, 2, 255, 0};
    full.signature = std::make_unique<Sig>();
    full.signature->usb = {0xE0000AFF, 1, 2, 3};
    full.signature->csb = {0x80000000, 0};
    full.metrics = std::make_unique<FontMetrics>();
    full.metrics->ascent = 1900;
    full.metrics->descent = -400;
    full.metrics->unitsPerEm = 2048;
    full.localisedNames = {{0x409, "Gulim"}, {0x412, "굴림"}};
    full.filePath = "/fonts/gulim.ttc";
    FontInfo bare;
    std::string longName;
    // The syllable takes three bytes in UTF-8, so the name gets exactly 300 bytes, and the 255
    // that are kept hold 85 whole syllables.
    while (longName.size() < 300)
        longName += "굴";
    bare.name = longName;

    FontInfoSerializer writer(storage_);
    EXPECT_FALSE(writer.IsTableExists());
    writer.SetDefaultFontIndexes({0, 1, 1, 0, -1});
    const std::vector<std::string> folders = {folder_.GetPath()};
    ASSERT_TRUE(writer.Write({&full, &bare}, folders));
    // A literal comparison notices a changed stored form even when writer and reader still agree
    // with one another.
    EXPECT_TRUE(folder_.Read(TABLE).starts_with("001613Table Version 2.060\n00022\n"));

    FontInfoSerializer reader(storage_);
    EXPECT_TRUE(reader.IsTableExists());
    const auto read = ReadTable(reader);
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(reader.GetFontInfoCount(), 2);
    EXPECT_EQ(reader.GetDefaultFontIndexes(), (std::vector<int>{0, 1, 1, 0, -1}));
    // Turning both descriptions into text compares their stored fields in one go. The single
    // checks that follow catch a value that both texts would lose alike.
    std::string before, after;
    reader.Write(full, before, 0);
    reader.Write(*read[0], after, 0);
    EXPECT_EQ(after, before);
    EXPECT_EQ(read[0]->signature->usb, full.signature->usb);
    EXPECT_EQ(read[0]->signature->csb, full.signature->csb);
    EXPECT_EQ(read[0]->panose->digits, full.panose->digits);
    EXPECT_EQ(read[0]->metrics->descent, -400);
    EXPECT_EQ(read[0]->localisedNames, full.localisedNames);
    // The number isn't set by the test; it is the position in the table.
    EXPECT_EQ(read[1]->number, 1);
    EXPECT_EQ(read[1]->name, longName.substr(0, 255));
    // Absent parts come back as absent, not as objects with default values.
    EXPECT_FALSE(read[1]->panose || read[1]->signature || read[1]->metrics || read[1]->filePath);
}

TEST_F(FontInfoSerializerTest, NoticesChangedFoldersAndVersions) {
    const std::string fonts = folder_.GetPath("fonts");
    std::filesystem::create_directory(fonts);
    FontInfo info;
    info.name = "Foo";
    ASSERT_TRUE(FontInfoSerializer(storage_).Write({&info}, {fonts}));

    FontInfoSerializer reader(storage_);
    ASSERT_TRUE(reader.ReadHeader());
    EXPECT_FALSE(reader.IsModified({fonts}));
    // The same folder twice is already a change, as the number of folders counts.
    EXPECT_TRUE(reader.IsModified({fonts, fonts}));
    const auto time = std::filesystem::last_write_time(fonts);
    std::filesystem::last_write_time(fonts, time + std::chrono::seconds(5));
    EXPECT_TRUE(reader.IsModified({fonts}));
    std::filesystem::remove(fonts);
    // A folder that no longer exists doesn't count as modified.
    EXPECT_FALSE(reader.IsModified({fonts}));

    std::string table = folder_.Read(TABLE);
    // Both versions have five characters, so the rest of the table stays in place and the version
    // alone decides.
    table.replace(table.find("2.060"), 5, "2.059");
    folder_.Write(TABLE, table);
    // The reader accepted the header before, so this also shows that the earlier match isn't
    // remembered.
    EXPECT_FALSE(reader.ReadHeader());
    EXPECT_FALSE(reader.IsVersionMatched());
    EXPECT_TRUE(ReadTable(reader).empty());
}

TEST_F(FontInfoSerializerTest, SurvivesDamagedTables) {
    FontInfo info;
    info.name = "Foo";
    info.localisedNames = {{0x409, "Foo"}};
    info.filePath = "/foo.ttf";
    FontInfoSerializer serializer(storage_);
    ASSERT_TRUE(serializer.Write({&info, &info}, {storage_}));
    const std::string table = folder_.Read(TABLE);
    // Runs from the empty file to one that lacks its last byte.
    for (size_t length = 0; length < table.size(); ++length) {
        folder_.Write(TABLE, table.substr(0, length));
        EXPECT_FALSE(FontTable().LoadFontInfo(serializer)) << length;
    }
    // Prepared tables come without a checksum.
    const std::string checksum = folder_.Read("FInfo/Fsum");
    // With the checksum, a change of any byte must be noticed, which relies on the table holding
    // no '~' of its own. Without it, a changed letter in a name may well load, so that round
    // merely has to get through.
    for (const bool checked : {true, false}) {
        folder_.Write("FInfo/Fsum", checked ? checksum : "");
        for (size_t position = 0; position < table.size(); ++position) {
            std::string damaged = table;
            damaged[position] = '~';
            folder_.Write(TABLE, damaged);
            const bool loaded = FontTable().LoadFontInfo(serializer);
            EXPECT_FALSE(checked && loaded) << position;
        }
    }
    folder_.Write(TABLE, table);
    // The checksum file is still empty from the last round, so this is an intact table without a
    // checksum.
    EXPECT_TRUE(FontTable().LoadFontInfo(serializer));
}

TEST_F(FontInfoSerializerTest, KeepsFontDataOrRefusesIt) {
    const FontInfoSerializer serializer(storage_);
    FontInfo info;
    info.number = 7;
    // With neither widths nor kerning, the write succeeds but leaves no file behind.
    EXPECT_TRUE(serializer.WriteData(info));
    EXPECT_FALSE(serializer.IsDataFile(info));
    EXPECT_FALSE(serializer.ReadData(info));

    info.characterMetrics = std::make_unique<CharMetricsInfo>();
    EXPECT_TRUE(serializer.WriteData(info));
    EXPECT_TRUE(serializer.ReadData(info));
    // Metrics without any character are stored, but read back as null.
    EXPECT_FALSE(info.characterMetrics);

    info.characterMetrics = std::make_unique<CharMetricsInfo>();
    info.characterMetrics->SetCharMetrics('A', CharMetrics(1366));
    info.kerning = std::make_unique<KerningInfo>();
    info.kerning->Register('A', 'V', -152);
    ASSERT_TRUE(serializer.WriteData(info));
    FontInfo read;
    read.number = 7;
    ASSERT_TRUE(serializer.ReadData(read));
    EXPECT_EQ(read.characterMetrics->GetCharMetrics('A'), CharMetrics(1366));
    EXPECT_EQ(read.kerning->GetDelta('A', 'V'), -152);

    // Cut short within the kerning, at its count and within the metrics.
    const std::string data = folder_.Read("FInfo/Fdata/7");
    // The kerning of one pair takes 14 bytes, 4 for the count and 10 for the pair, so dropping 12
    // leaves half the count. The minimum below keeps the unsigned subtraction from wrapping round.
    for (const size_t missing : {1, 12, 200}) {
        folder_.Write("FInfo/Fdata/7",
                      data.substr(0, data.size() - std::min(missing, data.size())));
        EXPECT_FALSE(serializer.ReadData(read)) << missing;
        // The record still held the data of the good read, so a refusal has to clear both parts.
        EXPECT_FALSE(read.characterMetrics || read.kerning);
    }
    // As after a power failure.
    folder_.Write("FInfo/Fdata/7", std::string(data.size(), '\0'));
    EXPECT_FALSE(serializer.ReadData(read));
}

TEST_F(FontInfoSerializerTest, KeepsTheFontsOfLastResort) {
    const FontInfoSerializer serializer(storage_);
    DefaultFontInfo info;
    EXPECT_FALSE(serializer.ReadDefaultFontInfo(info));
    info.SetFontIndex('A', 0);
    info.SetFontIndex(0x1F600, 2);  // in a subset of several blocks
    info.SetFontIndex(0x2190, 1);
    // Replaces each index by the entry at that position: 0 becomes 5, 1 becomes 6 and 2 becomes 7.
    info.ReplaceFontIndexes({5, 6, 7});
    ASSERT_TRUE(serializer.WriteDefaultFontInfo(info));
    DefaultFontInfo read;
    ASSERT_TRUE(serializer.ReadDefaultFontInfo(read));
    EXPECT_EQ(read.GetFontIndex('A'), 5);
    EXPECT_EQ(read.GetFontIndex(0x2190), 6);
    EXPECT_EQ(read.GetFontIndex(0x1F600), 7);
    std::filesystem::remove_all(storage_);
    EXPECT_FALSE(serializer.WriteDefaultFontInfo(info));
    // A failed write mustn't create the missing storage folder again.
    EXPECT_FALSE(std::filesystem::exists(storage_));
}

}  // namespace
