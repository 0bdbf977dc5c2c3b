#pragma once

#include <map>
#include <string>

#include "write/model/Forward.h"

namespace qro_write_filter {

// Programs write the names of built-in styles with capitals or without. A file's style takes the
// place of the built-in one either way; where a file has both, each keeps its own look.
class BuiltInStyleNames {
public:
    // What a style of the file is called in the document. `type` is a Style::TYPE.
    std::u16string Find(const std::u16string& name, int type,
                        const qro_write::StyleManager& styles);

private:
    std::map<std::u16string, std::u16string> owners_;  // built-in names, and those in the file
};

}  // namespace qro_write_filter
