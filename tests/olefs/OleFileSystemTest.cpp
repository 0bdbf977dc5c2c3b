/*
 * Writes, reads, copies and damages compound files, which hold streams inside nested storages like
 * a small file system. A file is built by creating the root storage, then entries below it,
 * writing and closing their output streams, and calling Save, which puts everything into the
 * source. The tests then open a second OleFileSystem on the same source, so that they see what was
 * saved and not what was still in memory. The sources stand for a file, a growing buffer and plain
 * memory that can only be read.
 */
#include "olefs/OleFileSystem.h"

#include <gtest/gtest.h>

#include "olefs/BufferOleSource.h"
#include "olefs/CopyStorage.h"
#include "olefs/FileOleSource.h"
#include "olefs/MemoryOleSource.h"
#include "olefs/OleInputStream.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"

namespace {

using qro_olefs::BufferOleSource;
using qro_olefs::FileOleSource;
using qro_olefs::OleFileSystem;
using qro_olefs::StorageEntry;
using test_support::TemporaryFolder;
using test_support::TestCompoundFile;

// The text consists of its own offsets, "0 2 4 6 8 10 13 ", so a sector that is missing, repeated
// or swapped changes it. The last number is cut to reach the exact size.
std::string MakeText(size_t size) {
    std::string text;
    while (text.size() < size)
        text += std::to_string(text.size()) + " ";
    text.resize(size);
    return text;
}

// A missing stream gives "no stream", which keeps it apart from an empty one.
std::string ReadStream(OleFileSystem& file, const StorageEntry& storage, const std::string& name) {
    const qro_olefs::StreamEntry* entry = storage.FindStream(name);
    if (!entry)
        return "no stream";
    const std::vector<uint8_t> bytes = entry->ReadAll(file);
    return {bytes.begin(), bytes.end()};
}

TEST(OleFileSystem, ReadsStreamsOfAllSizes) {
    // The sizes lie around the format's limits: streams below 4096 bytes are kept in small sectors
    // of 64 bytes, longer ones in ordinary sectors. 4095 and 4096 thus take different paths, and
    // 64 fills one small sector exactly.
    const TestCompoundFile::Streams streams = {{"empty", ""},
                                               {"short", MakeText(100)},
                                               {"block", MakeText(64)},
                                               {"limit", MakeText(4095)},
                                               {"long", MakeText(4096)},
                                               {"longer", MakeText(20000)}};
    const TemporaryFolder folder;
    FileOleSource source(folder.Write("file", TestCompoundFile::Make(streams)));
    OleFileSystem file(&source);
    ASSERT_TRUE(file.isOleFile && file.isValid);
    for (const auto& [name, content] : streams)
        EXPECT_EQ(ReadStream(file, *file.root, name), content) << name;

    const qro_olefs::StreamEntry* entry = file.root->FindStream("longer");
    // The caller owns the stream that is returned, and file must outlive it.
    const std::unique_ptr<qro_olefs::OleInputStream> in(entry->CreateInputStream(file));
    EXPECT_TRUE(in->Seek(10000, SEEK_SET) && in->Skip(5));
    // Seeking to 10000 and skipping 5 leads to 10005.
    EXPECT_EQ(in->Read(), streams.at("longer")[10005]);
    // The end itself, 20000, is a valid position where reading gives -1; one beyond it is refused.
    EXPECT_FALSE(in->Seek(20001, SEEK_SET));
    EXPECT_TRUE(in->Seek(0, SEEK_END));
    EXPECT_EQ(in->Read(), -1);
}

// Keeps the expected content next to the open stream. Each later change to the stream is repeated
// on content, which is compared after reopening.
struct NewStream {
    std::string name;
    std::string content;
    std::unique_ptr<qro_olefs::OleOutputStream> out;
};

TEST(OleFileSystem, WritesWhatItReads) {
    const TemporaryFolder folder;
    // The path already holds 100000 bytes of other text, so saving has to cope with a file that
    // isn't empty.
    const std::string path = folder.Write("file", MakeText(100000));
    FileOleSource source(path);
    OleFileSystem file(&source);
    StorageEntry* parent = file.CreateRootStorage();
    std::vector<NewStream> streams;
    // The longest needs more tables than the header has room for.
    for (const size_t size : {0, 1, 64, 65, 4095, 4096, 4097, 20000, 8000000}) {
        // The longest stream fills 15625 sectors of 512 bytes. At 128 entries per table sector
        // that takes 123 tables, while the header lists 109.
        const std::string name = "stream " + std::to_string(size);
        streams.push_back({name, MakeText(size), nullptr});
        // All streams are opened before the first is written. After size 65 the parent changes, so
        // the first four streams lie in the root and the others in the inner storage.
        streams.back().out.reset(file.CreateStreamEntry(*parent, name)->CreateOutputStream(file));
        if (size == 65)
            parent = file.CreateStorageEntry(*parent, "\u00FCber");
    }
    // They grow side by side, so that their sectors lie between each other.
    for (size_t position = 0; position < 8000000; position += 1500) {
        for (const NewStream& stream : streams) {
            // Short streams drop out one after the other, and the empty one is not written to at
            // all.
            if (position < stream.content.size()) {
                // The last piece may be shorter: the stream of 4095 bytes gets 1500, 1500 and
                // 1095.
                const std::string piece = stream.content.substr(position, 1500);
                EXPECT_TRUE(stream.out->Write(piece.data(), piece.size()));
            }
        }
    }
    for (NewStream& stream : streams) {
        const size_t size = stream.content.size();
        EXPECT_FALSE(stream.out->Seek(size + 1, SEEK_SET));
        if (size > 2) {
            // Overwrites two bytes in the middle, which must neither move nor shorten the rest.
            // Sizes 0 and 1 have no room for it.
            EXPECT_TRUE(stream.out->Seek(size / 2, SEEK_SET) && stream.out->Write("XY", 2));
            stream.content.replace(size / 2, 2, "XY");
            EXPECT_EQ(stream.out->Tell(), size / 2 + 2);
            // Skipping, unlike seeking, may pass the end and fills the gap with zeros. For 4095
            // the position goes from 2049 by 2048 to 4097, so the stream grows by two bytes and
            // crosses the limit for small sectors.
            EXPECT_TRUE(stream.out->Skip(size - size / 2));
            stream.content.append(2, '\0');
        }
        EXPECT_TRUE(stream.out->Close());
    }
    EXPECT_TRUE(file.Save());

    OleFileSystem saved(&source);
    ASSERT_TRUE(saved.isValid);
    const auto* storage = static_cast<const StorageEntry*>(saved.root->FindChild("\u00FCber"));
    ASSERT_NE(storage, nullptr);
    for (size_t i = 0; i < streams.size(); ++i) {
        // The index mirrors the change of parent above: sizes 0, 1, 64 and 65 are in the root.
        const StorageEntry& place = i < 4 ? *saved.root : *storage;
        EXPECT_TRUE(ReadStream(saved, place, streams[i].name) == streams[i].content)
            << streams[i].name;
    }
}

// Closes the stream before it is destroyed, so that a failure at the end of writing is noticed
// too.
void AddStream(OleFileSystem& file, StorageEntry& parent, const std::string& name,
               const std::string& content) {
    const std::unique_ptr<qro_olefs::OleOutputStream> out(
        file.CreateStreamEntry(parent, name)->CreateOutputStream(file));
    EXPECT_TRUE(out->Write(content.data(), content.size()) && out->Close());
}

// Programs disagree on capital letters, and an embedded document has streams of the same names.
TEST(OleFileSystem, FindsNamesInOneStorageOnly) {
    BufferOleSource source;
    OleFileSystem file(&source);
    StorageEntry* root = file.CreateRootStorage();
    StorageEntry* inner = file.CreateStorageEntry(*root, "ObjectPool");
    // "Data" exists only in the inner storage, so finding it from the root would mean that the
    // search leaves its storage.
    AddStream(file, *inner, "Data", "inner");
    AddStream(file, *root, "WORDDOCUMENT", "capital");
    AddStream(file, *root, "1TABLE", "other");
    AddStream(file, *root, "1Table", "exact");
    ASSERT_TRUE(file.Save());

    OleFileSystem saved(&source);
    ASSERT_TRUE(saved.isValid);
    EXPECT_EQ(ReadStream(saved, *saved.root, "WordDocument"), "capital");
    // "1TABLE" was added first and matches as well if case is ignored, yet the exact spelling must
    // win.
    EXPECT_EQ(ReadStream(saved, *saved.root, "1Table"), "exact");
    EXPECT_EQ(saved.root->FindChild("Data"), nullptr);
    // The name exists, but as a storage, and FindStream must not return it as a stream.
    EXPECT_EQ(saved.root->FindStream("ObjectPool"), nullptr);
    EXPECT_NE(saved.root->FindChild("objectpool"), nullptr);
}

TEST(OleFileSystem, CopiesStorages) {
    // Two different ids, so that the check notices if a copy loses them or gives the inner storage
    // that of the outer one.
    const StorageEntry::ClassId sheet = {0x20, 8, 2, 0, 0, 0, 0, 0, 0xC0, 0, 0, 0, 0, 0, 0, 0x46};
    const StorageEntry::ClassId part = {1, 2, 3};
    const std::string text = MakeText(70000);
    BufferOleSource source;
    {
        OleFileSystem file(&source);
        StorageEntry* object = file.CreateStorageEntry(*file.CreateRootStorage(), "_42", sheet);
        AddStream(file, *object, "\1Ole", "");
        AddStream(file, *file.CreateStorageEntry(*object, "inner", part), "Workbook", text);
        AddStream(file, *object, "\3ObjInfo", "info");
        ASSERT_TRUE(file.Save());
    }
    OleFileSystem from(&source);
    ASSERT_TRUE(from.isValid);
    const auto* object = static_cast<const StorageEntry*>(from.root->FindChild("_42"));
    // Used for both kinds of copy: the storage as the root of its own file, and the storage below
    // another one.
    const auto check = [&](OleFileSystem& file, const StorageEntry& copy) {
        EXPECT_EQ(copy.classId, sheet);
        EXPECT_EQ(copy.GetChildren().size(), 3u);
        EXPECT_EQ(ReadStream(file, copy, "\1Ole"), "");
        EXPECT_EQ(ReadStream(file, copy, "\3ObjInfo"), "info");
        const auto* inner = static_cast<const StorageEntry*>(copy.FindChild("inner"));
        ASSERT_NE(inner, nullptr);
        EXPECT_EQ(inner->classId, part);
        EXPECT_TRUE(ReadStream(file, *inner, "Workbook") == text);
    };

    // The storage becomes the root of a new file, so its class id and three children are expected
    // right there.
    BufferOleSource alone(qro_olefs::MakeFileOfStorage(from, *object));
    OleFileSystem objectFile(&alone);
    ASSERT_TRUE(objectFile.isValid);
    check(objectFile, *objectFile.root);
    // Capital and small letters are the same.
    constexpr std::string_view EXCEPT[] = {"INNER", "Workbook"};
    BufferOleSource some(qro_olefs::MakeFileOfStorage(from, *object, EXCEPT));
    // "INNER" removes the storage inner together with its stream, which leaves two of the three
    // children.
    EXPECT_EQ(OleFileSystem(&some).root->GetChildren().size(), 2u);

    BufferOleSource target;
    OleFileSystem to(&target);
    StorageEntry* pool = to.CreateStorageEntry(*to.CreateRootStorage(), "ObjectPool");
    // The children of the source's root are copied into the pool, not the root itself. The only
    // one is "_42", so it is the first child below.
    EXPECT_TRUE(qro_olefs::CopyStorage(from, *from.root, to, *pool));
    ASSERT_TRUE(to.Save());
    OleFileSystem saved(&target);
    ASSERT_TRUE(saved.isValid);
    const auto* savedPool = static_cast<const StorageEntry*>(saved.root->FindChild("ObjectPool"));
    check(saved, static_cast<const StorageEntry&>(*savedPool->GetChildren().front()));
}

// A broken directory may name the same sectors again and again.
TEST(OleFileSystem, CopiesNoMoreThanTheFileHolds) {
    // One real stream and 25 empty ones, whose directory entries are then redirected to the data
    // of the first.
    TestCompoundFile::Streams streams = {{"a", MakeText(20000)}};
    for (char name = 'b'; name <= 'z'; ++name)
        streams[{name}] = "";
    std::string bytes = TestCompoundFile::Make(streams);
    constexpr size_t ENTRY_SIZE = 128;
    // The offset within a directory entry where the start sector lies, followed by the size. The
    // eight bytes copied from here take the start and the lower half of the size.
    constexpr size_t PLACE = 0x74;
    // Names are stored with two bytes per character, so the entry of "a" begins with the letter
    // and three zeros. The search starts behind the header, at the name of the root.
    const size_t first = bytes.find(std::string("a\0\0\0", 4), bytes.find("R\0o\0"));
    for (size_t i = 1; i < streams.size(); ++i)
        bytes.replace(first + i * ENTRY_SIZE + PLACE, 8, bytes, first + PLACE, 8);
    BufferOleSource source({bytes.begin(), bytes.end()});
    OleFileSystem from(&source);
    ASSERT_TRUE(from.isValid);
    // Read alone, a redirected stream is acceptable and gives the 20000 bytes of "a".
    EXPECT_EQ(ReadStream(from, *from.root, "z").size(), 20000u);

    BufferOleSource target;
    OleFileSystem to(&target);
    // Together the 26 streams claim 520000 bytes, far more than the file holds, so copying has to
    // give up.
    EXPECT_FALSE(qro_olefs::CopyStorage(from, *from.root, to, *to.CreateRootStorage()));
    EXPECT_TRUE(to.Save());
    // Bounds what was written before the copy gave up, which the result alone wouldn't show.
    EXPECT_LT(target.GetBytes().size(), 2 * bytes.size());
}

TEST(OleFileSystem, ReportsWhatCannotBeSaved) {
    // The first path can't be created. The second can be opened on Linux, but writing to it fails
    // for lack of space, so both opening and writing are covered.
    for (const char* path : {"/no/such/folder/file", "/dev/full"}) {
        FileOleSource source(path);
        OleFileSystem file(&source);
        file.CreateRootStorage();
        EXPECT_FALSE(file.Save()) << path;
    }
    const std::vector<uint8_t> bytes;
    qro_olefs::MemoryOleSource source(bytes);
    OleFileSystem file(&source);
    // Writing the stream succeeds even though the source can't be written to; the failure comes
    // with Save.
    AddStream(file, *file.CreateRootStorage(), "long", MakeText(5000));
    EXPECT_FALSE(file.Save());
}

// Whatever is broken, reading ends and stays inside the file.
TEST(OleFileSystem, SurvivesDamage) {
    const std::string bytes =
        TestCompoundFile::Make({{"a", MakeText(100)}, {"b", MakeText(5000)}, {"c", MakeText(10)}});
    const TemporaryFolder folder;
    // The streams are read but not compared, since damage may change their content. What counts is
    // that reading returns, and that a root exists exactly when the file is called valid.
    const auto open = [&](const std::string& damaged) {
        FileOleSource source(folder.Write("file", damaged));
        OleFileSystem file(&source);
        EXPECT_EQ(file.isValid, file.root != nullptr);
        if (file.isValid) {
            for (const char* name : {"a", "b", "c"})
                ReadStream(file, *file.root, name);
        }
        return file.isOleFile;
    };
    // Steps of 101 cut the file at places that mostly lie inside a sector or a field.
    for (size_t size = 0; size < bytes.size(); size += 101)
        open(bytes.substr(0, size));
    // Replaces four bytes at a time through the header up to 508, then jumps to the last 1536
    // bytes, which are three sectors of 512.
    for (size_t position = 0; position < bytes.size(); position += 4) {
        for (const char* number : {"\0\0\0\0", "\1\0\0\0", "\xFF\xFF\xFF\x7F"}) {
            std::string damaged = bytes;
            // The length is given because the numbers contain zero bytes, at which a plain C
            // string would end.
            damaged.replace(position, 4, number, 4);
            // Only the first eight bytes, the signature, decide whether this is a compound file.
            // Damage at 0 and 4 must be noticed there, later damage may at most make it invalid.
            EXPECT_EQ(open(damaged), position >= 8);
        }
        // Most of the file is text; only its tables are worth trying out.
        if (position == 508)
            position = bytes.size() - 1536 - 4;
    }
}

}  // namespace
