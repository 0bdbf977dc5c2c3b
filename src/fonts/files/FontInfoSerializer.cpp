#include "fonts/files/FontInfoSerializer.h"

#include <sys/stat.h>
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <limits>
#include <memory>
#include <optional>

#include "base/Log.h"
#include "base/io/File.h"
#include "base/io/FileInputStream.h"
#include "base/io/MemoryInputStream.h"
#include "base/io/OutputStream.h"
#include "base/io/ReplaceFile.h"
#include "common/LangCode.h"
#include "fonts/DefaultFontInfo.h"
#include "fonts/FontInfo.h"
#include "fonts/Panose.h"
#include "fonts/Sig.h"
#include "fonts/files/FontSettings.h"
#include "fonts/metrics/CharMetricsInfo.h"
#include "fonts/metrics/FontMetrics.h"
#include "fonts/metrics/KerningInfo.h"

namespace qro_common {

namespace {

constexpr size_t MAX_SHORT_TEXT = 0xFF;
// Leaves room in a record for the path and the other fields.
constexpr size_t MAX_NAMES_BLOCK = 0xD000;

void LogError(const char* text) {
    qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG, "%s", text);
}

std::string ReadFile(const std::string& path, size_t limit = std::numeric_limits<int>::max()) {
    qro_base::FileInputStream file(path, false);
    std::string bytes(std::min<size_t>(file.Available(), limit), '\0');
    bytes.resize(file.Read(bytes.data(), bytes.size()));
    return bytes;
}

std::string MakeChecksum(std::string_view bytes) {
    // FNV-1a.
    uint64_t sum = 0xCBF29CE484222325;
    for (const char byte : bytes)
        sum = (sum ^ static_cast<unsigned char>(byte)) * 0x100000001B3;
    return std::to_string(sum);
}

int ReadHexDigit(char digit) {
    if (digit >= '0' && digit <= '9')
        return digit - '0';
    if (digit >= 'a' && digit <= 'f')
        return digit - 'a' + 10;
    if (digit >= 'A' && digit <= 'F')
        return digit - 'A' + 10;
    return 0;
}

// Takes the fields of a line one after the other. Past the end every field is empty or 0.
class FieldReader {
public:
    explicit FieldReader(std::string_view line) : rest_(line) {}

    size_t GetRemaining() const { return rest_.size(); }

    std::string_view ReadText(size_t length) {
        const std::string_view text = rest_.substr(0, length);
        rest_.remove_prefix(text.size());
        return text;
    }

    // A size of so many hexadecimal digits.
    size_t ReadSize(size_t digits) {
        if (rest_.size() < digits)
            return 0;
        size_t size = 0;
        for (const char digit : ReadText(digits))
            size = size * 16 + ReadHexDigit(digit);
        return size;
    }

    // A decimal number behind its size. Large unsigned values come back from their signed form.
    int ReadInt(size_t sizeDigits) {
        const std::string text(ReadText(ReadSize(sizeDigits)));
        return static_cast<int>(std::strtoll(text.c_str(), nullptr, 10));
    }

    std::optional<std::string> ReadOptionalText(size_t sizeDigits) {
        const size_t size = ReadSize(sizeDigits);
        return size != 0 ? std::optional<std::string>(ReadText(size)) : std::nullopt;
    }

    bool ReadFlag() { return ReadText(1) == "1"; }

private:
    std::string_view rest_;
};

void WriteSize(std::string& out, size_t size, int digits) {
    char text[20];
    std::snprintf(text, sizeof(text), "%0*zx", digits, size);
    out += text;
}

void WriteText(std::string& out, std::string_view text, int sizeDigits) {
    WriteSize(out, text.size(), sizeDigits);
    out += text;
}

void WriteInt(std::string& out, int value, int sizeDigits) {
    WriteText(out, std::to_string(value), sizeDigits);
}

// Cuts only between characters.
std::string_view CutUtf8(std::string_view text, size_t limit) {
    if (text.size() <= limit)
        return text;
    while (limit > 0 && (static_cast<unsigned char>(text[limit]) & 0xC0) == 0x80)
        --limit;
    return text.substr(0, limit);
}

std::string MakePanoseBlock(const Panose& panose) {
    std::string block;
    for (const uint8_t digit : panose.digits)
        WriteInt(block, digit, 1);
    return block;
}

std::string MakeSignatureBlock(const Sig& signature) {
    std::string block;
    for (const uint32_t word : signature.csb)
        WriteInt(block, static_cast<int>(word), 1);
    for (const uint32_t word : signature.usb)
        WriteInt(block, static_cast<int>(word), 1);
    return block;
}

std::string MakeMetricsBlock(const FontMetrics& metrics) {
    std::string block;
    for (const int value :
         {int(metrics.unitsPerEm), int(metrics.ascent), int(metrics.descent), int(metrics.lineGap)})
        WriteInt(block, value, 1);
    return block;
}

std::string MakeNamesBlock(const std::map<int, std::string>& names) {
    std::string entries;
    size_t count = 0;
    for (const auto& [language, name] : names) {
        const std::string_view tag = LangCode::GetLang(static_cast<uint16_t>(language));
        std::string entry;
        WriteText(entry, tag, 2);
        WriteText(entry, CutUtf8(name, MAX_SHORT_TEXT - entry.size() - 2), 2);
        if (count == MAX_SHORT_TEXT || entries.size() + entry.size() > MAX_NAMES_BLOCK)
            break;
        WriteText(entries, entry, 2);
        ++count;
    }
    std::string block;
    if (count != 0) {
        WriteSize(block, count, 2);
        block += entries;
    }
    return block;
}

void ReadNames(FieldReader& fields, std::map<int, std::string>& names) {
    const size_t count = fields.ReadSize(2);
    for (size_t i = 0; i < count && fields.GetRemaining() != 0; ++i) {
        fields.ReadSize(2);  // of the entry, whose parts have sizes of their own
        const std::string tag(fields.ReadText(fields.ReadSize(2)));
        const std::string name(fields.ReadText(fields.ReadSize(2)));
        names.try_emplace(LangCode::GetLangCode(tag.c_str()), name);
    }
}

// The last change of a folder as the table stores it; none for anything but a folder.
std::optional<std::string> GetFolderTime(const std::string& folder) {
    struct stat status;
    struct tm local;
    if (lstat(folder.c_str(), &status) != 0 || !S_ISDIR(status.st_mode) ||
        !localtime_r(&status.st_mtime, &local))
        return std::nullopt;
    char text[MAX_SHORT_TEXT + 1];
    return std::string(text, std::strftime(text, sizeof(text), "%x %X", &local));
}

// Everything in the table stands in a frame: a size and so many bytes.
bool WriteFrame(qro_base::OutputStream& stream, const std::string& line) {
    std::string frame;
    WriteText(frame, line, 4);
    return stream.Write(frame.data(), frame.size());
}

}  // namespace

class FontInfoSerializer::FrameReader {
public:
    explicit FrameReader(std::string_view table) : rest_(table) {}

    // False at the end of the table and for a frame that is cut short.
    bool Read(std::string_view& line) {
        if (rest_.size() < 4)
            return false;
        const size_t size = FieldReader(rest_).ReadSize(4);
        if (size > rest_.size() - 4)
            return false;
        line = rest_.substr(4, size);
        rest_.remove_prefix(4 + size);
        return true;
    }

private:
    std::string_view rest_;
};

FontInfoSerializer::FontInfoSerializer(const std::string& storageFolder)
    : storageFolder_(storageFolder) {
    qro_base::confirmFilePathExists(MakePath(getFontInfoDataDirectoryName()).c_str());
    tableExists_ = qro_base::isFileExists(MakePath(getFontInfoTableName()).c_str());
}

std::string FontInfoSerializer::MakePath(const char* name) const {
    return storageFolder_ + getFontInfoStorageName() + name;
}

bool FontInfoSerializer::CheckTableVersion(std::string_view line) {
    const std::string_view current = getFontInfoVersion();
    const size_t length = FieldReader(line).ReadSize(2);
    const std::string stored(line.substr(std::min<size_t>(2, line.size()), length));
    qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG,
                  "FontManager(%s), Qfont.zip(%s)", getFontInfoVersion(), stored.c_str());
    versionMatched_ = current.substr(0, length) == stored;
    return versionMatched_;
}

int FontInfoSerializer::CheckFontInfoCount(std::string_view line) {
    fontInfoCount_ = std::atoi(std::string(line).c_str());
    return fontInfoCount_;
}

void FontInfoSerializer::BuildFontDirectoryLastModifiedTimeList(std::string_view line) {
    folderTimes_.clear();
    FieldReader fields(line);
    const size_t count = fields.ReadSize(2);
    while (folderTimes_.size() < count) {
        const auto time = fields.ReadOptionalText(2);
        if (!time)
            break;
        folderTimes_.push_back(*time);
    }
}

void FontInfoSerializer::ReadDefaultFontIndex(std::string_view line) {
    FieldReader fields(line);
    defaultFontIndexes_.resize(DEFAULT_FONT_STEP_COUNT);
    for (int& index : defaultFontIndexes_)
        index = fields.ReadInt(2);
}

bool FontInfoSerializer::ReadHeader(FrameReader& frames) {
    std::string_view line;
    if (!frames.Read(line) || !CheckTableVersion(line) || !frames.Read(line))
        return false;
    CheckFontInfoCount(line);
    if (!frames.Read(line))
        return false;
    BuildFontDirectoryLastModifiedTimeList(line);
    return true;
}

bool FontInfoSerializer::ReadHeader() {
    constexpr size_t MAX_HEADER = 8192;  // enough for 255 folders
    const std::string table = ReadFile(MakePath(getFontInfoTableName()), MAX_HEADER);
    FrameReader frames(table);
    return ReadHeader(frames);
}

bool FontInfoSerializer::IsModified(const std::vector<std::string>& folders) const {
    if (folders.size() != folderTimes_.size())
        return true;
    for (size_t i = 0; i < folders.size(); ++i) {
        const auto time = GetFolderTime(folders[i]);
        if (time && !time->starts_with(folderTimes_[i]))
            return true;
    }
    return false;
}

bool FontInfoSerializer::Read(std::vector<FontInfo*>& descriptions) {
    const std::string table = ReadFile(MakePath(getFontInfoTableName()));
    const std::string checksum = ReadFile(MakePath(getFontInfoChecksumName()));
    FrameReader frames(table);
    std::string_view line;
    if (!ReadHeader(frames) || !frames.Read(line))
        return false;
    if (!checksum.empty() && checksum != MakeChecksum(table))
        return false;
    ReadDefaultFontIndex(line);
    while (frames.Read(line)) {
        auto description = std::make_unique<FontInfo>();
        if (Read(*description, line))
            descriptions.push_back(description.release());
    }
    return !descriptions.empty();
}

bool FontInfoSerializer::Read(FontInfo& description, std::string_view record) const {
    constexpr size_t MIN_RECORD = 4;
    if (record.size() < MIN_RECORD)
        return false;
    FieldReader fields(record);
    description.number = static_cast<unsigned short>(fields.ReadInt(2));
    description.faceIndex = static_cast<unsigned char>(fields.ReadInt(2));
    description.fileSize = fields.ReadInt(2);
    description.name = fields.ReadOptionalText(2);
    description.familyName = fields.ReadOptionalText(2);
    description.styleName = fields.ReadOptionalText(2);
    description.notTrueType = fields.ReadFlag();
    description.verticalMetrics = fields.ReadFlag();
    description.cjk = fields.ReadFlag();
    if (fields.ReadSize(2) != 0) {
        description.panose = std::make_unique<Panose>();
        for (uint8_t& digit : description.panose->digits)
            digit = static_cast<uint8_t>(fields.ReadInt(1));
    }
    if (fields.ReadSize(2) != 0) {
        description.signature = std::make_unique<Sig>();
        for (uint32_t& word : description.signature->csb)
            word = static_cast<uint32_t>(fields.ReadInt(1));
        for (uint32_t& word : description.signature->usb)
            word = static_cast<uint32_t>(fields.ReadInt(1));
    }
    if (fields.ReadSize(2) != 0) {
        description.metrics = std::make_unique<FontMetrics>();
        description.metrics->unitsPerEm = static_cast<unsigned short>(fields.ReadInt(1));
        description.metrics->ascent = static_cast<short>(fields.ReadInt(1));
        description.metrics->descent = static_cast<short>(fields.ReadInt(1));
        description.metrics->lineGap = static_cast<short>(fields.ReadInt(1));
    }
    if (fields.ReadSize(4) != 0)
        ReadNames(fields, description.localisedNames);
    description.filePath = fields.ReadOptionalText(4);
    return true;
}

void FontInfoSerializer::Write(const FontInfo& description, std::string& record, int number) const {
    WriteInt(record, static_cast<unsigned short>(number), 2);
    WriteInt(record, description.faceIndex, 2);
    WriteInt(record, description.fileSize, 2);
    for (const auto* text : {&description.name, &description.familyName, &description.styleName})
        WriteText(record, CutUtf8(text->value_or(""), MAX_SHORT_TEXT), 2);
    for (const bool flag : {description.notTrueType, description.verticalMetrics, description.cjk})
        record += flag ? '1' : '0';
    WriteText(record, description.panose ? MakePanoseBlock(*description.panose) : "", 2);
    WriteText(record, description.signature ? MakeSignatureBlock(*description.signature) : "", 2);
    WriteText(record, description.metrics ? MakeMetricsBlock(*description.metrics) : "", 2);
    WriteText(record, MakeNamesBlock(description.localisedNames), 4);
    WriteText(record, description.filePath.value_or(""), 4);
    record += '\n';
}

bool FontInfoSerializer::WriteTableVersion(qro_base::OutputStream& stream) const {
    std::string line;
    WriteText(line, getFontInfoVersion(), 2);
    return WriteFrame(stream, line + '\n');
}

bool FontInfoSerializer::WriteFontInfoCount(qro_base::OutputStream& stream, int count) const {
    return WriteFrame(stream, std::to_string(static_cast<short>(count)) + '\n');
}

bool FontInfoSerializer::WriteFontDirectoryLastModifiedTimeList(
    const std::vector<std::string>& folders, qro_base::OutputStream& stream) const {
    std::string line;
    WriteSize(line, folders.size(), 2);
    for (const std::string& folder : folders) {
        if (const auto time = GetFolderTime(folder))
            WriteText(line, *time, 2);
    }
    return WriteFrame(stream, line + '\n');
}

bool FontInfoSerializer::WriteDefaultFontIndex(qro_base::OutputStream& stream) const {
    const bool complete = defaultFontIndexes_.size() == DEFAULT_FONT_STEP_COUNT;
    LogError(complete ? "defaultFontIndexes->size() == DEFAULT_FONT_STEP_COUNT"
                      : "defaultFontIndexes->size() != DEFAULT_FONT_STEP_COUNT");
    std::string line;
    for (int i = 0; i < DEFAULT_FONT_STEP_COUNT; ++i)
        WriteInt(line, complete ? defaultFontIndexes_[i] : 0, 2);
    return WriteFrame(stream, line + '\n');
}

bool FontInfoSerializer::Write(const std::vector<FontInfo*>& descriptions,
                               const std::vector<std::string>& folders) {
    const auto writeTable = [&](qro_base::OutputStream& stream) {
        bool written = WriteTableVersion(stream) &&
                       WriteFontInfoCount(stream, static_cast<int>(descriptions.size())) &&
                       WriteFontDirectoryLastModifiedTimeList(folders, stream) &&
                       WriteDefaultFontIndex(stream);
        for (size_t number = 0; number < descriptions.size() && written; ++number) {
            std::string record;
            Write(*descriptions[number], record, static_cast<int>(number));
            written = WriteFrame(stream, record);
        }
        return written;
    };
    // The old sum goes first and the new one comes last: whoever is interrupted leaves a table
    // without one.
    const std::string checksumPath = MakePath(getFontInfoChecksumName());
    std::remove(checksumPath.c_str());
    const std::string path = MakePath(getFontInfoTableName());
    if (!qro_base::ReplaceFile(path, writeTable)) {
        LogError("FileOutputStream is invalid ");
        return false;
    }
    const std::string checksum = MakeChecksum(ReadFile(path));
    qro_base::ReplaceFile(checksumPath, [&](qro_base::OutputStream& stream) {
        return stream.Write(checksum.data(), checksum.size());
    });
    return true;
}

void FontInfoSerializer::MakeFontInfoDataFilePath(const FontInfo& description,
                                                  std::string& path) const {
    path += MakePath(getFontInfoDataDirectoryName()) + std::to_string(description.number);
}

bool FontInfoSerializer::IsDataFile(const FontInfo& description) const {
    std::string path;
    MakeFontInfoDataFilePath(description, path);
    return qro_base::isFileExists(path.c_str());
}

bool FontInfoSerializer::ReadData(FontInfo& description) const {
    description.characterMetrics.reset();
    description.kerning.reset();
    std::string path;
    MakeFontInfoDataFilePath(description, path);
    const std::string bytes = ReadFile(path);
    // A power failure may leave zeros in place of all that was written.
    const size_t firstValue = bytes.find_first_not_of('\0');
    if (bytes.size() < FontUSBType::SUBSET_COUNT ||
        (firstValue == bytes.npos && bytes.size() > FontUSBType::SUBSET_COUNT))
        return false;

    qro_base::MemoryInputStream stream(bytes.data(), bytes.size());
    auto metrics = std::make_unique<CharMetricsInfo>();
    const bool empty = firstValue >= FontUSBType::SUBSET_COUNT;
    if (!metrics->Read(stream) && !empty)
        return false;
    auto kerning = std::make_unique<KerningInfo>();
    const bool hasKerning = stream.Tell() < bytes.size();
    if (hasKerning && !kerning->Read(stream))
        return false;
    if (!empty)
        description.characterMetrics = std::move(metrics);
    if (hasKerning)
        description.kerning = std::move(kerning);
    return true;
}

bool FontInfoSerializer::WriteData(const FontInfo& description) const {
    if (!description.characterMetrics && !description.kerning)
        return true;
    std::string path;
    MakeFontInfoDataFilePath(description, path);
    return qro_base::ReplaceCacheFile(path, [&](qro_base::OutputStream& stream) {
        // The kerning is found behind the metrics, even if there are none.
        const bool written = description.characterMetrics
                                 ? description.characterMetrics->Write(stream)
                                 : CharMetricsInfo().Write(stream);
        return written && (!description.kerning || description.kerning->Write(stream));
    });
}

bool FontInfoSerializer::ReadDefaultFontInfo(DefaultFontInfo& info) const {
    const std::string bytes = ReadFile(MakePath(getDefaultFontInfoFileName()));
    if (bytes.empty()) {
        LogError("FontInfoSerializer::ReadDefaultFontInfo : FileOutputStream is invalid");
        return false;
    }
    qro_base::MemoryInputStream stream(bytes.data(), bytes.size());
    return info.Read(stream);
}

bool FontInfoSerializer::WriteDefaultFontInfo(const DefaultFontInfo& info) const {
    if (!qro_base::isFileExists(storageFolder_.c_str()))
        return false;
    const bool written =
        qro_base::ReplaceFile(MakePath(getDefaultFontInfoFileName()),
                              [&](qro_base::OutputStream& stream) { return info.Write(stream); });
    if (!written)
        LogError("FontInfoSerializer::WriteDefaultFontInfo :defautlFontInfo write fail");
    return written;
}

}  // namespace qro_common
