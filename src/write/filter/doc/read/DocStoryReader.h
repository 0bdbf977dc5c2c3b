#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"
#include "write/filter/doc/read/Chpx.h"
#include "write/filter/doc/read/DocFieldReader.h"
#include "write/filter/doc/read/DocTableReader.h"
#include "write/filter/doc/read/DocText.h"
#include "write/filter/doc/read/Papx.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

struct DocImportContext;

// Reads the text of one story: the body, a header, a note, a comment, a text box.
class DocStoryReader : public qro_base::NonCopyable {
public:
    // The story is new.
    DocStoryReader(DocImportContext& context, qro_write::Story& story);

    // Reads the text between two positions, which is all of the story; it gets its bookmarks and is
    // complete then. False when the user has asked to stop.
    bool Read(int start, int end);

    // Where the character at a position of the file has gone. One that has left nothing behind
    // gives the place of the next one that has. Places stay good until the document is edited.
    StoryPlace FindPlace(int position) const;
    StoryRange FindRange(int start, int end) const { return {FindPlace(start), FindPlace(end)}; }

    qro_write::Story& GetStory() const { return builder_.GetStory(); }
    StoryBuilder& GetBuilder() { return builder_; }

private:
    // Characters that stand one by one in the document as they do in the file.
    struct Stretch {
        int start;
        int end;
        StoryPlace place;  // of the first one
    };
    // The paragraph that is being read. Its properties are those of its mark.
    struct Paragraph {
        int mark;  // its position
        ParagraphProperties properties;
        Chpx characters;  // decodes the properties of its text
    };

    // Answers the position behind it.
    int ReadParagraph(int start, int end);
    // The position of the next mark that ends a paragraph; the end without one.
    int FindMark(int start, int end) const;
    void ReadRun(const DocText::Run& run, Paragraph& paragraph);
    bool IsText(char16_t character, int position, const CharacterProperties& properties) const;
    // Marks in deleted text may belong to something that stays.
    void PassDeletedRun(const DocText::Run& run, const CharacterProperties& properties,
                        Paragraph& paragraph);
    void AppendText(std::u16string_view text, int position, int runFormat);
    // A character that isn't text.
    void AppendControl(char16_t character, int position, const CharacterProperties& properties,
                       int runFormat);
    // The same for those that only special runs have.
    void AppendSpecial(char16_t character, int position, const CharacterProperties& properties,
                       int runFormat);
    // A picture or data in the Data stream, or the number of an object whose picture it is.
    void AppendPicture(uint32_t location, int position, const CharacterProperties& properties,
                       int runFormat);
    void EndParagraph(char16_t mark, int markFormat, Paragraph& paragraph, bool deleted = false);
    // The open section is that of the character at this position.
    void DescribeSection(int position);
    // To be called right before the characters are appended.
    void NotePlace(int position, int length = 1);

    DocImportContext& context_;
    StoryBuilder builder_;
    DocTableReader tables_;
    DocFieldReader fields_;
    Papx papx_;
    int end_ = 0;  // of the text
    // The paragraph whose mark has been deleted: the next one continues it.
    std::optional<Paragraph> unfinished_;
    std::vector<Stretch> stretches_;
};

}  // namespace qro_write_filter
