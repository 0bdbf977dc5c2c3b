#pragma once

#include <map>
#include <set>

#include "base/NonCopyable.h"

namespace qro_drawing {
class Shape;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the next relayout of a session has to do again. Whatever changes a story tells it here.
class LayoutChanges : public qro_base::NonCopyable {
public:
    explicit LayoutChanges(WriteDocumentSession& session) : session_(session) {}

    // A stretch of text as it stands now; empty where text was taken out.
    void Add(int storyId, int start, int end);
    void AddShape(const qro_drawing::Shape& shape);
    // All pages, as after a change of the page size or of a style.
    void AddEverything();
    bool IsEmpty() const;

    // Deletes the pages and tables that show what has changed, pages first, and forgets the
    // changes. Answers the first page that is gone, -1 for none. Hold the layout-tree mutex.
    int RemoveStaleLayouts();

private:
    struct Span {
        int start;
        int end;
    };

    WriteDocumentSession& session_;
    std::map<int, Span> stories_;  // by id
    std::set<int> shapes_;         // ids
    bool everything_ = false;
};

}  // namespace qro_write_ctrl
