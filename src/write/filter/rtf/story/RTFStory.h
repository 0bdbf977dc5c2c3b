#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/rtf/story/RTFTables.h"
#include "write/filter/rtf/styles/ListText.h"
#include "write/filter/story/StoryBuilder.h"

namespace qro_write_filter {

class FieldDestination;

// A story that an RTF file is filling: the body, a header, a note, the text of a shape.
class RTFStory : public qro_base::NonCopyable {
public:
    RTFStory(qro_write::Document& document, qro_write::Story& story) : builder(document, story) {}

    // Nothing has gone into the open paragraph, or none is open.
    bool IsParagraphEmpty();
    // To be called before anything goes into a paragraph.
    void BeginContent(RTFContext& context);
    // The paragraph gets the formats in force.
    void EndParagraph(int tableDepth, RTFContext& context);
    // The same for the last paragraph of a section. Only the body has sections.
    void EndSection(RTFContext& context);

    // Whether what comes now was deleted with changes tracked. Then it stays out of the story.
    bool PassDeleted(RTFContext& context);
    // Deleted text of which the file would say the same if only the mark behind it had been
    // deleted. It comes back if that mark follows at once.
    void AddDoubtfulText(std::u16string_view text, int runFormat);
    void DropDoubtfulText() { doubtfulText_.clear(); }
    // The same for the mark of a paragraph, which then doesn't end here: nothing is left of it, or
    // the next one continues it.
    bool PassDeletedMark(int tableDepth, RTFContext& context);

    StoryBuilder builder;
    RTFTables tables{builder};
    ListText listText;

    // The fields that begin as soon as there is something in their instructions, the outer ones
    // first. Those whose whole instruction was deleted never do.
    std::vector<FieldDestination*> waitingFields;
    // The note whose text this is, null in other stories.
    qro_write::Note* note = nullptr;
    // That of the last \chftn, until its note comes; in a note, that of the next one.
    std::optional<int> noteNumberFormat;
    // The last one in this text that has a mark of its own, and how long that mark is.
    const qro_write::Note* markedNote = nullptr;
    int ownMarkLength = 0;
    // Those whose end is still to come, by their names.
    std::map<std::u16string, StoryBookmark> openBookmarks;

private:
    // What the open paragraph was before its mark was deleted.
    struct OldParagraph {
        int tableDepth;
        int format;
        int markFormat;
    };

    void Continue(const OldParagraph& old, RTFContext& context);

    // Of the open paragraph.
    bool hasDeletedText_ = false;
    std::u16string doubtfulText_;
    int doubtfulFormat_ = -1;
    std::optional<OldParagraph> oldParagraph_;
};

}  // namespace qro_write_filter
