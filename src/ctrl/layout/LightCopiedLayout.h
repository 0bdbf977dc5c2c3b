#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ctrl/layout/AbstractLayout.h"

namespace qro_ctrl {

// What a layout and everything in it looked like, for a comparison after the tree has changed.
class LightCopiedLayout : public AbstractLayout {
public:
    explicit LightCopiedLayout(const AbstractLayout& source);

    LightCopiedLayout* Clone() const override { return new LightCopiedLayout(*this); }

    int GetPos() const override { return position_; }
    int GetSize() const override { return size_; }
    unsigned char GetType() const override { return type_; }
    const char* GetName() const override { return name_.c_str(); }
    bool IsInvalid() const override { return invalid_; }
    bool IsContentInvalid() const override { return contentInvalid_; }
    // Whether the source had children.
    bool HasChild() const override { return !children_.empty(); }
    // Null for an index without a child.
    virtual LightCopiedLayout* GetChild(int index) const;

protected:
    LightCopiedLayout(const LightCopiedLayout& other);

private:
    std::vector<std::unique_ptr<LightCopiedLayout>> children_;
    int position_;
    int size_;
    unsigned char type_;
    bool invalid_;
    bool contentInvalid_;
    std::string name_;
};

}  // namespace qro_ctrl
