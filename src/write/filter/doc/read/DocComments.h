#pragma once

#include <map>
#include <memory>
#include <optional>

#include "base/NonCopyable.h"
#include "write/filter/doc/read/TextRange.h"
#include "write/model/annotations/Comment.h"

namespace qro_filter {
class FilterProgress;
}

namespace qro_write {
class Document;
}

namespace qro_write_filter {

class DocStoryReader;
class StoryBuilder;
struct DocImportContext;

class DocComments : public qro_base::NonCopyable {
public:
    explicit DocComments(qro_write::Document& document) : document_(document) {}
    ~DocComments() override;

    // Reads the comments, with a story for each. False when the user has asked to stop.
    bool Read(DocImportContext& context);

    // Appends the reference of the comment that the character at this position stands for; in the
    // text of a comment, the comment's own mark. False when there is none.
    bool AppendReference(StoryBuilder& story, int position, int runFormat);
    // Tells the comments which text of the body they are about, and gives them to the document.
    void SetRanges(const DocStoryReader& body, const qro_filter::FilterProgress& progress);

private:
    struct Entry {
        std::unique_ptr<qro_write::Comment> comment;
        std::optional<TextRange> range;
    };

    qro_write::Document& document_;
    // By the positions of their references in the main text.
    std::map<int, Entry> comments_;
    // By the ids of their stories.
    std::map<int, qro_write::Comment*> stories_;
};

}  // namespace qro_write_filter
