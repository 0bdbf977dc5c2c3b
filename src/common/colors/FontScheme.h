#pragma once

#include <map>
#include <string>
#include <utility>

#include "base/NonCopyable.h"

namespace qro_common {

// The heading and body fonts of a theme.
class FontScheme : public qro_base::NonCopyable {
public:
    // Indices into the font manager's table; -1 is none.
    struct Fonts {
        // -1 for a script that has no font of its own.
        int GetScriptFont(int scriptCode) const {
            auto found = scripts.find(scriptCode);
            return found == scripts.end() ? -1 : found->second;
        }

        int latin = -1;
        int complexScript = -1;
        int eastAsian = -1;
        std::map<int, int> scripts;  // from a Windows language identifier
    };

    FontScheme(std::u16string name, Fonts major, Fonts minor)
        : name_(std::move(name)), major_(std::move(major)), minor_(std::move(minor)) {}

    const std::u16string& GetName() const { return name_; }
    const Fonts& GetMajorFonts() const { return major_; }
    const Fonts& GetMinorFonts() const { return minor_; }

private:
    std::u16string name_;
    Fonts major_;
    Fonts minor_;
};

}  // namespace qro_common
