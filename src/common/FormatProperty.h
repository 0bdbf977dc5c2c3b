#pragma once

#include <optional>
#include <type_traits>

#include "common/graphics/Insets.h"
#include "common/graphics/Point3d.h"

namespace qro_common {

// A NaN has no place in the order by which pools find their records, so records store 0 instead.
template <typename T>
constexpr T WithoutNaN(const T& value) {
    if constexpr (std::is_floating_point_v<T>)
        return value == value ? value : T{0};
    else
        return value;
}

constexpr qro_graphics::Insets WithoutNaN(const qro_graphics::Insets& insets) {
    return {WithoutNaN(insets.top), WithoutNaN(insets.left), WithoutNaN(insets.bottom),
            WithoutNaN(insets.right)};
}

constexpr qro_graphics::Point3d WithoutNaN(const qro_graphics::Point3d& point) {
    return {WithoutNaN(point.x), WithoutNaN(point.y), WithoutNaN(point.z)};
}

// Numbers and enums travel by value, everything else by reference.
template <typename T>
using PropertyArgument = std::conditional_t<std::is_scalar_v<T>, T, const T&>;

}  // namespace qro_common

// The properties of a format record, one a line. Each line declares GetX, SetX, HasX and ClearX;
// clearing also restores the value of a new record, because records compare by all their values.

// A value with a bit of its own in the record's mask.
#define QRO_FORMAT_PROPERTY(bit, Type, Name, member, initial) \
public: \
    qro_common::PropertyArgument<Type> Get##Name() const { return member; } \
    void Set##Name(qro_common::PropertyArgument<Type> value) { \
        member = qro_common::WithoutNaN(value); \
        Mark(bit); \
    } \
    bool Has##Name() const { return IsMarked(bit); } \
    void Clear##Name() { \
        member = initial; \
        Unmark(bit); \
    } \
\
private: \
    Type member = initial;

// One bit of the record's flags_, whose values in a new record are INITIAL_FLAGS.
#define QRO_FORMAT_FLAG(bit, Name, flag) \
public: \
    bool Get##Name() const { return flags_ >> (flag) & 1; } \
    void Set##Name(bool value) { \
        flags_ = (flags_ & ~(1u << (flag))) | (value ? 1u << (flag) : 0u); \
        Mark(bit); \
    } \
    bool Has##Name() const { return IsMarked(bit); } \
    void Clear##Name() { \
        Set##Name(INITIAL_FLAGS >> (flag) & 1); \
        Unmark(bit); \
    }

// An owned part that may be missing. GetX answers null then; SetX stores a copy.
#define QRO_FORMAT_PART(bit, Type, Name, member) \
public: \
    const Type* Get##Name() const { return member ? &*member : nullptr; } \
    void Set##Name(const Type& value) { \
        member = value; \
        Mark(bit); \
    } \
    bool Has##Name() const { return IsMarked(bit); } \
    void Clear##Name() { \
        member.reset(); \
        Unmark(bit); \
    } \
\
private: \
    std::optional<Type> member;

// The same without a bit in the mask.
#define QRO_FORMAT_OPTIONAL(Type, Name, member) \
public: \
    const Type* Get##Name() const { return member ? &*member : nullptr; } \
    void Set##Name(const Type& value) { member = value; } \
    bool Has##Name() const { return member.has_value(); } \
    void Clear##Name() { member.reset(); } \
\
private: \
    std::optional<Type> member;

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

// A value that is always there: GetX and SetX.
#define QRO_FORMAT_FIELD(Type, Name, member, initial) \
public: \
    qro_common::PropertyArgument<Type> Get##Name() const { return member; } \
    void Set##Name(qro_common::PropertyArgument<Type> value) { \
        member = qro_common::WithoutNaN(value); \
    } \
\
private: \
    Type member = initial;
