#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "write/model/Forward.h"

namespace qro_write_filter {

// The stream of a DOC file with further properties: the company's, and those that people named
// themselves.
class DocumentSummaryInformation {
public:
    static constexpr char STREAM_NAME[] = "\5DocumentSummaryInformation";

    // Sets what the stream says; all else stays as it is.
    static void Read(std::span<const uint8_t> stream, qro_write::Document& document);
    // Empty when there is nothing to say.
    static std::vector<uint8_t> Write(const qro_write::Document& document);
};

}  // namespace qro_write_filter
