#pragma once

#include <cstdint>
#include <vector>

namespace qro_common {
class OleData;
}
namespace qro_olefs {
class OleFileSystem;
class StorageEntry;
}  // namespace qro_olefs

namespace qro_write_filter {

// Collects the embedded objects while the text is written, and gives each a storage of its own.
class ObjectPool {
public:
    static constexpr char STORAGE[] = "ObjectPool";

    // Answers the number by which the object's field names it. The object is needed until the end.
    uint32_t Add(const qro_common::OleData& object);

    void Write(qro_olefs::OleFileSystem& file, qro_olefs::StorageEntry& root) const;

private:
    std::vector<const qro_common::OleData*> objects_;
};

}  // namespace qro_write_filter
