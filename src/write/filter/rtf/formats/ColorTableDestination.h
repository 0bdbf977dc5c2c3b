#pragma once

#include <cstdint>

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// \colortbl: the colours, each with a semicolon at its end.
class ColorTableDestination final : public Destination {
public:
    using Destination::Destination;

    void OnWord(const ControlWord& word) override;
    void OnText(std::u16string_view text) override;

private:
    struct Entry {
        uint8_t red = 0;
        uint8_t green = 0;
        uint8_t blue = 0;
        bool isGiven = false;
    };

    Entry entry_;
};

}  // namespace qro_write_filter
