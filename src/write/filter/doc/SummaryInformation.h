#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace qro_write {
class DocumentSummaryProperties;
}

namespace qro_write_filter {

// The stream of a DOC file with the document's title, authors and times.
class SummaryInformation {
public:
    static constexpr char STREAM_NAME[] = "\x05SummaryInformation";

    // Sets what the stream says; all else stays as it is.
    static void Read(std::span<const uint8_t> stream,
                     qro_write::DocumentSummaryProperties& properties);
    // The whole stream. The time is that of this save, in milliseconds since 1970.
    static std::vector<uint8_t> Write(const qro_write::DocumentSummaryProperties& properties,
                                      int64_t saved);
};

}  // namespace qro_write_filter
