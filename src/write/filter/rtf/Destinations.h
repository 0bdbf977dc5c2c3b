#pragma once

#include <memory>

#include "write/filter/rtf/tokens/ControlWords.h"

namespace qro_write_filter {

class Destination;
class RTFContext;

// Makes the destination for a word. Null where the word makes no sense, and its group is skipped.
using DestinationFactory = std::unique_ptr<Destination> (*)(RTFContext&, const ControlWord&);

struct DestinationRow {
    RTFWord word;
    // Null for a group that belongs to the destination around it.
    DestinationFactory factory;
};

// Null for a word whose group has to be skipped.
const DestinationRow* FindDestinationRow(RTFWord word);

}  // namespace qro_write_filter
