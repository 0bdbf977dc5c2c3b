#pragma once

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// \background: its shape fills the pages and stands nowhere in the text.
class BackgroundDestination final : public Destination {
public:
    using Destination::Destination;
};

}  // namespace qro_write_filter
