#pragma once

#include <memory>
#include <vector>

#include "ctrl/layout/AbstractLayout.h"

namespace qro_ctrl {

// A layout with children, which it owns. "Clear" lets go of children without deleting them: the
// caller must own them already. "Remove" deletes them.
class CompositeLayout : public AbstractLayout {
public:
    // Makes room for that many children.
    explicit CompositeLayout(int capacity);

    // From the start of the first child to the end of the last.
    int GetPos() const override;
    int GetSize() const override;
    bool HasChild() const override { return true; }

    // The first child that contains the query answers it.
    void ModelToView(M2VParam& param) override;
    void ViewToModel(V2MParam& param) override;
    void Scan(LayoutScanner& scanner) override;
    using AbstractLayout::Contains;
    // Whether a child shows the position.
    bool Contains(M2VParam& param) override;

    virtual void ScanChildren(LayoutScanner& scanner);
    // Null for an index without a child.
    virtual AbstractLayout* GetChild(int index) const;
    // Whether the children stand below each other, else side by side.
    virtual bool IsChildrenStacked() { return true; }
    // Gives back memory that the list of children doesn't need.
    virtual void Pack();
    virtual void RemoveChildren(int from);
    virtual void RemoveAll();
    virtual void ReverseChildren();
    // The lower edge of the last child.
    virtual float GetContentHeight() const;
    virtual bool HasChildLayout() const { return !children_.empty(); }

    int GetChildCount() const { return static_cast<int>(children_.size()); }

    // Make the layout as large as its children.
    void UpdateWidth();
    void UpdateHeight();

    // These take ownership of the child.
    void AddChild(AbstractLayout* child);
    void InsertChild(int index, AbstractLayout* child);
    // Deletes the child that had the index. An empty composite takes a child at index 0; beyond
    // the children nothing happens, and the caller keeps the child.
    void SetChild(int index, AbstractLayout* child);

    void ClearAll();
    void ClearChildren(int from);
    void ClearChild(int index);
    void RemoveChild(int index);

protected:
    // Clones the children.
    CompositeLayout(const CompositeLayout& other);

private:
    bool IsIndex(int index) const { return index >= 0 && index < GetChildCount(); }

    std::vector<std::unique_ptr<AbstractLayout>> children_;
};

}  // namespace qro_ctrl
