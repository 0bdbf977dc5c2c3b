#include "drawing/filter/officeart/OfficeArtLink.h"

#include <algorithm>
#include <array>

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_drawing_filter {

using qro_base::ByteReader;
using qro_base::ByteWriter;

namespace {

// The class of the object that holds the rest, and those of two kinds of address.
using Guid = std::array<uint8_t, 16>;
constexpr Guid STANDARD_LINK = {0xD0, 0xC9, 0xEA, 0x79, 0xF9, 0xBA, 0xCE, 0x11,
                                0x8C, 0x82, 0x00, 0xAA, 0x00, 0x4B, 0xA9, 0x0B};
constexpr Guid URL_MONIKER = {0xE0, 0xC9, 0xEA, 0x79, 0xF9, 0xBA, 0xCE, 0x11,
                              0x8C, 0x82, 0x00, 0xAA, 0x00, 0x4B, 0xA9, 0x0B};
constexpr Guid FILE_MONIKER = {0x03, 0x03, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00,
                               0xC0, 0x00, 0x00, 0x00, 0x00, 0x00, 0x00, 0x46};
constexpr uint32_t VERSION = 2;

enum Parts : uint32_t {
    MONIKER = 0x0001,
    ABSOLUTE = 0x0002,
    LOCATION = 0x0008,
    DISPLAY_NAME = 0x0010,
    FRAME_NAME = 0x0080,
    MONIKER_IS_TEXT = 0x0100,
};

std::u16string ReadTerminated(ByteReader in) {
    std::u16string text = in.ReadText(in.GetLeft() / sizeof(char16_t));
    text.resize(std::min(text.find(u'\0'), text.size()));
    return text;
}

// Counted in characters, the terminating null being one of them.
std::u16string ReadCounted(ByteReader& in) {
    return ReadTerminated(in.ReadPart(size_t{in.ReadUInt32()} * sizeof(char16_t)));
}

// A path stands there in old letters first, and again if these can't hold it.
std::u16string ReadPath(ByteReader& in) {
    constexpr size_t UNUSED = 24;
    constexpr size_t PATH_HEADER = 6;
    std::u16string path;
    for (int parents = in.ReadUInt16() & 0xFF; parents > 0; --parents)
        path += u"../";
    const std::span<const uint8_t> letters = in.ReadBytes(in.ReadUInt32());
    in.Skip(UNUSED);
    ByteReader unicode = in.ReadPart(in.ReadUInt32());
    unicode.Skip(std::min(unicode.GetLeft(), PATH_HEADER));
    if (!unicode.IsAtEnd())
        return path + ReadTerminated(unicode);
    const auto end = std::ranges::find(letters, 0);
    return path.append(letters.begin(), end);
}

std::u16string ReadMoniker(ByteReader& in) {
    Guid kind{};
    in.Read(kind);
    if (kind == FILE_MONIKER)
        return ReadPath(in);
    return kind == URL_MONIKER ? ReadTerminated(in.ReadPart(in.ReadUInt32())) : std::u16string();
}

}  // namespace

std::u16string ReadLink(std::span<const uint8_t> data) {
    ByteReader in(data);
    Guid kind{};
    uint32_t version = 0;
    uint32_t parts = 0;
    if (!in.Read(kind, version, parts) || kind != STANDARD_LINK || version != VERSION)
        return {};
    if (parts & DISPLAY_NAME)
        ReadCounted(in);
    if (parts & FRAME_NAME)
        ReadCounted(in);
    std::u16string address;
    if (parts & MONIKER)
        address = parts & MONIKER_IS_TEXT ? ReadCounted(in) : ReadMoniker(in);
    // Some programs say the place twice.
    if (parts & LOCATION && address.find(u'#') == address.npos)
        address += u'#' + ReadCounted(in);
    return address;
}

// A place in another document stays in its address: some programs take the null behind the place
// for a part of it.
std::vector<uint8_t> MakeLink(std::u16string_view address) {
    const bool isPlace = address.starts_with(u'#');
    const bool isAbsolute = address.find(u':') != address.npos;
    ByteWriter out;
    out.Write(STANDARD_LINK);
    out.WriteUInt32(VERSION);
    out.WriteUInt32(isPlace ? LOCATION : isAbsolute ? MONIKER | ABSOLUTE : MONIKER);
    if (isPlace)
        address.remove_prefix(1);
    else
        out.Write(URL_MONIKER);
    // Places are counted in characters, addresses in bytes.
    const size_t length = address.size() + 1;
    out.WriteUInt32(static_cast<uint32_t>(isPlace ? length : length * sizeof(char16_t)));
    out.WriteText(address);
    out.WriteUInt16(0);
    return out.TakeBytes();
}

}  // namespace qro_drawing_filter
