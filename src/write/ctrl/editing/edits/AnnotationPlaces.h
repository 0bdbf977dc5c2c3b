#pragma once

#include <string>
#include <vector>

#include "write/ctrl/story/TextStretch.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Text that has gone to another place of its story.
struct MovedText {
    int start;
    int end;
    int newStart;  // -1 when it is gone
};

// Where the bookmarks and comments of a story stood that touch a stretch of it. They are found
// again by their names and ids, as others may have taken the place of the objects.
class AnnotationPlaces {
public:
    AnnotationPlaces() = default;
    AnnotationPlaces(const qro_write::Document& document, const qro_write::Story& story, int start,
                     int end);

    bool IsEmpty() const { return places_.empty(); }
    bool Contains(const qro_write::Bookmark& bookmark) const;
    bool Contains(const qro_write::Comment& comment) const;

    // Once the stretch is gone: what reached into it ends or begins where it stood.
    void CloseGap(const qro_write::Document& document, const qro_write::Story& story, int start,
                  int length) const;
    // Text has come in at the offset. Bookmarks that began there grow over it, or stay with the
    // text behind it. Text that joins what stands before it belongs to what ended there.
    void OpenGap(const qro_write::Document& document, const qro_write::Story& story, int start,
                 int length, bool cover, bool joins = false) const;
    // The same for text that takes the place of another one, of which only a part is removed next:
    // what began or ended in that grows over it.
    void OpenGapIn(const TextStretch& replaced, const TextStretch& removed,
                   const qro_write::Document& document, const qro_write::Story& story,
                   int length) const;
    // Where they stand once another text of that length has taken the place of each of the texts,
    // which come in the order of the story. They stay with the new one, unless that is empty: then
    // the bookmarks go that are named.
    AnnotationPlaces Replace(const std::vector<TextStretch>& texts, int length,
                             std::vector<std::u16string>& lostBookmarks) const;
    // The text of a stretch now begins elsewhere, with what lay inside it.
    void Follow(const qro_write::Document& document, const qro_write::Story& story, int start,
                int length, int newStart) const;
    // Marks of comments have gone from one place to another with the stretch, and their text has
    // not: they still cover what stands before both places.
    void CoverTextLeft(const qro_write::Document& document, const qro_write::Story& story,
                       int start, int length, int newStart) const;
    // The texts, which were the whole story in this order, have other places now. What reached over
    // several of them still covers all that it covered; what lay in text that is gone is at the
    // heir.
    void Rearrange(const qro_write::Document& document, const qro_write::Story& story,
                   const std::vector<MovedText>& texts, int heir) const;
    // Back to where they stood.
    void Restore(const qro_write::Document& document, const qro_write::Story& story) const;

private:
    struct Place {
        std::u16string bookmark;  // its name
        int comment;              // its id; -1 for a bookmark
        int start;
        int end;
        bool isKept = false;       // for other programs
        bool takesTyping = false;  // what is typed at its end belongs to it
        bool isCitation = false;   // not even what is typed at its start does
        bool awaitsText = false;   // a bookmark whose text was deleted
    };

    std::vector<Place> places_;
};

}  // namespace qro_write_ctrl
