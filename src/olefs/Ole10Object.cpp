#include "olefs/Ole10Object.h"

#include <algorithm>
#include <array>
#include <memory>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "olefs/BufferOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"

namespace qro_olefs {

namespace {

using Bytes = std::span<const uint8_t>;

bool IsCompoundFile(Bytes data) {
    constexpr std::array<uint8_t, 8> SIGNATURE = {0xD0, 0xCF, 0x11, 0xE0, 0xA1, 0xB1, 0x1A, 0xE1};
    return data.size() > SIGNATURE.size() &&
           std::ranges::equal(data.first(SIGNATURE.size()), SIGNATURE);
}

// What a program that knows no compound files has written, as the stream that holds such data.
std::vector<uint8_t> MakeFileOfNativeData(Bytes data) {
    qro_base::ByteWriter header;
    header.WriteUInt32(static_cast<uint32_t>(data.size()));
    BufferOleSource source;
    OleFileSystem file(&source);
    StorageEntry* root = file.CreateRootStorage();
    const std::unique_ptr<OleOutputStream> out(
        file.CreateStreamEntry(*root, "\x01Ole10Native")->CreateOutputStream(file));
    const auto write = [&](Bytes bytes) {
        return out->Write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    };
    const bool isWritten = write(header.GetBytes()) && write(data) && out->Close();
    return isWritten && file.Save() ? source.TakeBytes() : std::vector<uint8_t>();
}

}  // namespace

std::vector<uint8_t> MakeFileOfOle10Object(Bytes object) {
    constexpr uint32_t EMBEDDED = 2;
    constexpr int NAME_COUNT = 3;  // of the class, the file and the part of it
    qro_base::ByteReader reader(object);
    reader.ReadUInt32();  // the version, which is any number
    if (reader.ReadUInt32() != EMBEDDED)
        return {};
    for (int name = 0; name < NAME_COUNT; ++name)
        reader.Skip(reader.ReadUInt32());
    const uint32_t size = reader.ReadUInt32();
    // Of data that is cut off, the start is better than nothing.
    const Bytes data = reader.ReadBytes(size);
    if (data.empty())
        return {};
    return IsCompoundFile(data) ? std::vector<uint8_t>(data.begin(), data.end())
                                : MakeFileOfNativeData(data);
}

}  // namespace qro_olefs
