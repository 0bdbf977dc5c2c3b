/*
 * Reads an HTML file into the document of the session. The encoding is found first, then the
 * tokenizer takes tokens from the reader and the builder turns them one by one into the story,
 * while the progress is reported and asked whether to stop.
 */
#include "write/filter/html/read/HtmlImportFilter.h"

#include <string>

#include "base/characters/BufferedReader.h"
#include "base/io/StoppableFileStream.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "write/filter/WriteImportFilterFactory.h"
#include "write/filter/html/read/HtmlEncoding.h"
#include "write/filter/html/read/HtmlStoryBuilder.h"
#include "write/filter/html/read/HtmlTokenizer.h"
#include "write/model/Document.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;

namespace {

// The document of what is on the clipboard has no number.
constexpr int COPIED_DOCUMENT = -1;

}  // namespace

int HtmlImportFilter::GetType() {
    return WriteImportFilterFactory::HTML;
}

int HtmlImportFilter::Read(const qro_filter::ImportRequest& request,
                           const qro_filter::FilterProgress& progress) {
    constexpr unsigned long BUFFER_SIZE = 32768;
    const std::string path = session_->GetFilePath();
    const auto isStopped = [&progress] { return progress.IsStopRequested(); };
    auto* file = new qro_base::StoppableFileStream(path, isStopped);
    // Asked before the reader gets the stream. findHtmlEncoding opens the path by itself, so this
    // stream still stands at its start.
    const bool isOpen = file->IsOpen();
    qro_base::BufferedReader reader(file, findHtmlEncoding(path, request.encoding, isStopped),
                                    BUFFER_SIZE);
    if (!isOpen)
        return IFilterListener::BAD_CONTENT;
    const unsigned long size = reader.Available();
    session_->SetInputSize(static_cast<int64_t>(size));

    const bool isCopy = session_->GetDocumentId() == COPIED_DOCUMENT;
    HtmlTokenizer tokenizer(reader);
    HtmlStoryBuilder builder(static_cast<qro_write::Document&>(*session_->GetDocument()), path,
                             isCopy);
    HtmlToken token;
    int step = 0;
    while (tokenizer.Next(token)) {
        if (progress.IsStopRequested())
            return IFilterListener::STOPPED;
        builder.Take(token);
        const unsigned long left = reader.Available();
        // With 1000 bytes, 750 of them left and 100 steps in total, 250 * 100 / 1000 = 25 is
        // reached. An empty file never gets to the division, as nothing is less than 0.
        const int reached =
            left < size ? static_cast<int>((size - left) * GetStepTotal() / size) : 0;
        // Reports only when a further step is reached, not for each token.
        if (reached > step && !progress.Step(step = reached))
            return IFilterListener::STOPPED;
    }
    // Otherwise an empty line would be pasted.
    if (!builder.Finish() && isCopy)
        return IFilterListener::BAD_CONTENT;
    session_->OnHtmlOpenSuccessed();
    return IFilterListener::SUCCESS;
}

}  // namespace qro_write_filter
