#pragma once

namespace qro_ctrl {

// Asks where a position of the text appears. The layouts that it passes through leave the answer
// in the query of their module.
class M2VParam {
public:
    M2VParam(int offset, bool forward) : offset(offset), forward(forward) {}
    virtual ~M2VParam() = default;

    virtual int GetOffset() const { return offset; }
    virtual bool IsForward() const { return forward; }

    int offset;
    bool forward;  // the position belongs to the character behind it, else to the one before it
};

}  // namespace qro_ctrl
