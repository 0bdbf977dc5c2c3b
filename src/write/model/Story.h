#pragma once

#include <atomic>
#include <memory>
#include <vector>

#include "base/Clonable.h"
#include "text/nodes/CompositeNode.h"
#include "write/model/Forward.h"
#include "write/model/annotations/FieldManager.h"

namespace qro_write {

// One flow of text, such as the body, a header or a footnote: its tree, and what is anchored in it.
class Story : public qro_base::Clonable {
public:
    // The type is the node type of the root: NODE_BODY, NODE_HEADER, NODE_FOOTER, NODE_TEXTBOX,
    // NODE_COMMENT_STORY, NODE_FOOTNOTE_STORY or NODE_ENDNOTE_STORY.
    Story(int id, int type);
    Story(const Story& other);
    Story& operator=(const Story&) = delete;
    ~Story() override;

    // A deep copy. It keeps the id, and its notes and comments are the original's.
    Story* Clone() const override { return new Story(*this); }
    // The caller owns the root; null for another type.
    static qro_text::CompositeNode* CreateRootNode(int type);

    int GetId() const { return id_; }
    void SetId(int id) { id_ = id; }
    int GetType() const { return root_ ? root_->GetNodeType() : qro_text::NODE_NONE; }
    qro_text::CompositeNode* GetRootNode() const { return root_.get(); }
    // Whether the story is a copy that was made for one page, because its fields differ by page.
    bool GetCopiedInstance() const { return copiedInstance_; }
    void SetCopiedInstance(bool copiedInstance) { copiedInstance_ = copiedInstance; }
    // Whether shapes of the story stand elsewhere on odd pages than on even ones. Layout tells, in
    // whatever thread it runs.
    bool GetDependsOnPageParity() const { return dependsOnPageParity_; }
    void SetDependsOnPageParity(bool depends) { dependsOnPageParity_ = depends; }
    // The story that anchors this text box; not owned.
    Story* GetOwnerStory() const { return ownerStory_; }
    void SetOwnerStory(Story* story) { ownerStory_ = story; }

    FieldManager& GetFieldManager() { return fieldManager_; }
    const FieldManager& GetFieldManager() const { return fieldManager_; }
    // Null until the first bookmark.
    BookmarkManager* GetBookmarkManager() const { return bookmarkManager_.get(); }
    // Adopts the manager and deletes the one before.
    void SetBookmarkManager(BookmarkManager* manager);
    // Makes the manager when there is none.
    BookmarkManager& ConfirmBookmarkManager();
    // Copies bookmarks of another story onto the same offsets of this one. The manager is one that
    // belongs, or will belong, to this story.
    void CopyBookmarks(const BookmarkManager& source, BookmarkManager& target) const;

    // The shapes anchored in the story, in text order after an update. The tree owns the nodes.
    const std::vector<ShapeNode*>& GetShapeNodeList() const { return shapeNodes_; }
    // `skipCheck` is for nodes that are certainly new.
    void AddShapeNode(ShapeNode& node, bool skipCheck);
    void ClearShapeNode(ShapeNode& node);
    void ClearShapeNodes(const std::vector<ShapeNode*>& nodes);
    void UpdateShapeNodeList();
    // Null when there is none.
    std::unique_ptr<std::vector<ShapeNode*>> FindShapeNodes(int start, int length) const;
    ShapeNode* FindShapeNode(int shapeId) const;

    bool operator<(const Story& other) const { return id_ < other.id_; }

private:
    int id_;
    bool copiedInstance_ = false;
    std::atomic<bool> dependsOnPageParity_ = false;
    Story* ownerStory_ = nullptr;
    std::unique_ptr<qro_text::CompositeNode> root_;
    std::unique_ptr<BookmarkManager> bookmarkManager_;
    FieldManager fieldManager_;
    std::vector<ShapeNode*> shapeNodes_;
};

}  // namespace qro_write
