/*
 * Holds eight independent switches for the frame of a border box: four that take a side away and
 * four that add a line through the base. The node only stores them, and setting one never changes
 * another.
 */
#pragma once

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"

namespace qro_math {

// A frame around its base, and lines through it.
class MathBorderBoxNode final : public MathNodeKind<MathBorderBoxNode, MathContainerNode,
                                                    qro_text::NODE_RUN_MATH_BORDER_BOX> {
public:
    using MathNodeKind::MathNodeKind;

    // The sides are kept as hidden, not as shown: true takes the side away. Each getter and setter
    // pair uses plain bool, as the property table needs the same type in both.
    bool GetHideTop() const { return hideTop_; }
    void SetHideTop(bool hideTop) { hideTop_ = hideTop; }
    bool GetHideBottom() const { return hideBottom_; }
    void SetHideBottom(bool hideBottom) { hideBottom_ = hideBottom; }
    bool GetHideLeft() const { return hideLeft_; }
    void SetHideLeft(bool hideLeft) { hideLeft_ = hideLeft; }
    bool GetHideRight() const { return hideRight_; }
    void SetHideRight(bool hideRight) { hideRight_ = hideRight; }
    bool GetStrikeH() const { return strikeH_; }
    void SetStrikeH(bool strikeH) { strikeH_ = strikeH; }
    bool GetStrikeV() const { return strikeV_; }
    void SetStrikeV(bool strikeV) { strikeV_ = strikeV; }
    // From the bottom left to the top right.
    bool GetStrikeBLTR() const { return strikeBLTR_; }
    void SetStrikeBLTR(bool strikeBLTR) { strikeBLTR_ = strikeBLTR; }
    // From the top left to the bottom right.
    bool GetStrikeTLBR() const { return strikeTLBR_; }
    void SetStrikeTLBR(bool strikeTLBR) { strikeTLBR_ = strikeTLBR; }

private:
    // With all of them false, a new node has a full frame and no lines through it.
    bool hideTop_ = false;
    bool hideBottom_ = false;
    bool hideLeft_ = false;
    bool hideRight_ = false;
    bool strikeH_ = false;
    bool strikeV_ = false;
    bool strikeBLTR_ = false;
    bool strikeTLBR_ = false;
};

}  // namespace qro_math
