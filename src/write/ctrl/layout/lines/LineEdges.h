#pragma once

#include <cstdint>
#include <string_view>

namespace qro_write {
class DocProperties;
}

namespace qro_write_ctrl {

// Which characters may not begin or end a line of East Asian text.
class LineEdges {
public:
    // A document may have lists of its own. It must outlive this.
    explicit LineEdges(const qro_write::DocProperties& properties);

    // Whether a line may not end between the two.
    bool KeepTogether(uint32_t before, uint32_t after) const;

private:
    std::u16string_view notAtStart_;
    std::u16string_view notAtEnd_;
};

}  // namespace qro_write_ctrl
