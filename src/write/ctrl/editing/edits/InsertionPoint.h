#pragma once

#include <memory>

#include "write/ctrl/editing/edits/AnnotationPlaces.h"
#include "write/ctrl/editing/edits/NodeSeam.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// How a story was at an offset before text came in there: which nodes began, and which bookmarks
// and comments touched it.
class InsertionPoint {
public:
    InsertionPoint() = default;
    // Text up to the end goes once the new text is there.
    InsertionPoint(const qro_write::Document& document, const qro_write::Story& story, int offset,
                   int end);

    // These stay when the text goes again.
    const AnnotationPlaces& GetAnnotations() const;
    // The text has gone again.
    void Restore(WriteDocumentSession& session, const qro_write::Story& story) const;

private:
    struct Surroundings {
        AnnotationPlaces annotations;
        NodeSeam seam;
    };

    int offset_ = 0;
    // Null inside a paragraph without annotations, where nearly all text is typed.
    std::unique_ptr<const Surroundings> surroundings_;
};

}  // namespace qro_write_ctrl
