#pragma once

#include <tuple>

namespace qro_write_ctrl {

// Work on the fields of a status record that a tuple of member pointers names. Such a field of a
// new record holds what stands for different values.

template <typename Record, typename... Fields>
void ForgetDifferentFields(Record& all, const Record& one,
                           const std::tuple<Fields Record::*...>& fields) {
    static const Record mixed;
    const auto compare = [&](auto field) {
        if (all.*field != one.*field)
            all.*field = mixed.*field;
    };
    std::apply([&](auto... field) { (compare(field), ...); }, fields);
}

// Leaves out the fields that the one record says nothing about.
template <typename Record, typename... Fields>
void ForgetDifferentKnownFields(Record& all, const Record& one,
                                const std::tuple<Fields Record::*...>& fields) {
    static const Record mixed;
    const auto compare = [&](auto field) {
        if (one.*field != mixed.*field && all.*field != one.*field)
            all.*field = mixed.*field;
    };
    std::apply([&](auto... field) { (compare(field), ...); }, fields);
}

// Leaves out the fields that are the same in the other record.
template <typename Record, typename... Fields>
void ForgetEqualFields(Record& record, const Record& other,
                       const std::tuple<Fields Record::*...>& fields) {
    static const Record mixed;
    const auto compare = [&](auto field) {
        if (record.*field == other.*field)
            record.*field = mixed.*field;
    };
    std::apply([&](auto... field) { (compare(field), ...); }, fields);
}

template <typename Record, typename... Fields>
bool AreAllFieldsMixed(const Record& all, const std::tuple<Fields Record::*...>& fields) {
    static const Record mixed;
    return std::apply([&](auto... field) { return ((all.*field == mixed.*field) && ...); }, fields);
}

}  // namespace qro_write_ctrl
