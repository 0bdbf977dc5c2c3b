#pragma once

#include "math/model/MathContainerNode.h"

namespace qro_math {

// The equation itself, or an argument of one of its structures.
class MathRunContainerNode : public MathContainerNode {
public:
    bool isImportableRun() const override { return true; }

    // How many levels of scripts, limits and stacked fractions the text stands in; its size shrinks
    // with them.
    int GetRunDepth() const { return runDepth_; }
    void SetRunDepth(int depth) { runDepth_ = depth; }
    // An empty argument holds a dotted square, which a reader sees and no file keeps.
    bool GetIsEmpty() const { return isEmpty_; }
    void SetIsEmpty(bool isEmpty) { isEmpty_ = isEmpty; }
    static constexpr char16_t EMPTY_CHARACTER = u'\u2B1A';
    // How much larger or smaller than usual the text is asked to be, from -2 to 2.
    int GetArgSize() const { return argSize_; }
    void SetArgSize(int size) { argSize_ = size; }

protected:
    using MathContainerNode::MathContainerNode;

private:
    int runDepth_ = 0;
    bool isEmpty_ = false;
    int argSize_ = 0;
};

}  // namespace qro_math
