#pragma once

#include <map>
#include <string>
#include <unordered_set>
#include <vector>

#include "base/NonCopyable.h"
#include "openxml/OpenXMLExportFiles.h"

namespace qro_common {
class OleData;
}
namespace qro_filter {
class DocumentSession;
class IBitmapBuilder;
}  // namespace qro_filter
namespace qro_text {
class Annotation;
}
namespace qro_write {
class Note;
struct InsertedFile;
struct KeptRange;
}  // namespace qro_write

namespace qro_write_filter {

class WriteRelationManager;

// What the writers of the parts of one DOCX package share. One part's writer leaves here what later
// ones write. Nothing that it refers to is its own.
class DocxExportContext : public qro_base::NonCopyable {
public:
    // The bitmap builder may be null.
    DocxExportContext(qro_filter::DocumentSession& session,
                      qro_filter::IBitmapBuilder* bitmapBuilder);

    qro_filter::DocumentSession& session;
    qro_filter::IBitmapBuilder* const bitmapBuilder;

    // The relationships of the part being written; the driver sets them before each part.
    WriteRelationManager* relations = nullptr;
    // Whether the package has a theme, which is written first.
    bool hasTheme = false;

    // The ids that the package gives to comments and bookmarks, and to lists. An object gets its
    // id when it is first asked for. No comment has that of a note: some programs then show the
    // texts of other notes.
    int GetAnnotationId(const qro_text::Annotation& annotation);
    int GetNumberingId(int numberingInstance);
    // From the indices of lists to their ids.
    const std::map<int, int>& GetNumberingIds() const { return numberingIds_; }

    // The notes that the body refers to. Their ids are their places in the list, from 1.
    std::vector<const qro_write::Note*> footnotes;
    std::vector<const qro_write::Note*> endnotes;

    // Whether a content control of the document couldn't be written.
    bool lacksControls = false;

    // The fonts that runs name, each once, in order of first use.
    void AddUsedFont(int fontIndex);
    const std::vector<int>& GetUsedFonts() const { return usedFonts_; }

    // Takes an embedded object into the package. Answers the number of its relationship.
    int AddEmbeddedObject(const qro_common::OleData& object);
    // By their names below "word/".
    const std::map<std::string, const qro_common::OleData*>& GetEmbeddedObjects() const {
        return embeddedObjects_;
    }

    // Takes a file that stands in the text, or its address. Answers the number of its relationship.
    int AddInsertedFile(const qro_write::KeptRange& place);
    // By their names below "word/".
    const std::map<std::string, const qro_write::InsertedFile*>& GetInsertedFiles() const {
        return insertedFiles_;
    }

    qro_filter_import_openxml::OpenXMLExportFiles files;

private:
    const int firstAnnotationId_;
    std::map<const qro_text::Annotation*, int> annotationIds_;
    std::map<int, int> numberingIds_;
    std::vector<int> usedFonts_;
    std::unordered_set<int> knownFonts_;
    std::map<std::string, const qro_common::OleData*> embeddedObjects_;
    std::map<std::string, const qro_write::InsertedFile*> insertedFiles_;
};

}  // namespace qro_write_filter
