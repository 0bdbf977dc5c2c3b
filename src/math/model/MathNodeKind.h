#pragma once

namespace qro_math {

// What each kind of equation node answers in its own way. `Kind` is the class itself, `Base` one of
// the two container classes.
template <typename Kind, typename Base, int TYPE>
class MathNodeKind : public Base {
public:
    static constexpr int NODE_TYPE = TYPE;

    explicit MathNodeKind(int formatIndex) : Base(formatIndex) {}

    Base* Clone() const override { return new Kind(static_cast<const Kind&>(*this)); }
    Base* Create() const override { return new Kind(this->GetFormatIndex()); }
    int GetNodeType() const override { return NODE_TYPE; }
};

}  // namespace qro_math
