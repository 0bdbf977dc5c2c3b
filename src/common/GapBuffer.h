#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <type_traits>

namespace qro_common {

// A sequence whose spare room is one movable gap, so that a run of edits at one place moves no
// other items. It holds plain values (characters, pointers) and owns nothing they point to.
// Reading moves nothing; only writers use the point.
template <typename T>
class GapBuffer {
    static_assert(std::is_trivially_copyable_v<T>);

public:
    GapBuffer() = default;
    // All slots are gap; the capacity is also the increment.
    explicit GapBuffer(size_t capacity)
        : items_(Allocate(static_cast<int>(capacity))), capacity_(static_cast<int>(capacity)),
          gapEnd_(capacity_), increment_(static_cast<unsigned int>(capacity)) {}

    GapBuffer(const GapBuffer& other)
        : items_(Allocate(other.capacity_)), capacity_(other.capacity_),
          gapStart_(other.gapStart_), gapEnd_(other.gapEnd_), increment_(other.increment_) {
        CopyLiveItems(other, items_.get(), gapEnd_);
    }
    GapBuffer(GapBuffer&& other) noexcept { Swap(other); }
    GapBuffer& operator=(GapBuffer other) noexcept {
        Swap(other);
        return *this;
    }

    int Size() const { return capacity_ - GapSize(); }
    bool IsEmpty() const { return Size() == 0; }
    int Capacity() const { return capacity_; }
    int GapSize() const { return gapEnd_ - gapStart_; }
    unsigned int GetIncrement() const { return increment_; }

    // The item at a logical index, which must lie below Size().
    const T& At(int index) const { return items_[Slot(index)]; }
    T& At(int index) { return items_[Slot(index)]; }
    const T& operator[](int index) const { return At(index); }
    T& operator[](int index) { return At(index); }

    // Copies the items [start, start + count) to `out`.
    void CopyTo(int start, int count, T* out) const {
        const int beforeGap = std::clamp(gapStart_ - start, 0, std::max(count, 0));
        std::copy_n(items_.get() + start, beforeGap, out);
        std::copy_n(items_.get() + start + beforeGap + GapSize(), std::max(count, 0) - beforeGap,
                    out + beforeGap);
    }

    // Where the next insertion or removal without an index takes place, from 0 to Size().
    void SetPoint(int index) { point_ = index; }
    int GetPoint() const { return point_; }

    // Inserts one item at the point, which ends up behind it.
    void Insert(T item) {
        MoveGapToPoint();
        if (GapSize() == 0)
            Grow(static_cast<int>(increment_) + 1);
        items_[gapStart_++] = item;
        ++point_;
    }
    void Insert(int index, T item) {
        SetPoint(index);
        Insert(item);
    }
    void Append(T item) { Insert(Size(), item); }

    // Inserts `count` plain items at the point, which ends up behind them.
    void InsertItems(const T* items, int count) {
        MoveGapToPoint();
        if (count <= 0)
            return;
        if (count > GapSize())
            Grow(count + static_cast<int>(increment_));
        std::copy_n(items, count, items_.get() + gapStart_);
        gapStart_ += count;
        point_ += count;
    }

    // Inserts items [start, start + count) of another buffer at the point. Items that the source
    // doesn't have are left out.
    void InsertItems(const GapBuffer& source, int start, int count) {
        if (&source == this)
            return InsertItems(GapBuffer(source), start, count);
        MoveGapToPoint();
        count = std::min(count, source.Size() - start);
        if (count <= 0)
            return;
        if (count > GapSize())
            Grow(count + static_cast<int>(increment_));
        source.CopyTo(start, count, items_.get() + gapStart_);
        gapStart_ += count;
        point_ += count;
    }

    // Removes `count` items from the index on, or as many as there are.
    void Remove(int index, int count = 1) {
        SetPoint(index);
        MoveGapToPoint();
        gapEnd_ += std::clamp(count, 0, capacity_ - gapEnd_);
    }
    void Clear() { Remove(0, Size()); }

    // Brings a gap of at least half the spare room to exactly the spare room. A spare that isn't 0
    // becomes the increment.
    void Pack(unsigned int spare) {
        if (spare != 0)
            increment_ = spare;
        const int room = static_cast<int>(increment_);
        if (room / 2 + room % 2 > GapSize())
            return;
        const int count = Size();
        std::unique_ptr<T[]> packed = Allocate(count + room);
        CopyTo(0, count, packed.get());
        items_ = std::move(packed);
        gapStart_ = count;
        gapEnd_ = capacity_ = count + room;
    }

private:
    static std::unique_ptr<T[]> Allocate(int capacity) {
        return std::unique_ptr<T[]>(capacity > 0 ? new T[static_cast<size_t>(capacity)] : nullptr);
    }

    int Slot(int index) const { return index < gapStart_ ? index : index + GapSize(); }

    // Copies the items before the gap to the front of `to` and those behind it to `newGapEnd`.
    static void CopyLiveItems(const GapBuffer& from, T* to, int newGapEnd) {
        std::copy_n(from.items_.get(), from.gapStart_, to);
        std::copy_n(from.items_.get() + from.gapEnd_, from.capacity_ - from.gapEnd_,
                    to + newGapEnd);
    }

    void MoveGapToPoint() {
        T* items = items_.get();
        if (point_ < gapStart_) {
            std::copy_backward(items + point_, items + gapStart_, items + gapEnd_);
            gapEnd_ -= gapStart_ - point_;
            gapStart_ = point_;
        } else if (point_ > gapStart_) {
            const int moved = point_ - gapStart_;
            std::copy_n(items + gapEnd_, moved, items + gapStart_);
            gapStart_ += moved;
            gapEnd_ += moved;
        }
    }

    // By more than is asked for when there is much already: otherwise long texts that are built
    // piece by piece would be copied all the time.
    void Grow(int slots) {
        slots = std::max(slots, capacity_ / 4);
        std::unique_ptr<T[]> grown = Allocate(capacity_ + slots);
        CopyLiveItems(*this, grown.get(), gapEnd_ + slots);
        items_ = std::move(grown);
        gapEnd_ += slots;
        capacity_ += slots;
    }

    void Swap(GapBuffer& other) noexcept {
        std::swap(items_, other.items_);
        std::swap(capacity_, other.capacity_);
        std::swap(gapStart_, other.gapStart_);
        std::swap(gapEnd_, other.gapEnd_);
        std::swap(point_, other.point_);
        std::swap(increment_, other.increment_);
    }

    std::unique_ptr<T[]> items_;
    int capacity_ = 0;
    int gapStart_ = 0;
    int gapEnd_ = 0;
    int point_ = 0;
    unsigned int increment_ = 0;
};

} // namespace qro_common
