#pragma once

#include "ctrl/layout/NavigationKey.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// How a selection that keys extend meets the fields of its story. It may stay in what is shown of
// one field, the code or the result; otherwise it takes fields as a whole.
class FieldSelection {
public:
    FieldSelection(qro_write::Document& document, const qro_write::Story& story)
        : document_(document), story_(story) {}

    // Before the key for the next or the previous character moves the end: answers whether the
    // range is already what the key leads to. If not, the key moves on from it.
    bool Extend(qro_ctrl::NavigationKey key, Range& range) const;
    // After any key has moved the end of a range.
    void Adjust(const Range& before, Range& range) const;

private:
    using Field = qro_write::Field;

    bool ExtendBackward(Range& range) const;
    bool ExtendForward(Range& range) const;
    void AdjustGrownForward(Range& range) const;
    void AdjustShrunkForward(Range& range) const;
    void AdjustGrownBackward(Range& range) const;
    void AdjustShrunkBackward(Range& range) const;

    // The innermost field around a position; null when there is none.
    const Field* Find(int position) const;
    // Where the caret enters the field.
    int GetCaretPosition(const Field& field) const;

    qro_write::Document& document_;
    const qro_write::Story& story_;
};

}  // namespace qro_write_ctrl
