#pragma once

#include <map>
#include <string>

#include "write/model/annotations/Comment.h"

namespace qro_write_ctrl {

class ClipContents;

// The discussions of pasted comments. What answers what stays as it was, also when the same
// comments are pasted once more: a discussion that the document still has is another one.
class CommentThreads {
public:
    CommentThreads(const qro_write::CommentManager& comments, const ClipContents& clip);

    qro_write::Comment::Thread Translate(qro_write::Comment::Thread thread) const;

private:
    std::map<std::u16string, std::u16string> newIds_;  // by those that were taken
};

}  // namespace qro_write_ctrl
