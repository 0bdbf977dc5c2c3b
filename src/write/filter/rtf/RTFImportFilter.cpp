/*
 * Sets the default formats of the document, lets the reader fill it and passes the reader's status
 * on. The session hears of an opened document only when that status is a success. After a stop or
 * bad content the status is returned without that call.
 */
#include "write/filter/rtf/RTFImportFilter.h"

#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "text/formats/ParagraphFormat.h"
#include "write/filter/FilterDefaults.h"
#include "write/filter/WriteImportFilterFactory.h"
#include "write/filter/rtf/WriteRTFReader.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;

int RTFImportFilter::GetType() {
    return WriteImportFilterFactory::RTF;
}

int RTFImportFilter::Read(const qro_filter::ImportRequest&,
                          const qro_filter::FilterProgress& progress) {
    auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
    InitFormats(document);
    document.GetSummaryProperties().SetCompanyGiven(true);
    // The listener can stop the import here, before the file is opened.
    if (!progress.Step(1))
        return IFilterListener::STOPPED;
    const int status = WriteRTFReader(*session_, progress).Read();
    if (status == IFilterListener::SUCCESS)
        session_->OnDocumentOpenSuccessed();
    return status;
}

void RTFImportFilter::InitFormats(qro_write::Document& document) {
    using qro_text::ParagraphFormat;
    constexpr int LEFT = 0;
    // Under the automatic rule the spacing counts in 240ths of a line, so 240 is a single line.
    constexpr int SINGLE_LINE = 240;

    ParagraphFormat format;
    format.SetLogicalAlign(LEFT);
    format.SetSpacingLine(SINGLE_LINE);
    format.SetSpacingRule(ParagraphFormat::RULE_AUTO);
    SetDefaultFormats(document, format);

    // The same size for all scripts.
    auto& runFormats = document.GetFormatManager().GetRunFormats();
    // The default is named by its index. A changed copy is registered and its index becomes the
    // new default, which leaves the format registered before as it was.
    qro_text::RunFormat runFormat = *runFormats.Get(document.GetDefaultRunFormatIndex());
    runFormat.SetSizeCs(runFormat.GetSize());
    document.SetDefaultRunFormatIndex(runFormats.Register(runFormat));
}

}  // namespace qro_write_filter
