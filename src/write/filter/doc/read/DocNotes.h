#pragma once

#include <map>
#include <memory>

#include "base/NonCopyable.h"
#include "write/filter/doc/FIB.h"
#include "write/model/annotations/Note.h"

namespace qro_write {
class Document;
}

namespace qro_write_filter {

class StoryBuilder;
struct DocImportContext;

// The footnotes and endnotes of a file.
class DocNotes : public qro_base::NonCopyable {
public:
    explicit DocNotes(qro_write::Document& document) : document_(document) {}
    ~DocNotes() override;

    // Reads the notes, with a story for each. False when the user has asked to stop.
    bool Read(DocImportContext& context);

    // Appends the reference of the note that the character at this position stands for; in the text
    // of a note, the note's own mark. False when there is none.
    bool AppendReference(StoryBuilder& story, int position, int runFormat);
    // The position of the first character between two positions that is the custom mark of a note,
    // whose reference has to stand before it; the end without one.
    int FindCustomMark(int start, int end) const;

private:
    struct Reference {
        std::unique_ptr<qro_write::Note> note;
        bool customMark = false;
    };

    bool Read(DocImportContext& context, qro_write::Note::TYPE type);

    qro_write::Document& document_;
    // Those that haven't been met yet, by their positions in the main text.
    std::map<int, Reference> references_;
    // By the ids of their stories.
    std::map<int, qro_write::Note*> notes_;
};

}  // namespace qro_write_filter
