#pragma once

namespace qro_filter {
class DocumentSession;
class ExportFilter;
class ImportFilter;
}  // namespace qro_filter

namespace qro_ctrl {

// Each of these owns the filter that it is given, which must have been initialised, and deletes it
// in every case.

// Reads on a thread of the session. False when it couldn't be started.
bool startImportFilter(qro_filter::ImportFilter* filter);
// Reads on the calling thread.
void runImportFilter(qro_filter::ImportFilter* filter);
// Writes on a thread of the session, which waits for earlier exports and for changes. False when it
// couldn't be started, or when the import has failed: the document may then lack most of its text.
bool startExportFilter(qro_filter::ExportFilter* filter);
// Remembers how an import ended, by its IFilterListener::STATUS.
void rememberImportEnd(qro_filter::DocumentSession& session, int status);

// What the threads run: a qro_filter::ImportFilter or a qro_filter::ExportFilter.
void doImportFilter(void* filter);
void doExportFilter(void* filter);

}  // namespace qro_ctrl
