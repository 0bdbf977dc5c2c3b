#pragma once

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// \listpicture: the pictures that lists have for bullets, which know them by their order.
class ListPictureDestination final : public Destination {
public:
    using Destination::Destination;
};

}  // namespace qro_write_filter
