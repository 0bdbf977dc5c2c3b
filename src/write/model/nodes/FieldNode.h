/*
 * Gives the marks of a field what they share: a fixed size of one unit, a usage value and a
 * pointer to the field.
 */
#pragma once

#include "text/nodes/Node.h"
#include "write/model/Forward.h"

namespace qro_write {

// One of the marks of a field.
class FieldNode : public qro_text::Node {
public:
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}
    bool IsField() const override { return true; }
    uint8_t GetUsage() const override { return usage_; }
    void SetUsage(uint8_t usage) override { usage_ = usage; }

    // Not owned.
    Field* GetField() const { return field_; }
    void SetField(Field* field) { field_ = field; }

protected:
    FieldNode(int formatIndex, Field* field) : Node(formatIndex), field_(field) {}
    // Copies the pointer, so a clone belongs to the same field until SetField changes that.
    FieldNode(const FieldNode&) = default;

private:
    Field* field_;
    uint8_t usage_ = 0;
};

}  // namespace qro_write
