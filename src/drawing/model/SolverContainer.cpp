/*
 * Keeps a drawing's rules in a map by id and finds the connector rule that names a given shape.
 * The map owns what AddRule takes in, RemoveRule gives a rule up without deleting it, and lookups
 * only lend plain pointers. The highest id ever added is kept beside the map and never falls, so a
 * new id doesn't repeat that of a removed rule. When shapes go, the connector rules stay and only
 * their references are reset.
 */
#include "drawing/model/SolverContainer.h"

#include <algorithm>

#include "drawing/model/IDrawingContainer.h"

namespace qro_drawing {

namespace {

ConnectorRule* AsConnectorRule(Rule* rule) {
    return rule->GetRuleClassType() == Rule::CONNECTOR ? static_cast<ConnectorRule*>(rule)
                                                       : nullptr;
}

}  // namespace

void SolverContainer::AddRule(Rule* rule) {
    std::unique_ptr<Rule>& place = rules_[rule->GetId()];
    // Adding a rule that is already held must change nothing: reset with the same pointer would
    // delete the rule and keep the dangling pointer.
    if (place.get() != rule)
        place.reset(rule);
    lastRuleId_ = std::max(lastRuleId_, rule->GetId());
}

void SolverContainer::AddRuleWithNewId(Rule* rule) {
    // The id must be set first, because AddRule files the rule under it. After ids 3 and 7 the
    // next is 8, even if 7 was removed.
    rule->SetId(lastRuleId_ + 1);
    AddRule(rule);
}

void SolverContainer::RemoveRule(int id) {
    const auto found = rules_.find(id);
    if (found == rules_.end())
        return;
    // Released before the erase, which would otherwise delete the rule.
    found->second.release();
    rules_.erase(found);
}

bool SolverContainer::Contains(const Rule* rule) const {
    const auto found = rules_.find(rule->GetId());
    return found != rules_.end() && found->second.get() == rule;
}

std::vector<Rule*>* SolverContainer::GetRuleList() const {
    if (rules_.empty())
        return nullptr;
    auto list = std::make_unique<std::vector<Rule*>>();
    for (const auto& [id, rule] : rules_)
        list->push_back(rule.get());
    return list.release();
}

template <typename Matches>
ConnectorRule* SolverContainer::FindConnectorRule(const Matches& matches) const {
    for (const auto& [id, rule] : rules_) {
        ConnectorRule* connectorRule = AsConnectorRule(rule.get());
        if (connectorRule && matches(*connectorRule))
            return connectorRule;
    }
    return nullptr;
}

ConnectorRule* SolverContainer::GetConnectorRuleByShapeA(int shapeId) const {
    return FindConnectorRule([=](const auto& rule) { return rule.GetShapeA() == shapeId; });
}

ConnectorRule* SolverContainer::GetConnectorRuleByShapeB(int shapeId) const {
    return FindConnectorRule([=](const auto& rule) { return rule.GetShapeB() == shapeId; });
}

ConnectorRule* SolverContainer::GetConnectorRuleByConnector(int shapeId) const {
    return FindConnectorRule([=](const auto& rule) { return rule.GetConnector() == shapeId; });
}

void SolverContainer::ClearShapeIdRef(int shapeId) {
    for (const auto& [id, held] : rules_) {
        ConnectorRule* rule = AsConnectorRule(held.get());
        if (!rule)
            continue;
        if (rule->GetShapeA() == shapeId)
            rule->SetShapeA(0);
        if (rule->GetShapeB() == shapeId)
            rule->SetShapeB(0);
    }
}

void SolverContainer::UpdateIdReference(const IDrawingContainer& container) {
    for (const auto& [id, held] : rules_) {
        ConnectorRule* rule = AsConnectorRule(held.get());
        if (!rule)
            continue;
        // The two ends are judged apart: one may lose its shape while the other keeps shape and
        // site.
        if (!container.FindShape(rule->GetShapeA())) {
            rule->SetShapeA(0);
            rule->SetSiteA(-1);
        }
        if (!container.FindShape(rule->GetShapeB())) {
            rule->SetShapeB(0);
            rule->SetSiteB(-1);
        }
    }
}

}  // namespace qro_drawing
