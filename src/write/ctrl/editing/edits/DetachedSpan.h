#pragma once

#include <memory>

#include "base/NonCopyable.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Text outside its story, with all that is anchored in it: fields, notes, comments, bookmarks and
// shapes.
class DetachedSpan : public qro_base::NonCopyable {
public:
    // Null when it takes nothing: an empty span, or one from a cell into another.
    static std::unique_ptr<DetachedSpan> Take(WriteDocumentSession& session, int storyId, int start,
                                              int length);
    // Deletes it all, with the stories of its notes and comments, unless it has been put back.
    ~DetachedSpan() override;

    // To where it was taken from: parts again what the cut had joined (paragraphs, sections,
    // tables), and restores the ranges of comments and bookmarks.
    void PutBack();
    void PutInto(int storyId, int start);

    int GetStoryId() const;
    int GetStart() const;
    int GetLength() const;
    // Whether it holds notes or floating shapes, which move text elsewhere.
    bool AffectsLayout() const;

private:
    struct Content;

    explicit DetachedSpan(std::unique_ptr<Content> content);

    std::unique_ptr<Content> content_;
};

}  // namespace qro_write_ctrl
