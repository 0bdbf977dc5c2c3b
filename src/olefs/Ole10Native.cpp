/*
 * Reads and writes the stream in which an embedded object carries a whole file together with its
 * names. The fields follow each other without a table of offsets, so the readers must take or skip
 * every one in order to reach the next. PackOle10Native makes the content of the stream without
 * its leading size; MakeOle10NativeFile puts the size in front and wraps both in a compound file.
 */
#include "olefs/Ole10Native.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "base/characters/Utf8.h"
#include "base/io/ByteWriter.h"
#include "base/io/FileOutputStream.h"
#include "base/io/LittleEndian.h"
#include "olefs/BufferOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"

namespace qro_olefs {

namespace {

constexpr char NATIVE_STREAM[] = "\x01Ole10Native";

// The stream behind its size and flags; null without one.
std::unique_ptr<OleInputStream> openNativeStream(OleFileSystem& file) {
    // Four bytes for the size that MakeOle10NativeFile writes, and two for the number with which
    // PackOle10Native begins.
    constexpr unsigned long HEADER = 6;
    // Validity is tested first, since a file that couldn't be opened may have no root.
    const StreamEntry* entry = file.isValid ? file.root->FindStream(NATIVE_STREAM) : nullptr;
    if (!entry)
        return nullptr;
    std::unique_ptr<OleInputStream> in(entry->CreateInputStream(file));
    return in->Skip(HEADER) ? std::move(in) : nullptr;
}

// Takes the closing zero along, so the next read begins at the next field. At the end of the
// stream it answers what it has, perhaps an empty string.
std::string readString(OleInputStream& in) {
    std::string text;
    for (int c = in.Read(); c > 0; c = in.Read())
        text += static_cast<char>(c);
    return text;
}

// Behind the first dot of the name, without the folders of a path.
std::optional<std::string> findExtension(const std::string& path) {
    // Without a separator the search gives npos, and adding 1 makes it 0, so the whole name is
    // kept. "C:\a\data.tar.gz" ends in "tar.gz", and "data." in an empty extension, which is not
    // the same as none.
    const std::string name = path.substr(path.find_last_of("/\\") + 1);
    const size_t dot = name.find('.');
    return dot == std::string::npos ? std::nullopt : std::optional(name.substr(dot + 1));
}

}  // namespace

std::optional<std::string> GetOle10NativeExt(OleSource& object) {
    OleFileSystem file(&object);
    if (!file.isValid)
        return std::nullopt;
    // These two children settle the answer before the native stream is looked for.
    if (file.root->FindChild("Workbook"))
        return "tbrx";
    if (file.root->FindChild("BodyText"))
        return "wvl";
    const auto in = openNativeStream(file);
    if (!in)
        return std::nullopt;
    std::string name = readString(*in);
    if (name.empty())
        name = readString(*in);  // where the file was
    if (const auto extension = findExtension(name))
        return extension;
    // A sound stands there as it is.
    return readString(*in).starts_with("WAVEfmt") ? std::optional<std::string>("wav")
                                                  : std::nullopt;
}

bool ExtractOle10NatvieActualData(OleSource& object, const std::string& path) {
    constexpr unsigned long RESERVED = 8;
    OleFileSystem file(&object);
    const auto in = openNativeStream(file);
    if (!in)
        return false;
    readString(*in);  // the label
    readString(*in);  // where the file was
    // In what PackOle10Native writes, these are FILE_KIND and the length of the string that
    // follows.
    if (!in->Skip(RESERVED))
        return false;
    readString(*in);  // where a copy of it was
    // The size comes from the data and may be too large; what the stream still holds limits the
    // buffer.
    const unsigned long size = std::min<unsigned long>(qro_base::readUInt32(*in), in->Available());
    std::vector<char> bytes(size);
    // Drops the part of the buffer that a short read left unfilled.
    bytes.resize(std::min(in->Read(bytes.data(), size), size));
    qro_base::FileOutputStream out(path, "w");
    return out.IsOpen() && out.Write(bytes.data(), bytes.size()) && out.Close();
}

std::vector<uint8_t> PackOle10Native(const std::string& name, std::span<const uint8_t> file) {
    constexpr uint16_t EMBEDDED = 2;
    constexpr uint32_t FILE_KIND = 0x30000;
    constexpr int NAME_COUNT = 3;  // the label, and where the file and a copy of it were
    std::string plain = name;
    // Works on bytes, not on characters: "é.txt" becomes "__.txt", as the first letter takes two
    // bytes in UTF-8. The full name follows the file in UTF-16.
    std::ranges::replace_if(
        plain, [](char c) { return static_cast<unsigned char>(c) > 0x7E; }, '_');
    // Includes the closing zero of c_str(), at which readString stops. For "a.txt" that makes 6
    // bytes, which is also the length written before the third copy.
    const std::span bytes(reinterpret_cast<const uint8_t*>(plain.c_str()), plain.size() + 1);
    const std::u16string whole = qro_base::ToUtf16(name);
    qro_base::ByteWriter out;
    out.WriteUInt16(EMBEDDED);
    out.WriteBytes(bytes);
    out.WriteBytes(bytes);
    out.WriteUInt32(FILE_KIND);
    out.WriteUInt32(static_cast<uint32_t>(bytes.size()));
    out.WriteBytes(bytes);
    out.WriteUInt32(static_cast<uint32_t>(file.size()));
    out.WriteBytes(file);
    for (int index = 0; index < NAME_COUNT; ++index) {
        // Counted in UTF-16 units, without a closing zero: 5 for "a.txt".
        out.WriteUInt32(static_cast<uint32_t>(whole.size()));
        out.WriteText(whole);
    }
    return out.TakeBytes();
}

std::vector<uint8_t> MakeOle10NativeFile(std::span<const uint8_t> packed) {
    qro_base::ByteWriter header;
    header.WriteUInt32(static_cast<uint32_t>(packed.size()));
    BufferOleSource source;
    OleFileSystem file(&source);
    StorageEntry* root = file.CreateRootStorage();
    const std::unique_ptr<OleOutputStream> out(
        file.CreateStreamEntry(*root, NATIVE_STREAM)->CreateOutputStream(file));
    const auto write = [&](std::span<const uint8_t> bytes) {
        return out->Write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    };
    // The stream is closed before Save completes the file; if any step fails, the ones after it
    // are left out and the answer is empty.
    const bool isWritten = write(header.GetBytes()) && write(packed) && out->Close();
    return isWritten && file.Save() ? source.TakeBytes() : std::vector<uint8_t>();
}

}  // namespace qro_olefs
