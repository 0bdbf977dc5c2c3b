#pragma once

#include "base/Clonable.h"

namespace qro_drawing {

// Whatever else a document wants to keep with a shape.
class ClientData : public qro_base::Clonable {
public:
    ClientData* Clone() const override = 0;
};

}  // namespace qro_drawing
