#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "text/nodes/Annotation.h"
#include "write/model/Forward.h"

namespace qro_write {

// An author's comment on a stretch of text.
class Comment : public qro_text::Annotation {
public:
    // The id is that of the story that holds the comment's own text.
    explicit Comment(int id) : id_(id) {}

    int GetType() const override { return COMMENT; }

    int GetId() const { return id_; }
    void SetId(int id) { id_ = id; }
    // The mark in the commented story; not owned, null until set.
    CommentRefNode* GetReferenceNode() const { return referenceNode_; }
    void SetReferenceNode(CommentRefNode* node) { referenceNode_ = node; }
    // Milliseconds since 1970 UTC, 0 when not known.
    int64_t GetDate() const { return date_; }
    void SetDate(int64_t date) { date_ = date; }
    const std::u16string& GetAuthor() const { return author_; }
    void SetAuthor(std::u16string author) { author_ = std::move(author); }
    const std::u16string& GetInitials() const { return initials_; }
    void SetInitials(std::u16string initials) { initials_ = std::move(initials); }

    // How the comments of a discussion hang together. Only other programs show it.
    struct Thread {
        std::u16string id;        // that of the comment's last paragraph in its file
        std::u16string parentId;  // of the comment that this one answers
        bool isResolved = false;
    };
    const Thread& GetThread() const { return thread_; }
    void SetThread(Thread thread) { thread_ = std::move(thread); }

    // Who wrote the other comment, when, and in which discussion: for a copy of it.
    void CopyOrigin(const Comment& other);

    // The offset of the mark in its story, -1 without one.
    int GetPos() const;
    // The root of the story that it is on; null while it is on none.
    const qro_text::Node* GetCommentedRoot() const;

    // Comments are equal when they cover the same text, and ordered by where they stand. Those of a
    // text box come where its shape stands.
    bool operator==(const Comment& other) const;
    bool operator<(const Comment& other) const;

private:
    int id_;
    CommentRefNode* referenceNode_ = nullptr;
    int64_t date_ = 0;
    std::u16string author_;
    std::u16string initials_;
    Thread thread_;
};

}  // namespace qro_write
