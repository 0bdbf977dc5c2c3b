#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <vector>

#include "base/Clonable.h"
#include "common/FormatProperty.h"
#include "write/model/formats/Col.h"

namespace qro_write {

// The text columns of a section. The list of single columns may be absent, which isn't the same as
// empty.
class Cols final : public qro_base::Clonable {
public:
    static constexpr int DEFAULT_SPACE = 425;

    Cols() = default;
    Cols(bool separator, bool equalWidth, int space, int count)
        : separator_(separator), equalWidth_(equalWidth), space_(space), count_(count) {}

    Cols* Clone() const override { return new Cols(*this); }
    // Empties the list of columns and keeps it present.
    void Reset();

    void AddCol(const Col& col);
    // Null when there is no such column.
    const Col* GetCol(size_t index) const;
    int GetColCount() const { return cols_ ? static_cast<int>(cols_->size()) : 0; }

    auto operator<=>(const Cols&) const = default;

    // clang-format off
    // Whether a line is drawn between the columns.
    QRO_FORMAT_FIELD(bool, Separator, separator_, false)
    // Whether all columns are alike, with Space between them, in twips.
    QRO_FORMAT_FIELD(bool, EqualWidth, equalWidth_, true)
    QRO_FORMAT_FIELD(int32_t, Space, space_, DEFAULT_SPACE)
    // The number of columns, also without a list.
    QRO_FORMAT_FIELD(int32_t, Count, count_, 1)
    // clang-format on

    std::optional<std::vector<Col>> cols_;
};

} // namespace qro_write
