#pragma once

#include <array>
#include <memory>
#include <string_view>
#include <vector>

#include "olefs/Entry.h"

namespace qro_olefs {

class StreamEntry;

class StorageEntry final : public Entry {
public:
    // The kind of object that a storage holds, for the program that made it.
    using ClassId = std::array<uint8_t, 16>;

    StorageEntry(uint32_t id, std::string name, uint32_t startSector, uint64_t size,
                 const ClassId& classId = {})
        : Entry(id, std::move(name), startSector, size), classId(classId) {}

    bool IsStream() const override { return false; }

    // Takes the entry over.
    void AddChild(Entry* entry) { children_.push_back(std::unique_ptr<Entry>(entry)); }
    // The entry of this name in the storage itself, null without one. Capital and small letters are
    // the same, as everywhere in compound files; only where several match, the exact name wins.
    Entry* FindChild(std::string_view name) const;
    // The same, when it is a stream.
    StreamEntry* FindStream(std::string_view name) const;
    const std::vector<std::unique_ptr<Entry>>& GetChildren() const { return children_; }

    const ClassId classId;

private:
    std::vector<std::unique_ptr<Entry>> children_;
};

}  // namespace qro_olefs
