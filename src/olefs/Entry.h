#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "base/NonCopyable.h"

namespace qro_olefs {

// A storage or a stream of a compound file: a folder or a file, so to speak.
class Entry : public qro_base::NonCopyable {
public:
    virtual bool IsStream() const = 0;

    const uint32_t id;  // its place in the directory
    const std::string name;
    // Of a stream below OleFileSystem::MINI_STREAM_LIMIT, the first mini sector.
    uint32_t startSector;
    uint64_t size;

protected:
    Entry(uint32_t id, std::string name, uint32_t startSector, uint64_t size)
        : id(id), name(std::move(name)), startSector(startSector), size(size) {}
};

}  // namespace qro_olefs
