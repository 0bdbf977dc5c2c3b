#pragma once

namespace qro_drawing {

// What ties shapes of a drawing together. Rules have ids of their own.
class Rule {
public:
    enum ClassType : int { PLAIN = 0, CONNECTOR = 1 };

    Rule() = default;
    explicit Rule(int id) : id_(id) {}
    virtual ~Rule() = default;

    virtual int GetRuleClassType() const { return PLAIN; }
    virtual void SetId(int id) { id_ = id; }
    virtual int GetId() const { return id_; }
    // Takes over what the other rule has in common with this one, the id included.
    virtual void SetRule(const Rule& other) { id_ = other.id_; }

private:
    int id_ = 0;
};

}  // namespace qro_drawing
