#include "write/model/Story.h"

#include <algorithm>

#include "text/nodes/TextBoxNode.h"
#include "write/model/TakeFromList.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/CommentNode.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/FooterNode.h"
#include "write/model/nodes/HeaderNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace qro_write {
namespace {

// The field's mark in the copied tree, which from now on belongs to the copied field.
FieldNode* TakeMark(const qro_text::CompositeNode& root, const qro_text::Node* original,
                    Field* field) {
    if (!original)
        return nullptr;
    auto* mark = static_cast<FieldNode*>(NodeUtils::FindCounterpart(root, *original));
    if (mark)
        mark->SetField(field);
    return mark;
}

}  // namespace

Story::Story(int id, int type) : id_(id), root_(CreateRootNode(type)) {
    if (type == qro_text::NODE_TEXTBOX)
        static_cast<qro_text::TextBoxNode&>(*root_).SetOrder(id);
}

Story::Story(const Story& other)
    : Clonable(other),
      id_(other.id_),
      copiedInstance_(other.copiedInstance_),
      dependsOnPageParity_(other.GetDependsOnPageParity()),
      ownerStory_(other.ownerStory_),
      root_(other.root_ ? other.root_->Clone() : nullptr) {
    for (const Field* field : other.fieldManager_.GetAllFields()) {
        Field* copy = field->Clone();
        copy->SetBeginNode(TakeMark(*root_, field->GetBeginNode(), copy));
        copy->SetSeparatorNode(TakeMark(*root_, field->GetSeparatorNode(), copy));
        copy->SetEndNode(TakeMark(*root_, field->GetEndNode(), copy));
        fieldManager_.GetAllFields().push_back(copy);
    }
    for (const ShapeNode* node : other.shapeNodes_) {
        if (qro_text::Node* copy = NodeUtils::FindCounterpart(*root_, *node))
            shapeNodes_.push_back(static_cast<ShapeNode*>(copy));
    }
    if (other.bookmarkManager_)
        CopyBookmarks(*other.bookmarkManager_, ConfirmBookmarkManager());
}

Story::~Story() = default;

qro_text::CompositeNode* Story::CreateRootNode(int type) {
    switch (type) {
        case qro_text::NODE_BODY:
            return new BodyNode(3, -1);
        case qro_text::NODE_HEADER:
            return new HeaderNode(10, 0);
        case qro_text::NODE_FOOTER:
            return new FooterNode(10, 0);
        case qro_text::NODE_TEXTBOX:
            return new qro_text::TextBoxNode(10, -1);
        case qro_text::NODE_COMMENT_STORY:
            return new CommentNode(10, 0);
        case qro_text::NODE_FOOTNOTE_STORY:
            return new NoteNode(Note::FOOTNOTE, 4, 0);
        case qro_text::NODE_ENDNOTE_STORY:
            return new NoteNode(Note::ENDNOTE, 4, 0);
        default:
            return nullptr;
    }
}

void Story::SetBookmarkManager(BookmarkManager* manager) {
    if (manager != bookmarkManager_.get())
        bookmarkManager_.reset(manager);
}

BookmarkManager& Story::ConfirmBookmarkManager() {
    if (!bookmarkManager_)
        bookmarkManager_ = std::make_unique<BookmarkManager>();
    return *bookmarkManager_;
}

void Story::CopyBookmarks(const BookmarkManager& source, BookmarkManager& target) const {
    for (const Bookmark* bookmark : source.GetBookmarks()) {
        auto* copy = new Bookmark(bookmark->GetName());
        NodeUtils::MakeNodeRange(*root_, bookmark->GetRange().GetStart(),
                                 bookmark->GetRange().GetEnd(), copy->GetRange());
        *copy = *bookmark;
        target.AddBookmark(copy);
    }
}

void Story::AddShapeNode(ShapeNode& node, bool skipCheck) {
    if (skipCheck || std::find(shapeNodes_.begin(), shapeNodes_.end(), &node) == shapeNodes_.end())
        shapeNodes_.push_back(&node);
}

void Story::ClearShapeNode(ShapeNode& node) {
    std::erase(shapeNodes_, &node);
}

void Story::ClearShapeNodes(const std::vector<ShapeNode*>& nodes) {
    TakeFromList(shapeNodes_, nodes);
}

void Story::UpdateShapeNodeList() {
    std::stable_sort(shapeNodes_.begin(), shapeNodes_.end(),
                     [](const ShapeNode* left, const ShapeNode* right) {
                         return NodeUtils::GetAbsStart(*left) < NodeUtils::GetAbsStart(*right);
                     });
}

std::unique_ptr<std::vector<ShapeNode*>> Story::FindShapeNodes(int start, int length) const {
    std::unique_ptr<std::vector<ShapeNode*>> found;
    for (ShapeNode* node : shapeNodes_) {
        const int position = NodeUtils::GetAbsStart(*node);
        if (position < start || position >= start + length)
            continue;
        if (!found)
            found = std::make_unique<std::vector<ShapeNode*>>();
        found->push_back(node);
    }
    return found;
}

ShapeNode* Story::FindShapeNode(int shapeId) const {
    const auto found =
        std::find_if(shapeNodes_.begin(), shapeNodes_.end(),
                     [shapeId](const ShapeNode* node) { return node->GetShapeId() == shapeId; });
    return found != shapeNodes_.end() ? *found : nullptr;
}

}  // namespace qro_write
