#pragma once

#include <memory>
#include <vector>

#include "ctrl/AbstractLayout.h"

namespace qro_ctrl {

// A layout with children, which it owns.
class CompositeLayout : public AbstractLayout {
public:
    explicit CompositeLayout(int capacity);

    // From the start of the first child to the end of the last.
    int GetPos() const override;
    int GetSize() const override;
    bool HasChild() const override { return true; }

    int GetChildCount() const { return static_cast<int>(children_.size()); }
    // Null for an index without a child.
    virtual AbstractLayout* GetChild(int index) const;
    void AddChild(AbstractLayout* child);
    virtual void RemoveAll();

protected:
    // Clones the children.
    CompositeLayout(const CompositeLayout& other);

private:
    std::vector<std::unique_ptr<AbstractLayout>> children_;
};

}  // namespace qro_ctrl
