#pragma once

#include <type_traits>

namespace qro_text {

// What a format record stores for a number: NaN would break the order of its pool.
template <typename T>
constexpr T StoredValue(T value) {
    if constexpr (std::is_floating_point_v<T>)
        return value == value ? value : T{0};
    else
        return value;
}

} // namespace qro_text

// The properties of a format record, one a line. Each line declares GetX, SetX, HasX and ClearX;
// clearing also restores the value of a new record, because records compare by all their values.

// A value with a bit of its own in the record's mask.
#define QRO_FORMAT_VALUE(Type, Name, member, property, initial) \
public: \
    Type Get##Name() const { return member; } \
    void Set##Name(Type value) { \
        member = qro_text::StoredValue<Type>(value); \
        Mark(property); \
    } \
    bool Has##Name() const { return IsMarked(property); } \
    void Clear##Name() { \
        member = initial; \
        Unmark(property); \
    } \
\
private: \
    Type member = initial;

// The index of a record in another pool, set when it isn't negative.
#define QRO_FORMAT_INDEX(Name, member) \
public: \
    int Get##Name() const { return member; } \
    void Set##Name(int index) { member = index; } \
    bool Has##Name() const { return member >= 0; } \
    void Clear##Name() { member = -1; } \
\
private: \
    int member = -1;

// One bit of the record's flags_, whose values in a new record are INITIAL_FLAGS.
#define QRO_FORMAT_FLAG(Name, flag, property) \
public: \
    bool Get##Name() const { return flags_ >> (flag) & 1; } \
    void Set##Name(bool value) { \
        flags_ = (flags_ & ~(1u << (flag))) | (value ? 1u << (flag) : 0u); \
        Mark(property); \
    } \
    bool Has##Name() const { return IsMarked(property); } \
    void Clear##Name() { \
        Set##Name(INITIAL_FLAGS >> (flag) & 1); \
        Unmark(property); \
    }
