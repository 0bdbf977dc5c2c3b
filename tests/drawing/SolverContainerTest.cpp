/*
 * Checks how a container of rules numbers, replaces, finds and removes them, and how connector
 * rules compare and copy. The tests pass heap-allocated rules to the container, which keeps them
 * until they are removed, and read them back through RulesOf or the lookups.
 */
#include <memory>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "drawing/model/SolverContainer.h"
#include "support/TestDrawing.h"

using namespace qro_drawing;

namespace {

ConnectorRule* NewRule(int id, int connector, int shapeA, int shapeB) {
    auto* rule = new ConnectorRule(id);
    rule->SetConnector(connector);
    rule->SetShapeA(shapeA);
    rule->SetShapeB(shapeB);
    rule->SetSiteA(2);
    rule->SetSiteB(3);
    return rule;
}

std::vector<Rule*> RulesOf(const SolverContainer& container) {
    // The caller owns the vector but not the rules in it. A container without rules gives null.
    const std::unique_ptr<std::vector<Rule*>> list(container.GetRuleList());
    return list ? *list : std::vector<Rule*>();
}

}  // namespace

TEST(SolverContainerTest, RuleIdsOnlyGrow) {
    SolverContainer container;
    EXPECT_EQ(container.GetRuleList(), nullptr);
    auto* first = new Rule;
    container.AddRuleWithNewId(first);
    EXPECT_EQ(first->GetId(), 1);

    container.AddRule(NewRule(7, 10, 1, 2));
    ConnectorRule* replacement = NewRule(7, 11, 1, 2);
    // A rule with a used id takes the place of the old one, and adding the same pointer again
    // changes nothing.
    container.AddRule(replacement);
    container.AddRule(replacement);
    EXPECT_EQ(RulesOf(container), (std::vector<Rule*>{first, replacement}));
    EXPECT_TRUE(container.Contains(replacement));

    container.RemoveRule(7);
    container.RemoveRule(99);
    // RemoveRule does not delete the rule, so the test has to.
    const std::unique_ptr<Rule> removed(replacement);
    EXPECT_FALSE(container.Contains(replacement));
    // The copy takes the id counter but no rules, although the container still holds first. Both
    // go on with 8, since 7 stays used after its rule has gone.
    SolverContainer copy(container);
    EXPECT_TRUE(RulesOf(copy).empty());
    for (SolverContainer* each : {&container, &copy}) {
        auto* next = new Rule;
        each->AddRuleWithNewId(next);
        EXPECT_EQ(next->GetId(), 8);
    }
}

TEST(SolverContainerTest, FindsConnectorsByEachOfTheirShapes) {
    SolverContainer container;
    ConnectorRule* later = NewRule(3, 10, 1, 2);
    ConnectorRule* earlier = NewRule(2, 11, 1, 4);
    container.AddRule(later);
    container.AddRule(earlier);
    container.AddRule(new Rule(1));
    // Both connectors have shape 1 as shape A. The lower id wins, not the order of adding, and the
    // plain rule with id 1 is passed over.
    EXPECT_EQ(container.GetConnectorRuleByShapeA(1), earlier);
    EXPECT_EQ(container.GetConnectorRuleByShapeB(2), later);
    EXPECT_EQ(container.GetConnectorRuleByConnector(10), later);
    EXPECT_EQ(container.GetConnectorRuleByConnector(1), nullptr);
}

TEST(SolverContainerTest, ForgetsShapesThatGo) {
    SolverContainer container;
    container.AddRule(NewRule(1, 10, 5, 5));
    container.AddRule(NewRule(2, 5, 6, 7));
    container.ClearShapeIdRef(5);
    const ConnectorRule* loop = container.GetConnectorRuleByConnector(10);
    EXPECT_EQ(loop->GetShapeA(), 0);
    EXPECT_EQ(loop->GetShapeB(), 0);
    EXPECT_EQ(loop->GetSiteA(), 2);
    EXPECT_EQ(loop->GetSiteB(), 3);

    AutoShape six;
    six.SetShapeId(6);
    TestDrawing drawing;
    drawing.AddShape(&six, nullptr);
    container.UpdateIdReference(drawing);
    const ConnectorRule* half = container.GetConnectorRuleByConnector(5);
    ASSERT_NE(half, nullptr);
    EXPECT_EQ(half->GetShapeA(), 6);
    EXPECT_EQ(half->GetSiteA(), 2);
    EXPECT_EQ(half->GetShapeB(), 0);
    // Shape 7 is not in the drawing, so UpdateIdReference resets the site too, while
    // ClearShapeIdRef left the sites at 2 and 3.
    EXPECT_EQ(half->GetSiteB(), -1);
}

TEST(ConnectorRuleTest, ComparesAndCopiesOnlyWhatConnectorsHave) {
    const std::unique_ptr<ConnectorRule> rule(NewRule(1, 10, 5, 6));
    const std::unique_ptr<ConnectorRule> otherEnd(NewRule(2, 10, 5, 7));
    const std::unique_ptr<ConnectorRule> otherStart(NewRule(1, 10, 4, 6));
    const Rule plain(9);
    // The ids and the B shapes differ here, and neither counts for equality.
    EXPECT_TRUE(*rule == *otherEnd);
    EXPECT_FALSE(*rule == *otherStart);
    EXPECT_FALSE(*rule == plain);

    ConnectorRule copy;
    copy.SetRule(*rule);
    EXPECT_EQ(copy.GetShapeB(), 6);
    // A plain rule has an id to give but no connector, so the 10 copied before stays.
    copy.SetRule(plain);
    EXPECT_EQ(copy.GetId(), 9);
    EXPECT_EQ(copy.GetConnector(), 10);
}
