#pragma once

#include <cstdint>
#include <memory>

namespace qro_common {
class OleData;
}

namespace qro_write_filter {

class DocReader;

class DocObjects {
public:
    // The embedded object with this number, as a file of its own. Null when the file doesn't
    // have it.
    static std::unique_ptr<qro_common::OleData> Read(DocReader& reader, uint32_t number);
};

}  // namespace qro_write_filter
