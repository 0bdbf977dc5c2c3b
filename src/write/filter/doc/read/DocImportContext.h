#pragma once

#include <map>

#include "base/NonCopyable.h"
#include "write/filter/doc/read/DocBookmarks.h"
#include "write/filter/doc/read/DocComments.h"
#include "write/filter/doc/read/DocDrawings.h"
#include "write/filter/doc/read/DocFields.h"
#include "write/filter/doc/read/DocLists.h"
#include "write/filter/doc/read/DocNotes.h"
#include "write/filter/doc/read/DocNumbering.h"
#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/read/DocSections.h"
#include "write/filter/doc/read/DocText.h"
#include "write/filter/doc/read/PropertyStorage.h"

namespace qro_filter {
class DocumentSession;
class FilterProgress;
}  // namespace qro_filter

namespace qro_write {
class Document;
}

namespace qro_write_filter {

// What the steps of one import share: the file, the document, and what one step leaves for others.
struct DocImportContext : public qro_base::NonCopyable {
    // The reader has opened the file.
    DocImportContext(qro_filter::DocumentSession& session,
                     const qro_filter::FilterProgress& progress, DocReader& reader);

    qro_filter::DocumentSession& session;
    const qro_filter::FilterProgress& progress;
    qro_write::Document& document;

    DocReader& reader;
    DocText text;
    PropertyStorage storage;
    // What paragraph styles say of their numbering, by the document's style.
    std::map<int, DocNumbering> styleNumberings;

    // The tables of the file that the text refers to.
    DocLists lists;
    DocFields fields;
    DocBookmarks bookmarks;
    DocSections sections;
    DocDrawings drawings{document, reader};
    DocNotes notes{document};
    DocComments comments{document};
};

}  // namespace qro_write_filter
