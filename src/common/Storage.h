#pragma once

#include "base/DereferenceLess.h"

#include <array>
#include <atomic>
#include <bit>
#include <map>
#include <memory>
#include <mutex>
#include <shared_mutex>
#include <stdexcept>
#include <unordered_set>
#include <vector>

namespace qro_common {

// The interning pool of one record type. Equal records share one index, and an index stays valid
// as long as the pool. T derives from Clonable and has a const operator<.
//
// Any thread may call any member at any time, except that Init and the destructor free records
// and therefore need the pool to themselves. Get takes no lock, and the record it returns lives as
// long as the pool, whatever others register or replace meanwhile.
template <typename T>
class Storage {
public:
    Storage() = default;
    Storage(const Storage&) = delete;
    Storage& operator=(const Storage&) = delete;

    // Adopts the vector and the records in it. Null entries keep their position.
    virtual void Init(std::vector<T*>* list) {
        const std::unique_lock lock(mutex_);
        if (list != adopted_.get()) {
            InstallList(*list);
            adopted_.reset(list);
        }
        indices_.clear();
        const int size = GetSize();
        for (int index = 0; index < size; ++index) {
            if (const T* record = SlotAt(index).load(std::memory_order_relaxed))
                indices_.emplace(record, index);
        }
    }

    virtual ~Storage() {
        const int size = GetSize();
        for (int index = 0; index < size; ++index)
            delete SlotAt(index).load(std::memory_order_relaxed);
    }

    // The index of the pooled record that equals `record`; a copy is pooled if there is none.
    int Register(const T& record) {
        {
            const std::shared_lock lock(mutex_);
            if (const int index = FindLocked(record); index >= 0)
                return index;
        }
        std::unique_ptr<T> copy(CloneOf(record));
        const std::unique_lock lock(mutex_);
        if (const int index = FindLocked(record); index >= 0)
            return index;
        const int index = GetSize();
        EnsureBlock(index);
        indices_.emplace(copy.get(), index);
        SlotAt(index).store(copy.release(), std::memory_order_release);
        size_.store(index + 1, std::memory_order_release);
        return index;
    }

    // The index of the pooled record that equals `record`, or -1. Pools nothing.
    int Find(const T& record) const {
        const std::shared_lock lock(mutex_);
        return FindLocked(record);
    }

    // Puts a copy of `record` at an existing index, so that everything that holds the index sees
    // the change. Another index may then hold an equal record; the lowest of them is found first.
    void Replace(int index, const T& record) {
        std::unique_ptr<T> copy(CloneOf(record));
        const std::unique_lock lock(mutex_);
        CheckIndex(index);
        // Readers may still hold the old record, so it is retired and not deleted. Its place comes
        // first: nothing may fail once the new record is in.
        retired_.emplace_back();
        InsertLocked(copy.get(), index);
        retired_.back().reset(SlotAt(index).exchange(copy.release(), std::memory_order_acq_rel));
        if (retired_.back())
            EraseLocked(retired_.back().get());
    }

    // Throws std::out_of_range unless 0 <= index < GetSize(). Null only where Init put a null.
    const T* Get(int index) const {
        CheckIndex(index);
        return SlotAt(index).load(std::memory_order_acquire);
    }

    int GetSize() const { return size_.load(std::memory_order_acquire); }

private:
    using Slot = std::atomic<T*>;

    // Records sit in blocks that never move: block n holds 64 * 2^n of them.
    static constexpr unsigned FIRST_BLOCK_BITS = 6;
    static constexpr size_t BLOCK_COUNT = 32 - FIRST_BLOCK_BITS;

    static T* CloneOf(const T& record) { return static_cast<T*>(record.Clone()); }

    void CheckIndex(int index) const {
        if (index < 0 || index >= GetSize())
            throw std::out_of_range("no record at this pool index");
    }

    static unsigned BlockOf(int index) {
        const unsigned shifted = static_cast<unsigned>(index) + (1u << FIRST_BLOCK_BITS);
        return static_cast<unsigned>(std::bit_width(shifted)) - 1 - FIRST_BLOCK_BITS;
    }

    Slot& SlotAt(int index) const {
        const unsigned block = BlockOf(index);
        const unsigned shifted = static_cast<unsigned>(index) + (1u << FIRST_BLOCK_BITS);
        return blocks_[block][shifted - (1u << (block + FIRST_BLOCK_BITS))];
    }

    void EnsureBlock(int index) {
        const unsigned block = BlockOf(index);
        if (!blocks_[block])
            blocks_[block] = std::make_unique<Slot[]>(size_t{1} << (block + FIRST_BLOCK_BITS));
    }

    int FindLocked(const T& record) const {
        const auto found = indices_.lower_bound(&record);
        return found != indices_.end() && !(record < *found->first) ? found->second : -1;
    }

    // Equal records stay ordered by index, so that a search finds the lowest.
    void InsertLocked(const T* record, int index) {
        auto place = indices_.lower_bound(record);
        while (place != indices_.end() && !(*record < *place->first) && place->second < index)
            ++place;
        indices_.emplace_hint(place, record, index);
    }

    void EraseLocked(const T* record) {
        auto [first, last] = indices_.equal_range(record);
        for (; first != last; ++first) {
            if (first->first == record) {
                indices_.erase(first);
                return;
            }
        }
    }

    // The new list may hold records of the old one; only the others are deleted.
    void InstallList(const std::vector<T*>& list) {
        const std::unordered_set<const T*> kept(list.begin(), list.end());
        const int oldSize = GetSize();
        const int newSize = static_cast<int>(list.size());
        for (int index = 0; index < newSize; ++index)
            EnsureBlock(index);
        indices_.clear();
        for (int index = 0; index < oldSize; ++index) {
            T* record = SlotAt(index).exchange(nullptr, std::memory_order_relaxed);
            if (!kept.contains(record))
                delete record;
        }
        for (int index = 0; index < newSize; ++index)
            SlotAt(index).store(list[index], std::memory_order_relaxed);
        size_.store(newSize, std::memory_order_release);
    }

    mutable std::shared_mutex mutex_;
    std::multimap<const T*, int, qro_base::DereferenceLess> indices_;
    std::array<std::unique_ptr<Slot[]>, BLOCK_COUNT> blocks_;
    std::atomic<int> size_ = 0;
    std::vector<std::unique_ptr<T>> retired_;
    std::unique_ptr<std::vector<T*>> adopted_;
};

// The record at an index of a pool; null for an index that it doesn't have.
template <typename Record>
const Record* Find(const Storage<Record>& pool, int index) {
    return index >= 0 && index < pool.GetSize() ? pool.Get(index) : nullptr;
}

}  // namespace qro_common
