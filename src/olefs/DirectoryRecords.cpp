/*
 * Builds the directory of a compound file as one string of records of 128 bytes, each placed by
 * its entry's id. Starting at the root, every storage gets its own record, then its children are
 * sorted, written and linked into a search tree, whose top the storage names as its child. The
 * links are set after the records are written, since writing a record resets them.
 */
#include "olefs/DirectoryRecords.h"

#include <algorithm>
#include <bit>
#include <span>
#include <vector>

#include "base/characters/Utf8.h"
#include "olefs/CompoundFileLayout.h"
#include "olefs/StorageEntry.h"

namespace qro_olefs {

namespace {

// With the closing zero that makes 32 units, or 64 bytes, which is all the room before
// NAME_LENGTH.
constexpr size_t MAXIMUM_NAME_LENGTH = 31;

struct Child {
    const Entry* entry;
    std::u16string name;
    std::u16string sortKey;
};

// Readers search the entries of a storage in this order: shorter names first, capital letters and
// small ones alike.
bool StandsBefore(const Child& left, const Child& right) {
    if (left.name.size() != right.name.size())
        return left.name.size() < right.name.size();
    return left.sortKey < right.sortKey;
}

// Serves comparison only: "Data" and "DATA" both give "DATA", while the record keeps the name as
// it was spelt.
std::u16string MakeSortKey(std::u16string name) {
    for (char16_t& unit : name) {
        if (unit >= u'a' && unit <= u'z')
            unit -= u'a' - u'A';
    }
    return name;
}

// The ids must be unique and below the count given to the constructor, since GetField finds a
// record by id alone.
class Directory {
public:
    // The zeros also serve as the closing zeros of the names and as the value of the fields that
    // aren't set.
    explicit Directory(uint32_t count) : bytes_(count * ENTRY_SIZE, '\0') {}

    void AddStorage(const StorageEntry& storage, const std::u16string& name, ENTRY_TYPE type) {
        AddEntry(storage, name, type);
        std::copy(storage.classId.begin(), storage.classId.end(), GetField(storage, CLASS_ID));

        std::vector<Child> children;
        for (const auto& entry : storage.GetChildren()) {
            std::u16string childName = qro_base::ToUtf16(entry->name);
            // Cut before sorting, because the order depends on the length of the name as it is
            // stored.
            childName.resize(std::min(childName.size(), MAXIMUM_NAME_LENGTH));
            children.push_back({entry.get(), childName, MakeSortKey(childName)});
        }
        std::stable_sort(children.begin(), children.end(), StandsBefore);
        for (const Child& child : children) {
            if (child.entry->IsStream())
                AddEntry(*child.entry, child.name, STREAM);
            else
                AddStorage(static_cast<const StorageEntry&>(*child.entry), child.name, STORAGE);
        }
        // The number of levels is chosen so that level 1 is reached only in a row that isn't full.
        // Three children give 3 levels, but the tree ends at level 2 and stays black. Four also
        // give 3, and the first of them, alone at level 1, becomes red.
        SetNumber(storage, CHILD, LinkTree(children, std::bit_width(children.size() + 1)));
    }

    std::string Take() { return std::move(bytes_); }

private:
    // The stored length is in bytes and includes the closing zero: "Root Entry" has 10 units and
    // gets 22.
    void AddEntry(const Entry& entry, const std::u16string& name, ENTRY_TYPE type) {
        char* record = GetField(entry, 0);
        for (const char16_t unit : name) {
            *record++ = static_cast<char>(unit);
            *record++ = static_cast<char>(unit >> 8);
        }
        *GetField(entry, NAME_LENGTH) = static_cast<char>(2 * (name.size() + 1));
        *GetField(entry, TYPE) = static_cast<char>(type);
        *GetField(entry, COLOR) = BLACK;
        // A stream keeps NONE as its child; for the other links LinkTree and AddStorage put in the
        // final values later.
        for (const size_t link : {LEFT_SIBLING, RIGHT_SIBLING, CHILD})
            SetNumber(entry, link, NONE);
        SetNumber(entry, START_SECTOR, entry.startSector);
        SetNumber(entry, STREAM_SIZE, static_cast<uint32_t>(entry.size));
    }

    // Links the sorted entries into a balanced search tree and answers the one at its top. Readers
    // expect the colours of a red-black tree: the level that isn't full is red, the others black.
    uint32_t LinkTree(std::span<const Child> children, int levels) {
        if (children.empty())
            return NONE;
        // With an even number the left half gets one more: of 4 children, index 2 is the top, with
        // two on its left and one on its right.
        const size_t middle = children.size() / 2;
        const Entry& top = *children[middle].entry;
        SetNumber(top, LEFT_SIBLING, LinkTree(children.first(middle), levels - 1));
        SetNumber(top, RIGHT_SIBLING, LinkTree(children.subspan(middle + 1), levels - 1));
        if (levels == 1)
            *GetField(top, COLOR) = RED;
        return top.id;
    }

    char* GetField(const Entry& entry, size_t offset) {
        return &bytes_[entry.id * ENTRY_SIZE + offset];
    }
    void SetNumber(const Entry& entry, size_t offset, uint32_t number) {
        char* field = GetField(entry, offset);
        for (int i = 0; i < 4; ++i)
            field[i] = static_cast<char>(number >> 8 * i);
    }

    static constexpr char RED = 0;
    static constexpr char BLACK = 1;

    std::string bytes_;
};

}  // namespace

// The root is written under this fixed name, whatever its entry is called.
std::string MakeDirectoryRecords(const StorageEntry& root, uint32_t count) {
    Directory directory(count);
    directory.AddStorage(root, u"Root Entry", ROOT);
    return directory.Take();
}

}  // namespace qro_olefs
