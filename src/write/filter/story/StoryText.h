#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/story/ContentFrames.h"

namespace qro_write_filter {

// The story that is being read, as far as it has come: its open containers, and what the next text
// will be like.
class StoryText : public qro_base::NonCopyable {
public:
    // What character data is.
    enum class Characters { IGNORED, TEXT, INSTRUCTION };

    // Of one story.
    struct State {
        // Pool indices, -1 for none. The run and paragraph nodes take them.
        int paragraphFormatIndex = -1;
        int paragraphMarkFormatIndex = -1;
        int runFormatIndex = -1;
        int mathRunFormatIndex = -1;
        // Whether a run is open, so that "rPr" and "tab" are those of a run and not of the
        // paragraph.
        bool runLevel = false;
        bool insideRunProperties = false;
        Characters characters = Characters::IGNORED;
        // Takes the text of runs in place of the paragraph; null for none.
        std::u16string* runTarget = nullptr;
        // Where the open tracked deletion began in its paragraph, -1 for none.
        int deletionStart = -1;
        int deletionDepth = 0;
        // The mark of the open paragraph was deleted: its text goes on in the next one.
        bool markDeleted = false;
        // Such a paragraph has ended and waits for the next one.
        bool joinsNext = false;
        // A bookmark or comment begins or ends in the open paragraph.
        bool holdsRangeEnds = false;
        // An equation stands outside paragraphs and got one for itself.
        bool equationOwnsParagraph = false;
        // One entry an open "dir" or "bdo": whether it runs right to left.
        std::vector<bool> directions;
    };

    ContentFrames frames;
    State state;
    // Open text boxes that nest too deep: their text goes into what is around them.
    int flattenedTextBoxes = 0;

    // Null outside stories and paragraphs.
    qro_write::Story* GetStory() const { return frames.GetStory(); }
    qro_text::ParagraphNode* GetParagraph() const { return frames.GetParagraph(); }

    // Outside a paragraph these do nothing.
    void Append(std::u16string_view text) const { Append(text, state.runFormatIndex); }
    void Append(std::u16string_view text, int runFormatIndex) const;
    // Takes character data to where it belongs.
    void AddCharacters(std::u16string_view text);
    // All character data, whatever the elements, goes into this text until null is set.
    void SetCollector(std::u16string* collector) { collector_ = collector; }

    // The text of a shape is a story inside a run: it starts afresh, and the outer state comes back
    // at its end.
    void Save();
    void Restore();

    // How far the text of an open container has come.
    int GetOffset(const qro_text::CompositeNode& node) const;

private:
    std::vector<State> savedStates_;
    std::u16string* collector_ = nullptr;
};

}  // namespace qro_write_filter
