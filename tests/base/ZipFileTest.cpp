/*
 * Writes packages with ZipEntryOutputStream and reads them back through ZipFile and
 * ZipEntryInputStream, with both reading libraries. Some tests change the bytes of a finished
 * package in between, to get false sizes or the Zip64 layout without needing gigabytes of data.
 * Those helpers work on fixed offsets in the ZIP records, counted from a signature, and count on a
 * small package. Open descriptors are counted before and after some of the reading, so a handle
 * that isn't given back makes a test fail.
 */
#include "base/io/BufferedInputStream.h"
#include "base/zip/ZipEntry.h"
#include "base/zip/ZipEntryInputStream.h"
#include "base/zip/ZipEntryOutputStream.h"
#include "base/zip/ZipFile.h"
#include "support/TemporaryFolder.h"

#include <ctime>
#include <gtest/gtest.h>

namespace {

using namespace qro_base;
using test_support::TemporaryFolder;

using Entries = std::vector<std::pair<std::string, std::string>>;

// Names ending in .jpeg get false as the second argument, which leaves their content uncompressed;
// the size check in ReadsWhatWasWritten depends on it.
void WritePackage(const std::string& path, const Entries& entries) {
    ZipEntryOutputStream out(path.c_str());
    for (const auto& [name, content] : entries) {
        EXPECT_TRUE(out.PutNextEntry(ZipEntry(name), !name.ends_with(".jpeg")));
        // Writing nothing reports false, yet the entry still closes properly and the stream
        // doesn't count as failed.
        EXPECT_EQ(out.Write(content.data(), content.size()), !content.empty());
        EXPECT_TRUE(out.CloseEntry());
    }
    EXPECT_TRUE(out.Close());
    EXPECT_FALSE(out.HasFailed());
    // The operands are all expected to be false, so || evaluates each of them. Using the stream
    // after Close is what sets HasFailed in the next check.
    EXPECT_FALSE(out.Close() || out.Write("late", 4) || out.CloseEntry());
    EXPECT_TRUE(out.HasFailed());
}

// The iterator's own descriptor is counted too. It is there in every call, so two results can be
// compared, but a single one is no exact number.
int CountDescriptors() {
    int count = 0;
    for (std::filesystem::directory_iterator file("/proc/self/fd"), end; file != end; ++file) {
        count++;
    }
    return count;
}

// Puts value over the uncompressed size in the directory record of the only entry.
void ClaimSize(std::string& package, uint32_t value) {
    // The last match is the directory record, which follows the content. If there is none,
    // ASSERT_NE leaves only this function, and the caller goes on with an unchanged package.
    const size_t record = package.rfind("PK\x01\x02");
    ASSERT_NE(record, std::string::npos);
    // Copies the bytes in the machine's order, which matches the format on little-endian machines
    // only.
    std::memcpy(&package[record + 24], &value, 4);
}

// Every TEST_P below runs once per library; the parameter is passed to ZipFile as its second
// argument.
class ZipFileTest : public testing::TestWithParam<bool> {};
INSTANTIATE_TEST_SUITE_P(Libraries, ZipFileTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "zzip" : "minizip"; });

TEST_P(ZipFileTest, ReadsWhatWasWritten) {
    TemporaryFolder folder;
    const std::string large(100000, 'x');
    const Entries written = {{"_rels/.rels", "<Relationships/>"},
                             {"word/document.xml", large},
                             {"empty", ""},
                             {"photo.jpeg", large},
                             {std::string(300, 'n'), "long"}};
    const std::string path = folder.GetPath("package.docx");
    WritePackage(path, written);
    // Only the uncompressed photo can make the package larger than 100,000 bytes, as the equally
    // long document of repeated letters shrinks to very little.
    EXPECT_GT(std::filesystem::file_size(path), large.size());
    // A reader independent of the two libraries checks the package as well; the test needs the
    // unzip program for it.
    EXPECT_EQ(std::system(("unzip -tqq '" + path + "'").c_str()), 0);

    const int descriptors = CountDescriptors();
    {
        ZipFile package(path.c_str(), GetParam());
        ASSERT_EQ(package.GetEntries().size(), written.size());
        EXPECT_EQ(package.GetEntries()[0]->GetName(), "_rels/.rels");
        EXPECT_EQ(package.GetEntry("word/document.xml")->GetSize(), 100000);
        // Names are matched with their case: only the capital D differs from an existing entry.
        EXPECT_EQ(package.GetEntry("word/Document.xml"), nullptr);

        char buffer[600];
        ZipEntryInputStream in(package, "word/document.xml");
        EXPECT_EQ(in.Available(), 100000u);
        EXPECT_EQ(in.Read(buffer, 600), 600u);
        EXPECT_EQ(in.Available(), 99400u);
        std::string rest(99400, '\0');
        EXPECT_EQ(in.Read(rest.data(), rest.size()), rest.size());
        EXPECT_TRUE(std::string(buffer, 600) + rest == large);
        // The two forms of Read signal the end differently: -1 for a single byte, the largest
        // unsigned long for a buffer.
        EXPECT_EQ(in.Read(), -1);
        EXPECT_EQ(in.Read(buffer, 1), ~0UL);
        EXPECT_TRUE(in.Close());

        ZipEntryInputStream empty(package, "empty");
        EXPECT_TRUE(empty.IsOpen());
        // An empty entry opens, but its Close reports false, unlike that of the entry read to its
        // end above.
        EXPECT_FALSE(empty.Close());
        ZipEntryInputStream missing(package, "missing");
        EXPECT_FALSE(missing.IsOpen() || missing.Close());
        EXPECT_EQ(missing.Available(), 0u);
        // Stays open on purpose. It is destroyed before package, and the count after the block
        // shows whether both gave back their descriptors.
        ZipEntryInputStream leftOpen(package, "_rels/.rels");
    }
    EXPECT_EQ(CountDescriptors(), descriptors);
}

TEST_P(ZipFileTest, RefusesWhatIsNoPackage) {
    TemporaryFolder folder;
    WritePackage(folder.GetPath("a.zip"), {{"entry", "text"}});
    folder.Write("text.rtf", "{\\rtf1 no package}");
    folder.Write("empty", "");
    const int descriptors = CountDescriptors();
    // Only a.zip exists, so "a" fails if a library adds an extension on its own; "." is a folder
    // instead of a file.
    for (const char* name : {"a", "text.rtf", "empty", "missing", "."}) {
        ZipFile package(folder.GetPath(name).c_str(), GetParam());
        EXPECT_TRUE(package.GetEntries().empty()) << name;
        EXPECT_FALSE(ZipEntryInputStream(package, "entry").IsOpen());
    }
    EXPECT_EQ(CountDescriptors(), descriptors);
}

// Where the numbers of an entry stand whose places are in the fields for huge ones.
enum HugeNumbers { NO_NUMBERS, SIZES, SIZES_AND_START };

// Lowest byte first, as ZIP stores numbers: 16 in two bytes gives 10 00 in hex. The size may be 8
// at most, or the shift gets too wide.
std::string WriteNumber(uint64_t number, int size) {
    std::string bytes;
    for (int i = 0; i < size; ++i) {
        bytes += static_cast<char>(number >> 8 * i);
    }
    return bytes;
}

// Moves numbers of the only entry to such a field, in the directory and before the content.
void MoveNumbersToField(std::string& bytes, std::string_view name, HugeNumbers inDirectory,
                        bool beforeContent) {
    // Widens each 4-byte number to 8 bytes in the extra field and fills its old place with FF,
    // which tells a reader to look there. The order of places matters, since the field has no
    // labels: uncompressed size, compressed size, offset. Two numbers make a field of 4 + 16 = 20
    // bytes, three one of 28. The field's length is set, not added to, so the record must have had
    // no extra field before.
    const auto move = [&](size_t record, const std::vector<size_t>& places, size_t fieldSizePlace,
                          size_t recordSize) {
        std::string field;
        for (const size_t place : places) {
            field += bytes.substr(record + place, 4) + std::string(4, '\0');
            bytes.replace(record + place, 4, 4, '\xFF');
        }
        field = std::string("\1\0", 2) + WriteNumber(field.size(), 2) + field;
        bytes[record + fieldSizePlace] = static_cast<char>(field.size());
        bytes.insert(record + recordSize + name.size(), field);
        return field.size();
    };
    // Changes a single byte without a carry, so the sum has to stay below 256.
    const auto grow = [&](size_t place, size_t size) {
        bytes[place] = static_cast<char>(bytes[place] + size);
    };
    if (beforeContent) {
        const size_t size = move(0, {22, 18}, 28, 30);
        // The longer local header pushes the directory back, so its start in the end record grows
        // by the same amount.
        grow(bytes.rfind("PK\x05\x06") + 16, size);
    }
    if (inDirectory != NO_NUMBERS) {
        const std::vector<size_t> sizes = {24, 20};
        const std::vector<size_t> all = {24, 20, 42};
        // The signature is searched for only now, because the step above may have moved the
        // record. A longer directory changes its size in the end record, but not its start.
        const size_t size = move(bytes.rfind("PK\x01\x02"),
                                 inDirectory == SIZES ? sizes : all, 30, 46);
        grow(bytes.rfind("PK\x05\x06") + 12, size);
    }
}

// Moves the numbers of the directory's end to a longer record before it.
void MoveDirectoryEnd(std::string& bytes) {
    // The numbers are copied out before their places are filled with FF. That filling keeps the
    // length, so end is still right for the insertion.
    const size_t end = bytes.rfind("PK\x05\x06");
    const std::string count = bytes.substr(end + 10, 2) + std::string(6, '\0');
    const std::string size = bytes.substr(end + 12, 4) + std::string(4, '\0');
    const std::string start = bytes.substr(end + 16, 4) + std::string(4, '\0');
    // The new record goes in where the end record stood, so the old position is what the locator
    // has to hold.
    std::string place(8, '\0');
    for (int i = 0; i < 4; ++i) {
        place[i] = static_cast<char>(end >> 8 * i);
    }
    const std::string version("\x2D\0\x2D\0", 4);
    // The length counts what follows it: hex 2C is 44, made of 4 bytes of versions, 8 of disk
    // numbers and four numbers of 8 bytes. Explicit string lengths keep the zero bytes.
    const std::string record = "PK\x06\x06" + std::string("\x2C\0\0\0\0\0\0\0", 8) + version +
                               std::string(8, '\0') + count + count + size + start;
    const std::string locator =
        "PK\x06\x07" + std::string(4, '\0') + place + std::string("\1\0\0\0", 4);
    bytes.replace(end + 8, 12, 12, '\xFF');
    bytes.insert(end, record + locator);
}

// Some programs write the numbers of all entries where those of huge ones belong.
TEST_P(ZipFileTest, ReadsNumbersOfHugeEntries) {
    TemporaryFolder folder;
    const std::string path = folder.GetPath("package");
    for (const char* name : {"stored.jpeg", "packed"}) {
        for (const HugeNumbers inDirectory : {NO_NUMBERS, SIZES, SIZES_AND_START}) {
            // Bit 0 moves the sizes before the content, bit 1 the directory's end. With two names
            // and three choices for the directory that makes 24 packages per library.
            for (const int variant : {0, 1, 2, 3}) {
                SCOPED_TRACE(testing::Message() << name << inDirectory << variant);
                WritePackage(path, {{name, "content"}});
                std::string bytes = folder.Read("package");
                MoveNumbersToField(bytes, name, inDirectory, variant & 1);
                if (variant & 2) {
                    // Has to come last: MoveNumbersToField still adjusts the end record, whose
                    // numbers are replaced with FF here.
                    MoveDirectoryEnd(bytes);
                }
                folder.Write("package", bytes);

                ZipFile package(path.c_str(), GetParam());
                ASSERT_EQ(package.GetEntries().size(), 1u);
                EXPECT_EQ(package.GetEntries()[0]->GetSize(), 7);
                char content[100];
                ZipEntryInputStream in(package, name);
                ASSERT_EQ(in.Read(content, sizeof content), 7u);
                EXPECT_TRUE(std::string(content, 7) == "content");
            }
        }
    }
}

// Where the numbers of a directory's end aren't in its usual record but in a longer one before it.
TEST_P(ZipFileTest, ReadsDirectoriesOfHugePackages) {
    TemporaryFolder folder;
    const std::string path = folder.GetPath("package");
    WritePackage(path, {{"a", "content"}, {"b", "more"}});
    std::string bytes = folder.Read("package");
    MoveDirectoryEnd(bytes);
    folder.Write("package", bytes);

    ZipFile package(path.c_str(), GetParam());
    ASSERT_EQ(package.GetEntries().size(), 2u);
    EXPECT_EQ(package.GetEntry("a")->GetSize(), 7);
    char content[100];
    ZipEntryInputStream in(package, "a");
    EXPECT_EQ(in.Read(content, sizeof content), 7u);
    EXPECT_TRUE(std::string(content, 7) == "content");
}

TEST_P(ZipFileTest, SurvivesFalseSizes) {
    TemporaryFolder folder;
    const std::string path = folder.GetPath("package");
    const std::string content(5000, 'x');
    // Above the range of a signed int, at its limit, a little more than the real 5000 bytes, and
    // far less.
    for (uint32_t size : {0xF0000000u, 0x7FFFFFFFu, 6000u, 10u}) {
        WritePackage(path, {{"media/i.png", content}});
        std::string bytes = folder.Read("package");
        ClaimSize(bytes, size);
        folder.Write("package", bytes);

        ZipFile package(path.c_str(), GetParam());
        BufferedInputStream in(new ZipEntryInputStream(package, "media/i.png"), 512);
        EXPECT_LE(in.Available(), 0x7FFFFFFFu) << size;
        size_t count = 0;
        // Reading has to stop by itself whatever size is claimed, with no more bytes than were
        // written and nothing left available.
        while (in.Read() >= 0) {
            count++;
        }
        EXPECT_LE(count, content.size()) << size;
        EXPECT_EQ(in.Available(), 0u) << size;
    }
}

TEST(ZipEntryOutputStreamTest, CompletesThePackageWhenDestroyed) {
    TemporaryFolder folder;
    const std::string path = folder.GetPath("package");
    const std::time_t start = std::time(nullptr);
    {
        ZipEntryOutputStream out(path.c_str());
        EXPECT_TRUE(out.PutNextEntry(ZipEntry("a")));
        EXPECT_TRUE(out.Write("text", 4));
        // The single-byte form reports false even while an entry is open.
        EXPECT_FALSE(out.Write('b'));
        EXPECT_TRUE(out.CloseEntry());
    }
    const std::string bytes = folder.Read("package");
    // Reads two bytes, low one first, from the local header at the start of the package: the
    // method at 8, the time at 10, the date at 12.
    const auto field = [&](size_t at) {
        return (bytes[at] & 0xFF) | (bytes[at + 1] & 0xFF) << 8;
    };
    EXPECT_EQ(field(8), 8); // deflated
    std::tm date {};
    // Seconds are stored halved, so an odd second loses one; the tolerance of 10 below covers that
    // and the running time.
    date.tm_sec = (field(10) & 31) * 2;
    date.tm_min = field(10) >> 5 & 63;
    date.tm_hour = field(10) >> 11;
    date.tm_mday = field(12) & 31;
    date.tm_mon = (field(12) >> 5 & 15) - 1;
    // ZIP counts years from 1980 and std::tm from 1900, hence 80. Months start at 1 in ZIP and at
    // 0 in std::tm.
    date.tm_year = (field(12) >> 9) + 80;
    date.tm_isdst = -1;
    EXPECT_NEAR(static_cast<double>(std::mktime(&date)), static_cast<double>(start), 10);
    EXPECT_EQ(ZipFile(path.c_str(), true).GetEntries().size(), 1u);

    testing::internal::CaptureStdout();
    ZipEntryOutputStream closed(folder.GetPath("missing/package").c_str());
    // The folder doesn't exist, so opening fails. All three calls run, and together they may print
    // just the one message of PutNextEntry.
    EXPECT_FALSE(closed.IsOpen() || closed.PutNextEntry(ZipEntry("a")) || closed.Close());
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "error in opening a in zipfile\n");
}

} // namespace
