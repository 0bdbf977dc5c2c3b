#pragma once

#include <map>
#include <memory>
#include <vector>

#include "drawing/model/ConnectorRule.h"

namespace qro_drawing {

class IDrawingContainer;

// The rules of a drawing, by id.
class SolverContainer {
public:
    SolverContainer() = default;
    // The copy has no rules, but goes on with the ids.
    SolverContainer(const SolverContainer& other) : lastRuleId_(other.lastRuleId_) {}
    SolverContainer& operator=(const SolverContainer&) = delete;

    // Adopts the rule, in place of another one with its id.
    void AddRule(Rule* rule);
    void AddRuleWithNewId(Rule* rule);
    // The rule is then the caller's.
    void RemoveRule(int id);
    // Whether it holds this very object.
    bool Contains(const Rule* rule) const;
    // In the order of the ids; null when there are none. The list is the caller's, the rules are
    // not.
    std::vector<Rule*>* GetRuleList() const;

    // The first rule in the order of the ids that names the shape; null when there is none.
    ConnectorRule* GetConnectorRuleByShapeA(int shapeId) const;
    ConnectorRule* GetConnectorRuleByShapeB(int shapeId) const;
    ConnectorRule* GetConnectorRuleByConnector(int shapeId) const;

    // Before a shape goes: no connector begins or ends at it any more.
    void ClearShapeIdRef(int shapeId);
    // The same for all shapes that the drawing doesn't have, connection sites included.
    void UpdateIdReference(const IDrawingContainer& container);

private:
    template <typename Matches>
    ConnectorRule* FindConnectorRule(const Matches& matches) const;

    std::map<int, std::unique_ptr<Rule>> rules_;
    int lastRuleId_ = 0;
};

}  // namespace qro_drawing
