#pragma once

#include "math/ctrl/layout/AbstractMathLayout.h"

namespace qro_math_ctrl {

// An argument of a structure that is being laid out. One that the structure lacks takes no room.
class MathArgument {
public:
    MathArgument() = default;
    // Of several arguments of one kind, which is a LayoutType, the one with the index.
    MathArgument(const AbstractMathLayout& structure, int type, int index = 0) {
        for (int child = 0; child < structure.GetChildCount(); ++child) {
            qro_ctrl::AbstractLayout& layout = *structure.GetChild(child);
            if (layout.GetType() == type && index-- == 0) {
                *this = MathArgument(static_cast<AbstractMathLayout&>(layout));
                return;
            }
        }
    }
    explicit MathArgument(AbstractMathLayout& argument)
        : layout(&argument),
          width(argument.GetWidth()),
          height(argument.GetHeight()),
          ascent(argument.GetAscent()),
          descent(argument.GetDescent()) {}

    void Place(float x, float y) const {
        if (!layout)
            return;
        layout->SetX(x);
        layout->SetY(y);
    }
    // It takes no room any more, and isn't drawn.
    void Hide() {
        if (layout)
            layout->Hide();
        width = height = ascent = descent = 0;
    }

    AbstractMathLayout* layout = nullptr;
    float width = 0;
    float height = 0;
    float ascent = 0;
    float descent = 0;
};

}  // namespace qro_math_ctrl
