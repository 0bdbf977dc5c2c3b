/*
 * Copies and compares connector rules, also when they come as plain rules.
 */
#include "drawing/model/ConnectorRule.h"

namespace qro_drawing {

void ConnectorRule::SetRule(const Rule& other) {
    // The cast holds only for a connector rule; a rule of another class goes to the base version.
    if (other.GetRuleClassType() == CONNECTOR)
        *this = static_cast<const ConnectorRule&>(other);
    else
        Rule::SetRule(other);
}

bool ConnectorRule::operator==(const ConnectorRule& other) const {
    return connector_ == other.connector_ && shapeA_ == other.shapeA_ && siteA_ == other.siteA_;
}

bool ConnectorRule::operator==(const Rule& other) const {
    return other.GetRuleClassType() == CONNECTOR &&
           *this == static_cast<const ConnectorRule&>(other);
}

}  // namespace qro_drawing
