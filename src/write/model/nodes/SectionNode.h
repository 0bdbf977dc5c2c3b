#pragma once

#include <memory>

#include "write/model/Forward.h"
#include "write/model/nodes/StoryContentNode.h"

namespace qro_write {

// A section of the body. A section break is the last leaf of every section but the last.
class SectionNode final : public StoryContentNode {
public:
    // Without properties.
    SectionNode(size_t capacity, int formatIndex);
    // With a copy of the properties, if there are any.
    SectionNode(const SectionProperties* properties, size_t capacity, int formatIndex);
    ~SectionNode() override;

    SectionNode* Clone() const override { return new SectionNode(*this); }
    SectionNode* Create() const override;
    int GetNodeType() const override { return qro_text::NODE_SECTION; }
    bool IsTop() const override { return false; }
    // A section that has lost its break goes on in the next one.
    bool CanJoin(const Node* next) const override;
    // Takes the node over, and always answers false.
    bool InsertSelf(int childIndex, int position, Node* node,
                    qro_text::NodeChangeListeners* listeners) override;

    // May be null.
    SectionProperties* GetSectionProperties() const { return properties_.get(); }
    // Adopts the properties and deletes the ones before.
    void SetSectionProperties(SectionProperties* properties);

private:
    SectionNode(const SectionNode& other);

    std::unique_ptr<SectionProperties> properties_;
};

}  // namespace qro_write
