#pragma once

#include "base/Clonable.h"

namespace qro_drawing {

// The text of a shape, which the document that shows the shape keeps.
class ClientTextbox : public qro_base::Clonable {
public:
    ClientTextbox* Clone() const override = 0;
};

}  // namespace qro_drawing
