#pragma once

#include "write/filter/rtf/Destination.h"

namespace qro_write_filter {

// Text of the document, whatever the story: it goes into the innermost open one. Those that add
// something around the text, such as a note or the result of a field, derive from it.
class StoryDestination : public Destination {
public:
    using Destination::Destination;

    void OnWord(const ControlWord& word) override;
    void OnText(std::u16string_view text) final;

protected:
    // Text that hasn't been deleted.
    virtual void AddText(std::u16string_view text);

private:
    // The table whose rows the words of a definition are about, from 1 on.
    virtual int GetRowDepth() const { return 1; }

    // What isn't text, but takes a place in it.
    bool ReadNode(const ControlWord& word);
    void AddPageNumber(int runFormat);
    // Of a note: in its own text, or where it is referred to.
    void AddNoteNumber(int runFormat);
    // What ends a part of the story.
    bool ReadEnd(const ControlWord& word);
    void EndParagraph(int tableDepth);
    void EndCell(int tableDepth);
    void EndRow(int tableDepth);
    void EndSection();
};

}  // namespace qro_write_filter
