#pragma once

#include <initializer_list>
#include <limits>
#include <optional>
#include <span>
#include <type_traits>
#include <vector>

#include "base/NonCopyable.h"
#include "common/colors/ThemeManager.h"
#include "text/formats/Border.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Margins.h"

namespace qro_write_filter {

// Answers the effective value of each property from a stack of formats, of which the upper ones
// take precedence. The formats are not owned. Each node on the way down to the text adds one group.
template <typename T>
class FormatResolver : public qro_base::NonCopyable {
public:
    using Formats = std::span<const T* const>;

    // Puts a format on top, into the group that the next PushGroup() closes. Null is skipped by
    // every query, but takes the place of a direct format that isn't there.
    void PushFormat(const T* format) { formats_.push_back(format); }
    // Closes the group of the formats that were pushed since the last one; it may be empty.
    void PushGroup() { groupEnds_.push_back(formats_.size()); }
    // Pushes these formats, the most basic one first, and closes the group.
    void PushGroup(Formats formats) {
        formats_.insert(formats_.end(), formats.begin(), formats.end());
        PushGroup();
    }
    void PushGroup(std::initializer_list<const T*> formats) {
        PushGroup(Formats(formats.begin(), formats.size()));
    }
    // Does nothing on an empty stack.
    void PopGroup() {
        if (!groupEnds_.empty())
            groupEnds_.pop_back();
        formats_.resize(groupEnds_.empty() ? 0 : groupEnds_.back());
    }
    void Reset() {
        groupEnds_.clear();
        formats_.clear();
    }

    // The whole stack, the most basic format first.
    Formats GetFormats() const { return formats_; }
    int GetGroupCount() const { return static_cast<int>(groupEnds_.size()); }
    // The group at a depth, 0 for the top one. Copy the formats to keep them beyond a change.
    Formats GetGroup(int depth) const {
        const size_t index = groupEnds_.size() - 1 - depth;
        const size_t start = index == 0 ? 0 : groupEnds_[index - 1];
        return GetFormats().subspan(start, groupEnds_[index] - start);
    }

    // Whether any format sets the property, which is a mask bit.
    bool Exists(unsigned long property) const {
        return FindFormat(static_cast<int>(property % MASK_BITS));
    }

protected:
    using Format = T;

    static constexpr int MASK_BITS =
        std::numeric_limits<decltype(std::declval<T>().GetMask())>::digits;

    // The stack from the top down, for loops.
    struct Descent {
        auto begin() const { return formats.rbegin(); }
        auto end() const { return formats.rend(); }
        Formats formats;
    };

    explicit FormatResolver(const qro_write::Document& document)
        : formatManager_(document.GetFormatManager()),
          fontScheme_(document.GetThemeManager().GetFontScheme()),
          colorScheme_(document.GetThemeManager().GetColorScheme()) {}

    Descent FromTop() const { return {formats_}; }

    // The uppermost format that sets the property, null when none does.
    const T* FindFormat(int property) const {
        for (const T* format : FromTop()) {
            if (format && format->IsMarked(property))
                return format;
        }
        return nullptr;
    }

    // The property's value in the uppermost format that sets it.
    template <typename Value>
    Value Resolve(int property, Value (T::*getter)() const,
                  std::type_identity_t<Value> unset) const {
        const T* format = FindFormat(property);
        return format ? (format->*getter)() : unset;
    }

    // The same for a property that is a pool index and has no mask bit.
    int ResolveIndex(int (T::*getter)() const) const {
        for (const T* format : FromTop()) {
            if (format && (format->*getter)() >= 0)
                return (format->*getter)();
        }
        return -1;
    }

    // The borders of all formats in one: upper ones hold, lower ones fill the open sides. None when
    // no format has borders.
    std::optional<qro_text::Border> MergeBorders() const {
        std::optional<qro_text::Border> merged;
        for (const T* format : FromTop()) {
            if (!format || format->GetBorderIndex() < 0)
                continue;
            if (!merged)
                merged.emplace();
            merged->ApplyNewBorderLine(*formatManager_.GetBorders().Get(format->GetBorderIndex()));
        }
        return merged;
    }

    // The cell margins of all formats in one, in the same way.
    qro_write::Margins MergeMargins() const {
        qro_write::Margins merged;
        for (const T* format : FromTop()) {
            if (format && format->HasMargins())
                merged.Inherit(format->GetMargins());
        }
        return merged;
    }

    // A toggle property such as bold, where no direct value decides: the values of the upper three
    // groups switch each other on and off. `groupValue` answers that of a group, given its formats.
    // The lowest `baseGroups` groups take no part.
    template <typename GroupValue>
    bool ResolveToggle(int property, int baseGroups, bool unset, GroupValue&& groupValue) const {
        constexpr int MAXIMUM_DEPTH = 3;
        const int groupCount = GetGroupCount() - baseGroups;
        std::optional<bool> combined;
        for (int depth = 0; depth < groupCount && depth < MAXIMUM_DEPTH; ++depth) {
            Formats group = GetGroup(depth);
            if (depth == 0) {
                group = WithoutUnsetDirectFormat(group, property);
                if (group.empty())
                    continue;
            }
            combined = combined.value_or(false) != groupValue(group);
        }
        return combined.value_or(unset);
    }

    // The toggle's value if the format sets it to off or on for good.
    template <typename Value>
    static std::optional<bool> GetAbsoluteToggle(const T* format, int property,
                                                 Value (T::*getter)() const) {
        if (!format || !format->IsMarked(property) || (format->*getter)() > 1)
            return std::nullopt;
        return (format->*getter)() == 1;
    }

    qro_write::FormatManager& formatManager_;
    const qro_common::FontScheme* fontScheme_;   // may be null
    const qro_common::ColorScheme* colorScheme_; // may be null

private:
    static Formats WithoutUnsetDirectFormat(Formats group, int property) {
        const bool unset = !group.empty() && !(group.back() && group.back()->IsMarked(property));
        return group.first(group.size() - unset);
    }

    std::vector<size_t> groupEnds_;
    std::vector<const T*> formats_;
};

} // namespace qro_write_filter

// The queries of a resolver, one a line; the value for a stack that doesn't set the property comes
// last. These are GetX, IsX for a flag, GetX for a record that is part of the format, null when it
// isn't set, and GetX for a pool index, -1 when it isn't set.
#define QRO_RESOLVED(Type, Name, bit, unset) \
    Type Get##Name() const { \
        return static_cast<Type>(Resolve(Format::bit, &Format::Get##Name, unset)); \
    }
#define QRO_RESOLVED_FLAG(Name, bit, unset) \
    bool Is##Name() const { return Resolve(Format::bit, &Format::Get##Name, unset); }
#define QRO_RESOLVED_PART(Type, Name, bit) \
    const Type* Get##Name() const { \
        const Format* format = FindFormat(Format::bit); \
        return format ? &format->Get##Name() : nullptr; \
    }
#define QRO_RESOLVED_INDEX(Name) \
    int Get##Name() const { return ResolveIndex(&Format::Get##Name); }
