/*
 * Splits a setting file into lines and tells blank and comment lines from the rest, working on
 * bytes without decoding any text.
 */
#include "fonts/files/SettingLines.h"

#include "base/io/BufferedInputStream.h"
#include "base/io/FileInputStream.h"

namespace qro_common {

std::optional<std::vector<std::string>> ReadSettingLines(const std::string& path) {
    constexpr unsigned long BUFFER_SIZE = 32768;
    auto* file = new qro_base::FileInputStream(path, false);
    qro_base::BufferedInputStream in(file, BUFFER_SIZE);
    if (!file->IsOpen())
        return std::nullopt;
    // One empty line to begin with gives back() something to append to and makes an empty file one
    // empty entry.
    std::vector<std::string> lines(1);
    for (int byte = in.Read(); byte >= 0; byte = in.Read()) {
        if (byte == '\n')
            lines.emplace_back();
        else
            lines.back() += static_cast<char>(byte);
    }
    return lines;
}

bool IsBlankLine(const std::string& line) {
    return line.find_first_not_of(" \t") == std::string::npos;
}

// Only a # in the first column counts; " # x" is no comment.
bool IsCommentLine(const std::string& line) {
    return line.starts_with('#');
}

}  // namespace qro_common
