/*
 * Checks how the extension and the content of a packed object are read from a compound file. The
 * test builds such files in memory: pack lays out the packed stream byte by byte, and makeObject
 * wraps streams into a file that MemoryOleSource then offers for reading. Besides proper input,
 * the cases cover misleading names, wrong sizes and an empty file.
 */
#include "olefs/Ole10Native.h"

#include <gtest/gtest.h>

#include <fstream>
#include <iterator>

#include "olefs/MemoryOleSource.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"

namespace {

using test_support::TestCompoundFile;

std::vector<uint8_t> makeObject(const TestCompoundFile::Streams& streams) {
    const std::string bytes = TestCompoundFile::Make(streams);
    return {bytes.begin(), bytes.end()};
}

// The order of the parts matters to the reader: six bytes in front, label and path each ended by a
// zero, eight more bytes and a third name, then the size in four bytes, lowest first, and the
// content. The size is a single char, so claims up to 127 can be made.
std::vector<uint8_t> pack(const std::string& label, const std::string& path,
                          const std::string& content, char claimedSize) {
    std::string native = "size..";
    for (const std::string& name : {label, path, std::string("12345678") + "copy"})
        native += name + '\0';
    native += std::string({claimedSize, 0, 0, 0}) + content;
    return makeObject({{"\x01Ole10Native", native}});
}

TEST(Ole10NativeTest, TellsWhatWasPacked) {
    // The label counts before the path, which is used when the label is empty. "notes" has no
    // extension and gets none, although its path ends in .txt. What follows a dot isn't taken if
    // it contains a slash, and the pair "FF" and "WAVEfmt" gives wav without any dot.
    const struct {
        const char* label;
        const char* path;
        std::optional<std::string> extension;
    } cases[] = {
        {"a.pdf", "", "pdf"},
        {"", "C:\\my.folder\\b.txt", "txt"},
        {"a.b/../../c", "", std::nullopt},
        {"notes", "C:\\notes.txt", std::nullopt},
        {"FF", "WAVEfmt", "wav"},
    };
    for (const auto& [label, path, extension] : cases) {
        const auto bytes = pack(label, path, "content", 7);
        qro_olefs::MemoryOleSource source(bytes);
        EXPECT_EQ(qro_olefs::GetOle10NativeExt(source), extension) << label;
    }
    for (const auto& [stream, extension] :
         {std::pair("Workbook", "tbrx"), std::pair("BodyText", "wvl")}) {
        // Without a packed stream, the name of another stream decides; its content "x" plays no
        // part.
        const auto bytes = makeObject({{stream, "x"}});
        qro_olefs::MemoryOleSource source(bytes);
        EXPECT_EQ(qro_olefs::GetOle10NativeExt(source), extension);
    }
}

TEST(Ole10NativeTest, UnpacksAsMuchAsIsThere) {
    const test_support::TemporaryFolder folder;
    // The file starts out longer than what is unpacked, so leftovers would show if it weren't cut.
    const std::string path = folder.Write("file", "something longer");
    // A claim of 4 takes just "cont" of the 7 bytes, and a claim of 100 ends where the stream
    // does.
    for (const auto& [claimed, expected] : {std::pair(4, "cont"), std::pair(100, "content")}) {
        const auto bytes = pack("a.txt", "", "content", static_cast<char>(claimed));
        qro_olefs::MemoryOleSource source(bytes);
        EXPECT_TRUE(qro_olefs::ExtractOle10NatvieActualData(source, path));
        std::ifstream in(path, std::ios::binary);
        EXPECT_EQ(std::string(std::istreambuf_iterator<char>(in), {}), expected);
    }
    // Without any bytes both functions report failure by their result and don't throw.
    const std::vector<uint8_t> nothing;
    qro_olefs::MemoryOleSource source(nothing);
    EXPECT_FALSE(qro_olefs::ExtractOle10NatvieActualData(source, path));
    EXPECT_EQ(qro_olefs::GetOle10NativeExt(source), std::nullopt);
}

}  // namespace
