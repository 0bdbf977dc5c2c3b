#include "olefs/Ole10Object.h"

#include <algorithm>
#include <array>

#include "base/io/ByteReader.h"
#include "olefs/Ole10Native.h"

namespace qro_olefs {

namespace {

using Bytes = std::span<const uint8_t>;

bool IsCompoundFile(Bytes data) {
    constexpr std::array<uint8_t, 8> SIGNATURE = {0xD0, 0xCF, 0x11, 0xE0, 0xA1, 0xB1, 0x1A, 0xE1};
    return data.size() > SIGNATURE.size() &&
           std::ranges::equal(data.first(SIGNATURE.size()), SIGNATURE);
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
                                : MakeOle10NativeFile(data);
}

}  // namespace qro_olefs
