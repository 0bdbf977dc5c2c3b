#pragma once

#include "base/Clonable.h"

namespace qro_renderer {

// Changes how a stroke follows its path.
class PathEffect : public qro_base::Clonable {
public:
    enum Kind : int { DASH = 1 };

    PathEffect* Clone() const override = 0;

    Kind GetKind() const { return kind_; }

protected:
    explicit PathEffect(Kind kind) : kind_(kind) {}

private:
    Kind kind_;
};

}  // namespace qro_renderer
