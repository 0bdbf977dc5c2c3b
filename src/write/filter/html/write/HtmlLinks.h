#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "write/model/Forward.h"
#include "write/model/fields/HiddenInstructions.h"

namespace qro_write_filter {

// Follows the fields of a text, and knows the link that the text stands in.
class HtmlLinks {
public:
    // To be told of every mark, in their order.
    void Follow(const qro_write::FieldNode& mark);
    // The same for text that stands in an instruction.
    void AppendInstruction(std::u16string_view text) { instruction_ += text; }

    const qro_write::HiddenInstructions& GetInstructions() const { return instructions_; }
    // Empty outside of links.
    std::string_view GetAddress() const {
        return links_.empty() ? std::string_view() : links_.back().address;
    }

private:
    struct Link {
        const qro_write::Field* field;
        std::string address;
    };

    qro_write::HiddenInstructions instructions_;
    std::u16string instruction_;
    std::vector<Link> links_;
};

}  // namespace qro_write_filter
