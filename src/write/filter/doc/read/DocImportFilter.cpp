/*
 * Opens the file, then fills the document in three stages: tables and settings, the texts beside
 * the main one, and the main text itself. The stages share one context, where earlier ones leave
 * what later ones look up, so their order matters. A stage that answers false ends the import as
 * stopped by the user, while bad content is told by other status codes.
 */
#include "write/filter/doc/read/DocImportFilter.h"

#include <cstdint>

#include "base/Log.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "ctrl/filter/IFilterListener.h"
#include "write/filter/WriteImportFilterFactory.h"
#include "write/filter/doc/DocumentSummaryInformation.h"
#include "write/filter/doc/SummaryInformation.h"
#include "write/filter/doc/read/DocFonts.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocSettings.h"
#include "write/filter/doc/read/DocStoryReader.h"
#include "write/filter/doc/read/DocStyles.h"
#include "write/model/Document.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;

namespace {

void LogError(const char* reason) {
    qro_base::Log(qro_base::LogPriority::Error, "QRO-FILTER", "DOC file: %s", reason);
}

}  // namespace

int DocImportFilter::GetType() {
    return WriteImportFilterFactory::DOC;
}

int DocImportFilter::Read(const qro_filter::ImportRequest& request,
                          const qro_filter::FilterProgress& progress) {
    DocReader reader(session_->GetFilePath(), request.password);
    // A status other than zero is a failure, and goes to the caller as it is.
    if (const int status = reader.ReadDoc())
        return status;
    if (!progress.Step(1))
        return IFilterListener::STOPPED;

    DocImportContext context(*session_, progress, reader);
    if (context.text.IsEmpty()) {
        LogError("no text can be found");
        return IFilterListener::BAD_CONTENT;
    }
    // Evaluation ends at the first false, so no stage runs after one that was stopped.
    if (!ReadFileAttributes(context) || !MakeEtcStory(context) || !MakeUpBody(context))
        return IFilterListener::STOPPED;
    // Asked only after all the stages, so the document has already been filled when this fails.
    // The session hears of success only if it doesn't.
    if (!context.text.IsComplete()) {
        LogError("a part of the text is missing");
        return IFilterListener::BAD_CONTENT;
    }
    session_->OnDocumentOpenSuccessed();
    return IFilterListener::SUCCESS;
}

bool DocImportFilter::ReadFileAttributes(DocImportContext& context) {
    const qro_filter::FilterProgress& progress = context.progress;
    SummaryInformation::Read(context.reader.ReadStream(SummaryInformation::STREAM_NAME),
                             context.document.GetSummaryProperties());
    DocumentSummaryInformation::Read(
        context.reader.ReadStream(DocumentSummaryInformation::STREAM_NAME), context.document);
    DocFonts::Read(context);
    if (!progress.Step(1))
        return false;
    DocStyles::Read(context);
    if (!progress.Step(2))
        return false;
    context.fields.Read(context.reader);
    context.bookmarks.Read(context.reader);
    if (!progress.Step(3))
        return false;
    // This goes through the numberings that the context holds for paragraph styles, so the styles
    // have to be read first.
    context.lists.Read(context);
    if (!progress.Step(4) || !progress.Step(5))
        return false;
    context.sections.Read(context.reader);
    if (!progress.Step(6))
        return false;
    DocSettings::Read(context);
    return true;
}

bool DocImportFilter::MakeEtcStory(DocImportContext& context) {
    // Notes have to be there before the body is read: DocNotes::AppendReference finds only those
    // that Read has stored under their positions in the main text.
    return context.drawings.ReadTexts(context) && context.progress.Step(7) &&
           context.notes.Read(context) && context.progress.Step(8) &&
           context.comments.Read(context);
}

bool DocImportFilter::MakeUpBody(DocImportContext& context) {
    context.drawings.ReadShapes(context);
    if (!context.progress.Step(9))
        return false;
    const auto length = static_cast<int>(context.reader.GetFIB().GetTextLength());
    DocStoryReader body(context, *context.document.GetMainStory());
    // Only the main text is read here, from position 0. The notes already have stories of their
    // own.
    if (!body.Read(0, length))
        return false;
    // Picture bullets ask the body where characters of the file have gone in the story, so it must
    // have been read and must still exist.
    context.lists.AddPictureBullets(context, body);
    context.comments.SetRanges(body, context.progress);
    return context.progress.Step(10);
}

}  // namespace qro_write_filter
