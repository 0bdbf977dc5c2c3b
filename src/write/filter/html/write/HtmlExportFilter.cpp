/*
 * Saves the document of the session as one HTML page, with its style sheet in the head and its
 * main story as the body. DoFilter hands the page's stream to Write, and the body writer stages
 * the picture files as it comes to them. Those files then take their places, the page is finished
 * after them, and pictures that only the former page used are cleared away last.
 */
#include "write/filter/html/write/HtmlExportFilter.h"

#include "base/environment/CleanUp.h"
#include "base/io/FileReplacement.h"
#include "base/io/OutputStream.h"
#include "common/DateUtil.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "write/filter/html/write/HtmlBodyWriter.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

using qro_filter::FilterProgress;
using qro_filter::IFilterListener;

bool HtmlExportFilter::DoFilter() {
    const FilterProgress progress(*session_, listener_, IFilterListener::EXPORT);
    progress.Start(GetStepTotal());
    qro_base::FileReplacement page(path_);
    HtmlPictureFiles pictures(*session_, bitmapBuilder_.get(), path_, page.IsDescriptor());
    // The chain stops at the first failure, and the page comes last so that it isn't finished
    // before its pictures are in place. When Finish fails, Settle doesn't run, and the destructor
    // of pictures takes the published ones away again.
    const bool written =
        page.Write([&](qro_base::OutputStream& out) { return Write(out, pictures, progress); }) &&
        pictures.Publish() && page.Finish();
    if (written) {
        // Nothing may make this a failure any more.
        const qro_base::CleanUp cleanUp;
        pictures.Settle();
        static_cast<qro_write::Document&>(*session_->GetDocument())
            .GetSummaryProperties()
            .SetLastSaved(qro_common::getCurrentTime());
    }
    progress.End(written ? IFilterListener::SUCCESS : IFilterListener::BAD_CONTENT);
    return written;
}

bool HtmlExportFilter::Write(qro_base::OutputStream& out, HtmlPictureFiles& pictures,
                             const FilterProgress& progress) const {
    auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
    const CssWriter css(document);
    const HtmlStyleSheet styles(document, css);
    HtmlWriter html(out);
    html.Open("html");
    html.Open("head");
    // A meta element has no end tag in HTML, so no Close goes with it.
    html.Open("meta", {{"http-equiv", "Content-Type"}, {"content", "text/html; charset=utf-8"}});
    html.Open("style", {{"type", "text/css"}});
    html.WriteStyleSheet(styles.GetText());
    html.Close("style");
    html.Close("head");
    html.Open("body");
    HtmlBodyWriter body(document, css, styles, pictures, html, progress);
    if (!body.WriteContents(*document.GetMainStory()->GetRootNode()))
        return false;
    html.Close("body");
    html.Close("html");
    return html.Flush();
}

}  // namespace qro_write_filter
