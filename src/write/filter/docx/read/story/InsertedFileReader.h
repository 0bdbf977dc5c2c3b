#pragma once

#include <map>
#include <string>
#include <vector>

#include "openxml/RelationshipMap.h"
#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/story/StoryBookmarks.h"

namespace qro_base {
class ZipFile;
}

namespace qro_write_filter {

// Keeps the files that other programs show in a text, and the links to the chapters of a master
// document. Nothing of them is read.
class InsertedFileReader {
public:
    using RelationshipMap = qro_filter_import_openxml::RelationshipMap;

    // The relationships are those of the part, or null.
    InsertedFileReader(StoryText& text, qro_base::ZipFile& package,
                       const RelationshipMap* relationships)
        : text_(text), package_(package), relationships_(relationships) {}

    QRO_DOCX_START(AltChunk);
    QRO_DOCX_START(AltChunkPr);
    QRO_DOCX_START(MatchSrc);
    QRO_DOCX_START(SubDoc);

    bool HasFiles(const qro_write::Story& story) const;
    // Gives a story that is complete its files.
    void Register(qro_write::Story& story);

private:
    // Null when the relationship is missing or leads nowhere.
    std::shared_ptr<const qro_write::InsertedFile> Find(qro_write::KeptRange::Kind kind,
                                                        const XMLAttributes& attributes) const;
    void Add(qro_write::KeptRange::Kind kind, const XMLAttributes& attributes);

    StoryText& text_;
    qro_base::ZipFile& package_;
    const RelationshipMap* const relationships_;
    std::map<int, std::vector<StoryBookmark>> files_;  // by story id
    qro_write::KeptRange* last_ = nullptr;
};

}  // namespace qro_write_filter
