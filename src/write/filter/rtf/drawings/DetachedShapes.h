#pragma once

#include <memory>

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// Shapes that stand nowhere in the text: that of \background fills the pages, those of \listpicture
// are bullets of lists, which know them by their order.
class DetachedShapes final : public Destination {
public:
    static std::unique_ptr<Destination> Make(RTFContext& context, const ControlWord& word) {
        return std::make_unique<DetachedShapes>(context, word.word == RTFWord::BACKGROUND);
    }

    DetachedShapes(RTFContext& context, bool isBackground)
        : Destination(context), isBackground_(isBackground) {}

    bool IsBackground() const { return isBackground_; }

private:
    const bool isBackground_;
};

}  // namespace qro_write_filter
