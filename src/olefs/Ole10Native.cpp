#include "olefs/Ole10Native.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "base/io/FileOutputStream.h"
#include "base/io/LittleEndian.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/StreamEntry.h"

namespace qro_olefs {

namespace {

constexpr char NATIVE_STREAM[] = "\x01Ole10Native";

// The stream behind its size and flags; null without one.
std::unique_ptr<OleInputStream> openNativeStream(OleFileSystem& file) {
    constexpr unsigned long HEADER = 6;
    const StreamEntry* entry = file.isValid ? file.root->FindStream(NATIVE_STREAM) : nullptr;
    if (!entry)
        return nullptr;
    std::unique_ptr<OleInputStream> in(entry->CreateInputStream(file));
    return in->Skip(HEADER) ? std::move(in) : nullptr;
}

std::string readString(OleInputStream& in) {
    std::string text;
    for (int c = in.Read(); c > 0; c = in.Read())
        text += static_cast<char>(c);
    return text;
}

// Behind the first dot of the name, without the folders of a path.
std::optional<std::string> findExtension(const std::string& path) {
    const std::string name = path.substr(path.find_last_of("/\\") + 1);
    const size_t dot = name.find('.');
    return dot == std::string::npos ? std::nullopt : std::optional(name.substr(dot + 1));
}

}  // namespace

std::optional<std::string> GetOle10NativeExt(OleSource& object) {
    OleFileSystem file(&object);
    if (!file.isValid)
        return std::nullopt;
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
    if (!in->Skip(RESERVED))
        return false;
    readString(*in);  // where a copy of it was
    const unsigned long size = std::min<unsigned long>(qro_base::readUInt32(*in), in->Available());
    std::vector<char> bytes(size);
    bytes.resize(std::min(in->Read(bytes.data(), size), size));
    qro_base::FileOutputStream out(path, "w");
    return out.IsOpen() && out.Write(bytes.data(), bytes.size()) && out.Close();
}

}  // namespace qro_olefs
