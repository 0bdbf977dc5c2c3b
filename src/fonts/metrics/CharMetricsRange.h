#pragma once

#include <memory>
#include <optional>

#include "fonts/metrics/CharMetrics.h"

namespace qro_base {
class InputStream;
class OutputStream;
}  // namespace qro_base

namespace qro_common {

// The metrics of a face's characters in one Unicode subset, or in one block of it.
class CharMetricsRange {
public:
    // Stored as the first byte of a range.
    enum Type : unsigned char { NONE = 0, SINGLE = 1, MULTI = 2, ZIPPED = 3 };

    virtual ~CharMetricsRange() = default;

    virtual Type GetType() const = 0;
    virtual std::optional<CharMetrics> Get(unsigned int codePoint) const = 0;

    // Whether the font has a glyph for the character.
    virtual bool IsVisibleChar(unsigned int codePoint) const = 0;

    // Reads what follows the type byte. False when the data is cut short or impossible.
    virtual bool Read(qro_base::InputStream& stream) = 0;
    // Writes the type byte and the range.
    virtual bool Write(qro_base::OutputStream& stream) const = 0;
};

// The number of bytes of a bitmap with one bit for each code point from first to last.
int getByteSize(int first, int last);

}  // namespace qro_common
