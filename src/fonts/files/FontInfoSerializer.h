#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_base {
class OutputStream;
}  // namespace qro_base

namespace qro_common {

class DefaultFontInfo;
class FontInfo;

// Reads and writes the font-info cache: a text table with one record for each description, a binary
// file with the character metrics and kerning of each font, and the fonts of last resort. Files are
// replaced as a whole, so that no other process reads half of one.
class FontInfoSerializer : public qro_base::NonCopyable {
public:
    // Of a table; any other number is written as so many zeros.
    static constexpr int DEFAULT_FONT_STEP_COUNT = 5;

    // The storage folder ends in "/". Missing cache folders are created.
    explicit FontInfoSerializer(const std::string& storageFolder);

    // Whether there was a table file at construction.
    bool IsTableExists() const { return tableExists_; }
    // False once a table of another version was read.
    bool IsVersionMatched() const { return versionMatched_; }
    // The number of records that the table announces.
    int GetFontInfoCount() const { return fontInfoCount_; }

    const std::vector<int>& GetDefaultFontIndexes() const { return defaultFontIndexes_; }
    void SetDefaultFontIndexes(const std::vector<int>& indexes) { defaultFontIndexes_ = indexes; }

    // False when the table is missing, damaged or of another version.
    bool ReadHeader();
    // Whether the folders differ from those that the table read last was made from.
    bool IsModified(const std::vector<std::string>& folders) const;

    // Appends new descriptions, which the caller deletes. False when the list is then empty.
    bool Read(std::vector<FontInfo*>& descriptions);
    bool Write(const std::vector<FontInfo*>& descriptions, const std::vector<std::string>& folders);

    // One record of the table without its frame. A text too short for a record gives false.
    bool Read(FontInfo& description, std::string_view record) const;
    void Write(const FontInfo& description, std::string& record, int number) const;

    // The character metrics and kerning. False, with neither, when the file is missing or damaged.
    // The metrics stay null for a font that has no character in any described subset.
    bool ReadData(FontInfo& description) const;
    // Writes no file for a description that has neither.
    bool WriteData(const FontInfo& description) const;
    bool IsDataFile(const FontInfo& description) const;
    void MakeFontInfoDataFilePath(const FontInfo& description, std::string& path) const;

    bool ReadDefaultFontInfo(DefaultFontInfo& info) const;
    bool WriteDefaultFontInfo(const DefaultFontInfo& info) const;

private:
    class FrameReader;

    std::string MakePath(const char* name) const;

    // The lines at the head of the table.
    bool CheckTableVersion(std::string_view line);
    int CheckFontInfoCount(std::string_view line);
    void BuildFontDirectoryLastModifiedTimeList(std::string_view line);
    void ReadDefaultFontIndex(std::string_view line);
    bool ReadHeader(FrameReader& frames);
    bool WriteTableVersion(qro_base::OutputStream& stream) const;
    bool WriteFontInfoCount(qro_base::OutputStream& stream, int count) const;
    bool WriteFontDirectoryLastModifiedTimeList(const std::vector<std::string>& folders,
                                                qro_base::OutputStream& stream) const;
    bool WriteDefaultFontIndex(qro_base::OutputStream& stream) const;

    const std::string storageFolder_;
    int fontInfoCount_ = 0;
    bool tableExists_ = false;
    bool versionMatched_ = true;
    std::vector<int> defaultFontIndexes_;
    std::vector<std::string> folderTimes_;  // in the order of the folders
};

}  // namespace qro_common
