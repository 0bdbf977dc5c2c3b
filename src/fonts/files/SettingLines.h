#pragma once

#include <optional>
#include <string>
#include <vector>

namespace qro_common {

// The lines of a font setting file without their line feeds. The last entry is what follows the
// last line feed, empty as a rule. None when the file can't be read.
std::optional<std::vector<std::string>> ReadSettingLines(const std::string& path);

// Holds blanks and tabs at most.
bool IsBlankLine(const std::string& line);
bool IsCommentLine(const std::string& line);

}  // namespace qro_common
