#pragma once

#include <vector>

#include "math/model/MathContainerNode.h"
#include "math/model/MathNodeKind.h"
#include "math/model/MathValue.h"

namespace qro_math {

// A matrix. Its rows have one argument for each cell, and not always equally many.
class MathMNode final
    : public MathNodeKind<MathMNode, MathContainerNode, qro_text::NODE_RUN_MATH_M> {
public:
    // Some columns, one behind the other, that are alike.
    struct MatrixColumnProp {
        int count = 1;
        int justification = MathValue::COLUMN_CENTER;
    };

    using MathNodeKind::MathNodeKind;

    int GetBaseJustification() const { return baseJustification_; }
    void SetBaseJustification(int justification) { baseJustification_ = justification; }
    // Whether empty cells show nothing.
    bool GetHidePlaceHolders() const { return hidePlaceHolders_; }
    void SetHidePlaceHolders(bool hide) { hidePlaceHolders_ = hide; }

    // Rules 0 to 2 are one, one and a half and two lines or quads, 3 is exact, 4 a number of them.
    // The spaces are in the unit of their rule.
    int GetRowSpaceRule() const { return rowSpaceRule_; }
    void SetRowSpaceRule(int rule) { rowSpaceRule_ = rule; }
    int GetRowSpace() const { return rowSpace_; }
    void SetRowSpace(int space) { rowSpace_ = space; }
    int GetColumnGapRule() const { return columnGapRule_; }
    void SetColumnGapRule(int rule) { columnGapRule_ = rule; }
    int GetColumnGap() const { return columnGap_; }
    void SetColumnGap(int gap) { columnGap_ = gap; }
    // The least distance between the left edges of two columns.
    int GetColumnSpace() const { return columnSpace_; }
    void SetColumnSpace(int space) { columnSpace_ = space; }

    // From the first column on; columns without a record are centred.
    const std::vector<MatrixColumnProp>& GetMcPrs() const { return columns_; }
    void AddMcPr(const MatrixColumnProp& columns) { columns_.push_back(columns); }
    // Null when there is none.
    MatrixColumnProp* GetLastMcPr() { return columns_.empty() ? nullptr : &columns_.back(); }
    void ClearMcPrs() { columns_.clear(); }

private:
    int baseJustification_ = MathValue::BASE_CENTER;
    bool hidePlaceHolders_ = false;
    int rowSpaceRule_ = 0;
    int rowSpace_ = 0;
    int columnGapRule_ = 0;
    int columnGap_ = 0;
    int columnSpace_ = 0;
    std::vector<MatrixColumnProp> columns_;
};

}  // namespace qro_math
