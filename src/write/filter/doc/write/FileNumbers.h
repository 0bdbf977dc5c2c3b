#pragma once

#include <map>
#include <optional>
#include <vector>

namespace qro_write_filter {

// The numbers that a file gives to objects of the document, from 0 in the order in which they come.
class FileNumbers {
public:
    // The number of the object with this index, which is the next one when it has none yet.
    int Add(int index) {
        const auto [entry, isNew] = numbers_.try_emplace(index, static_cast<int>(indices_.size()));
        if (isNew)
            indices_.push_back(index);
        return entry->second;
    }
    // Gives an object the number of another one, which takes its place in the file.
    void AddAs(int index, int other) { numbers_.try_emplace(index, Add(other)); }
    // Uses up a number that belongs to no object of the document.
    void AddPlaceholder() { indices_.push_back(-1); }

    std::optional<int> Find(int index) const {
        const auto entry = numbers_.find(index);
        return entry == numbers_.end() ? std::nullopt : std::optional(entry->second);
    }
    // The objects by their numbers, with -1 for placeholders.
    const std::vector<int>& GetIndices() const { return indices_; }

private:
    std::map<int, int> numbers_;
    std::vector<int> indices_;
};

}  // namespace qro_write_filter
