#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "common/graphics/Rect.h"
#include "write/ctrl/story/WriteSelection.h"

namespace qro_write_ctrl {

// A selection as the history keeps it, which has many of them. Nearly all are a caret or one
// stretch of text, and take little.
class KeptSelection {
public:
    explicit KeptSelection(const WriteSelection& selection);

    WriteSelection Restore() const;

private:
    static bool IsPlain(const WriteSelection& selection);

    // Any other selection; the rest isn't used then.
    std::unique_ptr<const WriteSelection> whole_;
    int storyId_ = 0;
    int start_ = 0;
    int end_ = 0;
    int adjacentPageIndex_ = -1;
    int dotPageIndex_ = -1;
    int focusedTextBox_ = -1;
    int8_t textDirection_ = 0;
    bool startsForward_ : 1 = true;
    bool endsForward_ : 1 = true;
    bool headerFooterEditing_ : 1 = false;
    bool composing_ : 1 = false;
    std::optional<qro_graphics::Rect> dotRectangle_;
};

}  // namespace qro_write_ctrl
