#pragma once

#include "write/filter/rtf/Destination.h"

namespace qro_text {
class NumberingFormat;
}

namespace qro_write_filter {

// A destination in which \listlevel defines the levels of a list.
class ListLevelOwner : public Destination {
public:
    using Destination::Destination;

    // The number of the next level, from 0 on.
    virtual int GetLevel() const = 0;
    // Takes it, with its index in the numbering manager.
    virtual void SetLevel(const qro_text::NumberingFormat& format, int index) = 0;
};

}  // namespace qro_write_filter
