#include "olefs/OleFileSystem.h"

#include <gtest/gtest.h>

#include "olefs/FileOleSource.h"
#include "olefs/OleInputStream.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"
#include "support/TemporaryFolder.h"
#include "support/TestCompoundFile.h"

namespace {

using qro_olefs::FileOleSource;
using qro_olefs::OleFileSystem;
using test_support::TemporaryFolder;
using test_support::TestCompoundFile;

std::string MakeText(size_t size) {
    std::string text;
    while (text.size() < size)
        text += std::to_string(text.size()) + " ";
    text.resize(size);
    return text;
}

std::string ReadStream(OleFileSystem& file, const std::string& name) {
    const qro_olefs::Entry* entry = file.root->GetEntry(name);
    if (!entry || !entry->IsStream())
        return "no stream";
    const std::unique_ptr<qro_olefs::OleInputStream> in(
        static_cast<const qro_olefs::StreamEntry*>(entry)->CreateInputStream(file));
    std::string text(in->Available(), '\0');
    text.resize(in->Read(text.data(), text.size()));
    return text;
}

TEST(OleFileSystem, ReadsStreamsOfAllSizes) {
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
        EXPECT_EQ(ReadStream(file, name), content) << name;
    EXPECT_EQ(file.root->GetEntry("Long"), nullptr);

    const auto* entry = static_cast<qro_olefs::StreamEntry*>(file.root->GetEntry("longer"));
    const std::unique_ptr<qro_olefs::OleInputStream> in(entry->CreateInputStream(file));
    EXPECT_TRUE(in->Seek(10000, SEEK_SET) && in->Skip(5));
    EXPECT_EQ(in->Read(), streams.at("longer")[10005]);
    EXPECT_FALSE(in->Seek(20001, SEEK_SET));
    EXPECT_TRUE(in->Seek(0, SEEK_END));
    EXPECT_EQ(in->Read(), -1);
}

struct NewStream {
    std::string name;
    std::string content;
    std::unique_ptr<qro_olefs::OleOutputStream> out;
};

TEST(OleFileSystem, WritesWhatItReads) {
    const TemporaryFolder folder;
    const std::string path = folder.Write("file", MakeText(100000));
    FileOleSource source(path);
    OleFileSystem file(&source);
    qro_olefs::StorageEntry* parent = file.CreateRootStorage();
    std::vector<NewStream> streams;
    // The longest needs more tables than the header has room for.
    for (const size_t size : {0, 1, 64, 65, 4095, 4096, 4097, 20000, 8000000}) {
        const std::string name = "stream " + std::to_string(size);
        streams.push_back({name, MakeText(size), nullptr});
        streams.back().out.reset(file.CreateStreamEntry(*parent, name)->CreateOutputStream(file));
        if (size == 65)
            parent = file.CreateStorageEntry(*parent, "\u00FCber");
    }
    // They grow side by side, so that their sectors lie between each other.
    for (size_t position = 0; position < 8000000; position += 1500) {
        for (const NewStream& stream : streams) {
            if (position < stream.content.size()) {
                const std::string piece = stream.content.substr(position, 1500);
                EXPECT_TRUE(stream.out->Write(piece.data(), piece.size()));
            }
        }
    }
    for (NewStream& stream : streams) {
        const size_t size = stream.content.size();
        EXPECT_FALSE(stream.out->Seek(size + 1, SEEK_SET));
        if (size > 2) {
            EXPECT_TRUE(stream.out->Seek(size / 2, SEEK_SET) && stream.out->Write("XY", 2));
            stream.content.replace(size / 2, 2, "XY");
            EXPECT_EQ(stream.out->Tell(), size / 2 + 2);
            EXPECT_TRUE(stream.out->Skip(size - size / 2));
            stream.content.append(2, '\0');
        }
        EXPECT_TRUE(stream.out->Close());
    }
    EXPECT_TRUE(file.Save());

    OleFileSystem saved(&source);
    ASSERT_TRUE(saved.isValid);
    for (const NewStream& stream : streams)
        EXPECT_TRUE(ReadStream(saved, stream.name) == stream.content) << stream.name;
    EXPECT_EQ(static_cast<const qro_olefs::StorageEntry*>(saved.root->GetEntry("\u00FCber"))
                  ->GetChildren()
                  .size(),
              5u);
}

TEST(OleFileSystem, ReportsWhatCannotBeSaved) {
    for (const char* path : {"/no/such/folder/file", "/dev/full"}) {
        FileOleSource source(path);
        OleFileSystem file(&source);
        file.CreateRootStorage();
        EXPECT_FALSE(file.Save()) << path;
    }
}

// Whatever is broken, reading ends and stays inside the file.
TEST(OleFileSystem, SurvivesDamage) {
    const std::string bytes =
        TestCompoundFile::Make({{"a", MakeText(100)}, {"b", MakeText(5000)}, {"c", MakeText(10)}});
    const TemporaryFolder folder;
    const auto open = [&](const std::string& damaged) {
        FileOleSource source(folder.Write("file", damaged));
        OleFileSystem file(&source);
        EXPECT_EQ(file.isValid, file.root != nullptr);
        if (file.isValid) {
            for (const char* name : {"a", "b", "c"})
                ReadStream(file, name);
        }
        return file.isOleFile;
    };
    for (size_t size = 0; size < bytes.size(); size += 101)
        open(bytes.substr(0, size));
    for (size_t position = 0; position < bytes.size(); position += 4) {
        for (const char* number : {"\0\0\0\0", "\1\0\0\0", "\xFF\xFF\xFF\x7F"}) {
            std::string damaged = bytes;
            damaged.replace(position, 4, number, 4);
            EXPECT_EQ(open(damaged), position >= 8);
        }
        // Most of the file is text; only its tables are worth trying out.
        if (position == 508)
            position = bytes.size() - 1536 - 4;
    }
}

}  // namespace
