#pragma once

#include "write/filter/doc/records/Brc80.h"

namespace qro_write_filter {

// A line of a table or cell, which may also be missing, so that another one shows, or be taken
// away, so that none does.
struct Brc80MayBeNil : Brc80 {
    bool IsPresent() const { return !Brc80::operator==(Brc80()); }

    // Null for a missing line.
    static Brc80MayBeNil FromBorderLine(const qro_text::BorderLine* line,
                                        const qro_common::ColorScheme* scheme) {
        if (!line)
            return {};
        const Brc80MayBeNil brc = {Brc80::FromBorderLine(*line, scheme)};
        // A line without any properties would read as a missing one.
        return brc.IsPresent() ? brc : Brc80MayBeNil{{0xFF, 0xFF, 0xFF, 0xFF}};
    }
};

}  // namespace qro_write_filter
