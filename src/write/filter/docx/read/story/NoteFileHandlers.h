#pragma once

#include <memory>
#include <optional>
#include <string>

#include "write/filter/docx/read/story/CommentedFileHandler.h"

namespace qro_write_filter {

// Reads the footnotes or the endnotes: each becomes a story, and a note that a reference in the
// body claims later. Separators are passed over.
class NoteFileHandler : public CommentedFileHandler {
protected:
    // A qro_write::Note::TYPE.
    NoteFileHandler(int noteType, qro_base::ZipFile& package, qro_xml::XMLSource& source,
                    RelationshipMap* relationships, qro_write::Document& document,
                    DocxFilterContext& context);
    ~NoteFileHandler() override;

    QRO_DOCX_START(Note);
    QRO_DOCX_END(Note);
    // The number of the note in its own text.
    QRO_DOCX_START(NoteRef);

private:
    const int noteType_;
    const int storyType_;
    // The note that is being read.
    std::unique_ptr<qro_write::Note> note_;
    std::optional<std::u16string> noteId_;
};

class FootNotesFileHandler final : public NoteFileHandler {
public:
    FootNotesFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                         RelationshipMap* relationships, qro_write::Document& document,
                         DocxFilterContext& context);
};

class EndNotesFileHandler final : public NoteFileHandler {
public:
    EndNotesFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                        RelationshipMap* relationships, qro_write::Document& document,
                        DocxFilterContext& context);
};

}  // namespace qro_write_filter
