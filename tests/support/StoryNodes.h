#pragma once

#include <string>

#include "text/nodes/CompositeNode.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"

// Small block nodes with the containment rules of a word processor's story, for tests of the bare
// node tree.
namespace test_support {

class BlockNode : public qro_text::CompositeNode {
public:
    explicit BlockNode(int type, int formatIndex = -1)
        : CompositeNode(2, formatIndex), type_(type) {}

    BlockNode* Clone() const override { return new BlockNode(*this); }
    BlockNode* Create() const override { return new BlockNode(type_, GetFormatIndex()); }
    int GetNodeType() const override { return type_; }
    bool IsChild(const Node* node) const override;
    bool IsContainable(const Node* node) const override;
    bool IsRoot() const override { return type_ == qro_text::NODE_BODY; }
    bool IsTop() const override { return IsRoot() || type_ == qro_text::NODE_CELL; }
    bool IsContentsParent() const override {
        return type_ == qro_text::NODE_SECTION || type_ == qro_text::NODE_CELL;
    }
    // Rows and cells never absorb anything.
    bool CanJoin(const Node* next) const override;
    bool AppendSelf(Node* node, qro_text::NodeChangeListeners* listeners) override;
    bool InsertSelf(int, int, Node*, qro_text::NodeChangeListeners*) override { return false; }

private:
    int type_;
};

class RowBreak : public qro_text::Node {
public:
    RowBreak() : Node(-1) {}
    RowBreak* Clone() const override { return new RowBreak(*this); }
    RowBreak* Create() const override { return new RowBreak; }
    int GetNodeType() const override { return qro_text::NODE_ROW_BREAK; }
    uint64_t GetSize() const override { return 1; }
    void SetSize(uint64_t) override {}
};

// A paragraph with one text run, closed by its mark when it is complete.
qro_text::ParagraphNode* MakeParagraph(std::u16string_view text, bool complete, int runFormat = 0);
// A table whose cells hold one paragraph each.
BlockNode* MakeTable(const std::vector<std::vector<std::u16string>>& rows);

// The text of a subtree, leaf by leaf; a row break gives a line feed.
std::u16string GetLeafText(const qro_text::Node& node);
// Names the first node whose start, parent, size or text doesn't fit its surroundings; empty when
// all do.
std::string FindInconsistency(const qro_text::CompositeNode& node);

} // namespace test_support
