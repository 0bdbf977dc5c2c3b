#pragma once

#include "write/model/formats/Tabs.h"

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_write_filter {

// The tab stops that a paragraph takes away and adds. Those taken away are clear stops.
struct PChgTabsPapxOperand {
    qro_write::Tabs tabs;

    void Read(qro_base::ByteReader& in);
    // Tabs for which the operand has no room are left out.
    void Write(qro_base::ByteWriter& out) const;
};

// The same with tolerances around the stops that are taken away.
struct PChgTabsOperand {
    qro_write::Tabs tabs;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
