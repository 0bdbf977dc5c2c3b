#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "olefs/Entry.h"

namespace qro_olefs {

class StorageEntry final : public Entry {
public:
    StorageEntry(uint32_t id, std::string name, uint32_t startSector, uint64_t size)
        : Entry(id, std::move(name), startSector, size) {}

    bool IsStream() const override { return false; }

    // Takes the entry over.
    void AddChild(Entry* entry) { children_.emplace_back(entry); }
    // The entry of exactly this name: a child, else the first one further below. Null without one.
    Entry* GetEntry(std::string_view name) const;

private:
    std::vector<std::unique_ptr<Entry>> children_;
};

}  // namespace qro_olefs
