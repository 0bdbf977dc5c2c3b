/*
 * Binds one import to its session, document and reader. The session must already hold a document
 * of the write kind, since it is dereferenced and cast here.
 */
#include "write/filter/doc/read/DocImportContext.h"

#include "ctrl/DocumentSession.h"
#include "write/model/Document.h"

namespace qro_write_filter {

DocImportContext::DocImportContext(qro_filter::DocumentSession& session,
                                   const qro_filter::FilterProgress& progress, DocReader& reader)
    : session(session),
      progress(progress),
      document(static_cast<qro_write::Document&>(*session.GetDocument())),
      reader(reader),
      text(reader) {}

}  // namespace qro_write_filter
