#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "write/ctrl/editing/edits/AnnotationPlaces.h"
#include "write/ctrl/editing/edits/EditId.h"
#include "write/ctrl/editing/edits/StoryEdit.h"
#include "write/ctrl/story/TextStretch.h"
#include "write/model/annotations/Bookmark.h"

namespace qro_text {
class ParagraphNode;
}

namespace qro_write_ctrl {

// One text in the place of many others, all over a story. Bookmarks and comments follow once at the
// end, so that thousands of texts take no longer than the story's length asks for.
class ReplaceLettersEdit : public StoryEdit {
public:
    // Whether the stretch holds letters of one paragraph and nothing else.
    static bool CanReplace(const qro_write::Story& story, const TextStretch& stretch);

    // The stretches stand in the order of the story, each in the format of its first letter from
    // now on. The story must let them be replaced.
    ReplaceLettersEdit(WriteDocumentSession& session, int storyId,
                       std::vector<TextStretch> stretches, std::u16string_view text);

    int GetId() override { return EditId::REPLACE_LETTERS; }
    void Undo() override;
    void Redo() override;

private:
    struct Run {
        int length;
        int format;
    };

    void TakeBookmarks(const std::vector<std::u16string>& names);
    void GiveBackBookmarks();
    void RecordText(const qro_text::ParagraphNode& paragraph, int start, int end);
    // Where the texts end, once they are replaced.
    int GetNewEnd() const;

    std::vector<TextStretch> stretches_;  // as they stood before
    std::u16string text_;
    // What stood there, from the last stretch to the first.
    std::u16string oldText_;
    std::vector<Run> oldRuns_;
    AnnotationPlaces places_;
    std::vector<std::unique_ptr<qro_write::Bookmark>> bookmarks_;  // they have gone with their text
};

}  // namespace qro_write_ctrl
