#pragma once

#include "base/Clonable.h"
#include "common/colors/Color.h"
#include "write/model/KeptElement.h"

namespace qro_write {

// What other programs draw with text: shadows, outlines, fills and variants of its letters. Nothing
// here shows them. They are kept as the elements that DOCX files have for them, in their order.
struct TextEffects final : public qro_base::Clonable {
    TextEffects* Clone() const override { return new TextEffects(*this); }

    auto operator<=>(const TextEffects&) const = default;

    KeptElements elements;
    // The colour that stands for a fill here. Text of another colour has lost the fill.
    qro_common::Color fillColor;
};

}  // namespace qro_write
