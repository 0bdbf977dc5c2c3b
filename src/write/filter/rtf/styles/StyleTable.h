#pragma once

#include <map>

#include "write/filter/rtf/formats/TextState.h"
#include "write/model/styles/Style.h"

namespace qro_write_filter {

// The styles of the document, by their numbers in the file; paragraph, character and table styles
// share the numbers.
class StyleTable {
public:
    struct Entry {
        int index = -1;  // in the document's style manager
        int type = qro_write::Style::PARAGRAPH;
        // The looks that the style was defined with, those of its base style included.
        TextState state;
    };

    // The last style of a number counts.
    void Add(int number, Entry entry) { styles_.insert_or_assign(number, std::move(entry)); }
    // Null for an unknown number, and for a style of another type.
    const Entry* Find(int number, int type) const {
        const auto found = styles_.find(number);
        return found != styles_.end() && found->second.type == type ? &found->second : nullptr;
    }

    // The style of paragraphs that name none. Without one in the file it looks like the document's
    // default formats.
    const Entry& GetDefault() const { return default_; }
    void SetDefault(Entry entry) { default_ = std::move(entry); }

private:
    std::map<int, Entry> styles_;
    Entry default_;
};

}  // namespace qro_write_filter
