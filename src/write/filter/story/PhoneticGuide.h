#pragma once

#include <cstddef>
#include <optional>
#include <string_view>

namespace qro_write_filter {

// A small text that tells above another one how that is read, as the instruction of a field has it:
// EQ \* jc0 \* "Font:Arial" \* hps10 \o(\s\up 9(reading),text)
struct PhoneticGuide {
    struct Part {
        size_t begin = 0;
        size_t end = 0;
    };

    // Where both stand in the instruction.
    Part reading;
    Part text;
    int alignment = 0;  // as files number them, centred being 0
    // Half-points. The size is that of the reading, 0 when the instruction doesn't say it.
    int size = 0;
    int raise = 0;

    // Nothing for other equations.
    static std::optional<PhoneticGuide> Parse(std::u16string_view instruction);
};

}  // namespace qro_write_filter
