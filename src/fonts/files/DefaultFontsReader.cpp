/*
 * Turns the default-fonts file into a list of font indexes in one pass over its lines. The first
 * blank line of a run ends a group, and contributed makes the rest of a group be skipped once it
 * has given a font. The result is nullopt when the file is missing or can't be read, but an empty
 * list when no group has an installed font.
 */
#include "fonts/files/DefaultFontsReader.h"

#include "base/Log.h"
#include "base/io/File.h"
#include "fonts/FontTable.h"
#include "fonts/files/FontSettings.h"
#include "fonts/files/SettingLines.h"

namespace qro_common {

DefaultFontsReader::DefaultFontsReader(const std::string& storageFolder)
    : path_(storageFolder + getFontInfoStorageName() + getDefaultFontsName()) {
    qro_base::confirmFilePathExists(storageFolder.c_str());
}

bool DefaultFontsReader::IsFileExists() const {
    return qro_base::isFileExists(path_.c_str());
}

std::optional<std::vector<int>> DefaultFontsReader::Read(const FontTable& table) const {
    constexpr int GROUP_COUNT = 5;
    if (!IsFileExists())
        return std::nullopt;
    auto lines = ReadSettingLines(path_);
    if (!lines) {
        qro_base::Log(qro_base::LogPriority::Error, qro_base::PROFILE_TAG,
                      "DefaultFontsReader::Read : FileInputStream is invalid");
        return std::nullopt;
    }

    std::vector<int> indexes;
    int endedGroups = 0;
    bool contributed = false;
    bool previousBlank = false;
    for (std::string& line : *lines) {
        // With Windows line ends a name would keep its carriage return and not match the table.
        std::erase(line, '\r');
        const bool blank = IsBlankLine(line);
        if (blank && !previousBlank) {
            contributed = false;
            if (++endedGroups == GROUP_COUNT)
                break;
        }
        previousBlank = blank;
        if (blank || contributed || IsCommentLine(line))
            continue;
        const int fontIndex = table.GetFontIndex(line);
        if (table.IsInstalled(fontIndex)) {
            indexes.push_back(fontIndex);
            contributed = true;
        }
    }
    // A group without an installed font leaves no gap, so a position in the list doesn't tell the
    // group.
    return indexes;
}

}  // namespace qro_common
