/*
 * Checks the byte streams over memory, files, buffers, windows and zlib data by comparing results,
 * positions and target buffers with content known beforehand. MakeText supplies patterned input
 * and ReadAll drains a stream into a string for comparison. EndlessCountStream stands in for a
 * source that signals its end with all bits set, so the streams layered on it are tested with that
 * sign besides the 0 of a plain memory stream. Within a test the checks build on each other: each
 * call starts at the position the one before it left.
 */
#include "base/io/BufferedInputStream.h"
#include "base/io/BufferedOutputStream.h"
#include "base/io/File.h"
#include "base/io/FileInputStream.h"
#include "base/io/FileOutputStream.h"
#include "base/io/InflateInputStream.h"
#include "base/io/LittleEndian.h"
#include "base/io/MemoryInputStream.h"
#include "base/io/MemoryOutputStream.h"
#include "base/io/PartialInputStream.h"
#include "support/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <zlib.h>

namespace {

using namespace qro_base;
using test_support::TemporaryFolder;

// Offsets of Seek are unsigned, so a step back is passed as a wrapped number: at position 5,
// adding Back(4) overflows to 1.
constexpr unsigned long Back(unsigned long count) {
    return -count;
}

std::string MakeText(size_t size) {
    std::string text(size, '\0');
    for (size_t i = 0; i < size; i++) {
        // Multiplying by 7 alone would repeat every 256 bytes; i / 256 shifts each further block
        // by one, so text[0] is 0 but text[256] is 1. A block delivered twice or out of place
        // therefore shows.
        text[i] = static_cast<char>(i * 7 + i / 256);
    }
    return text;
}

// Reads byte by byte to the end.
std::string ReadAll(InputStream& in) {
    std::string text;
    // The byte stays an int until the end is ruled out; as a char, 0xFF could not be told from -1.
    for (int byte = in.Read(); byte >= 0; byte = in.Read()) {
        text += static_cast<char>(byte);
    }
    return text;
}

// Ends as a zip entry does: with all bits set.
class EndlessCountStream : public MemoryInputStream {
public:
    using MemoryInputStream::MemoryInputStream;
    using MemoryInputStream::Read;
    // Overriding this overload would hide the Read() for single bytes, hence the using declaration
    // above. A request for no bytes also returns all bits set.
    unsigned long Read(char* buffer, unsigned long length) override {
        const unsigned long count = MemoryInputStream::Read(buffer, length);
        return count ? count : ~0UL;
    }
};

TEST(StreamTest, MemoryInputCountsToItsLastByte) {
    MemoryInputStream in("0123456789", 10);
    EXPECT_TRUE(in.IsOpen());
    // The distance to the last byte is counted, not the bytes left: ten bytes at position 0 give
    // 9. Skip(10) would pass the last byte, so it fails and stays at 0.
    EXPECT_EQ(in.Available(), 9u);
    EXPECT_FALSE(in.Skip(10));
    EXPECT_TRUE(in.Skip(9));
    EXPECT_EQ(in.Tell(), 9u);

    struct {
        unsigned long offset;
        int whence;
        bool result;
        unsigned long position;
    } const seeks[] = {{3, SEEK_SET, true, 3},        {2, SEEK_CUR, true, 5},
                       {Back(4), SEEK_CUR, true, 1},  {Back(2), SEEK_CUR, false, 1},
                       {12, SEEK_SET, false, 0},      {1, SEEK_END, false, 9},
                       {Back(3), SEEK_END, true, 6},  {0, SEEK_END, true, 9}};
    // The rows run in order on one stream. SEEK_END means the last byte, 9, so Back(3) leads to 6.
    // A failed seek still has a defined position: unchanged for SEEK_CUR, 0 for SEEK_SET and the
    // last byte for SEEK_END.
    for (const auto& seek : seeks) {
        EXPECT_EQ(in.Seek(seek.offset, seek.whence), seek.result);
        EXPECT_EQ(in.Tell(), seek.position);
    }
    char buffer[20];
    in.Seek(0, SEEK_SET);
    // Unlike Skip, a block read may go past the last byte: it is cut to the ten bytes there are.
    EXPECT_EQ(in.Read(buffer, 20), 10u);
    EXPECT_EQ(in.Read(), -1);
    EXPECT_EQ(in.Available(), 0u);

    // Without data the stream stays closed whatever length is given, and even moving by nothing
    // fails.
    MemoryInputStream empty(nullptr, 5);
    EXPECT_FALSE(empty.IsOpen() || empty.Skip(0) || empty.Seek(0, SEEK_SET));
    EXPECT_EQ(empty.Read(), -1);
    empty = in; // only the open flag
    EXPECT_TRUE(empty.IsOpen());
    EXPECT_EQ(empty.Read(buffer, 1), 0u);
}

TEST(StreamTest, MemoryOutputStaysWithinItsCapacity) {
    // The fifth byte is the terminator. The stream gets a capacity of 4, so EXPECT_STREQ can rely
    // on that byte staying zero.
    char buffer[5] = "....";
    MemoryOutputStream out(buffer, 4);
    // A block that doesn't fit is refused whole; its first four bytes aren't written either.
    EXPECT_FALSE(out.Write("12345", 5));
    EXPECT_STREQ(buffer, "....");
    EXPECT_TRUE(out.Write("1234", 4));
    EXPECT_FALSE(out.Write('5'));
    // The end is the last byte here too, so the later 'x' replaces the '4' at position 3 instead
    // of failing for lack of room.
    EXPECT_TRUE(out.Seek(0, SEEK_END));
    EXPECT_EQ(out.Tell(), 3u);
    EXPECT_TRUE(out.Seek(Back(2), SEEK_CUR) && out.Seek(2, SEEK_CUR));
    EXPECT_FALSE(out.Seek(1, SEEK_CUR) || out.Seek(4, SEEK_SET));
    EXPECT_EQ(out.Tell(), 3u);
    EXPECT_TRUE(out.Write('x') && out.Close());
    EXPECT_STREQ(buffer, "123x");
    EXPECT_FALSE(out.Write('y') || out.Seek(0, SEEK_END));
}

TEST(StreamTest, FilesAreUpdatedInPlaceUnlessAModeSaysOtherwise) {
    TemporaryFolder folder;
    const std::string path = folder.Write("file", std::string(100, 'a'));
    {
        // Without a mode the old content stays: bytes 0 to 2 and 98 change, and byte 99 is still
        // 'a'. The block ends the stream's life before the file is read back.
        FileOutputStream out(path);
        EXPECT_TRUE(out.Write("bcd", 3) && out.Seek(98, SEEK_SET) && out.Write('e'));
        EXPECT_EQ(out.Tell(), 99u);
    }
    EXPECT_EQ(folder.Read("file"), "bcd" + std::string(95, 'a') + "ea");
    // Mode "w" empties the file first, leaving two bytes of the former 100. The byte 0xFF makes
    // sure that Read doesn't return it as -1.
    EXPECT_TRUE(FileOutputStream(path, "w").Write("\xFF\x01", 2));

    FileInputStream in(path, false);
    EXPECT_EQ(in.Available(), 2u);
    EXPECT_EQ(in.Read(), 0xFF);
    EXPECT_EQ(in.Available(), 1u);
    EXPECT_EQ(in.Read(), 1);
    EXPECT_EQ(in.Read(), -1);
    // A file stream may skip past its end, which a memory stream refuses; Available must then stay
    // at 0 rather than wrap.
    EXPECT_TRUE(in.Skip(5));
    EXPECT_EQ(in.Available(), 0u);
    EXPECT_TRUE(in.Close());
    EXPECT_FALSE(in.Close() || in.Seek(0, SEEK_SET));

    EXPECT_TRUE(FileOutputStream(folder.GetPath("new")).IsOpen());
    EXPECT_TRUE(isFileExists(folder.GetPath("new").c_str()));
    for (const std::string& missing : {folder.GetPath("none"), folder.GetPath()}) {
        FileInputStream closed(missing, false); // a folder isn't a file either
        char byte;
        EXPECT_FALSE(closed.IsOpen());
        EXPECT_EQ(closed.Available(), 0u);
        EXPECT_EQ(closed.Read(), -1);
        EXPECT_EQ(closed.Read(&byte, 1), 0u);
        // This constructor takes a pointer to a string, FileMeasuresAndReads uses the one for a
        // char pointer.
        EXPECT_FALSE(File(&missing, 0).IsOpen());
    }
    EXPECT_FALSE(FileOutputStream(folder.GetPath("none/file"), "w").Write('a'));
}

TEST(StreamTest, FileMeasuresAndReads) {
    TemporaryFolder folder;
    const std::string path = folder.Write("file", "12345");
    File file(path.c_str(), 0);
    char buffer[8];
    // File returns 0 for success as fseek does, not true. Its end lies behind the last byte: 5 for
    // five bytes, where a memory stream would give 4.
    EXPECT_EQ(file.Seek(0, SEEK_END), 0);
    EXPECT_EQ(file.Tell(), 5);
    EXPECT_EQ(file.Seek(0), 0);
    EXPECT_EQ(file.Read(buffer, 8), 5u);
    EXPECT_EQ(File(static_cast<const char*>(nullptr), 0).Tell(), -1);
}

TEST(StreamTest, MissingFoldersAreCreatedLevelByLevel) {
    TemporaryFolder folder;
    const std::string path = folder.GetPath("a/b/c/");
    EXPECT_TRUE(confirmFilePathExists(path.c_str()));
    EXPECT_TRUE(std::filesystem::is_directory(path));
    // What exists already counts as success, be it a folder or a file, but nothing can be created
    // below a file.
    EXPECT_TRUE(confirmFilePathExists(path.c_str()));
    const std::string file = folder.Write("file", "");
    EXPECT_TRUE(confirmFilePathExists(file.c_str()));
    EXPECT_FALSE(confirmFilePathExists((file + "/below").c_str()));
    EXPECT_FALSE(confirmFilePathExists(""));
    EXPECT_FALSE(confirmFilePathExists("/missing-directly-under-the-root"));
}

TEST(StreamTest, BufferedInputDeliversEveryByteOnce) {
    // The sizes surround the buffer of 32 bytes: none, one, just below, exactly full, just above,
    // two full buffers, and a partly filled last one.
    for (size_t size : {0, 1, 31, 32, 33, 64, 100}) {
        const std::string text = MakeText(size);
        BufferedInputStream in(new EndlessCountStream(text.data(), size), 32);
        EXPECT_EQ(ReadAll(in), text) << size;
        int value = 5;
        // A failed read must leave the caller's variable alone.
        EXPECT_FALSE(in.Read(value));
        EXPECT_EQ(value, 5);
    }
    const std::string text = MakeText(100);
    BufferedInputStream in(new MemoryInputStream(text.data(), 100), 32);
    char block[8], again[8];
    std::string copy;
    // Reading a block from this stream only looks ahead; Skip moves on. The 100 bytes come as
    // twelve blocks of 8 and one of 4, where Skip(8) still succeeds.
    while (const unsigned long count = in.Read(block, 8)) {
        EXPECT_EQ(in.Read(again, 8), count); // nothing was consumed
        EXPECT_EQ(std::string(block, count), std::string(again, count));
        copy.append(block, count);
        EXPECT_TRUE(in.Skip(8));
    }
    EXPECT_EQ(copy, text);

    BufferedInputStream skipping(new MemoryInputStream(text.data(), 100), 32);
    // 70 bytes are two full buffers and 6 bytes of the third, so the skip has to refill on its
    // way.
    EXPECT_TRUE(skipping.Skip(70));
    EXPECT_EQ(skipping.Read(), static_cast<unsigned char>(text[70]));
    EXPECT_TRUE(skipping.Skip(500));
    EXPECT_EQ(skipping.Read(), -1);

    BufferedInputStream unbuffered(new MemoryInputStream(text.data(), 100), 0);
    EXPECT_FALSE(unbuffered.IsOpen());
    EXPECT_EQ(unbuffered.Read(), -1);
}

TEST(StreamTest, BufferedOutputWritesWhenFullOrFlushed) {
    char target[32] {};
    BufferedOutputStream out(new MemoryOutputStream(target, 31), 8);
    EXPECT_TRUE(out.Write("12345", 5));
    EXPECT_STREQ(target, "");
    // Five held bytes and five new ones exceed the 8 of the buffer, so the held ones go out first
    // and "abcde" waits in turn.
    EXPECT_TRUE(out.Write("abcde", 5));
    EXPECT_STREQ(target, "12345");
    EXPECT_TRUE(out.Write("ABCDEFGH", 8));
    EXPECT_STREQ(target, "12345abcdeABCDEFGH");
    EXPECT_TRUE(out.Write('x') && out.Flush());
    EXPECT_STREQ(target, "12345abcdeABCDEFGHx");
    // Close discards what is still buffered; whoever needs those bytes has to call Flush before
    // it.
    EXPECT_TRUE(out.Write("lost", 4) && out.Close());
    EXPECT_FALSE(out.Flush());
    EXPECT_STREQ(target, "12345abcdeABCDEFGHx");
}

TEST(StreamTest, AWindowEndsWhereItsRecordDoes) {
    const std::string text = MakeText(60);
    MemoryInputStream in(text.data(), 60);
    char buffer[50];
    PartialInputStream window(in, 10);
    EXPECT_EQ(window.Read(), static_cast<unsigned char>(text[0]));
    // One byte of the window is used, so 50 is cut to 9. The window moves the stream below it,
    // which ends up at 10.
    EXPECT_EQ(window.Read(buffer, 50), 9u);
    EXPECT_EQ(window.Read(), -1);
    EXPECT_EQ(window.Available(), 0u);
    EXPECT_EQ(in.Tell(), 10u);
    // The skip is cut to the window's 10 bytes and still succeeds.
    EXPECT_TRUE(PartialInputStream(in, 10).Skip(20));
    EXPECT_EQ(in.Tell(), 20u);

    EndlessCountStream ended("a", 1);
    ended.Read();
    PartialInputStream beyond(ended, 10);
    // The all-bits-set count has to become 0; subtracted as it is, it would turn the 10 bytes left
    // into 11.
    EXPECT_EQ(beyond.Read(buffer, 5), 0u);
    EXPECT_EQ(beyond.Available(), 10u);
}

TEST(StreamTest, InflatesIntoTheRoomThatThereIs) {
    const std::string text = MakeText(50000);
    std::string packed(compressBound(text.size()), '\0');
    uLongf size = packed.size();
    ASSERT_EQ(compress(reinterpret_cast<Bytef*>(packed.data()), &size,
                       reinterpret_cast<const Bytef*>(text.data()), text.size()),
              Z_OK);
    // On success the result is the number given at construction, 77, not a count of bytes. The
    // case "raw" lacks the two bytes of the zlib header and gives 0.
    struct {
        const char* name;
        std::string data;
        size_t room;
        unsigned long result;
        std::string_view expected;
    } const cases[] = {{"exact", packed.substr(0, size), text.size(), 77, text},
                       {"generous", packed.substr(0, size), text.size() + 9, 77, text},
                       {"tight", packed.substr(0, size), 20000, 77, text},
                       {"cut", packed.substr(0, 0), 100, 77, ""},
                       {"raw", packed.substr(2, size - 2), 100, 0, ""}};
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        EndlessCountStream in(test.data.data(), test.data.size());
        std::string output(test.room, 'x');
        EXPECT_EQ(InflateInputStream(in, 77).Read(output.data(), test.room), test.result);
        std::string expected(test.expected);
        // Resizing serves both directions: it cuts the text to 20000 for "tight" and adds nine
        // zeros for "generous".
        expected.resize(test.room); // what isn't produced is zero
        EXPECT_TRUE(output == expected);
    }
    // The buffer given at construction is used up, never overrun.
    MemoryInputStream in(packed.data(), size);
    std::string output(text.size(), 'x');
    InflateInputStream inflate(in, 77, output.data(), static_cast<unsigned int>(output.size()));
    EXPECT_EQ(inflate.Read(), 77);
    EXPECT_TRUE(output == text);
    EXPECT_EQ(inflate.Read(), 0);
}

TEST(StreamTest, IntegersAreLittleEndian) {
    const char bytes[] = "\x34\x12\x78\x56\x34\x92\xFE\xFF\xFF\xFF\x01";
    MemoryInputStream in(bytes, 11);
    EXPECT_EQ(readUInt16(in), 0x1234);
    EXPECT_EQ(readUInt32(in), 0x92345678u);
    EXPECT_EQ(readInt32(in), -2);
    // Only the byte 01 is left. The missing high byte counts as 0xFF, which gives 0xFF01, and a
    // read wholly past the end gives -1.
    EXPECT_EQ(readUInt16(in), 0xFF01);
    EXPECT_EQ(readInt32(in), -1);
    EXPECT_EQ(readInt32(bytes, 6), -2);

    char target[6];
    MemoryOutputStream out(target, 6);
    EXPECT_EQ(WriteUInt32(out, 0x92345678), 4);
    EXPECT_EQ(WriteUInt16(out, 0x1234), 2);
    // The six bytes are used up by 4 and 2, so nothing is written and the count is 0.
    EXPECT_EQ(WriteUInt16(out, 0), 0);
    EXPECT_EQ(std::string(target, 6), "\x78\x56\x34\x92\x34\x12");
}

} // namespace
