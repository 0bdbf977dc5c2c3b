/*
 * Joins a font index, size and style into one value that serves as a key.
 */
#pragma once

#include "base/Clonable.h"

namespace qro_renderer {

// One font at one size and style.
class FontSize final : public qro_base::Clonable {
public:
    FontSize(int fontIndex, float size, bool bold, bool italic);

    FontSize* Clone() const override { return new FontSize(*this); }

    int GetFontIndex() const { return fontIndex_; }
    // In points.
    float GetSize() const { return size_; }
    bool GetBold() const { return bold_; }
    bool GetItalic() const { return italic_; }

    // Of the members, the index counts first, then size, bold and italic. The float makes this a
    // partial ordering.
    auto operator<=>(const FontSize&) const = default;

private:
    int fontIndex_;
    float size_;
    bool bold_;
    bool italic_;
};

}  // namespace qro_renderer
