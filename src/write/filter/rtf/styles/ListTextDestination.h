#pragma once

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// Reads the ListText of a story.
class ListTextDestination final : public Destination {
public:
    using Destination::Destination;

    void OnWord(const ControlWord& word) override;
    void OnText(std::u16string_view text) override;
};

}  // namespace qro_write_filter
