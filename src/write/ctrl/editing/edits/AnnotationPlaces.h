#pragma once

#include <string>
#include <vector>

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Where the bookmarks and comments of a story stood that touch a stretch of it. They are found
// again by their names and ids, as others may have taken the place of the objects.
class AnnotationPlaces {
public:
    AnnotationPlaces() = default;
    AnnotationPlaces(const qro_write::Document& document, const qro_write::Story& story, int start,
                     int end);

    bool Contains(const qro_write::Bookmark& bookmark) const;
    bool Contains(const qro_write::Comment& comment) const;

    // Once the stretch is gone: what reached into it ends or begins where it stood.
    void CloseGap(const qro_write::Document& document, const qro_write::Story& story, int start,
                  int length) const;
    // Text has come in at the offset. Bookmarks that began there grow over it, or stay with the
    // text behind it.
    void OpenGap(const qro_write::Document& document, const qro_write::Story& story, int start,
                 int length, bool cover) const;
    // The text of a stretch now begins elsewhere, with what lay inside it.
    void Follow(const qro_write::Document& document, const qro_write::Story& story, int start,
                int length, int newStart) const;
    // The stretches before and behind `middle` have changed places. What reached from one into the
    // other still covers all that it covered.
    void Exchange(const qro_write::Document& document, const qro_write::Story& story, int start,
                  int middle, int end) const;
    // Back to where they stood.
    void Restore(const qro_write::Document& document, const qro_write::Story& story) const;

private:
    struct Place {
        std::u16string bookmark;  // its name
        int comment;              // its id; -1 for a bookmark
        int start;
        int end;
    };

    std::vector<Place> places_;
};

}  // namespace qro_write_ctrl
