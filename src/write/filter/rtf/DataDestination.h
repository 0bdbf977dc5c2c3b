#pragma once

#include <string_view>

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// A destination whose content is data: hexadecimal digits or the raw bytes behind \bin. Both come
// through OnData, in pieces.
class DataDestination : public Destination {
public:
    using Destination::Destination;

    bool OnBytes(std::string_view digits) final;

private:
    // The first digit of a byte whose second one is still to come, or -1.
    int highDigit_ = -1;
};

}  // namespace qro_write_filter
