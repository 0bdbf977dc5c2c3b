#pragma once

#include "common/FormatProperty.h"
#include "drawing/model/Rule.h"

namespace qro_drawing {

// A connector shape joins shape A to shape B, each at one of its connection sites.
class ConnectorRule final : public Rule {
public:
    using Rule::Rule;

    int GetRuleClassType() const override { return CONNECTOR; }
    void SetRule(const Rule& other) override;

    // Whether both stand for the same connector at the same start; the end may differ.
    bool operator==(const ConnectorRule& other) const;
    bool operator==(const Rule& other) const;

    // clang-format off
    // Shape ids; 0 is none for shapes A and B.
    QRO_FORMAT_FIELD(int, Connector, connector_, 0)
    QRO_FORMAT_FIELD(int, ShapeA, shapeA_, 0)
    QRO_FORMAT_FIELD(int, ShapeB, shapeB_, 0)
    // Positions among the connection sites of the shape; -1 is none.
    QRO_FORMAT_FIELD(int, SiteA, siteA_, -1)
    QRO_FORMAT_FIELD(int, SiteB, siteB_, -1)
    // clang-format on
};

}  // namespace qro_drawing
