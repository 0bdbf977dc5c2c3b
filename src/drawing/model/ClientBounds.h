#pragma once

#include "base/Clonable.h"

namespace qro_drawing {

// The place of a shape in the document that shows it, in twips.
class ClientBounds : public qro_base::Clonable {
public:
    ClientBounds* Clone() const override = 0;
    virtual float GetX() const = 0;
    virtual float GetY() const = 0;
    virtual float GetWidth() const = 0;
    virtual float GetHeight() const = 0;
};

}  // namespace qro_drawing
