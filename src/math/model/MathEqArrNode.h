#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"
#include "math/model/MathValue.h"

namespace qro_math {

// Equations below each other, an argument each.
class MathEqArrNode final
    : public MathNodeKind<MathEqArrNode, MathContainerNode, qro_text::NODE_RUN_MATH_EQARR> {
public:
    using MathNodeKind::MathNodeKind;

    int GetBaseJustification() const { return baseJustification_; }
    void SetBaseJustification(int baseJustification) { baseJustification_ = baseJustification; }
    bool GetMaxDistribution() const { return maxDistribution_; }
    void SetMaxDistribution(bool maxDistribution) { maxDistribution_ = maxDistribution; }
    bool GetObjDistribution() const { return objDistribution_; }
    void SetObjDistribution(bool objDistribution) { objDistribution_ = objDistribution; }
    // Rules 0 to 2 are one, one and a half and two lines, 3 is exact, 4 a number of lines.
    int GetRowSpaceRule() const { return rowSpaceRule_; }
    void SetRowSpaceRule(int rowSpaceRule) { rowSpaceRule_ = rowSpaceRule; }
    // In the unit of the rule.
    int GetRowSpace() const { return rowSpace_; }
    void SetRowSpace(int rowSpace) { rowSpace_ = rowSpace; }

private:
    int baseJustification_ = MathValue::BASE_CENTER;
    bool maxDistribution_ = false;
    bool objDistribution_ = false;
    int rowSpaceRule_ = 0;
    int rowSpace_ = 0;
};

}  // namespace qro_math
