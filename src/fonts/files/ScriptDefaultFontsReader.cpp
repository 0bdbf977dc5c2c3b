#include "fonts/files/ScriptDefaultFontsReader.h"

#include <algorithm>
#include <cstdlib>

#include "base/io/File.h"
#include "fonts/FontTable.h"
#include "fonts/FontUSBType.h"
#include "fonts/files/SettingLines.h"

namespace qro_common {

ScriptDefaultFontsReader::ScriptDefaultFontsReader(const std::string& path)
    : path_(path), scriptDefaults_(FontUSBType::SUBSET_COUNT, -1) {
    if (const size_t separator = path.rfind('/'); separator != std::string::npos)
        qro_base::confirmFilePathExists(path.substr(0, separator + 1).c_str());
}

bool ScriptDefaultFontsReader::IsFileExists() const {
    return qro_base::isFileExists(path_.c_str());
}

const std::vector<int>& ScriptDefaultFontsReader::Read(const FontTable& table) {
    auto lines = ReadSettingLines(path_);
    if (!lines)
        return scriptDefaults_;
    lines->pop_back();  // a last line without a line feed doesn't count

    signed char subset = 0;
    for (std::string& line : *lines) {
        std::erase(line, '\r');
        // Numbers have eight bits here, so that none leaves the list.
        const long number = std::strtol(line.c_str(), nullptr, 10);
        subset = std::max(subset, static_cast<signed char>(number));
        if (IsBlankLine(line) || IsCommentLine(line) || scriptDefaults_[subset] >= 0)
            continue;
        const int fontIndex = table.GetFontIndex(line);
        if (table.IsInstalled(fontIndex))
            scriptDefaults_[subset] = fontIndex;
    }
    return scriptDefaults_;
}

}  // namespace qro_common
