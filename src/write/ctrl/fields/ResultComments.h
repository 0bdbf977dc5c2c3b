#pragma once

#include <vector>

#include "write/ctrl/story/TextStretch.h"
#include "write/model/Forward.h"

namespace qro_ctrl {
class CompoundEdit;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// Comments on a result of several paragraphs, such as a table of contents, that another one takes
// the place of. Each goes to the end of the paragraph that stands for its own there: the one that
// begins with the same link or the same words, or else the one as far down.
class ResultComments {
public:
    // Both results are in the story.
    ResultComments(const qro_write::Document& document, const qro_write::Story& story,
                   const TextStretch& old, const TextStretch& now);

    int GetCount() const { return static_cast<int>(places_.size()); }
    // The new result then is longer by their marks. False when a place doesn't take one.
    bool Move(WriteDocumentSession& session, const qro_write::Story& story,
              qro_ctrl::CompoundEdit& edit) const;

private:
    struct Place {
        const qro_write::Comment* comment;
        int target;
    };

    std::vector<Place> places_;
};

}  // namespace qro_write_ctrl
