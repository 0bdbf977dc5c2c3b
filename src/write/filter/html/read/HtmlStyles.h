#pragma once

#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "write/filter/html/read/CssFormats.h"
#include "write/model/Forward.h"

namespace qro_write {
class Style;
}

namespace qro_write_filter {

// The styles that the style sheets of a page give to the document. They are found by their class.
class HtmlStyles {
public:
    explicit HtmlStyles(qro_write::Document& document);

    // Makes a style of each class of paragraphs, text and tables; later rules add to earlier ones.
    // The rule for all paragraphs changes the document's defaults. Others mean nothing.
    void HandleCSS(std::u16string_view text);

    // The style of the first class that a rule has named; -1 for none. The type is a Style::TYPE.
    int GetStyleIndex(int type, std::u16string_view classNames) const;

private:
    // In the order of the sheet.
    using Rules = std::vector<const CssRule*>;

    void ChangeDefaults(const Rules& rules);
    void ChangeStyle(int index, const Rules& rules);
    // The index of the one that is there, or of a new one; -1 when there can be none.
    int AddStyle(int type, const std::u16string& name);

    qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    const CssFormats cssFormats_;
    std::map<std::pair<int, std::u16string>, int> indices_;  // by type and class
};

}  // namespace qro_write_filter
